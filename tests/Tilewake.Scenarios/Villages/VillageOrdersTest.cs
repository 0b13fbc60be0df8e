/*
 * Drives a village through single jobs: building, making goods, training, farming and launching a
 * boat. `SubstituteResources` puts `Bot` in place of the village's own planning, so the work comes
 * from what a test passes to `Bot.Plan`. A case starts a game and gets its one settlement either
 * through `Found` or by calling `CreateSettlement` for a spawned unit. After that it can use
 * `Home`, hand over goods with `Give`, plan an action and wait for its result. `Bot.Plan()`
 * without arguments leaves the village with nothing planned.
 */
namespace Tilewake.Scenarios;

/// <summary>A village of one settler that follows the plans of the test.</summary>
public abstract class AVillageOrdersTest : AGameTest
{
    /// <summary>
    /// Null until `SubstituteResources` has run, so an override has to call the base method before
    /// a test can plan anything.
    /// </summary>
    protected Mock.PlanningSettlementBotProcessor Bot { get; private set; } = null!;

    /// <summary>
    /// Fails unless exactly one settlement exists, so it can be read only after the village is
    /// founded and while no second one stands beside it.
    /// </summary>
    protected SettlementEntity Home => Assert.Single(Settlements);

    protected override void SubstituteResources() => Bot = Mock.PlanningSettlementBotProcessor.Produce();

    /// <summary>
    /// One human placed at the map centre founds the village, which `Home` then finds.
    /// </summary>
    protected void Found(int size = 16, ETileType ground = ETileType.Plain)
    {
        RunGame(size, ground);
        Take(EToolType.Human);
        UseTool(MapCenter);
    }

    protected void Give(params ItemVo[] items) => Get<IItemService>().AddItems(Home.uid.Value, items);

    /// <summary>Gives the village what the building costs, and lets it plan and build it.</summary>
    protected GameEntity CreateBuilding(EObjectType type, int level, int count = 1)
    {
        // The price is added on top of what the village already holds, so calls in a row do not
        // depend on leftovers from the one before.
        Give(Get<IBuildingUpgradeDatabase>().GetItems(type, level));
        Bot.Plan(new BuildingPlannedPlannedAction(type, level) { Weight = 0 });
        // The count covers the buildings of this type and level that already stand. A caller that
        // builds a second one must pass 2, or the wait could be met by the first.
        HasGameEntityType(type, count, 50, level);
        // Takes the last entry as the building just placed. Its uid is needed for the construction
        // plan, which is why placing and constructing are planned one after the other.
        var building = All(type, level)[^1];
        Bot.Plan(new BuildingConstructionPlannedAction(building.uid.Value) { Weight = 0 });
        // The last level of the main hut takes by far the most work
        WaitFor($"{type} {level} is finished", building.IsProgressComplete, type == EObjectType.HumanMainHut ? 100 : 50);
        // Empties the plan, so that the settler does not go on with a finished job while the test
        // prepares the next one.
        Bot.Plan();
        return building;
    }
}

public sealed class HumanBuildingTest : AVillageOrdersTest
{
    [Theory]
    [InlineData(EObjectType.HumanMainHut, TestDisplayName = "HumanMainHutBuildingTest.Human_Produce_MainHut_Success")]
    [InlineData(EObjectType.HumanHut, TestDisplayName = "HumanHutBuildingTest.Human_Produce_Hut_Success")]
    [InlineData(EObjectType.HumanBarrack, TestDisplayName = "HumanBarrackBuildingTest.Human_Produce_Barrack_Success")]
    [InlineData(EObjectType.HumanArcherTower, TestDisplayName = "HumanArcherTowerBuildingTest.Human_Produce_ArcherTower_Success")]
    [InlineData(EObjectType.HumanMine, TestDisplayName = "HumanMineBuildingTest.Human_Produce_Mine_Success")]
    [InlineData(EObjectType.HumanQuarry, TestDisplayName = "HumanQuarryBuildingTest.Human_Produce_Quarry_Success")]
    [InlineData(EObjectType.HumanSawmill, TestDisplayName = "HumanSawmillBuildingTest.Human_Produce_Sawmill_Success")]
    public void It_builds_each_level_of_a_building_that_it_can_pay(EObjectType type)
    {
        // The check for level 0 keeps `Get` from being called before `Found` has started the first
        // game. Each level then gets a fresh village, so `CreateBuilding` can expect a count of 1.
        for (int level = 0; level == 0 || Get<IBuildingParametersDatabase>().HasLevel(type, level); level++)
        {
            Found();
            CreateBuilding(type, level);
        }
    }
}

