/*
 * Plays a whole village of four people on a map that a one-tile river can divide, and checks that
 * work and meals stay possible on its own bank. The constructor sets up the map, founds the
 * settlement and builds a main hut on the left. Each test then places something, mostly on the
 * right bank, calls Flood to cut it off, and steps the game until the wanted event or a limit. The
 * order matters: things are placed while both banks are still joined, and the substitutes must be
 * in place before the game starts.
 */
namespace Tilewake.Tests.SettlementBot;

/// <summary>A village that lives by itself, beside a river that cuts it off from fields and houses of its own.</summary>
public sealed class RiverTests : IDisposable
{
    /// <summary>
    /// River is the x of the column that Flood turns to water. The village starts left of it, and
    /// tiles with a larger x lie beyond.
    /// </summary>
    const int River = 21, Size = 48;

    readonly GameFixture game;

    public RiverTests()
    {
        // No plants grow by themselves, so the village lives on its store and its fields
        Mock.Barren.Apply();
        Mock.MapWithSize(Size, ETileType.GroundPlain);
        game = new GameFixture().Enter();
        // The new map may already hold plants; without them the village can't live on anything
        // that a test didn't provide.
        foreach (var plant in World.GetEntities()) plant.isDestroyed = true;
        var home = Uid.Empty;
        for (int i = 0; i < 4; i++)
            game.Get<IUnitService>().Spawn(EObjectType.Human, new(12, 15 + i), 0, unit =>
            {
                // The first human creates the settlement and the captured variable passes its id
                // on, so the other three join the same one.
                if (home == Uid.Empty) home = game.Get<ISettlementService>().Create(unit.uid.Value).uid.Value;
                unit.ReplaceSettlement(home);
            });
        game.Run(2);
        Build(EObjectType.HumanMainHut, 15, 20, isCompleted: true);
    }

    GameContext World => game.Get<GameContext>();
    /// <summary>
    /// Looked up anew at each use. Single throws if the village has died out or a second one has
    /// been founded, which ends the test at once.
    /// </summary>
    SettlementEntity Home => game.Get<SettlementContext>().GetEntities().Single();
    static bool IsBeyond(Vector2Short tile) => tile.x > River;

    /// <summary>
    /// An unfinished building is a site that the villagers have to complete themselves.
    /// </summary>
    void Build(EObjectType type, int x, int y, bool isCompleted)
    {
        game.Get<IBuildingPlacementService>().TryCreateBuilding(type, new(x, y), isCompleted, 0)!.ReplaceSettlement(Home.uid.Value);
        game.Run(3);
    }

    /// <summary>
    /// Changes the column over the full height of the map, so there is no way round it. With dry
    /// ground as the argument the same call joins the banks again.
    /// </summary>
    void Flood(ETileType ground = ETileType.Ocean)
    {
        for (int y = 0; y < Size; y++) game.Get<IMapService>().UpdateTileType(new Vector2Short(River, y), ground);
    }

    GardenBedArea Lay(int x, int y, bool isDug)
    {
        Assert.True(game.Get<IGardenBedSettlementService>().TryCreateGardenBed(Home, new(x, y)));
        var bed = Home.gardenBed.Value[^1];
        // A dug bed can be planted at once. Otherwise the loop ends before its first tile and the
        // digging is left to the villagers.
        for (int i = 0; isDug && i < bed.Zone.Points; i++) game.Get<IMapService>().UpdateTileType(bed.Zone[i], ETileType.GardenBed);
        return bed;
    }

    public void Dispose()
    {
        game.Dispose();
        ResourceSubstitute.Clear();
    }

    [Fact]
    public void Fields_are_dug_on_the_own_bank()
    {
        Lay(26, 20, isDug: false);
        Flood();
        Assert.True(game.Game.StepUntil(() => game.Get<IGardenBedSettlementService>().GetCount(Home) >= 4, 120), "Nobody digs");
        // The bed laid above starts beyond the river, so the single one on this side was made by
        // the village itself.
        Assert.Single(Home.gardenBed.Value, bed => !IsBeyond(bed.Zone.min));
    }

