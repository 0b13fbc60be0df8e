/*
 * Hands falls to the drop strategy of their type, and turns throws and shots into particles whose
 * arc ends at the target in the given time.
 */
using Loom.Drawing;
using Tilewake.Frame;
using Tilewake.Outside;

namespace Tilewake.Presentation;

public sealed class FlightView(WorldParticles particles, IParticleDatabase database, ITimeProvider timeProvider, BuildingDust dust,
    IEnumerable<IUseParticleStrategy> effects) : IFlightView
{
    /// <summary>
    /// A second drop of the same type makes this throw, as does Fall for a type without one.
    /// </summary>
    readonly Dictionary<EParticleEffectType, ADropParticleStrategy> drops =
        effects.OfType<ADropParticleStrategy>().ToDictionary(drop => drop.ParticleType);

    public void Fall(EParticleEffectType type, Vector2 end, float time) => drops[type].Fall(end, time);

    public void Throw(EParticleEffectType type, Vector2 from, Vector2 to, float time) =>
        Add(particles.Sprites(database.Get(type).Sprites), dust.Opening(from), to, time, turnsWithFlight: false);

    public void Shoot(EProjectileType type, Vector2 from, Vector2 to, float time) =>
        Add(particles.Sprites(Assets.NameOf(type)), from, to, time, turnsWithFlight: true);

    void Add(Sprite[] look, Vector2 from, Vector2 to, float time, bool turnsWithFlight)
    {
        // Half of gravity's pull over the flight is taken off beforehand: 6 tiles in 2 seconds
        // need 3 per second, less Gravity * 1 in Y. Time must not be 0.
        var velocity = (to - from) / time - new Vector2(0, WorldParticles.Gravity * time / 2);
        particles.Add(new(look, from, velocity, timeProvider.Time, time, WorldParticles.Gravity, TurnsWithFlight: turnsWithFlight));
    }
}
