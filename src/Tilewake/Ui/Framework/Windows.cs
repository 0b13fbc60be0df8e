namespace Tilewake.Ui.Framework;

/// <summary>Each layer has its own stack of windows; its signals carry the layer as their id.</summary>
public enum EWindowLayer { Local, Project }

/// <summary>Whether a window shows, and whether it is the one the player works with.</summary>
public sealed record UiWindowState
{
    public static readonly UiWindowState IsActiveAndFocus = new(true, true);
    public static readonly UiWindowState IsActiveNotFocus = new(true, false);
    public static readonly UiWindowState NotActiveNotFocus = new(false, false);

    UiWindowState(bool isActive, bool inFocus)
    {
        IsActive = isActive;
        InFocus = inFocus;
    }

    public bool IsActive { get; }
    public bool InFocus { get; }
}

public interface IWindow
{
    string Name { get; }
    void SetState(UiWindowState state);

    /// <summary>Takes back the last <see cref="SetState"/>.</summary>
    void Back();

    /// <summary>Draws it over all windows that are open.</summary>
    void Raise();

    IEnumerable<IUiElement> GetUiElements();
}

/// <summary>A pop-up is drawn over the windows beneath. It hides other pop-ups, but not the window under them.</summary>
public interface IPopUp;

/// <summary>A window with this interface stays visible under one that would otherwise hide it.</summary>
public interface INoneHidden;

public readonly record struct SignalOpenWindow(Type? Type, string? Name);

public readonly record struct SignalBackWindow;

/// <summary>
/// Closes one window wherever it lies in the stack, also when another opened above it meanwhile: by its class, or by a view that it shows.
/// </summary>
public readonly record struct SignalCloseThisWindow(Type? Type, IUiView? View = null);

/// <summary>Closes all windows but the first. Only tests fire it.</summary>
public readonly record struct SignalOpenRootWindow;

public readonly record struct SignalShowWindow(IWindow Window);

public readonly record struct SignalActiveWindow(IWindow Window);

/// <summary>Fired together with SignalActiveWindow, but nothing subscribes to it.</summary>
public readonly record struct SignalFocusWindow(IWindow Window);

public readonly record struct SignalCloseWindow(IWindow Window);

public interface IWindowState
{
    string? CurrentWindowName { get; }
}

public sealed class WindowState : IWindowState
{
    public string? CurrentWindowName { get; set; }
}
