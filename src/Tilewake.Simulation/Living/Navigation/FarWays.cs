using Tilewake.World;

namespace Tilewake.Living;

/// <summary>Finds ways of any length, for units that can't choose a nearer target.</summary>
public sealed class FarWays(IMap map, IBuildingTileService buildings)
{
    // When the searches of one frame have looked at so many tiles together, no further one begins in this frame
    const int MostTiles = 150_000, LastSearch = ushort.MaxValue >> 2;

    // For each tile the number of the last search that reached it, times 4, plus the direction of the step that led onto it
    ushort[] found = [];

    // The open list of A*: steps to tiles that may come next, as tile times 4 plus direction. Those of the shortest ways are in "now",
    // those with one more detour in "longer"
    Stack<int> now = new(), longer = new();
    int search, tiles;

    /// <summary>Whether there is no time for another search in this frame.</summary>
    public bool IsFrameFull => tiles >= MostTiles;

    public void BeginFrame() => tiles = 0;

    /// <summary>
    /// Searches the land until it finds the target: A* with two stacks in place of a priority queue. Tiles on ways without a further detour
    /// come first, so most of the land behind the unit is never looked at.
    /// </summary>
    public bool Find(in PathRequest request, int start, int target)
    {
        int width = map.RectPoints.width, height = map.RectPoints.height;
        var types = map.TileTypes.ValueArray;
        long[] masks = buildings.BuildingLayerMasks;
        var aim = request.Target;
        BeginSearch(types.Length);
        now.Push(start << 2);
        for (int tile = -1; tile != target;)
        {
            if (now.Count == 0) (now, longer) = (longer, now);
            if (!now.TryPop(out int step)) return false;
            tile = step >> 2;
            if (found[tile] >> 2 == search) continue;
            found[tile] = (ushort)(search << 2 | step & 3);
            tiles++;
            int x = tile % width, y = tile / width, left = Math.Abs(aim.x - x) + Math.Abs(aim.y - y);
            for (int i = 0; i < ConstantValues.DistributionDirections.Length; i++)
            {
                var direction = ConstantValues.DistributionDirections[i];
                int nextX = x + direction.x, nextY = y + direction.y, next = nextX + nextY * width;
                if ((uint)nextX >= (uint)width || (uint)nextY >= (uint)height || found[next] >> 2 == search
                    || !request.Way.IsOpen(types[next], masks[next])) continue;
                (Math.Abs(aim.x - nextX) + Math.Abs(aim.y - nextY) < left ? now : longer).Push(next << 2 | i);
            }
        }
        int steps = 0;
        for (int tile = target; tile != start; tile = before(tile)) steps++;
        for (int tile = target; steps >= 0; tile = before(tile), steps--)
            if (steps < request.Capacity) request.Path.Add(new(tile % width, tile / width));
        return true;

        int before(int tile)
        {
            var direction = ConstantValues.DistributionDirections[found[tile] & 3];
            return tile - direction.x - direction.y * width;
        }
    }

    void BeginSearch(int size)
    {
        if (found.Length != size || search == LastSearch)
        {
            found = new ushort[size];
            search = 0;
        }
        search++;
        now.Clear();
        longer.Clear();
    }
}
