/*
 * Holds a colour as four floats and does the arithmetic for tinting and blending, channel by
 * channel, alpha included.
 */
namespace Loom;

/// <summary>Red, green, blue and opacity (alpha) from 0 to 1, not premultiplied.</summary>
public readonly record struct Color(float r, float g, float b, float a = 1)
{
    public static readonly Color white = new(1, 1, 1);
    public static readonly Color black = new(0, 0, 0);
    public static readonly Color clear = new(0, 0, 0, 0);

    public static Color FromBytes(byte r, byte g, byte b, byte a = 255) => new(r / 255f, g / 255f, b / 255f, a / 255f);

    public Color WithAlpha(float alpha) => this with { a = alpha };

    /// <summary>
    /// A tint with alpha 0.5 therefore also halves the opacity.
    /// </summary>
    public static Color operator *(Color c, Color d) => new(c.r * d.r, c.g * d.g, c.b * d.b, c.a * d.a);

    public static Color Lerp(Color from, Color to, float t)
    {
        // Beyond either end the end colour stays: 1.5 gives the same as 1.
        t = Math.Clamp(t, 0, 1);
        return new(from.r + (to.r - from.r) * t, from.g + (to.g - from.g) * t, from.b + (to.b - from.b) * t, from.a + (to.a - from.a) * t);
    }
}
