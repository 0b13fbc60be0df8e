/*
 * Registers the panel, the console, the drawing helpers and the call log with the container, and
 * puts a proxy before the service that saves and loads worlds.
 */
using Autofac;
using Tilewake.Frame;
using Tilewake.Persistence;

namespace Tilewake.Debugging;

/// <summary>Binds the developers' tools of a debug build, apart from the systems.</summary>
public sealed class GameDebugUiInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.BindProxy<ISaveOrLoadWorldService, SaveOrLoadWorldService, Proxies.SaveOrLoadWorldServiceProxy>();
        builder.Single<MethodCallLog>();
        builder.Single<DebugView>();
        builder.Single<LogConsole>();
        // Created together with the container, along with the two views it needs, without waiting
        // for a first request.
        builder.Single<DebugCanvas>().AutoActivate();
        builder.Single<GizmoRenderableManager>();
        builder.Single<GizmoRenderer>();
        builder.Single<LogConsoleDebugButton>();
        builder.Single<DebugButtonSystem>();
    }
}
