using Loom.Frames;
using Loom.Input;
using Loom.Ui;
using Tilewake.Presentation;
using Tilewake.Ui.Framework;
using Tilewake.Ui.Screens;

namespace Tilewake.Scenarios;

/// <summary>
/// A scenario plays the real game without a window: it presses what a player presses, touches the map where he touches it, and waits for
/// what he would see. Its data folder is its own, so the first start is always one with nothing saved.
/// </summary>
public abstract partial class AGameTest : IDisposable
{
    const float MapTap = 0.1f, Patience = 2, SavePatience = 60;
    const int ClosestTileReach = 30;

    // The worlds of other seeds have other chances: ./test seeds plays with twelve of them
    static readonly uint seed = uint.Parse(Environment.GetEnvironmentVariable("TILEWAKE_SEED") ?? "1");

    readonly string folder = Directory.CreateTempSubdirectory("tilewake").FullName;
    GameFixture? fixture;

    protected AGameTest()
    {
        ResourceSubstitute.Clear();
        Mock.LockedToolsDatabase.Apply();
        SubstituteResources();
    }

    /// <summary>Whether the player is a new one, whom the game shows around.</summary>
    protected virtual bool EnableTutorial => false;

    /// <summary>What the scenario needs to be different, before the game starts.</summary>
    protected virtual void SubstituteResources() { }

    protected Game Game => (fixture ?? throw new InvalidOperationException("The game does not run yet")).Game;
    protected HeadlessHost Host => fixture!.Host;
    protected T Get<T>() where T : notnull => Game.Resolve<T>();

    void End()
    {
        fixture?.Dispose();
        fixture = null;
    }

    GameFixture Begin()
    {
        End();
        return fixture = new GameFixture(seed, folder, EnableTutorial);
    }

    /// <summary>Starts the game, or ends it and starts it again with what it has saved.</summary>
    protected void RunGame() => Begin().Enter();

    /// <summary>Ends the game, and the next one starts as if it had never been played.</summary>
    protected void ClearPersistence()
    {
        End();
        foreach (string file in Directory.GetFiles(folder)) File.Delete(file);
    }

    /// <summary>Starts it as if it had never been played, with a world of one kind of ground.</summary>
    protected void RunGame(int size, ETileType ground)
    {
        ClearPersistence();
        Mock.MapWithSize(size, ground);
        RunGame();
    }

    /// <summary>Starts the game again with the world that it has saved by itself, without the one that it saves when it ends.</summary>
    /// <returns>The world at the moment in which it is there again.</returns>
    protected GameState LoadWorld()
    {
        string[] files() => Directory.GetFiles(folder, "auto_wdf*");
        var saved = files().ToDictionary(file => file, File.ReadAllBytes);
        End();
        foreach (string file in files()) File.Delete(file);
        foreach (var (file, bytes) in saved) File.WriteAllBytes(file, bytes);
        Begin();
        WaitFor("The saved world", () => Game.Scene is not null && Get<WorldContext>().isLoaded, Patience);
        var state = GetGameState();
        fixture!.Enter();
        return state;
    }

    /// <summary>Lets the game save the world by itself.</summary>
    /// <param name="moment">Waits for a save that begins when this is so.</param>
    /// <returns>The world that it saves.</returns>
    protected GameState SaveWorld(Func<bool>? moment = null)
    {
        var progress = Get<IProgressService>();
        // Frame by frame: without a window a save is on its way for no longer than that
        for (float left = SavePatience; !progress.IsSaveInProgress || moment?.Invoke() == false; left -= 1f / Clock.FramesPerSecond)
        {
            Assert.True(left > 0, "Operation timed out: Wait save progress");
            SkipFrames(1);
        }
        var state = GetGameState();
        WaitFor("Wait save compete", () => !progress.IsSaveInProgress, SavePatience);
        return state;
    }

    protected void SkipFrames(int count) => fixture!.Run(count);
    protected void Wait(float seconds) => SkipFrames((int)MathF.Ceiling(seconds * Clock.FramesPerSecond));

    protected void WaitFor(ICondition condition, float seconds) =>
        Assert.True(Game.StepUntil(condition.Satisfied, seconds), "Operation timed out: " + condition);

    protected void WaitFor(string name, Func<bool> condition, float seconds) => WaitFor(new BoolCondition(condition, name), seconds);

    /// <summary>It has to be so when the time has passed, whatever was before.</summary>
    protected void AfterFor(ICondition condition, float seconds)
    {
        Wait(seconds);
        WaitFor(condition, 0);
    }

    protected void AssertUiViewActive<TView>(float seconds) where TView : UiView =>
        WaitFor($"Active view({typeof(TView).Name})", () => Get<TView>().IsShow, seconds);
    protected void AssertUiViewInactive<TView>(float seconds) where TView : UiView =>
        WaitFor($"Inactive view({typeof(TView).Name})", () => !Get<TView>().IsShow, seconds);

