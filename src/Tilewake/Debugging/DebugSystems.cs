/*
 * Gives developers control over a running world and shows them how it performs. Some systems apply
 * the debug settings once, when the world begins; others look at the keys in each execution; the
 * rest connect the controls of DebugView to the clock, the energy, the technologies and the
 * drawing. Those that start a subscription in Initialize and keep it in a field end it in Dispose,
 * where Disposable.Empty makes the call harmless if Initialize never ran.
 */
using System.Diagnostics;
using Loom.Frames;
using Loom.Input;
using Loom.Ui;
using R3;
using Tilewake.Frame;
using Tilewake.Living;
using Tilewake.Messages;
using Tilewake.Outside;
using Tilewake.Persistence;
using Tilewake.Presentation;
using Tilewake.Progression;

namespace Tilewake.Debugging;

/// <summary>
/// Replaces the balance instead of adding to it, so an enabled setting with 0 coins begins the
/// world with none.
/// </summary>
[DebugSystem]
public sealed class DebugStartCoinsSystem(IDebugSettingsDatabase settings, IBalanceState balance) : IInitializeSystem
{
    public void Initialize()
    {
        if (settings.DebugStartCoins is { IsEnabled: true } start) balance.Coins.Set(start.Coins);
    }
}

/// <summary>
/// Works like DebugStartCoinsSystem: if enabled, the energy becomes exactly the set amount, even 0.
/// </summary>
[DebugSystem]
public sealed class DebugStartEnergySystem(IDebugSettingsDatabase settings, IBalanceState balance) : IInitializeSystem
{
    public void Initialize()
    {
        if (settings.DebugStartEnergy is { IsEnabled: true } start) balance.Energy.Value = start.Energy;
    }
}

/// <summary>Applies the settings for the tutorial before other systems read whether this is the first start.</summary>
[DebugSystem]
public sealed class DebugInitializeSettingsSystem(TutorialContext tutorial, IDebugSettingsDatabase settings, IDao<TutorialDto> dao,
    ITutorialService service) : IInitializeSystem
{
    public void Initialize()
    {
        // Switching the tutorial off wins over AlwaysStartTutorial. With the tutorial on and
        // AlwaysStartTutorial off, neither branch runs and the saved progress decides. Each branch
        // changes both the saved state and the flag, so that this run and the next agree.
        if (!settings.EnableTutorial)
        {
            service.SaveCompleteTutorial();
            tutorial.isFirstStart = false;
        }
        else if (settings.AlwaysStartTutorial)
        {
            dao.Remove();
            tutorial.isFirstStart = true;
        }
    }
}

/// <summary>
/// Sets back the energy counted towards the daily limit, not the energy that the player owns.
/// </summary>
[DebugSystem]
public sealed class DebugResetCollectedEnergySystem(IDailyEnergyState energy, IDebugSettingsDatabase settings) : IInitializeSystem
{
    public void Initialize()
    {
        if (settings.ResetCollectedEnergy) energy.Collected.Value = 0;
    }
}

/// <summary>Keeps all units hungry.</summary>
[DebugSystem]
public sealed class DebugAllEnemiesSpawnHungerSystem(GameContext game, IDebugSettingsDatabase settings)
    : ReactiveSystem<GameEntity>(game, GameMatcher.Hunger)
{
    /// <summary>
    /// Hunger may be gone, or the unit destroyed, between the change that was noticed and this
    /// check.
    /// </summary>
    protected override bool Filter(GameEntity entity) =>
        settings.AllEnemiesSpawnHunger && entity is { hasHunger: true, isDestroyed: false };

    protected override void Execute(GameEntity entity) => entity.ReplaceHunger(0);
}

/// <summary>Shoots arrows at the mouse pointer while P is held.</summary>
[DebugSystem]
public sealed class DebugProjectileSystem(IProjectileService projectiles, ISceneCamera camera, InputFrame input) : IExecuteSystem
{
    public void Execute()
    {
        // Held, not Pressed: each execution shoots another arrow for as long as the key is down.
        // They all start from the same fixed point.
        if (input.Held.Contains(Key.P)) projectiles.Play(EProjectileType.Arrow, new(64), camera.ScreenToWorldPoint(input.Mouse), speed: 10);
    }
}

/// <summary>J gives wood to every settlement.</summary>
[DebugSystem]
public sealed class DebugSettlementSystem(SettlementContext context, IItemService items, InputFrame input) : IExecuteSystem
{
    readonly Group<SettlementEntity> settlements = context.GetGroup(SettlementMatcher.Uid);
    /// <summary>
    /// One list serves all settlements and every key press, so AddItems must leave it unchanged.
    /// </summary>
    readonly List<ItemVo> gift = [new(EItemType.Wood, 5)];

    public void Execute()
    {
        // Pressed, not Held, so that one key press gives one gift.
        if (!input.Pressed.Contains(Key.J)) return;
        foreach (var settlement in settlements) items.AddItems(settlement.uid.Value, gift);
    }
}

/// <summary>H hides the whole interface, and brings it back.</summary>
[DebugSystem]
public sealed class DebugUiHider(UiRoot game, DebugCanvas debug, InputFrame input) : IExecuteSystem
{
    bool isHidden;

    public void Execute()
    {
        if (!input.Pressed.Contains(Key.H)) return;
        isHidden = !isHidden;
        // Both layers follow this class's own flag. DebugButtonSystem sets game.IsActive too, and
        // the later of the two decides.
        game.IsActive = debug.Root.IsActive = !isHidden;
    }
}

