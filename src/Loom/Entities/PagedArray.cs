using System.Runtime.CompilerServices;

namespace Loom.Entities;

/// <summary>
/// An array of numbers of which most are 0 (a sparse array). It takes room only where other numbers were put, a page at a time.
/// </summary>
public sealed class PagedArray<T> where T : unmanaged
{
    const int Bits = 10, Length = 1 << Bits;

    T[]?[] pages = [];

    /// <summary>The number at any place from 0 up.</summary>
    public T this[int index]
    {
        [MethodImpl(MethodImplOptions.AggressiveInlining)]      // loops over all entities ask it for each of them
        get => index >> Bits < pages.Length && pages[index >> Bits] is { } page ? page[index & Length - 1] : default;
        set => At(index) = value;
    }

    /// <summary>A reference to the number at a place, for which its page is made if it isn't there.</summary>
    public ref T At(int index)
    {
        int page = index >> Bits;
        if (page >= pages.Length) Array.Resize(ref pages, Math.Max(page + 1, pages.Length * 2));
        return ref (pages[page] ??= new T[Length])[index & Length - 1];
    }
}
