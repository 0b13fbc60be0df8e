/*
 * Turns the power of an explosion at each tile into burn marks, fire, lower ground and damage. A
 * bomb falls through the drop tool, and its landing passes the handlers of the tool to the
 * explosion service, which calls them with a tile or an entity and the power there. The meteorite
 * has no brush: it plans flight, smoke and impact in one Use and queues its explosion when the
 * flight time is over. Handlers add a random share to the power, which gives the craters ragged
 * rims. Craters holds the rules for digging and killing that several tools share.
 */
using Tilewake.Living;
using Tilewake.Outside;
using Tilewake.Presentation;
using Tilewake.World;

namespace Tilewake.Tools;

/// <summary>Drops bombs. What an explosion does to a tile and to the things on it depends on its power there.</summary>
public abstract class AExplosionBrushToolStrategy(EToolType type, EParticleEffectType bomb, EParticleEffectType explosion,
    TileToolServices services, IExplosionService explosions, IExplosionToolSettingsDatabase settings, ToolShakes shakes)
    : AInterruptionDropToolStrategy(type, bomb, services)
{
    readonly int radius = settings.GetRadius(type);

    protected abstract void ProcessExplosionOnTile(MapEntity tile, float power);
    /// <summary>
    /// Empty by default, so a tool without an override, such as napalm, does no direct damage.
    /// </summary>
    protected virtual void ProcessExplosionOnObject(GameEntity entity, float power) { }

    /// <summary>
    /// Runs once per bomb that lands on a tile of the map; a press can drop many, and each shakes
    /// the camera.
    /// </summary>
    protected override void OnComplete(MapEntity tile)
    {
        Services.Particles.Play(explosion, tile.tilePosition);
        explosions.Explode(tile.tilePosition, radius, ProcessExplosionOnTile, ProcessExplosionOnObject);
        shakes.Shake(Type);
    }
}

public sealed class GrenadeToolStrategy(TileToolServices services, IExplosionService explosions, IExplosionToolSettingsDatabase settings,
    ToolShakes shakes, Craters craters, ITileLayersService layers, IDamageService damages, IWorldAudioEngine sounds)
    : AExplosionBrushToolStrategy(EToolType.Grenade, EParticleEffectType.Grenade, EParticleEffectType.GrenadeExplosion,
        services, explosions, settings, shakes)
{
    protected override void ProcessExplosionOnTile(MapEntity tile, float power)
    {
        // One roll serves all the tests below, so a lucky tile is both hit and hit harder. At
        // power 0.25, a roll of 0.6 gives 0.43 and passes, while 0.4 gives 0.37 and leaves the
        // tile alone. From power 0.4 on, each tile that is not liquid is hit.
        float chance = Services.Random.Value;
        if (layers.IsLiquidLayer(tile.tileType) || power + 0.3f * chance < 0.4f) return;
        sounds.Play(AudioPack.GRENADE_EXPLOSION, tile.tilePosition);
        // Read before the level changes, so the old mark counts in the maximum below whatever that
        // change does to it.
        int burnt = tile.hasBurnt ? tile.burnt : 0;
        // Needs more than the burn does: power 0.6 with a roll of 0.5 gives 0.9 and lowers soft
        // ground, and the mark becomes at least 65.
        if (power + 0.6f * chance > 0.8f && craters.IsSoft(tile)) Services.Map.ChangeTileLevel(tile, -1);
        tile.ReplaceBurnt(Math.Max((int)(30 * chance) + 50, burnt));
    }

    /// <summary>
    /// The cast cuts off the fraction, so a very weak hit can come to 0 damage.
    /// </summary>
    protected override void ProcessExplosionOnObject(GameEntity entity, float power) =>
        damages.Damage(entity, (int)(power * ConstantValues.Tool.GRENADE_DAMAGE));
}

public sealed class NapalmExplosionStrategy(TileToolServices services, IExplosionService explosions,
    IExplosionToolSettingsDatabase settings, ToolShakes shakes, GroundToolServices ground, IWorldAudioEngine sounds)
    : AExplosionBrushToolStrategy(EToolType.NapalmBomb, EParticleEffectType.NapalmBomb, EParticleEffectType.NapalmExplosion,
        services, explosions, settings, shakes)
{
    protected override void ProcessExplosionOnTile(MapEntity tile, float power)
    {
        // Power 0.6 is enough by itself. At 0.3, a roll of 0.6 gives 0.66 and burns, while a roll
        // of 0.4 gives 0.54 and does not.
        if (power + 0.6f * Services.Random.Value < 0.6f) return;
        ground.Fire.Burn(tile);
        sounds.Play(AudioPack.NAPALM_EXPLOSION, tile.tilePosition);
    }
}

public sealed class MegaExplosionStrategy(TileToolServices services, IExplosionService explosions, IExplosionToolSettingsDatabase settings,
    ToolShakes shakes, Craters craters, IWorldAudioEngine sounds)
    : AExplosionBrushToolStrategy(EToolType.MegaBomb, EParticleEffectType.MegaBomb, EParticleEffectType.BombExplosion,
        services, explosions, settings, shakes)
{
    protected override void ProcessExplosionOnTile(MapEntity tile, float power)
    {
        // The same roll goes on to Dig, so tiles that pass only by luck tend to be dug deeper and
        // burnt more.
        float chance = Services.Random.Value;
        if (power + 0.6f * chance < 0.6f) return;
        sounds.Play(AudioPack.BOMB_EXPLOSION, tile.tilePosition);
        craters.Dig(tile, power, chance);
    }

    protected override void ProcessExplosionOnObject(GameEntity entity, float power) => craters.Kill(entity);
}

