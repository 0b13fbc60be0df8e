/*
 * Sorts with a binary heap inside the list itself, where the children of i are 2i + 1 and 2i + 2.
 * Sort first builds the heap, then repeatedly moves its root behind the shrinking heap.
 */
namespace Tilewake.Foundation;

/// <summary>Sorting in place without allocating; equal items may change places.</summary>
public static class HeapSortExtensions
{
    /// <summary>Into descending order.</summary>
    public static void MaxHeapSort<T>(this IList<T> list, IComparer<T>? comparer = null) => Sort(list, comparer ?? Comparer<T>.Default, -1);

    /// <summary>Into ascending order.</summary>
    public static void MinHeapSort<T>(this IList<T> list, IComparer<T>? comparer = null) => Sort(list, comparer ?? Comparer<T>.Default, 1);

    /// <summary>
    /// With sign 1 the root is the largest item, and since roots fill the list from the back, the
    /// result ascends; -1 reverses both.
    /// </summary>
    static void Sort<T>(IList<T> list, IComparer<T> comparer, int sign)
    {
        for (int i = list.Count / 2 - 1; i >= 0; i--) SiftDown(list, i, list.Count, comparer, sign);
        for (int end = list.Count - 1; end >= 0; end--)
        {
            (list[0], list[end]) = (list[end], list[0]);
            SiftDown(list, 0, end, comparer, sign);
        }
    }

    static void SiftDown<T>(IList<T> list, int i, int count, IComparer<T> comparer, int sign)
    {
        while (true)
        {
            int best = i;
            // Math.Sign keeps the negation from overflowing when a comparer returns int.MinValue.
            for (int child = 2 * i + 1; child <= 2 * i + 2 && child < count; child++)
                if (sign * Math.Sign(comparer.Compare(list[child], list[best])) > 0) best = child;
            if (best == i) return;
            (list[i], list[best]) = (list[best], list[i]);
            i = best;
        }
    }
}
