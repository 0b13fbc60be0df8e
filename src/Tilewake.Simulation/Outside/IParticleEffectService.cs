namespace Tilewake.Outside;

public enum EParticleEffectType
{
    Rain, Plague, PlantSeeds, Snow, Heat, FlyFire, Fire, Lightning, GrenadeExplosion, NapalmExplosion, BombExplosion, Grenade,
    NapalmBomb, MegaBomb, Dust, Steam, TileChange, Burnt, FlyLava, BallisticLava, MeteoriteExplosion, FlyAcid, Prohibited,
}

public interface IParticleEffectService
{
    /// <returns>Tells when the effect is over, for effects whose end matters.</returns>
    ICompletable Play(EParticleEffectType type, Vector2 position);
    void Stop(EParticleEffectType type, Vector2 position);
}
