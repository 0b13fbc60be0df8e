using Autofac;
using Loom.Signals;
using Loom.Ui;
using Tilewake.Frame;

namespace Tilewake.Ui.Framework;

/// <summary>Registers the window stack and the signals of a layer, and the views of its screens.</summary>
public static class UiBindExtensions
{
    /// <summary>A controller and its view, which is placed on the layer of the scope when it is made.</summary>
    public static void BindUiView<TController, TView>(this ContainerBuilder builder) where TController : IUiController where TView : UiView
    {
        builder.Single<TController>();
        builder.Single<TView>().OnActivated(made => made.Context.Resolve<UiRoot>().Add(made.Instance));
    }

    /// <summary>A window with a single controller, and the view of that.</summary>
    public static void BindWindow<TWindow, TController, TView>(this ContainerBuilder builder)
        where TWindow : IWindow where TController : IUiController where TView : UiView
    {
        builder.BindUiView<TController, TView>();
        builder.Single<TWindow>();
    }

    /// <summary>The stack of a layer with its state.</summary>
    public static void BindWindowsController(this ContainerBuilder builder, EWindowLayer layer, SignalBus signals)
    {
        builder.Single<WindowState>();
        builder.ForLayer<WindowsController>(layer, signals);
    }

    /// <summary>A class that handles the window signals of one layer.</summary>
    public static void ForLayer<T>(this ContainerBuilder builder, EWindowLayer layer, SignalBus signals) where T : notnull =>
        builder.Single<T>().WithParameter(TypedParameter.From(layer)).WithParameter(TypedParameter.From(signals));

    public static void BindUiSignals(this SignalBus signalBus, EWindowLayer layer) => signalBus
        .Declare<SignalOpenWindow>(layer)
        .Declare<SignalOpenRootWindow>(layer)
        .Declare<SignalBackWindow>(layer)
        .Declare<SignalCloseThisWindow>(layer)
        .Declare<SignalShowWindow>(layer, optional: true)
        .Declare<SignalActiveWindow>(layer, optional: true)
        .Declare<SignalFocusWindow>(layer, optional: true)
        .Declare<SignalCloseWindow>(layer, optional: true);
}

/// <summary>What every layer of windows has.</summary>
public sealed class PaneworksInstaller(SignalBus signals, EWindowLayer windowLayer) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        signals.BindUiSignals(windowLayer);
        builder.ForLayer<WindowAnalyticEvents>(windowLayer, signals);
        builder.ForLayer<WindowOpening>(windowLayer, signals);
        builder.Single<ViewReflection>();
        builder.BindWindowsController(windowLayer, signals);
    }
}
