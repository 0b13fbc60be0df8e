/*
 * Tests the rules of the ground without running a game: what a brush covers, which tile is
 * closest, how land rises and sinks, and what the generator makes. MapMath works on Field, a map
 * of 10 by 10 tiles. The layers and the generator work on tables from the assets folder beside the
 * test program. The reader of these tables is shared by all cases, while xUnit makes math and
 * layers anew for each.
 */
namespace Tilewake.Tests.World;

public sealed class TerrainTests
{
    /// <summary>
    /// Makes a new entity for any position, even one beyond the map; only GetEntityOrEmpty checks
    /// the edge. The queries that throw are not needed here, and a test that comes to need one
    /// fails at once instead of working on an empty list.
    /// </summary>
    sealed class Field(int width, int height) : IMapEntityHolder
    {
        public RectPoints MapRect => new(0, 0, width, height);
        public MapEntity[] Entities => [];
        public void Initialize(int width, int height) { }
        public MapEntity GetEntity(Vector2Short position) => new(position, null!);
        public MapEntity GetEntity(int x, int y) => new(new(x, y), null!);
        public MapEntity GetEntityOrEmpty(Vector2Short position) => MapRect.Contains(position) ? GetEntity(position) : MapEntity.Empty;
        public ListPool<MapEntity>.IReusable GetEntities(Func<IMap, IReadOnlyCollection<Vector2Short>> collector) =>
            throw new NotSupportedException();
        public void GetEntitiesByRect(RectPoints rect, List<MapEntity> list) => throw new NotSupportedException();
        public void Clear() { }
    }

    static readonly Tables tables = new(new Assets(Path.Combine(AppContext.BaseDirectory, "assets")));

    /// <summary>
    /// Tiles run from 0 to 9. The null arguments work only as long as the tested methods do not use
    /// them.
    /// </summary>
    readonly MapMath math = new(new Field(10, 10), null!, new BrushService(null!));
    readonly TileLayersService layers = new(tables.Read("terrain", TableJson.Default.TerrainTable)!,
        tables.Read("placement", TableJson.Default.PlacementTable)!);

    [Theory]
    [InlineData(1, 5, 5, 5, 5)]     // the only cell lies on the touched tile
    [InlineData(3, 5, 4, 5, 6)]     // odd sizes are centred
    [InlineData(4, 5, 3, 5, 6)]     // even sizes reach one tile further down and left
    [InlineData(3, 0, 0, 0, 1)]     // cells outside the map are left out
    public void A_brush_covers_the_tiles_around_the_touched_one(int size, int at, int first, int row, int last)
    {
        var covered = new List<Vector2Short>();
        math.GetTilePositions(new Vector2Short(at, at), new Brush(size, size, true), covered);
        // A brush of 4 at tile 5 covers 3 to 6. One of 3 at tile 0 would cover -1 to 1, and 0 to 1
        // remain.
        Assert.Equal([first, last], new int[] { covered.Min(t => t.x), covered.Max(t => t.x) });
        Assert.Contains(new Vector2Short(first, row), covered);
    }

    [Theory]
    [InlineData(0, 1)]      // not turned: the lower left cell
    [InlineData(1, 3)]      // mirrored in x
    [InlineData(-2, 4)]     // mirrored in x and y
    [InlineData(3, 2)]      // mirrored in y
    public void A_turned_brush_is_mirrored_in_its_own_area(int steps, int corner)
    {
        var brush = new Brush(3, 3, false);
        // The brush starts empty and gets a single cell, so the one covered tile tells how it was
        // mirrored.
        brush.Fill(0, 0);
        var covered = new List<Vector2Short>();
        math.GetTilePositionsWithRotate(new Vector2Short(5, 5), brush, covered, steps);
        // The first entry only makes the corners count from 1. Around (5, 5) the brush spans 4 to
        // 6, so one step takes the cell from (4, 4) to (6, 4), corner 3.
        var corners = new Vector2Short[] { default, new(4, 4), new(4, 6), new(6, 4), new(6, 6) };
        Assert.Equal([corners[corner]], covered);
    }

