namespace Loom.Ui;

/// <summary>Where a node holds on to its parent: at a point, along an edge, or on all sides. Its pivot lies at the same place.</summary>
public readonly record struct Anchor(Vector2 Min, Vector2 Max, Vector2 Pivot)
{
    public static readonly Anchor
        TopLeft = new(0, 1), Top = new(0.5f, 1), TopRight = new(1, 1),
        Left = new(0, 0.5f), Center = new(0.5f, 0.5f), Right = new(1, 0.5f),
        BottomLeft = new(0, 0), Bottom = new(0.5f, 0), BottomRight = new(1, 0),
        AlongTop = new(new(0, 1), new(1, 1), new(0.5f, 1)), AlongBottom = new(new(0, 0), new(1, 0), new(0.5f, 0)),
        AlongLeft = new(new(0, 0), new(0, 1), new(0, 0.5f)), Fill = new(new(0, 0), new(1, 1), new(0.5f, 0.5f));

    public Anchor(float x, float y) : this(new(x, y), new(x, y), new(x, y)) { }
}

/// <summary>Distances from the four sides of a rectangle.</summary>
public readonly record struct Edges(float Left, float Bottom, float Right, float Top)
{
    public Vector2 Size => new(Left + Right, Bottom + Top);

    public Rect Inside(Rect rect) =>
        new(rect.x + Left, rect.y + Bottom, Math.Max(0, rect.width - Size.X), Math.Max(0, rect.height - Size.Y));

    public static implicit operator Edges(float all) => new(all, all, all, all);
    public static implicit operator Edges((float Beside, float Above) same) => new(same.Beside, same.Above, same.Beside, same.Above);
}
