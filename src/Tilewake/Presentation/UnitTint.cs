using Loom.Drawing;
using Loom.Motion;
using Tilewake.Outside;

namespace Tilewake.Presentation;

/// <summary>The colour that tints the picture of a unit. It flashes when the unit is hurt, and darkens when the unit dies.</summary>
sealed class UnitTint(SpriteField sprites, Tweens tweens, IColorsDatabase colors)
{
    const float FlashTime = 0.3f, DarkenTime = 0.2f;

    // Makes the colour of the dead a little more blue
    static readonly Color drowned = new(0.85f, 0.9f, 1);

    Tween fade;

    /// <summary>The colour of a unit to which the simulation gives none.</summary>
    public Color Of(GameEntity unit) => unit switch
    {
        { isDead: true, isSwimming: true } => colors.DeathColor * drowned,
        { isDead: true } => colors.DeathColor,
        _ => colors.DefaultColor,
    };

    /// <summary>Shows a colour at once. A flash ends, since it would overwrite this colour.</summary>
    public void Set(int body, Color color)
    {
        Stop();
        sprites[body].Tint = color;
    }

    public void Flash(int body, GameEntity unit) =>
        Fade(body, colors.DamageColor, unit.hasColor ? unit.color.Value : Of(unit), FlashTime);

    public void Darken(int body, GameEntity unit)
    {
        if (!unit.hasColor) Fade(body, sprites[body].Tint, Of(unit), DarkenTime);
    }

    void Fade(int body, Color from, Color to, float seconds)
    {
        Stop();
        fade = tweens.To(from, to, seconds, now => sprites[body].Tint = now);
    }

    public void Stop() => fade.Kill();
}