public sealed class HumanProduceResourcesTest : AVillageOrdersTest
{
    [Theory]
    [InlineData(EObjectType.HumanMine, EItemType.IronOre,
        TestDisplayName = "HumanProduceIronOreInMineTest.Human_Produce_IronOre_In_Mine_Success")]
    [InlineData(EObjectType.HumanQuarry, EItemType.Stone,
        TestDisplayName = "HumanProduceStoneInQuarryTest.Human_Produce_Stone_In_Quarry_Success")]
    [InlineData(EObjectType.HumanSawmill, EItemType.Wood,
        TestDisplayName = "HumanProduceWoodInSawmillTest.Human_Produce_Wood_In_Sawmill_Success")]
    public void It_brings_what_is_made_to_its_warehouse(EObjectType workshop, EItemType product)
    {
        Found();
        PlaceBuilding(EObjectType.HumanWarehouse, new(10, 10), settlement: Home);
        var building = PlaceBuilding(workshop, new(10, 3), settlement: Home);
        Bot.Plan(new BuildingProduceResourcePlannedAction(building.uid.Value) { Weight = 0 });
        // The first goods must reach the warehouse within 25 seconds; the wait below then asks for
        // a stock of 3.
        HasSettlementResourcesByItemType(Home, product, 25);
        // The settler goes into the workshop a second time
        WaitFor("He brings more of it", () => Stock(Home, product) >= 3, 80);
    }
}

public sealed class WorkshopUpgradeTest : AVillageOrdersTest
{
    [Theory]
    [InlineData(EObjectType.HumanMine)]
    [InlineData(EObjectType.HumanQuarry)]
    [InlineData(EObjectType.HumanSawmill)]
    public void Its_workers_come_out_though_nobody_builds_the_next_level(EObjectType type)
    {
        Found();
        // Adds settlers at (3, 3), (4, 3) and (5, 3) to the founder's village, which makes four in
        // all and allows several to be inside at once.
        for (int x = 3; x < 6; x++) SpawnUnit(EObjectType.Human, new(x, 3)).ReplaceSettlement(Home.uid.Value);
        PlaceBuilding(EObjectType.HumanWarehouse, new(10, 10), settlement: Home);
        var workshop = PlaceBuilding(type, new(10, 3), settlement: Home);
        int inside() => All(EObjectType.Human).Count(settler => settler.hasInside);
        Bot.Plan(new BuildingProduceResourcePlannedAction(workshop.uid.Value) { Weight = 0 });
        WaitFor("Several work inside", () => inside() > 1, 60);
        // The plan is emptied before the upgrade, so no construction is on offer. The workers must
        // leave because of the upgrade itself and not because another job calls them.
        Bot.Plan();
        Get<IBuildingService>().UpgradeBuilding(workshop);
        WaitFor("They come out", () => inside() == 0, 5);
        // Construction is planned only after everybody is out, which keeps the two results apart:
        // leaving the workshop, and finishing its next level.
        Bot.Plan(new BuildingConstructionPlannedAction(workshop.uid.Value) { Weight = 0 });
        WaitFor("One of them builds it", workshop.IsProgressComplete, 60);
    }
}

