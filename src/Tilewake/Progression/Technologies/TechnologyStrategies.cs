using Tilewake.SettlementBot;
using Tilewake.Settlements;
using Tilewake.Tools;

namespace Tilewake.Progression;

public enum ETechnologyStrategyType { UnlockBuilding, UnlockTool, UnlockUnit }

/// <summary>One kind of thing that a technology can unlock.</summary>
public interface ITechnologyStrategy
{
    ETechnologyStrategyType StrategyType { get; }

    void Apply(string[] parameters);
}

/// <summary>Lets villages build a kind of building, up to a level. Parameters: the building and the level.</summary>
public sealed class UnlockBuildingTechnologyStrategy(IAvailableBuildingManager buildings) : ITechnologyStrategy
{
    public ETechnologyStrategyType StrategyType => ETechnologyStrategyType.UnlockBuilding;
    public void Apply(string[] parameters) =>
        buildings.AddAvailableBuilding(parameters[0].ToEnum<EObjectType>(), int.Parse(parameters[1]));
}

/// <summary>Lets villages train a kind of unit, up to a level. Parameters: the unit and the level.</summary>
public sealed class UnlockUnitTechnologyStrategy(IAvailableUnitManager units) : ITechnologyStrategy
{
    public ETechnologyStrategyType StrategyType => ETechnologyStrategyType.UnlockUnit;
    public void Apply(string[] parameters) => units.AddAvailableUnit(parameters[0].ToEnum<EObjectType>(), int.Parse(parameters[1]));
}

/// <summary>Gives the player a tool. Parameter: the tool.</summary>
public sealed class UnlockToolTechnologyStrategy(IToolLockService locks) : ITechnologyStrategy
{
    public ETechnologyStrategyType StrategyType => ETechnologyStrategyType.UnlockTool;
    public void Apply(string[] parameters) => locks.UnlockByTechnology(parameters[0].ToEnum<EToolType>());
}
