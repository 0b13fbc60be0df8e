using Loom.Drawing;
using Loom.Frames;
using Loom.Signals;
using Loom.Trees;
using Loom.Trees.Steps;
using Loom.Ui;
using R3;
using Tilewake.Tools;
using Tilewake.Ui.Framework;
using Tilewake.Ui.Screens;

namespace Tilewake.Tutorial;

/// <summary>
/// The tasks that the steps of the tutorial consist of. Each one restores the screen when it ends, also when the world ends first.
/// </summary>
public sealed class TutorialTasks(SignalBus signalBus, IWindowsController windows, TutorialBackgroundView background, IUiFilter filter,
    IEnumerable<IWindowsController> layers, Pointers pointers, FingersView fingers, Clock clock)
{
    /// <summary>
    /// IUiFilter removes panels and buttons from the hits, so the map beneath them would get their touches. This filter removes the map
    /// there.
    /// </summary>
    sealed class CoveredMap(DrawView map, UiNode background) : IHitFilter
    {
        public void Prune(List<UiNode> hits)
        {
            if (hits.Exists(node => node != map && node.Root == map.Root && !node.IsInside(background))) hits.Remove(map);
        }
    }

    /// <summary>The usual size of the bright circle around the control to press.</summary>
    public const float Light = 600;

    const float Swipe = 25;

    /// <summary>Blocks all touches until <see cref="Unlock"/>.</summary>
    public void Lock() => filter.BlockAll = true;

    public void Unlock() => filter.BlockAll = false;

    /// <summary>Opens the dark background, which catches every touch.</summary>
    public StepNode OpenWindowTask() => new Do(() =>
    {
        background.Opacity = 1;
        signalBus.OpenWindow<TutorialBackgroundWindow>(EWindowLayer.Local);
    });

    public StepNode OpenTextTutorialWindowTask(string message, bool closesByTap = true) =>
        new Do(() => signalBus.Fire(new SignalOpenTextTutorialWindow(message, closesByTap)));
    public StepNode OpenTutorialWindowTask(string message, Sprite icon) =>
        new Do(() => signalBus.Fire(new SignalOpenTutorialWindow(message, icon)));

    /// <summary>Closes all windows of the tutorial that lie on top.</summary>
    public StepNode BackWindowTask() => new Do(() =>
    {
        while (windows.Windows.FirstOrDefault() is ATutorialWindow) signalBus.BackWindow(EWindowLayer.Local);
        // The background of the tutorial may lie beneath a window that the player was told to open, and can only be closed with that. Until
        // then it is invisible
        background.Opacity = 0;
    });

    /// <summary>Closes all windows of the tutorial, also those that lie beneath others, and leaves the game to the player.</summary>
    public void Leave()
    {
        Unlock();
        while (windows.Windows.Any(window => window is ATutorialWindow)) signalBus.CloseWindow<ATutorialWindow>(EWindowLayer.Local);
    }

    /// <summary>Waits for a tap anywhere.</summary>
    public StepNode WaitTutorialViewClosedTask() => WaitClickOnButtonTask(() => background.BackgroundButton);

    /// <param name="button">Is evaluated in each frame, because the button may be replaced.</param>
    public static StepNode WaitClickOnButtonTask(Func<Button?> button) =>
        new WaitObservableUnitTask(() => button()?.OnClickAsObservable());

    /// <summary>Waits for the end of a press, wherever the pointer is by then.</summary>
    public static StepNode WaitReleaseTask(HoldButton button)
    {
        var releases = button.OnHoldAsObservable().Where(isDown => !isDown).AsUnitObservable();
        return new WaitObservableUnitTask(() => releases);
    }

    public static StepNode WaitToggleActiveTask(Func<Toggle?> toggle) =>
        new Do(() => toggle() is { IsOn: true } ? ETaskStatus.Success : ETaskStatus.Continue);

    /// <summary>Waits until the energy of the first human is collected.</summary>
    public static StepNode WaitClickOnBubbleTask(FirstHuman human) =>
        new Do(() => human.HasEnergy ? ETaskStatus.Continue : ETaskStatus.Success);

    /// <summary>Waits until the player has drawn a line on the map, not only a dot. Not in use.</summary>
    public static StepNode WaitDrawSwipeCompleteActiveTask(DrawView map)
    {
        var swipes = map.Up.Where(touch => Vector2.Distance(touch.Start, touch.Position) > Swipe).AsUnitObservable();
        return new WaitObservableUnitTask(() => swipes);
    }

    public static StepNode CompleteTutorialStepTask(TutorialEntity step) => new Do(() => step.isCompleted = true);

    /// <summary>Blocks all touches for some seconds, so that the player can watch.</summary>
    public StepNode Watch(float seconds) => new Around(Lock, new CustomWaitTime(clock, seconds), Unlock);

    public static StepNode WaitFor(Func<bool> condition) => new Do(() => condition() ? ETaskStatus.Success : ETaskStatus.Continue);

    /// <summary>Whether nothing lies over the map, neither a window nor a message.</summary>
    public bool IsOnlyMap => layers.Sum(layer => layer.Windows.Count) == 1;

    /// <summary>While the step runs, the map takes touches only where no panel or button lies over it.</summary>
    public StepNode TouchOnlyFree(DrawView map, StepNode step)
    {
        var covered = new CoveredMap(map, background);
        // Inserted before the tutorial's own filter, which removes the panels that this one looks for
        return new Around(() => pointers.Filters.Insert(0, covered), step, () => pointers.Filters.Remove(covered));
    }

    /// <summary>Points at one control and blocks all others, until the task <paramref name="wait"/> has ended.</summary>
    /// <param name="target">Is evaluated in each frame, because a list may have been filled again.</param>
    /// <param name="place">Where the hand points if not at the middle of the target.</param>
    public StepNode Point(Func<UiNode?> target, StepNode wait, bool fromBelow = false, float light = Light, UiNode? place = null) =>
        new PointTask(target, wait, background, filter, fromBelow ? fingers.UpRightFinger : fingers.DownFinger, light, place);

    public StepNode PointAndClick(Func<Button?> button, float light = Light) =>
        Point(button, WaitClickOnButtonTask(button), fromBelow: true, light);
}

