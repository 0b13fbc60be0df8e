/*
 * Lists the kinds of particle effects; their numbers follow from the order here.
 */
namespace Tilewake.Tools;

public enum EParticleEffectType
{
    Rain, Plague, PlantSeeds, Snow, Heat, FlyFire, Fire, Lightning, GrenadeExplosion, NapalmExplosion, BombExplosion, Grenade,
    NapalmBomb, MegaBomb, Dust, Steam, TileChange, Burnt, FlyLava, BallisticLava, MeteoriteExplosion, FlyAcid, Prohibited,
}