    protected void AssertToggle(string name, bool isOn) =>
        WaitFor(new ValueAppeared<Toggle, bool>(Get<UiRoot>(), name, toggle => toggle.IsOn, isOn), Patience);
    protected void AssertObjectInactive(string name) => WaitFor(new ObjectDisappeared(Get<UiRoot>(), name), Patience);

    UiNode Find(string name)
    {
        var condition = new ObjectAppeared(Get<UiRoot>(), name);
        WaitFor(condition, Patience);
        return condition.Obj!;
    }

    protected void Press(string name)
    {
        Assert.IsAssignableFrom<Button>(Find(name)).Press();
        SkipFrames(1);
    }

    /// <summary>Moves the map until nothing lies over the tile.</summary>
    Vector2 Show(Vector2Short tile)
    {
        Get<ISceneCamera>().Position = tile;
        return CenterScreen;
    }

    /// <summary>A tap on the map.</summary>
    protected void Click(Vector2Short tile) => Click(Show(tile), MapTap);

    protected Vector2 CenterScreen => (Vector2)Host.ScreenSize / 2;

    /// <summary>A touch that stays where it is for a while.</summary>
    protected void Click(Vector2 screen, float duration)
    {
        void touch(PointerPhase phase)
        {
            Host.Input.Pointers.Add(new(0, screen, Vector2.Zero, phase));
            SkipFrames(1);
        }
        touch(PointerPhase.Began);
        for (int i = 1; i < duration * Clock.FramesPerSecond; i++) touch(PointerPhase.Stationary);
        touch(PointerPhase.Ended);
        SkipFrames(1);
    }

    /// <summary>A tap on the nearest tile of a kind.</summary>
    protected void ClickOnClosestTile(Vector2Short from, ETileType type) => Click(FindClosestTile(from, type));

    Vector2Short FindClosestTile(Vector2Short from, ETileType type)
    {
        var tiles = Get<IMapEntityHolder>();
        for (int ring = 0; ring < ClosestTileReach; ring++)
            for (int y = -ring; y <= ring; y++)
                for (int x = -ring; x <= ring; x += Math.Abs(y) == ring ? 1 : Math.Max(1, 2 * ring))
                    if (tiles.GetEntityOrEmpty(from + new Vector2Short(x, y)) is { IsEmpty: false } tile && tile.tileType == type)
                        return tile.tilePosition;
        Assert.Fail($"There is no {type} near {from}");
        return default;
    }

    protected void UseTool(Vector2Short tile, int times = 1)
    {
        for (; times > 0; times--) Click(tile);
    }

    /// <summary>Draws on one tile for a while.</summary>
    protected void HoldTool(Vector2Short tile, float duration)
    {
        Press("[BrushButtonView] Toggle - DrawMode");
        Click(Show(tile), duration);
        Press("[BrushButtonView] Toggle - DrawMode");
    }

    protected void ClickOnToolCategoryTab(EToolCategory category) => Press($"[ToolPanelView] Button - {category}TabItemView");

    protected IEnumerable<TView> GetViews<TView>() where TView : UiNode =>
        Get<UiRoot>().Descendants().OfType<TView>().Where(view => view.IsVisible);

    protected EToolType[] GetCurrentVisibleTools() =>
        [.. Get<ToolPanelView>().ToolPooledCollection.Select(item => item.ToolType).OfType<EToolType>()];

    protected void ClickOnToolView(EToolType tool)
    {
        var item = Get<ToolPanelView>().ToolPooledCollection.FirstOrDefault(i => i.ToolType == tool);
        Assert.True(item is not null, $"The panel does not show {tool}");
        Press(item.Name);
        AssertToggle(item.Name, true);
        Assert.Equal(tool, Get<IToolService>().CurrentTool);
    }

    /// <summary>Takes a tool out of the tab that it lies in.</summary>
    protected void Take(EToolType tool)
    {
        ClickOnToolCategoryTab(Get<IToolsDatabase>().GetToolCategory(tool));
        ClickOnToolView(tool);
    }

    protected void SelectBrush(string name, int size)
    {
        Press("[BrushButtonView] Button - Brush");
        Press($"[BrushSelectView] BrushItemView - {name}_{size}");
        WaitFor("Brush selected", () => Get<InputContext>().IsCurrentBrush(name, size), Patience);
    }

    protected Vector2Short MapCenter => new(Get<IMapSettings>().MapSetting.Width / 2, Get<IMapSettings>().MapSetting.Height / 2);
    protected ETileType TypeOf(Vector2Short tile) => Get<IMap>().TileTypes.Get(tile);
    protected bool HasTile(ETileType type) => Get<IMap>().TileTypes.ValueArray.Contains(type);

    public void Dispose()
    {
        fixture?.Dispose();
        ResourceSubstitute.Clear();
        Directory.Delete(folder, recursive: true);
        GC.SuppressFinalize(this);
    }
}