    [Fact]
    public void A_turned_brush_is_logged_only_where_it_reaches_the_map()
    {
        using var log = new LogLines();
        var brush = new Brush(3, 3, true);
        // The brush reaches one tile to each side. At -1 it covers columns -2 to 0 and touches the
        // map; at -2 it ends at -1, and at 11 it begins at 10, both outside. So just one line is
        // expected.
        foreach (int x in (int[])[-1, -2, 11]) math.GetTilePositionsWithRotate(new Vector2Short(x, 5), brush, [], 3);
        Assert.Equal(["[MapMath] 3"], log.Lines);
    }

    [Fact]
    public void Of_equally_near_tiles_the_first_is_taken_and_none_beside_the_map()
    {
        // The distances from (5, 5) are 5, 3, 2 and 2, and the first place lies one row beyond the
        // map. Of the two at distance 2, the one earlier in the list wins.
        Vector2Short[] places = [new(5, 10), new(8, 5), new(5, 3), new(3, 5)];
        Assert.Equal(new(5, 3), math.FindClosest(new(5, 5), places, _ => true).tilePosition);
        Assert.Equal(new(8, 5), math.FindClosest(new(5, 5), places, tile => tile.tilePosition.x > 5).tilePosition);
        Assert.True(math.FindClosest(new(5, 5), places, _ => false).IsEmpty);
    }

    [Theory]
    [InlineData(ETileType.Sand, 1, ETileType.GroundPlain)]
    [InlineData(ETileType.Sand, 9, ETileType.Rock)]                     // stops at the highest layer
    [InlineData(ETileType.SnowGroundPlain, -1, ETileType.GroundPlain)]  // types that are no layer lie between two layers
    [InlineData(ETileType.ShallowWater, -2, ETileType.GroundOcean)]
    [InlineData(ETileType.Rock, 1, null)]
    [InlineData(ETileType.GroundDeepOcean, -1, null)]
    public void Land_rises_and_sinks_by_layers(ETileType from, int steps, ETileType? to)
    {
        var type = from;
        // The sign chooses the method, and both take a positive count. A null in the data means
        // that the method returns false and leaves the type alone. Sand raised by 9 still
        // succeeds, because it could rise at least some of the way.
        Assert.Equal(to.HasValue, steps > 0 ? layers.TryGetUpperLayer(ref type, steps) : layers.TryGetBottomLayer(ref type, -steps));
        Assert.Equal(to ?? from, type);
    }

    [Fact]
    public void Only_plants_that_can_stand_on_the_ground_are_found() =>
        Assert.Equal([EObjectType.Palm, EObjectType.Cactus],
            layers.CanPlacedOnTile([EObjectType.Palm, EObjectType.Tree, EObjectType.Cactus], ETileType.Sand));

    [Fact]
    public void The_generator_makes_islands_of_every_kind_of_land_in_the_wanted_shares()
    {
        var generator = new MapGeneratorProvider(tables.Read("generation", TableJson.Default.GenerationTable)!);
        foreach (int size in new[] { 128, 256, 512 })
        {
            // Indexed by the number of the tile type, which works only while these numbers run
            // from 0 without gaps.
            var share = new double[Enum.GetValues<ETileType>().Length];
            const int worlds = 6;
            for (int seed = 0; seed < worlds; seed++)
            {
                generator.ConfigureMap(new Seed(seed), size, size);
                // Each tile adds its part of 100 percent over all six worlds, at size 128 that is
                // 100 / 98,304. The shares are averages, so a single world may lie outside the
                // ranges.
                foreach (var type in generator.GenerateMap()) share[(int)type] += 100.0 / (size * size * worlds);
            }
            Assert.InRange(share[(int)ETileType.DeepOcean], 20, 45);
            Assert.InRange(share[(int)ETileType.Plain] + share[(int)ETileType.Sand], 12, 30);
            Assert.InRange(share[(int)ETileType.Forest], 10, 28);
            Assert.InRange(share[(int)ETileType.Hill], 2, 12);
            Assert.InRange(share[(int)ETileType.SnowRock], 0.3, 8);
        }
    }

    sealed record Seed(int Value) : ISeedProvider
    {
        /// <summary>
        /// Implemented explicitly, because C# allows no member with the same name as its own type.
        /// </summary>
        int ISeedProvider.Seed => Value;
    }
}
