using Tilewake.Ui.Framework;

namespace Tilewake.Scenarios;

/// <summary>Villages that develop by themselves, with all technologies learned.</summary>
public abstract class AVillageLifeTest : AGameTest
{
    protected override void SubstituteResources() => Mock.TechnologyState.Apply();

    protected void PlaceHumans(Vector2Short tile, int count)
    {
        Take(EToolType.Human);
        UseTool(tile, count);
    }
}

public sealed class UnitsCreateGardenBedTest : AVillageLifeTest
{
    [Fact]
    public void CreateCloseToMapBorder_DestroyTiles_UnitsRestore()
    {
        RunGame(16, ETileType.Plain);
        PlaceHumans(new(15, 0), 20);
        // A garden bed needs ground that belongs to the village, and a house brings it
        PlaceBuilding(EObjectType.HumanMainHut, new(12, 3), settlement: Assert.Single(Settlements));
        var home = FindSettlementEntity(settlement => settlement.hasGrid, 100);
        var beds = Get<IGardenBedSettlementService>();
        Vector2Short corner = new(0, 11);
        Assert.True(beds.TryCreateGardenBed(home, corner));
        var bed = beds.FindGardenBedByPoint(home, corner)!;
        WaitFor("GardenBed Completed", () => bed.IsCompleted, 200);
        Take(EToolType.GroundForest);
        SelectBrush("rect", 2);
        UseTool(corner);
        Assert.False(bed.IsCompleted);
        WaitFor("Restore GardenBed Completed", () => bed.IsCompleted, 200);
    }
}

public sealed class SettlementDevelopmentTest : AVillageLifeTest
{
    [Fact]
    public void SettlementDevelopment_Test()
    {
        RunGame(32, ETileType.Forest);
        PlaceHumans(MapCenter, 10);
        WaitFor("The main hut", () => All(EObjectType.HumanMainHut) is [var hut] && hut.IsProgressComplete(), 300);
        WaitFor("A hut", () => All(EObjectType.HumanHut).Count(hut => hut.IsProgressComplete()) == 1, 100);
    }
}

public sealed class ManySettlementCrashTest : AVillageLifeTest
{
    static readonly Vector2Short[] settlementPositions = [new(0, 0), new(0, 127), new(127, 0), new(127, 127), new(64, 64)];

    /// <summary>
    /// Five villages grow, and then nearly all the land is flooded. Nothing may break, and the counters must stay correct.
    /// </summary>
    [Fact]
    public void ManySettlementCrash_Test()
    {
        RunGame(128, ETileType.Forest);
        foreach (var tile in settlementPositions) PlaceHumans(tile, 20);
        Wait(300);
        Assert.Equal(settlementPositions.Length, All(EObjectType.HumanMainHut).Length);
        FillMap(EToolType.Ocean);
        FillMap(EToolType.Rain);
        Wait(300);
        Assert.True(HasTile(ETileType.Ocean));
        Assert.Equal(World.GetEntities().Count(e => e is { isUnit: true, isDead: false, hasSettlement: true }),
            Settlements.Sum(village => village.population.Value));
    }

    void FillMap(EToolType tool)
    {
        Take(tool);
        SelectBrush("rect", 3);
        for (int x = 15; x < 128; x += 32)
            for (int y = 15; y < 128; y += 32) UseTool(new(x, y));
    }
}

public sealed class SaveLoadSettlementTest : AVillageLifeTest
{
    /// <summary>A growing village is the same after a restart, and its window can be opened.</summary>
    [Fact]
    public void SaveLoadSettlement_Test()
    {
        RunGame(64, ETileType.Forest);
        PlaceHumans(MapCenter, 10);
        WaitFor("Wait construct building in settlement",
            () => World.GetEntities().Any(e => e is { isBuilding: true, level.Index: > 0 }), 150);
        // A save leaves out plants that are being felled, and plants get their level only one frame after they were planted
        bool isWhole(GameEntity entity) => !entity.hasDestroyAfterTime && (entity.hasLevel || !entity.isPlant);
        var before = SaveWorld(moment: () => World.GetEntities().All(isWhole));
        Assert.Equal(before, LoadWorld());

        foreach (var (tool, entity, window) in new[]
        {
            (EToolType.SelectSettlement, World.GetEntities().First(e => e.isBuilding), WindowNames.SETTLEMENT_INFORMATION),
            (EToolType.SelectHuman, World.GetEntities().First(e => e.isUnit), WindowNames.UNIT_INFORMATION),
        })
        {
            Take(tool);
            UseTool(entity.mapPosition.Value);
            WaitFor(window, () => Get<IWindowState>().CurrentWindowName == window, 2);
            Press($"[{window}View] Button - Close");
        }
    }
}
