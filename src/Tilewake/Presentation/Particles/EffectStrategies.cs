using Loom.Drawing;
using Tilewake.Frame;
using Tilewake.Outside;

namespace Tilewake.Presentation;

/// <summary>The services that all particle effects use.</summary>
public sealed record ParticleServices(WorldParticles Particles, IParticleDatabase Database, ITimeProvider Time, FallingSprites Falling,
    FlashLimit Flashes, FreshFires Fires);

/// <summary>
/// The base of all particle effects: its row of the table, and random numbers of its own, apart from the chance of the rules.
/// </summary>
public abstract class AParticleStrategy(EParticleEffectType type, ParticleServices services) : IUseParticleStrategy
{
    RandomGenerator random = new((uint)type + 1);

    protected ParticleVo Settings { get; } = services.Database.Get(type);
    protected WorldParticles Particles => services.Particles;

    public EParticleEffectType ParticleType => type;

    /// <summary>Makes it look different each time, also the first time in a game.</summary>
    protected void Vary(Vector2 position) =>
        random = RandomGenerator.FromIndex((uint)type, (uint)(int)(position.X * 1009 + position.Y * 9176 + services.Time.Time * 60));

    protected float Between(float from, float to) => random.Between(from, to);

    public abstract void Play(Vector2 position);
    public virtual void Stop(Vector2 position) { }
}

/// <summary>Plays the effect's sprites at the given position, each time as new particles.</summary>
public abstract class AMultipleParticleStrategy(EParticleEffectType type, ParticleServices services)
    : AParticleStrategy(type, services)
{
    public override void Play(Vector2 position)
    {
        var frames = Particles.Sprites(Settings.Sprites);
        for (int i = 0; i < Settings.Count; i++)
        {
            var offset = new Vector2(Between(-Settings.Spread, Settings.Spread), Between(-Settings.Spread, Settings.Spread) / 2);
            Particles.Add(frames, position + offset, Between(Settings.MinLifetime, Settings.MaxLifetime),
                new Vector2(offset.X, Settings.Speed));
        }
    }
}

/// <summary>
/// A lightning from the sky, that is, from the upper edge of the picture: bolts stand on each other. One that may not flash is as white, but
/// thin and still, or many of them would flicker.
/// </summary>
public sealed class LightingParticleStrategy(ParticleServices services, SkyFlash sky, SceneCamera camera)
    : AParticleStrategy(EParticleEffectType.Lightning, services)
{
    const int Sparks = 14;

    // Each begins with another frame, so that neighbours never look the same
    readonly Sprite[][] bolts = InTurn(services.Particles.Sprites(services.Database.Get(EParticleEffectType.Lightning).Sprites));

    readonly Sprite[][] thinBolts = services.Particles.Sprites("lightning-thin").Singles();
    readonly Sprite[] strike = services.Particles.Sprites("strike");
    readonly Sprite[][] sparks = services.Particles.Sprites("spark").Singles();

    static Sprite[][] InTurn(Sprite[] frames) => [.. frames.Select((_, i) => (Sprite[])[.. frames[i..], .. frames[..i]])];

    public override void Play(Vector2 position)
    {
        bool isBright = services.Flashes.Allows(position, Settings.Radius);
        if (isBright)
        {
            services.Flashes.Add(position, Settings.Radius);
            sky.Light();
            Particles.Add(strike, position, Settings.MaxLifetime);
        }
        for (int i = 0; i < Sparks; i++)
            Particles.Throw(sparks[i % sparks.Length], position, new(Between(-4, 4), Between(2, 7)));
        float top = camera.SeenArea.yMax;
        for (int i = (int)Between(0, thinBolts.Length); position.Y < top; i++)
        {
            var bolt = isBright ? bolts[i % bolts.Length] : thinBolts[i % thinBolts.Length];
            Particles.Add(bolt, position, Settings.MaxLifetime);
            // They overlap by a screen pixel, or rounding would leave gaps in the far view
            position.Y += bolt[0].Size.y / IGround.ArtPixels - 1 / camera.PixelsPerTile;
        }
    }
}

