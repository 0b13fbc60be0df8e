/*
 * Describes an effect entity: its type, flags without data that mark its stage, and the delay
 * before a tick.
 */
namespace Tilewake.Entities;

[Effect(3)]
public sealed class EffectTypeComponent : IComponent
{
    [EntityIndex] public EEffectType Value;

    public override string ToString() => $"EffectType: {Value}";
}

/// <summary>
/// EffectExtensions.IsRunning needs this flag together with ExecutableComponent, and the effect
/// must not be destroyed.
/// </summary>
[Effect(4)]
public sealed class AppliedComponent : IComponent
{
    public override string ToString() => "Applied";
}

/// <summary>The effect may start, and ApplyEffectSystem will apply it.</summary>
[Effect(5)]
public sealed class ApplyComponent : IComponent;

[Effect(6)]
public sealed class ExecutableComponent : IComponent;

[Effect(7)]
public sealed class NextTickComponent : IComponent
{
    public float Delay;

    public override string ToString() => $"TickTime: {Delay}";
}
