using Tilewake.Frame;
using Tilewake.Living;
using Tilewake.Settlements;

namespace Tilewake.Ai;

/// <summary>
/// Holds one object for each action. They are created late (Lazy), since some of them need services that need this library.
/// </summary>
[ExecutionOrder(-100)]
public sealed class ActionLibrary(Lazy<IEnumerable<IAction>> actionsLazy, IItemsHarvestingActionDatabase database)
    : IActionLibrary, IInitializable
{
    readonly IAction[] actions = new IAction[Enum.GetValues<EActionType>().Length];

    public void Initialize()
    {
        foreach (var action in actionsLazy.Value)
        {
            ref var slot = ref actions[(int)action.Type];
            if (slot is not null) throw new InvalidOperationException($"[ActionLibrary] Duplicate action with type {action.Type}");
            slot = action;
        }
        int missing = Array.IndexOf(actions, null);
        if (missing >= 0) throw new InvalidOperationException($"[ActionLibrary] No action with type {(EActionType)missing}");
    }

    public IAction Get(EActionType type) => actions[(int)type];
    public IAction? GetForItemHarvest(EItemType item) =>
        Array.Find(database.HarvestingActions, row => row.Items.Contains(item)) is { } found ? Get(found.Action) : null;
    public bool IsHarvestingAction(EActionType type) => Array.Exists(database.HarvestingActions, row => row.Action == type);
}

public sealed class ActionInitializeService(IActionLibrary library, IBrainActionsDatabase database, ITimeProvider timeProvider,
    IItemService items, IBuildingProduceResourceService production) : IActionInitializeService
{
    public void InitializeDefaultBrain(GameEntity entity)
    {
        var brain = new Brain(entity, timeProvider);
        foreach (var type in database.GetActionTypes(entity.objectType.Value)) brain.AddWork(library.Get(type));
        entity.ReplaceBrain(brain);
        entity.ReplaceMemory([]);
        entity.ReplaceTask(ETaskType.None);
        // Brains aren't saved. So a loaded unit that carries goods gets the order again to take them to the store
        if (entity is { isUnit: true, isLoaded: true, isDead: false, hasSettlement: true } && items.GetLoad(entity.uid.Value).Count > 0)
            production.Deliver(entity);
    }
}
