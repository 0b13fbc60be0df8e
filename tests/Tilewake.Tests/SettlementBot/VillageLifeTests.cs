/*
 * Plays villages in a running game and checks their decisions about war, building, meals, births
 * and work. A test calls Start first, since Game, World and Settlements need the fixture, and
 * calls Mock.Wars before it where war settings matter. Found, Build, Fill and Give then arrange
 * people, houses, ground and goods. Some tests step the game until something happens or a limit is
 * reached; others ask a single processor or service directly, so that no other decision
 * interferes. Dispose ends the game and clears the substitutes, which would otherwise reach the
 * next test.
 */
namespace Tilewake.Tests.SettlementBot;

/// <summary>What villages decide when there is too little of something: room, food, goods, or strength.</summary>
public sealed class VillageLifeTests : IDisposable
{
    const int Size = 64;

    GameFixture? fixture;

    GameFixture Game => fixture!;
    GameContext World => Game.Get<GameContext>();
    /// <summary>
    /// Read anew at each use, so an index can mean another village after one has ended. The tests
    /// rely on the village founded first being at 0.
    /// </summary>
    SettlementEntity[] Settlements => Game.Get<SettlementContext>().GetEntities();

    /// <summary>
    /// Substitutes are applied before the fixture is made, because the game reads them when it
    /// starts. Tests in which villages have to plan for themselves pass isIdle as false.
    /// </summary>
    void Start(ETileType ground = ETileType.GroundPlain, bool isIdle = true)
    {
        Mock.Barren.Apply();
        Mock.MapWithSize(Size, ground);
        if (isIdle) Mock.IdleVillages();
        fixture = new GameFixture().Enter();
        foreach (var plant in World.GetEntities()) plant.isDestroyed = true;
        Game.Run(1);
    }

    public void Dispose()
    {
        // The fixture is still null if a test fails before Start has made it.
        fixture?.Dispose();
        ResourceSubstitute.Clear();
    }

    /// <summary>
    /// Places people in rows of eight: with twelve at (4, 4), the ninth stands at (4, 5). Without a
    /// home the first one creates the settlement and the rest join it; with a home all of them join
    /// that one.
    /// </summary>
    Uid Found(int x, int y, int people, EObjectType type = EObjectType.Human, Uid home = default, int level = 0)
    {
        for (int i = 0; i < people; i++)
            Game.Get<IUnitService>().Spawn(type, new(x + i % 8, y + i / 8), level, unit =>
            {
                if (home == Uid.Empty) home = Game.Get<ISettlementService>().Create(unit.uid.Value).uid.Value;
                unit.ReplaceSettlement(home);
            });
        Game.Run(3);
        return home;
    }

    GameEntity Build(Uid home, EObjectType type, int x, int y)
    {
        var building = Game.Get<IBuildingPlacementService>().TryCreateBuilding(type, new(x, y), isCompleted: true, 0)!;
        building.ReplaceSettlement(home);
        Game.Run(3);
        return building;
    }

    void Fill(RectPoints area, ETileType type)
    {
        for (int i = 0; i < area.Points; i++) Game.Get<IMapService>().UpdateTileType(area[i], type);
    }

    /// <summary>
    /// 300 of each type, which is meant as plenty for the works in these tests.
    /// </summary>
    void Give(Uid home, params ReadOnlySpan<EItemType> types)
    {
        foreach (var type in types) Game.Get<IItemService>().AddItems(home, new ItemVo(type, 300));
    }

    SettlementBotContext BotOf(Uid home) => Game.Get<ISettlementBotContextsHolder>().Find(home)!;

    /// <summary>
    /// Asks only the building processor and looks through its plans. They are not turned into work,
    /// so a test can ask repeatedly under changed conditions.
    /// </summary>
    bool Wants(Uid home, EObjectType type)
    {
        List<IPlannedAction> plans = [];
        Game.Get<BuildingProduceSettlementBotProcessor>().EvaluatePlans(BotOf(home), plans);
        return plans.Exists(plan => plan is BuildingPlannedPlannedAction wish && wish.ObjectType == type);
    }

    bool IsRaid() => World.GetEntities().Any(unit => unit.IsRaider());

