/*
 * Runs whole games on small maps and checks how settlements are founded, grow, work, fight and
 * end. A test first calls Start, which sets up the mocks, creates the game and by default idles
 * the villages and empties the map; Use and the game's services then place people, buildings and
 * terrain. Orders go through services or a village's bot context, and Run or StepUntil moves the
 * game on until the entities show the result. StepUntil gives false when its limit passes first,
 * so Assert.False around it means that something must not happen during the whole span.
 */
namespace Tilewake.Tests.Settlements;

/// <summary>Villages on a plain, in the whole game.</summary>
public sealed class SettlementTests : IDisposable
{
    GameFixture? fixture;

    /// <summary>
    /// Null until Start has run, so a test must call Start before it touches Game, World,
    /// Settlements or Buildings.
    /// </summary>
    GameFixture Game => fixture!;
    GameContext World => Game.Get<GameContext>();
    /// <summary>
    /// Fetched anew at each use, so an index may mean another village once one has gone. Tests that
    /// need the same village later keep the entity or its uid.
    /// </summary>
    SettlementEntity[] Settlements => Game.Get<SettlementContext>().GetEntities();
    /// <summary>
    /// Unfinished buildings count too; only those that are destroyed or already marked to go are
    /// left out. A test that needs a finished one must ask for IsProgressComplete itself.
    /// </summary>
    IEnumerable<GameEntity> Buildings =>
        World.GetEntities().Where(e => e is { isBuilding: true, isDestroyed: false, hasDestroyAfterTime: false });

    void Start(ETileType ground = ETileType.GroundPlain, int size = 48, bool isIdle = true, bool isBare = true)
    {
        // The map size, the ground and the idle villages are set before the fixture exists,
        // because the game is created and entered on the next line with whatever the mocks hold by
        // then.
        Mock.MapWithSize(size, ground);
        if (isIdle) Mock.IdleVillages();
        fixture = new GameFixture().Enter();
        if (!isBare) return;
        // This marks every entity in the world, not just plants, so it must come before a test
        // places anybody. The step after it lets the game deal with the marks.
        foreach (var plant in World.GetEntities()) plant.isDestroyed = true;
        Game.Run(1);
    }

    void Use(EToolType tool, float x, float y)
    {
        // Single throws if no strategy, or more than one, has this type, so a missing tool fails
        // here and not in a later assertion. The two steps give the game time to react before the
        // caller looks.
        Game.Get<IEnumerable<IUseToolStrategy>>().Single(t => t.Type == tool).Use(new Vector2(x, y));
        Game.Run(2);
    }

    public void Dispose()
    {
        // The fixture is null if Start failed early or was not called. The substitutes are cleared
        // in either case, so that one test's map and rules don't reach the next.
        fixture?.Dispose();
        ResourceSubstitute.Clear();
    }

    /// <summary>
    /// The second settler stands about 11.2 tiles from the first and joins him; the third is about
    /// 46 tiles from the second and founds his own village. That gives the populations 2 and 1.
    /// </summary>
    [Fact]
    public void The_first_human_founds_a_settlement_and_who_comes_near_joins_it()
    {
        Start(size: 64);
        Use(EToolType.Human, 10, 10);
        Use(EToolType.Human, 20, 15);
        Use(EToolType.Human, 50, 50);
        Assert.Equal([2, 1], Settlements.Select(s => s.population.Value));
        Assert.NotEqual(Settlements[0].materialIndex.Value, Settlements[1].materialIndex.Value);
        Assert.All(World.GetEntities().Where(e => e.isUnit), unit =>
            Assert.Same(Game.Get<ISettlementMaterialService>().GetMaterial(unit), unit.material.Value));

        // The leader's death must count once as a death and once as a loss of population, and the
        // leader's uid must then lead to a living member: the other settler.
        var leader = World.GetEntityWithUid(Settlements[0].leader.Uid)!;
        leader.isDestroyed = true;
        Game.Run(2);
        Assert.Equal((1, 1), (Settlements[0].population.Value, Settlements[0].deaths.Value));
        Assert.NotNull(World.GetEntityWithUid(Settlements[0].leader.Uid));

        // With the successor gone too, the first village has neither people nor buildings, so only
        // the one at (50, 50) may remain.
        World.GetEntityWithUid(Settlements[0].leader.Uid)!.isDestroyed = true;
        Game.Run(10);
        Assert.Single(Settlements);
    }

