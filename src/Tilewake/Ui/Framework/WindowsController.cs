using Autofac;
using Loom.Signals;
using R3;
using Serilog;

namespace Tilewake.Ui.Framework;

public interface IWindowsController
{
    /// <summary>The open windows, the top one first.</summary>
    IReadOnlyCollection<IWindow> Windows { get; }

    void Reset();
}

/// <summary>
/// The open windows of one layer, in a stack. Whenever a window opens or closes, this decides which of the windows beneath are visible and
/// which one has the focus. A window may lie in the stack several times; each of them is closed separately.
/// </summary>
[ExecutionOrder(-1000)]
public sealed class WindowsController(ILifetimeScope scope, SignalBus signalBus, WindowState windowState, EWindowLayer layer)
    : IWindowsController, IInitializable, IDisposable
{
    readonly Stack<IWindow> stack = new();
    IDisposable subscriptions = Disposable.Empty;

    // The last active window that is not a pop-up
    IWindow? baseWindow;

    public IReadOnlyCollection<IWindow> Windows => stack;

    public void Initialize() => subscriptions = Disposable.Combine(
        signalBus.Subscribe<SignalOpenWindow>(OnOpen, layer),
        signalBus.Subscribe<SignalBackWindow>(_ => OnBack(), layer),
        signalBus.Subscribe<SignalCloseThisWindow>(Close, layer),
        signalBus.Subscribe<SignalOpenRootWindow>(_ => BackTo(1), layer));

    public void Dispose() => subscriptions.Dispose();

    void OnOpen(SignalOpenWindow signal)
    {
        var window = signal.Type is { } type ? scope.ResolveOptional(type) as IWindow
            : scope.Resolve<IEnumerable<IWindow>>().FirstOrDefault(w => w.Name == signal.Name);
        if (window is null)
            Log.Warning("[WindowsController] No window {Window} on the layer {Layer}", signal.Type?.Name ?? signal.Name, layer);
        else Open(window);
    }

    void Open(IWindow window)
    {
        bool isPopUp = window is IPopUp;
        if (stack.TryPeek(out var top))
        {
            var covered = top is INoneHidden ? UiWindowState.IsActiveNotFocus : UiWindowState.NotActiveNotFocus;
            if (top is IPopUp && isPopUp) top.SetState(covered);
            else if (top is IPopUp)
            {
                var visible = GetPreviouslyOpenedWindows();
                visible[^1].SetState(UiWindowState.NotActiveNotFocus);
                foreach (var popUp in GetPopupsOpened(visible)) popUp.SetState(UiWindowState.NotActiveNotFocus);
            }
            else baseWindow?.SetState(isPopUp ? UiWindowState.IsActiveNotFocus : covered);
        }

        stack.Push(window);
        windowState.CurrentWindowName = window.Name;
        window.SetState(UiWindowState.IsActiveAndFocus);
        signalBus.Fire(new SignalShowWindow(window), layer);
        ActiveAndFocus(window, isPopUp);
    }

    void ActiveAndFocus(IWindow window, bool isPopUp)
    {
        if (!isPopUp) baseWindow = window;
        signalBus.Fire(new SignalActiveWindow(window), layer);
        signalBus.Fire(new SignalFocusWindow(window), layer);
    }

    // The pop-ups on top, then the window under them
    List<IWindow> GetPreviouslyOpenedWindows()
    {
        var run = new List<IWindow>();
        foreach (var window in stack)
        {
            run.Add(window);
            if (window is not IPopUp) break;
        }
        return run;
    }

    // The visible ones of these pop-ups, the lowest first
    static List<IWindow> GetPopupsOpened(List<IWindow> visible)
    {
        var popUps = new List<IWindow>();
        foreach (var window in visible)
        {
            if (window is not IPopUp) break;
            if (popUps.Count == 0 || window is INoneHidden) popUps.Insert(0, window);
        }
        return popUps;
    }

    IWindow? GetFirstWindow() => stack.FirstOrDefault(window => window is not IPopUp);

    void OnBack()
    {
        if (!stack.TryPop(out var window)) return;
        window.Back();
        signalBus.Fire(new SignalCloseWindow(window), layer);
        OpenPreviousWindows();
    }

    void OpenPreviousWindows()
    {
        if (stack.Count == 0) return;
        var visible = GetPreviouslyOpenedWindows();
        var popUps = GetPopupsOpened(visible);
        var first = GetFirstWindow();
        var before = baseWindow;
        if (popUps.Count == 0 || first != before)
        {
            visible[^1].Back();
            baseWindow = visible[^1];
        }
        if (popUps.Count > 0)
        {
            popUps[^1].Back();
            if (first != before)
            {
                foreach (var popUp in popUps.SkipLast(1)) popUp.Back();
                // Pop-ups that show again are drawn over the other windows
                foreach (var popUp in popUps) popUp.Raise();
            }
        }
        var target = popUps.Count > 0 ? popUps[^1] : visible[^1];
        windowState.CurrentWindowName = target.Name;
        ActiveAndFocus(target, popUps.Count > 0);
    }

    void Close(SignalCloseThisWindow signal)
    {
        bool isMeant(IWindow window) =>
            signal.Type?.IsInstanceOfType(window)
                ?? window is WindowBase { Controllers: var controllers } && controllers.Any(c => c.UiView == signal.View);
        if (!stack.Any(isMeant)) return;
        // The windows above are closed too, and opened again afterwards in the same order
        var above = new Stack<IWindow>();
        while (!isMeant(stack.Peek()))
        {
            above.Push(stack.Peek());
            OnBack();
        }
        OnBack();
        foreach (var window in above) Open(window);
    }

    void BackTo(int count)
    {
        while (stack.Count > count) OnBack();
    }

    public void Reset()
    {
        BackTo(0);
        baseWindow = null;
    }
}
