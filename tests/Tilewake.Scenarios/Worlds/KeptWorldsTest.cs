using Tilewake.Ui.Framework;
using Tilewake.Ui.Screens;

namespace Tilewake.Scenarios;

/// <summary>Worlds are kept and come back, all through the interface.</summary>
public sealed class KeptWorldsTest : AGameTest
{
    protected override void SubstituteResources() => Mock.MapWithSize(32);

    void OpenFromMenu(string button)
    {
        Press("[MenuView] Button - Menu");
        Press(button);
    }

    void Confirm()
    {
        Press("[ConfirmationView] Button - Ok");
        // The screen is painted also while one world gives way to another; a small one is enough
        var size = Host.ScreenSize;
        Host.ScreenSize = new(160, 90);
        for (int i = 0; i < 8; i++)
        {
            Host.Look(Game.Loop);
            SkipFrames(1);
        }
        Host.ScreenSize = size;
        WaitFor("Work done", () => Get<IWindowState>().CurrentWindowName is not (WindowNames.WAITING or WindowNames.CONFIRMATION), 10);
    }

    void Paint(EToolType tool)
    {
        ClickOnToolCategoryTab(EToolCategory.Landscape);
        ClickOnToolView(tool);
        UseTool(MapCenter);
    }

    void NewWorld()
    {
        OpenFromMenu("[MenuView] Button - NewGame");
        Press("[CreateWorldView] Button - Create");
        Confirm();
        WaitFor("Back on the map", () => Get<IWindowState>().CurrentWindowName == WindowNames.GAME_HUD, 5);
        Assert.True(World.GetEntities().Any(e => e.isTree) && World.GetEntities().Any(e => e.isBush));
        Assert.NotEmpty(Get<ToolPanelView>().ToolPooledCollection);
    }

    [Fact]
    public void A_world_in_a_slot_comes_back_with_what_the_player_did_to_it()
    {
        RunGame();
        Paint(EToolType.Rock);
        var painted = Get<IMap>().TileTypes.GetState();

        OpenFromMenu("[MenuView] Button - Worlds");
        Press("[SelectWorldView] Button - WorldItem1");
        Press("[SaveLoadView] Button - Save");
        WaitFor("World saved",
            () => Get<ISaveOrLoadWorldService>().HasProgress(1) && Get<IWindowState>().CurrentWindowName == WindowNames.SAVE_LOAD_WORLD,
            10);
        Assert.True(Get<IWorldPreviewService>().HasPreview(1));
        Get<Loom.Signals.SignalBus>().Fire(new SignalOpenRootWindow(), EWindowLayer.Local);
        NewWorld();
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
    public void The_next_start_goes_on_with_the_same_world()
    {
        RunGame();
        Paint(EToolType.Hill);
        // What stood there is gone after a moment
        SkipFrames(30);
        int plants = Get<GameContext>().GetEntities().Count(e => e.isPlant);
        var land = Get<IMap>().TileTypes.GetState();
        RunGame();
        Assert.Equal(land, Get<IMap>().TileTypes.GetState());
        Assert.InRange(Get<GameContext>().GetEntities().Count(e => e.isPlant), plants - 2, plants + 2);
        Assert.All(Get<GameContext>().GetEntities().Where(e => e.isPlant), plant => Assert.True(plant.hasSprite && plant.hasMapPosition));
    }
}