    [Fact]
    public void People_on_another_island_found_a_settlement_of_their_own()
    {
        Start();
        // The ocean column fills all 48 rows and leaves no way round. The settlers at x 18 and 30
        // are 12 tiles apart, hardly more than the 11.2 that still join on open land, so it is the
        // water that keeps them apart.
        for (int y = 0; y < 48; y++) Game.Get<IMapService>().UpdateTileType(new Vector2Short(24, y), ETileType.Ocean);
        Use(EToolType.Human, 18, 20);
        Use(EToolType.Human, 30, 20);
        Use(EToolType.Human, 31, 20);
        Assert.Equal([1, 2], Settlements.Select(s => s.population.Value));
    }

    [Fact]
    public void Three_settlers_put_up_their_main_hut_and_have_children()
    {
        // Here the villages are not idle and the map keeps its plants, since the settlers must
        // find work and goods by themselves.
        Start(ETileType.Plain, isIdle: false, isBare: false);
        Game.Get<IAvailableBuildingManager>().AddAvailableBuilding(EObjectType.HumanHut, 0);
        for (int i = 0; i < 3; i++) Use(EToolType.Human, 24 + i, 24);
        var home = Settlements[0];
        Assert.True(Game.Game.StepUntil(() => Buildings.Any(b => b.objectType.Value == EObjectType.HumanMainHut && b.IsProgressComplete()),
            200), "They build no main hut");
        // Buildings includes unfinished ones, so the wait may end while the second building is
        // still going up. The room for people is therefore checked against two values further
        // down.
        Assert.True(Game.Game.StepUntil(() => home.born.Value > 0 && Buildings.Count() > 1, 200), "The village does not grow");
        // The stored population is compared with a fresh count of the units that have a
        // settlement. This works because all three settlers stand side by side and belong to one
        // village.
        Assert.Equal(World.GetEntities().Count(e => e is { isUnit: true, hasSettlement: true }), home.population.Value);
        Assert.True(home.maxPopulation.Value is 4 or 7, $"There is room for {home.maxPopulation.Value}");
    }

    [Fact]
    public void No_hut_waits_for_settlers_who_wait_for_a_hut()
    {
        Start(ETileType.Plain, isIdle: false, isBare: false);
        Game.Get<IAvailableBuildingManager>().AddAvailableBuilding(EObjectType.HumanHut, 0);
        for (int i = 0; i < 3; i++) Use(EToolType.Human, 24 + i, 24);
        Assert.True(Game.Game.StepUntil(() => Settlements[0].population.Value > 13, 600), $"It stays at {Settlements[0].population.Value}");
        // A road is ready when it has planned cells and GetNextCell finds none left, which it
        // tells by a negative number. The check of the length keeps a walkway without cells from
        // passing as a paved one.
        bool hasRoad() => Settlements[0].walkways.Value.Exists(way =>
            way.PlannedWalkwayCells.Length > 0 && Game.Get<ISettlementWalkwayService>().GetNextCell(way) < 0);
        Assert.True(Game.Game.StepUntil(hasRoad, 120), "Nobody paves a road");
    }

    [Fact]
    public void A_trained_warrior_keeps_name_age_leadership_and_blessing()
    {
        Start();
        Use(EToolType.Human, 20, 20);
        Use(EToolType.Human, 21, 20);
        var (home, hut) =
            (Settlements[0], Game.Get<IBuildingPlacementService>().TryCreateBuilding(EObjectType.HumanHut, new(25, 20), true, 0)!);
        var pupil = World.GetEntityWithUid(home.leader.Uid)!;
        var name = pupil.name.Value;
        var age = pupil.age.Value;
        var effects = Game.Get<IEffectService>();
        effects.AddEffect(pupil.uid.Value, EEffectType.Blessing);
        Game.Run(2);
        Game.Get<ISettlementSpawnService>().Train(home, hut, pupil, EObjectType.HumanWarrior, 0);
        // Saved straight after Train, before the game takes another step: the file must hold two
        // units, so the pupil is neither lost nor written twice, once as settler and once as
        // warrior.
        Assert.Equal(2, GameStateByteConverter.FromBytes(Persistence.WorldFileTests.Save(Game)).Units.Count);
        Game.Run(3);
        // Looked up again by the leader's uid instead of through pupil, so the test also shows
        // that the leadership leads to the warrior, whether or not training puts a new entity in
        // the pupil's place.
        var warrior = World.GetEntityWithUid(home.leader.Uid)!;
        Assert.Equal((EObjectType.HumanWarrior, name, age), (warrior.objectType.Value, warrior.name.Value, warrior.age.Value));
        // Training is neither a birth nor a death: both people are still there, and the two
        // counters stay at 0.
        Assert.Equal((2, 0, 0), (home.population.Value, home.born.Value, home.deaths.Value));
        Assert.True(effects.HasEffect(warrior.uid.Value, EEffectType.Blessing));
    }

