namespace Tilewake.World;

/// <summary>What a tile was before its first change of this frame, and what it is after the latest.</summary>
public readonly record struct ReplacedTiles(ETileType Last, ETileType Next);

/// <summary>The changed tiles of a frame in the order of their first change. A loop over them may change more tiles.</summary>
/// <param name="types">The present types by tile index.</param>
public sealed class ReplacedTileTypes(int width, ETileType[] types)
{
    readonly TileSet tiles = new(width);
    readonly ETileType[] last = new ETileType[types.Length];

    public int Count => tiles.Count;
    public TileSet Keys => tiles;
    public bool ContainsKey(Vector2Short vector) => tiles.Contains(vector);
    public ReplacedTiles this[Vector2Short vector] => new(last[vector.x + vector.y * width], types[vector.x + vector.y * width]);

    internal void Record(Vector2Short vector, ETileType from)
    {
        if (tiles.Add(vector)) last[vector.x + vector.y * width] = from;
    }

    internal void Clear() => tiles.Clear();
}

public sealed class MapTileTypeComponents
{
    readonly int width;

    public MapTileTypeComponents(int width, int height) : this(width, new ETileType[width * height]) { }

    public MapTileTypeComponents(int width, ETileType[] values)
    {
        this.width = width;
        ValueArray = values;
        Replaced = new ReplacedTileTypes(width, values);
    }

    /// <summary>All types by tile index, for data-parallel work that only reads.</summary>
    public ETileType[] ValueArray { get; }

    public ReplacedTileTypes Replaced { get; }

    public ETileType Get(Vector2Short vector) => ValueArray[vector.x + vector.y * width];

    /// <summary>Counts as a change even when the type stays the same.</summary>
    public void Replace(Vector2Short vector, ETileType value)
    {
        ref var type = ref ValueArray[vector.x + vector.y * width];
        Replaced.Record(vector, type);
        type = value;
    }

    /// <summary>Sets a type without recording the change: only for the generator of a new world.</summary>
    public void ReplaceSilent(Vector2Short vector, ETileType value) => ValueArray[vector.x + vector.y * width] = value;

    public void ClearEvents() => Replaced.Clear();
    public ETileType[] GetState() => [.. ValueArray];
}