    /// <summary>A hut stands on the shore of a strait, and the ground of its village reaches over it.</summary>
    Uid FoundBesideStrait(int width)
    {
        var home = Found(40, 20, people: 2);
        var hut = Build(home, EObjectType.HumanHut, 32, 20);
        // The water lies directly left of the hut and runs over the full height of the map. With
        // the hut at x 32 and a width of 1 it fills column 31, and column 30 must still belong to
        // the village.
        Fill(new(hut.mapPosition.Value.x - width, 0, width, Size), ETileType.Ocean);
        var ground = Game.Get<SettlementContext>().GetEntityWithUid(home)!.grid;
        Assert.True(Game.Get<ISettlementGridService>().IsInside(ground, new(hut.mapPosition.Value.x - width - 1, 20)));
        return home;
    }

    [Fact]
    public void Nobody_marches_to_a_shore_to_which_only_the_ground_of_the_enemy_reaches()
    {
        Mock.Wars();
        Start();
        FoundBesideStrait(width: 1);
        Found(5, 20, people: 4, EObjectType.HumanWarrior);
        Assert.False(Game.Game.StepUntil(IsRaid, 60), "They pace on the shore");
        // A strip of land along row 0 crosses the strait far away from the hut. The same warriors
        // now have a way, which shows that only the water held them back.
        Fill(new(0, 0, Size, 1), ETileType.GroundPlain);
        Assert.True(Game.Game.StepUntil(IsRaid, 60), "They don't go round the water");
    }

    [Fact]
    public void Raiders_come_over_a_pier_and_leave_it_standing()
    {
        Mock.Wars();
        Start();
        var home = FoundBesideStrait(width: 1);
        // The id is kept instead of the entity, so that the last check can also tell whether the
        // pier still exists.
        var pier = Build(home, EObjectType.WoodenPier, 31, 20).uid.Value;
        var hut = World.GetEntities().Single(entity => entity is { isBuilding: true, objectType.Value: EObjectType.HumanHut });
        Found(5, 20, people: 4, EObjectType.HumanWarrior);
        int health = hut.health.Value;
        Assert.True(Game.Game.StepUntil(() => hut.health.Value < health, 180), "They don't come to the hut");
        Assert.True(World.GetEntityWithUid(pier) is { } bridge && bridge.health.Value == bridge.maxHealth.Value, "They attacked the pier");
    }

    [Fact]
    public void Who_is_put_down_across_a_strait_founds_a_village_until_there_is_a_way()
    {
        Start();
        var home = FoundBesideStrait(width: 1);
        var use = Game.Get<IEnumerable<IUseToolStrategy>>().Single(tool => tool.Type == EToolType.Human);
        use.Use(new(28, 20));
        Game.Run(2);
        // The tool is used left of the strait, on ground that belongs to the first village. As
        // there is no way to it, the newcomer founds a second one.
        Assert.Equal([2, 1], Settlements.Select(village => village.population.Value));
        // As soon as a strip of land leads over the strait, a new human joins the village beyond it
        World.GetEntityWithUid(Settlements[1].leader.Uid)!.isDestroyed = true;
        Game.Run(10);
        // The strip along row 20 also covers the water at that height, so the tool's next human
        // can walk to the village on the right.
        Fill(new(0, 20, Size, 1), ETileType.GroundPlain);
        use.Use(new(28, 20));
        Game.Run(2);
        Assert.Equal((home, 3), (Assert.Single(Settlements).uid.Value, Settlements[0].population.Value));
    }

    [Fact]
    public void Few_warriors_leave_a_large_village_alone()
    {
        Mock.Wars(pause: 20);
        Start();
        Build(Found(48, 48, people: 80), EObjectType.HumanHut, 56, 40);
        Found(5, 5, people: 3, EObjectType.HumanWarrior);
        // A wait that should run out: a single raider within the limit fails the test.
        Assert.False(Game.Game.StepUntil(IsRaid, 120), "Three warriors march against eighty people");
    }