    [Fact]
    public void Without_a_store_people_eat_where_they_are()
    {
        // Applied before Start for the same reason as the other mocks: the game is created there.
        Mock.Barren.Apply();
        Start(ETileType.Sand, isIdle: false);
        Use(EToolType.Human, 24, 24);
        var settler = World.GetEntityWithUid(Settlements[0].leader.Uid)!;
        // The value rises as a unit eats: 10 is hungry, and only a meal brings it above 60. The
        // wheat belongs to the settlement, while the test gives it no building to fetch the wheat
        // from.
        settler.ReplaceHunger(10);
        Game.Get<IItemService>().AddItems(Settlements[0].uid.Value, new ItemVo(EItemType.Wheat, 200));
        Assert.True(Game.Game.StepUntil(() => settler.hunger.Value > 60, 60), "He starves beside 200 wheat");
    }

    [Fact]
    public void Hungry_people_go_round_a_river_to_their_store()
    {
        Start(size: 64);
        // The river fills rows 0 to 61 and leaves rows 62 and 63 open. The store is 6 tiles away
        // as the crow flies, but the way round goes from row 30 up to row 62 and back, over 60
        // tiles.
        for (int y = 0; y < 62; y++) Game.Get<IMapService>().UpdateTileType(new Vector2Short(32, y), ETileType.Ocean);
        Use(EToolType.Human, 34, 30);
        var home = Settlements[0].uid.Value;
        var settler = World.GetEntityWithUid(Settlements[0].leader.Uid)!;
        Game.Get<IBuildingPlacementService>().TryCreateBuilding(EObjectType.HumanMainHut, new(28, 30), isCompleted: true, 0)!
            .ReplaceSettlement(home);
        var context = Game.Get<ISettlementBotContextsHolder>().Contexts[0];
        context.FoodReserve.UpdateRequired(context.AvailableItems, context.RequiredItems, new ItemVo(EItemType.Wheat, 200));
        Game.Get<IItemService>().AddItems(home, new ItemVo(EItemType.Wheat, 200));
        settler.ReplaceHunger(50);
        // The condition has a side effect: the villages are idle, so each check orders the meal
        // again until the hunger value passes 60. An order that comes to nothing is thus followed
        // by a new one.
        bool hasEaten()
        {
            Game.Get<IWorkManager>().CreateWork(context, new UnitEatPlannedAction(settler.uid.Value, 60) { Weight = 0 });
            return settler.hunger.Value > 60;
        }
        Assert.True(Game.Game.StepUntil(hasEaten, 120), $"He starves at {settler.position.Value}");
    }

    [Fact]
    public void People_who_are_cut_off_from_their_village_do_not_wait_on_the_shore()
    {
        Start(size: 64);
        Use(EToolType.Human, 40, 30);
        var settler = World.GetEntityWithUid(Settlements[0].leader.Uid)!;
        Game.Get<IBuildingPlacementService>().TryCreateBuilding(EObjectType.HumanMainHut, new(12, 30), isCompleted: true, 0)!
            .ReplaceSettlement(Settlements[0].uid.Value);
        // The sea comes last, when the settler at x 40 already belongs to the village whose main
        // hut is at x 12. It fills all 64 rows, and x 25 is the first column of land on his side.
        for (int y = 0; y < 64; y++) Game.Get<IMapService>().UpdateTileType(new Vector2Short(24, y), ETileType.Ocean);
        Assert.False(Game.Game.StepUntil(() => settler.mapPosition.Value.x == 25, 30), "He stands on the shore");
    }