/// <summary>What the largest explosions do to tiles and units.</summary>
public sealed class Craters(IMapService map, ITileLayersService layers, IDamageService damages)
{
    /// <summary>
    /// Soft means covered by grass or snow. Such tiles sink one level more in Dig, and the grenade
    /// lowers no others.
    /// </summary>
    public bool IsSoft(MapEntity tile) =>
        layers.IsGrassLayer(tile.tileType) || layers.IsSnowLayer(tile.tileType);

    public void Dig(MapEntity tile, float power, float chance)
    {
        // Power 0.8 with a roll of 0.6 gives 1.28, so soft ground sinks by 3 and other ground by
        // 2. Power 0.5 with a roll of 0.5 gives 0.9, and they sink by 2 and 1.
        map.ChangeTileLevel(tile, -((IsSoft(tile) ? 2 : 1) + (power + 0.8f * chance > 1.2f ? 1 : 0)));
        // The mark lies between 20 and 80 and never gets weaker: power 0.8 with a roll of 0.6
        // makes 62, but an older mark of 70 stays.
        tile.ReplaceBurnt(Math.Max(tile.hasBurnt ? tile.burnt : 0, (int)(30 * chance + 30 * power + 20)));
    }

    /// <summary>
    /// Damage of the full maximum is enough whatever health is left. Entities without a maximum are
    /// passed over.
    /// </summary>
    public void Kill(GameEntity entity)
    {
        if (entity.hasMaxHealth) damages.Damage(entity, entity.maxHealth.Value);
    }
}

/// <summary>A meteorite that flies in from the sky with a tail of smoke and hits the touched point.</summary>
public sealed class MeteoriteToolStrategy(TileToolServices services, ExplosionService explosions, GroundToolServices ground,
    WorldParticles particles, ILifeTimeService lifeTimes, IMeteoriteDatabase settings, Craters craters,
    IWorldAudioEngine sounds, ToolShakes shakes) : IUseToolStrategy
{
    const int Puffs = 80;

    public EToolType Type => EToolType.Meteorite;

    /// <summary>
    /// Plans the whole strike at once from the touched point, so later movement of the finger
    /// changes nothing.
    /// </summary>
    public void Use(Vector2 worldPoint)
    {
        // The start lies at the given height and is moved sideways by the sine of the angle; an
        // angle of 0 starts straight above. Dividing the way by the time makes the flight end
        // exactly at the touched point.
        var start = worldPoint + new Vector2(MathF.Sin(settings.MeteoriteAngle) * settings.Height, settings.Height);
        var speed = (worldPoint - start) / settings.Time;
        particles.Add(new(particles.Sprites("meteorite"), start, speed, services.Time.Time, settings.Time, FrameTime: 0.06f));
        // Shows the meteorite on the ground until the explosion covers it, one or two frames later
        particles.Add(particles.Sprites("meteorite"), worldPoint, 0.1f, delay: settings.Time);
        for (int i = 0; i < Puffs; i++)
        {
            // Spread evenly without a visible pattern, and the same each time: multiples of the golden ratio (a low-discrepancy sequence)
            float chance = i * 0.618f % 1;
            // Each puff gets its time just after the meteorite has passed its place: number 39
            // sits at 39.5/80 of the way and gets 40/80 of the flight time.
            particles.AddSmoke(particles.Sprites("smoke-large"), Vector2.Lerp(start, worldPoint, (i + 0.5f) / Puffs),
                new(1.4f * chance - 0.5f, 0.4f), 0.6f + 0.6f * (i * 0.414f % 1), settings.Time * (i + 1) / Puffs);
        }
        sounds.Play(AudioPack.METEORITE_FLY, worldPoint);
        // The explosion is only requested here. Sound, effect and shaking wait in Strike, which
        // goes along with the request, so they come with the blast and not with the end of the
        // flight.
        lifeTimes.Create(settings.Time).Subscribe(() =>
            explosions.AddRequest(
                new(worldPoint.RoundVector2Short(), settings.ExplosionRadius, ProcessTile, ProcessObject, () => Strike(worldPoint))));
    }

    void Strike(Vector2 worldPoint)
    {
        sounds.Play(AudioPack.METEORITE_EXPLOSION, worldPoint);
        services.Particles.Play(EParticleEffectType.MeteoriteExplosion, worldPoint);
        shakes.Shake(Type);
    }

    void ProcessObject(GameEntity entity, float power) => craters.Kill(entity);

    void ProcessTile(MapEntity tile, float power)
    {
        float chance = services.Random.Value;
        // Weak spots catch fire, and the rest is dug out. Power 0.2 with a roll of 0.3 stays below
        // both limits (0.41 and 0.35) and burns; with a roll of 0.5 the second sum is 0.45, so it
        // is dug. Power 0.4 or more is always dug.
        if (power + 0.7f * chance < 0.7f && power + 0.5f * chance < 0.4f) ground.Fire.Burn(tile);
        else craters.Dig(tile, power, chance);
    }

    public void Stop() { }
}
