using Tilewake.Frame;

namespace Tilewake.Presentation;

/// <summary>Little signs that rise from the head of a unit when something is done to it.</summary>
public sealed class HeadSigns(WorldParticles particles)
{
    const float HeadHeight = 0.9f, Seconds = 1.1f;

    public void Show(string sign, GameEntity unit) =>
        particles.Add(particles.Sprites(sign), UnitView.PlaceOf(unit) + new Vector2(0, HeadHeight), Seconds, new(0, 0.5f));
}

/// <summary>
/// Shows a sign over units that are blessed, cursed, fast, slow, mad or ill: when the effect begins, and now and then while it lasts.
/// </summary>
public sealed class EffectSignSystem : IntervalExecuteSystem, IDisposable
{
    const int Pause = 20;

    readonly GameContext game;
    readonly HeadSigns signs;
    readonly Group<EffectEntity> active;
    int step;

    public EffectSignSystem(ITimeProvider timeProvider, EffectContext effects, GameContext game, HeadSigns signs)
        : base(timeProvider, 0.25f)
    {
        this.game = game;
        this.signs = signs;
        active = effects.GetGroup(EffectMatcher.AllOf(EffectMatcher.Applied, EffectMatcher.Owner).NoneOf(EffectMatcher.Destroyed));
        active.OnEntityAdded += Begin;
    }

    static string? SignOf(EEffectType type) => type switch
    {
        EEffectType.Blessing => "sign-bless",
        EEffectType.Cursing => "sign-curse",
        EEffectType.Accelerating => "sign-fast",
        EEffectType.Decelerating => "sign-slow",
        EEffectType.Madness => "sign-mad",
        EEffectType.Plague => "sign-plague",
        _ => null,
    };

    void Begin(Group<EffectEntity> group, EffectEntity effect, int index, IComponent component) => Show(effect);

    void Show(EffectEntity effect)
    {
        if (SignOf(effect.effectType.Value) is not { } sign) return;
        var owner = game.GetEntityWithUid(effect.owner.Uid);
        if (owner is { isUnit: true, isDead: false, hasPosition: true, isInstantiated: true }) signs.Show(sign, owner);
    }

    protected override void UpdateInterval()
    {
        step++;
        foreach (var effect in active)
            if ((step + (int)effect.uid.Value) % Pause == 0) Show(effect);
    }

    public void Dispose() => active.OnEntityAdded -= Begin;
}
