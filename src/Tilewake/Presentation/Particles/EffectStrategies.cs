using Loom.Drawing;
using Tilewake.Frame;
using Tilewake.Living;
using Tilewake.Outside;

namespace Tilewake.Presentation;

/// <summary>What effects made of particles work with.</summary>
public sealed record ParticleServices(WorldParticles Particles, IParticleDatabase Database, ITimeProvider Time, IRandomProvider Random,
    ILifeTimeService LifeTimes);

/// <summary>
/// What all effects made of particles have: their row of the table and chance for their looks, apart from the chance of the rules.
/// </summary>
public abstract class AParticleStrategy(EParticleEffectType type, ParticleServices services) : IUseParticleStrategy
{
    RandomGenerator random = new((uint)type + 1);

    protected ParticleVo Settings { get; } = services.Database.Get(type);
    protected WorldParticles Particles => services.Particles;

    public EParticleEffectType ParticleType => type;

    protected float Chance(float from, float to) => from + (to - from) * random.NextFloat();

    public abstract ICompletable Play(Vector2 position);
    public virtual void Stop(Vector2 position) { }
}

/// <summary>Each play is a picture or a puff of its own, and tells when it is over.</summary>
public abstract class AMultipleParticleStrategy(EParticleEffectType type, ParticleServices services)
    : AParticleStrategy(type, services)
{
    public override ICompletable Play(Vector2 position)
    {
        var frames = Particles.Sprites(Settings.Sprites);
        for (int i = 0; i < Settings.Count; i++)
        {
            var offset = new Vector2(Chance(-Settings.Spread, Settings.Spread), Chance(-Settings.Spread, Settings.Spread) / 2);
            Particles.Add(frames, position + offset, Chance(Settings.MinLifetime, Settings.MaxLifetime),
                new Vector2(offset.X, Settings.Speed));
        }
        return services.LifeTimes.Create(Settings.MaxLifetime);
    }
}

public sealed class LightingParticleStrategy(ParticleServices services, SkyFlash sky)
    : AMultipleParticleStrategy(EParticleEffectType.Lightning, services)
{
    public override ICompletable Play(Vector2 position)
    {
        sky.Light();
        return base.Play(position);
    }
}

public sealed class DustParticleStrategy(ParticleServices services)
    : AMultipleParticleStrategy(EParticleEffectType.Dust, services);

public sealed class SteamParticleStrategy(ParticleServices services)
    : AMultipleParticleStrategy(EParticleEffectType.Steam, services);

/// <summary>Rises from all over the brush.</summary>
public abstract class ABrushParticleStrategy(EParticleEffectType type, ParticleServices services, InputContext input,
    IBrushDatabase brushes) : AParticleStrategy(type, services)
{
    public override ICompletable Play(Vector2 position)
    {
        if (!input.hasBrushName || !input.hasBrushSize) return Completable.Empty;
        var brush = brushes.GetBrush(input.brushName.Value, input.brushSize.Value);
        var frames = Particles.Sprites(Settings.Sprites);
        for (int i = 0; i < brush.Height * Settings.Count; i++)
            Particles.Add(frames, position + new Vector2(Chance(-0.5f, 0.5f) * brush.Width, Chance(-0.5f, 0.5f) * brush.Height),
                Chance(Settings.MinLifetime, Settings.MaxLifetime), new Vector2(0, Settings.Speed), Chance(0, 0.2f));
        return Completable.Empty;
    }
}

public sealed class HeatBrushParticleStrategy(ParticleServices services, InputContext input, IBrushDatabase brushes)
    : ABrushParticleStrategy(EParticleEffectType.Heat, services, input, brushes);

public sealed class PlagueBrushParticleStrategy(ParticleServices services, InputContext input, IBrushDatabase brushes)
    : ABrushParticleStrategy(EParticleEffectType.Plague, services, input, brushes);

/// <summary>A blast, what it throws about, and the smoke that it leaves.</summary>
public abstract class ARectParticleStrategy(EParticleEffectType type, ParticleServices services)
    : AParticleStrategy(type, services)
{
    const int Clods = 2, Sparks = 3;

    // From so many puffs of smoke on, smaller blasts follow all around
    const int Large = 10;

    readonly Sprite[][] clods = Singles(services.Particles.Sprites("clod")), sparks = Singles(services.Particles.Sprites("spark"));

    static Sprite[][] Singles(Sprite[] sprites) => [.. sprites.Select(sprite => new[] { sprite })];

    public override ICompletable Play(Vector2 position)
    {
        for (int i = 0; i < Settings.Count * Clods; i++) Throw(clods[i % clods.Length], position, 1);
        for (int i = 0; i < Settings.Count * Sparks; i++) Throw(sparks[i % sparks.Length], position, 1.5f);
        Particles.Add(Particles.Sprites(Settings.Sprites), position, Settings.MaxLifetime);
        for (int i = 0; i < Settings.Count - Large; i++)
        {
            float angle = i * 2.4f, way = Settings.Spread * (0.9f + 0.35f * MathF.Sqrt(i));
            var place = position + new Vector2(MathF.Cos(angle), MathF.Sin(angle) * 0.8f) * way;
            Particles.Add(Particles.Sprites("explosion-grenade"), place, 0.45f, delay: 0.05f + 0.06f * i);
        }
        var smoke = Particles.Sprites("smoke");
        for (int i = 0; i < Settings.Count; i++)
            Particles.Add(smoke,
                position + new Vector2(Chance(-Settings.Spread, Settings.Spread), Chance(-Settings.Spread, Settings.Spread)),
                Chance(0.7f, 1.6f), new Vector2(Chance(-0.3f, 0.3f), Chance(0.6f, 1.6f)), Settings.MaxLifetime * Chance(0.4f, 1));
        return Completable.Empty;
    }

    // In an arc over the rim of the blast and back to the ground
    void Throw(Sprite[] look, Vector2 position, float force)
    {
        float time = Chance(0.35f, 0.95f), angle = Chance(0, MathF.Tau), way = Settings.Spread * Chance(0.8f, 2.6f) * force;
        var velocity = new Vector2(MathF.Cos(angle), MathF.Sin(angle) * 0.6f) * way / time;
        velocity.Y -= WorldParticles.Gravity * time / 2;
        Particles.Add(new(look, position, velocity, services.Time.Time, time, WorldParticles.Gravity));
    }
}

public sealed class GrenadeExplosionRectParticleStrategy(ParticleServices services)
    : ARectParticleStrategy(EParticleEffectType.GrenadeExplosion, services);

public sealed class NapalmExplosionRectParticleStrategy(ParticleServices services)
    : ARectParticleStrategy(EParticleEffectType.NapalmExplosion, services);

public sealed class BombExplosionRectParticleStrategy(ParticleServices services)
    : ARectParticleStrategy(EParticleEffectType.BombExplosion, services);

public sealed class MeteoriteExplosionRectParticleStrategy(ParticleServices services)
    : ARectParticleStrategy(EParticleEffectType.MeteoriteExplosion, services);
