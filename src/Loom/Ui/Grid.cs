using Loom.Drawing;

namespace Loom.Ui;

/// <summary>
/// A panel with cells of one size. With a number of rows it fills columns from the top down; else it fills rows from left to right, with
/// its number of columns or as many as there is room for.
/// </summary>
public sealed class Grid(Sprite? patch = null) : Panel(patch)
{
    public Vector2 Cell { get; set => Change(ref field, value); }
    public Vector2 Spacing { get; set => Change(ref field, value); }
    public int Rows { get; set => Change(ref field, value); }
    public int Columns { get; set => Change(ref field, value); }

    int Count
    {
        get
        {
            int count = 0;
            foreach (var child in Nodes)
                if (child is { IsActive: true, InLayout: true }) count++;
            return count;
        }
    }

    int ColumnsIn(float inner, int count) => Columns > 0 ? Columns
        : float.IsInfinity(inner) ? Math.Max(1, count)
        : Math.Max(1, (int)((inner + Spacing.X + 0.01f) / Math.Max(1, Cell.X + Spacing.X)));

    public override Vector2 Measure(float room = float.PositiveInfinity)
    {
        int count = Count, lines = Rows > 0 ? Rows : ColumnsIn(Inner(room), count), others = (count + lines - 1) / lines;
        if (Rows <= 0 && Columns <= 0) lines = Math.Min(lines, Math.Max(1, count));
        var shape = Rows > 0 ? new Vector2(others, lines) : new(lines, others);
        return Around(Vector2.Max(Vector2.Zero, shape * (Cell + Spacing) - Spacing));
    }

    protected override void ArrangeChildren()
    {
        var inner = Padding.Inside(Rect);
        int columns = Rows > 0 ? 0 : ColumnsIn(inner.width, Count), i = 0;
        foreach (var child in Nodes)
        {
            if (!child.InLayout)
            {
                child.ArrangeInside(Rect);
                continue;
            }
            var place = Rows > 0 ? new Vector2(i / Rows, i % Rows) : new(i % columns, i / columns);
            var offset = place * (Cell + Spacing);
            child.Arrange(new(new(inner.x + offset.X, inner.yMax - offset.Y - Cell.Y), Cell));
            if (child.IsActive) i++;
        }
    }
}
