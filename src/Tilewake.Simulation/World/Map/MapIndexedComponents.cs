namespace Tilewake.World;

/// <summary>
/// Values that many tiles may share, found by tile and by value. A tile has only one value: a new one replaces it.
/// </summary>
public sealed class MapIndexedComponents<T> where T : unmanaged, IEquatable<T>
{
    /// <summary>The saved form: value i belongs to all tiles of array i.</summary>
    public sealed record State(T[] Values, Vector2Short[][] Vectors)
    {
        public static readonly State Empty = new([], []);

        public bool Equals(State? other) => other is not null && Values.AsSpan().SequenceEqual(other.Values)
            && Vectors.AsSpan().SequenceEqual(other.Vectors, ArrayComparer<Vector2Short>.Instance);

        public override int GetHashCode() => HashCode.Combine(Values.Length, Vectors.Length);
    }

    /// <summary>Most values belong to one tile, which is kept without a list of its own.</summary>
    readonly record struct Tiles(Vector2Short First, Vector2Short[] Others);

    readonly int width;
    readonly T[] values;
    readonly Dictionary<T, Tiles> tilesOf = [];

    public MapIndexedComponents(int width, int height)
    {
        this.width = width;
        values = new T[width * height];
    }

    public MapIndexedComponents(int width, int height, State state) : this(width, height)
    {
        for (int i = 0; i < state.Values.Length; i++)
            foreach (var tile in state.Vectors[i]) Set(tile, state.Values[i]);
    }

    public T Get(Vector2Short vector) => values[vector.x + vector.y * width];
    public bool Has(Vector2Short vector) => !Get(vector).Equals(default);

    public void Set(Vector2Short vector, T value)
    {
        Remove(vector);
        if (value.Equals(default)) return;
        values[vector.x + vector.y * width] = value;
        tilesOf[value] = tilesOf.TryGetValue(value, out var tiles) ? tiles with { Others = [.. tiles.Others, vector] } : new(vector, []);
    }

    public void Remove(Vector2Short vector)
    {
        ref var value = ref values[vector.x + vector.y * width];
        if (value.Equals(default)) return;
        var tiles = tilesOf[value];
        if (tiles.Others.Length == 0) tilesOf.Remove(value);
        else if (tiles.First == vector) tilesOf[value] = new(tiles.Others[0], tiles.Others[1..]);
        else tilesOf[value] = tiles with { Others = Array.FindAll(tiles.Others, tile => tile != vector) };
        value = default;
    }

    /// <summary>The tiles as they are now: they stay the same while the caller changes this object.</summary>
    public IReadOnlyCollection<Vector2Short> GetByValue(T value) =>
        tilesOf.TryGetValue(value, out var tiles) ? [tiles.First, .. tiles.Others] : [];

    /// <summary>Writes the same bytes as the result of GetState would have, without copying it first.</summary>
    public void Write(ByteWriter writer)
    {
        writer.Write(tilesOf.Count);
        foreach (var value in tilesOf.Keys) writer.WriteItem(value);
        writer.Write(tilesOf.Count);
        foreach (var (first, others) in tilesOf.Values)
        {
            writer.Write(1 + others.Length);
            writer.Write(first);
            foreach (var tile in others) writer.Write(tile);
        }
    }

    public State GetState() => new([.. tilesOf.Keys], [.. tilesOf.Keys.Select(value => GetByValue(value).ToArray())]);
}