    [Fact]
    public void A_boat_comes_back_to_a_village_with_hardly_any_water()
    {
        Start(ETileType.Ocean, size: 64);
        // The index runs row by row: i % 24 is the column and i / 24 the row, so i = 25 is tile
        // (1, 1). Columns 0 to 23 become land and the rest stays ocean.
        for (int i = 0; i < 64 * 24; i++)
            Game.Get<IMapService>().UpdateTileType(new Vector2Short(i % 24, i / 24), ETileType.GroundPlain);
        Use(EToolType.Human, 8, 30);
        Game.Get<IBuildingPlacementService>().TryCreateBuilding(EObjectType.HumanMainHut, new(12, 30), isCompleted: true, 0)!
            .ReplaceSettlement(Settlements[0].uid.Value);
        // The hut's zone must be in the settlement's grid before the canal is dug, because the
        // loop below starts at that zone's edge.
        Game.Run(2);
        // A canal leads to the village, and only one tile of it lies on the village's ground
        for (int x = Settlements[0].grid.Value[0].SettlementArea.xMax; x < 24; x++)
            Game.Get<IMapService>().UpdateTileType(new Vector2Short(x, 30), ETileType.Ocean);
        GameEntity? boat = null;
        Game.Get<IUnitService>().Spawn(EObjectType.FishingBoat, new(60, 30), 0, unit =>
        {
            unit.ReplaceSettlement(Settlements[0].uid.Value);
            boat = unit;
        });
        // False as long as there is no boat or it has no map position. From x 60 it must come more
        // than 30 tiles west, close to the land, which ends at x 23.
        bool isBack() => boat is { hasMapPosition: true, mapPosition.Value.x: < 30 };
        Assert.True(Game.Game.StepUntil(isBack, 90), $"It is at {boat!.position.Value}");
    }

    bool IsRaid() => World.GetEntities().Any(e => e is { hasAction: true, action.Value: EActionType.AttackEnemySettlement });

    /// <summary>
    /// Puts two villages in opposite corners under a peace of 20 and a pause of 2. The first gets
    /// four warriors at (5, 6) to (8, 6), the second only a settler and a hut, so the first is the
    /// one with the means to raid.
    /// </summary>
    void SetOneVillageAgainstAnother()
    {
        Mock.Wars(peace: 20, pause: 2);
        Start(size: 64);
        Use(EToolType.Human, 5, 5);
        Use(EToolType.Human, 58, 58);
        var hut = Game.Get<IBuildingPlacementService>().TryCreateBuilding(EObjectType.HumanHut, new(58, 56), isCompleted: true, 0)!;
        hut.ReplaceSettlement(Settlements[1].uid.Value);
        for (int i = 0; i < 4; i++)
            Game.Get<IUnitService>().Spawn(EObjectType.HumanWarrior, new(5 + i, 6), 0,
                unit => unit.ReplaceSettlement(Settlements[0].uid.Value));
    }

    /// <summary>
    /// The limits lie on both sides of the peace of 20. After the founding no raid may start within
    /// 16, but one must within the next 60. After the raid the ban must hold for 14 and be over
    /// after at most 14 + 16 = 30.
    /// </summary>
    [Fact]
    public void After_its_founding_and_after_a_raid_a_village_has_peace()
    {
        SetOneVillageAgainstAnother();
        Assert.False(Game.Game.StepUntil(IsRaid, 16), "There is no peace after the founding");
        Assert.True(Game.Game.StepUntil(IsRaid, 60), "There is peace for ever");
        bool mayRaid() => Game.Get<IRaidOrders>().MayRaid(Settlements[0].uid.Value, Settlements[1].uid.Value);
        Assert.False(mayRaid(), "Others may join in");
        // Killing all raiders ends the raid at once, so that the second peace can be measured from
        // a known moment.
        foreach (var raider in World.GetEntities().Where(unit => unit.IsRaider())) Game.Get<IHealthService>().Set(raider.uid.Value, 0);
        Assert.False(Game.Game.StepUntil(mayRaid, 14), "There is no peace after the raid");
        Assert.True(Game.Game.StepUntil(mayRaid, 16), "There is peace for ever");
    }

