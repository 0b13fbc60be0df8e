using System.Collections;

namespace Tilewake.Foundation;

/// <summary>One counter for each member of an enumeration whose values run from 0 without a gap.</summary>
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

/// <summary>One item where a list is asked for.</summary>
public sealed class SingletonList<T>(T item) : IReadOnlyList<T>
{
    public int Count => 1;
    public T this[int index] => index == 0 ? item : throw new IndexOutOfRangeException();

    public IEnumerator<T> GetEnumerator()
    {
        yield return item;
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}

/// <summary>Arrays are equal when their items are, in order.</summary>
public sealed class ArrayComparer<T> : IEqualityComparer<T[]>
{
    public static readonly ArrayComparer<T> Instance = new();

    public bool Equals(T[]? x, T[]? y) => ReferenceEquals(x, y) || x is not null && y is not null && x.AsSpan().SequenceEqual(y);
    public int GetHashCode(T[] array) => array.Length;
}