    /// <summary>
    /// The attackers have fourteen warriors each time. Against five warriors exactly three march,
    /// against five workers one, and against the fallen nearly all of them.
    /// </summary>
    [Theory]
    [InlineData(5, EObjectType.HumanWarrior, false, 0, 3, 3)]
    [InlineData(5, EObjectType.Human, false, 0, 1, 1)]
    [InlineData(5, EObjectType.HumanWarrior, true, 0, 12, 14)]
    // As many warriors as the attackers have, but of a much lower level
    [InlineData(14, EObjectType.HumanWarrior, false, 2, 3, 3)]
    public void Few_of_many_warriors_march_against_a_weak_village_until_its_people_have_fallen(
        int people, EObjectType type, bool hasFallen, int level, int least, int most)
    {
        Mock.Wars(match: 0.8f);
        Start();
        Build(Found(48, 48, people, type), EObjectType.HumanHut, 52, 40);
        // This comes before the attackers are founded, so the loop over all units reaches the
        // defenders only. Their hut stays behind as something to raid.
        if (hasFallen)
            foreach (var unit in World.GetEntities().Where(unit => unit.isUnit)) Game.Get<IHealthService>().Set(unit, 0);
        var strong = Found(5, 5, people: 14, EObjectType.HumanWarrior, level: level);
        int raiders() => World.GetEntities().Count(unit => unit.IsRaider() && unit.settlement.Uid == strong);
        // The wait stops at the first raider, so the count below covers those who set out together
        // in that step, not later followers.
        Assert.True(Game.Game.StepUntil(() => raiders() > 0, 60), "They leave it alone");
        Assert.InRange(raiders(), least, most);
    }

    /// <summary>Both have fourteen warriors. Ages are in minutes.</summary>
    [Theory]
    [InlineData(15, 18, false, 9, 9)]
    [InlineData(30, 15, false, 9, 9)]
    // Only the attackers are younger than an hour
    [InlineData(70, 50, false, 9, 9)]
    [InlineData(30, 15, true, 12, 14)]
    // Founded together
    [InlineData(15, 17, false, 12, 14)]
    // Both founded long ago
    [InlineData(70, 90, false, 12, 14)]
    public void Few_of_many_warriors_march_between_a_newcomer_and_an_older_village_until_its_people_have_fallen(
        int age, int ageOfAttackers, bool hasFallen, int least, int most)
    {
        Start();
        Build(Found(48, 48, people: 14, EObjectType.HumanWarrior), EObjectType.HumanHut, 52, 40);
        // Only the defenders exist at this point, so neither the hunger nor the deaths touch the
        // attackers.
        foreach (var warrior in World.GetEntities().Where(unit => unit.isUnit))
            if (hasFallen) Game.Get<IHealthService>().Set(warrior, 0);
            // Hungry warriors stay at home, so only the attackers raid
            else warrior.ReplaceHunger(warrior.maxHunger.Value / 3);
        var attackers = Found(5, 5, people: 14, EObjectType.HumanWarrior);
        // The age is stored in days of the game, so minutes are converted by the number of such
        // days in 60 seconds.
        const int daysPerMinute = (int)(60 / AddWorldAgeSystem.SecondsPerDay);
        Settlements[0].ReplaceAge(new(age * daysPerMinute, 0, 0));
        Settlements[1].ReplaceAge(new(ageOfAttackers * daysPerMinute, 0, 0));
        int raiders() => World.GetEntities().Count(unit => unit.IsRaider() && unit.settlement.Uid == attackers);
        Assert.True(Game.Game.StepUntil(() => raiders() > 0, 60), "They leave it alone");
        Assert.InRange(raiders(), least, most);
    }

    [Fact]
    public void Nobody_marches_alone_while_the_other_warriors_are_hungry()
    {
        Mock.Wars();
        Start();
        Found(5, 5, people: 4, EObjectType.HumanWarrior);
        // Skip leaves one warrior fed. The array is filled before the second village exists, so it
        // holds warriors of the first only.
        GameEntity[] hungry = [.. World.GetEntities().Where(unit => unit.isUnit).Skip(1)];
        foreach (var warrior in hungry) warrior.ReplaceHunger(warrior.maxHunger.Value / 3);
        // The other village is founded only now, since the warriors might have set out before they were hungry
        Build(Found(48, 48, people: 4), EObjectType.HumanHut, 52, 40);
        Assert.False(Game.Game.StepUntil(IsRaid, 40), "One sets out");
        // Nothing but their hunger changes here, so the raid that follows shows what kept them at
        // home.
        foreach (var warrior in hungry) warrior.ReplaceHunger(warrior.maxHunger.Value);
        Assert.True(Game.Game.StepUntil(IsRaid, 40), "They stay at home for ever");
    }

