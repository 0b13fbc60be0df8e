/*
 * Turns requests to open, close or step back from windows into signals, fired on the bus together
 * with the layer. No window is touched here; that is left to whatever receives the signals.
 */
using Loom.Signals;

namespace Tilewake.Ui.Framework;

public static class SignalExtensions
{
    public static void OpenWindow<TWindow>(this SignalBus signalBus, EWindowLayer layer) where TWindow : IWindow =>
        signalBus.OpenWindow(typeof(TWindow), layer);

    /// <summary>
    /// Exactly one of the signal's two arguments is filled by each overload: here the type, with a
    /// null name.
    /// </summary>
    public static void OpenWindow(this SignalBus signalBus, Type type, EWindowLayer layer) =>
        signalBus.Fire(new SignalOpenWindow(type, null), layer);

    public static void OpenWindow(this SignalBus signalBus, string name, EWindowLayer layer) =>
        signalBus.Fire(new SignalOpenWindow(null, name), layer);

    /// <summary>Closes the top window of a layer.</summary>
    public static void BackWindow(this SignalBus signalBus, EWindowLayer layer) => signalBus.Fire(new SignalBackWindow(), layer);

    /// <summary>
    /// Identifies the window by type alone, whereas CloseWindowOf passes a null type and the view.
    /// </summary>
    public static void CloseWindow<TWindow>(this SignalBus signalBus, EWindowLayer layer) where TWindow : IWindow =>
        signalBus.Fire(new SignalCloseThisWindow(typeof(TWindow)), layer);

    /// <summary>Closes the window that shows a view.</summary>
    public static void CloseWindowOf(this SignalBus signalBus, IUiView view, EWindowLayer layer) =>
        signalBus.Fire(new SignalCloseThisWindow(null, view), layer);
}