    [Fact]
    public void A_field_across_the_river_is_planted_and_harvested_on_the_own_bank()
    {
        // The bed starts one column left of the river. The flood covers its second column and cuts
        // off the rest.
        var bed = Lay(River - 1, 20, isDug: true);
        // Wheat is placed only beyond the river. The near column stays bare, so the plants that
        // isPlanted finds there were set by the villagers.
        for (int i = 0; i < bed.Zone.Points; i++)
            if (IsBeyond(bed.Zone[i]) && i > 3) Assert.True(game.Get<IPlantService>().PlacePlant(EObjectType.Wheat, bed.Zone[i], out _));
        Flood();
        bool isPlanted() => Enumerable.Range(20, 5).All(y => game.Get<IMapEntityHolder>().GetEntity(River - 1, y).hasPlacedOnTile);
        Assert.True(game.Game.StepUntil(isPlanted, 120), "Nobody plants");
        bool isForWheatBeyond(GameEntity unit) => unit is { hasTarget: true, hasAction: true, action.Value: EActionType.HarvestWheat }
            && World.GetEntityWithUid(unit.target.Uid) is { hasMapPosition: true } target && IsBeyond(target.mapPosition.Value);
        // This wait is meant to run out: for its whole length nobody may head for wheat beyond the
        // river. The harvest of the near column happens meanwhile and is checked next.
        Assert.False(game.Game.StepUntil(() => World.GetEntities().Any(isForWheatBeyond), 120), "Somebody sets out for wheat beyond it");
        Assert.True(game.Get<IItemService>().GetItemAmount(Home.uid.Value, EItemType.Wheat) > 0);
    }

    [Fact]
    public void Nobody_starves_because_the_store_is_on_the_other_bank()
    {
        Build(EObjectType.HumanWarehouse, 27, 20, isCompleted: true);
        Flood();
        game.Get<IItemService>().AddItems(Home.uid.Value, new ItemVo(EItemType.Wheat, 400));
        var people = World.GetEntities().Where(entity => entity.isUnit && entity.hasSettlement).ToArray();
        // Hunger counts downwards, with low values for hungry people. Reaching more than 60 from
        // 30 takes a meal.
        foreach (var settler in people) settler.ReplaceHunger(30);
        Assert.True(game.Game.StepUntil(() => people.All(settler => settler.hunger.Value > 60), 120), "They can't get at their food");
    }

    [Fact]
    public void Who_plants_a_field_that_is_never_full_does_not_starve()
    {
        Lay(8, 24, isDug: true);
        game.Get<IItemService>().AddItems(Home.uid.Value, new ItemVo(EItemType.Wheat, 400));
        static bool isPlanter(GameEntity unit) => unit is { hasAction: true, action.Value: EActionType.WheatPlanting };
        Assert.True(game.Game.StepUntil(() => World.GetEntities().Any(isPlanter), 60), "Nobody plants");
        var planter = World.GetEntities().First(isPlanter);
        planter.ReplaceHunger(20);
        // As if the planter found nothing ripe to eat
        planter.brain.Value.RemoveWork(EActionType.HerbivorousGameEntityEating);
        bool hasEaten()
        {
            // The condition is called again and again while the game steps, and takes away a plant
            // whenever more than five stand. The field therefore never fills up, and planting
            // never ends for lack of space.
            if (World.GetEntities().Where(entity => entity.isPlant).ToArray() is { Length: > 5 } plants) plants[0].isDestroyed = true;
            return planter.hunger.Value > 60;
        }
        Assert.True(game.Game.StepUntil(hasEaten, 60), "He goes on planting");
    }

    [Fact]
    public void Huts_are_built_on_the_own_bank()
    {
        game.Get<IAvailableBuildingManager>().AddAvailableBuilding(EObjectType.HumanHut, 0);
        game.Get<IItemService>().AddItems(Home.uid.Value, new ItemVo(EItemType.Wood, 100));
        foreach (int y in (int[])[10, 30]) Build(EObjectType.HumanHut, 27, y, isCompleted: false);
        Flood();
        // Both sites beyond the river start unfinished and can't be reached, so a finished hut
        // tells that another was built.
        bool isReady(GameEntity entity) =>
            entity is { isBuilding: true, objectType.Value: EObjectType.HumanHut } && entity.IsProgressComplete();
        Assert.True(game.Game.StepUntil(() => World.GetEntities().Any(isReady), 180), "Nobody builds");
    }

    [Fact]
    public void Another_main_hut_replaces_the_first_one_when_that_is_cut_off_unfinished()
    {
        Build(EObjectType.HumanHut, 8, 20, isCompleted: true);
        // The main hut from the constructor has to go, or ready would count it from the start.
        World.GetEntities().Single(entity => entity is { isBuilding: true, objectType.Value: EObjectType.HumanMainHut }).isDestroyed = true;
        game.Get<IItemService>().AddItems(Home.uid.Value, new ItemVo(EItemType.Wood, 100));
        Build(EObjectType.HumanMainHut, 27, 20, isCompleted: false);
        Flood();
        int ready() => World.GetEntities().Count(entity =>
            entity is { isBuilding: true, objectType.Value: EObjectType.HumanMainHut } && entity.IsProgressComplete());
        Assert.True(game.Game.StepUntil(() => ready() > 0, 180), "Nobody builds");
        // Now the old site can be reached again. With one main hut finished, a second must not be
        // completed.
        Flood(ETileType.GroundPlain);
        Assert.False(game.Game.StepUntil(() => ready() > 1, 60), "They finish the first one, too");
    }
}