    [Fact]
    public void A_town_finds_its_shore_though_most_of_it_lies_inland()
    {
        Start();
        var home = FoundBesideStrait(width: 1);
        var ground = Settlements[0].grid;
        // Enters forty huts at one inland spot into the grid without building them. The ground of
        // the village now lies mostly away from the shore, which makes a place by the water harder
        // to find.
        for (int i = 0; i < 40; i++) Game.Get<ISettlementGridService>().AddBuildingToGrid(ground, EObjectType.HumanHut, new(52, 40));
        Give(home, EItemType.Wood);
        Game.Run(1);
        int found = 0;
        for (int i = 0; i < 20; i++)
        {
            var plan = new BuildingPlannedPlannedAction(EObjectType.Shipyard, 0) { Weight = 0 };
            using var work = plan.CreateWork(BotOf(home), Game.Get<WorkServices>());
            // The work is driven by hand, as the game doesn't step in between. It ends either in
            // progress, with a place found, or complete without one.
            Assert.True(work.CanExecute());
            while (work is { IsComplete: false, InProgress: false }) work.Execute();
            if (work.InProgress) found++;
        }
        // The search involves chance, so a few of the twenty tries may fail.
        Assert.InRange(found, 15, 20);
    }

    [Fact]
    public void A_shipyard_is_planned_only_where_its_builders_can_go()
    {
        Start();
        var home = FoundBesideStrait(width: 1);
        var buildings = Game.Get<ISettlementBuildingService>();
        // A hundred tries, since places are chosen by chance. OfType drops the null results, that
        // is, the tries without a place.
        Vector2Short[] places = [.. Enumerable.Range(0, 100)
            .Select(_ => buildings.GetPositionForBuilding(home, EObjectType.Shipyard, default)).OfType<Vector2Short>()];
        // Needed because Assert.All also passes for an empty array.
        Assert.NotEmpty(places);
        // The strait is at x 31, so each place from 32 upwards is on the village's own side.
        Assert.All(places, place => Assert.InRange(place.x, 32, Size));
    }

    [Theory]
    [InlineData(49, false)]
    [InlineData(50, true)]
    public void A_shipyard_is_planned_only_where_boats_can_sail(int tiles, bool isLarge)
    {
        Start();
        var home = Found(40, 20, people: 2);
        var hut = Build(home, EObjectType.HumanHut, 32, 20).mapPosition.Value;
        // Lays the water tile by tile in rows of eight, close to the hut: 50 tiles make six full
        // rows and two more. The two cases differ by a single tile, so they pin the least size of
        // a usable sea to 50.
        for (int i = 0; i < tiles; i++) Fill(new(hut.x - 4 + i % 8, hut.y + 5 + i / 8, 1, 1), ETileType.Ocean);
        var buildings = Game.Get<ISettlementBuildingService>();
        // Any stops at the first place found; for the water that is too small all hundred tries
        // must come back empty.
        bool isFound = Enumerable.Range(0, 100).Any(_ => buildings.GetPositionForBuilding(home, EObjectType.Shipyard, default) is not null);
        Assert.Equal(isLarge, isFound);
    }

