namespace Tilewake.Foundation;

public static class VectorExtensions
{
    public static Vector2 To2D(this Vector3 v) => new(v.X, v.Y);
    public static Vector3 To3D(this Vector2 v) => new(v.X, v.Y, 0);
    public static float Determinant(Vector2 from, Vector2 to) => from.X * to.Y - from.Y * to.X;

    /// <summary>The direction turns counter-clockwise from forward.</summary>
    public static bool IsLeft(Vector2 forward, Vector2 direction) => Determinant(forward, direction) > 0;

    public static Vector2Int FloorToVector2Int(this Vector2 v) => new((int)Math.Floor(v.X), (int)Math.Floor(v.Y));

    /// <summary>Rounds halves away from zero.</summary>
    public static Vector2Short ToVector2Short(this Vector2 v) => Vector2Short.RoundToInt(v, MidpointRounding.AwayFromZero);

    /// <summary>Rounds halves to the even number. This is the tile whose centre is nearest to a world point.</summary>
    public static Vector2Short RoundVector2Short(this Vector2 v) => Vector2Short.RoundToInt(v);

    public static Vector2Short FloorToVector2Short(this Vector2 v) => Vector2Short.FloorToInt(v);
    public static Vector2Short ToVector2Short(this Vector3 v) => Vector2Short.RoundToInt(new Vector2(v.X, v.Y));
    public static Vector2Short ToVector2Short(this Vector3Int v) => new(v.x, v.y);
    public static Vector2Short ToVector2Short(this Int2 v) => v;

    public static Vector3Int ToVector3Int(this Vector2 v) => v.To3D().ToVector3Int();
    public static Vector3Int ToVector3Int(this Vector3 v) =>
        new((int)Math.Round((double)v.X), (int)Math.Round((double)v.Y), (int)Math.Round((double)v.Z));
    public static Vector2 ToVector2(this Vector3Int v) => new(v.x, v.y);
    public static Vector2 ToVector2(this Int2 v) => new(v.x, v.y);
    public static Vector3 ToVector3(this Vector2Short v) => new(v.x, v.y, 0);
    public static Vector3 ToVector3(this Vector2Int v) => new(v.x, v.y, 0);

    /// <summary>Whether the value lies between X and Y and is neither of them.</summary>
    public static bool ValueInRange(this Vector2 v, float value) => v.X < value && value < v.Y;

    /// <summary>Whether the value lies between x and y or is one of them.</summary>
    public static bool ValueInRange(this Vector2Int v, int value) => v.x <= value && value <= v.y;

    /// <summary>A quarter turn clockwise.</summary>
    public static Vector2Short Right(this Vector2Short v) => new(v.y, -v.x);

    /// <summary>A quarter turn counter-clockwise.</summary>
    public static Vector2Short Left(this Vector2Short v) => new(-v.y, v.x);

    public static Vector2Int Right(this Vector2Int v) => new(v.y, -v.x);
    public static Vector2Int Left(this Vector2Int v) => new(-v.y, v.x);
}
