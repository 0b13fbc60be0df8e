using Loom.Drawing;

namespace Loom.Ui;

/// <summary>What nodes draw with: the canvas, and how units become whole screen pixels.</summary>
public sealed class UiPainter(UiRoot root)
{
    internal readonly record struct State(float Opacity, float Scale, Vector2 Offset);

    State state = new(1, 1, Vector2.Zero);

    public ICanvas Canvas { get; private set; } = null!;
    public PixelFont Font => root.Font;

    /// <summary>Screen pixels per art pixel, with the scales of all nodes around.</summary>
    public float Step => root.Step * state.Scale;

    internal void Draw(ICanvas canvas)
    {
        Canvas = canvas;
        root.DrawTree(this);
    }

    internal State Enter(UiNode node)
    {
        var outer = state;
        // The node is scaled around its pivot, which stays where it is
        var offset = node.Scale == 1 ? outer.Offset : outer.Offset + node.PivotPoint * (1 - node.Scale) * outer.Scale;
        state = new(outer.Opacity * node.Opacity, outer.Scale * node.Scale, offset);
        return outer;
    }

    internal void Leave(State outer) => state = outer;

    public Color Fade(Color color) => color with { a = color.a * state.Opacity };

    /// <summary>Edges lie on whole pixels, so neighbours never leave a gap.</summary>
    public Rect ToScreen(Rect units)
    {
        // Halves are always rounded up. Math.Round rounds them to even numbers, which would change the distances of nodes that lie between
        // art pixels
        float snap(float value, float offset) => MathF.Floor((value * state.Scale + offset) * root.PixelsPerUnit + 0.5f);
        var offset = state.Offset;
        return Rect.FromBounds(snap(units.x, offset.X), snap(units.y, offset.Y), snap(units.xMax, offset.X), snap(units.yMax, offset.Y));
    }

    /// <summary>Fills a screen rectangle with a nine-patch, a sprite or, without one, a plain colour.</summary>
    public void Draw(Sprite? sprite, Rect target, Color color, Material? material = null)
    {
        color = Fade(color);
        if (sprite is null) Canvas.Fill(target, color);
        else if (sprite.Border != default) Canvas.DrawPatch(sprite, target, Step, color);
        else Canvas.Draw(sprite, target, color, material: material);
    }
}
