/*
 * Registers the map, its tile entities and the services that work on them with Autofac.
 * Constructor parameters are resolved only when an instance is asked for, so a service may stand
 * above those it depends on. A new service of the world must be added here before others can take
 * it in their constructors.
 */
using Autofac;
using Tilewake.Frame;

namespace Tilewake.World;

public sealed class WorldInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.Single<Map>();
        builder.Single<MapEntityHolder>();
        builder.Single<TileLayersService>();
        builder.Single<TileDatabaseProvider>();
        builder.Single<MapService>();
        builder.Single<WaterService>();
        builder.Single<GrassService>();
        builder.Single<SnowService>();
        builder.Single<FireService>();
        builder.Single<ExplosionService>();
        builder.Single<ObjectsOnMapService>();
        builder.Single<PlacementService>();
        builder.Single<PlacedOnTileService>();
        builder.Single<RemoveFromMapService>();
        builder.Single<MapMath>();
        builder.BindSubstituteInterfacesTo<IMapGeneratorProvider, MapGeneratorProvider>();
        builder.Single<WorldStatistics>();
    }
}
