using System.Runtime.CompilerServices;

namespace Tilewake.Foundation;

/// <summary>Not in use.</summary>
public static class EnumUtils
{
    public static T GetFirst<T>() where T : struct, Enum => Enum.GetValues<T>()[0];
    public static T GetLast<T>() where T : struct, Enum => Enum.GetValues<T>()[^1];

    /// <summary>The number of a member, for enumerations of any size and without boxing.</summary>
    public static int ToInt32<T>(this T member) where T : unmanaged, Enum => Unsafe.SizeOf<T>() switch
    {
        1 => Unsafe.As<T, byte>(ref member),
        2 => Unsafe.As<T, ushort>(ref member),
        _ => Unsafe.As<T, int>(ref member),
    };
}

/// <summary>Not in use.</summary>
public static class DatabaseHelper
{
    /// <summary>The largest value below a limit, or -1 if there is none.</summary>
    public static int GetMaxExistedEnumInt32Index<T>(int limit) where T : unmanaged, Enum =>
        Enum.GetValues<T>().Select(v => v.ToInt32()).TakeWhile(v => v < limit).DefaultIfEmpty(-1).Last();
}
