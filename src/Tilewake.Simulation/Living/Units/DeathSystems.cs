/*
 * Takes a unit from its last health to its removal. A change of health lets LowAnimalHealthSystem
 * mark the unit as dead, and this mark triggers the two systems that stop its brain and clear its
 * ties to others. PutrefactionSystem then works on the corpse at intervals until it marks it as
 * destroyed.
 */
using Tilewake.Frame;

namespace Tilewake.Living;

/// <summary>Every unit without health is dead, people too.</summary>
public sealed class LowAnimalHealthSystem(GameContext game) : ReactiveSystem<GameEntity>(game, GameMatcher.Health)
{
    /// <summary>
    /// Units that are dead already are left out, so further damage to a corpse does not mark it
    /// again.
    /// </summary>
    protected override bool Filter(GameEntity entity) => entity is { isUnit: true, isDestroyed: false, hasHealth: true, isDead: false };

    protected override void Execute(GameEntity entity)
    {
        // Damage may take health below 0, so this is no test for exactly 0.
        if (entity.health.Value < 1) entity.isDead = true;
    }
}

public sealed class DisableAiFromDeadSystem(GameContext game) : ReactiveSystem<GameEntity>(game, GameMatcher.Dead)
{
    protected override bool Filter(GameEntity entity) => entity is { hasBrain: true, isDead: true, isDestroyed: false };

    protected override void Execute(GameEntity entity) => entity.brain.Value.SetStop(true);
}

/// <summary>A dead unit loses its task, path, target and cooldowns, and is no longer the target of others.</summary>
public sealed class UnitDeadSystem(GameContext game, ICooldownService cooldowns, IEnumerable<IUnitDeathStrategy> strategies)
    : ReactiveSystem<GameEntity>(game, GameMatcher.Dead)
{
    readonly IUnitDeathStrategy[] strategies = [.. strategies];

    protected override bool Filter(GameEntity entity) => entity is { isUnit: true, isDead: true };

    protected override void Execute(GameEntity entity)
    {
        // The array is a copy, because SafeRemoveTarget changes which entities have this target
        // while the loop runs.
        foreach (var other in game.PeekEntitiesWithTarget(entity.uid.Value).ToArray()) other.SafeRemoveTarget();
        if (entity.hasTask) entity.ReplaceTask(ETaskType.None);
        entity.StopMove();
        if (entity.hasPath) entity.RemovePath();
        entity.SafeRemoveTarget();
        cooldowns.ClearEntityCooldowns(entity.uid.Value);
        // The strategies come last, as they may destroy the unit, which AcidSlimeDeathStrategy
        // does.
        foreach (var strategy in strategies)
            if (strategy.Type == entity.objectType.Value) strategy.Execute(entity);
    }
}

/// <summary>A corpse loses its meat, and is gone when none is left.</summary>
public sealed class PutrefactionSystem(ITimeProvider timeProvider, GameContext game, IItemService items)
    : IntervalExecuteSystem(timeProvider, 1)
{
    static readonly ItemVo consumed = new(EItemType.Meat, 2);

    /// <summary>
    /// Leaving out destroyed entities keeps a corpse that is used up from being handled again.
    /// </summary>
    readonly Group<GameEntity> dead = game.GetGroup(GameMatcher.AllOf(GameMatcher.Dead).NoneOf(GameMatcher.Destroyed));

    protected override void UpdateInterval()
    {
        foreach (var entity in dead)
            if (items.ConsumeItem(entity.uid.Value, consumed) == 0) entity.isDestroyed = true;
    }
}
