using Loom.Frames;
using Loom.Input;
using Loom.Ui;
using Tilewake.Presentation;
using Tilewake.Ui.Framework;
using Tilewake.Ui.Screens;

namespace Tilewake.Scenarios;

/// <summary>
/// Base of the scenarios. They play the real game without a window: press its buttons, touch the map, and wait for what a player would see.
/// Each one has its own data folder, so its first start finds no files.
/// </summary>
public abstract partial class AGameTest : IDisposable
{
    const float MapTap = 0.1f, Patience = 2, SavePatience = 20;
    const int ClosestTileReach = 30;

    // Chance differs with the seed, so `./test seeds` runs the scenarios with twelve of them
    static readonly uint seed = uint.Parse(Environment.GetEnvironmentVariable("TILEWAKE_SEED") ?? "1");

    readonly string folder = Directory.CreateTempSubdirectory("tilewake").FullName;
    GameFixture? fixture;

    protected AGameTest()
    {
        ResourceSubstitute.Clear();
        Mock.LockedToolsDatabase.Apply();
        SubstituteResources();
    }

    /// <summary>Whether the game starts with the tutorial for new players.</summary>
    protected virtual bool EnableTutorial => false;

    /// <summary>Replaces tables and services before the game starts.</summary>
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

    /// <summary>Starts the game; if it runs already, ends it first and starts it again with what it has saved.</summary>
    protected void RunGame() => Begin().Enter();

    /// <summary>Ends the game and deletes its files, so that the next start is a first one.</summary>
    protected void ClearPersistence()
    {
        End();
        foreach (string file in Directory.GetFiles(folder)) File.Delete(file);
    }

    /// <summary>Starts the game without files, with a new world of one kind of ground.</summary>
    protected void RunGame(int size, ETileType ground)
    {
        ClearPersistence();
        Mock.MapWithSize(size, ground);
        RunGame();
    }

    /// <summary>Restarts the game with its latest auto save. The save that the game makes when it ends is discarded.</summary>
    /// <returns>The state of the world right after loading.</returns>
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

    /// <summary>Waits until the game saves the world by itself.</summary>
    /// <param name="moment">If given, waits for a save that begins while this is true.</param>
    /// <returns>The state of the world that was saved.</returns>
    protected GameState SaveWorld(Func<bool>? moment = null)
    {
        var progress = Get<IProgressService>();
        // Checks every frame, because without a window a save takes only one
        for (float left = SavePatience; !progress.IsSaveInProgress || moment?.Invoke() == false; left -= 1f / Clock.FramesPerSecond)
        {
            IsTrue(left > 0, "Operation timed out: Wait save progress");
            SkipFrames(1);
        }
        var state = GetGameState();
        WaitFor("Wait save compete", () => !progress.IsSaveInProgress, SavePatience);
        return state;
    }

    protected void ExpectError() => fixture!.ExpectError();

    protected void SkipFrames(int count) => fixture!.Run(count);
    protected void Wait(float seconds) => SkipFrames((int)MathF.Ceiling(seconds * Clock.FramesPerSecond));

    /// <summary>Fails if the condition is false. The message also tells the state of all units.</summary>
    void IsTrue(bool isSo, string message)
    {
        if (!isSo) Assert.Fail($"{message}\n{fixture!.TellUnits()}");
    }

    protected void WaitFor(ICondition condition, float seconds) =>
        IsTrue(Game.StepUntil(condition.Satisfied, seconds), "Operation timed out: " + condition);

    protected void WaitFor(string name, Func<bool> condition, float seconds) => WaitFor(new BoolCondition(condition, name), seconds);

    /// <summary>Waits for this time, and only then checks the condition.</summary>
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

    /// <summary>Moves the camera so that the tile is in the middle of the screen, where no panel covers it.</summary>
    Vector2 Show(Vector2Short tile)
    {
        Get<ISceneCamera>().Position = tile;
        return CenterScreen;
    }

    protected void Click(Vector2Short tile) => Click(Show(tile), MapTap);

    protected Vector2 CenterScreen => (Vector2)Host.ScreenSize / 2;

    /// <summary>Touches a point for some time without moving.</summary>
    protected void Click(Vector2 screen, float duration)
    {
        void touch(PointerPhase phase)
        {
            Host.Input.Pointers.Add(new(0, screen, phase));
            SkipFrames(1);
        }
        touch(PointerPhase.Began);
        for (int i = 1; i < duration * Clock.FramesPerSecond; i++) touch(PointerPhase.Moved);
        touch(PointerPhase.Ended);
        SkipFrames(1);
    }

    /// <summary>Taps on the nearest tile of this type.</summary>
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

    /// <summary>Uses the tool on one tile for some time, in draw mode.</summary>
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

    /// <summary>Opens the tab of the tool and selects it.</summary>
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
        // Fails if the game has logged an error
        try { fixture?.Dispose(); }
        finally
        {
            ResourceSubstitute.Clear();
            Directory.Delete(folder, recursive: true);
        }
        GC.SuppressFinalize(this);
    }
}
