namespace Tilewake.Living;

public interface ILavaBurningService
{
    /// <summary>Starts the damage by lava, unless the entity is immune to it.</summary>
    void Burn(GameEntity entity);
}

public sealed class LavaBurningService(IEffectService effects) : ILavaBurningService
{
    public void Burn(GameEntity entity)
    {
        if (!effects.HasEffect(entity.uid.Value, EEffectType.LavaImmune)) effects.AddEffect(entity.uid.Value, EEffectType.LavaBurning);
    }
}
