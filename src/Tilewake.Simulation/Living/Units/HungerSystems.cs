/*
 * Ties units to hunger from their creation to their death. A unit that can hold food gets the
 * hunger effect when it appears, and loses it when it is marked as dead. In between,
 * FedRegenerationSystem looks at the units on the map at a fixed interval and heals those that are
 * neither too hungry nor on a cooldown.
 */
using Tilewake.Frame;

namespace Tilewake.Living;

public sealed class AddHungerEffectUnitSystem(GameContext game, IEffectService effects) : ReactiveSystem<GameEntity>(game, GameMatcher.Unit)
{
    /// <summary>
    /// Needs the maximum that ConfigureUnitEntityStrategy adds. Loaded units pass as well, since
    /// isLoaded is not tested.
    /// </summary>
    protected override bool Filter(GameEntity entity) =>
        entity is { isUnit: true, hasMaxHunger: true, maxHunger.Value: > 0, isDestroyed: false, isDead: false };

    protected override void Execute(GameEntity entity) => effects.AddEffect(entity.uid.Value, EEffectType.Hunger);
}

/// <summary>Heals well-fed units that have not been damaged for a while.</summary>
public sealed class FedRegenerationSystem(ITimeProvider timeProvider, IUnitUtils units, ICooldownService cooldowns, IHealthService health)
    : IntervalExecuteSystem(timeProvider, ConstantValues.Unit.FED_REGENERATION_INTERVAL)
{
    protected override void UpdateInterval()
    {
        using var all = units.GetUnitsOnMap();
        foreach (var unit in all.List)
        {
            // The threshold is a share of what this unit can hold, so large and small eaters are
            // judged alike. A running Regeneration cooldown puts off healing.
            if (!unit.hasMaxHunger || unit.GetHungryValue() > ConstantValues.Unit.HUNGER_THRESHOLD * unit.maxHunger.Value
                || cooldowns.HasCooldown(unit.uid.Value, ECooldownType.Regeneration))
                continue;
            if (unit.health.Value < unit.maxHealth.Value) health.Add(unit, ConstantValues.Unit.FED_REGENERATION_VALUE);
        }
    }
}

public sealed class RemoveHungerEffectFromDeadSystem(GameContext game, IEffectService effects)
    : ReactiveSystem<GameEntity>(game, GameMatcher.Dead)
{
    protected override bool Filter(GameEntity entity) => entity is { isUnit: true, isDead: true, isDestroyed: false };

    protected override void Execute(GameEntity entity) => effects.RemoveEffect(entity.uid.Value, EEffectType.Hunger);
}
