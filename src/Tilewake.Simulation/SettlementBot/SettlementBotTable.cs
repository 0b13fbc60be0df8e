using Tilewake.Frame;
using Tilewake.Settlements;

namespace Tilewake.SettlementBot;

/// <param name="CountCoeff">How much each one of it shapes its settlement.</param>
public sealed record BuildingBehaviourVo(EObjectType Type, float CountCoeff, BehaviourParameters Parameters);

/// <param name="CountCoeff">How much each one of them shapes his settlement.</param>
public sealed record UnitBehaviourVo(EObjectType Type, float CountCoeff, BehaviourParameters Parameters);

public readonly record struct RequiredUnit(EObjectType UnitType, int Level);

/// <param name="RequiredUnits">Who can become one.</param>
/// <param name="FromUnitOnly">Nobody is born as one.</param>
/// <param name="Share">At most this part of a settlement.</param>
/// <param name="Seconds">How long a building rests after each one who was born there.</param>
public sealed record UnitLevelPrice(EObjectType Type, int Level, ItemVo[] Price, RequiredUnit[] RequiredUnits, bool FromUnitOnly = false,
    float Share = 1, float Seconds = 0);

/// <summary>What settlements can do before anybody has learned anything.</summary>
public sealed record KnownVo(EObjectType Type, int Level);

/// <param name="SettlersEach">After the first one a settlement wants one for each so many settlers.</param>
/// <param name="Most">A village stays a village.</param>
/// <param name="After">What must stand before.</param>
public sealed record BuildingNeedVo(EObjectType Type, int SettlersEach = 1000, int Most = 1000,
    EObjectType After = EObjectType.HumanMainHut);

/// <param name="Party">Fewer warriors stay at home.</param>
/// <param name="Seconds">So long they fight, from the first blow or the enemy's ground on.</param>
/// <param name="Peace">And so long their settlement rests afterwards.</param>
/// <param name="Few">With fewer people a settlement neither goes to war nor is worth the way, and may recover. An empty one is.</param>
public sealed record RaidVo(int Party, float Seconds, float Peace, int Few);

public interface IRaidDatabase
{
    RaidVo Raids { get; }
}

public interface IBuildingBehaviourParametersDatabase
{
    BuildingBehaviourVo GetBehaviour(EObjectType type);
}

public interface IUnitBehaviourParametersDatabase
{
    UnitBehaviourVo GetBehaviour(EObjectType type);
}

public interface IUnitPricesDatabase
{
    UnitLevelPrice GetPrice(EObjectType type, int level);
}

public interface IKnownObjectsDatabase
{
    KnownVo[] Known { get; }
}

public interface IBuildingNeedsDatabase
{
    /// <returns>Nothing for what settlements do not build of their own accord.</returns>
    BuildingNeedVo? GetNeed(EObjectType type);
}

public sealed record SettlementBotTable(KnownVo[] Known, BuildingNeedVo[] Needs, RaidVo Raids, BuildingBehaviourVo[] BuildingBehaviours,
    UnitBehaviourVo[] UnitBehaviours, UnitLevelPrice[] Prices)
    : IRaidDatabase, IBuildingBehaviourParametersDatabase, IUnitBehaviourParametersDatabase, IUnitPricesDatabase, IKnownObjectsDatabase,
      IBuildingNeedsDatabase, ITable
{
    readonly Dictionary<EObjectType, BuildingNeedVo> needByType = Needs.ToDictionary(n => n.Type);
    readonly Dictionary<EObjectType, BuildingBehaviourVo> buildingByType = BuildingBehaviours.ToDictionary(b => b.Type);
    readonly Dictionary<EObjectType, UnitBehaviourVo> unitByType = UnitBehaviours.ToDictionary(u => u.Type);
    readonly Dictionary<(EObjectType, int), UnitLevelPrice> priceByLevel = Prices.ToDictionary(p => (p.Type, p.Level));

    public BuildingNeedVo? GetNeed(EObjectType type) => needByType.GetValueOrDefault(type);
    public BuildingBehaviourVo GetBehaviour(EObjectType type) => buildingByType[type];
    UnitBehaviourVo IUnitBehaviourParametersDatabase.GetBehaviour(EObjectType type) => unitByType[type];
    public UnitLevelPrice GetPrice(EObjectType type, int level) => priceByLevel.GetValueOrDefault((type, level))
        ?? throw new KeyNotFoundException($"[UnitPricesDatabase] No unit price for {type}");

    public void Check(TableCheck check)
    {
        var types = Known.Select(k => k.Type).Concat(Needs.Select(n => n.Type)).Concat(Prices.Select(p => p.Type));
        foreach (var type in types.Distinct())
            check.That(buildingByType.ContainsKey(type) || unitByType.ContainsKey(type),
                type.IsBuilding() ? "buildingBehaviours" : "unitBehaviours", $"there is no row for {type}: add one");
        foreach (var building in check.Other<BuildingTable>()?.Buildings ?? [])
            foreach (var (unit, level) in building.Levels.SelectMany(row => row.Units ?? []))
                check.That(priceByLevel.ContainsKey((unit, level)), "prices",
                    $"{building.Type} trains {unit} of level {level}, which has no price: add a row for it");
    }
}
