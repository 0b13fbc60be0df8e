using Loom.Drawing;
using Tilewake.Frame;
using Tilewake.Outside;

namespace Tilewake.Presentation;

/// <summary>The services that all particle effects use.</summary>
public sealed record ParticleServices(WorldParticles Particles, IParticleDatabase Database, ITimeProvider Time, FallingSprites Falling,
    FlashLimit Flashes, FreshFires Fires);

/// <summary>
/// The base of all particle effects: its row of the table, and random numbers of its own, apart from those of the simulation.
/// </summary>
public abstract class AParticleStrategy(EParticleEffectType type, ParticleServices services) : IUseParticleStrategy
{
    RandomGenerator random = new((uint)type + 1);

    protected ParticleVo Settings { get; } = services.Database.Get(type);
    protected WorldParticles Particles => services.Particles;

    public EParticleEffectType ParticleType => type;

    /// <summary>Makes the effect look different each time, also the first time in a game: place and time are the seed.</summary>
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
/// A lightning that comes from the upper edge of the picture, as a stack of bolts. Where <see cref="FlashLimit"/> allows no flash, they are
/// as white, but thin and still, or many of them would flicker.
/// </summary>
public sealed class LightingParticleStrategy(ParticleServices services, SkyFlash sky, SceneCamera camera)
    : AParticleStrategy(EParticleEffectType.Lightning, services)
{
    const int Sparks = 14;

    // Each bolt begins with another frame, so that neighbours never look the same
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
            // The bolts overlap by a screen pixel, or rounding would leave gaps in the far view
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

/// <summary>How the fire of an explosion rolls out and burns. It consists of many balls, each of which has its place.</summary>
/// <param name="Start">Where a ball begins, as a part of the way from the middle to its place.</param>
/// <param name="Roll">How far it rolls on, as a part of the same way.</param>
/// <param name="Drag">How soon it slows down, see <see cref="Particle"/>.</param>
/// <param name="ShorterAtRim">How much shorter balls live at the rim than in the middle, as a part of the fire's time.</param>
/// <param name="RimBalls">The share of the places along the rim that have a smaller ball in any case.</param>
/// <param name="Cool">
/// Places that are cooler than this have a smaller ball, too. From the middle of the fire to its rim, coolness grows from about 0 to 1.
/// </param>
/// <param name="Coldest">Places that are cooler than this have no ball.</param>
/// <param name="ClearOfThree">How many of three balls have no smoke behind them.</param>
sealed record FireKind(float Start, float Roll, float Drag, float ShorterAtRim, float RimBalls, float Cool, float Coldest, int ClearOfThree)
{
    /// <summary>With a flash. It covers everything at once, since its white hides how the ground changes.</summary>
    public static readonly FireKind Flash = new(Start: 0.95f, Roll: 0.13f, Drag: 9, ShorterAtRim: 0.4f, RimBalls: 0.75f,
        Cool: float.MaxValue, Coldest: float.MaxValue, ClearOfThree: 1);

    /// <summary>Without a flash, beside balls of other fires that are still hot. It is there at once, or it would flicker.</summary>
    public static readonly FireKind Joining = new(Start: 0.9f, Roll: 0.2f, Drag: 5, ShorterAtRim: 0.4f, RimBalls: 0,
        Cool: 0.7f, Coldest: 1.25f, ClearOfThree: 2);

    /// <summary>
    /// Without a flash, where nothing is hot. It swells out of its middle in a quarter of a second and dies from its rim.
    /// </summary>
    public static readonly FireKind Swelling = Joining with { Start = 0.4f, Roll = 0.75f, Drag = 5.5f, ShorterAtRim = 0.6f };
}

/// <summary>
/// An explosion as large as its damage: a flash that hides how the ground changes, fire that rolls out over it, dust along its rim, what it
/// throws about, and a column of smoke that stands there for some seconds.
/// </summary>
public abstract class ARectParticleStrategy(EParticleEffectType type, ParticleServices services, SkyFlash sky)
    : AParticleStrategy(type, services)
{
    // From this radius on an explosion lights up the sky, and its smoke is a column that spreads at the top
    const float Large = 6;

    // How much longer a large fire without a flash burns, as a part of its life. When a player sets off one explosion after another, it
    // still burns at the next one. Otherwise the fire would flicker
    const float BurnsOn = 0.5f;

    // As parts of the life of a ball of fire: how long it leaves no room for others, when smoke comes out behind it, and how old it may be
    // when it appears
    const float Hot = 0.3f, Smoking = 0.4f, Oldest = 0.12f;

    // How long balls in the middle live, as a part of the fire's time, and how much shorter or longer single ones do
    const float LifeInMiddle = 1.15f, ShortLife = 0.75f, LongLife = 1.15f;

    // As parts of the way from the middle of a fire to its rim: how far balls have smoke, and where the single ones outside the rim stand
    const float SmokeReach = 0.65f, Outside = 1.1f;

    // How high the middle of a fire rises, as a part of the radius
    const float Rise = 0.16f;

    // How far around a hot ball there is no room for others, as a part of the gap between balls
    const float HotReach = 0.8f;

    const float GoldenAngle = 2.4f, BallRadius = 1, SmokeDrag = 1.6f;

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
            // Dust is so pale that it flashes, too, so there is none without a flash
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

    // The fire is highest in the middle, and burns longest there. The balls are of many sizes and ages, or one would see each of them in
    // place of one mass
    void AddFire(Vector2 position, float radius, bool isFlash, float seconds)
    {
        var (inner, rim, outer) = BallsOf(radius, isFlash);
        float reach = Math.Max(radius - BallRadius, 0.5f), gap = GapOf(rim);
        FindPlaces(reach, gap, GapOf(inner));
        bool isJoining = !isFlash && places.RemoveAll(place => services.Fires.Cover(position + place)) > 0;
        var fire = isFlash ? FireKind.Flash : isJoining ? FireKind.Joining : FireKind.Swelling;
        places.RemoveAll(place => Coolness(position, place, reach) > fire.Coldest);
        places.Sort((a, b) => b.Y.CompareTo(a.Y));
        foreach (var (i, place) in places.Index())
        {
            float distance = place.Length() / reach, away = Math.Min(1, distance);
            float life = seconds * (LifeInMiddle - fire.ShorterAtRim * away) * Between(ShortLife, LongLife);
            bool isOuter = distance > (1 + Outside) / 2, isAtRim = !isOuter && distance > 1 - gap / 2 / reach;
            bool isRim = isAtRim && Between(0, 1) < fire.RimBalls || Coolness(position, place, reach) > fire.Cool;
            var ball = isOuter ? outer : isRim ? rim : inner;
            // The ball flies outwards, and the nearer the middle, the higher it rises
            var way = place * fire.Roll + new Vector2(0, (1 - away) * radius * Rise);
            Particles.Add(new(ball, position + place * fire.Start, way * fire.Drag, services.Time.Time - life * Between(0, Oldest), life,
                Drag: fire.Drag, IsFlipped: Between(0, 1) < 0.5f));
            services.Fires.Add(position + place, GapOf(ball) * HotReach, life * Hot);
            if (radius >= Large && away < SmokeReach && i % 3 >= fire.ClearOfThree) AddSmokeBehind(position, place, life * Smoking);
        }
    }

    // The pictures of the balls of fire: in the middle, along the rim, and of the single ones outside it
    (Sprite[] Inner, Sprite[] Rim, Sprite[] Outer) BallsOf(float radius, bool isFlash)
    {
        string flames = services.Flashes.IsSmall(radius) ? "flames" : "flames-dark";
        var (inner, rim, outer) = (isFlash, radius >= Large) switch
        {
            (true, true) => ("explosion-great", Settings.Sprites, "explosion-grenade"),
            (true, false) => (Settings.Sprites, Settings.Sprites, "explosion-grenade"),
            (false, true) => ("flames-great", flames, flames),
            (false, false) => ("flames", flames, flames),
        };
        return (Particles.Sprites(inner), Particles.Sprites(rim), Particles.Sprites(outer));
    }

    // Balls stand in closed rings, or the dark crater would be seen between them
    void FindPlaces(float reach, float rimGap, float innerGap)
    {
        places.Clear();
        // Single ones farther out, so that the outline is no circle
        AddRing(reach * Outside, rimGap * 4);
        AddRing(reach, rimGap);
        for (float ring = reach - rimGap; ring > 0; ring -= innerGap) AddRing(ring, innerGap);
    }

    // How cool the fire is at a place: cooler towards the rim of the explosion, and some spots of the ground are always hotter than others.
    // So explosions that follow each other have hot and dark parts in common, which don't flicker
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

    // Smoke that comes out behind a ball of fire and drifts to the column in the middle
    void AddSmokeBehind(Vector2 position, Vector2 place, float delay)
    {
        var way = new Vector2(0, Between(0.8f, 3)) - place * Between(0.2f, 0.6f);
        Particles.AddSmoke(Between(0, 1) < 0.3f ? smallSmoke : smoke, position + place * 0.9f, way * SmokeDrag, Between(1.2f, 2.1f),
            delay, SmokeDrag);
    }

    // Dust that runs ahead of the fire, low over the ground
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

    // Smoke over the whole crater that drifts up and apart, each time in another direction. A Fermat spiral spreads the puffs evenly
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

    // Throws a clod or spark in an arc; it lands near the rim of the explosion, or up to twice as far away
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
    // The ground that it sets on fire smokes by itself (SmokeSystem), and that smoke hides no burning units
    protected override bool HasSmoke => false;
}

public sealed class BombExplosionRectParticleStrategy(ParticleServices services, SkyFlash sky)
    : ARectParticleStrategy(EParticleEffectType.BombExplosion, services, sky);

public sealed class MeteoriteExplosionRectParticleStrategy(ParticleServices services, SkyFlash sky)
    : ARectParticleStrategy(EParticleEffectType.MeteoriteExplosion, services, sky);
