/*
 * Throws a particle from the given position to a random tile near it and hands over the damage at
 * once, with a completable that lasts as long as the flight; subclasses choose only the kind of
 * damage.
 */
using Tilewake.Living;
using Tilewake.Outside;

namespace Tilewake.Presentation;

/// <summary>Things that are thrown in an arc to somewhere near their aim, and do their damage where they come down.</summary>
public abstract class ABallisticParticleStrategySystem(EParticleEffectType type, ParticleServices services, IDamageApplyService damages)
    : AParticleStrategy(type, services)
{
    protected abstract IDamage CreateDamage(ICompletable completable, Vector2Short tile);

    public override ICompletable Play(Vector2 position)
    {
        var tile = (position + services.Random.GetVector2() * Settings.Radius).RoundVector2Short();
        float lifetime = services.Random.Range(Settings.MinLifetime, Settings.MaxLifetime);
        // Solves way = velocity * t + Gravity * t² / 2 for the velocity, so the arc ends on the
        // tile when the lifetime is over. A tile 6 to the side and a lifetime of 2 give 3 sideways
        // and -Gravity vertically. The lifetime must be above 0.
        var velocity = ((Vector2)tile - position) / lifetime - new Vector2(0, WorldParticles.Gravity * lifetime / 2);
        Particles.Add(new(Particles.Sprites(Settings.Sprites), position, velocity, services.Time.Time, lifetime, WorldParticles.Gravity));
        var completable = services.LifeTimes.Create(lifetime);
        damages.Apply(CreateDamage(completable, tile));
        return completable;
    }
}

public sealed class LavaBallisticParticleStrategySystem(ParticleServices services, IDamageApplyService damages)
    : ABallisticParticleStrategySystem(EParticleEffectType.BallisticLava, services, damages)
{
    protected override IDamage CreateDamage(ICompletable completable, Vector2Short tile) => new LavaDamage(completable, tile);
}
