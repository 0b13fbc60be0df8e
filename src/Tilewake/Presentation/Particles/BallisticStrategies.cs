namespace Tilewake.Presentation;

/// <summary>Things that are thrown in an arc to somewhere near their aim, and do their damage where they come down.</summary>
public abstract class ABallisticParticleStrategySystem(EParticleEffectType type, WorldParticles particles, IParticleDatabase database,
    ITimeProvider timeProvider, IRandomProvider random, ILifeTimeService lifeTimes, IDamageApplyService damages)
    : AParticleStrategy(type, particles, database)
{
    protected abstract IDamage CreateDamage(ICompletable completable, Vector2Short tile);

    public override ICompletable Play(Vector2 position)
    {
        var tile = (position + random.GetVector2() * Settings.Radius).RoundVector2Short();
        float lifetime = random.Range(Settings.MinLifetime, Settings.MaxLifetime);
        var velocity = ((Vector2)tile - position) / lifetime - new Vector2(0, WorldParticles.Gravity * lifetime / 2);
        Particles.Add(new(Particles.Sprites(Settings.Sprites), position, velocity, timeProvider.Time, lifetime, WorldParticles.Gravity));
        var completable = lifeTimes.Create(lifetime);
        damages.Apply(CreateDamage(completable, tile));
        return completable;
    }
}

public sealed class LavaBallisticParticleStrategySystem(WorldParticles particles, IParticleDatabase database, ITimeProvider timeProvider,
    IRandomProvider random, ILifeTimeService lifeTimes, IDamageApplyService damages)
    : ABallisticParticleStrategySystem(EParticleEffectType.BallisticLava, particles, database, timeProvider, random, lifeTimes, damages)
{
    protected override IDamage CreateDamage(ICompletable completable, Vector2Short tile) => new LavaDamage(completable, tile);
}
