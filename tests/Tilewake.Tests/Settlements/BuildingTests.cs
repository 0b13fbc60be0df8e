/*
 * Plays through the life of a village in a real game on a small mocked map: placing, finishing and
 * losing buildings, walls, mines, garden beds, roads and harbours. The constructor leaves one
 * settler with his settlement and no other entities. A test then changes components or calls
 * services, and lets the game run for some steps, because many results only show once the systems
 * have reacted. Restart swaps the game for a new one on the same save folder. Entities fetched
 * before it belong to the old game, so World, Home and Buildings look theirs up on each access.
 */
namespace Tilewake.Tests.Settlements;

/// <summary>Buildings from construction to destruction, in the village of one settler without plans of his own.</summary>
public sealed class BuildingTests : IDisposable
{
    /// <summary>
    /// Outlives the single game, since it is what carries the village over a Restart. Dispose
    /// deletes it.
    /// </summary>
    readonly string folder = Directory.CreateTempSubdirectory("tilewake").FullName;
    GameFixture game;

    public BuildingTests()
    {
        Mock.MapWithSize(40, ETileType.GroundPlain);
        Mock.IdleVillages();
        game = new GameFixture(folder: folder).Enter();
        // Clears the generated world before the settler is spawned, so he is not among the marked
        // entities and no plant stands in the way of a test.
        foreach (var plant in World.GetEntities()) plant.isDestroyed = true;
        game.Run(1);
        // The settlement is created from the settler's uid and assigned to him in the same
        // callback, so he already belongs to it when the first steps run.
        game.Get<IUnitService>().Spawn(EObjectType.Human, new(20, 20), 0, unit =>
            unit.ReplaceSettlement(game.Get<ISettlementService>().Create(unit.uid.Value).uid.Value));
        game.Run(2);
    }

    GameContext World => game.Get<GameContext>();
    /// <summary>
    /// Single throws when there is no settlement or a second one, so a test that founds another
    /// cannot use this.
    /// </summary>
    SettlementEntity Home => game.Get<SettlementContext>().GetEntities().Single();
    GameEntity[] Buildings => [.. World.GetEntities().Where(e => e.isBuilding)];

    // Creates a building as the task of a settler does
    GameEntity Build(EObjectType type, int x, int y, bool isCompleted = true)
    {
        // A place that is refused gives null, and the next line then throws. Tests that expect a
        // refusal therefore call the placement service themselves.
        var building = game.Get<IBuildingPlacementService>().TryCreateBuilding(type, new(x, y), isCompleted, 0)!;
        // Placing a building does not make it part of the village, so the owner is set here. The
        // steps that follow let the settlement count it.
        building.ReplaceSettlement(Home.uid.Value);
        game.Run(3);
        return building;
    }

    void Restart()
    {
        // The old game has to be closed before the next one opens the same folder. Only what was
        // saved there comes back.
        game.Dispose();
        game = new GameFixture(folder: folder).Enter();
        game.Run(3);
    }

