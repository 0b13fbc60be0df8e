/*
 * Shoots a projectile as a particle on an arc and returns a completable made for the same duration
 * as its flight.
 */
using Tilewake.Frame;
using Tilewake.Living;
using Tilewake.Outside;

namespace Tilewake.Presentation;

public sealed class ProjectileService(WorldParticles particles, ITimeProvider timeProvider, ILifeTimeService lifeTimes) : IProjectileService
{
    public ICompletable Play(EProjectileType type, Vector2 from, Vector2 to, float speed)
    {
        // 10 tiles at speed 20 take 0.5 seconds; the minimum keeps the division below from a zero
        // time when both points are equal.
        float time = Math.Max(0.05f, Vector2.Distance(from, to) / speed);
        var velocity = (to - from) / time - new Vector2(0, WorldParticles.Gravity * time / 2);
        particles.Add(new(particles.Sprites(Assets.NameOf(type)), from, velocity, timeProvider.Time, time, WorldParticles.Gravity,
            TurnsWithFlight: true));
        return lifeTimes.Create(time);
    }
}
