using Loom.Frames;
using Loom.Motion;
using Loom.Signals;
using Loom.Ui;
using R3;

namespace Tilewake.Ui.Framework;

/// <summary>A small behaviour that a controller gives its view.</summary>
public interface IPanelHandler<TView> where TView : class
{
    TView View { get; }
    void Initialize(TView view, EWindowLayer layer);
}

public abstract class APanelHandler<TView> : IPanelHandler<TView> where TView : class
{
    public EWindowLayer Layer { get; private set; }
    public TView View { get; private set; } = null!;

    public virtual void Initialize(TView view, EWindowLayer layer)
    {
        View = view;
        Layer = layer;
    }
}

public interface IClosableView : IUiView
{
    Button CloseButton { get; }
}

public interface IBackgroundClosableView : IUiView
{
    Button BackgroundCloseButton { get; }
}

public interface ILoadingView : IUiView
{
    Slider LoadingSlider { get; }
}

public interface IClosableHandler : IPanelHandler<IClosableView>;

public interface IBackgroundClosableHandler : IPanelHandler<IBackgroundClosableView>;

public interface ILoadingHandler : IPanelHandler<ILoadingView>;

/// <summary>Closes the window that a view belongs to with each click on its close button.</summary>
public sealed class ClosableHandler(SignalBus signalBus) : APanelHandler<IClosableView>, IClosableHandler
{
    public override void Initialize(IClosableView view, EWindowLayer layer)
    {
        base.Initialize(view, layer);
        view.CloseButton.OnClickAsObservable().Subscribe(_ => signalBus.CloseWindowOf(view, layer));
    }
}

/// <summary>Closes the window on a tap beside it, once each time that it is shown.</summary>
public sealed class BackgroundClosableHandler(SignalBus signalBus) : APanelHandler<IBackgroundClosableView>, IBackgroundClosableHandler
{
    bool isArmed = true;

    public override void Initialize(IBackgroundClosableView view, EWindowLayer layer)
    {
        base.Initialize(view, layer);
        view.BackgroundCloseButton.ActiveChanged += active => isArmed |= active;
        view.BackgroundCloseButton.OnClickAsObservable().Subscribe(_ =>
        {
            if (!isArmed) return;
            isArmed = false;
            signalBus.CloseWindowOf(view, layer);
        });
    }
}

/// <summary>Closes a dialog by its close button or a tap beside it.</summary>
public sealed class DialogHandler(IClosableHandler closable, IBackgroundClosableHandler backgroundClosable)
{
    public void Initialize<TView>(TView view, EWindowLayer layer) where TView : IClosableView, IBackgroundClosableView
    {
        closable.Initialize(view, layer);
        backgroundClosable.Initialize(view, layer);
    }
}

/// <summary>Moves a loading bar along with what is being loaded.</summary>
public sealed class LoadingHandler(ISceneService sceneService, FrameProviders frames)
    : APanelHandler<ILoadingView>, ILoadingHandler, IDisposable
{
    IDisposable everyFrame = Disposable.Empty;

    public override void Initialize(ILoadingView view, EWindowLayer layer)
    {
        base.Initialize(view, layer);
        everyFrame.Dispose();
        everyFrame = Observable.EveryUpdate(frames.Update).Where(_ => view.IsShow)
            .Subscribe(_ => view.LoadingSlider.Value = sceneService.Current?.Progress ?? 0);
    }

    public void Dispose() => everyFrame.Dispose();
}

/// <summary>A part that can be shown and hidden.</summary>
public interface IEnablablePanel
{
    bool Enable { get; set; }
}

/// <summary>Shows and hides a part of its view, with a short animation.</summary>
public abstract class AEnablablePanelHandler<TView>(Tweens tweens) : APanelHandler<TView>, IEnablablePanel where TView : class
{
    const float OpeningTime = 0.14f, ClosingTime = 0.1f;

    bool enabled;
    Tween movement;

    protected abstract UiNode Panel { get; }

    public bool Enable
    {
        get => enabled;
        set
        {
            enabled = value;
            // While a panel closes it takes no more clicks
            Panel.BlocksRaycasts = value;
            Move(value);
            if (value) OnEnable();
        }
    }

    protected virtual void OnEnable() { }

    // Starts from the present state, since the last movement may not have ended
    void Move(bool isOpening)
    {
        float from = Panel.IsActive ? Panel.Opacity : 0, to = isOpening ? 1 : 0;
        movement.Kill();
        Panel.IsActive = isOpening || from > 0;
        if (from == to) return;
        movement = tweens.To(from, to, Math.Abs(to - from) * (isOpening ? OpeningTime : ClosingTime), value =>
        {
            Panel.Opacity = value;
            Panel.Scale = 0.9f + 0.1f * value;
        }).SetUnscaled().OnComplete(() => Panel.IsActive = enabled);
    }
}

public interface IDeselectablePanelHandler<TView> : IPanelHandler<TView> where TView : class
{
    /// <summary>The next tap elsewhere leaves the panel open.</summary>
    void DisableSingleAutoHide();
}

/// <summary>A panel that closes when the player taps elsewhere.</summary>
public abstract class ADeselectablePanelHandler<TView>(Pointers pointers, FrameProviders frames, Tweens tweens)
    : AEnablablePanelHandler<TView>(tweens), IDeselectablePanelHandler<TView>, IDisposable where TView : UiNode
{
    IDisposable subscription = Disposable.Empty;
    bool useAutoHide = true;

    public override void Initialize(TView view, EWindowLayer layer)
    {
        base.Initialize(view, layer);
        subscription = pointers.OnDeselectObjectAsObservable(view, () => Enable && useAutoHide, frames).Subscribe(_ => Deselect());
    }

    protected override void OnEnable() => pointers.Select(Panel);

    public void DisableSingleAutoHide() => useAutoHide = false;

    void Deselect()
    {
        if (!useAutoHide) useAutoHide = true;
        else if (Enable) Enable = false;
    }

    public void Dispose() => subscription.Dispose();
}

public static class ObservablesExtensions
{
    /// <summary>
    /// Raised when the selection has left a node and everything in it. It waits one frame, since the selection may return to another part.
    /// </summary>
    /// <param name="closes">Whether the node closes then. If so, the press that moved the selection doesn't act on the map too.</param>
    public static Observable<Unit> OnDeselectObjectAsObservable(this Pointers pointers, UiNode node, Func<bool> closes,
        FrameProviders frames)
    {
        bool isHere(UiNode? selected) => selected?.IsInside(node) == true;
        return Observable.FromEvent<Action<UiNode?, UiNode?>, bool>(left => (old, now) => left(isHere(old) && !isHere(now)),
                add => pointers.SelectionChanged += add, remove => pointers.SelectionChanged -= remove)
            .Where(hasLeft => hasLeft)
            .Do(_ =>
            {
                if (closes()) pointers.TellClosing();
            })
            .DelayFrame(1, frames.Update).Where(_ => !isHere(pointers.Selected)).AsUnitObservable();
    }
}