public sealed class HumanFighterProduceTest : AVillageOrdersTest
{
    [Theory]
    [InlineData(EObjectType.HumanWarrior)]
    [InlineData(EObjectType.HumanArcher, TestDisplayName = "HumanArcherProduceTest.HumanArcherProduce_FromWorker_Test")]
    [InlineData(EObjectType.HumanHeavyWarrior)]
    public void It_trains_fighters_of_each_level(EObjectType type)
    {
        // Starts with level 0 unchecked, since the settings can be read only once the body has run
        // a game. A type with two levels is trained twice, at levels 0 and 1.
        for (int level = 0; level == 0 || level < Get<IUnitSettingsDatabase>().Get(type).Levels.Length; level++)
        {
            RunGame(16, ETileType.Plain);
            var price = Get<IUnitPricesDatabase>().GetPrice(type, level);
            var school = Get<IUnitProducingBuildingDatabase>().FindBuilding(type, level);
            // Each price must ask for exactly one unit. That unit's type and level decide who is
            // spawned as the pupil.
            var required = Assert.Single(price.RequiredUnits);
            var pupil = SpawnUnit(required.UnitType, new(3, 3), required.Level);
            // The pupil founds the village that owns the school, so `Home` can be used from here
            // on.
            var building = PlaceBuilding(school.BuildingType, new(6, 6), school.Level, CreateSettlement(pupil));
            // A second worker, since the last one of a village is never trained
            SpawnUnit(EObjectType.Human, new(12, 12)).ReplaceSettlement(Home.uid.Value);
            Give(price.Price);
            Bot.Plan(new UnitUpgradePlannedAction(building.uid.Value, pupil.uid.Value, type, level) { Weight = 0 });
            HasGameEntityType(type, 1, 20, level);
            Bot.Plan();
            Wait(1);
            // Pupil and second worker make two, and training must keep it so. A fighter who
            // appeared beside his former self would give three units, and a population that missed
            // the change would differ from the count of units.
            Assert.Equal((2, 2), (Home.population.Value, World.GetEntities().Count(e => e.isUnit)));
        }
    }
}

public sealed class InterruptedTrainingTest : AVillageOrdersTest
{
    [Fact]
    public void A_warrior_who_was_called_to_a_raid_on_his_way_to_the_barracks_is_trained_afterwards()
    {
        RunGame(16, ETileType.Plain);
        var warrior = SpawnUnit(EObjectType.HumanWarrior, new(3, 3));
        var barracks = PlaceBuilding(EObjectType.HumanBarrack, new(10, 10), level: 1, CreateSettlement(warrior));
        Give(Get<IUnitPricesDatabase>().GetPrice(EObjectType.HumanWarrior, 1).Price);
        Bot.Plan(new UnitUpgradePlannedAction(barracks.uid.Value, warrior.uid.Value, EObjectType.HumanWarrior, 1) { Weight = 0 });
        // Waits until he is really walking to a building, because the raid has to interrupt a
        // training that has begun.
        WaitFor("He sets out", () => warrior is { hasAction: true, action.Value: EActionType.MoveToGameEntity }, 5);
        // Without an enemy the raid is over at once
        warrior.ReplaceWork(Get<IActionLibrary>().Get(EActionType.AttackEnemySettlement));
        // The plan was never emptied, so the training is still wanted after the raid, and he has
        // to take it up again without a new order.
        HasGameEntityType(EObjectType.HumanWarrior, 1, 20, level: 1);
    }
}

public sealed class TrainingInRuinsTest : AVillageOrdersTest
{
    [Fact]
    public void A_settler_on_his_way_to_the_barracks_turns_back_when_they_fall()
    {
        // The large map gives a long way: from x = 4 to x = 56 is 52 tiles, so the barracks can
        // fall well before he arrives.
        RunGame(64, ETileType.Plain);
        var pupil = SpawnUnit(EObjectType.Human, new(4, 30));
        var barracks = PlaceBuilding(EObjectType.HumanBarrack, new(56, 30), settlement: CreateSettlement(pupil));
        SpawnUnit(EObjectType.Human, new(4, 34)).ReplaceSettlement(Home.uid.Value);
        Give(Get<IUnitPricesDatabase>().GetPrice(EObjectType.HumanWarrior, 0).Price);
        Bot.Plan(new UnitUpgradePlannedAction(barracks.uid.Value, pupil.uid.Value, EObjectType.HumanWarrior, 0) { Weight = 0 });
        // Past x = 8 he has walked more than 4 tiles and is still far from his goal.
        WaitFor("He sets out", () => pupil.position.Value.X > 8, 20);
        barracks.ReplaceHealth(0);
        // With nothing planned he cannot pick up another job, so a missing action in the next
        // check means that he gave up the walk.
        Bot.Plan();
        WaitFor("He turns back", () => !pupil.hasAction, 2);
    }
}

