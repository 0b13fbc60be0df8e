/*
 * Holds which actions the brain of each type gets and which action harvests which items.
 * GetActionTypes looks up a row for a new brain. Check compares the rows with each other and with
 * the combat and unit tables, and reports what doesn't fit to TableCheck, so that a contradiction
 * shows up as a message about the table.
 */
using Serilog;
using Tilewake.Frame;
using Tilewake.Living;

namespace Tilewake.Ai;

public sealed record UnitActionVo(EObjectType UnitType, EActionType[] Actions);

public sealed record HarvestingAction(EActionType Action, EItemType[] Items);

public interface IBrainActionsDatabase
{
    /// <summary>The actions that a new brain of this type gets.</summary>
    EActionType[] GetActionTypes(EObjectType type);
}

public interface IItemsHarvestingActionDatabase
{
    HarvestingAction[] HarvestingActions { get; }
}

public sealed record MindTable(UnitActionVo[] Brains, HarvestingAction[] HarvestingActions)
    : IBrainActionsDatabase, IItemsHarvestingActionDatabase, ITable
{
    // The actions of units that hunt others
    static readonly EActionType[] hunting =
    [
        EActionType.PredatorHuntingNormal, EActionType.PredatorHuntingExtreme, EActionType.ZombieHunting, EActionType.CockroachHunting,
        EActionType.SlimeHunting,
    ];

    public EActionType[] GetActionTypes(EObjectType type)
    {
        if (Array.Find(Brains, b => b.UnitType == type) is { } row) return row.Actions;
        // A missing row is logged and gives an empty list, so the caller gets a brain without
        // actions instead of an exception.
        Log.Error("[BrainActionsDatabase] No actions for unit {Type}", type);
        return [];
    }

    public void Check(TableCheck check)
    {
        // Rows of buildings are left out: only some buildings, such as towers, have a brain
        check.Rows([.. Brains.Where(row => !row.UnitType.IsBuilding())], row => row.UnitType, check.Objects.GetUnits(), isOrdered: false,
            place: "brains");
        // Brain finds works and remembers failures by action type: a second work of the same type
        // would be skipped when the first fails, and would stay after one RemoveWork.
        foreach (var row in Brains)
            check.That(row.Actions.Distinct().Count() == row.Actions.Length, $"brains.{row.UnitType}",
                "names an action twice: take one out");
        // Without a combat table there are no soldiers to go through, and this check is left out.
        foreach (var soldier in check.Other<CombatTable>()?.Soldiers ?? [])
            check.That(Array.Exists(Brains, row => row.UnitType == soldier && row.Actions.Contains(EActionType.ProtectInhabitant)),
                $"brains.{soldier}",
                "has a weapon but defends nobody: give it the actions of HumanWarrior");
        if (check.Other<UnitTable>()?.Units is not { } units) return;
        foreach (var unit in units)
        {
            void that(bool isTrue, string message) => check.That(isTrue, $"brains.{unit.Type}", message);
            string row = $"{unit.Type} in assets/tables/units.json";
            bool hunts = Array.Exists(Brains, brain => brain.UnitType == unit.Type && Array.Exists(brain.Actions, hunting.Contains));
            // Hunting and prey must come together: with prey in Consumes but no action of hunting,
            // the first check below reports the unit; with such an action but no prey, the second
            // does.
            bool hasPrey = Array.Exists(unit.Consumes, ObjectParametersDatabase.IsUnit);
            bool isPrey = unit is { UnitType: EUnitType.Animal, EatingType: EUnitEatingType.Herbivoros };
            that(hunts || !hasPrey, $"eats other units but never hunts: add one of {string.Join(", ", hunting)}, or take the units out of"
                + $" consumes of {row}");
            that(hasPrey || !hunts, $"hunts but has no prey: add some to consumes of {row}");
            // Only animals count as hunters here: a herbivore that just a zombie eats is still
            // reported.
            that(!isPrey || Array.Exists(units, other => other.UnitType == EUnitType.Animal && other.Consumes.Contains(unit.Type)),
                $"no animal hunts it: add {unit.Type} to consumes of those that do in assets/tables/units.json");
        }
    }
}