public sealed class DustParticleStrategy(ParticleServices services)
    : AMultipleParticleStrategy(EParticleEffectType.Dust, services);

public sealed class SteamParticleStrategy(ParticleServices services)
    : AMultipleParticleStrategy(EParticleEffectType.Steam, services);

/// <summary>Lets particles rise from the whole area of the current brush.</summary>
public abstract class ABrushParticleStrategy(EParticleEffectType type, ParticleServices services, InputContext input,
    IBrushDatabase brushes) : AParticleStrategy(type, services)
{
    public override void Play(Vector2 position)
    {
        if (!input.hasBrushName || !input.hasBrushSize) return;
        var brush = brushes.GetBrush(input.brushName.Value, input.brushSize.Value);
        var frames = Particles.Sprites(Settings.Sprites);
        for (int i = 0; i < brush.Height * Settings.Count; i++)
            Particles.Add(frames, position + new Vector2(Between(-0.5f, 0.5f) * brush.Width, Between(-0.5f, 0.5f) * brush.Height),
                Between(Settings.MinLifetime, Settings.MaxLifetime), new Vector2(0, Settings.Speed), Between(0, 0.2f));
    }
}

public sealed class HeatBrushParticleStrategy(ParticleServices services, InputContext input, IBrushDatabase brushes)
    : ABrushParticleStrategy(EParticleEffectType.Heat, services, input, brushes);

public sealed class PlagueBrushParticleStrategy(ParticleServices services, InputContext input, IBrushDatabase brushes)
    : ABrushParticleStrategy(EParticleEffectType.Plague, services, input, brushes);

