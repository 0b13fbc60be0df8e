/*
 * Lets water, acid, lava, fire and plants act on small maps and checks how the ground changes over
 * time. Start builds a map of one kind of ground and enters a game on it, Place changes single
 * tiles, and Within runs the game until a condition holds or the time is up. Most tests call these
 * in that order and then count tiles or entities through Map. The last test builds its own games
 * instead and compares two runs with the same seed.
 */
namespace Tilewake.Tests.World;

/// <summary>Small worlds of one kind of ground that develop by themselves.</summary>
public sealed class EnvironmentTests : IDisposable
{
    /// <summary>
    /// Null until Start has run, so Map, Place and Within may only be used after it.
    /// </summary>
    GameFixture? fixture;

    IMap Map => fixture!.Get<IMap>();

    void Start(int size, ETileType ground)
    {
        Mock.MapWithSize(size, ground);
        fixture = new GameFixture().Enter();
    }

    void Place(int x, int y, ETileType type) =>
        fixture!.Get<IMapService>().UpdateTileType(new Vector2Short(x, y), type);

    /// <summary>
    /// Returns true as soon as the condition holds, and false when the given seconds of game time
    /// pass without it.
    /// </summary>
    bool Within(float seconds, Func<bool> condition) => fixture!.Game.StepUntil(condition, seconds);

    bool All(ETileType type) => Map.TileTypes.ValueArray.All(t => t == type);

    public void Dispose()
    {
        // A test that makes its own games never calls Start, so there may be nothing to dispose of
        // here.
        fixture?.Dispose();
        ResourceSubstitute.Clear();
    }

    [Fact]
    public void One_tile_of_water_fills_a_basin_and_then_sleeps()
    {
        Start(16, ETileType.GroundShallowWater);
        Place(3, 4, ETileType.ShallowWater);
        Assert.True(Within(30, () => All(ETileType.ShallowWater)));
        // Once the basin is full, no tile may remain awake.
        Assert.True(Within(10, () => Map.NotSleeps.Group.Count == 0));
    }

    [Fact]
    public void Water_thins_acid()
    {
        Start(8, ETileType.ShallowWater);
        Place(4, 4, ETileType.Acid);
        Assert.True(Within(5, () => All(ETileType.ShallowWater)));
    }

    [Fact]
    public void New_acid_eats_the_land_beside_it()
    {
        Start(8, ETileType.Hill);
        Place(4, 4, ETileType.Acid);
        Assert.True(Within(1, () => Map.TileTypes.Get(new(5, 4)) == ETileType.GroundForest));
        // (5, 5) touches the acid only at a corner, so it must stay as it was.
        Assert.Equal(ETileType.Hill, Map.TileTypes.Get(new(5, 5)));
    }

    [Fact]
    public void Acid_leaves_soil_where_a_road_was_and_runs_no_further()
    {
        Start(16, ETileType.Road);
        Place(8, 8, ETileType.Acid);
        fixture!.Run(300);
        Assert.Equal(1, Map.TileTypes.ValueArray.Count(type => type == ETileType.Acid));
        // 256 tiles less 5: the acid itself and its four direct neighbours, which have turned to
        // soil. After ten seconds no tile further out may have changed.
        Assert.Equal(16 * 16 - 5, Map.TileTypes.ValueArray.Count(type => type == ETileType.Road));
        Assert.True(fixture.Get<ITileLayersService>().IsAllowForWalkway(Map.TileTypes.Get(new(8, 9))));
    }

    [Fact]
    public void Lava_hardens_in_steps_of_ten_seconds()
    {
        Start(8, ETileType.Rock);
        Place(4, 4, ETileType.OrangeLava);
        ETileType lava() => Map.TileTypes.Get(new(4, 4));
        // Nine seconds pass without a change, then it must come within two, so each step takes
        // between 9 and 11 seconds. The second count begins at the first change.
        fixture!.Run(9 * 30);
        Assert.Equal(ETileType.OrangeLava, lava());
        Assert.True(Within(2, () => lava() == ETileType.RedLava));
        fixture.Run(9 * 30);
        Assert.Equal(ETileType.RedLava, lava());
        Assert.True(Within(2, () => lava() == ETileType.Hill));
    }

