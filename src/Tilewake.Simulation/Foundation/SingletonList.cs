/*
 * Wraps a single item so that it can be passed as a list; reading works through index 0 or
 * enumeration, and members that would change the list throw.
 */
using System.Collections;

namespace Tilewake.Foundation;

/// <summary>One item where a list is asked for; it cannot be changed. Not in use.</summary>
public sealed class SingletonList<T>(T item) : IList<T>, IReadOnlyList<T>
{
    public int Count => 1;
    public bool IsReadOnly => true;

    public T this[int index]
    {
        // Any index but 0 throws, negative ones included.
        get => index == 0 ? item : throw new IndexOutOfRangeException();
        set => throw new NotSupportedException("Set not supported.");
    }

    public int IndexOf(T other) => Contains(other) ? 0 : -1;
    /// <summary>
    /// The default comparer uses the item's own equality and also copes with null.
    /// </summary>
    public bool Contains(T other) => EqualityComparer<T>.Default.Equals(other, item);

    public void CopyTo(T[] array, int arrayIndex)
    {
        ArgumentNullException.ThrowIfNull(array);
        // The array needs one place at arrayIndex; the places around it stay untouched.
        array[arrayIndex] = item;
    }

    public void Add(T other) => throw new NotSupportedException("Add not supported.");
    public void Insert(int index, T other) => throw new NotSupportedException("Insert not supported.");
    public bool Remove(T other) => throw new NotSupportedException("Remove not supported.");
    public void RemoveAt(int index) => throw new NotSupportedException("RemoveAt not supported.");
    public void Clear() => throw new NotSupportedException("Clear not supported.");

    public IEnumerator<T> GetEnumerator()
    {
        // Each enumeration starts afresh and yields the item once.
        yield return item;
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
