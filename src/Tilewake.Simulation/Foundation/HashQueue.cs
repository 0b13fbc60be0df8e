using System.Collections;

namespace Tilewake.Foundation;

/// <summary>A queue that holds each item once and can drop one from anywhere (a linked hash set).</summary>
public sealed class HashQueue<T>(IEqualityComparer<T>? comparer = null) : IEnumerable<T> where T : notnull
{
    readonly LinkedList<T> queue = new();
    readonly Dictionary<T, LinkedListNode<T>> nodes = new(comparer);
    readonly Stack<LinkedListNode<T>> spare = new();

    public int Count => nodes.Count;

    public bool Contains(T item) => nodes.ContainsKey(item);

    /// <returns>False when the item is in the queue already; it keeps its place.</returns>
    public bool Enqueue(T item)
    {
        if (nodes.ContainsKey(item)) return false;
        if (spare.TryPop(out var node)) node.Value = item;
        else node = new LinkedListNode<T>(item);
        queue.AddLast(node);
        nodes.Add(item, node);
        return true;
    }

    public T Dequeue()
    {
        var node = queue.First ?? throw new InvalidOperationException("[HashQueue] The queue is empty");
        var item = node.Value;
        Remove(item);
        return item;
    }

    public bool Remove(T item)
    {
        if (!nodes.Remove(item, out var node)) return false;
        queue.Remove(node);
        node.Value = default!;
        spare.Push(node);
        return true;
    }

    public void Clear()
    {
        queue.Clear();
        nodes.Clear();
    }

    public void CopyTo(T[] array, int arrayIndex) => queue.CopyTo(array, arrayIndex);
    public IEnumerator<T> GetEnumerator() => queue.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
