/*
 * Small helpers for enum values, bit flags, and optional numbers compared with a tolerance.
 */
namespace Tilewake.Foundation;

public static class EnumUtils
{
    /// <summary>
    /// Goes by numeric value, not by the order of declaration; an enum without values throws.
    /// </summary>
    public static T GetFirst<T>() where T : struct, Enum => Enum.GetValues<T>()[0];
    public static T GetLast<T>() where T : struct, Enum => Enum.GetValues<T>()[^1];

    /// <summary>The largest value below a limit, -1 without one.</summary>
    public static int GetMaxExistedEnumInt32Index<T>(int limit) where T : struct, Enum =>
        Enum.GetValues<T>().Select(v => Convert.ToInt32(v)).TakeWhile(v => v < limit).DefaultIfEmpty(-1).Last();
}

public static class FlagUtils
{
    /// <summary>
    /// One shared bit is enough: 6 and 3 share 2, so the result is true.
    /// </summary>
    public static bool HasFlag(long flags, long flag) => (flags & flag) != 0;
    /// <summary>
    /// Gives the lowest set bit: 12 gives 4, and 0 gives 0.
    /// </summary>
    public static int GetRightmostFlag(int flags) => flags & -flags;
    public static int RemoveFlag(int flags, int removed) => flags & ~removed;
}

/// <summary>Optional values are equal when both are missing, or both are there and close enough.</summary>
public static class NullableUtils
{
    public static bool Equals(float? n1, float? n2) => n1.HasValue == n2.HasValue && (!n1.HasValue || Approximately(n1.Value, n2!.Value));
    public static bool Equals(Vector2? n1, Vector2? n2, float precision) => n1.HasValue == n2.HasValue
        && (!n1.HasValue || Math.Abs(n1.Value.X - n2!.Value.X) < precision && Math.Abs(n1.Value.Y - n2.Value.Y) < precision);

    /// <summary>
    /// The tolerance grows with the numbers, about 0.001 at 1000. The tiny minimum lets 0 equal 0
    /// despite the strict comparison.
    /// </summary>
    static bool Approximately(float a, float b) => Math.Abs(b - a) < Math.Max(0.000001f * Math.Max(Math.Abs(a), Math.Abs(b)), 8 * float.Epsilon);
}
