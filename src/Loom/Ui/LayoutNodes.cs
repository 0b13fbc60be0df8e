using Loom.Drawing;

namespace Loom.Ui;

/// <summary>Lays its children out one after the other and, unless it has a size of its own, is as large as they need.</summary>
public class Row : UiNode
{
    /// <summary>A nine-patch behind the children.</summary>
    public Sprite? Patch { get; init; }

    protected override void Draw(UiPainter painter)
    {
        if (Patch is { } patch) painter.Canvas.DrawPatch(patch, painter.ToScreen(Rect), painter.Step, painter.Fade(Color.white));
    }

    readonly bool isColumn;

    public Row() : this(false) { }

    protected Row(bool isColumn) => this.isColumn = isColumn;

    public float Spacing { get; init; }
    public float Padding { get; init; }

    /// <summary>Where smaller children lie across the direction: 0 at the lower or left side, 1 at the other.</summary>
    public float Across { get; init; } = 0.5f;

    /// <summary>Whether children are made as long across as the row itself.</summary>
    public bool Stretches { get; init; }

    float Along(Vector2 v) => isColumn ? v.Y : v.X;
    float Beside(Vector2 v) => isColumn ? v.X : v.Y;
    Vector2 Make(float along, float beside) => isColumn ? new(beside, along) : new(along, beside);

    public override Vector2 Measure()
    {
        float along = 0, beside = 0;
        int count = 0;
        foreach (var child in Children)
        {
            if (!child.IsActive || !child.InLayout) continue;
            var size = child.Measure();
            along += Along(size);
            beside = Math.Max(beside, Beside(size));
            count++;
        }
        along += Math.Max(0, count - 1) * Spacing + 2 * Padding;
        return Make(Along(Size) > 0 ? Along(Size) : along, Beside(Size) > 0 ? Beside(Size) : beside + 2 * Padding);
    }

    protected override void ArrangeChildren()
    {
        float at = Padding, room = Beside(Rect.size) - 2 * Padding;
        foreach (var child in Children)
        {
            if (!child.InLayout)
            {
                child.ArrangeInside(Rect);
                continue;
            }
            var size = child.Measure();
            if (Stretches) size = Make(Along(size), room);
            float beside = Padding + (room - Beside(size)) * Across;
            // Columns run from the top down
            var corner = isColumn ? new Vector2(Rect.x + beside, Rect.yMax - at - size.Y) : new Vector2(Rect.x + at, Rect.y + beside);
            child.Arrange(new Rect(0, 0, size.X, size.Y), corner);
            if (child.IsActive) at += Along(size) + Spacing;
        }
    }
}

public sealed class Column() : Row(true);

/// <summary>Cells of one size. It fills columns from the top down when it has a number of rows, else rows from left to right.</summary>
public sealed class Grid : UiNode
{
    public Vector2 Cell { get; init; }
    public Vector2 Spacing { get; set => Change(ref field, value); }
    public int Rows { get; set => Change(ref field, value); }
    public int Columns { get; set => Change(ref field, value); }

    int Count
    {
        get
        {
            int count = 0;
            foreach (var child in Children)
                if (child.IsActive && child.InLayout) count++;
            return count;
        }
    }

    (int Columns, int Rows) Shape => Rows > 0 ? ((Count + Rows - 1) / Rows, Rows) : (Math.Max(1, Columns), (Count + Math.Max(1, Columns) - 1) / Math.Max(1, Columns));

    public override Vector2 Measure()
    {
        var (columns, rows) = Shape;
        return new Vector2(columns, rows) * (Cell + Spacing) - new Vector2(columns > 0 ? Spacing.X : 0, rows > 0 ? Spacing.Y : 0);
    }

    protected override void ArrangeChildren()
    {
        int i = 0;
        foreach (var child in Children)
        {
            var (column, row) = Rows > 0 ? (i / Rows, i % Rows) : (i % Math.Max(1, Columns), i / Math.Max(1, Columns));
            child.Arrange(new Rect(0, 0, Cell.X, Cell.Y), new(Rect.x + column * (Cell.X + Spacing.X), Rect.yMax - row * (Cell.Y + Spacing.Y) - Cell.Y));
            if (child.IsActive && child.InLayout) i++;
        }
    }
}
