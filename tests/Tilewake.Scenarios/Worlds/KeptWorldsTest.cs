/*
 * Saves worlds, replaces them and loads them again, and compares the tile types or the saved state
 * before and after. `AKeptWorldTest` holds the steps that the cases share: opening the menu,
 * confirming, painting the centre and creating a world. `Confirm` also carries the game through
 * the change of worlds, so a case can go on as soon as it returns. `KeepWorld` uses slot 1
 * throughout and ends outside the menu windows, ready for `OpenFromMenu`.
 */
using Tilewake.Ui.Framework;
using Tilewake.Ui.Screens;

namespace Tilewake.Scenarios;

/// <summary>Saves and loads worlds through the user interface.</summary>
public abstract class AKeptWorldTest : AGameTest
{
    /// <summary>Gives each new world the next seed.</summary>
    sealed class SeedProvider : ISeedProvider
    {
        /// <summary>
        /// Reading `Seed` changes it: the first read gives 777, the next 778. Two worlds made in
        /// one test therefore start from different seeds, which the comparisons of their tiles rely
        /// on.
        /// </summary>
        int seed = 777;
        public int Seed => seed++;
    }

    protected override void SubstituteResources()
    {
        Mock.MapWithSize(64);
        ResourceSubstitute.ReplaceSubstitute<ISeedProvider>(new SeedProvider());
    }

    protected void OpenFromMenu(string button)
    {
        Press("[MenuView] Button - Menu");
        Press(button);
    }

    protected void Confirm()
    {
        Press("[ConfirmationView] Button - Ok");
        // Draws frames while the worlds change. A small screen is enough and faster
        var size = Host.ScreenSize;
        Host.ScreenSize = new(160, 90);
        // Each round draws the current state and then advances one frame, so drawing also happens
        // in the middle of the change.
        for (int i = 0; i < 8; i++)
        {
            Host.Look(Game.Loop);
            SkipFrames(1);
        }
        // The old size returns before the caller goes on to press buttons.
        Host.ScreenSize = size;
        AssertUiViewInactive<WaitingView>(2);
        AssertUiViewInactive<ConfirmationView>(2);
    }

    protected void Paint(EToolType tool)
    {
        ClickOnToolCategoryTab(EToolCategory.Landscape);
        ClickOnToolView(tool);
        UseTool(MapCenter);
    }

    protected void NewWorld()
    {
        OpenFromMenu("[MenuView] Button - NewGame");
        Press("[CreateWorldView] Button - Create");
        Confirm();
        // The next step may open the menu from the map, so the window must have changed back
        // first.
        WaitFor("Back on the map", () => Get<IWindowState>().CurrentWindowName == WindowNames.GAME_HUD, 5);
    }
}

public sealed class CreateNewWorldTest : AKeptWorldTest
{
    [Fact]
    public void CreateNewWorld_Test()
    {
        RunGame();
        // Taken before the change, because `Get<IMap>` shows the new tiles afterwards.
        var before = Get<IMap>().TileTypes.GetState();
        NewWorld();
        Assert.NotEqual(before, Get<IMap>().TileTypes.GetState());
        HasGameEntityType(EObjectType.Tree, count => count >= 10, 2);
        HasGameEntityType(EObjectType.Bush, count => count >= 10, 2);
        Assert.NotEmpty(GetCurrentVisibleTools());
    }
}

public sealed class KeptWorldsTest : AKeptWorldTest
{
    void KeepWorld()
    {
        OpenFromMenu("[MenuView] Button - Worlds");
        Press("[SelectWorldView] Button - WorldItem1");
        Press("[SaveLoadView] Button - Save");
        // Needs both the stored progress and the return to the slot's window; the progress alone
        // could be there while another window is still in front.
        WaitFor("World saved",
            () => Get<ISaveOrLoadWorldService>().HasProgress(1) && Get<IWindowState>().CurrentWindowName == WindowNames.SAVE_LOAD_WORLD,
            10);
        Assert.True(Get<IWorldPreviewService>().HasPreview(1));
        // Leaves the nested windows in one step, so that the menu button can be pressed next.
        Get<Loom.Signals.SignalBus>().Fire(new SignalOpenRootWindow(), EWindowLayer.Local);
    }

    [Fact]
    public void A_world_in_a_slot_comes_back_with_what_the_player_did_to_it()
    {
        RunGame();
        Paint(EToolType.Rock);
        // The snapshot is taken after painting and before saving, so it includes the rock and
        // equals what goes into the slot.
        var painted = Get<IMap>().TileTypes.GetState();
        KeepWorld();
        NewWorld();
        // Makes sure that the new world differs; otherwise the final comparison would pass without
        // anything being loaded.
        Assert.NotEqual(painted, Get<IMap>().TileTypes.GetState());

        OpenFromMenu("[MenuView] Button - Worlds");
        Press("[SelectWorldView] Button - WorldItem1");
        Press("[SaveLoadView] Button - Load");
        Confirm();
        SkipFrames(3);
        Assert.Equal(ETileType.Rock, TypeOf(MapCenter));
        Assert.Equal(painted, Get<IMap>().TileTypes.GetState());
    }

    [Fact]
    public void A_slot_with_a_world_but_without_its_picture_is_not_called_empty()
    {
        RunGame();
        KeepWorld();
        Get<IWorldPreviewService>().RemovePreview(1);
        OpenFromMenu("[MenuView] Button - Worlds");
        var slots = Get<SelectWorldView>().UiSelectWorldCollection;
        // Slot 0 was never used and shows the text for an empty slot. Slot 1 has lost its picture
        // but still holds the world, so it must not show it.
        Assert.Equal((true, false), (slots[0].EmptyText.IsVisible, slots[1].EmptyText.IsVisible));
        Press("[SelectWorldView] Button - WorldItem1");
        Assert.False(Get<SaveLoadView>().EmptyText.IsVisible);
        Press("[SaveLoadView] Button - Delete");
        Confirm();
        // Deleting the world, unlike removing its picture, does make the slot empty.
        Assert.True(Get<SaveLoadView>().EmptyText.IsVisible);
    }
}

public sealed class SaveLoadTest : AKeptWorldTest
{
    [Fact]
    public void SaveLoadWorld_Test()
    {
        RunGame();
        Paint(EToolType.Hill);
        var expected = SaveWorld();
        Assert.Equal(expected, LoadWorld());
        // Equal saves do not show whether plants are drawn, so their sprite and map position are
        // checked on the loaded entities.
        Assert.All(World.GetEntities().Where(e => e.isPlant), plant => Assert.True(plant.hasSprite && plant.hasMapPosition));
    }
}