    [Fact]
    public void An_empty_village_is_pulled_down()
    {
        SetOneVillageAgainstAnother();
        // A fishing boat outlives the people of its village
        Game.Get<IMapService>().UpdateTileType(Game.Get<IMapEntityHolder>().GetEntity(62, 62), ETileType.Ocean);
        Game.Get<IUnitService>().Spawn(EObjectType.FishingBoat, new(62, 62), 0, boat => boat.ReplaceSettlement(Settlements[1].uid.Value));
        // The leader is the only human of the second village. After him its hut and its boat are
        // left, and neither may keep the settlement in being.
        Game.Get<IHealthService>().Set(Settlements[1].leader.Uid, 0);
        Assert.True(Game.Game.StepUntil(() => Settlements.Length == 1, 240), "The hut stands for ever");
    }

    [Fact]
    public void Work_that_a_raid_takes_from_a_warrior_is_over()
    {
        SetOneVillageAgainstAnother();
        Game.Run(2);
        var context = Game.Get<ISettlementBotContextsHolder>().Contexts[0];
        var warrior = World.GetEntities().First(e => e is { hasObjectType: true, objectType.Value: EObjectType.HumanWarrior });
        Game.Get<IWorkManager>().CreateWork(context, new UnitEatPlannedAction(warrior.uid.Value, 1) { Weight = 0 });
        // CreateWork has just added the meal, so it is the last in the list. The test executes it
        // directly, and no step of the game lies between the assertions.
        var meal = context.WorkActions[^1];
        meal.Execute();
        Assert.Equal((true, false), (meal.InProgress, meal.IsComplete));
        // A new action put over the meal must make it complete at once. Otherwise the village
        // would go on counting this warrior as busy with a meal that he no longer eats.
        warrior.ReplaceWork(Game.Get<IActionLibrary>().Get(EActionType.AttackEnemySettlement));
        Assert.True(meal.IsComplete);
    }

    [Fact]
    public void Nobody_waits_for_the_work_of_a_settler_who_has_gone_mad()
    {
        Start();
        Use(EToolType.Human, 20, 20);
        var context = Game.Get<ISettlementBotContextsHolder>().Contexts[0];
        var settler = World.GetEntityWithUid(Settlements[0].leader.Uid)!;
        Game.Get<IWorkManager>().CreateWork(context, new UnitEatPlannedAction(settler.uid.Value, 1) { Weight = 0 });
        // He must have taken up the work first; only then does the madness interrupt something,
        // and the empty list shows that his village has given the work up.
        Assert.True(Game.Game.StepUntil(() => settler.hasAction, 5));
        Game.Get<IEffectService>().AddEffect(settler.uid.Value, EEffectType.Madness);
        Assert.True(Game.Game.StepUntil(() => context.WorkActions.Count == 0, 5), "His work is still his");
    }

    [Fact]
    public void A_house_that_falls_while_it_is_raised_to_a_new_level_gives_no_goods_back()
    {
        Start();
        Use(EToolType.Human, 20, 20);
        var home = Settlements[0].uid.Value;
        var hut = Game.Get<IBuildingPlacementService>().TryCreateBuilding(EObjectType.HumanHut, new(23, 20), isCompleted: true, 0)!;
        hut.ReplaceSettlement(home);
        Game.Get<IAvailableBuildingManager>().AddAvailableBuilding(EObjectType.HumanHut, 1);
        // The village gets just the price of level 1. Whatever is among the available items at the
        // end must therefore have come back from the upgrade.
        Game.Get<IItemService>().AddItems(home, Game.Get<IBuildingUpgradeDatabase>().GetItems(EObjectType.HumanHut, 1));
        var context = Game.Get<ISettlementBotContextsHolder>().Contexts[0];
        var plan = new BuildingUpgradePlannedAction(hut.uid.Value, EObjectType.HumanHut, 1) { Weight = 0 };
        Game.Get<IWorkManager>().CreateWork(context, plan);
        // The level index already tells the new level while the work may still be listed, so the
        // hut is destroyed at this point and the list must then empty by itself.
        Assert.True(Game.Game.StepUntil(() => hut.level.Index == 1, 60), "Nobody raises it");
        hut.isDestroyed = true;
        Assert.True(Game.Game.StepUntil(() => context.WorkActions.Count == 0, 10), "The work goes on");
        Assert.Empty(context.AvailableItems);
    }

