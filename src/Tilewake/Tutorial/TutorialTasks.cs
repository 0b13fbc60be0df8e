using Loom.Drawing;
using Loom.Frames;
using Loom.Signals;
using Loom.Trees;
using Loom.Trees.Steps;
using Loom.Ui;
using R3;
using Tilewake.Presentation;
using Tilewake.Tools;
using Tilewake.Ui.Framework;
using Tilewake.Ui.Screens;

namespace Tilewake.Tutorial;

/// <summary>
/// What the steps of the tour are made of. Each task leaves the screen as it found it, also when the world ends before it does.
/// </summary>
public sealed class TutorialTasks(SignalBus signalBus, IWindowsController windows, TutorialBackgroundView background, IUiFilter filter,
    FingersView fingers, Clock clock)
{
    /// <summary>The usual size of the light on what is to be pressed.</summary>
    public const float Light = 600;

    const float Swipe = 25;

    /// <summary>The dark background, which catches every touch.</summary>
    public StepNode OpenWindowTask() => new Do(() =>
    {
        background.Opacity = 1;
        signalBus.OpenWindow<TutorialBackgroundWindow>(EWindowLayer.Local);
    });

    public StepNode OpenTextTutorialWindowTask(string message, bool closesByTap = true) =>
        new Do(() => signalBus.Fire(new SignalOpenTextTutorialWindow(message, closesByTap)));
    public StepNode OpenTutorialWindowTask(string message, Sprite icon) =>
        new Do(() => signalBus.Fire(new SignalOpenTutorialWindow(message, icon)));

    /// <summary>Closes what the tour has opened, down to the first window of the game itself.</summary>
    public StepNode BackWindowTask() => new Do(CloseWindows);

    public void CloseWindows()
    {
        while (windows.Windows.FirstOrDefault() is ATutorialWindow) signalBus.BackWindow(EWindowLayer.Local);
        // One may lie beneath a window that the player was told to open; it goes together with that
        background.Opacity = 0;
    }

    /// <summary>A tap anywhere.</summary>
    public StepNode WaitTutorialViewClosedTask() => WaitClickOnButtonTask(() => background.BackgroundButton);

    /// <param name="button">Is asked in each frame: another one may have taken its place.</param>
    public static StepNode WaitClickOnButtonTask(Func<Button?> button) =>
        new WaitObservableUnitTask(() => button()?.OnClickAsObservable());

    public static StepNode WaitToggleActiveTask(Func<Toggle?> toggle) =>
        new Do(() => toggle() is { IsOn: true } ? ETaskStatus.Success : ETaskStatus.Continue);

    /// <summary>Until nobody has energy left to give.</summary>
    public static StepNode WaitClickOnBubbleTask(FirstHuman human) =>
        new Do(() => human.HasEnergy ? ETaskStatus.Continue : ETaskStatus.Success);

    /// <summary>A line that is drawn on the map, not only a dot.</summary>
    public static StepNode WaitDrawSwipeCompleteActiveTask(DrawView map)
    {
        var swipes = map.Up.Where(touch => Vector2.Distance(touch.Start, touch.Position) > Swipe).AsUnitObservable();
        return new WaitObservableUnitTask(() => swipes);
    }

    public static StepNode CompleteTutorialStepTask(TutorialEntity step) => new Do(() => step.isCompleted = true);

    /// <summary>Lets nothing be touched for some seconds, so that the player can watch.</summary>
    public StepNode Watch(float seconds) => new Around(() => filter.BlockAll = true, Wait(seconds), () => filter.BlockAll = false);

    /// <summary>Leaves the player alone for some seconds.</summary>
    public StepNode Wait(float seconds) => new CustomWaitTime(clock, seconds);

    /// <summary>Leaves the player alone until something is so, or for some seconds.</summary>
    public StepNode WaitFor(Func<bool> condition, float atMost)
    {
        double end = 0;
        return new Do(() => condition() || clock.Time >= end ? ETaskStatus.Success : ETaskStatus.Continue, () => end = clock.Time + atMost);
    }

    /// <summary>
    /// Points at one thing and lets nothing else be touched, as long as another task waits for what the player does with it.
    /// </summary>
    /// <param name="target">Is asked in each frame: a list may have been filled anew.</param>
    /// <param name="place">Where the hand points, if not at the middle of the target.</param>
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
            subscription = (stream = now).Subscribe(_ => hasHappened = true);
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
    // What cannot be pressed for so many frames is not waited for: the player is never caught in the tour
    const int Patience = Clock.FramesPerSecond;

    // The id of no node at all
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
        if (now is not null) background.ShowMask(place ?? now, light);
        var status = wait.Update();
        missing = now is null ? missing + 1 : 0;
        return status == ETaskStatus.Continue && missing > Patience ? ETaskStatus.Success : status;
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

/// <summary>Waits until a touch of the map has brought the first human.</summary>
sealed class WaitDrawClickCompleteActiveTask(DrawView map, FirstHuman human, ICameraService camera) : AStepAction
{
    // From the touch to the human
    const int Frames = 3;

    IDisposable subscription = Disposable.Empty;
    int left;

    protected override void OnStart() => (left, subscription) = (0, map.Up.Subscribe(_ => left = Frames));

    protected override ETaskStatus OnUpdate()
    {
        camera.StopMoveCamera();
        return left > 0 && --left == 0 && human.Find() is not null ? ETaskStatus.Success : ETaskStatus.Continue;
    }

    protected override void OnExit() => subscription.Dispose();
}
