using Tilewake.Frame;

namespace Tilewake.World;

/// <summary>
/// Works through a set of tiles a slice at a time: four ticks with different steps visit every tile at least once, and large sets take more
/// rounds of four, so that one tick never costs more than some hundred thousand visits.
/// </summary>
public abstract class AMapDataBlockSystem(ITimeProvider timeProvider, IMapEntityHolder tiles, float interval = 0.5f)
    : IntervalExecuteSystem(timeProvider, interval)
{
    const int MaxDataInBlock = 25_000, BlockSlices = 4;

    readonly List<Vector2Short> visited = [];
    int block, slice;

    public override void Initialize()
    {
        base.Initialize();
        (block, slice) = (0, 0);
    }

    protected IMapEntityHolder Tiles => tiles;

    protected abstract TileSet GetCollection();
    protected abstract void ProcessEntity(MapEntity tile);

    protected virtual void ProcessAll(List<Vector2Short> positions)
    {
        foreach (var position in positions) ProcessEntity(tiles.GetEntity(position));
    }

    protected override void UpdateInterval()
    {
        var collection = GetCollection();
        int stride = collection.Count / (BlockSlices * MaxDataInBlock) + 1;
        if (block >= stride) (block, slice) = (0, 0);
        // Copied first: a visit may change the set
        visited.Clear();
        for (int i = block + slice; i < collection.Count; i += stride + slice) visited.Add(collection[i]);
        ProcessAll(visited);
        if (++slice < BlockSlices) return;
        slice = 0;
        block++;
    }
}

/// <summary>
/// Visits the awake tiles of certain types. There may be hundreds of thousands, so it reads the types straight from their array.
/// </summary>
public abstract class AAwakeTileSystem(ITimeProvider timeProvider, IMapEntityHolder tiles, IMap map, long types)
    : AMapDataBlockSystem(timeProvider, tiles)
{
    ETileType[] tileTypes = [];
    int width, height;

    protected sealed override TileSet GetCollection() => map.NotSleeps.Group;

    protected sealed override void ProcessAll(List<Vector2Short> positions)
    {
        tileTypes = map.TileTypes.ValueArray;
        width = map.RectPoints.width;
        height = map.RectPoints.height;
        foreach (var position in positions)
            if ((types & 1L << (int)tileTypes[position.x + position.y * width]) != 0) ProcessEntity(Tiles.GetEntity(position));
    }

    /// <summary>The first neighbour, up, down, left, right, whose type is in a set.</summary>
    protected bool TryFindNeighbour(Vector2Short tile, long wanted, out MapEntity found)
    {
        foreach (var direction in ConstantValues.DistributionDirections)
        {
            int x = tile.x + direction.x, y = tile.y + direction.y;
            if ((uint)x >= (uint)width || (uint)y >= (uint)height || (wanted & 1L << (int)tileTypes[x + y * width]) == 0) continue;
            found = Tiles.GetEntity(x, y);
            return true;
        }
        found = MapEntity.Empty;
        return false;
    }
}
