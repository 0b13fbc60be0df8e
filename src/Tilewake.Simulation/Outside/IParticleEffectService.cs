namespace Tilewake.Outside;

public enum EParticleEffectType
{
    Rain, Plague, PlantSeeds, Snow, Heat, FlyFire, Fire, Lightning, GrenadeExplosion, NapalmExplosion, BombExplosion, Grenade,
    NapalmBomb, MegaBomb, Dust, Steam, TileChange, Burnt, FlyLava, BallisticLava, MeteoriteExplosion, FlyAcid, Prohibited,
}

/// <summary>Shows effects over the world. The simulation never waits for them.</summary>
public interface IParticleEffectService
{
    void Play(EParticleEffectType type, Vector2 position);
    void Stop(EParticleEffectType type, Vector2 position);
}
