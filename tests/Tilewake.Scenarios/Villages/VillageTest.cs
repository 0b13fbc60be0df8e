/*
 * Plays through the tool tabs and buttons as a player would, and reads the result from the
 * entities and windows. `PlaceHumans` founds the village, and `Village` finds it again on each
 * use. The cases then open its window, destroy it with a crypt, replace its world, or flood its
 * land and wait for a new main hut.
 */
using Loom.Ui;
using Tilewake.Ui.Framework;

namespace Tilewake.Scenarios;

/// <summary>What a player does with humans: he creates them, looks at their village, and harms it.</summary>
public sealed class VillageTest : AGameTest
{
    protected override void SubstituteResources() => Mock.MapWithSize(40, ETileType.Plain);

    /// <summary>
    /// Fails on none or several settlements, so reading it also proves that the humans share one
    /// village.
    /// </summary>
    SettlementEntity Village => Assert.Single(Get<SettlementContext>().GetEntities());

    void PlaceHumans(int count)
    {
        ClickOnToolCategoryTab(EToolCategory.Unit);
        ClickOnToolView(EToolType.Human);
        // Places them side by side to the right of the centre: a count of 3 uses the offsets 0, 1
        // and 2.
        for (int i = 0; i < count; i++) UseTool(MapCenter + new Vector2Short(i, 0));
    }

    [Fact]
    public void People_found_a_village_that_can_be_looked_at()
    {
        RunGame();
        PlaceHumans(3);
        WaitFor("Three settlers", () => Village.population.Value == 3, 2);
        ClickOnToolView(EToolType.SelectSettlement);
        UseTool(MapCenter);
        Assert.Contains(Get<UiRoot>().Descendants().OfType<Label>(), label => label.IsVisible && label.Text == Village.name.Value);
        Press("[SettlementInformationView] Button - Close");
        WaitFor("The map is free again", () => Get<IWindowState>().CurrentWindowName == WindowNames.GAME_HUD, 2);
    }

    [Fact]
    public void A_main_hut_stands_soon_and_a_crypt_ends_it_all()
    {
        RunGame();
        PlaceHumans(3);
        // A progress of 0 stands for a finished building here.
        bool isFinished(GameEntity entity) => entity is { isBuilding: true, objectType.Value: EObjectType.HumanMainHut, progress.Value: 0 };
        WaitFor("The main hut is finished", () => Get<GameContext>().GetEntities().Any(isFinished), 240);
        ClickOnToolView(EToolType.ZombieHouse);
        // Tries tiles until the crypt has enough room beside the hut
        for (int x = -2; All(EObjectType.ZombieHouse).Length == 0; x++) UseTool(MapCenter + new Vector2Short(x, -3));
        // Three humans were placed, so three deaths count as the end even if the population is not
        // 0 at that moment.
        WaitFor("Everybody is gone", () => Village.population.Value == 0 || Village.deaths.Value >= 3, 400);
    }

    [Fact]
    public void A_village_stays_behind_with_its_world()
    {
        RunGame();
        PlaceHumans(3);
        // The uid is kept because `Village` cannot be read once the world has been replaced and no
        // settlement is left.
        var first = Village.uid.Value;
        // Waits until the village's bot has collectors at work, so there is live state that the
        // change of world must clear.
        WaitFor("They gather wood", () => Get<ISettlementBotContextsHolder>().Find(first)!.ItemsCollectors.Count > 0, 20);
        Press("[MenuView] Button - Menu");
        Press("[MenuView] Button - NewGame");
        Press("[CreateWorldView] Button - Create");
        Press("[ConfirmationView] Button - Ok");
        WaitFor("Back on the map", () => Get<IWindowState>().CurrentWindowName == WindowNames.GAME_HUD, 10);
        Assert.Empty(Get<SettlementContext>().GetEntities());
        Assert.Empty(Get<ISettlementBotContextsHolder>().Contexts);
        PlaceHumans(1);
        WaitFor("A new village", () => Village.population.Value == 1, 2);
    }

    [Fact]
    public void Settlers_whose_village_was_flooded_build_another_main_hut()
    {
        RunGame();
        PlaceHumans(3);
        bool hasHouse() => All(EObjectType.HumanMainHut).Any(hut => hut.IsProgressComplete());
        WaitFor("The main hut is finished", hasHouse, 240);
        // The field must exist before the flood, since field tiles are the land that the loop
        // below leaves dry.
        WaitFor("A field", () => Village.gardenBed.Value.Count > 0, 60);
        foreach (var building in World.GetEntities().Where(e => e.isBuilding)) building.ReplaceHealth(0);
        // The old hut has to be gone before `hasHouse` is asked again, or the last wait would be
        // met by it at once.
        WaitFor("Only fields are left", () => !World.GetEntities().Any(e => e.isBuilding), 5);
        // Walks through every point of the village's land and turns it into ocean ground. Points
        // without a map entity and garden beds are skipped, so the village keeps its fields but
        // loses the ground around them.
        foreach (var (_, land, _) in Village.grid.Value)
            for (int i = 0; i < land.Points; i++)
                if (Get<IMapEntityHolder>().GetEntityOrEmpty(land[i]) is { IsEmpty: false, tileType: not ETileType.GardenBed } tile)
                    Get<IMapService>().UpdateTileType(tile, ETileType.GroundOcean);
        WaitFor("Another main hut is finished", hasHouse, 300);
    }
}
