using System.Runtime.InteropServices;
using Loom.Frames;
using Tilewake.Frame;

namespace Tilewake.World;

/// <summary>
/// Visits the tiles of a set in rounds of four intervals. The first interval takes every tile, so that none is left out. The second takes
/// only every second one, the third every third and the last every fourth, which halves the work of a round. How fast water, grass and fire
/// spread depends on the number of these visits. From 100,000 tiles on, several rounds share the tiles (time slicing), so that no interval
/// takes more than 100,000. The visits of an interval are spread over its frames.
/// </summary>
public abstract class AMapDataBlockSystem(ITimeProvider timeProvider, IMapEntityHolder tiles, float interval = 0.5f)
    : IntervalExecuteSystem(timeProvider, interval)
{
    const int MaxDataInBlock = 25_000, BlockSlices = 4, VisitsAtOnce = 4000;

    readonly List<Vector2Short> chosen = [];
    int block, slice, visited;

    public override void Initialize()
    {
        base.Initialize();
        chosen.Clear();
        block = slice = visited = 0;
    }

    protected IMapEntityHolder Tiles => tiles;

    protected abstract TileSet GetCollection();
    protected abstract void ProcessEntity(MapEntity tile);

    protected virtual void ProcessAll(ReadOnlySpan<Vector2Short> positions, TileSet collection)
    {
        foreach (var position in positions)
            if (collection.Contains(position)) ProcessEntity(tiles.GetEntity(position));
    }

    public override void Execute()
    {
        base.Execute();
        int frames = Math.Max(1, (int)(Interval * Clock.FramesPerSecond));
        Visit(Math.Max(VisitsAtOnce, chosen.Count / frames + 1));
    }

    // Visits the next tiles that UpdateInterval has chosen. Those that have left the set since then are skipped
    void Visit(int most)
    {
        int count = Math.Min(most, chosen.Count - visited);
        if (count == 0) return;
        var next = CollectionsMarshal.AsSpan(chosen).Slice(visited, count);
        // Counted first: a tile whose visit fails must not be visited again and again
        visited += count;
        ProcessAll(next, GetCollection());
    }

    protected override void UpdateInterval()
    {
        Visit(int.MaxValue);
        var collection = GetCollection();
        int stride = collection.Count / (BlockSlices * MaxDataInBlock) + 1;
        if (block >= stride) block = slice = 0;
        // Copied, because a visit may change the set
        chosen.Clear();
        visited = 0;
        for (int i = block + slice; i < collection.Count; i += stride + slice) chosen.Add(collection[i]);
        if (++slice < BlockSlices) return;
        slice = 0;
        block++;
    }
}

/// <summary>
/// Visits the awake tiles of certain types: the active cells of a cellular automaton. There may be hundreds of thousands, so it reads the
/// types straight from their array.
/// </summary>
public abstract class AAwakeTileSystem(ITimeProvider timeProvider, IMapEntityHolder tiles, IMap map, long types)
    : AMapDataBlockSystem(timeProvider, tiles)
{
    ETileType[] tileTypes = [];
    int width, height;

    protected sealed override TileSet GetCollection() => map.NotSleeps.Group;

    protected sealed override void ProcessAll(ReadOnlySpan<Vector2Short> positions, TileSet collection)
    {
        tileTypes = map.TileTypes.ValueArray;
        width = map.RectPoints.width;
        height = map.RectPoints.height;
        foreach (var position in positions)
            if (types.Has(tileTypes[position.x + position.y * width]) && collection.Contains(position))
                ProcessEntity(Tiles.GetEntity(position));
    }

    /// <summary>The first neighbour, up, down, left, right, whose type is in a set.</summary>
    protected bool TryFindNeighbour(Vector2Short tile, long wanted, out MapEntity found)
    {
        foreach (var direction in ConstantValues.DistributionDirections)
        {
            int x = tile.x + direction.x, y = tile.y + direction.y;
            if ((uint)x >= (uint)width || (uint)y >= (uint)height || !wanted.Has(tileTypes[x + y * width])) continue;
            found = Tiles.GetEntity(x, y);
            return true;
        }
        found = MapEntity.Empty;
        return false;
    }
}
