/*
 * Registers services for units, plants, effects, damage and movement with Autofac, which calls
 * Load while the container is built. Their constructors then tie them together:
 * BorderPointFindService takes IMoveService, and MoveService takes IAllowForMovingService and
 * ILandFinder. The lines need not follow the order of these dependencies, because Autofac resolves
 * them only when an instance is asked for.
 */
using Autofac;
using Tilewake.Frame;

namespace Tilewake.Living;

public sealed class LivingInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.Single<DestroyingVisualizeService>();
        builder.Single<ConfigureGameEntity>();
        builder.Single<ConfigureUnitEntityStrategy>();
        builder.Single<ConfigurePlantEntityStrategy>();
        builder.Single<CooldownService>();
        builder.Single<VisionService>();

        builder.Single<EffectService>();
        builder.Single<EffectImplRepository>();
        builder.Single<EffectApplyRuleService>();
        builder.Single<PlagueService>();
        builder.Single<LavaBurningService>();
        // Takes an interface where Single takes a class, so the implementations of IEffect are not
        // named here.
        builder.AllOf<IEffect>();
        builder.Single<HealthService>();
        builder.Single<DamageService>();
        builder.Single<DamageApplyService>();
        builder.AllOf<IDamageStrategy>();
        builder.Single<FlightService>();
        builder.Single<ProjectileService>();
        builder.Single<ItemService>();
        builder.Single<ConsumeFoodService>();

        builder.Single<AllowForMovingService>();
        // It keeps its land numbers for up to 5 seconds. Callers have to share one instance, or
        // Renew would reach only one of several caches.
        builder.Single<LandFinder>();
        builder.Single<MoveService>();
        builder.Single<BorderPointFindService>();
        builder.Single<PathFinder>();
        // The movement systems ask for Strides by its class, not by an interface, so it must be
        // resolvable as itself.
        builder.Single<Strides>();

        builder.Single<UnitService>();
        builder.Single<UnitUtils>();
        builder.Single<UnitStateService>();
        builder.Single<CombatService>();
        builder.Single<NameGeneratorService>();
        builder.AllOf<IChangeAnimationByTaskStrategy>();
        builder.Single<AnimationService>();
        builder.AllOf<IUnitSpawnStrategy>();
        builder.AllOf<IUnitDeathStrategy>();
        builder.AllOf<IUnitTileChangeStrategy>();

        builder.Single<PlantGroupsService>();
        builder.Single<PlantService>();
        builder.Single<Woods>();
        builder.Single<BushSpreadStrategy>();
        builder.Single<SandSpreadStrategy>();
        builder.Single<SnowSpreadStrategy>();
        builder.Single<TreeSpreadStrategy>();
    }
}
