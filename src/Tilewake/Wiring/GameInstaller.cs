/*
 * Assembles the container of the game scene from one module per area of the game, plus the frame
 * loop and the debug drawing. The signal bus handed in is passed on to the window, screen and
 * tutorial modules, so they all work on one instance. With isDebug the debug interface is added,
 * and the systems module is told of it too.
 */
using Autofac;
using Loom.Signals;
using Tilewake.Debugging;
using Tilewake.Frame;
using Tilewake.Messages;
using Tilewake.Persistence;
using Tilewake.Presentation;
using Tilewake.Progression;
using Tilewake.Tools;
using Tilewake.Tutorial;
using Tilewake.Ui.Framework;
using Tilewake.Ui.Screens;

namespace Tilewake.Wiring;

/// <summary>
/// Binds everything that belongs to the game scene. The systems come last, because they start when all services are ready.
/// </summary>
public sealed class GameInstaller(SignalBus signals, bool isDebug) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        signals.Declare<SignalCoinChange>(optional: true).Declare<SignalEraCompleted>(optional: true);
        builder.RegisterModule(new PaneworksInstaller(signals, EWindowLayer.Local));
        builder.RegisterModule<SimulationInstaller>();
        builder.RegisterModule<PresentationInstaller>();
        builder.RegisterModule<ToolsInstaller>();
        builder.RegisterModule<PersistenceInstaller>();
        builder.RegisterModule<ProgressionInstaller>();
        builder.RegisterModule(new ScreensInstaller(signals));
        builder.RegisterModule(new TutorialInstaller(signals));
        builder.Single<GameLoop>();
        builder.RegisterModule<UpdateManagersInstaller>();
        builder.Single<DebugDraw>();
        if (isDebug) builder.RegisterModule<GameDebugUiInstaller>();
        // Keep this last: ScopeStarter sorts stably by ExecutionOrder, so objects of equal order
        // are initialised in the order of their registration.
        builder.RegisterModule(new GameEcsInstaller(isDebug));
    }
}
