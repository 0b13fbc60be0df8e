using Tilewake.Frame;
using Tilewake.World;

namespace Tilewake.Living;

/// <summary>
/// Tells whether a way of any length leads from one tile to another: <c>lands.HasWay(EMoveType.Land, here, there)</c>. Connected tiles have
/// the same number (connected components), so no search is needed, and thousands of calls in a frame are cheap. The answer may be 5 seconds
/// old, except after <c>Renew</c>.
/// </summary>
public interface ILandFinder
{
    bool HasWay(EMoveType moveType, Vector2Short from, Vector2Short to);

    /// <summary>
    /// The number of the connected land to which a tile belongs; 0 where units that move like this can't stand. It is valid for this frame
    /// only.
    /// </summary>
    int GetLand(EMoveType moveType, Vector2Short tile);

    /// <summary>Looks at the whole map again before the next answer, which takes a moment.</summary>
    void Renew();
}

public sealed class LandFinder(IMap map, IBuildingTileService buildings, IMovingLayersDatabase layers, ITimeProvider time)
    : ILandFinder, IResetable
{
    const float Lifetime = 5;

    /// <summary>The connected lands for one way of moving.</summary>
    sealed class Lands
    {
        // Union-find: for each number a smaller one of the same land, or the number itself
        readonly List<int> joined = [];

        // For each tile the number of its land, 0 for closed ground
        int[] numbers = [];

        public float EndOfLife { get; set; } = float.NegativeInfinity;

        public int Get(int tile) => Smallest(numbers[tile]);

        int Smallest(int number)
        {
            while (joined[number] != number)
            {
                // Path halving: the next call for this number takes half as many steps
                joined[number] = joined[joined[number]];
                number = joined[number];
            }
            return number;
        }

        /// <summary>
        /// Numbers all tiles in one pass (connected-component labelling): a tile gets the land of its left or its lower neighbour, and
        /// joins the two lands if they differ.
        /// </summary>
        public void Number(ETileType[] types, long[] masks, int width, MovingLayersVo way, float endOfLife)
        {
            EndOfLife = endOfLife;
            if (numbers.Length != types.Length) numbers = new int[types.Length];
            joined.Clear();
            joined.Add(0);
            for (int i = 0; i < types.Length; i++)
            {
                if (!way.IsOpen(types[i], masks[i]))
                {
                    numbers[i] = 0;
                    continue;
                }
                int left = i % width == 0 ? 0 : numbers[i - 1], below = i < width ? 0 : numbers[i - width];
                if (left != 0 && below != 0 && left != below) Join(left, below);
                if (left == 0 && below == 0)
                {
                    left = joined.Count;
                    joined.Add(left);
                }
                numbers[i] = Math.Max(left, below);
            }
        }

        void Join(int a, int b)
        {
            a = Smallest(a);
            b = Smallest(b);
            joined[Math.Max(a, b)] = Math.Min(a, b);
        }
    }

    readonly Lands[] lands = [.. Enum.GetValues<EMoveType>().Select(_ => new Lands())];

    public bool HasWay(EMoveType moveType, Vector2Short from, Vector2Short to)
    {
        int land = GetLand(moveType, from);
        return land != 0 && land == GetLand(moveType, to);
    }

    public int GetLand(EMoveType moveType, Vector2Short tile)
    {
        if (!map.RectPoints.Contains(tile)) return 0;
        var known = lands[(int)moveType];
        if (time.Time >= known.EndOfLife)
            known.Number(map.TileTypes.ValueArray, buildings.BuildingLayerMasks, map.RectPoints.width, layers.Get(moveType),
                time.Time + Lifetime);
        return known.Get(tile.x + tile.y * map.RectPoints.width);
    }

    public void Renew()
    {
        foreach (var known in lands) known.EndOfLife = float.NegativeInfinity;
    }

    // Game time starts again with the next world, so EndOfLife would be wrong
    public void Reset()
    {
        for (int i = 0; i < lands.Length; i++) lands[i] = new();
    }
}
