namespace Tilewake.Entities;

public static class EffectExtensions
{
    /// <summary>Whether an effect takes its steps: it has begun, and it isn't over.</summary>
    public static bool IsRunning(this EffectEntity effect) => effect is { isExecutable: true, isApplied: true, isDestroyed: false };
}
