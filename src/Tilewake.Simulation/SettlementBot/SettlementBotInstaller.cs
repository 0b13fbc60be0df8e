/*
 * Registers with Autofac the classes through which settlements plan, collect goods and go to war,
 * so that the container can fill their constructor parameters. A new processor or service that one
 * of them takes as a parameter needs a registration too, or resolving that class fails.
 */
using Autofac;
using Tilewake.Frame;

namespace Tilewake.SettlementBot;

public sealed class SettlementBotInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        // The contexts live in a list inside this object, so whoever adds, finds or removes one
        // must get the same instance.
        builder.Single<SettlementBotContextsHolder>();
        builder.Single<AvailableBuildingManager>();
        builder.Single<AvailableUnitManager>();
        builder.Single<ItemsManager>();
        builder.Single<UnitManager>();
        builder.Single<RaidOrders>();
        builder.Single<WorkServices>();
        builder.Single<WorkManager>();

        builder.Single<BuildingConstructionSettlementBotProcessor>();
        builder.Single<BuildingProduceSettlementBotProcessor>();
        builder.Single<BuildingUpgradeSettlementBotProcessor>();
        builder.Single<UnitProduceSettlementBotProcessor>();
        builder.Single<FarmingProduceBotProcessor>();
        builder.Single<FoodBufferBotProcessor>();
        builder.Single<ResourceProduceSettlementBotProcessor>();
        builder.Single<WalkwaySettlementBotProcessor>();
        builder.BindSubstituteInterfacesTo<IPlanningSettlementBotManager, PlanningSettlementBotManager>();
        builder.Single<ProductionSettlementBotProcessor>();
        builder.Single<HarvestSettlementBotProcessor>();
        builder.Single<CombatSettlementBotProcessor>();
        // Takes the three processors above and fixes their order within a frame itself:
        // production, harvest, combat.
        builder.Single<SettlementBotExecutor>();
        builder.Single<SettlementBotManager>();
    }
}
