using Autofac;
using Tilewake.Ai;
using Tilewake.Debugging;
using Tilewake.Frame;
using Tilewake.Living;
using Tilewake.Persistence;
using Tilewake.Presentation;
using Tilewake.Progression;
using Tilewake.Services;
using Tilewake.SettlementBot;
using Tilewake.Settlements;
using Tilewake.Tools;
using Tilewake.Tutorial;
using Tilewake.World;

namespace Tilewake.Wiring;

/// <summary>
/// The order in which all systems run, in every phase. After these come the change events of each context, then the removal of marked
/// entities.
/// </summary>
/// <remarks>
/// The order matters, also where no comment stands. What changes after the turn of a ReactiveSystem reaches it in the next frame, which
/// mostly does no harm. But two things are gone by then: the changes of tiles, and entities that were destroyed. So a system sees these
/// only if the system that causes them stands before it. Any other order also gives another world for the same seed.
/// </remarks>
public static class EcsGameSystems
{
    /// <summary>A saved world is read first, since it brings its map along.</summary>
    static readonly Type[] urgent =
    [
        typeof(InitializeProgressSystem),
        typeof(MapInitializeSystem),
        // After the map, because the camera looks at its middle
        typeof(CameraStartSystem),
    ];

    /// <summary>
    /// These systems set values that the first systems of the world already read: the tutorial, the debug settings, the daily energy.
    /// </summary>
    static readonly Type[] high =
    [
        typeof(InitializeTutorialSystem),
        typeof(DebugDailyEnergySystem),
        typeof(DebugStartCoinsSystem),
        typeof(DebugStartEnergySystem),
        typeof(DebugInitializeSettingsSystem),
        typeof(DailyEnergyInitializeSystem),
    ];

