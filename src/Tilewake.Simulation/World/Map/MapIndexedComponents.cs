namespace Tilewake.World;

/// <summary>
/// Values that many tiles may share, found by tile and by value. A tile that gets a new value leaves the old one's tiles.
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

    static readonly HashSet<Vector2Short> Empty = [];

    readonly int width;
    readonly T[] values;
    readonly Dictionary<T, HashSet<Vector2Short>> tilesOf = [];
    readonly Stack<HashSet<Vector2Short>> spare = new();

    public MapIndexedComponents(int width, int height) => (this.width, values) = (width, new T[width * height]);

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
        if (!tilesOf.TryGetValue(value, out var tiles))
            tilesOf.Add(value, tiles = spare.TryPop(out var old) ? old : new(Vector2Short.Comparer));
        tiles.Add(vector);
    }

    public void Remove(Vector2Short vector)
    {
        ref var value = ref values[vector.x + vector.y * width];
        if (value.Equals(default)) return;
        var tiles = tilesOf[value];
        tiles.Remove(vector);
        if (tiles.Count == 0)
        {
            tilesOf.Remove(value);
            spare.Push(tiles);
        }
        value = default;
    }

    public IReadOnlySet<Vector2Short> GetByValue(T value) => tilesOf.GetValueOrDefault(value, Empty);

    /// <summary>The same as its state, without copies.</summary>
    public void Write(ByteWriter writer)
    {
        writer.Write(tilesOf.Count);
        foreach (var value in tilesOf.Keys) writer.WriteItem(value);
        writer.Write(tilesOf.Count);
        foreach (var tiles in tilesOf.Values)
        {
            writer.Write(tiles.Count);
            foreach (var tile in tiles) writer.Write(tile);
        }
    }

    public State GetState() => new([.. tilesOf.Keys], [.. tilesOf.Values.Select(tiles => tiles.ToArray())]);
}
