using System.Collections;

namespace Tilewake.World;

/// <summary>
/// A set of tiles (a sparse set): one dense list of its members and, for each tile of the map, its place in that list. Contains, Add and
/// Remove take the same time for any size. A removed member is replaced by the last one, so the order depends only on what happened, never
/// on the machine.
/// </summary>
public sealed class TileSet(int width) : IReadOnlyCollection<Vector2Short>
{
    readonly PagedArray<int> places = new();            // for each tile 1 + its index in tiles, or 0 if the set doesn't hold it
    Vector2Short[] tiles = new Vector2Short[64];

    public int Count { get; private set; }

    public ReadOnlySpan<Vector2Short> Span => tiles.AsSpan(0, Count);
    public Vector2Short this[int index] => tiles[index];

    public bool Contains(Vector2Short tile) => places[tile.x + tile.y * width] != 0;

    public bool Add(Vector2Short tile)
    {
        ref int place = ref places.At(tile.x + tile.y * width);
        if (place != 0) return false;
        if (Count == tiles.Length) Array.Resize(ref tiles, Count * 2);
        tiles[Count++] = tile;
        place = Count;
        return true;
    }

    public bool Remove(Vector2Short tile)
    {
        int place = places[tile.x + tile.y * width];
        if (place == 0) return false;
        var last = tiles[--Count];
        tiles[place - 1] = last;
        places[last.x + last.y * width] = place;
        places[tile.x + tile.y * width] = 0;
        return true;
    }

    public void Clear()
    {
        foreach (var tile in Span) places[tile.x + tile.y * width] = 0;
        Count = 0;
    }

    public void CopyTo(List<Vector2Short> list) => list.AddRange(Span);

    public Enumerator GetEnumerator() => new(this);
    IEnumerator<Vector2Short> IEnumerable<Vector2Short>.GetEnumerator() => GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>Visits the members that were there at its start; the set may grow meanwhile but not shrink.</summary>
    public struct Enumerator(TileSet set) : IEnumerator<Vector2Short>
    {
        readonly int count = set.Count;
        int at = -1;

        public readonly Vector2Short Current => set.tiles[at];
        readonly object IEnumerator.Current => Current;
        public bool MoveNext() => ++at < count;
        public void Reset() => at = -1;
        public readonly void Dispose() { }
    }
}
