using Tilewake.Frame;
using Tilewake.Outside;

namespace Tilewake.Presentation;

/// <param name="Sprites">What flies or plays; each drop is one of them, unless it is animated. Everything else runs through them.</param>
/// <param name="Landing">What is shown where a drop lands.</param>
/// <param name="MinLifetime">Seconds of the shortest flight, or of the whole effect.</param>
/// <param name="Speed">Tiles a second along the height; a negative speed falls from above.</param>
/// <param name="Radius">How far beside its aim a thrown one may land, and how far an explosion reaches: as far as its damage.</param>
/// <param name="Count">How many an effect sends out at once, or for each row of the brush.</param>
/// <param name="Spread">How far from the middle they start, in tiles.</param>
/// <param name="Shadow">How large the shadow is that a falling thing throws ahead; 0 is none.</param>
public sealed record ParticleVo(EParticleEffectType Type, string Sprites, string? Landing = null, float MinLifetime = 0,
    float MaxLifetime = 0, float Speed = 0, float Radius = 0, int Count = 1, float Spread = 0, int Shadow = 0, bool IsAnimated = false);

public interface IParticleDatabase
{
    ParticleVo Get(EParticleEffectType type);
}

public sealed record ParticleTable(ParticleVo[] Particles) : IParticleDatabase, IFlightDatabase, ITable
{
    // Drawn by the ground and by the signs
    static readonly EParticleEffectType[] others =
        [EParticleEffectType.Fire, EParticleEffectType.TileChange, EParticleEffectType.Burnt, EParticleEffectType.Prohibited];

    public ParticleVo Get(EParticleEffectType type) =>
        Array.Find(Particles, p => p.Type == type)
            ?? throw new KeyNotFoundException($"[ParticleDatabase] No pool for particle type {type}");

    public FlightVo GetFlight(EParticleEffectType type) => Get(type) is var row ? new(row.MinLifetime, row.MaxLifetime, row.Radius) : default;

    public void Check(TableCheck check)
    {
        check.Rows(Particles, particle => particle.Type, Enum.GetValues<EParticleEffectType>().Except(others), isOrdered: false);
        foreach (var particle in Particles) check.Sprite(particle.Sprites, $"{particle.Type}.sprites");
        foreach (var particle in Particles)
            check.That(particle.MaxLifetime >= particle.MinLifetime && particle.MinLifetime > 0, $"{particle.Type}.minLifetime",
                "must be greater than 0 and not above maxLifetime");
    }
}
