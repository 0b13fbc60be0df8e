using Loom.Drawing;

namespace Loom.Ui;

/// <summary>A frame round its children. Unless it has a size of its own it is as large as they need.</summary>
public class Panel(Sprite? patch = null) : UiNode
{
    /// <summary>What is drawn behind the children; nothing at all without one.</summary>
    public Sprite? Patch { get; set; } = patch;

    public Edges Padding { get; init; }

    /// <summary>The width that the children may take.</summary>
    protected float Inner(float room) => (OwnSize.X > 0 ? OwnSize.X : room) - Padding.Size.X;

    protected Vector2 Around(Vector2 content)
    {
        Vector2 own = OwnSize, all = content + Padding.Size;
        return new(own.X > 0 ? own.X : all.X, own.Y > 0 ? own.Y : all.Y);
    }

    public override Vector2 Measure(float room = float.PositiveInfinity)
    {
        var size = Vector2.Zero;
        foreach (var child in Nodes)
            if (child is { IsActive: true, InLayout: true }) size = Vector2.Max(size, child.Measure(Inner(room)));
        return Around(size);
    }

    protected override void ArrangeChildren()
    {
        var inner = Padding.Inside(Rect);
        foreach (var child in Nodes) child.ArrangeInside(child.InLayout ? inner : Rect);
    }

    protected override void Draw(UiPainter painter)
    {
        if (Patch is { } patch) painter.Draw(patch, painter.ToScreen(Rect), Color.white);
    }
}
