/*
 * Plays whole orders through a running game and checks what they leave behind in the world, the
 * stock and the settler's position. xUnit makes a new instance for each test, so the constructor
 * builds a fresh game with one settler and Dispose ends it again. Some tests go through Order,
 * which adds the work, steps the game until a condition holds and takes the work away. The others
 * add the work themselves, because they check how it ends or what it aims at on the way. Targets
 * are set in the BeginWork callback, so they are set anew when work resumes.
 */
using R3;

namespace Tilewake.Tests.Ai;

/// <summary>One settler on an empty plain carries out orders.</summary>
public sealed class OrderTests : IDisposable
{
    /// <summary>
    /// Six tiles to the right of (12, 12), where the constructor uses the human tool, so an order
    /// here takes a walk.
    /// </summary>
    static readonly Vector2Short place = new(18, 12);

    readonly GameFixture game;
    readonly GameEntity settler;
    readonly Uid home;

    public OrderTests()
    {
        // The mocks take no game as an argument and have to stand before the fixture enters one.
        Mock.MapWithSize(24, ETileType.Plain);
        Mock.IdleVillages();
        Mock.Barren.Apply();
        game = new GameFixture(seed: 2).Enter();
        ClearPlants();
        game.Get<IEnumerable<IUseToolStrategy>>().Single(tool => tool.Type == EToolType.Human).Use(new Vector2(12, 12));
        game.Run(15);
        // Single makes the setup fail at once if the tool has made no unit or more than one.
        settler = World.GetEntities().Single(e => e.isUnit);
        home = settler.settlement.Uid;
    }

    GameContext World => game.Get<GameContext>();
    MapEntity Tile => TileAt(place.x, place.y);
    MapEntity TileAt(int x, int y) => game.Get<IMapEntityHolder>().GetEntity(new Vector2Short(x, y));
    int Stock(EItemType type) => game.Get<IItemService>().GetItemAmount(home, type);

    /// <summary>Gives an order, and calls <paramref name="begin"/> whenever the settler begins or resumes it.</summary>
    void Order(EActionType action, Action begin, Func<bool> isDone, float seconds = 300)
    {
        // Serves the failure message alone: an ended work does not stop the wait, since only
        // isDone does.
        ETaskStatus? ended = null;
        var work = settler.AddWork(game.Get<IActionLibrary>().Get(action));
        // Subscribed before the game steps again, so that begin can set the target as soon as the
        // work starts.
        using var beginning = work.BeginWork.Subscribe(_ => begin());
        using var ending = work.EndWork.Subscribe(status => ended = status);
        // The message is put together after StepUntil has returned, so it shows the task and
        // position at the end of the wait.
        Assert.True(game.Game.StepUntil(isDone, seconds),
            $"{action} is not done: {settler.task.Value} at {settler.position.Value}, last {ended}");
        // The order stays in force for a while after isDone holds, and is then removed so that the
        // next one starts without it.
        game.Run(8);
        settler.RemoveWork();
    }

    // Removes all plants, since they grow everywhere by themselves
    void ClearPlants()
    {
        foreach (var entity in World.GetEntities())
            if (entity.isPlant) entity.isDestroyed = true;
        // The loop only sets flags, so the game has to run before the plants are gone.
        game.Run(1);
    }

    GameEntity Plant(EObjectType type)
    {
        ClearPlants();
        Assert.True(game.Get<IPlantService>().PlacePlant(type, place, out var plant));
        game.Run(2);
        return plant;
    }

    public void Dispose()
    {
        // The game ends first, while the substituted resources are still there.
        game.Dispose();
        ResourceSubstitute.Clear();
    }

    [Fact]
    public void He_fells_a_tree_that_is_in_the_way_and_builds_a_hut_there()
    {
        // Only the uid is kept, because the tree is looked up again after it should have gone.
        var tree = Plant(EObjectType.Tree).uid.Value;
        game.Get<IItemService>().AddItems(home, new ItemVo(EItemType.Wood, 1000));
        GameEntity? hut() => World.GetEntities().FirstOrDefault(e => e.isBuilding);
        Order(EActionType.FoundationPlacement, () => settler.ReplacePlanedBuilding(EObjectType.HumanHut, place, 0), () =>
            hut() is not null);
        Assert.Null(World.GetEntityWithUid(tree));
        Assert.Equal(home, hut()!.settlement.Uid);
        // The price comes from the game's own table for level 0, so the test holds when the price
        // changes.
        int cost = game.Get<IBuildingUpgradeDatabase>().GetItems(EObjectType.HumanHut, 0).Single(item =>
            item.type == EItemType.Wood).amount;
        Assert.Equal(1000 - cost, Stock(EItemType.Wood));

        Order(EActionType.BuildingConstruction, () => settler.ReplaceTarget(hut()!.uid.Value, ETaskType.Construct, ETargetType.GameEntity),
            () => hut()!.IsProgressComplete());
    }

    [Fact]
    public void He_digs_a_bed_plants_wheat_and_reaps_it()
    {
        game.Get<IBuildingPlacementService>().TryCreateBuilding(EObjectType.HumanMainHut, new(16, 15), isCompleted: true,
            0)!.ReplaceSettlement(home);
        game.Run(2);
        void aim(ETaskType task) => settler.ReplaceTarget(Tile.uid, task, ETargetType.Tile);
        Order(EActionType.GardenBedCreation, () => aim(ETaskType.GardenBedMaking), () => Tile.tileType == ETileType.GardenBed);
        // The wait ends when something is placed on the tile. Reaping then gets an empty callback,
        // so the action has to find the wheat by itself.
        Order(EActionType.WheatPlanting, () => aim(ETaskType.Harvesting), () => Tile.hasPlacedOnTile);
        Order(EActionType.HarvestWheat, () => { }, () => Stock(EItemType.Wheat) > 0);
    }

