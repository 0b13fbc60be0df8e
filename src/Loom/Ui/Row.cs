using Loom.Drawing;

namespace Loom.Ui;

/// <summary>A panel whose children stand side by side.</summary>
public class Row : Panel
{
    readonly bool isColumn;

    public Row(Sprite? patch = null) : this(patch, false) { }

    protected Row(Sprite? patch, bool isColumn) : base(patch) => this.isColumn = isColumn;

    public float Spacing { get; set => Change(ref field, value); }

    /// <summary>Where smaller children lie across the direction: 0 at the lower or left side, 1 at the other.</summary>
    public float Across { get; init; } = 0.5f;

    /// <summary>Whether children are made as long across as the row itself.</summary>
    public bool Stretches { get; init; }

    float Along(Vector2 v) => isColumn ? v.Y : v.X;
    float Beside(Vector2 v) => isColumn ? v.X : v.Y;
    Vector2 Make(float along, float beside) => isColumn ? new(beside, along) : new(along, beside);

    /// <summary>
    /// The length of all children together, and the sum of their <see cref="UiNode.Grow"/>: they share room that is left or missing.
    /// </summary>
    (float Length, float Parts) Sum(float inner)
    {
        float length = -Spacing, parts = 0;
        foreach (var child in Nodes)
        {
            if (child is not { IsActive: true, InLayout: true }) continue;
            length += Along(child.Measure(inner)) + Spacing;
            parts += child.Grow;
        }
        return (Math.Max(0, length), parts);
    }

    Vector2 SizeOf(UiNode child, float inner, float change)
    {
        var size = child.Measure(inner);
        if (child.Grow <= 0 || change == 0) return size;
        float along = Math.Max(0, Along(size) + change * child.Grow);
        // A text that gets less width needs more lines
        return isColumn ? size with { Y = along } : new(along, child.Measure(along).Y);
    }

    public override Vector2 Measure(float room = float.PositiveInfinity)
    {
        float inner = Inner(room), beside = 0;
        var (length, parts) = Sum(inner);
        float change = parts > 0 && !isColumn ? Math.Min(0, inner - length) / parts : 0;
        foreach (var child in Nodes)
            if (child is { IsActive: true, InLayout: true }) beside = Math.Max(beside, Beside(SizeOf(child, inner, change)));
        return Around(Make(length + change * parts, beside));
    }

    protected override void ArrangeChildren()
    {
        var inner = Padding.Inside(Rect);
        var (length, parts) = Sum(inner.width);
        float change = parts > 0 ? (Along(inner.size) - length) / parts : 0, at = 0;
        foreach (var child in Nodes)
        {
            if (!child.InLayout)
            {
                child.ArrangeInside(Rect);
                continue;
            }
            var size = SizeOf(child, inner.width, change);
            if (Stretches) size = Make(Along(size), Beside(inner.size));
            float beside = (Beside(inner.size) - Beside(size)) * Across;
            // Columns run from the top down
            child.Arrange(new(isColumn ? new(inner.x + beside, inner.yMax - at - size.Y) : new(inner.x + at, inner.y + beside), size));
            if (child.IsActive) at += Along(size) + Spacing;
        }
    }
}

/// <summary>A panel whose children stand one below the other.</summary>
public class Column(Sprite? patch = null) : Row(patch, true);
