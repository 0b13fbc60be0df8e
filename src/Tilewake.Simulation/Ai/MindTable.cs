using Serilog;
using Tilewake.Frame;

namespace Tilewake.Ai;

public sealed record UnitActionVo(EObjectType UnitType, EActionType[] Actions);

public sealed record HarvestingAction(EActionType Action, EItemType[] Items);

public interface IBrainActionsDatabase
{
    /// <summary>What a new brain of this kind can do.</summary>
    EActionType[] GetActionTypes(EObjectType type);
}

public interface IItemsHarvestingActionDatabase
{
    HarvestingAction[] HarvestingActions { get; }
}

public sealed record MindTable(UnitActionVo[] Brains, HarvestingAction[] HarvestingActions)
    : IBrainActionsDatabase, IItemsHarvestingActionDatabase, ITable
{
    public EActionType[] GetActionTypes(EObjectType type)
    {
        if (Array.Find(Brains, b => b.UnitType == type) is { } row) return row.Actions;
        Log.Error("[BrainActionsDatabase] No actions for unit {Type}", type);
        return [];
    }

    public void Check(TableCheck check)
    {
        foreach (var type in Enum.GetValues<EObjectType>().Where(ObjectParametersDatabase.IsUnit))
            check.That(Brains.Count(b => b.UnitType == type) == 1, "brains", $"must hold {type} once");
        foreach (var row in Brains)
            check.That(row.Actions.Distinct().Count() == row.Actions.Length, $"brains.{row.UnitType}", "names an action twice");
    }
}
