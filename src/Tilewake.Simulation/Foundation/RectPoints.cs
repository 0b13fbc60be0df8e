/*
 * Describes a block of tiles by its lowest corner and its size, both in 16 bits, and visits,
 * tests, grows and intersects such blocks. Because the maximum is the last tile inside,
 * comparisons include both ends and a size is maximum - minimum + 1. A width or height of 0 puts
 * the maximum one below the minimum, and the loops and the tile tests rely on this to find
 * nothing. The fields can be written, so a rectangle that serves as a key in a hash table must not
 * change while it is there.
 */
namespace Tilewake.Foundation;

/// <summary>A rectangle of tiles. Its maximum is the last tile inside, not the first one outside.</summary>
public struct RectPoints(short x, short y, short width, short height) : IEquatable<RectPoints>
{
    public static readonly RectPointsEqualityComparer Comparer = new();
    public static readonly RectPoints Zero = new(0, 0, 0, 0);
    public static readonly RectPoints One = new(0, 0, 1, 1);

    public short x = x;
    public short y = y;
    public short width = width;
    public short height = height;

    /// <summary>
    /// Narrows to 16 bits, so the values must lie between -32768 and 32767 to survive.
    /// </summary>
    public RectPoints(int x, int y, int width, int height) : this((short)x, (short)y, (short)width, (short)height) { }
    public RectPoints(Vector2Short position, int width, int height) : this(position.x, position.y, (short)width, (short)height) { }
    public RectPoints(Vector2Short position, Vector2Short size) : this(position.x, position.y, size.x, size.y) { }

    /// <summary>
    /// The middle of the area, not of the tile indices: x 0 and width 3 give 1.5, while the middle
    /// tile is 1.
    /// </summary>
    public readonly Vector2 center => new(x + width * 0.5f, y + height * 0.5f);
    public readonly Vector2Short min => new(x, y);
    public readonly Vector2Short position => new(x, y);
    public readonly Vector2Short max => new(xMax, yMax);
    public readonly Vector2Short size => new(width, height);
    public readonly short xMin => x;
    public readonly short yMin => y;
    /// <summary>
    /// With x 2 and width 3 the tiles are 2, 3 and 4, so this is 4.
    /// </summary>
    public readonly short xMax => (short)(x + width - 1);
    public readonly short yMax => (short)(y + height - 1);
    /// <summary>
    /// The product is an int, so it can exceed 16 bits: 300 by 200 gives 60000.
    /// </summary>
    public readonly int Points => width * height;

    /// <summary>The tiles row by row from the lowest row up.</summary>
    public readonly Vector2Short this[int index] => new(x + index % width, y + index / width);

    /// <summary>Visits the tiles in the order of their index: <c>foreach (var tile in area)</c>.</summary>
    public readonly Enumerator GetEnumerator() => new(this);

    public struct Enumerator(RectPoints area)
    {
        /// <summary>
        /// Starts one place left of the first tile because MoveNext steps before Current is read.
        /// </summary>
        int x = area.x - 1, y = area.y;

        public readonly Vector2Short Current => new(x, y);

        public bool MoveNext()
        {
            if (++x > area.xMax) (x, y) = (area.x, y + 1);
            // Without the width test, a rectangle of width 0 would still yield one tile for each
            // further row.
            return y <= area.yMax && area.width > 0;
        }
    }

    public readonly int GetArea() => Points;
    public readonly bool IsEmpty() => width == 0 || height == 0;

    public readonly bool Contains(Vector2Int v) => x <= v.x && v.x <= xMax && y <= v.y && v.y <= yMax;
    public readonly bool Contains(Vector2Short v) => Contains(new Vector2Int(v.x, v.y));
    public readonly bool Contains(Int2 v) => Contains(new Vector2Int(v.x, v.y));
    public readonly bool Contains(RectPoints other) => other.IsInside(this);
    /// <summary>
    /// Sharing one tile is enough, lying side by side is not: tiles 0 to 2 and 3 to 4 have none in
    /// common.
    /// </summary>
    public readonly bool Overlaps(RectPoints other) => other.xMax >= x && other.x <= xMax && other.yMax >= y && other.y <= yMax;

    public readonly bool IsInside(RectPoints outerRect) =>
        x >= outerRect.x && xMax <= outerRect.xMax && y >= outerRect.y && yMax <= outerRect.yMax;