    [Fact]
    public void A_great_fire_burns_a_part_of_the_land_in_each_frame_and_leaves_nothing_where_it_was_put_out()
    {
        Start(128, ETileType.Plain);
        var tiles = fixture!.Get<IMapEntityHolder>();
        int all = Map.RectPoints.Points;
        // Sets fire to every tile at once, 128 * 128 = 16384 of them, more than may burn down in a
        // single frame.
        for (int i = 0; i < all; i++) tiles.GetEntity(Map.RectPoints[i]).ReplaceFire(80);
        int burnt() => Map.Burnts.GetGroupCollection().Count;
        Assert.True(Within(1, () => burnt() > 0));
        int first = burnt();
        // Some tiles but at most a third may be burnt at first; one frame later there must be
        // more, yet no more than half. This shows that the work is spread over frames.
        Assert.InRange(first, 1, all / 3);
        fixture.Run(1);
        int second = burnt();
        Assert.InRange(second, first + 1, all / 2);
        // The fires go out while part of the land is still waiting to burn. The count must then
        // stand still, so a waiting tile may not burn without its fire.
        for (int i = 0; i < all; i++) tiles.GetEntity(Map.RectPoints[i]).RemoveFire();
        fixture.Run(4);
        Assert.Equal(second, burnt());
    }

    [Fact]
    public void A_fire_on_a_plain_spreads_ends_by_itself_and_the_grass_comes_back()
    {
        Start(16, ETileType.Plain);
        fixture!.Get<IFireService>().Burn(fixture.Get<IMapEntityHolder>().GetEntity(8, 8));
        // The spreading has to be seen before waiting for the end; otherwise a fire that went out
        // on its first tile would pass.
        Assert.True(Within(60, () => Map.Fires.GetGroupCollection().Count > 1), "The fire did not spread");
        Assert.True(Within(300, () => Map.Fires.GetGroupCollection().Count == 0), "The fire never went out");
        Assert.True(Within(300, () => Map.Burnts.GetGroupCollection().Count == 0 && All(ETileType.Plain)), "The grass did not come back");
    }

    [Fact]
    public void One_spark_in_a_wood_with_a_tree_on_each_tile_burns_many_trees_but_leaves_most_standing()
    {
        Start(48, ETileType.Forest);
        for (int i = 0; i < Map.RectPoints.Points; i++)
            fixture!.Get<IPlantService>().PlacePlant(EObjectType.Tree, Map.RectPoints[i], out _);
        var game = fixture!.Get<GameContext>();
        // Uids are kept rather than entities, so that a tree that is gone can be recognised later
        // by a lookup that finds nothing. The plants are read from the game because PlacePlant may
        // refuse a tile, and its result is ignored above.
        Uid[] wood = [.. game.GetEntities().Where(e => e.isPlant).Select(plant => plant.uid.Value)];
        fixture.Get<IFireService>().Burn(fixture.Get<IMapEntityHolder>().GetEntity(24, 24));
        Assert.True(Within(300, () => Map.Fires.GetGroupCollection().Count == 0), "The fire never went out");
        // At least 100 trees must burn, so the fire really spreads, but no more than half of the
        // wood.
        Assert.InRange(wood.Count(uid => game.GetEntityWithUid(uid) is null), 100, wood.Length / 2);
    }

    [Fact]
    public void Heat_melts_ice_to_water_and_sets_no_fire()
    {
        Start(4, ETileType.Ice);
        fixture!.Get<IFireService>().Burn(fixture.Get<IMapEntityHolder>().GetEntity(1, 1));
        // No frame runs after Burn, so the ice must melt within the call itself.
        Assert.Equal(ETileType.ShallowWater, Map.TileTypes.Get(new(1, 1)));
        Assert.Empty(Map.Fires.GetGroupCollection());
    }

