namespace Loom;

/// <summary>A rectangle with its origin in the lower left corner; <see cref="xMax"/> and <see cref="yMax"/> lie just outside.</summary>
public readonly record struct Rect(float x, float y, float width, float height)
{
    public float xMax => x + width;
    public float yMax => y + height;
    public Vector2 position => new(x, y);
    public Vector2 size => new(width, height);
    public Vector2 center => new(x + width / 2, y + height / 2);

    public Rect(Vector2 position, Vector2 size) : this(position.X, position.Y, size.X, size.Y) { }

    public static Rect FromBounds(float xMin, float yMin, float xMax, float yMax) => new(xMin, yMin, xMax - xMin, yMax - yMin);

    public bool Contains(Vector2 p) => p.X >= x && p.X < xMax && p.Y >= y && p.Y < yMax;
    public bool Overlaps(Rect other) => x < other.xMax && other.x < xMax && y < other.yMax && other.y < yMax;

    public Rect Intersect(Rect other)
    {
        float left = Math.Max(x, other.x), bottom = Math.Max(y, other.y);
        return FromBounds(left, bottom, Math.Max(left, Math.Min(xMax, other.xMax)), Math.Max(bottom, Math.Min(yMax, other.yMax)));
    }
}

/// <summary>A rectangle of whole numbers; its maximum lies just outside.</summary>
public readonly record struct RectInt(int x, int y, int width, int height)
{
    public int xMax => x + width;
    public int yMax => y + height;

    public static implicit operator Rect(RectInt r) => new(r.x, r.y, r.width, r.height);
}