public sealed class HarvestingWheatAndMoveItToWarehouseTest : AVillageOrdersTest
{
    static readonly Vector2Short gardenBedTilePosition = new(2, 2);

    protected override void SubstituteResources()
    {
        // The base method creates `Bot`; without this call the plans below would meet a null
        // reference.
        base.SubstituteResources();
        ResourceSubstitute.ReplaceSubstitute<IGardenBedSettingsProvider>(new Mock.GardenBedSettingsProvider(new(0, 0, 1, 1)));
    }

    [Fact]
    public void Harvesting_Wheat_And_Move_It_To_Warehouse_Success()
    {
        Found();
        PlaceBuilding(EObjectType.HumanWarehouse, new(10, 10), settlement: Home);
        Bot.Plan(new GardenBedBuildingPlannedAction(gardenBedTilePosition) { Weight = 0 });
        // The bed has to be on the map before wheat is planned, because the next plan reads it
        // from `Home.gardenBed` and expects exactly one.
        AssertTileType("Has garden bed", gardenBedTilePosition, ETileType.GardenBed, 100);
        Bot.Plan(new PlantPlannedAction(EObjectType.Wheat, Assert.Single(Home.gardenBed.Value)) { Weight = 0 });
        HasGameEntityType(EObjectType.Wheat, 1, 60);
        // Planting is over, so the plan is dropped before the harvest is ordered directly and
        // cannot compete with it.
        Bot.Plan();
        Order(Only(EObjectType.Human), EActionType.HarvestWheat);
        HasSettlementResourcesByItemType(Home, EItemType.Wheat, 200);
    }
}

public sealed class ShipyardTest : AVillageOrdersTest
{
    /// <summary>The village builds a shipyard at the shore, and a boat starts from its pier.</summary>
    [Fact]
    public void Shipyard_Test()
    {
        // On sand, because no plants grow back there while the settler clears the site
        Found(32, ETileType.Sand);
        // Lays water along x = 5 at three heights, the whole strip with the ocean tool first and
        // then again with rain.
        foreach (var tool in new[] { EToolType.Ocean, EToolType.Rain })
        {
            Take(tool);
            SelectBrush("rect", 2);
            foreach (int y in new[] { 6, 16, 26 }) UseTool(new(5, y), 3);
        }
        PlaceBuilding(EObjectType.HumanMainHut, new(18, 16), settlement: Home);
        var shipyard = CreateBuilding(EObjectType.Shipyard, 0);
        // The expected count is the total, so the first round waits for one pier and the second
        // for two.
        for (int i = 1; i <= 2; i++) CreateBuilding(EObjectType.WoodenPier, 0, count: i);
        Give(Get<IUnitPricesDatabase>().GetPrice(EObjectType.FishingBoat, 0).Price);
        Bot.Plan(new UnitCreatePlannedAction(shipyard.uid.Value, EObjectType.FishingBoat, 0) { Weight = 0 });
        HasGameEntityType(EObjectType.FishingBoat, 1, 20);
        Bot.Plan();
        Wait(10);
        // The boat has had 10 seconds to leave, and the tile under it must belong to a water
        // layer.
        Assert.True(Get<ITileLayersService>().IsWaterLayer(TypeOf(Only(EObjectType.FishingBoat).mapPosition.Value)));
    }
}
