namespace Tilewake.World;

/// <summary>
/// Works through a set of tiles a slice at a time: four ticks with different steps visit every tile at least once, and large sets take more
/// rounds of four, so that one tick never costs more than some hundred thousand visits.
/// </summary>
public abstract class AMapDataBlockSystem(ITimeProvider timeProvider, IMapEntityHolder tiles, float interval = 0.5f) : IntervalExecuteSystem(timeProvider, interval)
{
    const int MaxDataInBlock = 25_000, BlockSlices = 4;

    readonly List<MapEntity> visited = [];
    int block, slice;

    protected IMapEntityHolder Tiles => tiles;

    protected abstract TileSet GetCollection();
    protected abstract void ProcessEntity(MapEntity tile);

    protected override void UpdateInterval()
    {
        var collection = GetCollection();
        int stride = collection.Count / (BlockSlices * MaxDataInBlock) + 1;
        if (block >= stride) (block, slice) = (0, 0);
        // Copied first: a visit may change the set
        visited.Clear();
        for (int i = block + slice; i < collection.Count; i += stride + slice) visited.Add(tiles.GetEntity(collection[i]));
        foreach (var tile in visited) ProcessEntity(tile);
        if (++slice < BlockSlices) return;
        slice = 0;
        block++;
    }

    /// <summary>The first neighbour, up, down, left, right, whose type is in a set.</summary>
    protected bool TryFindNeighbour(MapEntity tile, long types, out MapEntity found)
    {
        foreach (var direction in ConstantValues.DistributionDirections)
        {
            found = tiles.GetEntityOrEmpty(tile.tilePosition + direction);
            if (!found.IsEmpty && (types & 1L << (int)found.tileType) != 0) return true;
        }
        found = MapEntity.Empty;
        return false;
    }
}

/// <summary>Visits the awake tiles of certain types.</summary>
public abstract class AAwakeTileSystem(ITimeProvider timeProvider, IMapEntityHolder tiles, IMap map, long types) : AMapDataBlockSystem(timeProvider, tiles)
{
    protected sealed override TileSet GetCollection() => map.NotSleeps.Group;

    protected sealed override void ProcessEntity(MapEntity tile)
    {
        if ((types & 1L << (int)tile.tileType) != 0) Process(tile);
    }

    protected abstract void Process(MapEntity tile);
}
