using Autofac;
using Tilewake.Frame;

namespace Tilewake.Wiring;

/// <summary>Binds the classes that call the main loop and the schedulers in each frame.</summary>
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
