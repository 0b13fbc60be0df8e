/*
 * Routes each effect to the one strategy registered for its type; the constructor fills the lookup
 * that Play and Stop then read.
 */
using Serilog;
using Tilewake.Outside;

namespace Tilewake.Presentation;

/// <summary>Shows one type of effect.</summary>
public interface IUseParticleStrategy
{
    EParticleEffectType ParticleType { get; }
    void Play(Vector2 position);
    void Stop(Vector2 position);
}

public sealed class ParticleEffectService : IParticleEffectService
{
    /// <summary>
    /// The enum's value is the index, so the values must run from 0 without gaps.
    /// </summary>
    readonly IUseParticleStrategy?[] strategies = new IUseParticleStrategy?[Enum.GetValues<EParticleEffectType>().Length];

    public ParticleEffectService(IEnumerable<IUseParticleStrategy> strategies)
    {
        // Of two strategies with the same type, the later one wins.
        foreach (var strategy in strategies) this.strategies[(int)strategy.ParticleType] = strategy;
        var missing = Enum.GetValues<EParticleEffectType>().Where(type => this.strategies[(int)type] is null).ToArray();
        if (missing.Length > 0) Log.Debug("[ParticleEffectService] No strategy shows {Missing}", missing);
    }

    /// <summary>
    /// A type without a strategy shows nothing, which is only logged at start.
    /// </summary>
    public void Play(EParticleEffectType type, Vector2 position) => strategies[(int)type]?.Play(position);
    public void Stop(EParticleEffectType type, Vector2 position) => strategies[(int)type]?.Stop(position);
}
