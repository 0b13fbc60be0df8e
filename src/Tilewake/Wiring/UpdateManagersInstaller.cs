using Autofac;
using Tilewake.Frame;

namespace Tilewake.Wiring;

/// <summary>Whoever gives the main loop and the schedulers their turns.</summary>
public sealed class UpdateManagersInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.Single<LateFixedManager>();
        builder.Single<LateFixedUpdate>();
        builder.Single<EndOfFrameManager>();
        builder.Single<EndOfFrameUpdate>();
        builder.Single<TimeSchedulerService>();
        builder.Single<PointSchedulerService>();
    }
}
