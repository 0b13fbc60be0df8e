/*
 * Checks the way finder against a plain flood fill on a random map of land and water. The
 * constructor substitutes the map before it makes the game, and xUnit repeats this for each case.
 * The test then rewrites the tiles, runs the game, and compares HasWay with Flood for 40 random
 * starts and every tile of the map.
 */
namespace Tilewake.Tests.World;

public sealed class LandTests : IDisposable
{
    readonly GameFixture game;

    public LandTests()
    {
        Mock.MapWithSize(32, ETileType.GroundPlain);
        game = new GameFixture().Enter();
    }

    public void Dispose()
    {
        game.Dispose();
        ResourceSubstitute.Clear();
    }

    /// <summary>All tiles that a simple search from tile to tile can reach (flood fill).</summary>
    HashSet<Vector2Short> Flood(EMoveType moveType, Vector2Short start)
    {
        var found = new HashSet<Vector2Short>();
        var border = new Stack<Vector2Short>([start]);
        // Add is false for a tile already found, so no tile spreads twice. The search relies on
        // CanMove to refuse tiles beyond the map, or it would not end. A start that cannot be
        // entered gives an empty set, and then HasWay must be false even for the start itself.
        while (border.TryPop(out var tile))
            if (game.Get<IAllowForMovingService>().CanMove(moveType, tile) && found.Add(tile))
                foreach (var direction in ConstantValues.DistributionDirections) border.Push(tile + direction);
        return found;
    }

    [Theory]
    [InlineData(EMoveType.Land)]
    [InlineData(EMoveType.Nautical)]
    public void There_is_a_way_to_just_those_tiles_that_a_search_finds(EMoveType moveType)
    {
        var map = game.Get<IMap>();
        var lands = game.Get<ILandFinder>();
        var random = new Random(3);
        // With this much water, land and sea both have large and small parts that wind around each other
        for (int i = 0; i < map.RectPoints.Points; i++)
            map.TileTypes.ReplaceSilent(map.RectPoints[i], random.Next(100) < 45 ? ETileType.Ocean : ETileType.GroundPlain);
        game.Run(frames: 30 * 5 + 1);
        for (int i = 0; i < 40; i++)
        {
            var start = map.RectPoints[random.Next(map.RectPoints.Points)];
            var reached = Flood(moveType, start);
            for (int j = 0; j < map.RectPoints.Points; j++)
                Assert.Equal(reached.Contains(map.RectPoints[j]), lands.HasWay(moveType, start, map.RectPoints[j]));
        }
        // Rows run from 0 to 31, so row 32 is the first one beyond the map.
        Assert.False(lands.HasWay(moveType, new(5, 5), new(5, 32)));
    }
}
