using Tilewake.Frame;
using Tilewake.Outside;

namespace Tilewake.Living;

/// <summary>Lets things fall or fly. They land when their time is over, whether or not the player sees them.</summary>
public interface IFlightService
{
    /// <returns>Completes when it lands.</returns>
    ICompletable Drop(EParticleEffectType type, Vector2 end);

    /// <summary>Throws something to a tile near its start.</summary>
    ICompletable Throw(EParticleEffectType type, Vector2 from, out Vector2Short end);
}

public sealed class FlightService(IFlightDatabase flights, IFlightView view, ILifeTimeService lifeTimes, IRandomProvider random)
    : IFlightService
{
    public ICompletable Drop(EParticleEffectType type, Vector2 end)
    {
        var row = flights.GetFlight(type);
        float time = random.Range(row.MinTime, row.MaxTime);
        view.Fall(type, end, time);
        return lifeTimes.Create(time);
    }

    public ICompletable Throw(EParticleEffectType type, Vector2 from, out Vector2Short end)
    {
        var row = flights.GetFlight(type);
        end = (from + random.GetVector2() * row.Radius).RoundVector2Short();
        float time = random.Range(row.MinTime, row.MaxTime);
        view.Throw(type, from, end, time);
        return lifeTimes.Create(time);
    }
}

public interface IProjectileService
{
    /// <summary>Lets something fly in an arc; the speed is in tiles a second.</summary>
    /// <returns>Completes when it arrives.</returns>
    ICompletable Play(EProjectileType type, Vector2 from, Vector2 to, float speed);
}

public sealed class ProjectileService(IFlightView view, ILifeTimeService lifeTimes) : IProjectileService
{
    public ICompletable Play(EProjectileType type, Vector2 from, Vector2 to, float speed)
    {
        float time = Math.Max(0.05f, Vector2.Distance(from, to) / speed);
        view.Shoot(type, from, to, time);
        return lifeTimes.Create(time);
    }
}