    /// <summary>
    /// The huts stand at levels 2, 1 and 0 and the barrack at 0, while huts may reach level 2 and
    /// barracks level 1. No barrack has its learned level yet, so it goes first, although two huts
    /// could be raised. Once it has, the hut at level 0 comes before the one at level 1.
    /// </summary>
    [Fact]
    public void A_learned_level_is_built_once_before_all_huts_are_raised()
    {
        Start();
        Use(EToolType.Human, 20, 20);
        var home = Settlements[0];
        GameEntity build(EObjectType type, int x, int level)
        {
            var building = Game.Get<IBuildingPlacementService>().TryCreateBuilding(type, new(x, 20), isCompleted: true, level)!;
            building.ReplaceSettlement(home.uid.Value);
            Game.Get<IAvailableBuildingManager>().AddAvailableBuilding(type, 1);
            return building;
        }
        build(EObjectType.HumanHut, 9, level: 2);
        build(EObjectType.HumanHut, 16, level: 1);
        var lowest = build(EObjectType.HumanHut, 23, level: 0);
        var barrack = build(EObjectType.HumanBarrack, 30, level: 0);
        Game.Get<IAvailableBuildingManager>().AddAvailableBuilding(EObjectType.HumanHut, 2);
        Game.Get<IItemService>().AddItems(home.uid.Value, new ItemVo(EItemType.Stone, 1));
        Game.Run(3);
        // Room for one and one settler: the village is full. The value is set after the last step,
        // so that no later one can change it before the plans are read.
        home.ReplaceMaxPopulation(1);
        // Asks the processor for its plans directly, without running the game. Single also checks
        // that it offers one upgrade at a time.
        Uid next()
        {
            var plans = new List<IPlannedAction>();
            Game.Get<BuildingUpgradeSettlementBotProcessor>().EvaluatePlans(Game.Get<ISettlementBotContextsHolder>().Contexts[0], plans);
            return Assert.IsType<BuildingUpgradePlannedAction>(Assert.Single(plans)).TargetUid;
        }
        Assert.Equal(barrack.uid.Value, next());
        barrack.ReplaceLevel(1);
        Assert.Equal(lowest.uid.Value, next());
    }

    [Fact]
    public void Nobody_goes_on_with_the_road_to_a_house_that_has_fallen()
    {
        Start();
        Use(EToolType.Human, 20, 20);
        var home = Settlements[0];
        GameEntity[] houses = [.. new[] { 16, 28 }.Select(x =>
            Game.Get<IBuildingPlacementService>().TryCreateBuilding(EObjectType.HumanHut, new(x, 20), isCompleted: true, 0)!)];
        foreach (var house in houses) house.ReplaceSettlement(home.uid.Value);
        Game.Run(2);
        Game.Get<ISettlementWalkwayService>().PlanWalkway(home, houses[0], houses[1]);
        var road = home.walkways.Value[0];
        var context = Game.Get<ISettlementBotContextsHolder>().Contexts[0];
        Game.Get<IWorkManager>().CreateWork(context, new WalkwayPlannedAction(road) { Weight = 0 });
        // Paving must have begun before the house falls, or the test would only show that a road
        // nobody works on is dropped.
        Assert.True(Game.Game.StepUntil(() => road.IsCompleted(1), 60), "Nobody paves it");
        houses[1].isDestroyed = true;
        Assert.True(Game.Game.StepUntil(() => context.WorkActions.Count == 0, 20), "He paves one tile for ever");
    }

    [Fact]
    public void Nobody_goes_to_war_across_the_sea()
    {
        SetOneVillageAgainstAnother();
        // Changes columns 30 to 35 over all 64 rows, between the villages at (5, 5) and (58, 58).
        // As ocean the strip leaves no way by land, as plain it opens the whole width.
        void fill(ETileType type)
        {
            for (short y = 0; y < 64; y++)
                for (short x = 30; x < 36; x++)
                    Game.Get<IMapService>().UpdateTileType(Game.Get<IMapEntityHolder>().GetEntity(x, y), type);
        }
        fill(ETileType.DeepOcean);
        // 60 is three times the peace of 20, so peace can't be what holds the warriors back. The
        // same villages then raid as soon as there is land between them.
        Assert.False(Game.Game.StepUntil(IsRaid, 60), "They march into the sea");
        fill(ETileType.GroundPlain);
        Assert.True(Game.Game.StepUntil(IsRaid, 60), "They stay at home for ever");
        fill(ETileType.DeepOcean);
        Assert.True(Game.Game.StepUntil(() => !IsRaid(), 10), "They march on, though the way is closed");
    }