    [Fact]
    public void He_brings_in_wood_on_his_back()
    {
        var warehouse = game.Get<IBuildingPlacementService>().TryCreateBuilding(EObjectType.HumanMainHut, new(6, 6), isCompleted: true, 0)!;
        warehouse.ReplaceSettlement(home);
        Plant(EObjectType.Tree);
        bool isLaden() => settler.unitSpritePack.Value == ESpritePackType.Transfer;
        // Both conditions together mean that some wood is in and he is carrying more, so the order
        // is taken from him in the middle of the job.
        Order(EActionType.HarvestTree, () => { }, () => isLaden() && Stock(EItemType.Wood) > 0);
        Assert.False(isLaden(), "He was called away and carries on");
        game.Run(30);
        Plant(EObjectType.Tree);
        float loaded = 0, left = 0;
        Order(EActionType.HarvestTree, () => { }, () =>
        {
            float distance = Vector2.Distance(settler.position.Value, warehouse.position.Value);
            // Zero means "not yet". The first step with a load fixes loaded, and the first step
            // without one after that sets left and ends the wait: picked up 13 tiles away and put
            // down 2 away gives 13 and 2.
            if (isLaden()) loaded = loaded == 0 ? distance : loaded;
            else if (loaded > 0) left = distance;
            return left > 0;
        });
        // The stock must equal the full yield of both trees, so the broken-off first order may
        // neither lose wood nor count it twice.
        int inTwoTrees = 2 * game.Get<IStartItemsDatabase>().GetItemWithType(EObjectType.Tree, EItemType.Wood).amount;
        Assert.Equal(inTwoTrees, Stock(EItemType.Wood));
        Assert.True(left < 4 && loaded > 8, $"He took it up {loaded} tiles from the warehouse, and put it down {left} tiles from it");
    }

    [Fact]
    public void He_cuts_wood_on_his_own_bank_though_other_trees_are_nearer()
    {
        // Water over the whole height at x = 14 cuts the map in two. Seen from x = 12, the tree at
        // 15 is 3 tiles away but out of reach, and the one at 7 is 5 away.
        for (int y = 0; y < 24; y++) game.Get<IMapService>().UpdateTileType(TileAt(14, y), ETileType.Ocean);
        foreach (int x in (int[])[7, 15]) Assert.True(game.Get<IPlantService>().PlacePlant(EObjectType.Tree, new(x, 12), out _));
        settler.AddWork(game.Get<IActionLibrary>().Get(EActionType.HarvestTree));
        bool isForTreeBeyond() => settler.hasTarget
            && World.GetEntityWithUid(settler.target.Uid) is { isPlant: true, mapPosition.Value.x: > 14 };
        // This wait is meant to run out: a target beyond the water at any step ends it early and
        // fails the test.
        Assert.False(game.Game.StepUntil(isForTreeBeyond, 30), "He wants the tree beyond the river");
        Assert.True(game.Game.StepUntil(() => Stock(EItemType.Wood) > 0, 90), "He brings no wood");
    }

    [Fact]
    public void A_unit_without_a_path_does_not_stand_at_the_shore_for_long()
    {
        for (int y = 0; y < 24; y++) game.Get<IMapService>().UpdateTileType(TileAt(15, y), ETileType.Ocean);
        ETaskStatus? ended = null;
        var work = settler.AddWork(game.Get<IActionLibrary>().Get(EActionType.MoveToEndPoint));
        using var beginning = work.BeginWork.Subscribe(_ => settler.ReplaceEndPoint(place));
        using var ending = work.EndWork.Subscribe(status => ended = status);
        Assert.True(game.Game.StepUntil(() => ended is not null, 8), $"He stands at {settler.position.Value}");
        // The water at x = 15 bars the way to x = 18, so he must give up on the last dry tile of
        // his row.
        Assert.Equal((ETaskStatus.Failure, new Vector2(14, 12)), (ended!.Value, settler.position.Value));
    }

    [Fact]
    public void He_goes_round_the_water_to_the_open_side_of_a_hut()
    {
        var hut = game.Get<IBuildingPlacementService>().TryCreateBuilding(EObjectType.HumanHut, new(17, 15), isCompleted: false, 0)!;
        // All other tiles around become water. Left is a corner on the settler's side, to which no way leads, and the side behind the hut
        Vector2Short[] open = [new(17, 15), new(18, 15), new(17, 16), new(18, 16), new(16, 14), new(19, 15), new(20, 15)];
        // Of these 49 tiles 42 become water. (20, 15) joins the plain at x = 21, so the way in
        // leads round the whole block, while (16, 14) touches the hut only at a corner.
        for (int x = 14; x <= 20; x++)
            for (int y = 12; y <= 18; y++)
                if (!open.Contains(new(x, y))) game.Get<IMapService>().UpdateTileType(TileAt(x, y), ETileType.Ocean);
        game.Run(150);
        // Takes back whatever walking he did during the run, so the route starts on the far side
        // from the opening.
        settler.ReplacePosition(new(12, 12));
        ETaskStatus? ended = null;
        var work = settler.AddWork(game.Get<IActionLibrary>().Get(EActionType.MoveToGameEntity));
        using var start = work.BeginWork.Subscribe(_ => settler.ReplaceTarget(hut.uid.Value, ETaskType.Walking, ETargetType.GameEntity));
        using var ending = work.EndWork.Subscribe(status => ended = status);
        Assert.True(game.Game.StepUntil(() => ended is not null, 30), $"He stands at {settler.position.Value}");
        Assert.Equal((ETaskStatus.Success, new Vector2(19, 15)), (ended!.Value, settler.position.Value));
    }
}