    [Fact]
    public void A_village_without_room_for_another_hut_raises_those_it_has()
    {
        Start(ETileType.Hill, isIdle: false);
        var home = Found(30, 30, people: 12);
        // Two patches of plain ground in the hills are made just for the buildings placed next: a
        // strip for three huts at a distance of four tiles, and a smaller one for the main hut.
        Fill(new(24, 24, 12, 2), ETileType.GroundPlain);
        GameEntity[] huts = [.. new[] { 24, 28, 32 }.Select(x => Build(home, EObjectType.HumanHut, x, 24))];
        Fill(new(24, 34, 3, 2), ETileType.GroundPlain);
        Build(home, EObjectType.HumanMainHut, 25, 34);
        // With a limit of 0 the twelve people are all without room, which makes the village want
        // more housing.
        Settlements[0].ReplaceMaxPopulation(0);
        Game.Get<IAvailableBuildingManager>().AddAvailableBuilding(EObjectType.HumanHut, 1);
        Give(home, EItemType.Wood, EItemType.Stone, EItemType.Wheat);
        // All three huts have to reach the next level, not just the first one chosen.
        Assert.True(Game.Game.StepUntil(() => huts.All(hut => hut.level.Index == 1), 600), "They look for a place for ever");
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void A_small_island_has_room_for_a_field_and_for_a_hut_when_there_is_wood(int trees)
    {
        Start(ETileType.DeepOcean, isIdle: false);
        Fill(new(20, 20, 6, 6), ETileType.Plain);
        // Trees are planted after Start, which destroys the plants of the map. Together with the
        // village's goods, which nobody adds to here, they decide whether there is wood for a hut.
        for (int i = 0; i < trees; i++) Assert.True(Game.Get<IPlantService>().PlacePlant(EObjectType.Tree, new(20, 20 + i), out _));
        Found(21, 22, people: 5);
        bool hasWheat() => World.GetEntities().Any(plant => plant is { isPlant: true, objectType.Value: EObjectType.Wheat });
        Assert.True(Game.Game.StepUntil(hasWheat, 300), "They will starve");
        // One tree leads to exactly one building, and no tree to none. The field must come about
        // in both cases.
        Assert.Equal(trees, Settlements[0].buildings.Value);
    }

    [Fact]
    public void Workers_set_out_for_several_buildings_at_the_same_time_but_one_by_one_for_each()
    {
        Start(isIdle: false);
        var home = Found(10, 20, 24);
        Build(home, EObjectType.HumanMainHut, 20, 20);
        Build(home, EObjectType.HumanSawmill, 30, 20);
        Build(home, EObjectType.HumanQuarry, 30, 28);
        bool isOnTheWay(GameEntity unit) =>
            unit is { isUnit: true, hasAction: true, hasTarget: true, action.Value: EActionType.BuildingProduceResource };
        Assert.True(Game.Game.StepUntil(() =>
        {
            var goals = World.GetEntities().Where(isOnTheWay).Select(unit => unit.target.Uid).ToArray();
            // Checked at each step of the wait, so the test fails as soon as two workers walk to
            // the same building, even if that lasts for one step only.
            Assert.Distinct(goals);
            return goals.Length == 2;
        }, 60), "They never go to both");
    }

    [Fact]
    public void A_town_builds_more_houses_when_its_people_need_them()
    {
        Start();
        var home = Found(4, 4, 56);
        Build(home, EObjectType.HumanMainHut, 20, 20);
        // Twenty huts in rows of five, four tiles apart: number 7 stands at x 8 + 2 * 4 = 16 and y
        // 28 + 1 * 4 = 32.
        for (int i = 0; i < 20; i++) Build(home, EObjectType.HumanHut, 8 + i % 5 * 4, 28 + i / 5 * 4);
        Game.Get<IAvailableBuildingManager>().AddAvailableBuilding(EObjectType.HumanHut, 1);
        // For 56 people, 64 places leave 8 free and no hut is wanted; with 62 only 6 are free and
        // one is. The next level of huts is available in both cases, so raising them would be the
        // other choice.
        Settlements[0].ReplaceMaxPopulation(64);
        Assert.False(Wants(home, EObjectType.HumanHut));
        Settlements[0].ReplaceMaxPopulation(62);
        Assert.True(Wants(home, EObjectType.HumanHut), "They wait until all others are raised");
    }

    [Fact]
    public void Of_all_who_starve_the_weakest_eat_first()
    {
        Start();
        var home = Found(4, 4, people: 12);
        GameEntity[] people = [.. World.GetEntitiesWithSettlement(home).Where(member => member.isUnit)];
        for (int i = 0; i < people.Length; i++)
        {
            people[i].ReplaceMaxHunger(40);
            people[i].ReplaceHunger(0);
            // Since 5 and 12 have no common divisor, the twelve people get each health from 10 to
            // 21 once, in mixed order: 10, 15, 20, 13 and so on. The order of the list thus can't
            // pass for the order of health.
            people[i].ReplaceHealth(10 + i * 5 % 12);
        }
        // Enough for three people who each lack 40. The meals must go to those with health 10, 11
        // and 12, in this order.
        Game.Get<IItemService>().AddItems(home, new ItemVo(EItemType.Wheat, 3 * 40));
        List<IPlannedAction> plans = [];
        Game.Get<FoodBufferBotProcessor>().EvaluatePlans(BotOf(home), plans);
        Assert.Equal([10, 11, 12], plans.OfType<UnitEatPlannedAction>().Select(meal => World.GetEntityWithUid(meal.UnitUid)!.health.Value));
    }

    [Fact]
    public void A_village_with_few_fields_has_another_child_when_its_store_has_been_full_since_the_last_one()
    {
        Start();
        var home = Found(4, 4, people: 34);
        Build(home, EObjectType.HumanMainHut, 20, 20);
        // Two beds of 3 by 5 tiles give 30 field tiles, fewer than the 34 people.
        foreach (int x in new[] { 30, 40 })
        {
            Assert.True(Game.Get<IGardenBedSettlementService>().TryCreateGardenBed(Settlements[0], new(x, 30)));
            Fill(new(x, 30, 3, 5), ETileType.GardenBed);
        }
        Settlements[0].ReplaceMaxPopulation(40);
        // Both processors add to one list, and the food processor is asked first, as the child
        // depends on the state of the food. The plans are not carried out, so the population stays
        // as it is.
        bool isChildPlanned()
        {
            List<IPlannedAction> plans = [];
            Game.Get<FoodBufferBotProcessor>().EvaluatePlans(BotOf(home), plans);
            Game.Get<UnitProduceSettlementBotProcessor>().EvaluatePlans(BotOf(home), plans);
            return plans.Exists(plan => plan is UnitCreatePlannedAction);
        }
        float seconds = Game.Get<IGrowthDatabase>().Growth.Seconds;
        // Waiting alone doesn't help: the time passes with an empty store.
        Game.Run((int)seconds * 30);
        Assert.False(isChildPlanned(), "The store is empty");
        Give(home, EItemType.Wheat);
        Assert.False(isChildPlanned(), "The store was full for a moment only");
        // The same wait again, this time with a full store. Only the two together allow a child.
        Game.Run((int)seconds * 30);
        Assert.True(isChildPlanned(), "There are no more children than fields");
    }

    [Fact]
    public void Small_villages_fight_until_one_of_them_is_gone()
    {
        Mock.Wars();
        Start();
        var small = Found(50, 50, people: 11);
        Build(small, EObjectType.HumanHut, 54, 54);
        Found(5, 5, people: 14, EObjectType.HumanWarrior);
        Assert.True(Game.Game.StepUntil(IsRaid, 60), "Nobody goes to war");
        // The village is gone only when neither its people nor its hut keep it, so the raid has to
        // go on to the end.
        Assert.True(Game.Game.StepUntil(() => Settlements.Length == 1, 600), "They leave some people or houses");
        Assert.True(Game.Game.StepUntil(() => !IsRaid(), 5), "They don't go home");
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_worker_is_trained_only_while_there_is_another_one(bool isOtherAlive)
    {
        Start();
        var home = Found(20, 20, people: 2);
        var barracks = Build(home, EObjectType.HumanBarrack, 24, 24);
        GameEntity[] workers = [.. World.GetEntities().Where(unit => unit.isUnit)];
        // The work is created while both workers live and before there is any wood. Killing the
        // other one and then giving the wood makes the rule count at the moment when training
        // could begin, not when it was planned.
        Game.Get<IWorkManager>().CreateWork(BotOf(home),
            new UnitUpgradePlannedAction(barracks.uid.Value, workers[0].uid.Value, EObjectType.HumanWarrior, 0) { Weight = 0 });
        if (!isOtherAlive) Game.Get<IHealthService>().Set(workers[1], 0);
        Give(home, EItemType.Wood);
        bool hasSoldier() => World.GetEntities().Any(unit => unit is { isUnit: true, objectType.Value: EObjectType.HumanWarrior });
        Assert.Equal(isOtherAlive, Game.Game.StepUntil(hasSoldier, 30));
    }

    [Fact]
    public void A_single_worker_does_not_sow_while_a_main_hut_is_planned()
    {
        Start();
        var home = Found(20, 20, people: 1);
        Build(home, EObjectType.HumanHut, 24, 24);
        Assert.True(Game.Get<IGardenBedSettlementService>().TryCreateGardenBed(Settlements[0], new(30, 30)));
        Fill(new(30, 30, 3, 5), ETileType.GardenBed);
        var works = Game.Get<IWorkManager>();
        var context = BotOf(home);
        works.CreateWork(context, new PlantPlannedAction(EObjectType.Wheat, Settlements[0].gardenBed.Value[0]) { Weight = 0 });
        // The work created last is at the end of the list, so this must be read before the main
        // hut is planned.
        var sowing = context.WorkActions[^1];
        Assert.True(sowing.CanExecute());
        works.CreateWork(context, new BuildingPlannedPlannedAction(EObjectType.HumanMainHut, 0) { Weight = 0 });
        Assert.False(sowing.CanExecute());
        // Marks wood as not to be found, with the largest value there is. The main hut is still
        // planned but no longer holds up the sowing.
        context.NotFound[EItemType.Wood] = float.MaxValue;
        Assert.True(sowing.CanExecute(), "He waits for a hut whose wood nobody finds, and starves");
    }

    [Fact]
    public void A_village_ends_with_its_people_though_a_pier_is_left_and_its_boats_are_at_sea()
    {
        Start();
        var home = Found(20, 20, people: 1);
        Fill(new(40, 40, 8, 8), ETileType.Ocean);
        Build(home, EObjectType.WoodenPier, 41, 41);
        // The boat is given the village as its home and so belongs to it, though it is no
        // inhabitant that could keep it going. The water has to be there before.
        Found(44, 44, people: 1, EObjectType.FishingBoat, home);
        Game.Get<IHealthService>().Set(Settlements[0].leader.Uid, 0);
        Assert.True(Game.Game.StepUntil(() => Settlements.Length == 0, 120), "The boat keeps ground and fields for ever");
        // The game runs on after the village has ended, to show that the boat survives without a
        // settlement.
        Game.Run(900);
        Assert.Contains(World.GetEntities(), unit => unit is { isBoat: true, isDead: false, hasSettlement: false });
    }

    [Fact]
    public void A_village_has_more_sawmills_where_nobody_finds_wood()
    {
        Start();
        var home = Found(4, 4, 30);
        Build(home, EObjectType.HumanMainHut, 20, 20);
        Build(home, EObjectType.HumanSawmill, 30, 20);
        Game.Get<IAvailableBuildingManager>().AddAvailableBuilding(EObjectType.HumanSawmill, 0);
        // One sawmill is enough for thirty people as long as wood can be found. The entry in
        // NotFound is all that changes before the second question.
        Assert.False(Wants(home, EObjectType.HumanSawmill));
        BotOf(home).NotFound[EItemType.Wood] = float.MaxValue;
        Assert.True(Wants(home, EObjectType.HumanSawmill));
    }

    [Fact]
    public void No_child_is_born_while_somebody_starves()
    {
        Start(isIdle: false);
        var home = Found(20, 20, people: 3);
        var starving = World.GetEntities().First(unit => unit.isUnit);
        // His brain is stopped so that he can't feed himself when the wheat arrives; he stays
        // hungry until the test changes it.
        starving.brain.Value.SetStop(true);
        starving.ReplaceHunger(0);
        Game.Run(150);
        Build(home, EObjectType.HumanMainHut, 25, 25);
        Give(home, EItemType.Wheat);
        Assert.False(Game.Game.StepUntil(() => Settlements[0].born.Value > 0, 60), "The food goes to a child");
        // Done by hand, because he is still stopped. Food and main hut were there before, so his
        // hunger alone held up the birth.
        starving.ReplaceHunger(100);
        Assert.True(Game.Game.StepUntil(() => Settlements[0].born.Value > 0, 60), "There are no children any more");
    }

    [Fact]
    public void The_least_hungry_is_called_from_the_harvest_to_other_work()
    {
        Start();
        Found(20, 20, people: 4);
        var context = Game.Get<ISettlementBotContextsHolder>().Contexts[0];
        GameEntity[] people = [.. World.GetEntities().Where(unit => unit.isUnit)];
        // All four are sent to harvest, so nobody is idle and the manager has to call somebody
        // away. The third, with 90, is the least hungry.
        foreach (var (settler, hunger) in people.Zip([5, 20, 90, 10]))
        {
            settler.ReplaceHunger(hunger);
            Assert.True(Game.Get<IItemsManager>().CollectItem(context, settler, EItemType.Wheat));
        }
        Assert.Same(people[2], Game.Get<IUnitManager>().GetFreeWorker(context));
    }

    [Fact]
    public void Who_has_gone_out_for_wood_brings_it_home_before_he_is_called_to_a_meal()
    {
        Start(ETileType.Plain);
        var home = Found(20, 20, people: 1);
        var hut = Build(home, EObjectType.HumanMainHut, 20, 24);
        // The trees stand 16 tiles from the settler's start, so the trip is long enough for the
        // call to the meal to come while he is out.
        for (int y = 18; y < 24; y += 2) Assert.True(Game.Get<IPlantService>().PlacePlant(EObjectType.Tree, new(36, y), out _));
        var settler = World.GetEntities().Single(unit => unit.isUnit);
        var context = Game.Get<ISettlementBotContextsHolder>().Contexts[0];
        // A reserve that can't be filled here keeps wood wanted for the whole test.
        context.AddReserve(new ItemVo(EItemType.Wood, 1000));
        Assert.True(Game.Get<IItemsManager>().CollectItem(context, settler, EItemType.Wood));
        Game.Run(60);
        settler.ReplaceHunger(settler.maxHunger.Value * 2 / 3);
        // The meal is planned while he is on his trip. The checks below look at the moment when he
        // starts to eat: the wood must be in the store by then, and he must be near the hut.
        Game.Get<IWorkManager>().CreateWork(context, new UnitEatPlannedAction(settler.uid.Value, 30) { Weight = 1 });
        Assert.True(Game.Game.StepUntil(() => settler.brain.Value.IsCurrentAction(EActionType.SettlementEat), 90), "He is never called");
        Assert.True(Game.Get<IItemService>().GetItemAmount(home, EItemType.Wood) > 0, "He left the tree standing");
        Assert.True(Vector2.Distance(settler.position.Value, hut.position.Value) < 6, "He left the wood on the way");
    }

    [Fact]
    public void Who_eats_a_plant_gets_new_work_only_when_he_has_eaten()
    {
        Start(ETileType.Plain);
        Found(20, 20, people: 1);
        Assert.True(Game.Get<IPlantService>().PlacePlant(EObjectType.Bush, new(24, 20), out _));
        var settler = World.GetEntities().Single(unit => unit.isUnit);
        var context = Game.Get<ISettlementBotContextsHolder>().Contexts[0];
        int hunger = settler.maxHunger.Value / 2;
        settler.ReplaceHunger(hunger);
        // Waits until he is really at the bush, since the question is what happens from there on.
        // Before that he might count as idle for other reasons.
        Assert.True(Game.Game.StepUntil(() => UnitManager.IsAtPlant(settler), 20), "He doesn't eat");
        Assert.True(Game.Game.StepUntil(() => Game.Get<IUnitManager>().GetIdleWorker(context) == settler, 60), "He never gets work again");
        // More than at the start means that the meal was finished before he was offered as idle.
        Assert.True(settler.hunger.Value > hunger, "He was called away from his food");
    }

    [Fact]
    public void A_level_that_lacks_straw_does_not_hold_up_the_others()
    {
        Start(ETileType.Sand, isIdle: false);
        var home = Found(20, 20, people: 6);
        var barrack = Build(home, EObjectType.HumanBarrack, 20, 26);
        var hut = Build(home, EObjectType.HumanHut, 28, 26);
        Build(home, EObjectType.HumanMainHut, 24, 32);
        Game.Get<IAvailableBuildingManager>().AddAvailableBuilding(EObjectType.HumanBarrack, 1);
        Settlements[0].ReplaceMaxPopulation(0);
        // Everything but straw is given. The barrack's next level needs straw, so it has to wait.
        Give(home, EItemType.Wood, EItemType.Stone, EItemType.Wheat);
        Assert.False(Game.Game.StepUntil(() => barrack.level.Index == 1, 60), "The barrack needs no straw");
        // Made available only after the barrack has been waiting. The hut must get its level
        // although the older wish is still unfulfilled.
        Game.Get<IAvailableBuildingManager>().AddAvailableBuilding(EObjectType.HumanHut, 1);
        Assert.True(Game.Game.StepUntil(() => hut.level.Index == 1, 300), "They wait for straw, which does not grow on sand");
        // Straw needs other ground than sand, so a patch of plain comes first and then four plants
        // on it.
        Fill(new(10, 10, 8, 8), ETileType.Plain);
        for (int x = 10; x < 18; x += 2) Assert.True(Game.Get<IPlantService>().PlacePlant(EObjectType.Straw, new(x, 14), out _));
        Assert.True(Game.Game.StepUntil(() => barrack.level.Index == 1, 900), "Nobody harvests the straw");
    }

    [Fact]
    public void A_tower_takes_only_those_whom_it_can_hit()
    {
        Mock.Wars();
        Start();
        var tower = Build(Found(10, 10, people: 1), EObjectType.HumanArcherTower, 20, 20);
        // Seven tiles off on both axes, which is about 9.9 tiles from the tower in a straight
        // line.
        var other = Found(27, 27, people: 1);
        var stranger = World.GetEntities().Single(unit => unit.isUnit && unit.settlement.Uid == other);
        // He would otherwise walk about, and might come within reach during the first wait.
        stranger.brain.Value.SetStop(true);
        Assert.False(Game.Game.StepUntil(() => tower.hasTarget, 5), "It aims at somebody out of reach");
        // Six tiles from the tower on one axis. Nothing else changes, so distance alone decides
        // whether it aims at him.
        stranger.ReplacePosition(new(26, 20));
        Assert.True(Game.Game.StepUntil(() => tower.hasTarget, 5), "It does not shoot");
    }
}
