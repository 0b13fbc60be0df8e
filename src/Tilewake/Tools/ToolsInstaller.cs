/*
 * Registers the services, strategies and draw view of the tools with the container, so that they
 * can receive each other through their constructors.
 */
using Autofac;
using Tilewake.Frame;
using Tilewake.Ui.Framework;

namespace Tilewake.Tools;

public sealed class ToolsInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.Single<ToolService>();
        builder.Single<ToolLockService>();
        builder.Single<ToolIconsDatabase>();
        builder.Single<BrushService>();
        builder.Single<BrushFrame>();
        builder.Single<TileToolServices>();
        builder.Single<UnitToolServices>();
        builder.Single<GroundToolServices>();
        builder.Single<ToolShakes>();
        builder.Single<Craters>();
        builder.Single<EarthquakeService>();
        builder.Single<ToolStrategies>();
        // ToolStrategies takes these as a collection and needs exactly one for each EToolType: a
        // missing or doubled type makes its constructor throw.
        builder.AllOf<IUseToolStrategy>();
        builder.Single<OneTouchStrategy>();
        builder.Single<TwoTouchStrategy>();
        builder.BindUiView<DrawController, DrawView>();
    }
}
