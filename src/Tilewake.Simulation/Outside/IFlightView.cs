namespace Tilewake.Outside;

public enum EProjectileType { Arrow }

/// <summary>Shows things that fall or fly. The simulation has already decided where and when they land.</summary>
public interface IFlightView
{
    /// <summary>Something falls on a point from above.</summary>
    void Fall(EParticleEffectType type, Vector2 end, float time);

    /// <summary>Something is thrown in an arc.</summary>
    void Throw(EParticleEffectType type, Vector2 from, Vector2 to, float time);
    void Shoot(EProjectileType type, Vector2 from, Vector2 to, float time);
}

/// <param name="MinTime">Seconds of the shortest flight.</param>
/// <param name="Radius">How far from its start a thrown thing may land.</param>
public readonly record struct FlightVo(float MinTime, float MaxTime, float Radius);

public interface IFlightDatabase
{
    FlightVo GetFlight(EParticleEffectType type);
}
