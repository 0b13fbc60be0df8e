/*
 * Stacks items in an array that doubles when full; Count marks the next free place.
 */
namespace Tilewake.Foundation;

public sealed class QuickerStack<T>(int capacity = 4)
{
    T[] array = new T[capacity];

    public int Count { get; private set; }

    public T this[int index]
    {
        get => array[index];
        set => array[index] = value;
    }

    public void Push(T item)
    {
        // The minimum of 4 matters for capacity 0, which doubling would leave at 0.
        if (Count == array.Length) Array.Resize(ref array, Math.Max(4, array.Length * 2));
        array[Count++] = item;
    }

    public T Peek() => array[Count - 1];

    public T Pop()
    {
        var item = array[Count - 1];
        // Drops the reference so that the collector can free the item.
        array[--Count] = default!;
        return item;
    }

    public void Clear()
    {
        Array.Clear(array, 0, Count);
        Count = 0;
    }
}
