/*
 * Draws two coloured copies of a sprite, shifted in opposite directions along one axis. Draw cuts
 * the sprite into equal stripes, takes a colour for each from the gradient, blends it with the
 * caller's colour and passes it to DrawStripe. The sprite itself is not drawn here, so the caller
 * has to draw it afterwards to have it on top.
 */
using Loom.Drawing;

namespace Loom.Ui;

/// <summary>Colours along a way from 0 to 1.</summary>
public sealed class Gradient(params (float Time, Color Color)[] keys)
{
    /// <summary>
    /// Expects at least one key, in ascending order of time. Times before the first key give its
    /// colour, because the share is held at 0; times after the last give the last colour.
    /// </summary>
    public Color Evaluate(float time)
    {
        for (int i = 1; i < keys.Length; i++)
        {
            var from = keys[i - 1];
            var to = keys[i];
            if (time <= to.Time) return Color.Lerp(from.Color, to.Color, Math.Max(0, (time - from.Time) / (to.Time - from.Time)));
        }
        return keys[^1].Color;
    }
}

/// <summary>
/// Draws a picture twice behind itself, shifted to either side and coloured along the way: it seems to move, or to throw a coloured shadow.
/// </summary>
public sealed class UiMotionEffect
{
    public enum Blend { Override, Add, Multiply }

    public enum Type { Vertical, Horizontal }

    const float MaxEffectDistance = 600;
    const int Stripes = 8;

    public Blend BlendType { get; init; }
    public Type DirectionType { get; init; }
    public Gradient EffectGradient { get; init; } = new((0, Color.black), (1, Color.white));

    /// <summary>How far the copies are shifted with full force, in units.</summary>
    public Vector2 EffectDistance
    {
        get;
        set => field = Vector2.Clamp(value, new(-MaxEffectDistance), new(MaxEffectDistance));
    } = new(1, -1);

    /// <summary>From 0 to 1.</summary>
    public float Force { get; set => field = Math.Clamp(value, 0, 1); } = 1;

    public void Draw(UiPainter painter, Sprite sprite, Rect rect, Color color)
    {
        bool isHorizontal = DirectionType == Type.Horizontal;
        var offset = Force * (isHorizontal ? EffectDistance with { Y = 0 } : EffectDistance with { X = 0 });
        for (int i = 0; i < Stripes; i++)
        {
            // Sampled at the stripe's middle: the first of 8 gets 0.0625. The opposite copy gets
            // 0.9375, so its colours run the other way.
            float middle = (i + 0.5f) / Stripes;
            DrawStripe(painter, sprite, rect, i, offset, Mix(color, EffectGradient.Evaluate(middle)));
            DrawStripe(painter, sprite, rect, i, -offset, Mix(color, EffectGradient.Evaluate(1 - middle)));
        }
    }

    /// <summary>
    /// Source and place must show the same part of the sprite. In a vertical effect index 0 is the
    /// lowest stripe on screen, but the last eighth of the source, 0.875 to 1.
    /// </summary>
    void DrawStripe(UiPainter painter, Sprite sprite, Rect rect, int index, Vector2 offset, Color color)
    {
        float from = (float)index / Stripes, to = (index + 1f) / Stripes;
        var shifted = new Rect(rect.position + offset, rect.size);
        Rect source, place;
        if (DirectionType == Type.Horizontal)
        {
            source = Columns(sprite.Area, from, to);
            place = Columns(shifted, from, to);
        }
        else
        {
            // The rows of a picture are counted from its top
            source = Rows(sprite.Area, 1 - to, 1 - from);
            place = Rows(shifted, from, to);
        }
        painter.Canvas.Draw(sprite.Texture, source, painter.ToScreen(place), painter.Fade(color));
    }

    static Rect Columns(Rect all, float from, float to) =>
        Rect.FromBounds(all.x + all.width * from, all.y, all.x + all.width * to, all.yMax);

    static Rect Rows(Rect all, float from, float to) =>
        Rect.FromBounds(all.x, all.y + all.height * from, all.xMax, all.y + all.height * to);

    /// <summary>
    /// Override drops the caller's colour, including its alpha. Add caps only the alpha at 1; the
    /// sums of red, green and blue may go beyond it.
    /// </summary>
    Color Mix(Color own, Color effect) => BlendType switch
    {
        Blend.Add => new(own.r + effect.r, own.g + effect.g, own.b + effect.b, Math.Min(1, own.a + effect.a)),
        Blend.Multiply => own * effect,
        _ => effect,
    };
}