    public void Dispose()
    {
        // The game goes first, as it still works with the folder that is deleted last.
        game.Dispose();
        ResourceSubstitute.Clear();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void A_corner_of_the_palisade_is_begun_only_where_all_of_it_fits_and_gets_whole()
    {
        var hut = Build(EObjectType.HumanMainHut, 20, 20).mapPosition.Value;
        // The corner at (-3, -2) from the hut would need (-3, -2), (-2, -2) and (-3, -1). With
        // ocean on the last of them, none of the three may be built, although the other two fit.
        game.Get<IMapService>().UpdateTileType(game.Get<IMapEntityHolder>().GetEntity(hut.x - 3, hut.y - 1), ETileType.Ocean);
        var walls = game.Get<IEnumerable<IBuildingFindPlaceStrategy>>().Single(strategy => strategy.Type == EObjectType.WoodenWall);
        var built = new List<Vector2Short>();
        // The search ends by itself when no place is left. The limit of 20 only stops a strategy
        // that keeps offering places, as nine stakes are expected.
        while (built.Count < 20 && walls.TryFind(Home) is { } next)
        {
            Build(EObjectType.WoodenWall, next.x, next.y);
            built.Add(next - hut);
            // The corner's other tiles are reserved
            if (built.Count == 1)
                Assert.False(game.Get<IGardenBedSettlementService>().TryCreateGardenBed(Home, hut + new Vector2Short(3, -1)),
                    "A field took the place of the next stake");
        }
        // Three corners of three stakes each, with the corner tile before its two neighbours. The
        // order counts, since a corner has to be whole before the next is begun.
        Vector2Short[] corners = [new(3, -2), new(2, -2), new(3, -1), new(-3, 3), new(-2, 3), new(-3, 2), new(3, 3), new(2, 3), new(3, 2)];
        Assert.Equal(corners, built);
    }

    [Fact]
    public void Ground_that_is_drawn_clears_only_what_had_it_before_the_press()
    {
        var tree = new Vector2Short(10, 10);
        Assert.True(game.Get<IPlantService>().PlacePlant(EObjectType.Tree, tree, out _));
        var tool = game.Get<IEnumerable<IUseToolStrategy>>().Single(t => t.Type == EToolType.GroundForest);
        // Uses the tool twice on one tile within a single press, which Stop ends, and tells
        // whether the tree still stands after there was time to remove it.
        bool useTwice()
        {
            // In the first press the second use already finds forest ground, made by the first
            // use. That must not count as ground that was there before.
            for (int i = 0; i < 2; i++) tool.Use(tree);
            tool.Stop();
            game.Run(90);
            return game.Get<IMapEntityHolder>().GetEntity(tree).hasPlacedOnTile;
        }
        Assert.True(useTwice(), "The tree is gone with the first press");
        Assert.Equal(ETileType.GroundForest, game.Get<IMapEntityHolder>().GetEntity(tree).tileType);
        // Now the tile was forest before the press began, so the same two uses clear the tree.
        Assert.False(useTwice(), "Ground of the same kind is not cleared");
    }

    [Fact]
    public void A_house_gives_room_from_its_completion_to_its_end()
    {
        var hut = Build(EObjectType.HumanHut, 10, 10, isCompleted: false);
        var site = hut.sprite.Value;
        // A building site counts as a building and takes up area, but gives no room yet.
        Assert.Equal((1, 0), (Home.buildings.Value, Home.maxPopulation.Value));
        Assert.True(Home.hasGrid && Home.area.Value > 0);

        // The progress reaches 0 twice, as when two builders finish the hut at the same time
        hut.ReplaceProgress(0);
        game.Run(1);
        // Finishing must not be counted twice: the room has to be 3 afterwards, not 6.
        hut.ReplaceProgress(0);
        game.Run(3);
        Assert.Equal(3, Home.maxPopulation.Value);
        Assert.NotEqual(site, hut.sprite.Value);

        // Level 1 has to be made available first, or there would be nothing to upgrade to.
        game.Get<IAvailableBuildingManager>().AddAvailableBuilding(EObjectType.HumanHut, 1);
        Assert.True(game.Get<IBuildingService>().CanUpgrade(hut));
        game.Get<IBuildingService>().UpgradeBuilding(hut);
        game.Run(3);
        // The new level is set at once, but the house is a building site again. Its 3 places are
        // gone until the progress is back at 0, and then there are 4.
        Assert.Equal((1, 0), (hut.level.Index, Home.maxPopulation.Value));
        Assert.False(game.Get<IBuildingService>().CanUpgrade(hut));
        hut.ReplaceProgress(0);
        game.Run(3);
        Assert.Equal(4, Home.maxPopulation.Value);

        game.Get<IEffectService>().AddEffect(hut.uid.Value, EEffectType.Burning);
        Assert.True(game.Game.StepUntil(() => Buildings.Length == 0, 60), "It does not burn down");
        // The fire must take back all that the house gave: its count, its room, its zone in the
        // grid and its hold on the tile.
        Assert.Equal((0, 0), (Home.buildings.Value, Home.maxPopulation.Value));
        Assert.Empty(Home.grid.Value);
        Assert.False(game.Get<IMapEntityHolder>().GetEntity(10, 10).hasPlacedOnTile);
    }

    [Fact]
    public void Houses_need_dry_free_ground_and_plants_give_way()
    {
        var placement = game.Get<IBuildingPlacementService>();
        // The hut at (10, 10) also covers (11, 11), so one wet tile away from its own position is
        // enough to refuse it.
        game.Get<IMapService>().UpdateTileType(new Vector2Short(11, 11), ETileType.ShallowWater);
        Assert.False(placement.CanPlaceDefault(EObjectType.HumanHut, new(10, 10)));
        Assert.Null(placement.TryCreateBuilding(EObjectType.HumanHut, new(10, 10), isCompleted: true, 0));
        // The map is 40 tiles wide, so 39 is the last column and the hut would reach over the
        // edge.
        Assert.Null(placement.TryCreateBuilding(EObjectType.HumanHut, new(39, 20), isCompleted: true, 0));

        Assert.True(game.Get<IPlantService>().PlacePlant(EObjectType.Tree, new(20, 11), out var tree));
        // The uid is kept because the entity itself will be gone. Looking it up later must find
        // nothing.
        var felled = tree.uid.Value;
        Assert.True(placement.CanPlaceDefault(EObjectType.HumanHut, new(20, 10)));
        Build(EObjectType.HumanHut, 20, 10);
        // Unlike the tree, a house does not give way: (21, 11) is already covered by the hut at
        // (20, 10).
        Assert.False(placement.CanPlaceDefault(EObjectType.HumanHut, new(21, 11)));
        game.Run(30);
        Assert.Null(game.Get<GameContext>().GetEntityWithUid(felled));
    }

    [Fact]
    public void A_village_comes_back_as_it_was()
    {
        Build(EObjectType.HumanMainHut, 20, 12);
        Build(EObjectType.WoodenWall, 5, 5);
        var site = Build(EObjectType.HumanHut, 12, 12, isCompleted: false);
        // Odd numbers for progress and health, so that a value which is not saved but filled in
        // anew shows up in the comparison.
        site.ReplaceProgress(700);
        Buildings.Single(b => b.objectType.Value == EObjectType.HumanMainHut).ReplaceHealth(123);
        Assert.True(game.Get<IGardenBedSettlementService>().TryCreateGardenBed(Home, new(26, 20)));
        game.Get<IItemService>().AddItems(Home.uid.Value, new ItemVo(EItemType.Wood, 7));
        game.Run(3);
        // Puts the state into one string, read through Home and the current game, so the same
        // function serves before and after the restart. Zones and buildings are sorted, because
        // their order may change with loading.
        string tell() => $"{Home.name.Value} {Home.population.Value}/{Home.maxPopulation.Value}, {Home.buildings.Value} {Home.area.Value} "
            + $"colour {Home.materialIndex.Value}, zones {string.Join(" ", Home.grid.Value.Select(z => $"{z.OccupiedArea}").Order())}, "
            + $"wood {game.Get<IItemService>().GetItemAmount(Home.uid.Value, EItemType.Wood)}: "
            + string.Join("; ", Buildings.OrderBy(b => (int)b.uid.Value)
                .Select(b => $"{b.objectType.Value} {b.health.Value} {b.progress.Value} {(b.hasSprite ? b.sprite.Value : null)}"));
        string before = tell();

        Restart();
        Assert.Equal(before, tell());
    }

    [Fact]
    public void Walls_reach_out_to_each_other_and_close_the_way()
    {
        var moving = game.Get<IAllowForMovingService>();
        // Three walls in a row, so the middle one at (6, 30) has a neighbour on both sides.
        for (int x = 5; x < 8; x++) Build(EObjectType.WoodenWall, x, 30);
        Assert.False(moving.CanMove(EObjectType.Human, new Vector2Short(6, 30)));
        game.Get<IMapService>().UpdateTileType(new Vector2Short(6, 33), ETileType.Ocean);
        Assert.False(moving.CanMove(EObjectType.Human, new Vector2Short(6, 33)));
        Build(EObjectType.WoodenPier, 6, 33);
        // The pier makes the ocean tile passable, while the wall closed a tile of plain ground.
        Assert.True(moving.CanMove(EObjectType.Human, new Vector2Short(6, 33)));

        // Without health the wall is removed, and its tile has to open again.
        Buildings.Single(b => b.mapPosition.Value == new Vector2Short(6, 30)).ReplaceHealth(0);
        game.Run(30);
        Assert.True(moving.CanMove(EObjectType.Human, new Vector2Short(6, 30)));
    }

    [Fact]
    public void Who_dies_with_the_house_that_he_is_in_counts_for_the_world_too()
    {
        var mine = Build(EObjectType.HumanMine, 20, 12);
        var miner = World.GetEntities().Single(e => e.isUnit);
        Assert.True(game.Get<IPlaceInObjectService>().PlaceInside(mine.uid.Value, miner));
        // Whoever is inside has no place on the map, so his death has to be noticed through the
        // mine and not through a tile.
        game.Get<IRemoveFromMapService>().RemoveFromMap(miner);
        // Held here so that the deaths can be read even if the settlement does not outlast its
        // only settler and its only building.
        var home = Home;
        mine.ReplaceHealth(0);
        game.Run(20);
        Assert.Equal((1, 1), (home.deaths.Value, game.Get<WorldContext>().infoEntity!.deaths.Value));
    }

    [Fact]
    public void Who_works_in_a_mine_brings_out_what_he_finds()
    {
        var mine = Build(EObjectType.HumanMine, 20, 12);
        Build(EObjectType.HumanMainHut, 26, 20);
        var miner = World.GetEntities().Single(e => e.isUnit);
        // With his brain stopped, his own plans cannot bring him out of the mine or to the store.
        miner.brain.Value.SetStop(true);
        Assert.True(game.Get<IPlaceInObjectService>().PlaceInside(mine.uid.Value, miner));
        // Someone who is already inside cannot be placed there a second time.
        Assert.False(game.Get<IPlaceInObjectService>().PlaceInside(mine.uid.Value, miner));
        game.Get<IRemoveFromMapService>().RemoveFromMap(miner);
        miner.isInstantiated = false;
        var items = game.Get<IItemService>();
        bool isDelivered() => items.GetItemAmount(Home.uid.Value, EItemType.IronOre) == 1;
        // Exactly one piece of ore has to reach the store. The checks after it make sure that the
        // miner came out and still counts as a settler.
        Assert.True(game.Game.StepUntil(isDelivered, 60), "No ore comes to the store");
        Assert.False(miner.hasInside);
        Assert.Equal(1, Home.population.Value);

        // A dead miner is put back by hand. The mine must not go on producing with him, so its
        // progress is compared over 60 steps.
        miner.ReplaceInside(mine.uid.Value);
        miner.isDead = true;
        int progress = mine.produceProgress.Value;
        game.Run(60);
        Assert.Equal(progress, mine.produceProgress.Value);
        mine.ReplaceHealth(0);
        game.Run(40);
        // He died before the mine was destroyed around him, so the count is one death and not two.
        Assert.Equal((0, 1), (Home.population.Value, Home.deaths.Value));
    }

    [Fact]
    public void Carried_items_arrive_even_after_interruptions()
    {
        // Mine and main hut stand 32 tiles apart, which leaves time to interrupt the carrier on
        // his way.
        var mine = Build(EObjectType.HumanMine, 4, 20);
        Build(EObjectType.HumanMainHut, 36, 20);
        // Looked up on each call, as the restart replaces the entity.
        GameEntity carrier() => World.GetEntities().Single(e => e.isUnit);
        int ore() => game.Get<IItemService>().GetItemAmount(Home.uid.Value, EItemType.IronOre);
        carrier().ReplaceInside(mine.uid.Value);
        carrier().brain.Value.SetStop(true);
        game.Get<IItemService>().AddItems(mine.uid.Value, new ItemVo(EItemType.IronOre, 3));
        // The mine stands at x = 4, so past 8 he has left it and is walking with the ore.
        Assert.True(game.Game.StepUntil(() => carrier().position.Value.X > 8, 30), "He does not set out");

        game.Get<IEffectService>().AddEffect(carrier().uid.Value, EEffectType.Madness);
        game.Run(90);
        // A planned harvest is slipped in during the madness. Wheat must not turn up in the store
        // in place of the ore or beside it.
        carrier().ReplacePlanedHarvest(new(EItemType.Wheat, 5));
        game.Get<IEffectService>().RemoveEffect(carrier().uid.Value, EEffectType.Madness);
        game.Run(30);
        // Makes sure that the ore is still on its way when the game restarts. Otherwise the test
        // would say nothing about saving what is carried.
        Assert.Equal(0, ore());
        Restart();
        Assert.True(game.Game.StepUntil(() => ore() > 0, 60), "The ore is lost");
        // All three pieces arrive, none lost and none doubled by the interruptions.
        Assert.Equal(3, ore());
        Assert.Equal(0, game.Get<IItemService>().GetItemAmount(Home.uid.Value, EItemType.Wheat));
    }

    [Fact]
    public void A_settler_who_joins_an_empty_village_leads_it()
    {
        Build(EObjectType.HumanHut, 10, 10);
        // Removes the only settler, who leads the village. The restart then shows that a village
        // without a leader can be saved and loaded.
        World.GetEntityWithUid(Home.leader.Uid)!.isDestroyed = true;
        game.Run(3);
        Restart();
        Assert.False(Home.hasLeader);
        game.Get<IUnitService>().Spawn(EObjectType.Human, new(12, 12), 0, unit => unit.ReplaceSettlement(Home.uid.Value));
        game.Run(2);
        Assert.Equal(World.GetEntities().Single(e => e.isUnit).uid.Value, Home.leader.Uid);
    }

    [Theory]
    [InlineData(EObjectType.HumanMainHut)]
    [InlineData(EObjectType.HumanHut)]
    [InlineData(EObjectType.HumanLaboratory)]
    [InlineData(EObjectType.HumanWarehouse)]
    public void Each_level_that_is_learned_gives_more_room(EObjectType type)
    {
        var house = Build(type, 10, 10);
        // A new building has level 0, so the upgrades begin at 1 and go on as long as the database
        // knows the level.
        for (int level = 1; game.Get<IBuildingParametersDatabase>().HasLevel(type, level); level++)
        {
            // Read before the upgrade begins, because the room can drop while the house is a
            // building site.
            int before = Home.maxPopulation.Value;
            game.Get<IBuildingService>().UpgradeBuilding(house);
            game.Run(3);
            house.ReplaceProgress(0);
            game.Run(3);
            Assert.True(Home.maxPopulation.Value > before, $"Level {level} has room for {Home.maxPopulation.Value}");
        }
        int room = Home.maxPopulation.Value;
        Restart();
        // The room after loading has to match what the upgrades added up to one by one.
        Assert.Equal(room, Home.maxPopulation.Value);
    }

    [Fact]
    public void Nobody_is_sent_for_what_there_is_enough_of()
    {
        Build(EObjectType.HumanSawmill, 20, 12);
        for (int i = 0; i < 3; i++)
            game.Get<IUnitService>().Spawn(EObjectType.Human, new(20 + i, 20), 0, unit => unit.ReplaceSettlement(Home.uid.Value));
        game.Run(2);
        var context = game.Get<ISettlementBotContextsHolder>().Find(Home.uid.Value)!;
        List<IPlannedAction> plans = [];
        game.Get<ResourceProduceSettlementBotProcessor>().EvaluatePlans(context, plans);
        // Four settlers and an empty store: one plan is made for the sawmill.
        Assert.Single(plans);
        int enough = game.Get<IResourceBuildingSettingsDatabase>().GetEnough(EObjectType.HumanSawmill);
        game.Get<IItemService>().AddItems(Home.uid.Value, new ItemVo(EItemType.Wood, enough));
        game.Get<ResourceProduceSettlementBotProcessor>().EvaluatePlans(context, plans);
        // The list was not emptied, so the single plan in it is the earlier one. With enough wood
        // the second call has added nothing.
        Assert.Single(plans);
    }

    [Fact]
    public void A_crypt_lets_out_five_and_no_more()
    {
        // Placed without Build, so that the crypt does not become part of the village.
        game.Get<IBuildingPlacementService>().TryCreateBuilding(EObjectType.ZombieHouse, new(5, 5), isCompleted: true, 0);
        game.Run(2);
        // Units bitten by these zombies become zombies, too, but have no crypt as their owner
        int zombies() => World.GetEntities().Count(e => e is { isUnit: true, hasOwner: true, objectType.Value: EObjectType.Zombie });
        Assert.Equal(1, zombies());
        // After 1800 steps the number has to stand at 5, so the crypt stops by itself.
        game.Run(30 * 60);
        Assert.Equal(5, zombies());
    }

    [Fact]
    public void A_tower_shoots_at_wolves_when_it_is_finished()
    {
        var tower = Build(EObjectType.HumanArcherTower, 10, 10, isCompleted: false);
        GameEntity? wolf = null;
        game.Get<IUnitService>().Spawn(EObjectType.Wolf, new(14, 10), 0, unit => wolf = unit);
        game.Run(2);
        // The wolf stays four tiles from the tower and neither runs off nor attacks.
        wolf!.brain.Value.SetStop(true);
        game.Run(200);
        // Full health after 200 steps shows that a building site does not shoot. Only then is the
        // tower finished.
        Assert.Equal(wolf.maxHealth.Value, wolf.health.Value);
        tower.ReplaceProgress(0);
        Assert.True(game.Game.StepUntil(() => wolf.health.Value < wolf.maxHealth.Value, 20), "It does not shoot");
    }

    /// <summary>
    /// Changes a tile and lets one step pass, so that beds and roads have taken note before the
    /// test goes on.
    /// </summary>
    void Turn(Vector2Short tile, ETileType type)
    {
        game.Get<IMapService>().UpdateTileType(tile, type);
        game.Run(1);
    }

    [Fact]
    public void A_bed_is_dug_tile_by_tile_and_opens_again_when_it_is_spoilt()
    {
        Build(EObjectType.HumanMainHut, 20, 12);
        var beds = game.Get<IGardenBedSettlementService>();
        // The bed would be 3 tiles wide and 5 high, from (10, 20) to (12, 24). One rock inside it
        // is enough to refuse it.
        Turn(new(11, 21), ETileType.Rock);
        Assert.False(beds.TryCreateGardenBed(Home, new(10, 20)));
        Turn(new(11, 21), ETileType.GroundPlain);
        // From (21, 9) the bed would reach up to y = 13 and into the main hut at (20, 12).
        Assert.False(beds.TryCreateGardenBed(Home, new(21, 9)));
        Assert.True(beds.TryCreateGardenBed(Home, new(10, 20)));
        // Only the last corner tile of the first bed is shared, and that is already too much.
        Assert.False(beds.TryCreateGardenBed(Home, new(12, 24)));

        var bed = Assert.Single(Home.gardenBed.Value);
        var dug = new HashSet<Vector2Short>();
        // Works as a digging settler does: ask for the next tile, dig it, ask again. The set would
        // show fewer than 15 if a tile were offered twice.
        while (!bed.IsCompleted && beds.TryGetPosition(Home, out var tile))
        {
            dug.Add(tile);
            Turn(tile, ETileType.GardenBed);
        }
        Assert.Equal(15, dug.Count);
        Assert.Equal(15, beds.GetCount(Home));

        // A single tile that is no longer a bed opens the whole bed for digging again.
        Turn(new(11, 22), ETileType.GroundPlain);
        Assert.False(bed.IsCompleted);
        foreach (var tile in dug) Turn(tile, ETileType.Rock);
        game.Run(200);
        // With rock on all its tiles the bed is given up and its zone released. The one zone left
        // is that of the main hut.
        Assert.Empty(Home.gardenBed.Value);
        Assert.Single(Home.grid.Value);
    }

    [Fact]
    public void Nobody_digs_under_a_house_that_was_built_on_his_bed()
    {
        Build(EObjectType.HumanMainHut, 20, 12);
        var beds = game.Get<IGardenBedSettlementService>();
        Assert.True(beds.TryCreateGardenBed(Home, new(10, 20)));
        // This hut has no owner from the village and covers four tiles of the bed, from (11, 21)
        // to (12, 22).
        var neighbours = game.Get<IBuildingPlacementService>().TryCreateBuilding(EObjectType.HumanHut, new(11, 21), isCompleted: true, 0)!;
        game.Run(3);
        // The limit of 40 keeps the test from hanging if the same tile is offered again and again.
        for (int i = 0; i < 40 && beds.TryGetPosition(Home, out var tile); i++)
            if (beds.IsValidTile(Home, tile)) Turn(tile, ETileType.GardenBed);
        game.Run(30);
        Assert.Contains(neighbours, Buildings);
        // Of the 15 tiles 4 lie under the hut. The remaining 11 are enough for the bed to count as
        // completed.
        Assert.Equal((true, 11), (Home.gardenBed.Value[0].IsCompleted, beds.GetCount(Home)));
    }

    [Fact]
    public void Roads_lead_from_each_door_to_the_main_hut_around_what_stands_there()
    {
        GameEntity hut = Build(EObjectType.HumanMainHut, 20, 20), barn = Build(EObjectType.HumanWarehouse, 20, 10),
            house = Build(EObjectType.HumanHut, 30, 10), islet = Build(EObjectType.HumanHut, 5, 30);
        // A ring of ocean around the hut at (5, 30) turns its ground into an islet to which no way
        // leads.
        for (int x = 3; x < 10; x++)
            for (int y = 27; y < 35; y++)
                if (x is 3 or 9 || y is 27 or 34) Turn(new(x, y), ETileType.Ocean);
        var roads = game.Get<ISettlementWalkwayService>();
        // The order matters: the road of the barn comes first, so that the road of the house can
        // end on it.
        foreach (var building in (GameEntity[])[barn, house, islet]) roads.PlanWalkway(Home, building, hut);

        var ways = Home.walkways.Value.Select(way => way.PlannedWalkwayCells).ToArray();
        // Doors are on the side of the lower y. The road from the barn at (20, 10) begins at (20,
        // 9) and so has to lead around the barn itself.
        Assert.Equal((new(20, 9), new(20, 19)), (ways[0][0], ways[0][^1]));
        Assert.Equal(new(31, 9), ways[1][0]);
        Assert.Contains(ways[1][^1], ways[0]);
        // The islet gets an entry without cells, not a road through the water.
        Assert.Empty(ways[2]);
        foreach (var way in ways)
            for (int i = 0; i < way.Length; i++)
            {
                var tile = game.Get<IMapEntityHolder>().GetEntity(way[i]);
                Assert.False(tile.hasPlacedOnTile && World.GetEntityWithUid(tile.placedOnTile) is { isBuilding: true });
                // A squared distance of 1 allows only steps to one of the four sides, as a
                // diagonal step would give 2.
                if (i > 0) Assert.Equal(1, (way[i] - way[i - 1]).sqrMagnitude);
            }
        // Planned cells are kept free of garden beds before anything is paved.
        Assert.False(game.Get<IGardenBedSettlementService>().IsValidTile(Home, ways[0][5]));
    }

    [Fact]
    public void A_road_joins_other_sides_of_houses_whose_front_is_shut_off()
    {
        GameEntity hut = Build(EObjectType.HumanMainHut, 20, 20), house = Build(EObjectType.HumanHut, 20, 30);
        // The front of the hut is free, but an islet. That of the house is rock
        for (int x = 15; x < 26; x++)
        {
            // Ocean on (19, 19), (21, 19) and (20, 18) leaves the tile before the hut, (20, 19),
            // free but out of reach.
            Turn(new(x, 18), ETileType.Ocean);
            if (x != 20) Turn(new(x, 19), ETileType.Ocean);
            Turn(new(x, 29), ETileType.Rock);
        }
        game.Get<ISettlementWalkwayService>().PlanWalkway(Home, house, hut);
        var way = Assert.Single(Home.walkways.Value).PlannedWalkwayCells;
        Assert.NotEmpty(way);
        var areas = game.Get<IBuildingParametersDatabase>();
        foreach (var (building, end) in (ReadOnlySpan<(GameEntity, Vector2Short)>)[(house, way[0]), (hut, way[^1])])
        {
            var area = RectPoints.Moved(areas.GetPlacementArea(building.objectType.Value), building.mapPosition.Value);
            // Clamp gives the tile of the building nearest to the end of the road. A distance of 1
            // means that the road touches a side: 0 would be inside, 2 only at a corner.
            Assert.Equal(1, (end - RectPoints.Clamp(area, end)).sqrMagnitude);
        }
    }

    [Fact]
    public void A_house_without_a_way_gets_its_road_when_there_is_one()
    {
        Build(EObjectType.HumanMainHut, 20, 20);
        GameEntity near = Build(EObjectType.HumanHut, 20, 10), far = Build(EObjectType.HumanHut, 5, 30);
        // Ocean over the whole height of the map parts the hut at x = 5 from the main hut at x =
        // 20.
        for (int y = 0; y < 40; y++) Turn(new(12, y), ETileType.Ocean);
        Assert.Equal([true, false], PlanRoads(near, far).Select(way => way.Length > 0));
        Turn(new(12, 25), ETileType.Sand);
        // Arrays are compared by their content here, so this says that no road is left empty. The
        // sand at (12, 25) is the only crossing for the far one.
        Assert.DoesNotContain([], PlanRoads(near, far));
    }

    [Fact]
    public void A_road_that_is_cut_is_planned_again_around_the_place()
    {
        Build(EObjectType.HumanMainHut, 20, 20);
        GameEntity north = Build(EObjectType.HumanHut, 20, 30), south = Build(EObjectType.HumanHut, 20, 8);
        var before = PlanRoads(north, south);
        // The middle of the southern road is cut, away from both its ends. The next check makes
        // sure that the northern road does not use that tile.
        var cut = before[1][before[1].Length / 2];
        Assert.DoesNotContain(cut, before[0]);
        Turn(cut, ETileType.Acid);
        var after = PlanRoads(north, south);
        Assert.Equal(before[0], after[0]);
        Assert.Equal(before[1][0], after[1][0]);
        Assert.Contains(after[1][^1], before[1]);
        Assert.DoesNotContain(cut, after[1]);
        // To get around one tile on a straight stretch takes three new cells beside it. More would
        // mean that the road was planned from scratch elsewhere.
        Assert.Equal(3, after[1].Except(before[1]).Count());
    }

    // Lets the village plan and pave its roads, after a minute in which it has done nothing
    Vector2Short[][] PlanRoads(params GameEntity[] houses)
    {
        var roads = game.Get<ISettlementWalkwayService>();
        Home.ReplacePopulation(10);
        game.Run(61 * 30);
        // One round need not plan every road, so there are more rounds than houses: five for two
        // of them. The plans themselves are dropped, since the roads are read from the settlement.
        for (int i = 0; i <= 2 * houses.Length; i++)
        {
            game.Get<WalkwaySettlementBotProcessor>().EvaluatePlans(game.Get<ISettlementBotContextsHolder>().Contexts[0], []);
            // Paves each road cell by cell until GetNextCell is negative. Marking the cell as
            // completed is what moves the loop on to the next one.
            foreach (var way in Home.walkways.Value)
                for (int cell; (cell = roads.GetNextCell(way)) >= 0; way.SetCompleted(cell, true))
                    Turn(way.PlannedWalkwayCells[cell], ETileType.Road);
        }
        // Roads come back in the order of the houses given, whatever their order in the
        // settlement.
        return [.. houses.Select(house => Home.walkways.Value.Find(way => way.StartPointUid == house.uid.Value)!.PlannedWalkwayCells)];
    }

    [Fact]
    public void A_road_that_is_torn_up_is_to_be_paved_again()
    {
        Vector2Short corner = new(10, 10);
        // Both roads share the corner, as cell 0 of the first and cell 1 of the second.
        Walkway first = new([corner, new(11, 10)], (Uid)1, (Uid)2), second = new([new(10, 9), corner], (Uid)1, (Uid)3);
        Home.ReplaceWalkways([first, second]);
        Turn(corner, ETileType.Road);
        var roads = game.Get<ISettlementWalkwayService>();
        // The corner was paved before this call, which has to read from the ground which cells are
        // done, in both roads.
        roads.ConfigureWalkwayComponent(Home.walkways);
        Assert.Equal((true, false, true), (first.IsCompleted(0), first.IsCompleted(1), second.IsCompleted(1)));
        Assert.False(game.Get<IGardenBedSettlementService>().IsValidTile(Home, new(11, 10)));

        Turn(corner, ETileType.GroundPlain);
        // Tearing up the shared tile opens its cell in both roads, not just in one.
        Assert.Equal((false, true), (first.IsCompleted(0), second.IsCompleted(1)));

        // Water is not paved, but a road that was flooded has to be paved again when the water is gone
        roads.CompleteWalkwayCell(Home, corner);
        Turn(corner, ETileType.Road);
        Turn(corner, ETileType.ShallowWater);
        // The corner is under water and is passed over, so the next cell is 1. Once it is sand, it
        // is first in line again.
        Assert.Equal(1, roads.GetNextCell(first));
        Turn(corner, ETileType.Sand);
        Assert.Equal(0, roads.GetNextCell(first));
    }

    [Fact]
    public void Boats_come_out_on_open_water_or_not_at_all()
    {
        game.Get<IAvailableUnitManager>().AddAvailableUnit(EObjectType.FishingBoat, 0);
        var yard = Build(EObjectType.Shipyard, 20, 20);
        // Counts the plans for new units. The room is set on each call, so it is not what keeps a
        // boat from being planned.
        int planned()
        {
            List<IPlannedAction> plans = [];
            Home.ReplaceMaxPopulation(10);
            game.Get<UnitProduceSettlementBotProcessor>().EvaluatePlans(game.Get<ISettlementBotContextsHolder>().Contexts[0], plans);
            return plans.Count;
        }
        // Turns tiles to water from (20, 19) to the right and towards lower y, then builds the
        // shipyard anew beside them. A flood of 1 by 3 covers (20, 19), (20, 18) and (20, 17).
        void flood(int width, int height)
        {
            for (int i = 0; i < width * height; i++) Turn(new(20 + i % width, 19 - i / width), ETileType.ShallowWater);
            yard.isDestroyed = true;
            game.Run(3);
            yard = Build(EObjectType.Shipyard, 20, 20);
        }
        Assert.Equal(0, planned());
        flood(1, 3);
        // Three tiles of water are not enough for a boat, while the 80 of the next flood are.
        Assert.Equal(0, planned());
        flood(10, 8);
        Assert.Equal(1, planned());
        // Piers must never close off the harbour
        Turn(new(20, 17), ETileType.Sand);
        while (game.Get<IShipyardService>().GetNextPier(yard.uid.Value) is { } next) Build(EObjectType.WoodenPier, next.x, next.y);
        // Even with sand in the bay and every pier built that the service asks for, a boat still
        // finds its way out.
        Assert.Equal(1, planned());
        game.Get<ISettlementSpawnService>().Spawn(Home, yard, EObjectType.FishingBoat, 0);
        // Gives the boat time to come to harm if it was put down on land.
        game.Run(30);
        var boat = World.GetEntities().Single(e => e is { isUnit: true, objectType.Value: EObjectType.FishingBoat });
        Assert.False(boat.isDead);
        // In older saves boats can be hungry, and the game removes that effect
        game.Get<IEffectService>().AddEffect(boat.uid.Value, EEffectType.Hunger);
        game.Run(2);
        Assert.False(game.Get<IEffectService>().HasEffect(boat.uid.Value, EEffectType.Hunger));
    }

    [Fact]
    public void Two_shipyards_on_one_bay_have_a_pier_each()
    {
        for (int i = 0; i < 100; i++) Turn(new(20 + i % 10, 20 + i / 10), ETileType.ShallowWater);
        var yards = game.Get<IShipyardService>();
        Uid east = Build(EObjectType.Shipyard, 18, 18).uid.Value, north = Build(EObjectType.Shipyard, 23, 16).uid.Value;
        // The bay covers (20, 20) to (29, 29), and each yard begins its pier on the shore that it
        // faces.
        Assert.Equal((new(20, 20), new(23, 20)), (yards.GetNextPier(east), yards.GetNextPier(north)));
        Build(EObjectType.WoodenPier, 23, 20);
        // The plank at (23, 20) moves on only the pier of its own yard. The other still waits for
        // its first one.
        Assert.Equal((new(20, 20), new(23, 21)), (yards.GetNextPier(east), yards.GetNextPier(north)));
    }

    /// <summary>
    /// At least 50 tiles must stay open. With 50 a plank would leave 49, so none is laid; with 51
    /// one is laid and the next is refused.
    /// </summary>
    [Theory]
    [InlineData(50, 0)]
    [InlineData(51, 1)]
    public void A_pier_leaves_as_much_water_as_boats_need(int tiles, int planks)
    {
        for (int i = 0; i < tiles; i++) Turn(new(20 + i % 5, 20 + i / 5), ETileType.ShallowWater);
        var yards = game.Get<IShipyardService>();
        var yard = Build(EObjectType.Shipyard, 18, 18).uid.Value;
        while (yards.GetNextPier(yard) is { } next) Build(EObjectType.WoodenPier, next.x, next.y);
        Assert.Equal(planks, Buildings.Count(building => building.objectType.Value == EObjectType.WoodenPier));
        Assert.NotNull(yards.GetHarbour(yard));
    }

    // A bay to the east of its shipyard, and in it a pier of three planks
    GameEntity[] BuildPier()
    {
        for (int i = 0; i < 100; i++) Turn(new(20 + i % 10, 20 + i / 10), ETileType.ShallowWater);
        Build(EObjectType.Shipyard, 18, 18);
        // The index counts from the shore: plank 0 lies at x = 20 and plank 2 at x = 22, all at y
        // = 20.
        return [.. Enumerable.Range(20, 3).Select(x => Build(EObjectType.WoodenPier, x, 20))];
    }

    [Theory]
    [InlineData(0), InlineData(1), InlineData(0, 1), InlineData(0, 1, 2)]
    public void Missing_planks_of_a_pier_are_replaced_from_the_shore_on(params int[] missing)
    {
        void join(GameEntity settler) => settler.ReplaceSettlement(Home.uid.Value);
        // Seven join the first settler, which makes eight.
        for (int i = 1; i < 8; i++) game.Get<IUnitService>().Spawn(EObjectType.Human, new(10, 10), 0, join);
        Build(EObjectType.HumanMainHut, 20, 12);
        var pier = BuildPier();
        foreach (int index in missing) pier[index].isDestroyed = true;
        game.Run(3);
        // One of the cases also goes through a save. The planks in the array belong to the old
        // game from then on and are not used again.
        if (missing.Length == 2) Restart();
        game.Get<IAvailableBuildingManager>().AddAvailableBuilding(EObjectType.WoodenPier, 0);
        var find = game.Get<IEnumerable<IBuildingFindPlaceStrategy>>().Single(strategy => strategy.Type == EObjectType.WoodenPier);
        // Asks the village's own planning whether it wants a plank, while the strategy below only
        // tells where one would go.
        bool isWanted()
        {
            List<IPlannedAction> plans = [];
            var context = game.Get<ISettlementBotContextsHolder>().Contexts[0];
            // A village plans only the building that it wants most. So all others count as without a place
            foreach (var other in Enum.GetValues<EObjectType>())
                if (other != EObjectType.WoodenPier) context.WithoutPlace[other] = (float.MaxValue, int.MaxValue);
            game.Get<BuildingProduceSettlementBotProcessor>().EvaluatePlans(context, plans);
            return plans.Count > 0;
        }
        foreach (int index in missing)
        {
            // Eight settlers need one plank, but no pier may lie in the water without a way to it
            Assert.Equal(index == 0 || missing.Length < 3, isWanted());
            Vector2Short place = new(20 + index, 20);
            Assert.Equal(place, find.TryFind(Home));
            Build(EObjectType.WoodenPier, place.x, place.y);
        }
        Assert.False(isWanted());
        Assert.Null(find.TryFind(Home));
    }

    [Theory]
    [InlineData(0), InlineData(0, 1), InlineData(2)]
    public void A_new_shipyard_stands_where_the_pier_of_the_old_one_lies(params int[] missing)
    {
        Build(EObjectType.HumanMainHut, 20, 12);
        var pier = BuildPier();
        foreach (int index in missing) pier[index].isDestroyed = true;
        Buildings.Single(building => building.objectType.Value == EObjectType.Shipyard).isDestroyed = true;
        game.Run(3);
        var find = game.Get<IEnumerable<IBuildingFindPlaceStrategy>>().Single(strategy => strategy.Type == EObjectType.Shipyard);
        // The old yard is gone, but what is left of its pier must decide where the new one stands.
        var place = find.TryFind(Home)!.Value;
        var yard = Build(EObjectType.Shipyard, place.x, place.y).uid.Value;
        // Three planks at most are laid. With 0 and 1 missing, two are added to the old one and
        // the count is 3. From a yard in a wrong place the old plank would be left over and the
        // count would rise to 4.
        for (int planks = 0; planks < 3 && game.Get<IShipyardService>().GetNextPier(yard) is { } next; planks++)
            Build(EObjectType.WoodenPier, next.x, next.y);
        // The shipyard has all planks, and none is left over
        Assert.Equal((3, null), (Buildings.Count(building => building.objectType.Value == EObjectType.WoodenPier),
            game.Get<IShipyardService>().GetNextPier(yard)));
    }

    [Fact]
    public void A_pier_lifts_a_swimmer_out_of_the_water_and_drops_him_when_it_breaks()
    {
        var settler = World.GetEntities().Single(unit => unit.isUnit);
        settler.brain.Value.SetStop(true);
        // He stands there before the bay is flooded, so the water comes to him first and the plank
        // at x = 21 after it.
        settler.ReplacePosition(new(21, 20));
        var pier = BuildPier();
        Assert.False(settler.isSwimming);
        // Plank 1 is the one under his feet, at (21, 20).
        pier[1].isDestroyed = true;
        game.Run(3);
        Assert.True(settler.isSwimming);
        Build(EObjectType.WoodenPier, 21, 20);
        Assert.False(settler.isSwimming);
    }

    [Fact]
    public void A_village_on_a_beach_digs_its_first_bed_on_the_nearest_soil_to_which_a_way_leads()
    {
        void fill(int x, int y, int width, int height, ETileType type)
        {
            foreach (var tile in new RectPoints(x, y, width, height)) game.Get<IMapService>().UpdateTileType(tile, type);
        }
        // The order of the fills matters, as later ones cover earlier ones: sand, then sea from x
        // = 28, then soil in the sea and a strip of soil in the west.
        fill(0, 0, 40, 40, ETileType.Sand);
        fill(28, 0, 12, 40, ETileType.Ocean);
        fill(32, 10, 8, 20, ETileType.GroundPlain);
        fill(0, 10, 4, 12, ETileType.GroundPlain);
        Build(EObjectType.HumanMainHut, 20, 16);
        // Asking for a tile to dig is what lays out the first bed. The answer itself is not
        // needed.
        game.Get<IGardenBedSettlementService>().TryGetPosition(Home, out _);
        // The soil in the sea is nearer to the hut but cut off. In the strip from x = 0 to 3, a
        // bed 3 tiles wide lies closest to the hut when it begins at 1.
        Assert.Equal(1, Assert.Single(Home.gardenBed.Value).Zone.x);
    }
}
