using Tilewake.World;

namespace Tilewake.Living;

/// <summary>Start, target and rules for the path of one unit, with the list that receives it.</summary>
public struct PathRequest
{
    public Vector2Short Start, Target;
    public MovingLayersVo Way;

    /// <summary>The largest number of tiles in the result.</summary>
    public int Capacity;

    /// <summary>Search the whole land if the target is not found nearby.</summary>
    public bool IsFar;

    /// <summary>Receives the tiles, the farthest first and the start last.</summary>
    public List<Int2> Path;

    /// <summary>
    /// Set by the search: there is no time for another far way in this frame, so ask again in the next one. Path is unchanged then.
    /// </summary>
    public bool MustWait;
}

public interface IPathFinder
{
    /// <summary>Finds the paths of one frame.</summary>
    void Find(PathRequest[] requests, int count);
}

/// <summary>
/// Finds the shortest way (A*), so that a unit that asks again after each step never turns back. If there is no way or only a very long
/// one, the path ends as near to the target as possible, unless the request is for a far way.
/// </summary>
public sealed class PathFinder(IMap map, IBuildingTileService buildings) : IPathFinder
{
    const int Iterations = 1024;

    readonly PriorityQueue<int, long> frontier = new(Iterations * 4);
    readonly Dictionary<int, (int Parent, int Steps)> reached = new(Iterations * 4);

    readonly FarWays farWays = new(map, buildings);

    // Not on several threads: most ways are only a few steps long and are found before other threads would have started
    public void Find(PathRequest[] requests, int count)
    {
        farWays.BeginFrame();
        for (int i = 0; i < count; i++)
        {
            requests[i].MustWait = requests[i].IsFar && farWays.IsFrameFull;
            if (!requests[i].MustWait) Find(requests[i]);
        }
    }

    static long Sqr(int length) => (long)length * length;

    void Find(in PathRequest request)
    {
        frontier.Clear();
        reached.Clear();
        int width = map.RectPoints.width, height = map.RectPoints.height;
        var types = map.TileTypes.ValueArray;
        long[] masks = buildings.BuildingLayerMasks;
        int start = request.Start.x + request.Start.y * width, target = request.Target.x + request.Target.y * width;
        int last = start, order = 0;
        long nearest = long.MaxValue;
        reached.Add(start, (-1, 0));
        frontier.Enqueue(start, default);
        for (int taken = 0; taken < Iterations && frontier.TryDequeue(out int tile, out _); taken++)
        {
            int x = tile % width, y = tile / width, steps = reached[tile].Steps + 1;
            long far = Sqr(request.Target.x - x) + Sqr(request.Target.y - y);
            if (far < nearest)
            {
                nearest = far;
                last = tile;
            }
            if (tile == target) break;
            foreach (var direction in ConstantValues.DistributionDirections)
            {
                int nextX = x + direction.x, nextY = y + direction.y, next = nextX + nextY * width;
                if ((uint)nextX >= (uint)width || (uint)nextY >= (uint)height) continue;
                if (reached.TryGetValue(next, out var known) && known.Steps <= steps) continue;
                if (!request.Way.IsOpen(types[next], masks[next])) continue;
                reached[next] = (tile, steps);
                int farX = Math.Abs(request.Target.x - nextX), farY = Math.Abs(request.Target.y - nextY);
                // First comes the tile with the fewest steps from the start over it to the target, then the one nearest to the target in a
                // straight line, then the one that was found first
                frontier.Enqueue(next, (long)(steps + farX + farY) << 48 | Sqr(farX) + Sqr(farY) << 16 | (uint)order++);
            }
        }
        request.Path.Clear();
        if (request.IsFar && last != target && farWays.Find(request, start, target)) return;
        request.Path.EnsureCapacity(Math.Min(reached[last].Steps + 1, request.Capacity));
        for (int tile = last; tile >= 0 && request.Path.Count < request.Capacity; tile = reached[tile].Parent)
            if (reached[tile].Steps < request.Capacity) request.Path.Add(new(tile % width, tile / width));
    }
}
