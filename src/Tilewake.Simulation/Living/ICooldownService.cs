namespace Tilewake.Living;

public enum ECooldownType
{
    None = -1, Idle, Attack, Pursuit, Regeneration, Building, Farming, Harvest, Interaction, Spawn, SettlementSearching, LavaDamage,
}

/// <summary>Keeps entities from doing something again too early. Durations are seconds of game time.</summary>
public interface ICooldownService
{
    void ReplaceCooldown(Uid uid, ECooldownType type, float duration);

    /// <returns>False when the entity has a cooldown of this type already. That one is not extended.</returns>
    bool AddCooldown(Uid uid, ECooldownType type, float duration);

    /// <param name="exceedTime">The game time at which the cooldown ends, -1 when none is running.</param>
    bool TryGetExceedTime(Uid uid, ECooldownType type, out float exceedTime);

    bool HasCooldown(Uid uid, ECooldownType type);
    bool TryRemoveCooldown(Uid uid, ECooldownType type);
    bool ClearEntityCooldowns(Uid uid);
}