/// <summary>Waits for something to happen after the task has begun.</summary>
sealed class WaitObservableUnitTask(Func<Observable<Unit>?> target) : AStepAction
{
    IDisposable subscription = Disposable.Empty;
    Observable<Unit>? stream;
    bool hasHappened;

    protected override void OnStart() => hasHappened = false;

    protected override ETaskStatus OnUpdate()
    {
        if (!hasHappened && target() is { } now && now != stream)
        {
            subscription.Dispose();
            stream = now;
            subscription = stream.Subscribe(_ => hasHappened = true);
        }
        return hasHappened ? ETaskStatus.Success : ETaskStatus.Continue;
    }

    protected override void OnExit()
    {
        subscription.Dispose();
        stream = null;
    }
}

sealed class PointTask(Func<UiNode?> target, StepNode wait, TutorialBackgroundView background, IUiFilter filter, FingerView finger,
    float light, UiNode? place) : AStepAction
{
    // The task waits for a target that is missing, but no longer than so many frames, so that the player is never stuck in the tutorial
    const int Patience = 10 * Clock.FramesPerSecond;

    // An id that no node has, so that the filter lets nothing through
    const int Nothing = 0;

    UiNode? seen;
    int missing;

    protected override void OnStart()
    {
        missing = 0;
        PointAt(null);
    }

    protected override ETaskStatus OnUpdate()
    {
        var now = target() is { IsVisible: true, IsInteractable: true } there ? there : null;
        if (now != seen) PointAt(now);
        if (now is not null) Show(now);
        var status = wait.Update();
        missing = now is null ? missing + 1 : 0;
        return status == ETaskStatus.Continue && missing > Patience ? ETaskStatus.Success : status;
    }

    void Show(UiNode node)
    {
        for (var around = node.Parent; around is not null; around = around.Parent) (around as ScrollArea)?.Reveal(node);
        background.ShowMask(place ?? node, light);
    }

    void PointAt(UiNode? node)
    {
        Release();
        seen = node;
        filter.SetFilter(node?.Id ?? Nothing);
        if (node is not null) finger.Show(place ?? node);
    }

    void Release()
    {
        filter.DropFilter();
        finger.Hide();
        background.HideMask();
    }

    protected override void OnExit()
    {
        wait.End();
        Release();
    }
}

/// <summary>
/// Waits until the player has created the first human by touching the map, which stays in its place meanwhile. After a touch where no human
/// can stand, the hand points at land again, since the place where it pointed may be flooded by now.
/// </summary>
sealed class WaitDrawClickCompleteActiveTask(DrawView map, FirstHuman human, TutorialCamera camera) : AStepAction
{
    // Frames between the touch and the creation of the human
    const int Frames = 3;

    IDisposable subscription = Disposable.Empty;
    int left;

    protected override void OnStart()
    {
        left = 0;
        subscription = Disposable.Combine(map.Up.Subscribe(_ => left = Frames), camera.Stay());
    }

    protected override ETaskStatus OnUpdate()
    {
        if (left == 0 || --left > 0) return ETaskStatus.Continue;
        if (human.Find() is not null) return ETaskStatus.Success;
        human.LookAtLand();
        return ETaskStatus.Continue;
    }

    protected override void OnExit() => subscription.Dispose();
}
