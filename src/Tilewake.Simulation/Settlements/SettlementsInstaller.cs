/*
 * Registers the services for settlements, their diplomacy, gardens and buildings with the Autofac
 * container. Autofac runs Load while it builds the container and creates the objects only when
 * they are resolved, so a service may stand above those it needs. The reactive and interval
 * systems of the namespace are not registered here.
 */
using Autofac;
using Tilewake.Frame;

namespace Tilewake.Settlements;

public sealed class SettlementsInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.Single<SettlementNameFactory>();
        builder.Single<SettlementMaterialService>();
        builder.Single<SettlementGridService>();
        builder.Single<SettlementWalkwayService>();
        builder.Single<SettlementService>();
        builder.Single<SettlementSpawnService>();
        builder.Single<SettlementDiplomaticBias>();
        builder.Single<SettlementEventReaction>();
        builder.Single<SettlementDiplomaticManager>();
        builder.Single<SettlementDiplomaticService>();
        // This cache and the next keep their members in instance fields. The code that reports
        // members and the code that asks for them must therefore share one instance, or the
        // lookups would come back empty.
        builder.Single<SettlementBuildingGroupCache>();
        builder.Single<SettlementUnitProfessionCache>();
        builder.Single<SettlementBuildingService>();
        builder.BindSubstituteInterfacesTo<IGardenBedSettingsProvider, GardenBedSettingsProvider>();
        builder.Single<FieldFinder>();
        builder.Single<GardenBedSettlementService>();

        builder.Single<ConfigureBuildingEntityStrategy>();
        builder.Single<BuildingTileService>();
        builder.Single<NoneRuleFactory>();
        builder.Single<HasItemRuleFactory>();
        builder.Single<SettlersCountRuleFactory>();
        builder.Single<RuleFactory>();
        builder.Single<RuleMatcher>();
        builder.Single<BuildingService>();
        builder.Single<BuildingPlacementService>();
        // A plain RegisterType makes a new object for each resolve and offers it only as its own
        // class, so consumers ask for PlacementBuilder itself and don't share its state.
        builder.RegisterType<PlacementBuilder>();
        builder.Single<DefaultBuildingFindPlaceStrategy>();
        builder.Single<EmptySettlementBuildingFindPlaceStrategy>();
        builder.Single<ShipyardFindPlaceStrategy>();
        builder.Single<PierFindPlaceStrategy>();
        builder.Single<TowerFindPlaceStrategy>();
        builder.Single<WallFindPlaceStrategy>();
        builder.Single<PalisadeCorners>();
        builder.Single<BuildingResourceService>();
        builder.Single<PlaceInObjectService>();
        builder.Single<BuildingProduceResourceService>();
        builder.Single<PierService>();
        builder.Single<ShipyardService>();
    }
}