/// <summary>Lets time run up to ten times as fast.</summary>
[DebugSystem]
public sealed class DebugTimeScaleSystem(DebugView view, Clock clock) : IInitializeSystem, IDisposeSystem
{
    const float MIN_VALUE = 1, MAX_VALUE = 10;

    IDisposable subscription = Disposable.Empty;

    public void Initialize()
    {
        view.TimeScaleSlider.Value = 0;
        // The prepended 0 runs the handler at once, so the clock and the label begin at X1 before
        // anyone moves the slider.
        subscription = view.TimeScaleSlider.OnValueChangedAsObservable().Prepend(0).Subscribe(value =>
        {
            // Only whole factors are used: a slider value of 0.25 gives 3.25, which becomes 3.
            clock.TimeScale = MathF.Round(float.Lerp(MIN_VALUE, MAX_VALUE, value));
            view.TimeScaleText.Text = $"TimeScale: X{clock.TimeScale:F0}";
        });
    }

    public void Dispose() => subscription.Dispose();
}

/// <summary>Counts the frames that are really drawn.</summary>
[DebugSystem]
public sealed class DebugFpsSystem(DebugView view, ITimeProvider timeProvider, FrameLoop loop)
    : UnscaledIntervalExecuteSystem(timeProvider, 0.5f), IInitializable, IDisposable
{
    readonly Stopwatch watch = Stopwatch.StartNew();
    IDisposable hook = Disposable.Empty;
    /// <summary>
    /// Drawings since the last update of the text. The drawing hook counts them, so executions
    /// without a drawing don't raise the number.
    /// </summary>
    int pictures;

    void IInitializable.Initialize() => hook = loop.AddDrawing((_, _) => pictures++);

    protected override void UpdateInterval()
    {
        // Divides by the time measured, not by the nominal 0.5 seconds, because an interval ends
        // only with a frame and may be longer: 30 drawings in 0.6 seconds are 50 FPS.
        view.FpsText.Text = $"FPS: {pictures / watch.Elapsed.TotalSeconds:F0}";
        pictures = 0;
        watch.Restart();
    }

    public void Dispose() => hook.Dispose();
}

/// <summary>
/// Writes the managed heap as TAM and the physical memory of the whole process as TRM. The heap is
/// read without forcing a collection, so garbage not yet collected counts too.
/// </summary>
[DebugSystem]
public sealed class DebugMemorySystem(DebugView view) : IExecuteSystem
{
    public void Execute()
    {
        // Spares the measuring and the new strings while nobody can see them.
        if (!view.RootGo.IsVisible) return;
        view.TotalAllocatedMemoryText.Text = "TAM: " + GC.GetTotalMemory(forceFullCollection: false).ToStringWithMemorySuffix();
        view.TotalReservedMemoryText.Text = "TRM: " + Environment.WorkingSet.ToStringWithMemorySuffix();
    }
}

/// <summary>A button that resets the daily limit of energy.</summary>
[DebugSystem]
public sealed class DebugDailyEnergySystem(DebugView view, IDailyEnergyState energy) : IInitializeSystem, IDisposeSystem
{
    IDisposable subscription = Disposable.Empty;

    /// <summary>
    /// The limit compares against this count, so at 0 the whole daily amount is open again.
    /// </summary>
    public void Initialize() => subscription = view.DropDailyLimitButton.OnClickAsObservable().Subscribe(_ => energy.Collected.Value = 0);
    public void Dispose() => subscription.Dispose();
}

[DebugSystem]
public sealed class DebugTechnologiesSystem(DebugView view, ITechnologyDatabase technologies, ITechnologiesState state)
    : IInitializeSystem, IDisposeSystem
{
    IDisposable subscription = Disposable.Empty;

    public void Initialize() => subscription = view.OpenAllTechnologiesButton.OnClickAsObservable().Subscribe(_ =>
    {
        // Goes through the whole table, including technologies that are already learned.
        foreach (var technology in technologies.Settings) state.SetLearned(technology.Type);
    });

    public void Dispose() => subscription.Dispose();
}

/// <summary>
/// The same button opens and closes the console, which goes on collecting lines while it is closed.
/// </summary>
public sealed class LogConsoleDebugButton(DebugView view, LogConsole console) : IInitializable
{
    public void Initialize() => view.ConsoleButton.OnClickAsObservable().Subscribe(_ => console.IsActive = !console.IsActive);
}

/// <summary>
/// OpenDebugButton opens the developers' panel. HideUiButton hides first the developers' tools, then also the game's own interface, and
/// then shows everything again.
/// </summary>
public sealed class DebugButtonSystem(DebugView view, DebugDraw draw, UiRoot game) : IInitializable
{
    /// <summary>
    /// 0 shows everything, 1 hides the developers' tools, 2 hides the game's interface as well; the
    /// next click leads back to 0.
    /// </summary>
    int hidden;

    public void Initialize()
    {
        view.OpenDebugButton.OnClickAsObservable().Subscribe(_ => view.RootGo.IsActive = !view.RootGo.IsActive);
        view.HideUiButton.OnClickAsObservable().Subscribe(_ =>
        {
            hidden = (hidden + 1) % 3;
            bool isShown = hidden == 0;
            // Opacity instead of IsActive: HideUiButton is in this group and must still take the
            // click that brings everything back.
            view.DebugViewGroup.Opacity = isShown ? 1 : 0;
            draw.IsHidden = !isShown;
            // An invisible panel would otherwise still catch clicks meant for the game.
            // HideUiButton is outside this group and stays usable.
            view.DebugPanelGroup.Interactable = view.DebugPanelGroup.BlocksRaycasts = isShown;
            game.IsActive = hidden < 2;
        });
    }
}