    [Fact]
    public void A_plant_goes_with_the_ground_it_stood_on()
    {
        Start(8, ETileType.Sand);
        var tile = fixture!.Get<IMapEntityHolder>().GetEntity(2, 2);
        // The tile may already carry a plant from the start of the game; one is planted only if it
        // is free.
        if (!tile.hasPlacedOnTile) Assert.True(fixture.Get<IPlantService>().PlacePlant(EObjectType.Palm, tile.tilePosition, out _));
        Assert.False(fixture.Get<IPlantService>().PlacePlant(EObjectType.Cactus, tile.tilePosition, out _));
        // Kept now, because the tile forgets its plant when the ground changes and the last check
        // still needs it.
        var plant = tile.placedOnTile;
        fixture.Run(2);
        // The plant must own goods first, or finding none at the end would prove nothing.
        Assert.NotEmpty(fixture.Get<IItemService>().GetItems(plant));
        Place(2, 2, ETileType.ShallowWater);
        Assert.True(Within(2, () => !tile.hasPlacedOnTile));
        Assert.Empty(fixture.Get<IItemService>().GetItems(plant));
    }

    [Theory]
    [InlineData(EObjectType.Bush, EItemType.Wheat)]
    [InlineData(EObjectType.Tree, EItemType.Wood)]
    [InlineData(EObjectType.Straw, EItemType.Straw)]
    public void A_plant_that_gave_all_it_had_makes_room(EObjectType type, EItemType good)
    {
        Start(8, ETileType.Plain);
        var map = fixture!.Get<IMap>();
        var items = fixture.Get<IItemService>();
        // A tile that carries a plant refuses another, so a free one is needed.
        var free = fixture.Get<IMapEntityHolder>().Entities.First(tile => !tile.hasPlacedOnTile);
        Assert.True(fixture.Get<IPlantService>().PlacePlant(type, free.tilePosition, out var plant));
        var uid = plant.uid.Value;
        fixture.Run(2);
        // Asks for far more than a plant holds, so it is emptied; the result is the amount that
        // was really taken.
        Assert.True(items.ConsumeItem(uid, new(good, 1000)) > 0);
        Assert.True(Within(2, () => map.PlacedOnTile.GetByValue(uid).Count == 0));
    }

    [Fact]
    public void Nothing_grows_where_somebody_clears_the_ground_for_a_house_or_is_held_by_the_tutorial()
    {
        Start(8, ETileType.Plain);
        GameEntity? settler = null;
        fixture!.Get<IUnitService>().Spawn(EObjectType.Human, new(0, 0), 0, spawned => settler = spawned);
        fixture.Run(2);
        // A stopped brain does not replace the plan and the action that are set below.
        settler!.brain.Value.SetStop(true);
        settler.ReplacePlanedBuilding(EObjectType.HumanMainHut, new(4, 4), 0);
        settler.ReplaceAction(EActionType.FoundationPlacement);
        var site = fixture.Get<IBuildingPlacementService>().GetRect(new(4, 4), EObjectType.HumanMainHut, 0);
        // Gives the place up to 60 rounds: clear all plants, run two frames, then watch for a
        // second. It returns at the first plant inside the rectangle, so only a false result takes
        // the whole minute.
        bool growsIn(RectPoints place)
        {
            for (int second = 0; second < 60; second++)
            {
                // Removes all plants, so that there is always room for new ones
                foreach (var plant in fixture.Get<GameContext>().GetEntities().Where(e => e.isPlant)) plant.isDestroyed = true;
                fixture.Run(2);
                if (Within(1, () => Enumerable.Range(0, place.Points).Any(i => Map.PlacedOnTile.Has(place[i])))) return true;
            }
            return false;
        }
        Assert.False(growsIn(site));
        settler.RemovePlanedBuilding();
        // The same place must grow plants once the plan is gone. Without this the check before
        // could pass merely because nothing grows there at all.
        Assert.True(growsIn(site));
        // The settler stands at (0, 0), in the corner of this area, and keeps it bare only while
        // isSafe is set.
        RectPoints around = new(0, 0, 2, 2);
        settler.isSafe = true;
        Assert.False(growsIn(around));
        settler.isSafe = false;
        Assert.True(growsIn(around));
    }

    [Fact]
    public void Grass_returns_to_what_acid_has_eaten()
    {
        Start(16, ETileType.Plain);
        Place(8, 8, ETileType.Acid);
        // Three frames are enough for the acid to eat the neighbour but too few for the grass to
        // return.
        fixture!.Run(3);
        Assert.Equal(ETileType.GroundPlain, Map.TileTypes.Get(new(8, 9)));
        Assert.True(Within(4, () => Map.TileTypes.Get(new(8, 9)) == ETileType.Plain));
    }

