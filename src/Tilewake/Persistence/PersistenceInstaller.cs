using Autofac;

namespace Tilewake.Persistence;

public sealed class PersistenceInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.Single<GameStateAccess>();
        builder.Single<WorldFiles>();
        builder.Single<WorldPreviewService>();
        builder.Single<ProgressService>();
        builder.Single<SaveOrLoadWorldService>();
        builder.Single<WorldSlotsService>();
    }
}
