using Loom.Motion;
using Loom.Signals;
using Loom.Ui;
using R3;

namespace Tilewake.Ui.Framework;

/// <summary>A small behaviour that a controller gives its view.</summary>
public abstract class APanelHandler<TView> where TView : class
{
    public EWindowLayer Layer { get; private set; }
    public TView View { get; private set; } = null!;

    public virtual void Initialize(TView view, EWindowLayer layer) => (View, Layer) = (view, layer);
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

/// <summary>Closes the window that a view belongs to with each click on its close button.</summary>
public sealed class ClosableHandler(SignalBus signalBus) : APanelHandler<IClosableView>
{
    public override void Initialize(IClosableView view, EWindowLayer layer)
    {
        base.Initialize(view, layer);
        view.CloseButton.OnClickAsObservable().Subscribe(_ => signalBus.CloseWindowOf(view, layer));
    }
}

/// <summary>Closes the window on a tap beside it, once each time that it is shown.</summary>
public sealed class BackgroundClosableHandler(SignalBus signalBus) : APanelHandler<IBackgroundClosableView>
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

/// <summary>Moves a loading bar along with what is being loaded.</summary>
public sealed class LoadingHandler(ISceneService sceneService, FrameProviders frames) : APanelHandler<ILoadingView>, IDisposable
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

/// <summary>A panel that is switched on and off, and goes off by itself when the player taps elsewhere.</summary>
public abstract class ADeselectablePanelHandler<TView>(Pointers pointers, FrameProviders frames, Tweens tweens)
    : APanelHandler<TView>, IDisposable where TView : UiNode
{
    const float OpeningTime = 0.14f, ClosingTime = 0.1f;

    bool enabled;
    Tween movement;

    /// <summary>What is switched on and off. The view itself, which holds it and its button, counts as "here".</summary>
    protected abstract UiNode Panel { get; }

    public bool Enable
    {
        get => enabled;
        set
        {
            enabled = value;
            // What goes hears nothing any more
            Panel.BlocksRaycasts = value;
            Move(value);
            if (value) pointers.Select(Panel);
        }
    }

    // From wherever it is at the moment
    void Move(bool isOpening)
    {
        float from = Panel.IsActive ? Panel.Opacity : 0, to = isOpening ? 1 : 0;
        movement.Kill();
        if (from == to) return;
        Panel.IsActive = true;
        movement = tweens.To(from, to, Math.Abs(to - from) * (isOpening ? OpeningTime : ClosingTime),
            value => (Panel.Opacity, Panel.Scale) = (value, 0.9f + 0.1f * value)).SetUnscaled().OnComplete(() => Panel.IsActive = enabled);
    }

    /// <summary>Closed at once.</summary>
    public void SetDefaultState()
    {
        movement.Kill();
        Panel.IsActive = enabled = false;
    }

    public override void Initialize(TView view, EWindowLayer layer)
    {
        base.Initialize(view, layer);
        pointers.SelectionChanged += OnSelectionChanged;
    }

    void OnSelectionChanged(UiNode? old, UiNode? now)
    {
        if (old?.IsInside(View) != true || now?.IsInside(View) == true) return;
        Observable.NextFrame(frames.Update).Subscribe(_ =>
        {
            if (enabled && pointers.Selected?.IsInside(View) != true) Enable = false;
        });
    }

    public void Dispose() => pointers.SelectionChanged -= OnSelectionChanged;
}
