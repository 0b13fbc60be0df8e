/*
 * Lets a world grow for an hour of its own time and measures after 5 and after 60 minutes how
 * densely the trees stand. It takes the tiles whose whole surroundings are of one ground, counts
 * the trees around each, and checks what share of these places is dense or open. A piece of meadow
 * turned into forest at the start must have its own trees by the end.
 */
using Loom.Frames;

namespace Tilewake.Tests.World;

public sealed class WoodsTests
{
    /// <summary>
    /// AreaAround is the number of tiles that Circle gives for the radius Around: 7 + 2 * 5 + 2 * 5
    /// + 2 * 1 = 29. Change both together.
    /// </summary>
    const int Around = 3, AreaAround = 29;

    [Theory]
    [InlineData(3)]
    [InlineData(7)]
    public void Woods_are_dense_with_clearings_and_meadows_are_open(uint seed)
    {
        using var world = new LoneWorld(seed);
        var map = world.Get<IMap>();
        // A player turns a piece of meadow into forest ground
        Vector2Short[] tiles = [.. map.RectPoints];
        var planted = tiles.First(tile => IsAll(map, tile, 7, ETileType.Plain));
        foreach (var tile in Circle(planted, 7))
            world.Get<IMapService>().UpdateTileType(world.Get<IMapEntityHolder>().GetEntity(tile), ETileType.Forest);
        int passed = 0;
        foreach (int minute in new[] { 5, 60 })
        {
            // Runs only the time still missing: 5 minutes, then 55.
            world.Run((minute - passed) * 60 * Clock.FramesPerSecond);
            passed = minute;
            var trees = world.Get<GameContext>().GetEntities().Where(thing => thing.isTree)
                .Select(tree => tree.mapPosition.Value).ToHashSet();
            int[] around(ETileType ground) => [.. tiles.Where(tile => IsAll(map, tile, Around, ground))
                .Select(tile => Circle(tile, Around).Count(trees.Contains))];
            int[] woods = around(ETileType.Forest), meadows = around(ETileType.Plain);
            double share(int[] places, int least, int most) =>
                places.Count(trees => trees >= least && trees <= most) / (double)places.Length;
            // 29 / 4 is 7 in whole numbers, so a place with 7 trees or more is dense.
            Assert.InRange(share(woods, least: AreaAround / 4, AreaAround), 0.5, 0.95);
            Assert.InRange(share(woods, 0, most: 2), 0.05, 0.3);
            Assert.InRange(share(meadows, 0, most: 3), 0.95, 1);
            Assert.InRange(share(meadows, least: 1, AreaAround), 0.2, 0.8);
            // A circle of radius 7 has 149 tiles, so trees must stand on about 20 to 47 percent of
            // them.
            if (minute == 60) Assert.InRange(Circle(planted, 7).Count(trees.Contains), 30, 70);
        }
    }

    /// <summary>
    /// Testing the middle first saves walking the circle for most unsuitable tiles. Contains must
    /// come before Get, because near the edge the circle reaches beyond the map.
    /// </summary>
    static bool IsAll(IMap map, Vector2Short middle, int radius, ETileType ground) =>
        map.TileTypes.Get(middle) == ground
        && Circle(middle, radius).All(tile => map.RectPoints.Contains(tile) && map.TileTypes.Get(tile) == ground);

    static IEnumerable<Vector2Short> Circle(Vector2Short middle, int radius) =>
        from y in Enumerable.Range(-radius, 2 * radius + 1)
        from x in Enumerable.Range(-radius, 2 * radius + 1)
        where x * x + y * y <= radius * radius
        select middle + new Vector2Short(x, y);
}
