namespace Tilewake.Living;

public interface IEffectService
{
    /// <returns>False when the owner has the effect already and can have it only once.</returns>
    bool AddEffect(Uid owner, EEffectType type);

    void RemoveEffect(Uid owner, EEffectType type);
    bool HasEffect(Uid owner, EEffectType type);
}

/// <summary>Nothing in the world can be ill, cursed or on fire yet.</summary>
public sealed class EffectService : IEffectService
{
    public bool AddEffect(Uid owner, EEffectType type) => false;
    public void RemoveEffect(Uid owner, EEffectType type) { }
    public bool HasEffect(Uid owner, EEffectType type) => false;
}

public interface IUnitStateService
{
    /// <summary>The ground under a unit changed.</summary>
    void TileChange(GameEntity unit, Vector2Short tile);
}

/// <summary>There are no units yet that could swim or drown.</summary>
public sealed class UnitStateService : IUnitStateService
{
    public void TileChange(GameEntity unit, Vector2Short tile) { }
}
