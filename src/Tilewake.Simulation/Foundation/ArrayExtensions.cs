namespace Tilewake.Foundation;

public static class ArrayExtensions
{
    public static bool HasIndex<T>(this IReadOnlyList<T> list, int index) => index >= 0 && index < list.Count;

    /// <summary>Visits all items from an index on, round the end, until <paramref name="nextFunc"/> says false.</summary>
    public static void ForEachFromRandomIndex<T>(this IReadOnlyList<T> list, int index, Func<T, bool> nextFunc)
    {
        for (int i = 0; i < list.Count; i++)
            if (!nextFunc(list[(index + i) % list.Count])) return;
    }

    public static T? FindFromRandomIndex<T>(this IReadOnlyList<T> list, int index, Func<T, bool> filter)
    {
        for (int i = 0; i < list.Count; i++)
        {
            var item = list[(index + i) % list.Count];
            if (filter(item)) return item;
        }
        return default;
    }

    /// <summary>Removes all that fulfil a condition, each replaced by the last item; returns how many.</summary>
    public static int RemoveWithSwap<T>(this IList<T> list, Func<T, bool> condition)
    {
        int removed = 0;
        for (int i = 0; i < list.Count;)
        {
            if (!condition(list[i]))
            {
                i++;
                continue;
            }
            list[i] = list[^1];
            list.RemoveAt(list.Count - 1);
            removed++;
        }
        return removed;
    }

    public static bool RemoveWithSwapFirst<T>(this IList<T> list, Func<T, bool> condition)
    {
        for (int i = 0; i < list.Count; i++)
        {
            if (!condition(list[i])) continue;
            list[i] = list[^1];
            list.RemoveAt(list.Count - 1);
            return true;
        }
        return false;
    }

    /// <summary>Whether two items have the same key. The second one of the first such pair is the duplicate.</summary>
    public static bool HasDuplicates<T, TKey>(this IReadOnlyList<T> list, Func<T, TKey> getter, out T? duplicate) where TKey : notnull
    {
        for (int i = 0; i < list.Count; i++)
            for (int j = i + 1; j < list.Count; j++)
                if (getter(list[i]).Equals(getter(list[j])))
                {
                    duplicate = list[j];
                    return true;
                }
        duplicate = default;
        return false;
    }
}
