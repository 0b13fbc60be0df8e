using Tilewake.Frame;
using Tilewake.Living;
using Tilewake.Settlements;

namespace Tilewake.Ai;

/// <summary>Holds one object for each action. They are created late, because some of them need services that need this library.</summary>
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
        // A unit that was saved on its way to the store goes on
        if (entity is { isUnit: true, isLoaded: true, isDead: false, hasSettlement: true } && items.GetLoad(entity.uid.Value).Count > 0)
            production.Deliver(entity);
    }
}

public interface IAttackHelpingService
{
    /// <param name="current">The settlement of the attacker; Uid.Empty if it has none.</param>
    bool IsEnemyBuilding(Uid current, GameEntity target);

    /// <summary>
    /// False for a settler without an order outside his own settlement's ground: after a raid he does not go on fighting there.
    /// </summary>
    bool IsOnDuty(GameEntity warrior);

    /// <summary>Whether the warrior may attack this building now. A zombie house may always be attacked.</summary>
    bool IsAtWarWith(GameEntity warrior, GameEntity building);

    /// <summary>Whether the attacker is near enough to hit the target from where it is.</summary>
    bool IsInReach(GameEntity attacker, GameEntity target);

    /// <summary>Whether the attacker can come to hit the target: a tower can't walk, so it takes only those who are in reach.</summary>
    bool MayHunt(GameEntity attacker, GameEntity target);
}

public sealed class AttackHelpingService(SettlementContext settlements, ISettlementGridService grids, IObjectRectService rects,
    ICombatDatabase combat, ISettlementBuildingGroupCache buildings) : IAttackHelpingService
{
    public bool IsOnDuty(GameEntity warrior) => warrior.hasAction || !warrior.hasSettlement
        || settlements.GetEntityWithUid(warrior.settlement.Uid) is not { hasGrid: true, grid.Value.Count: > 0 } home
        || grids.IsInside(home.grid, warrior.mapPosition.Value);

    public bool IsAtWarWith(GameEntity warrior, GameEntity building) => IsEnemyBuilding(warrior.GetSettlementUid(), building)
        // Raiders may need the pier to come to the houses
        && (building.objectType.Value != EObjectType.WoodenPier || buildings.GetBuildings(building.GetSettlementUid()).Count == 0)
        // Soldiers attack a house of another settlement only when they have an order
        && (building.objectType.Value == EObjectType.ZombieHouse || !warrior.hasSettlement || warrior.objectType.Value == EObjectType.Human
            || warrior is { hasAction: true, action.Value: EActionType.AttackEnemySettlement or EActionType.AttackEnemyBuilding });

    public bool IsInReach(GameEntity attacker, GameEntity target)
    {
        var (area, position) = (rects.GetEntityRect(target), attacker.position.Value);
        var border = RectExtension.GetClosestPointOnRectBorder(area, position);
        return area.Contains(position) || Vector2.DistanceSquared(position, border) <= combat.Get(attacker).DistanceSqr;
    }

    public bool MayHunt(GameEntity attacker, GameEntity target) => attacker.isUnit || IsInReach(attacker, target);

    public bool IsEnemyBuilding(Uid current, GameEntity target) =>
        target.isBuilding
        && (target.hasSettlement && target.settlement.Uid != current || target.objectType.Value == EObjectType.ZombieHouse);
}
