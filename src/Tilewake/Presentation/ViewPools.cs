/*
 * Keeps a separate pool type for each kind of view, so that each can be injected by its own type.
 * A pool hands its base a maker taken from the Autofac scope, and PoolsInstaller registers the
 * three pools.
 */
using Autofac;
using Tilewake.Frame;

namespace Tilewake.Presentation;

public sealed class PlantViewPool(ILifetimeScope scope) : ObjectViewPool<PlantView>(scope.Maker<PlantView>(), 4096);

public sealed class BuildingViewPool(ILifetimeScope scope) : ObjectViewPool<BuildingView>(scope.Maker<BuildingView>(), 256);

public sealed class UnitViewPool(ILifetimeScope scope) : ObjectViewPool<UnitView>(scope.Maker<UnitView>(), 256);

/// <summary>Object pools for the views of plants, buildings and units.</summary>
public sealed class PoolsInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.Single<PlantViewPool>();
        builder.Single<BuildingViewPool>();
        builder.Single<UnitViewPool>();
    }
}
