namespace Loom.Drawing;

/// <summary>
/// How a sprite's colours are changed when it is drawn: its cloth is dyed (a palette swap), all is multiplied by a tint, then covered by a
/// flash of one colour.
/// </summary>
public sealed class Material(string name)
{
    /// <summary>The two blues that stand for cloth in the pictures, in shade and in light.</summary>
    public static readonly Color ClothShade = Color.FromBytes(0x2D, 0x69, 0xB0, 255), ClothLight = Color.FromBytes(0x3F, 0x90, 0xCE, 255);

    public Color Tint { get; init; } = Color.white;

    /// <summary>Its alpha tells how much of the sprite's own colours it hides.</summary>
    public Color Flash { get; init; } = Color.clear;

    /// <summary>
    /// The colour that cloth is dyed with; if it is clear, cloth stays blue. In a window, cloth is not dyed during a <see cref="Flash"/>,
    /// since the graphics card gets only one of both colours.
    /// </summary>
    public Color Cloth { get; init; } = Color.clear;

    /// <summary>Dyed cloth in shade; shadows go blue.</summary>
    public static Color Shade(Color cloth) => cloth * new Color(0.72f, 0.68f, 0.8f, 1);

    public override string ToString() => name;
}
