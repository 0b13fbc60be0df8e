namespace Tilewake.Scenarios;

/// <summary>A village of one settler does what it is told, from the first wish to the last board.</summary>
public sealed class VillageOrdersTest : AGameTest
{
    Mock.PlanningSettlementBotProcessor bot = null!;

    SettlementEntity Home => Assert.Single(Settlements);

    protected override void SubstituteResources() => bot = Mock.PlanningSettlementBotProcessor.Produce();

    void Found(int size = 16, ETileType ground = ETileType.Plain)
    {
        RunGame(size, ground);
        Take(EToolType.Human);
        UseTool(MapCenter);
    }

    void Give(params ItemVo[] items) => Get<IItemService>().AddItems(Home.uid.Value, items);

    [Theory]
    [InlineData(EObjectType.HumanMainHut)]
    [InlineData(EObjectType.HumanHut)]
    [InlineData(EObjectType.HumanBarrack)]
    [InlineData(EObjectType.HumanArcherTower)]
    [InlineData(EObjectType.HumanMine)]
    [InlineData(EObjectType.HumanQuarry)]
    [InlineData(EObjectType.HumanSawmill)]
    public void It_builds_each_level_of_a_building_that_it_can_pay(EObjectType type)
    {
        for (int level = 0; level == 0 || Get<IBuildingParametersDatabase>().HasLevel(type, level); level++)
        {
            Found();
            Give(Get<IBuildingUpgradeDatabase>().GetItems(type, level));
            bot.Plan(new BuildingPlannedPlannedAction(type, level) { Weight = 0 });
            WaitFor($"The foundation of {type} {level}", () => All(type, level).Length == 1, 50);
            var building = Only(type);
            bot.Plan(new BuildingConstructionPlannedAction(building.uid.Value) { Weight = 0 });
            WaitFor($"{type} {level} is finished", building.IsProgressComplete, 100);
        }
    }

    [Theory]
    [InlineData(EObjectType.HumanMine, EItemType.IronOre)]
    [InlineData(EObjectType.HumanQuarry, EItemType.Stone)]
    [InlineData(EObjectType.HumanSawmill, EItemType.WoodBoards)]
    public void It_brings_what_is_made_to_its_warehouse(EObjectType workshop, EItemType product)
    {
        Found();
        PlaceBuilding(EObjectType.HumanWarehouse, new(10, 10), settlement: Home);
        var building = PlaceBuilding(workshop, new(10, 3), settlement: Home);
        bot.Plan(new BuildingProduceResourcePlannedAction(building.uid.Value) { Weight = 0 });
        WaitFor("The first piece", () => Stock(Home, product) == 1, 40);
        WaitFor("He goes in again", () => Stock(Home, product) == 3, 80);
    }

    [Theory]
    [InlineData(EObjectType.HumanWarrior)]
    [InlineData(EObjectType.HumanArcher)]
    [InlineData(EObjectType.HumanHeavyWarrior)]
    public void It_trains_fighters_of_each_level(EObjectType type)
    {
        for (int level = 0; level == 0 || level < Get<IUnitSettingsDatabase>().Get(type).Levels.Length; level++)
        {
            RunGame(16, ETileType.Plain);
            var price = Get<IUnitPricesDatabase>().GetPrice(type, level);
            var school = Get<IUnitProducingBuildingDatabase>().FindBuilding(type, level);
            var required = Assert.Single(price.RequiredUnits);
            var pupil = SpawnUnit(required.UnitType, new(3, 3), required.Level);
            var building = PlaceBuilding(school.BuildingType, new(6, 6), school.Level, CreateSettlement(pupil));
            Give(price.Price);
            bot.Plan(new UnitUpgradePlannedAction(building.uid.Value, pupil.uid.Value, type, level) { Weight = 0 });
            WaitFor($"{type} {level}", () => All(type, level).Length == 1, 20);
            bot.Plan();
            Wait(1);
            Assert.Equal((1, 1), (Home.population.Value, World.GetEntities().Count(e => e.isUnit)));
        }
    }

    [Fact]
    public void It_digs_a_bed_plants_wheat_and_brings_in_the_harvest()
    {
        Found();
        PlaceBuilding(EObjectType.HumanWarehouse, new(10, 10), settlement: Home);
        SkipFrames(3);
        Assert.True(Get<IGardenBedSettlementService>().TryCreateGardenBed(Home, new(2, 2)));
        var bed = Assert.Single(Home.gardenBed.Value);
        bot.Plan(new GardenBedBuildingPlannedAction(new(2, 2)) { Weight = 0 });
        WaitFor("The bed is dug", () => TypeOf(new(2, 2)) == ETileType.GardenBed, 100);
        bot.Plan(new PlantPlannedAction(EObjectType.Wheat, bed) { Weight = 0 });
        WaitFor("Wheat", () => All(EObjectType.Wheat).Length == 1, 60);
        bot.Plan();
        Order(Only(EObjectType.Human), EActionType.HarvestWheat);
        WaitFor("The harvest is in", () => Stock(Home, EItemType.Wheat) > 0, 200);
    }

    [Fact]
    public void It_builds_a_shipyard_at_the_shore_and_a_boat_puts_out_from_the_pier()
    {
        // Where nothing grows back while he clears the site
        Found(32, ETileType.Sand);
        foreach (var tool in new[] { EToolType.Ocean, EToolType.Rain })
        {
            Take(tool);
            SelectBrush("rect", 2);
            foreach (int y in new[] { 6, 16, 26 }) UseTool(new(5, y), 3);
        }
        PlaceBuilding(EObjectType.HumanMainHut, new(18, 16), settlement: Home);
        GameEntity build(EObjectType type, int count = 1)
        {
            Give(Get<IBuildingUpgradeDatabase>().GetItems(type, 0));
            bot.Plan(new BuildingPlannedPlannedAction(type, 0) { Weight = 0 });
            WaitFor($"The foundation of {type} {count}", () => All(type).Length == count, 100);
            var building = All(type)[^1];
            bot.Plan(new BuildingConstructionPlannedAction(building.uid.Value) { Weight = 0 });
            WaitFor($"{type} {count} is finished", building.IsProgressComplete, 100);
            return building;
        }
        var shipyard = build(EObjectType.Shipyard);
        for (int i = 1; i <= 2; i++) build(EObjectType.WoodenPier, i);
        Give(Get<IUnitPricesDatabase>().GetPrice(EObjectType.FishingBoat, 0).Price);
        bot.Plan(new UnitCreatePlannedAction(shipyard.uid.Value, EObjectType.FishingBoat, 0) { Weight = 0 });
        WaitFor("A boat", () => All(EObjectType.FishingBoat).Length == 1, 20);
        bot.Plan();
        Wait(10);
        Assert.True(Get<ITileLayersService>().IsWaterLayer(TypeOf(Only(EObjectType.FishingBoat).mapPosition.Value)));
    }
}
