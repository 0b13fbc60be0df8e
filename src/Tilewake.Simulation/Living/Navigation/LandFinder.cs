using Tilewake.Frame;
using Tilewake.Settlements;
using Tilewake.World;

namespace Tilewake.Living;

/// <summary>
/// Tells whether there is a way from here to there, however long: <c>lands.HasWay(EMoveType.Land, here, there)</c>. Tiles between which
/// one leads have the same number, so an answer costs no search, and thousands can be asked for in a frame. It may be 5 seconds old.
/// </summary>
public interface ILandFinder
{
    bool HasWay(EMoveType moveType, Vector2Short from, Vector2Short to);

    /// <summary>The number of the land of a tile, 0 where nobody can stand who moves like this. It is good for this frame only.</summary>
    int GetLand(EMoveType moveType, Vector2Short tile);
}

public sealed class LandFinder(IMap map, IBuildingTileService buildings, IMovingLayersDatabase layers, ITimeProvider time)
    : ILandFinder, IResetable
{
    const float Lifetime = 5;

    /// <summary>The lands of one way of moving.</summary>
    sealed class Lands
    {
        // By number: a smaller number of the same land, or itself
        readonly List<int> joined = [];

        // By tile, 0 for closed ground
        int[] numbers = [];

        public float EndOfLife { get; private set; } = float.NegativeInfinity;

        public int Get(int tile) => Smallest(numbers[tile]);

        int Smallest(int number)
        {
            while (joined[number] != number) number = joined[number] = joined[joined[number]];
            return number;
        }

        /// <summary>One pass: a tile belongs to the land of its left and its lower neighbour, and joins them when they are two.</summary>
        public void Number(ETileType[] types, long[] masks, int width, MovingLayersVo way, float endOfLife)
        {
            EndOfLife = endOfLife;
            if (numbers.Length != types.Length) numbers = new int[types.Length];
            joined.Clear();
            joined.Add(0);
            for (int i = 0; i < types.Length; i++)
            {
                if (!PathUtils.AllowForMove(types[i], way.NotAllowedForMove.Flags, way.AllowException, way.DenyException, masks[i]))
                {
                    numbers[i] = 0;
                    continue;
                }
                int left = i % width == 0 ? 0 : numbers[i - 1], below = i < width ? 0 : numbers[i - width];
                if (left != 0 && below != 0 && left != below) Join(left, below);
                if (left == 0 && below == 0) joined.Add(left = joined.Count);
                numbers[i] = Math.Max(left, below);
            }
        }

        void Join(int a, int b)
        {
            (a, b) = (Smallest(a), Smallest(b));
            joined[Math.Max(a, b)] = Math.Min(a, b);
        }
    }

    readonly Lands[] lands = [.. Enum.GetValues<EMoveType>().Select(_ => new Lands())];

    public bool HasWay(EMoveType moveType, Vector2Short from, Vector2Short to) =>
        GetLand(moveType, from) is not 0 and var land && land == GetLand(moveType, to);

    public int GetLand(EMoveType moveType, Vector2Short tile)
    {
        if (!map.RectPoints.Contains(tile)) return 0;
        var known = lands[(int)moveType];
        if (time.Time >= known.EndOfLife)
            known.Number(map.TileTypes.ValueArray, buildings.BuildingLayerMasks, map.RectPoints.width, layers.Get(moveType),
                time.Time + Lifetime);
        return known.Get(tile.x + tile.y * map.RectPoints.width);
    }

    // The next world begins its time anew
    public void Reset()
    {
        for (int i = 0; i < lands.Length; i++) lands[i] = new();
    }
}
