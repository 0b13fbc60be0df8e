namespace Tilewake.Presentation;

/// <summary>
/// What all effects made of particles have: their row of the table and chance for their looks, apart from the chance of the rules.
/// </summary>
public abstract class AParticleStrategy(EParticleEffectType type, WorldParticles particles, IParticleDatabase database)
    : IUseParticleStrategy
{
    RandomGenerator random = new((uint)type + 1);

    protected ParticleVo Settings { get; } = database.Get(type);
    protected WorldParticles Particles => particles;

    public EParticleEffectType ParticleType => type;

    protected float Chance(float from, float to) => from + (to - from) * random.NextFloat();

    public abstract ICompletable Play(Vector2 position);
    public virtual void Stop(Vector2 position) { }
}

/// <summary>Each play is a picture or a puff of its own, and tells when it is over.</summary>
public abstract class AMultipleParticleStrategy(EParticleEffectType type, WorldParticles particles, IParticleDatabase database,
    ILifeTimeService lifeTimes) : AParticleStrategy(type, particles, database)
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
        return lifeTimes.Create(Settings.MaxLifetime);
    }
}

public sealed class LightingParticleStrategy(WorldParticles particles, IParticleDatabase database, ILifeTimeService lifeTimes)
    : AMultipleParticleStrategy(EParticleEffectType.Lightning, particles, database, lifeTimes);

public sealed class DustParticleStrategy(WorldParticles particles, IParticleDatabase database, ILifeTimeService lifeTimes)
    : AMultipleParticleStrategy(EParticleEffectType.Dust, particles, database, lifeTimes);

public sealed class SteamParticleStrategy(WorldParticles particles, IParticleDatabase database, ILifeTimeService lifeTimes)
    : AMultipleParticleStrategy(EParticleEffectType.Steam, particles, database, lifeTimes);

/// <summary>Rises from all over the brush.</summary>
public abstract class ABrushParticleStrategy(EParticleEffectType type, WorldParticles particles, IParticleDatabase database,
    InputContext input, IBrushDatabase brushes)
    : AParticleStrategy(type, particles, database)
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

public sealed class HeatBrushParticleStrategy(WorldParticles particles, IParticleDatabase database, InputContext input,
    IBrushDatabase brushes)
    : ABrushParticleStrategy(EParticleEffectType.Heat, particles, database, input, brushes);

public sealed class PlagueBrushParticleStrategy(WorldParticles particles, IParticleDatabase database, InputContext input,
    IBrushDatabase brushes)
    : ABrushParticleStrategy(EParticleEffectType.Plague, particles, database, input, brushes);

/// <summary>A blast, and the smoke that it leaves.</summary>
public abstract class ARectParticleStrategy(EParticleEffectType type, WorldParticles particles, IParticleDatabase database)
    : AParticleStrategy(type, particles, database)
{
    public override ICompletable Play(Vector2 position)
    {
        Particles.Add(Particles.Sprites(Settings.Sprites), position, Settings.MaxLifetime);
        var smoke = Particles.Sprites("smoke");
        for (int i = 0; i < Settings.Count; i++)
            Particles.Add(smoke,
                position + new Vector2(Chance(-Settings.Spread, Settings.Spread), Chance(-Settings.Spread, Settings.Spread)),
                Chance(0.7f, 1.6f), new Vector2(Chance(-0.3f, 0.3f), Chance(0.6f, 1.6f)), Settings.MaxLifetime * Chance(0.4f, 1));
        return Completable.Empty;
    }
}

public sealed class GrenadeExplosionRectParticleStrategy(WorldParticles particles, IParticleDatabase database)
    : ARectParticleStrategy(EParticleEffectType.GrenadeExplosion, particles, database);

public sealed class NapalmExplosionRectParticleStrategy(WorldParticles particles, IParticleDatabase database)
    : ARectParticleStrategy(EParticleEffectType.NapalmExplosion, particles, database);

public sealed class BombExplosionRectParticleStrategy(WorldParticles particles, IParticleDatabase database)
    : ARectParticleStrategy(EParticleEffectType.BombExplosion, particles, database);

public sealed class MeteoriteExplosionRectParticleStrategy(WorldParticles particles, IParticleDatabase database)
    : ARectParticleStrategy(EParticleEffectType.MeteoriteExplosion, particles, database);