    /// <summary>
    /// Stands in for the map on the screen and remembers which tiles show a shadow.
    /// </summary>
    sealed class Shadows : ITileMapView
    {
        public readonly HashSet<Vector2Short> Shown = [];

        /// <summary>
        /// A new tile wipes its shadow, so a shadow lasts only if it is set after the tile.
        /// </summary>
        public void SetTile(Vector2Short position, Loom.Drawing.TileLook tile) => Shown.Remove(position);
        public void SetCover(Vector2Short position, byte plant) { }

        public void SetShadow(Vector2Short position, bool isShown)
        {
            if (isShown) Shown.Add(position);
            else Shown.Remove(position);
        }
    }

    [Fact]
    public void Land_throws_a_shadow_where_water_lies_south_of_it()
    {
        Start(8, ETileType.Plain);
        var view = new Shadows();
        // A second service works on the tiles of the running game but draws into the recording
        // view. No frames run, so only the direct effect of each change is seen.
        var map = new MapService(fixture!.Get<IMapEntityHolder>(), view, fixture.Get<ITileLayersService>(),
            fixture.Get<IDestroyingVisualizeService>(), fixture.Get<ITileDatabaseProvider>(), fixture.Get<GameContext>());
        // Changes one tile in column 4 and compares all shadows shown so far. Each call builds on
        // those before it.
        void becomes(int y, ETileType type, params int[] shadows)
        {
            map.UpdateTileType(new Vector2Short(4, y), type);
            Assert.Equal([.. shadows.Select(row => new Vector2Short(4, row))], view.Shown);
        }
        // Row 5 is land north of the new water and gets a shadow. When row 5 turns to ice, its
        // shadow goes and row 6 gets one, so ice counts like water here.
        becomes(4, ETileType.ShallowWater, 5);
        becomes(5, ETileType.Ice, 6);
        becomes(6, ETileType.Rock, 6);
        becomes(7, ETileType.Ocean, 6);
        // Row 6 now has land to its south and loses its shadow, while row 5 is land again above
        // the water in row 4.
        becomes(5, ETileType.Sand, 5);
        becomes(4, ETileType.Sand);
        becomes(0, ETileType.Acid, 1);
    }

    [Fact]
    public void Only_tiles_that_spread_stay_awake()
    {
        Start(8, ETileType.Plain);
        Place(4, 4, ETileType.GroundPlain);
        Assert.True(Within(1, () => Map.NotSleeps.Has(new(4, 5))));
        // Bare ground keeps the grass beside it awake, as it can spread there. Rock cannot spread,
        // so the same tile must fall asleep.
        Place(4, 5, ETileType.Rock);
        Assert.True(Within(1, () => !Map.NotSleeps.Has(new(4, 5))));
    }

    [Fact]
    public void The_same_seed_gives_the_same_world_after_a_hundred_seconds()
    {
        int[] play()
        {
            // Clears what an earlier run left behind, so that both runs start alike.
            ResourceSubstitute.Clear();
            Mock.MapWithSize(64);
            using var game = new GameFixture(seed: 7).Enter();
            var map = game.Get<IMap>();
            var service = game.Get<IMapService>();
            var tiles = game.Get<IMapEntityHolder>();
            // Every third of the 12 tiles is lava, at x = 26, 29, 32 and 35, and the rest are
            // empty basins.
            for (int i = 0; i < 12; i++)
                service.UpdateTileType(tiles.GetEntity(26 + i, 30), i % 3 == 0 ? ETileType.YellowLava : ETileType.GroundShallowWater);
            for (int i = 0; i < 20; i++) game.Get<IFireService>().Burn(tiles.GetEntity(20 + i, 36));
            game.Run(3000);
            var fires = map.Fires.GetState();
            // Puts tiles, sprites, fires, waking tiles and the number of entities into one array,
            // so that a difference in any of them fails the comparison.
            return [.. map.TileTypes.ValueArray.Select(t => (int)t), .. map.SpriteIndexes.GetState(), .. fires.Values,
                .. map.NotSleeps.GetState(), game.Get<GameContext>().count];
        }
        Assert.Equal(play(), play());
    }
}
