namespace Loom.Drawing;

/// <summary>How a sprite's colours are changed when it is drawn: multiplied by a tint, then covered by a flash of one colour.</summary>
public sealed class Material(string name)
{
    public string Name => name;
    public Color Tint { get; init; } = Color.white;

    /// <summary>Its opacity tells how much of the sprite's own colours it hides.</summary>
    public Color Flash { get; init; } = Color.clear;

    public override string ToString() => name;
}
