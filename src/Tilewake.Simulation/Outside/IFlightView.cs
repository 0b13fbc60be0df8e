namespace Tilewake.Outside;

public enum EProjectileType { Arrow }

/// <summary>Shows what is in the air. Where and when it lands is decided before.</summary>
public interface IFlightView
{
    /// <summary>Something falls on a point from above.</summary>
    void Fall(EParticleEffectType type, Vector2 end, float time);

    /// <summary>Something is thrown in an arc.</summary>
    void Throw(EParticleEffectType type, Vector2 from, Vector2 to, float time);
    void Shoot(EProjectileType type, Vector2 from, Vector2 to, float time);
}

/// <param name="MinTime">Seconds of the shortest flight.</param>
/// <param name="Radius">How far beside its aim a thrown one may land.</param>
public readonly record struct FlightVo(float MinTime, float MaxTime, float Radius);

public interface IFlightDatabase
{
    FlightVo GetFlight(EParticleEffectType type);
}
