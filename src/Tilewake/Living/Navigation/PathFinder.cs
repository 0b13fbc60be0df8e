namespace Tilewake.Living;

/// <summary>One unit's wish to get somewhere, with room for the first tiles of its way.</summary>
public struct PathRequest
{
    public Vector2Short Start, Target;
    public long NotAllowed, AllowException, DenyException;

    /// <summary>So many tiles at most are wanted.</summary>
    public int Capacity;

    /// <summary>Receives the tiles, the farthest first and the start last.</summary>
    public List<Int2> Path;
}

public interface IPathFinder
{
    void Find(PathRequest[] requests, int count);
}

/// <summary>
/// Looks for ways greedily: always on from the tile that lies nearest to the end. Who finds no way goes as near as he got.
/// </summary>
public sealed class PathFinder(IMap map, IBuildingTileService buildings) : IPathFinder
{
    const int Iterations = 256;

    readonly PriorityQueue<int, long> frontier = new(Iterations * 4);
    readonly Dictionary<int, (int Parent, int Steps)> reached = new(Iterations * 4);

    // Most ways are a few steps long: found one after the other, they are there before other threads would have begun
    public void Find(PathRequest[] requests, int count)
    {
        for (int i = 0; i < count; i++) Find(requests[i]);
    }

    void Find(in PathRequest request)
    {
        frontier.Clear();
        reached.Clear();
        int width = map.RectPoints.width, height = map.RectPoints.height;
        var (types, masks) = (map.TileTypes.ValueArray, buildings.BuildingLayerMasks);
        int start = request.Start.x + request.Start.y * width, target = request.Target.x + request.Target.y * width;
        int last = start, order = 0;
        reached.Add(start, (-1, 0));
        frontier.Enqueue(start, default);
        for (int taken = 0; taken < Iterations && frontier.TryDequeue(out int tile, out _); taken++)
        {
            last = tile;
            if (tile == target) break;
            int x = tile % width, y = tile / width, steps = reached[tile].Steps;
            foreach (var direction in ConstantValues.DistributionDirections)
            {
                int nextX = x + direction.x, nextY = y + direction.y, next = nextX + nextY * width;
                if ((uint)nextX >= (uint)width || (uint)nextY >= (uint)height || reached.ContainsKey(next)) continue;
                if (!PathUtils.AllowForMove(types[next], request.NotAllowed, request.AllowException, request.DenyException, masks[next]))
                    continue;
                reached.Add(next, (tile, steps + 1));
                long farX = request.Target.x - nextX, farY = request.Target.y - nextY;
                // Equal distances in the order in which they were found
                frontier.Enqueue(next, farX * farX + farY * farY << 32 | (uint)order++);
            }
        }
        request.Path.Clear();
        for (int tile = last; tile >= 0 && request.Path.Count < request.Capacity; tile = reached[tile].Parent)
            if (reached[tile].Steps < request.Capacity) request.Path.Add(new(tile % width, tile / width));
    }
}
