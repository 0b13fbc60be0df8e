/*
 * Shows things that fall onto a place: a shadow, a first drop, its landing and more drops
 * scattered around. Play passes the longest lifetime of the settings to Fall, which does the
 * drawing. The subclasses select the settings by their particle type, and rain also darkens the
 * ground through TileTraces before it falls.
 */
using Loom.Drawing;
using Tilewake.Outside;
using Tilewake.World;

namespace Tilewake.Presentation;

/// <summary>Shows falling things and their shadows on the ground.</summary>
public abstract class ADropParticleStrategy(EParticleEffectType type, ParticleServices services) : AParticleStrategy(type, services)
{
    const float InTile = 0.5f;

    // The shadow grows while the thing comes down
    readonly Sprite[] shadow = services.Particles.Sprites("shadow")[..services.Database.Get(type).Shadow];
    /// <summary>
    /// An animated thing has a single look whose frames are all its sprites; otherwise each sprite
    /// is a look of its own. Three sprites give either one moving drop or three still ones to
    /// choose from.
    /// </summary>
    readonly Sprite[][] looks = services.Database.Get(type) is { IsAnimated: true, Sprites: var moving }
        ? [services.Particles.Sprites(moving)]
        : services.Particles.Sprites(services.Database.Get(type).Sprites).Singles();

    public override void Play(Vector2 position) => Fall(position, Settings.MaxLifetime);

    public virtual void Fall(Vector2 end, float time)
    {
        // The settings' Shadow is the number of frames used; with 0 there is no shadow, and the
        // first drop lands up to half a tile beside the end on each axis.
        if (shadow.Length > 0) Particles.Add(shadow, end - new Vector2(0, 0.4f), time);
        // A bomb lands where it explodes. Drops that all fell into the middle of their tiles would draw a grid
        var place = shadow.Length > 0 ? end : end + Beside(InTile);
        Drop(place, 0, time);
        if (Settings.Landing is { } landing) Particles.Add(Particles.Sprites(landing), place, 0.15f, delay: time);
        // Only the first drop lands where the tool takes effect; the others are decoration
        for (int i = 1; i < Settings.Count; i++) Drop(end + Beside(Settings.Spread), Between(0, 0.2f), time);
    }

    Vector2 Beside(float reach) => new(Between(-reach, reach), Between(-reach, reach));

    /// <summary>
    /// The start lies Speed * time before the end, so the drop arrives just as its life is over:
    /// with speed 10 and time 0.5 it starts 5 tiles away. Taking 0.01 off keeps the index in range:
    /// of 3 looks, 2.99 becomes 2.
    /// </summary>
    void Drop(Vector2 end, float delay, float time) => Particles.Add(new(looks[(int)Between(0, looks.Length - 0.01f)],
        end - new Vector2(0, Settings.Speed * time), new Vector2(0, Settings.Speed), services.Time.Time + delay, time, FrameTime: 0.1f));
}

public sealed class RainDropParticleStrategy(ParticleServices services, TileTraces traces, IMap map)
    : ADropParticleStrategy(EParticleEffectType.Rain, services)
{
    const int Reach = 2;

    /// <summary>Darkens the ground around the drop for a moment.</summary>
    public override void Fall(Vector2 end, float time)
    {
        var middle = end.RoundVector2Short();
        for (int y = -Reach; y <= Reach; y++)
            for (int x = -Reach; x <= Reach; x++)
            {
                var tile = middle + new Vector2Short(x, y);
                // Keeps a disc of 13 of the 25 tiles. The traces compute x + y * width unchecked,
                // so a tile beyond the side of the map would darken one in another row.
                if (x * x + y * y <= Reach * Reach && map.RectPoints.Contains(tile)) traces.Rain(tile);
            }
        base.Fall(end, time);
    }
}

public sealed class PlantSeedDropParticleStrategy(ParticleServices services)
    : ADropParticleStrategy(EParticleEffectType.PlantSeeds, services);

public sealed class SnowDropParticleStrategy(ParticleServices services)
    : ADropParticleStrategy(EParticleEffectType.Snow, services);

public sealed class FlyFireDropParticleStrategy(ParticleServices services)
    : ADropParticleStrategy(EParticleEffectType.FlyFire, services);

public sealed class GrenadeDropParticleStrategy(ParticleServices services)
    : ADropParticleStrategy(EParticleEffectType.Grenade, services);

public sealed class NapalmDropParticleStrategy(ParticleServices services)
    : ADropParticleStrategy(EParticleEffectType.NapalmBomb, services);

public sealed class BombDropParticleStrategy(ParticleServices services)
    : ADropParticleStrategy(EParticleEffectType.MegaBomb, services);

public sealed class FlyLavaDropParticleStrategy(ParticleServices services)
    : ADropParticleStrategy(EParticleEffectType.FlyLava, services);

public sealed class FlyAcidParticleStrategy(ParticleServices services)
    : ADropParticleStrategy(EParticleEffectType.FlyAcid, services);