    /// <summary>The rules of the world.</summary>
    static readonly Type[] normal =
    [
        typeof(InitializeWorldSystem),
        typeof(DebugResetCollectedEnergySystem),
        typeof(DebugProjectileSystem),
        typeof(TutorialExecuteSystem),
        typeof(InvitationSystem),
        // GenerateGroundInitializeSystem chooses the type of each tile of a new world, and TileInitializeSystem tells the view of all
        // tiles. The two systems that place the first plants (on sand, and in forest and plain) come after both
        typeof(GenerateGroundInitializeSystem),
        typeof(TileInitializeSystem),
        typeof(DebugUiHider),
        typeof(DebugTimeScaleSystem),
        typeof(DailyEnergySpawnSystem),
        typeof(PlantSpreadSystem),
        typeof(DebugSettlementSystem),
        typeof(PutrefactionSystem),
        typeof(AcidSpillsSystem),
        typeof(GenerateSandInitializeSystem),
        typeof(GenerateForestAndPlainInitializeSystem),
        typeof(GrowSystem),
        typeof(FedRegenerationSystem),
        typeof(WaterSpillsSystem),
        typeof(LavaSpillsSystem),
        typeof(WaterTileSleepSystem),
        typeof(AcidSleepSystem),
        typeof(GrassDistributionSystem),
        typeof(GrassTileSleepSystem),
        typeof(UseToolSystem),
        typeof(StopUseToolSystem),
        // Before InstantiateSystem gives new units their views: a settler who is trained is shown going into the house before the soldier
        // that replaces him comes out
        typeof(DoorSystem),
        // Within one frame a new thing is created, gets the components of its kind, and then its view
        typeof(UnitSpawnSystem),
        typeof(ConfigureSystem),
        typeof(InstantiateSystem),
        typeof(ExplosionRequestsSystem),
        // After UnitSpawnSystem, because a village is founded with its first settler, and before the systems that count its people and
        // houses
        typeof(ConfigureSettlementSystem),
        typeof(CloudSystem),
        typeof(SmokeSystem),
        typeof(RemainsSystem),
        typeof(EffectSignSystem),
        // After ConfigureSystem, because it stops the brain that ConfigureSystem creates
        typeof(OnUnitSpawnSystem),
        typeof(DebugAllEnemiesSpawnHungerSystem),
        typeof(DailyEnergyInstantiateSystem),
        typeof(PlantUpgradeSystem),
        typeof(BuildingProduceResourcesSystem),
        typeof(InitializeMapPositionSystem),
        typeof(UpdateMapPositionSystem),
        typeof(FollowUnitsSystem),
        typeof(MovingFlagsCleanSystem),
        // First the end point, then the path, then the step
        typeof(CalculateEndPointToGameEntitySystem),
        typeof(CalculateEndPointToEndPointSystem),
        typeof(CalculateEndPointToTileSystem),
        typeof(CalculatePathSystem),
        typeof(MoveUnitSystem),
        typeof(BuildingVisionSystem),
        typeof(UnitUpdateMapPositionSystem),
        // After movement, because brains decide by what units see now
        typeof(UpdateVisionSystem),
        // Before AddBuildingToSettlementSystem, which passes over villages without a grid
        typeof(AddSettlementGridSystem),
        typeof(ConfigureGardenBedAfterLoadSystem),
        typeof(AddBuildingToSettlementSystem),
        typeof(BrainSystem),
        typeof(RestoreAfterBurntSystem),
        // Ends flights whose time is over: drops and bombs land here
        typeof(LifeTimeSystem),
        typeof(DailyEnergyCollectSystem),
        typeof(FireDistributionSystem),
        typeof(AddHungerEffectUnitSystem),
        typeof(TileChangeSystem),
        typeof(PlantNoFoodSystem),
        typeof(ShipyardInitializeSystem),
        typeof(PlantNoWoodSystem),
        typeof(UnitBurningSystem),
        typeof(DebugBrainSystem),
        typeof(UnitChangeTaskSystem),
        typeof(PierInitializeSystem),
        typeof(TimeoutClearSystem),
        typeof(AnimalSpawnSystem),
        typeof(FishPlaceGenerationSystem),
        typeof(SettlementMaterialSetterSystem),
        typeof(BlowSystem),
        typeof(InteractedAnimationSystem),
        typeof(GardenBedCorruptionSystem),
        typeof(AcidDamageSystem),
        typeof(BuildingLoadSystem),
        typeof(AcidSlimeSpawnSystem),
        typeof(RemoveItemSystem),
        typeof(LowBuildingOrPlantHealthSystem),
        typeof(ZombieBuildingSpawnSystem),
        // After ConfigureSystem, because effects change values that it gives to their owners. A new effect begins one frame after
        // UniqueEffectFilterSystem has accepted it, because ApplyEffectSystem runs before that
        typeof(ApplyEffectSystem),
        typeof(UniqueEffectFilterSystem),
        typeof(ExecuteEffectSystem),
        // Before GameDestroyAfterSystem, otherwise people who die in a falling house would be counted twice
        typeof(DeathCountedInSettlementSystem),
        typeof(RemoveHungerEffectFromDeadSystem),
        typeof(DisableAiFromDeadSystem),
        typeof(SimpleMoveParticleSystem),
        // After the systems that let lava flow, otherwise units would not notice lava that has just dropped on them. But acid reacts only after
        // this: a unit on ground that acid has eaten away notices that on the next tile, or when the ground changes again
        typeof(UnitSwimmingChangeTileSystem),
        typeof(RemoveDamagedSystem),
        typeof(RemoveLinkSystem),
        typeof(AddBuildingCounterSystem),
    ];

