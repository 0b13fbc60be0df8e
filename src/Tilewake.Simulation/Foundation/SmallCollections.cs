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

/// <summary>One item where a list is asked for; it cannot be changed.</summary>
public sealed class SingletonList<T>(T item) : IList<T>, IReadOnlyList<T>
{
    public int Count => 1;
    public bool IsReadOnly => true;

    public T this[int index]
    {
        get => index == 0 ? item : throw new IndexOutOfRangeException();
        set => throw new NotSupportedException("Set not supported.");
    }

    public int IndexOf(T other) => Contains(other) ? 0 : -1;
    public bool Contains(T other) => EqualityComparer<T>.Default.Equals(other, item);

    public void CopyTo(T[] array, int arrayIndex)
    {
        ArgumentNullException.ThrowIfNull(array);
        array[arrayIndex] = item;
    }

    public void Add(T other) => throw new NotSupportedException("Add not supported.");
    public void Insert(int index, T other) => throw new NotSupportedException("Insert not supported.");
    public bool Remove(T other) => throw new NotSupportedException("Remove not supported.");
    public void RemoveAt(int index) => throw new NotSupportedException("RemoveAt not supported.");
    public void Clear() => throw new NotSupportedException("Clear not supported.");

    public IEnumerator<T> GetEnumerator()
    {
        yield return item;
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}

/// <summary>Returns the default value for a missing key. Keys and values come in the order in which they were added.</summary>
public sealed class OrderedDictionary<TKey, TValue> : System.Collections.Generic.OrderedDictionary<TKey, TValue?> where TKey : notnull
{
    public OrderedDictionary() { }
    public OrderedDictionary(IDictionary<TKey, TValue?>? source) : base(source ?? new Dictionary<TKey, TValue?>()) { }

    public new TValue? this[TKey key]
    {
        get => this.GetValueOrDefault(key);
        set => base[key] = value;
    }

    public new List<TKey> Keys => [.. base.Keys];
    public new List<TValue?> Values => [.. base.Values];
}

/// <summary>The input of parallel work, and the list of its results.</summary>
public readonly struct JobData<TData, TResult>(List<TData> datas)
{
    readonly List<TResult> results = [];

    public TData Get(int index) => datas[index];

    /// <summary>Several threads may call it at once.</summary>
    public void Put(TResult result)
    {
        lock (results) results.Add(result);
    }

    public List<TResult> GetResult() => results;
}

/// <summary>Arrays are equal when their items are, in order.</summary>
public sealed class ArrayComparer<T> : IEqualityComparer<T[]>
{
    public static readonly ArrayComparer<T> Instance = new();

    public bool Equals(T[]? x, T[]? y) => ReferenceEquals(x, y) || x is not null && y is not null && x.AsSpan().SequenceEqual(y);
    public int GetHashCode(T[] array) => array.Length;
}