    [Fact]
    public void Without_an_order_warriors_fight_for_their_own_ground_only()
    {
        Mock.Wars(pause: 2);
        Start(size: 64);
        Use(EToolType.Human, 5, 5);
        Use(EToolType.Human, 58, 58);
        var home = Settlements[0].uid.Value;
        var others = Settlements[1].uid.Value;
        var warriors = new List<GameEntity>();
        Game.Get<IBuildingPlacementService>().TryCreateBuilding(EObjectType.HumanHut, new(5, 8), isCompleted: true, 0)!
            .ReplaceSettlement(home);
        Game.Get<IUnitService>().Spawn(EObjectType.Human, new(9, 5), 0, unit => unit.ReplaceSettlement(others));
        // The callbacks fill the list in this order: warriors[0] stands at (6, 6) near his own hut
        // and warriors[1] at (56, 56) near the other village.
        foreach (int place in (int[])[6, 56])
            Game.Get<IUnitService>().Spawn(EObjectType.HumanWarrior, new(place, place), 0, unit =>
            {
                unit.ReplaceSettlement(home);
                warriors.Add(unit);
            });
        Game.Run(2);
        // The weights depend on whom a warrior sees, so both get a fresh view, and one more step
        // to receive it, before they are asked.
        foreach (var warrior in warriors) Game.Get<IVisionService>().RequestUpdate(warrior);
        Game.Run(1);
        var protect = Game.Get<IActionLibrary>().Get(EActionType.ProtectInhabitant);
        // The first has a stranger at (9, 5) on his own ground; the second has one near him too,
        // but on foreign ground and without an order.
        Assert.Equal([true, false], warriors.Select(warrior => protect.GetWeight(warrior) > 0));
        // A last raid at the highest number puts the other village under peace, which takes away
        // even the defender's reason to fight. It is set back to 0 for the checks that follow.
        Settlements[1].ReplaceLastRaid(int.MaxValue);
        Assert.False(protect.GetWeight(warriors[0]) > 0, "He attacks those who have peace");
        Settlements[1].ReplaceLastRaid(0);
        warriors[1].ReplaceWork(Game.Get<IActionLibrary>().Get(EActionType.AttackEnemySettlement));
        Assert.True(protect.GetWeight(warriors[1]) > 0);
        // The enemy is a new uid that belongs to neither village. As a raider against that enemy,
        // the warrior has no quarrel with the people around him, though his action is still the
        // attack.
        var raid = new Raid(enemy: UidGenerator.Next());
        raid.Raiders.Add(warriors[1].uid.Value);
        Game.Get<ISettlementBotContextsHolder>().Find(home)!.Raids.Add(raid);
        Assert.False(protect.GetWeight(warriors[1]) > 0, "He fights with those whom he passes");
    }

    [Fact]
    public void Settlers_gather_what_is_needed_and_no_longer()
    {
        Start();
        for (int i = 0; i < 3; i++) Use(EToolType.Human, 24 + i, 24);
        var context = Game.Get<ISettlementBotContextsHolder>().Contexts[0];
        context.AvailableItems.Clear();
        context.AddReserve([new(EItemType.Wood, 40)]);
        // The map is bare, so in all this time nobody may be set to gather wood, however much is
        // needed.
        Game.Run(60);
        Assert.Empty(context.ItemsCollectors[EItemType.Wood]);
        // Four trees, at x 4, 6, 8 and 10, are enough for all three settlers to be counted as
        // collectors.
        for (int x = 4; x < 12; x += 2) Assert.True(Game.Get<IPlantService>().PlacePlant(EObjectType.Tree, new(x, 4), out _));
        Assert.True(Game.Game.StepUntil(() => context.ItemsCollectors[EItemType.Wood].Count == 3, 30), "They don't see the wood");
        // The context is told of 40 wood, the whole reserve, without anybody bringing it. The need
        // is met at once, and the gatherers must stop and not keep their action.
        context.ItemAdded(new(EItemType.Wood, 40));
        Assert.True(Game.Game.StepUntil(() => context.ItemsCollectors[EItemType.Wood].Count == 0, 60), "They go on");
        Assert.DoesNotContain(World.GetEntities(), e => e is { isUnit: true, hasAction: true });
    }

