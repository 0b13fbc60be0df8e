namespace Tilewake.Living;

/// <summary>What lasts on a unit, plant or building: illness, fire, a blessing.</summary>
public interface IEffectService
{
    /// <returns>False when the owner has the effect already and can have it only once.</returns>
    bool AddEffect(Uid owner, EEffectType type);

    void RemoveEffect(Uid owner, EEffectType type);
    bool HasEffect(Uid owner, EEffectType type);
}

public sealed class EffectService(EffectContext context, IEffectVariablesDatabase variables) : IEffectService
{
    public bool AddEffect(Uid owner, EEffectType type)
    {
        if (type == EEffectType.None || variables.Get(type).IsUnique && IsThere(owner, type)) return false;
        var effect = context.CreateEntity();
        effect.AddUid(UidGenerator.Next());
        effect.AddEffectType(type);
        effect.AddOwner(owner);
        return true;
    }

    // Unlike HasEffect, also finds effects that were added in this frame: one stroke of the plague tool touches a unit many times
    bool IsThere(Uid owner, EEffectType type)
    {
        foreach (var effect in context.PeekEntitiesWithOwner(owner))
            if (effect.effectType.Value == type && !effect.isDestroyed) return true;
        return false;
    }

    public void RemoveEffect(Uid owner, EEffectType type)
    {
        if (type == EEffectType.None) return;
        foreach (var effect in context.PeekEntitiesWithOwner(owner))
            if (effect.effectType.Value == type) effect.isDestroyed = true;
    }

    public bool HasEffect(Uid owner, EEffectType type)
    {
        foreach (var effect in context.PeekEntitiesWithOwner(owner))
            if (effect.effectType.Value == type && effect is { isApply: true, isDestroyed: false }) return true;
        return false;
    }
}
