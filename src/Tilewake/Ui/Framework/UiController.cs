using R3;

namespace Tilewake.Ui.Framework;

/// <summary>What a window gives each of its controllers; the order is the controller's place in the window.</summary>
public readonly record struct UiControllerState(bool IsActive, bool InFocus, int Order);

public interface IUiController
{
    bool IsActive { get; }
    bool InFocus { get; }
    IUiView UiView { get; }
    void SetState(UiControllerState state);
    void ProcessStateOrder();
    void ProcessState();
    void Back();
}

/// <summary>
/// Decides what one view shows. Several windows may share a controller: when one closes, the state from the window before returns.
/// </summary>
public abstract class UiController<TView>(TView view) : IUiController, IDisposable where TView : IUiView
{
    readonly Stack<UiControllerState> states = new();
    UiControllerState current;

    /// <summary>What ends together with the controller.</summary>
    protected CompositeDisposable Subscriptions { get; } = [];

    public TView View => view;
    IUiView IUiController.UiView => view;
    public bool IsActive { get; private set; }
    public bool InFocus { get; private set; }

    public void SetState(UiControllerState state)
    {
        current = state;
        states.Push(state);
    }

    public void ProcessStateOrder()
    {
        if (current.IsActive) View.SetOrder(current.Order);
    }

    public void ProcessState()
    {
        if (IsActive != current.IsActive)
        {
            IsActive = current.IsActive;
            if (IsActive)
            {
                View.Show();
                OnShow();
            }
            else
            {
                View.Hide();
                OnHide();
            }
        }
        if (InFocus == current.InFocus) return;
        InFocus = current.InFocus;
        OnHasFocus(InFocus);
    }

    public void Back()
    {
        states.TryPop(out _);
        current = states.TryPeek(out var state) ? state : default;
    }

    protected virtual void OnShow() { }
    protected virtual void OnHide() { }
    protected virtual void OnHasFocus(bool inFocus) { }

    public virtual void Dispose() => Subscriptions.Dispose();
}

/// <summary>A named list of controllers. The first one's view is drawn on top.</summary>
public abstract class WindowBase(string name, params IUiController[] controllers) : IWindow
{
    public string Name => name;
    public IReadOnlyList<IUiController> Controllers => controllers;

    public void SetState(UiWindowState state)
    {
        for (int i = 0; i < controllers.Length; i++) controllers[i].SetState(new(state.IsActive, state.InFocus, i));
        ProcessState();
    }

    public void Back()
    {
        foreach (var controller in controllers) controller.Back();
        ProcessState();
    }

    public void Raise()
    {
        foreach (var controller in controllers) controller.ProcessStateOrder();
    }

    public IEnumerable<IUiElement> GetUiElements() => controllers.SelectMany(controller => controller.UiView.GetUiElements());

    // First all views get their order, then they show or hide
    void ProcessState()
    {
        Raise();
        foreach (var controller in controllers) controller.ProcessState();
    }
}
