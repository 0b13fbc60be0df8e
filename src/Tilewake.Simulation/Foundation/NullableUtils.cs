/*
 * Compares optional numbers and vectors, with a tolerance that is either given or scaled to the
 * numbers.
 */
namespace Tilewake.Foundation;

/// <summary>Optional values are equal when both are missing, or both are there and close enough.</summary>
public static class NullableUtils
{
    public static bool Equals(float? n1, float? n2) => n1 is { } a && n2 is { } b ? Approximately(a, b) : n1.HasValue == n2.HasValue;

    /// <summary>
    /// The bound itself is excluded, so a precision of 0 makes even equal numbers differ.
    /// </summary>
    public static bool Equals(float? n1, float? n2, float precision) =>
        n1 is { } a && n2 is { } b ? Math.Abs(a - b) < precision : n1.HasValue == n2.HasValue;

    public static bool Equals(Vector2? n1, Vector2? n2, float precision) =>
        n1 is { } a && n2 is { } b ? Math.Abs(a.X - b.X) < precision && Math.Abs(a.Y - b.Y) < precision : n1.HasValue == n2.HasValue;

    public static bool Equals<T>(T? n1, T? n2) where T : struct => Nullable.Equals(n1, n2);

    /// <summary>
    /// The tolerance grows with the numbers: about 0.001 near 1000. The tiny second term lets 0
    /// equal 0.
    /// </summary>
    static bool Approximately(float a, float b) =>
        Math.Abs(b - a) < Math.Max(0.000001f * Math.Max(Math.Abs(a), Math.Abs(b)), 8 * float.Epsilon);
}