    public readonly bool IsInsideStrict(RectPoints outerRect) =>
        x > outerRect.x && xMax < outerRect.xMax && y > outerRect.y && yMax < outerRect.yMax;

    /// <summary>
    /// Changes the rectangle it is called on; the static version returns a new one.
    /// </summary>
    public void ExpandBorders(Vector2Short expandSize) => this = ExpandBorders(this, expandSize);

    /// <summary>
    /// The size grows by twice the amount since both sides move: 3 by 2 expanded by (1, 1) becomes
    /// 5 by 4.
    /// </summary>
    public static RectPoints ExpandBorders(RectPoints rect, Vector2Short expandSize) =>
        new(rect.x - expandSize.x, rect.y - expandSize.y, rect.width + 2 * expandSize.x, rect.height + 2 * expandSize.y);

    /// <summary>Adds the tiles that touch one of its sides to the list, without those at its corners.</summary>
    public readonly void AddBeside(List<Vector2Short> tiles)
    {
        // The rows below and above, then the columns left and right. A 3 by 2 rectangle adds 2 * 3
        // + 2 * 2 = 10 tiles; what the list held before stays.
        for (int i = x; i <= xMax; i++)
        {
            tiles.Add(new(i, y - 1));
            tiles.Add(new(i, yMax + 1));
        }
        for (int i = y; i <= yMax; i++)
        {
            tiles.Add(new(x - 1, i));
            tiles.Add(new(xMax + 1, i));
        }
    }

    public static Vector2Short Clamp(RectPoints r, Vector2Short v) => Vector2Short.Max(Vector2Short.Min(v, r.max), r.min);
    public static RectPoints Moved(RectPoints r, Vector2Short move) => new(r.position + move, r.size);

    /// <summary>
    /// A fraction of 1 means the last tile, not the outer edge: x 2 and width 5 span 2 to 6, so 0.5
    /// gives 4. Fractions are not clamped here.
    /// </summary>
    public static Vector2 NormalizedToPoint(RectPoints r, Vector2 n) => new(r.x + (r.xMax - r.x) * n.X, r.y + (r.yMax - r.y) * n.Y);

    public static Vector2 PointToNormalized(RectPoints r, Vector2 p)
    {
        // A rectangle one tile wide has equal ends, and 0 avoids dividing by their difference.
        static float part(float from, float to, float value) => from == to ? 0 : Math.Clamp((value - from) / (to - from), 0, 1);
        return new(part(r.x, r.xMax, p.X), part(r.y, r.yMax, p.Y));
    }

    public static Vector2 IntersectionPoint(RectPoints r, Vector2Short position) => NormalizedToPoint(r, PointToNormalized(r, position));

    /// <summary>The common tiles. If there are none, the width or height is 0.</summary>
    public static RectPoints IntersectUnsafe(RectPoints a, RectPoints b)
    {
        int x = Math.Max(a.x, b.x), y = Math.Max(a.y, b.y);
        // The 1 counts the last tile too: 0 to 4 and 3 to 8 share tiles 3 and 4, and 4 - 3 + 1 =
        // 2.
        return new(x, y, Math.Max(Math.Min(a.xMax, b.xMax) - x + 1, 0), Math.Max(Math.Min(a.yMax, b.yMax) - y + 1, 0));
    }

    public readonly bool Equals(RectPoints other) => x == other.x && y == other.y && width == other.width && height == other.height;
    public override readonly bool Equals(object? obj) => obj is RectPoints other && Equals(other);
    public override readonly int GetHashCode()
    {
        // Puts the same 16 bits into both halves; going through ushort keeps the sign of a
        // negative value from filling the upper half.
        static int part(short v) => (ushort)v | ((ushort)v << 16);
        return unchecked((((((part(x) * 397) ^ part(y)) * 397) ^ part(width)) * 397) ^ part(height));
    }

    public override readonly string ToString() => $"(x:{x}, y:{y}, width:{width}, height:{height})";

    public static bool operator ==(RectPoints a, RectPoints b) => a.Equals(b);
    public static bool operator !=(RectPoints a, RectPoints b) => !a.Equals(b);
}

/// <summary>
/// Gives the same answers as the methods of RectPoints, for collections that take a comparer.
/// </summary>
public sealed class RectPointsEqualityComparer : IEqualityComparer<RectPoints>
{
    public bool Equals(RectPoints a, RectPoints b) => a.Equals(b);
    public int GetHashCode(RectPoints r) => r.GetHashCode();
}