    [Fact]
    public void A_settler_killed_by_the_first_bite_of_a_sick_zombie_does_not_count_as_cured()
    {
        Start();
        Use(EToolType.Human, 20, 20);
        Use(EToolType.Human, 24, 20);
        var home = Settlements[0];
        // Taken before the zombie is made, so the first unit found can only be one of the two
        // settlers.
        var settler = World.GetEntities().First(e => e.isUnit);
        Use(EToolType.Zombie, 20, 21);
        var zombie = World.GetEntities().First(e => e is { isUnit: true, objectType.Value: EObjectType.Zombie });
        Game.Get<IEffectService>().AddEffect(zombie.uid.Value, EEffectType.Plague);
        // One point of health makes the first bite deadly, and the stopped brain keeps him from
        // walking away from the zombie on the next tile.
        settler.ReplaceHealth(1);
        settler.brain.Value.SetStop(true);
        Assert.True(Game.Game.StepUntil(() => home.population.Value == 1, 20), "Nobody is bitten");
        // Infection and death fall together here. Exactly 0 is asked for, so a count left at 1
        // fails as well as one taken down to -1.
        Assert.Equal(0, home.infected.Value);
    }

    [Fact]
    public void Villages_keep_their_books_whatever_falls_on_them()
    {
        Start(ETileType.Plain, size: 60, isIdle: false, isBare: false);
        foreach (var type in Enum.GetValues<EObjectType>().Where(t => t.IsBuilding()))
            Game.Get<IAvailableBuildingManager>().AddAvailableBuilding(type, 0);
        // Four settlers stand at (15, 15) to (18, 15) and four at (46, 45) to (49, 45), far enough
        // apart for two villages.
        for (int i = 0; i < 8; i++) Use(EToolType.Human, i < 4 ? 15 + i : 42 + i, i < 4 ? 15 : 45);
        Game.Run(3000);
        Assert.True(Buildings.Count() > 2, "There is nothing to fall on");

        // The fixed seed repeats the order of the tools and the choice of the marks, so that a
        // failure can be run again.
        var random = new Random(5);
        var tools = Game.Get<IEnumerable<IUseToolStrategy>>()
            .Where(tool => tool.Type is not (EToolType.SelectHuman or EToolType.SelectSettlement));
        foreach (var tool in tools.OrderBy(_ => random.Next()).ToArray())
        {
            var marks = World.GetEntities().Where(e => e is { hasSettlement: true, hasPosition: true }).ToArray();
            // The mark is an entity that belongs to some village, so the tool strikes where there
            // is something to count. If no village has anything left, it falls on (15, 15).
            tool.Use(marks.Length > 0 ? marks[random.Next(marks.Length)].position.Value : new(15, 15));
            Game.Run(20);
            tool.Stop();
            // Buildings created in this frame are counted in the next one
            while (Buildings.Any(building => !building.hasLink)) Game.Run(1);
            foreach (var village in Settlements) Assert.Equal(Count(village), Tell(village));
        }
    }

    (int, int, int, int) Count(SettlementEntity village)
    {
        var members = World.GetEntitiesWithSettlement(village.uid.Value).Where(m => !m.isDestroyed).ToArray();
        bool isIll(GameEntity unit) => Game.Get<IEffectService>().HasEffect(unit.uid.Value, EEffectType.Plague);
        return (members.Count(m => m.isUnit), members.Count(m => m.isBuilding), members.Count(m => m.isUnit && isIll(m)),
            members.Count(m => m.isBuilding && m.objectType.Value.IsBuildingNotTile()));
    }

    (int, int, int, int) Tell(SettlementEntity village) => (village.population.Value, village.buildings.Value, village.infected.Value,
        Game.Get<ISettlementBuildingGroupCache>().GetBuildings(village.uid.Value).Count());
}
