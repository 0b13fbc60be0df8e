/*
 * Converts between points and fractions of a rectangle, and tests, moves and intersects rectangles
 * of whole numbers. A fraction runs from 0 at the minimum to 1 at the maximum on each axis. The
 * nearest point comes from turning a point into clamped fractions and back. The whole-number
 * versions of these three methods go through Rect and so share that arithmetic.
 */
namespace Tilewake.Foundation;

public static class RectExtension
{
    /// <summary>
    /// Fractions outside 0 to 1 are clamped, so the result does not leave the rectangle.
    /// </summary>
    public static Vector2 NormalizedToPoint(this Rect rectangle, Vector2 n) =>
        new(rectangle.x + rectangle.width * Math.Clamp(n.X, 0, 1), rectangle.y + rectangle.height * Math.Clamp(n.Y, 0, 1));

    public static Vector2 PointToNormalized(this Rect rectangle, Vector2 point)
    {
        // A side of length 0 gives 0 instead of a division by zero. From 10 with length 4, the
        // value 11 gives 0.25 and 20 gives 1.
        static float part(float from, float length, float value) => length == 0 ? 0 : Math.Clamp((value - from) / length, 0, 1);
        return new(part(rectangle.x, rectangle.width, point.X), part(rectangle.y, rectangle.height, point.Y));
    }

    /// <summary>The point of the rectangle nearest to a tile.</summary>
    public static Vector2 GetIntersectionPoint(this Rect rect, Vector2Short position) =>
        rect.NormalizedToPoint(rect.PointToNormalized(position));

    /// <summary>
    /// Follows the direction from the centre to the position until it meets the border; a position
    /// at the centre gives the centre itself.
    /// </summary>
    public static Vector2 GetClosestPointOnRectBorder(this Rect rect, Vector2 position)
    {
        var half = rect.size / 2;
        var direction = position - rect.center;
        // Half the diagonal is long enough to reach the border in any direction. With half (2, 1)
        // and direction (3, 1) this gives about (2.12, 0.71), which the clamp cuts to (2, 0.71).
        // The zero vector is left out because normalizing it gives NaN.
        if (direction != Vector2.Zero) direction = Vector2.Normalize(direction) * half.Length();
        return rect.center + Vector2.Clamp(direction, -half, half);
    }
}

/// <summary>For rectangles of whole numbers, whose maximum lies just outside. Not in use.</summary>
public static class RectIntExtensions
{
    public static bool Contains(this RectInt rect, RectInt other) => other.IsInside(rect);
    public static bool Contains(this RectInt rect, Vector2Short position) =>
        rect.x <= position.x && position.x < rect.xMax && rect.y <= position.y && position.y < rect.yMax;
    /// <summary>
    /// Rectangles that only share an edge do not overlap.
    /// </summary>
    public static bool Overlaps(this RectInt rect, RectInt other) =>
        rect.x < other.xMax && other.x < rect.xMax && rect.y < other.yMax && other.y < rect.yMax;

    public static RectInt Moved(this RectInt rect, Vector2Int move) => new(rect.x + move.x, rect.y + move.y, rect.width, rect.height);
    public static int GetArea(this RectInt rect) => rect.width * rect.height;

    public static Vector2 NormalizedToPoint(this RectInt rect, Vector2 n) => ToRect(rect).NormalizedToPoint(n);
    public static Vector2 PointToNormalized(this RectInt rect, Vector2 point) => ToRect(rect).PointToNormalized(point);
    public static Vector2 GetIntersectionPoint(this RectInt rect, Vector2Short position) => ToRect(rect).GetIntersectionPoint(position);

    /// <summary>The common part. If there is none, its width or height is 0.</summary>
    public static RectInt IntersectUnsafe(this RectInt rect, RectInt other)
    {
        // With x from 0 to 4 and from 3 to 8, the part starts at 3 and is 4 - 3 = 1 wide. Separate
        // ranges give a negative difference, which becomes 0.
        int x = Math.Max(rect.x, other.x), y = Math.Max(rect.y, other.y);
        return new(x, y, Math.Max(Math.Min(rect.xMax, other.xMax) - x, 0), Math.Max(Math.Min(rect.yMax, other.yMax) - y, 0));
    }

    /// <summary>
    /// Equal rectangles lie inside each other.
    /// </summary>
    public static bool IsInside(this RectInt insideRect, RectInt outerRect) =>
        insideRect.x >= outerRect.x && insideRect.xMax <= outerRect.xMax
        && insideRect.y >= outerRect.y && insideRect.yMax <= outerRect.yMax;

    /// <summary>Whether it lies inside without touching the border.</summary>
    public static bool IsInsideStrict(this RectInt insideRect, RectInt outerRect) =>
        outerRect.x < insideRect.x && insideRect.xMax < outerRect.xMax && outerRect.y < insideRect.y && insideRect.yMax < outerRect.yMax;

    static Rect ToRect(RectInt rect) => new(rect.x, rect.y, rect.width, rect.height);
}
