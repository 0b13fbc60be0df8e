using Autofac;

namespace Tilewake.Tools;

public sealed class ToolsInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.Single<ToolService>();
        builder.Single<ToolLockService>();
        builder.Single<BrushService>();
        builder.Single<BrushFrame>();
        builder.Single<TileToolServices>();
        builder.Single<ToolStrategies>();
        // A new tool only needs its class
        builder.RegisterAssemblyTypes(typeof(ToolsInstaller).Assembly).AssignableTo<IUseToolStrategy>().PublicOnly().As<IUseToolStrategy>().SingleInstance();
    }
}
