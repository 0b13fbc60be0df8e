/*
 * Converts between the vector types, tells turns and sides on the tile grid, and maps points to
 * and from rectangles. The methods keep no state. With y pointing up, counter-clockwise means
 * left, and ERotation, IsLeft, Right and Left agree on that. The conversions to whole numbers
 * treat halves and negatives differently, so one can't simply replace another.
 */
namespace Tilewake.Foundation;

public static class VectorExtensions
{
    public static Vector2 To2D(this Vector3 v) => new(v.X, v.Y);
    public static Vector3 To3D(this Vector2 v) => new(v.X, v.Y, 0);
    public static float Determinant(Vector2 from, Vector2 to) => from.X * to.Y - from.Y * to.X;

    /// <summary>The direction turns counter-clockwise from forward.</summary>
    public static bool IsLeft(Vector2 forward, Vector2 direction) => Determinant(forward, direction) > 0;

    /// <summary>
    /// A cast alone would cut towards zero: -0.5 has to become -1, not 0.
    /// </summary>
    public static Vector2Int FloorToVector2Int(this Vector2 v) => new((int)Math.Floor(v.X), (int)Math.Floor(v.Y));

    /// <summary>Halves go away from zero.</summary>
    public static Vector2Short ToVector2Short(this Vector2 v) => Vector2Short.RoundToInt(v, MidpointRounding.AwayFromZero);

    /// <summary>Halves go to the even neighbour: the tile whose centre is nearest to a world point.</summary>
    public static Vector2Short RoundVector2Short(this Vector2 v) => Vector2Short.RoundToInt(v);

    public static Vector2Short FloorToVector2Short(this Vector2 v) => Vector2Short.FloorToInt(v);
    /// <summary>
    /// Unlike the Vector2 overload, halves go to the even neighbour: 2.5 becomes 2 here and 3
    /// there.
    /// </summary>
    public static Vector2Short ToVector2Short(this Vector3 v) => Vector2Short.RoundToInt(new Vector2(v.X, v.Y));
    public static Vector2Short ToVector2Short(this Int2 v) => v;
    public static Vector2 ToVector2(this Int2 v) => new(v.x, v.y);

    /// <summary>Both ends are left out.</summary>
    public static bool ValueInRange(this Vector2 v, float value) => v.X < value && value < v.Y;

    /// <summary>Both ends belong to it.</summary>
    public static bool ValueInRange(this Vector2Int v, int value) => v.x <= value && value <= v.y;

    public static Vector2Short Right(this Vector2Short v) => new(v.y, -v.x);
    public static Vector2Short Left(this Vector2Short v) => new(-v.y, v.x);
}

/// <summary>Quarter turns from the positive x axis, counter-clockwise.</summary>
public enum ERotation { Right, Up, Left, Down }

public static class RotationUtil
{
    /// <summary>
    /// x is tried first, so (1, 1) gives Right; (0, 0) matches no pattern and ends as Down.
    /// </summary>
    public static ERotation GetRotationByNormalized(Vector2Short direction) => direction switch
    {
        { x: 1 } => ERotation.Right,
        { x: -1 } => ERotation.Left,
        { y: 1 } => ERotation.Up,
        _ => ERotation.Down,
    };

    public static int RotationToDegrees(ERotation rotation) => (int)rotation * 90;
}

public static class RectExtension
{
    public static Vector2 NormalizedToPoint(this Rect rectangle, Vector2 n) =>
        new(rectangle.x + rectangle.width * Math.Clamp(n.X, 0, 1), rectangle.y + rectangle.height * Math.Clamp(n.Y, 0, 1));

    public static Vector2 PointToNormalized(this Rect rectangle, Vector2 point)
    {
        // A side without length gives 0 instead of a division by zero.
        static float part(float from, float length, float value) => length == 0 ? 0 : Math.Clamp((value - from) / length, 0, 1);
        return new(part(rectangle.x, rectangle.width, point.X), part(rectangle.y, rectangle.height, point.Y));
    }

    /// <summary>The point of the rectangle nearest to a tile.</summary>
    public static Vector2 GetIntersectionPoint(this Rect rect, Vector2Short position) => rect.NormalizedToPoint(rect.PointToNormalized(position));

    public static Vector2 GetClosestPointOnRectBorder(this Rect rect, Vector2Short position)
    {
        var half = rect.size / 2;
        var direction = (Vector2)position - rect.center;
        // Half the diagonal reaches a side in any direction, and the clamp cuts off the excess:
        // with half (2, 1), a tile straight to the right gives about (2.24, 0), cut to (2, 0). At
        // the centre the zero vector stays, since Normalize would make it NaN.
        if (direction != Vector2.Zero) direction = Vector2.Normalize(direction) * half.Length();
        return rect.center + Vector2.Clamp(direction, -half, half);
    }
}
