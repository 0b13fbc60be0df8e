/*
 * Holds the actions that brains can choose from, equips entities with them, and tells which
 * buildings are hostile. ActionInitializeService asks the library for each action type listed for
 * an entity's kind.
 */
using Serilog;

namespace Tilewake.Ai;

public interface IActionLibrary
{
    IAction Get(EActionType type);
    bool Has(EActionType type);

    /// <summary>The action that brings in a kind of goods.</summary>
    IAction? GetForItemHarvest(EItemType type);

    bool IsHarvestingAction(EActionType type);
}

public sealed class ActionLibrary : IActionLibrary
{
    readonly Dictionary<EActionType, IAction> actions;
    readonly HarvestingAction[] harvesting;

    public ActionLibrary(BrainActions brainActions, IItemsHarvestingActionDatabase database)
    {
        // ToDictionary throws when two actions share a type, so each type must have one action
        // only.
        actions = brainActions.Create().ToDictionary(a => a.Type);
        harvesting = database.HarvestingActions;
        var missing = Enum.GetValues<EActionType>().Where(type => !actions.ContainsKey(type)).ToArray();
        if (missing.Length > 0) Log.Debug("[ActionLibrary] Nobody can do {Missing} yet", missing);
    }

    /// <summary>
    /// Throws for a type without an action, so ask Has first where that can happen.
    /// </summary>
    public IAction Get(EActionType type) => actions[type];
    public bool Has(EActionType type) => actions.ContainsKey(type);
    /// <summary>
    /// The first table entry that lists the item decides. The result is null when no entry does, or
    /// when its action does not exist.
    /// </summary>
    public IAction? GetForItemHarvest(EItemType type) => Array.Find(harvesting, h => h.Items.Contains(type)) is { } found ? actions.GetValueOrDefault(found.Action) : null;
    public bool IsHarvestingAction(EActionType type) => Array.Exists(harvesting, h => h.Action == type);
}

public interface IActionInitializeService
{
    /// <summary>Gives an entity a new brain with everything that its kind can do.</summary>
    void InitializeDefaultBrain(GameEntity entity);
}

public sealed class ActionInitializeService(IActionLibrary library, IBrainActionsDatabase database, ITimeProvider timeProvider) : IActionInitializeService
{
    public void InitializeDefaultBrain(GameEntity entity)
    {
        var brain = new Brain(entity, timeProvider);
        // Listed types that have no action are passed over, so the table may run ahead of the
        // code.
        foreach (var type in database.GetActionTypes(entity.objectType.Value))
            if (library.Has(type)) brain.AddWork(library.Get(type));
        entity.ReplaceBrain(brain);
        entity.ReplaceMemory([]);
        entity.ReplaceTask(ETaskType.None);
    }
}

public interface IAttackHelpingService
{
    /// <param name="current">The settlement of who asks, or none.</param>
    bool IsEnemyBuilding(Uid current, GameEntity target);
}

public sealed class AttackHelpingService : IAttackHelpingService
{
    /// <summary>
    /// A zombie house is an enemy to everyone, whatever its settlement. Another building without a
    /// settlement is nobody's enemy.
    /// </summary>
    public bool IsEnemyBuilding(Uid current, GameEntity target) =>
        target.isBuilding && (target.hasSettlement && target.settlement.Uid != current || target.objectType.Value == EObjectType.ZombieHouse);
}
