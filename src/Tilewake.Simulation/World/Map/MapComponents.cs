namespace Tilewake.World;

/// <summary>
/// Values that few tiles have at a time, with what was added, replaced and removed since the last <see cref="ClearEvents"/>.
/// </summary>
public sealed class MapComponents<T> where T : unmanaged, IEquatable<T>
{
    /// <summary>The saved form: value i belongs to tile i.</summary>
    public sealed record State(T[] Values, Vector2Short[] Vectors)
    {
        public static readonly State Empty = new([], []);

        public bool Equals(State? other) =>
            other is not null && Values.AsSpan().SequenceEqual(other.Values) && Vectors.AsSpan().SequenceEqual(other.Vectors);
        public override int GetHashCode() => HashCode.Combine(Values.Length, Vectors.Length);
    }

    readonly int width;
    readonly PagedArray<T> values = new();
    readonly TileSet added, replaced, removed, group;

    public MapComponents(int width, int height)
    {
        this.width = width;
        added = new(width);
        replaced = new(width);
        removed = new(width);
        group = new(width);
    }

    public MapComponents(int width, int height, State state) : this(width, height)
    {
        for (int i = 0; i < state.Values.Length; i++)
        {
            var tile = state.Vectors[i];
            values[tile.x + tile.y * width] = state.Values[i];
            group.Add(tile);
        }
    }

    /// <summary>0 for a tile that has none.</summary>
    public T Get(Vector2Short vector) => values[vector.x + vector.y * width];

    public bool Has(Vector2Short vector) => group.Contains(vector);

    public void Replace(Vector2Short vector, T value)
    {
        if (group.Add(vector)) added.Add(vector);
        values[vector.x + vector.y * width] = value;
        replaced.Add(vector);
        removed.Remove(vector);
    }

    public void Remove(Vector2Short vector)
    {
        if (!group.Remove(vector)) return;
        values[vector.x + vector.y * width] = default;
        replaced.Remove(vector);
        added.Remove(vector);
        removed.Add(vector);
    }

    public TileSet GetAddedCollection() => added;
    public TileSet GetReplacedCollection() => replaced;
    public TileSet GetRemovedCollection() => removed;
    public TileSet GetGroupCollection() => group;

    /// <summary>Copies, for callers that change these values while they go through them.</summary>
    public ListPool<Vector2Short>.IReusable GetAdded() => FromGroup(added);
    public ListPool<Vector2Short>.IReusable GetReplaced() => FromGroup(replaced);
    public ListPool<Vector2Short>.IReusable GetRemoved() => FromGroup(removed);
    public ListPool<Vector2Short>.IReusable GetGroup() => FromGroup(group);

    public static ListPool<Vector2Short>.IReusable FromGroup(TileSet vectors)
    {
        var copy = ListPool<Vector2Short>.Instance.Obtain();
        vectors.CopyTo(copy.List);
        return copy;
    }

    public void ClearEvents()
    {
        added.Clear();
        replaced.Clear();
        removed.Clear();
    }

    /// <summary>Writes the same bytes as the result of GetState would have, without copying it first.</summary>
    public void Write(ByteWriter writer)
    {
        writer.Write(group.Count);
        foreach (var tile in group.Span) writer.WriteItem(Get(tile));
        writer.Write(group.Span);
    }

    public State GetState()
    {
        var tiles = group.Span.ToArray();
        return new State(Array.ConvertAll(tiles, Get), tiles);
    }
}