    /// <summary>What follows from the rules: dead units, fallen buildings, counters, the pictures of the ground, and saving.</summary>
    static readonly Type[] low =
    [
        typeof(UnitDeadSystem),
        typeof(DestroyObjectsOnTileSystem),
        typeof(BuildingCompletedSystem),
        typeof(LavaCoolingSystem),
        typeof(VolcanoEruptionSystem),
        // Before the systems that react to the end of an entity, since it is removed in the same frame
        typeof(GameDestroyAfterSystem),
        typeof(TargetCleaner),
        typeof(ReleaseTilesSystem),
        typeof(ItemCleanSystem),
        typeof(FireDistributeOnPlacedObjectSystem),
        typeof(DebugPathSystem),
        typeof(DebugMemorySystem),
        typeof(DebugFpsSystem),
        typeof(RemoveEffectSystem),
        typeof(CleanMapGeneratorSystem),
        typeof(DailyEnergyDestroyAfterSystem),
        typeof(AddAnimalInWorldSystem),
        typeof(DailyEnergyMoveSystem),
        typeof(AddBuildingInWorldSystem),
        typeof(AddDeathsInWorldSystem),
        typeof(AddInfectedInWorldSystem),
        typeof(AddPopulationInWorldSystem),
        typeof(AddWorldAgeSystem),
        typeof(TileAwakeningSystem),
        typeof(RemoveTreeForTutorialSystem),
        typeof(SaveCompleteTutorialSystem),
        typeof(RemovePopulationInWorldSystem),
        typeof(RemoveAnimalInWorldSystem),
        typeof(RemoveBuildingInWorldSystem),
        typeof(RemoveInfectedInWorldSystem),
        typeof(LavaTimeoutSetSystem),
        typeof(AcidFireReactionSystem),
        typeof(AcidReactionSystem),
        // After the systems of acid, otherwise garden beds and roads that it destroys would never be repaired
        typeof(UpdateGardenBedSystem),
        typeof(UpdateWalkwaySystem),
        typeof(LowAnimalHealthSystem),
        // First the effects, because the end of the plague is counted in the settlement. PopulationCounterSystem comes last: it counts who
        // has left
        typeof(RemoveEffectsSystem),
        typeof(RemoveUnitFromSettlementSystem),
        typeof(PopulationCounterSystem),
        typeof(DebugDrawBuildingZoneSystem),
        typeof(SnowCoverSystem),
        // Before the two systems that show where a loaded world is burnt and burning
        typeof(BlocksInitializeSystem),
        typeof(SetTileBurntColorSystem),
        typeof(DrawFireParticleSystem),
        typeof(RemoveBuildingFromSettlementSystem),
        // Before RemoveSettlementSystem, since a settlement that it marks as destroyed is removed in the same frame
        typeof(EmptySettlementSystem),
        typeof(RemoveSettlementSystem),
        // After all systems that ask which tiles have changed in this frame
        typeof(MapEntityTileChangeCollectorSystem),
        typeof(DisposeSettlementSystem),
        typeof(FightingSoundSystem),
        typeof(WorkingSoundSystem),
        typeof(FallingSoundSystem),
        typeof(RefreshRecordsSystem),
        typeof(SaveProgressSystem),
        // After MapEntityTileChangeCollectorSystem, which clears the frame's changes: those that this system adds are for the next frame
        typeof(GameEntityCleanupSystem),
        typeof(DailyEnergyEntityCleanupSystem),
        typeof(DebugTechnologiesSystem),
    ];

    /// <summary>Every system, in its order.</summary>
    public static readonly IReadOnlyList<Type> Order = [.. urgent, .. high, .. normal, .. low];

    /// <summary>Binds them in this order.</summary>
    /// <param name="isDebug">Whether the systems for developers run too.</param>
    /// <param name="isAlone">Whether only the systems of the simulation run, without player and pictures.</param>
    public static void Install(ContainerBuilder builder, bool isDebug, bool isAlone = false)
    {
        foreach (var type in isAlone ? Order.Where(type => type.Assembly == typeof(SimulationInstaller).Assembly) : Order)
            if (isDebug || !type.IsDefined(typeof(DebugSystemAttribute), inherit: false))
                builder.RegisterType(type).AsSelf().AsImplementedInterfaces().SingleInstance();
    }
}