/// <summary>
/// An explosion as large as its damage: a flash that hides how the ground changes, fire that rolls out over it, dust along its rim, what it
/// throws about, and a column of smoke that stands there for some seconds.
/// </summary>
public abstract class ARectParticleStrategy(EParticleEffectType type, ParticleServices services, SkyFlash sky)
    : AParticleStrategy(type, services)
{
    // From this radius on an explosion lights up the sky, and its smoke is a column that spreads at the top
    const float Large = 6;

    // How much longer a large fire without a flash burns, as a part of its life. It lasts until the next click, or quick explosions would
    // flicker
    const float BurnsOn = 0.5f;

    // The part of its life for which a ball of fire leaves no room for others
    const float Hot = 0.3f;

    // In a fire without a flash, cooler places than these have dark balls, or none
    const float Cool = 0.7f, Coldest = 1.25f;

    const float GoldenAngle = 2.4f, BallRadius = 1, Outside = 1.1f, SmokeDrag = 1.6f;

    readonly Sprite[][] clods = services.Particles.Sprites("clod").Singles(), sparks = services.Particles.Sprites("spark").Singles();
    readonly Sprite[] dust = services.Particles.Sprites("dust-cloud"), smallSmoke = services.Particles.Sprites("smoke-large"),
        smoke = services.Particles.Sprites("smoke-great"), tinySmoke = services.Particles.Sprites("smoke");
    readonly List<Vector2> places = [];

    protected virtual bool HasSmoke => true;

    public override void Play(Vector2 position)
    {
        float radius = Settings.Radius;
        Vary(position);
        bool isFlash = services.Flashes.Allows(position, radius);
        if (isFlash)
        {
            services.Flashes.Add(position, radius);
            if (radius >= Large) sky.Light();
            // Dust is pale, so it flashes, too
            AddDust(position, radius);
        }
        services.Falling.Blast(position, radius);
        float burnsOn = isFlash || services.Flashes.IsSmall(radius) ? 0 : Settings.MaxLifetime * BurnsOn;
        if (radius >= Large) AddColumn(position, radius, burnsOn);
        else if (HasSmoke) AddCloud(position, radius, burnsOn);
        AddFire(position, radius, isFlash, Settings.MaxLifetime + burnsOn);
        for (int i = 0; i < radius * 4; i++) Throw(clods[i % clods.Length], position, radius, 1);
        for (int i = 0; i < radius * 5; i++) Throw(sparks[i % sparks.Length], position, radius, 1.25f);
    }

    // The fire covers the whole area at once; the middle is highest and burns longest. Its balls are of many sizes and ages, or one would
    // see each of them in place of one mass. They stand in closed rings, or the dark crater would be seen between them
    void AddFire(Vector2 position, float radius, bool isFlash, float seconds)
    {
        const float oldest = 0.12f;
        string flames = services.Flashes.IsSmall(radius) ? "flames" : "flames-dark";
        Sprite[] large = Particles.Sprites(isFlash ? Settings.Sprites : flames),
            small = Particles.Sprites(isFlash ? "explosion-grenade" : flames),
            great = radius >= Large ? Particles.Sprites(isFlash ? "explosion-great" : "flames-great")
                : isFlash ? large : Particles.Sprites("flames");
        // A flash covers everything at once. Without one it is seen how the fire rolls outwards
        var (start, roll, drag) = isFlash ? (0.95f, 0.13f, 9f) : (0.9f, 0.2f, 5f);
        float reach = Math.Max(radius - BallRadius, 0.5f), gap = GapOf(large);
        places.Clear();
        // Single small ones farther out, so that the outline is no circle
        AddRing(reach * Outside, gap * 4);
        AddRing(reach, gap);
        for (float ring = reach - gap; ring > 0; ring -= GapOf(great)) AddRing(ring, GapOf(great));
        if (!isFlash) places.RemoveAll(place => services.Fires.Cover(position + place) || Coolness(position, place, reach) > Coldest);
        places.Sort((a, b) => b.Y.CompareTo(a.Y));
        foreach (var (i, place) in places.Index())
        {
            float distance = place.Length() / reach, away = Math.Min(1, distance);
            float life = seconds * (1.15f - 0.4f * away) * Between(0.75f, 1.15f);
            bool isOutside = distance > (1 + Outside) / 2, isAtRim = !isOutside && distance > 1 - gap / 2 / reach;
            bool isLarge = isFlash ? isAtRim && Between(0, 1) < 0.75f : Coolness(position, place, reach) > Cool;
            var ball = isOutside ? small : isLarge ? large : great;
            // It flies outwards, and the nearer the middle, the higher it rises
            var way = place * roll + new Vector2(0, (1 - away) * radius * 0.16f);
            float born = services.Time.Time - life * Between(0, oldest);
            Particles.Add(new(ball, position + place * start, way * drag, born, life, Drag: drag, IsFlipped: Between(0, 1) < 0.5f));
            services.Fires.Add(position + place, GapOf(ball) * 0.8f, life * Hot);
            // Quick explosions share their smoke, too
            bool hasSmoke = (isFlash ? i % 3 > 0 : i % 3 == 0) && away < 0.65f && radius >= Large;
            if (hasSmoke) AddSmokeBehind(position, place, life * 0.4f);
        }
    }

    // Rises towards the rim of an explosion, and some spots of the ground are always hotter than others: a fire that is fed has hot and dark
    // parts, which don't flicker
    static float Coolness(Vector2 position, Vector2 place, float reach)
    {
        var spot = position + place;
        return Math.Min(1, place.Length() / reach) + 0.5f * MathF.Sin(spot.X * 1.1f) * MathF.Cos(spot.Y * 1.3f);
    }

    // How far apart balls may stand so that nothing is seen between them, in tiles
    static float GapOf(Sprite[] ball) => ball[ball.Length / 2].Size.x / IGround.ArtPixels * 0.6f;

    void AddRing(float radius, float gap)
    {
        int count = (int)MathF.Ceiling(MathF.Tau * radius / gap);
        float turn = Between(0, MathF.Tau), aside = gap * 0.2f;
        for (int i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos(turn + i * MathF.Tau / count);
            places.Add(new Vector2(cos, sin) * radius + new Vector2(Between(-aside, aside), Between(-aside, aside)));
        }
    }

    // Comes out behind the fire and is drawn into the column
    void AddSmokeBehind(Vector2 position, Vector2 place, float delay)
    {
        var way = new Vector2(0, Between(0.8f, 3)) - place * Between(0.2f, 0.6f);
        Particles.AddSmoke(Between(0, 1) < 0.3f ? smallSmoke : smoke, position + place * 0.9f, way * SmokeDrag, Between(1.2f, 2.1f),
            delay, SmokeDrag);
    }

    // Runs ahead of the fire, low over the ground
    void AddDust(Vector2 position, float radius)
    {
        const float drag = 5;
        int count = (int)(radius * 5);
        for (int i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos((i + Between(0, 0.8f)) * MathF.Tau / count);
            var way = new Vector2(cos, sin * 0.9f) * radius;
            Particles.AddSmoke(dust, position + way * 0.9f, way * Between(0, 0.25f) * drag, Between(0.4f, 0.9f), drag: drag);
        }
    }

    // Billows over the whole crater, drifts up and apart, and leans another way each time
    void AddCloud(Vector2 position, float radius, float delay)
    {
        const float drag = 1.2f;
        int count = (int)(radius * Between(5, 7));
        float turn = Between(0, MathF.Tau);
        var wind = new Vector2(Between(-0.2f, 0.9f), Between(1.2f, 2));
        for (int i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos(turn + i * GoldenAngle);
            float away = MathF.Sqrt((i + Between(0, 1)) / count);
            var place = new Vector2(cos, sin * 0.7f) * away * radius * 0.42f;
            // The middle is hottest: there the puffs are largest, rise highest and last longest
            var way = place * Between(0.2f, 0.9f) + wind * (1.4f - 0.6f * away) * Between(0.7f, 1.3f);
            Particles.AddSmoke(Between(0.2f, 1.1f) < away ? tinySmoke : smallSmoke, position + place, way * drag,
                Between(0.8f, 1.4f) * (1.7f - 0.9f * away), delay + Between(0.1f, 0.45f), drag);
        }
    }

    // The smoke shoots up, slows down and leans with the wind. The first puffs reach the top and spread, the last ones stay at the foot
    void AddColumn(Vector2 position, float radius, float delay)
    {
        int count = (int)(radius * 1.3f);
        float wide = radius * 0.16f;
        for (int i = 0; i < count; i++)
        {
            float late = (float)i / count, top = Math.Max(0, 1 - late * 2.5f);
            var from = position + new Vector2(Between(-wide, wide), Between(-wide, wide));
            var way = new Vector2(Between(0.6f, 1.4f) * (1.3f - late) + Between(-0.42f, 0.42f) * radius * top,
                radius * 0.95f * (1 - late * 0.85f) + Between(0, 1));
            Particles.AddSmoke(smoke, from, way * SmokeDrag, Between(1.9f, 2.9f) * (1 - 0.35f * late),
                delay + Settings.MaxLifetime * (0.25f + 0.9f * late), SmokeDrag);
        }
    }

    // Throws a clod or spark in an arc; it lands inside or just outside the rim of the explosion
    void Throw(Sprite[] look, Vector2 position, float radius, float force)
    {
        float time = Between(0.45f, 1.1f), angle = Between(0, MathF.Tau), way = radius * Between(0.7f, 1.5f) * force;
        var velocity = new Vector2(MathF.Cos(angle), MathF.Sin(angle) * 0.8f) * way / time;
        velocity.Y -= WorldParticles.Gravity * time / 2;
        Particles.Add(new(look, position, velocity, services.Time.Time, time, WorldParticles.Gravity));
    }
}

public sealed class GrenadeExplosionRectParticleStrategy(ParticleServices services, SkyFlash sky)
    : ARectParticleStrategy(EParticleEffectType.GrenadeExplosion, services, sky);

public sealed class NapalmExplosionRectParticleStrategy(ParticleServices services, SkyFlash sky)
    : ARectParticleStrategy(EParticleEffectType.NapalmExplosion, services, sky)
{
    // The fire that it lights has its own, which hides nobody who burns
    protected override bool HasSmoke => false;
}

public sealed class BombExplosionRectParticleStrategy(ParticleServices services, SkyFlash sky)
    : ARectParticleStrategy(EParticleEffectType.BombExplosion, services, sky);

public sealed class MeteoriteExplosionRectParticleStrategy(ParticleServices services, SkyFlash sky)
    : ARectParticleStrategy(EParticleEffectType.MeteoriteExplosion, services, sky);
