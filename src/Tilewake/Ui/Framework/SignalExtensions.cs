using Loom.Signals;

namespace Tilewake.Ui.Framework;

public static class SignalExtensions
{
    public static void OpenWindow<TWindow>(this SignalBus signalBus, EWindowLayer layer) where TWindow : IWindow =>
        signalBus.Fire(new SignalOpenWindow(typeof(TWindow), null), layer);

    public static void OpenWindow(this SignalBus signalBus, string name, EWindowLayer layer) =>
        signalBus.Fire(new SignalOpenWindow(null, name), layer);

    /// <summary>Closes the top window of a layer.</summary>
    public static void BackWindow(this SignalBus signalBus, EWindowLayer layer) => signalBus.Fire(new SignalBackWindow(), layer);

    public static void CloseWindow<TWindow>(this SignalBus signalBus, EWindowLayer layer) where TWindow : IWindow =>
        signalBus.Fire(new SignalCloseThisWindow(typeof(TWindow)), layer);

    /// <summary>Closes the window that shows a view.</summary>
    public static void CloseWindowOf(this SignalBus signalBus, IUiView view, EWindowLayer layer) =>
        signalBus.Fire(new SignalCloseThisWindow(null, view), layer);

    public static void DeclareWindowSignals(this SignalBus signalBus, EWindowLayer layer) => signalBus
        .Declare<SignalOpenWindow>(layer)
        .Declare<SignalOpenRootWindow>(layer)
        .Declare<SignalBackWindow>(layer)
        .Declare<SignalCloseThisWindow>(layer)
        .Declare<SignalShowWindow>(layer, optional: true)
        .Declare<SignalActiveWindow>(layer, optional: true)
        .Declare<SignalFocusWindow>(layer, optional: true)
        .Declare<SignalCloseWindow>(layer, optional: true);
}
