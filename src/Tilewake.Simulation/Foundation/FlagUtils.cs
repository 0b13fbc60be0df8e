using System.Runtime.CompilerServices;

namespace Tilewake.Foundation;

/// <summary>Sets of flags, and enumerations of 32 bits whose members are flags. Not in use.</summary>
public static class FlagUtils
{
    /// <summary>Whether both have at least one flag in common.</summary>
    public static bool HasFlag(long flags, long flag) => (flags & flag) != 0;

    public static T GetRightmostFlag<T>(T flags) where T : unmanaged, Enum => Of<T>(Bits(flags) & -Bits(flags));
    public static T RemoveFlag<T>(T flags, T removed) where T : unmanaged, Enum => Of<T>(Bits(flags) & ~Bits(removed));
    public static T GetNextFlag<T>(T flag) where T : unmanaged, Enum => Of<T>(Bits(flag) << 1);
    public static T GetPreviousFlag<T>(T flag) where T : unmanaged, Enum => Of<T>(Bits(flag) >> 1);

    static int Bits<T>(T flags) where T : unmanaged, Enum => Unsafe.BitCast<T, int>(flags);
    static T Of<T>(int bits) where T : unmanaged, Enum => Unsafe.BitCast<int, T>(bits);
}

/// <summary>Not in use.</summary>
public static class BitUtils
{
    /// <summary>The index of the only bit that is set.</summary>
    public static int FindMaskPowerTwoBitIndex(int mask) => BitOperations.TrailingZeroCount(mask);

    public static long InvertBits(long value) => ~value;
}
