namespace Tilewake.Living;

/// <summary>Applies all damage to units, plants and buildings, except to units that are safe.</summary>
public interface IDamageService
{
    void Damage(Uid attacker, Uid target);
    void Damage(Uid target, int value);

    /// <summary>An attack: it can pass on the plague, and a kill is counted for the attacker.</summary>
    void Damage(GameEntity? attacker, GameEntity? target);
    void Damage(GameEntity? target, int value);
}

public sealed class DamageService(GameContext game, IHealthService health, ICooldownService cooldowns, IPlagueService plague)
    : IDamageService
{
    public void Damage(Uid attacker, Uid target) => Damage(game.GetEntityWithUid(attacker), game.GetEntityWithUid(target));
    public void Damage(Uid target, int value) => Damage(game.GetEntityWithUid(target), value);

    public void Damage(GameEntity? attacker, GameEntity? target)
    {
        if (attacker is null || target is null or { isSafe: true }) return;
        plague.Spread(attacker.uid.Value, target.uid.Value);
        bool isAlive = target is { hasHealth: true, health.Value: > 0 };
        Damage(target, attacker.damage.Value);
        // A destroyed building stays for a moment and can be hit again: that must not count as another kill
        if (isAlive && attacker.hasKills && target is { health.Value: < 1 }) attacker.ReplaceKills(attacker.kills.Value + 1);
    }

    public void Damage(GameEntity? target, int value)
    {
        if (target is not { hasHealth: true, isSafe: false } || value == 0) return;
        target.isDamaged = true;
        health.Add(target, -value);
        cooldowns.AddCooldown(target.uid.Value, ECooldownType.Regeneration, ConstantValues.Unit.REGENERATION_COOLDOWN);
    }
}

/// <summary>Removes the Damaged mark, which lasts for one frame.</summary>
public sealed class RemoveDamagedSystem(GameContext game) : ICleanupSystem
{
    readonly Group<GameEntity> damaged = game.GetGroup(GameMatcher.Damaged);

    public void Cleanup()
    {
        foreach (var entity in damaged) entity.isDamaged = false;
    }
}
