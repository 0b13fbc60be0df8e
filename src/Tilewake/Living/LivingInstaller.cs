/*
 * Registers the map object, placement, effect and plant services, with the four spread strategies,
 * when Autofac loads this module. CooldownService, MoveService and PathFinder are not among them,
 * so whoever needs those must have them registered elsewhere.
 */
using Autofac;

namespace Tilewake.Living;

public sealed class LivingInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.Single<ObjectsOnMapService>();
        builder.Single<PlacementService>();
        builder.Single<DestroyingVisualizeService>();
        builder.Single<EffectService>();
        builder.Single<UnitStateService>();
        builder.Single<ConfigureGameEntity>();
        builder.Single<ConfigurePlantEntityStrategy>();

        builder.Single<PlantSprites>();
        builder.Single<PlantGroupsService>();
        builder.Single<PlantService>();
        builder.Single<BushSpreadStrategy>();
        builder.Single<SandSpreadStrategy>();
        builder.Single<SnowSpreadStrategy>();
        builder.Single<TreeSpreadStrategy>();
    }
}
