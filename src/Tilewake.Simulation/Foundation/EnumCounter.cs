namespace Tilewake.Foundation;

/// <summary>One counter for each member of an enumeration whose values run from 0 without a gap. Not in use.</summary>
public sealed class EnumCounter<TEnum> where TEnum : unmanaged, Enum
{
    public static readonly int Length = Enum.GetValues<TEnum>().Length;

    readonly int[] values = new int[Length];

    public void Set(TEnum member, int value) => values[member.ToInt32()] = value;
    public int Get(TEnum member) => values[member.ToInt32()];

    /// <returns>The value before the change.</returns>
    public int Increment(TEnum member) => values[member.ToInt32()]++;

    /// <returns>The value before the change.</returns>
    public int Decrement(TEnum member) => values[member.ToInt32()]--;

    public void Clear() => Array.Clear(values);
}
