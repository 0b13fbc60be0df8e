using Autofac;
using Tilewake.Frame;

namespace Tilewake.Persistence;

/// <summary>Registers the handlers that update the files of older game versions, before anything reads them.</summary>
public sealed class AppPatchInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.Single<UpdateHandlerTo_1_3_0>();
        builder.Single<UpdateHandlerTo_1_4_0>();
        builder.Single<UpdateHandlerTo_1_4_1>();
        builder.Single<AppVersionService>().AutoActivate();
    }
}
