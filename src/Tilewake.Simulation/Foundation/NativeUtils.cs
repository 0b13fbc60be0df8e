using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Tilewake.Foundation;

/// <summary>Makes arrays that the garbage collector never moves, and lists. Not in use.</summary>
public static class PersistantNativeAllocator
{
    public static T[] ArrayAlloc<T>(int lenght) where T : unmanaged => GC.AllocateArray<T>(lenght, pinned: true);

    public static T[] ArrayAlloc<T>(T[] array) where T : unmanaged
    {
        var copy = ArrayAlloc<T>(array.Length);
        array.CopyTo(copy, 0);
        return copy;
    }

    public static List<T> ListAlloc<T>(int lenght) => new(lenght);
}

/// <summary>Not in use.</summary>
public static class NativeUtils
{
    /// <summary>The array in which a list keeps its items, as long as it does not grow. Parallel work can read it, unlike a span.</summary>
    public static T[] ExtractArrayFromList<T>(List<T> list) => Inside<T>.Items(list);

    static class Inside<T>
    {
        [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "_items")]
        public static extern ref T[] Items(List<T> list);
    }

    /// <summary>Sets a list's count within its capacity; new places hold zero.</summary>
    public static void ResizeList<T>(List<T> list, int size)
    {
        if (size < 0 || size > list.Capacity) throw new ArgumentException("invalid size to resize.", nameof(size));
        int old = list.Count;
        CollectionsMarshal.SetCount(list, size);
        if (size > old) CollectionsMarshal.AsSpan(list)[old..].Clear();
    }

    /// <summary>For lists that shrink, or whose new places are written at once.</summary>
    public static void ResizeListUnsafe<T>(List<T> list, int size) => CollectionsMarshal.SetCount(list, size);

    public static void RemoveLastOne<T>(List<T> list)
    {
        if (list.Count == 0) throw new ArgumentException("invalid size to resize.", nameof(list));
        list.RemoveAt(list.Count - 1);
    }

    /// <summary>For lists that surely hold something.</summary>
    public static void RemoveLastOneUnsafe<T>(List<T> list) => CollectionsMarshal.SetCount(list, list.Count - 1);
}

/// <summary>An atomic counter, which parallel work may count up. Not in use.</summary>
public sealed class NativeCounter
{
    int count;

    public int Count
    {
        get => Volatile.Read(ref count);
        set => Volatile.Write(ref count, value);
    }

    /// <returns>The new value, which no other caller gets.</returns>
    public int Increment() => Interlocked.Increment(ref count);
}
