using Tilewake.Frame;
using Tilewake.Outside;

namespace Tilewake.Presentation;

/// <param name="Sprites">The sprites of the effect. A drop uses one of them, or all in turn if it is animated; all other effects show them
/// in turn.</param>
/// <param name="Landing">The sprites that are shown where a drop lands.</param>
/// <param name="MinLifetime">Shortest duration of a flight or of the whole effect, in seconds.</param>
/// <param name="Speed">Tiles per second upwards; a negative speed falls from above.</param>
/// <param name="Radius">For thrown things, how far from the target they may land; for explosions, how far they reach, the same as their
/// damage; for a lightning, how far it shines.</param>
/// <param name="Count">Particles per use, or per row of the brush.</param>
/// <param name="Spread">How far from the middle they start, in tiles.</param>
/// <param name="Shadow">Size of the shadow under a falling thing; 0 for none.</param>
public sealed record ParticleVo(EParticleEffectType Type, string Sprites, string? Landing = null, float MinLifetime = 0,
    float MaxLifetime = 0, float Speed = 0, float Radius = 0, int Count = 1, float Spread = 0, int Shadow = 0, bool IsAnimated = false);

public interface IParticleDatabase
{
    ParticleVo Get(EParticleEffectType type);
}

public sealed record ParticleTable(ParticleVo[] Particles) : IParticleDatabase, IFlightDatabase, ITable
{
    // Types that have no row here: other classes draw them
    static readonly EParticleEffectType[] others =
        [EParticleEffectType.Fire, EParticleEffectType.TileChange, EParticleEffectType.Burnt, EParticleEffectType.Prohibited];

    public ParticleVo Get(EParticleEffectType type) =>
        Array.Find(Particles, p => p.Type == type)
            ?? throw new KeyNotFoundException($"[ParticleDatabase] No pool for particle type {type}");

    public FlightVo GetFlight(EParticleEffectType type)
    {
        var row = Get(type);
        return new(row.MinLifetime, row.MaxLifetime, row.Radius);
    }

    public void Check(TableCheck check)
    {
        check.Rows(Particles, particle => particle.Type, Enum.GetValues<EParticleEffectType>().Except(others), isOrdered: false);
        foreach (var particle in Particles) check.Sprite(particle.Sprites, $"{particle.Type}.sprites");
        foreach (var particle in Particles)
            check.That(particle.MaxLifetime >= particle.MinLifetime && particle.MinLifetime > 0, $"{particle.Type}.minLifetime",
                "must be greater than 0 and not above maxLifetime");
    }
}
