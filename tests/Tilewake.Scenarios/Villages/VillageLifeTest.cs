using Tilewake.Ui.Framework;

namespace Tilewake.Scenarios;

/// <summary>Villages that nobody tells anything, with everything learned that there is to learn.</summary>
public sealed class VillageLifeTest : AGameTest
{
    protected override void SubstituteResources() => Mock.TechnologyState.Apply();

    void PlaceHumans(Vector2Short tile, int count)
    {
        Take(EToolType.Human);
        UseTool(tile, count);
    }

    [Fact]
    public void Settlers_dig_a_bed_at_the_edge_of_the_world_and_again_when_it_is_spoilt()
    {
        RunGame(16, ETileType.Plain);
        // Each wants a tile of his own, and a bed has fifteen
        PlaceHumans(new(15, 0), 30);
        WaitFor("The village has ground", () => Settlements is [{ hasGrid: true }], 100);
        var (home, beds) = (Assert.Single(Settlements), Get<IGardenBedSettlementService>());
        Vector2Short corner = new(0, 11);
        Assert.True(beds.TryCreateGardenBed(home, corner));
        var bed = beds.FindGardenBedByPoint(home, corner)!.Zone;
        bool isDug() => Enumerable.Range(0, bed.Points).All(i => TypeOf(bed[i]) == ETileType.GardenBed);
        WaitFor("The bed is dug", isDug, 200);
        Take(EToolType.GroundForest);
        SelectBrush("rect", 2);
        UseTool(corner);
        Assert.False(isDug());
        WaitFor("The bed is dug again", isDug, 200);
    }

    [Fact]
    public void Ten_settlers_build_their_main_hut_and_then_huts()
    {
        RunGame(32, ETileType.Forest);
        PlaceHumans(MapCenter, 10);
        WaitFor("The main hut", () => All(EObjectType.HumanMainHut) is [var hut] && hut.IsProgressComplete(), 300);
        WaitFor("A hut", () => All(EObjectType.HumanHut).Any(hut => hut.IsProgressComplete()), 100);
    }

    [Fact]
    public void Five_villages_live_through_a_flood()
    {
        RunGame(128, ETileType.Forest);
        foreach (var (x, y) in new[] { (0, 0), (0, 127), (127, 0), (127, 127), (64, 64) }) PlaceHumans(new(x, y), 20);
        Wait(100);
        foreach (var tool in new[] { EToolType.Ocean, EToolType.Rain })
        {
            Take(tool);
            SelectBrush("rect", 3);
            for (int x = 15; x < 128; x += 32)
                for (int y = 15; y < 128; y += 32) UseTool(new(x, y));
        }
        Wait(60);
        Assert.True(HasTile(ETileType.Ocean) && Settlements.Any(village => village.population.Value > 0));
    }

    [Fact]
    public void A_growing_village_is_the_same_after_the_next_start_and_can_be_looked_at()
    {
        RunGame(64, ETileType.Forest);
        PlaceHumans(MapCenter, 10);
        WaitFor("They make more of a house", () => World.GetEntities().Any(e => e is { isBuilding: true, level.Index: > 0 }), 150);
        Get<IBootstrap>().Pause(true);
        var before = GetGameState();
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
