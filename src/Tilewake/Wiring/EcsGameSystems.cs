using Autofac;
using Serilog;
using Tilewake.Debugging;

namespace Tilewake.Wiring;

/// <summary>
/// The order in which all systems run, in every phase. A name whose system is not written yet is skipped. After these come the change
/// events of each context, then the removal of marked entities.
/// </summary>
public static class EcsGameSystems
{
    public static readonly string[] Urgent = ["InitializeProgressSystem", "MapInitializeSystem", "CameraStartSystem"];

    public static readonly string[] High =
    [
        "InitializeTutorialSystem", "DebugDailyEnergySystem", "DebugStartCoinsSystem", "DebugStartEnergySystem",
        "DebugInitializeSettingsSystem", "DailyEnergyInitializeSystem",
    ];

    public static readonly string[] Normal =
    [
        "InitializeWorldSystem", "DebugResetCollectedEnergySystem", "DebugProjectileSystem", "TutorialExecuteSystem",
        "GenerateGroundInitializeSystem", "TileInitializeSystem", "DebugUiHider", "DebugTimeScaleSystem",
        "DailyEnergySpawnSystem", "PlantSpreadSystem", "DebugSettlementSystem", "PutrefactionSystem", "AcidSpillsSystem",
        "GenerateSandInitializeSystem",
        "GenerateForestAndPlainInitializeSystem", "GrowSystem", "FedRegenerationSystem", "WaterSpillsSystem", "LavaSpillsSystem",
        "WaterTileSleepSystem", "AcidSleepSystem", "GrassDistributionSystem", "GrassTileSleepSystem", "UseToolSystem",
        "StopUseToolSystem", "UnitSpawnSystem", "ConfigureSystem", "InstantiateSystem", "ExplosionRequestsSystem",
        "ConfigureSettlementSystem", "CloudSystem", "SmokeSystem", "RemainsSystem", "EffectSignSystem", "OnUnitSpawnSystem",
        "DebugAllEnemiesSpawnHungerSystem", "DailyEnergyInstantiateSystem", "PlantUpgradeSystem",
        "BuildingProduceResourcesSystem", "InitializeMapPositionSystem", "UpdateMapPositionSystem", "MovingFlagsCleanSystem",
        "CalculateEndPointToGameEntitySystem", "CalculateEndPointToEndPointSystem", "CalculateEndPointToTileSystem",
        "CalculatePathSystem", "MoveUnitSystem", "BuildingVisionSystem", "UnitUpdateMapPositionSystem", "UpdateVisionSystem",
        "AddSettlementGridSystem", "ConfigureGardenBedAfterLoadSystem", "AddBuildingToSettlementSystem", "BrainSystem",
        "RestoreAfterBurntSystem", "LifeTimeSystem", "DailyEnergyCollectSystem", "FireDistributionSystem", "AddHungerEffectUnitSystem",
        "TileChangeSystem", "PlantNoFoodSystem", "ShipyardInitializeSystem", "PlantNoWoodSystem", "UnitBurningSystem",
        "UnitSwimmingChangeTileSystem", "DebugBrainSystem", "UnitChangeTaskSystem", "PierInitializeSystem", "TimeoutClearSystem",
        "UpdateGardenBedSystem",
        "AnimalSpawnSystem", "FishPlaceGenerationSystem", "SettlementMaterialSetterSystem", "InteractedAnimationSystem",
        "UpdateWalkwaySystem",
        "GardenBedCorruptionSystem", "AcidDamageSystem", "BuildingLoadSystem", "AcidSlimeSpawnSystem", "RemoveItemSystem",
        "LowBuildingOrPlantHealthSystem", "ZombieBuildingSpawnSystem", "ApplyEffectSystem", "UniqueEffectFilterSystem",
        "ExecuteEffectSystem", "DeathCountedInSettlementSystem", "RemoveHungerEffectFromDeadSystem", "DisableAiFromDeadSystem",
        "SimpleMoveParticleSystem", "FlyLavaDropParticleStrategySystem", "FlyFireDropParticleStrategySystem",
        "FlyAcidParticleStrategySystem", "GrenadeDropParticleStrategySystem", "NapalmDropParticleStrategySystem",
        "BombDropParticleStrategySystem", "SnowDropParticleStrategySystem", "RainDropParticleStrategySystem",
        "PlantSeedDropParticleStrategySystem", "RemoveDamagedSystem", "UpdateMovingAnimationSystem", "RemoveLinkSystem",
        "AddBuildingCounterSystem",
    ];

    public static readonly string[] Low =
    [
        "UnitDeadSystem", "DestroyObjectsOnTileSystem", "BuildingCompletedSystem", "LavaCoolingSystem", "VolcanoEruptionSystem",
        "GameDestroyAfterSystem", "TargetCleaner", "ReleaseTilesSystem", "ItemCleanSystem", "FireDistributeOnPlacedObjectSystem",
        "DebugPathSystem", "DebugMemorySystem", "DebugFpsSystem", "RemoveEffectSystem", "CleanMapGeneratorSystem",
        "DailyEnergyDestroyAfterSystem",
        "AddAnimalInWorldSystem", "DailyEnergyMoveSystem", "AddBuildingInWorldSystem", "AddDeathsInWorldSystem",
        "AddInfectedInWorldSystem", "AddPopulationInWorldSystem", "AddWorldAgeSystem", "TileAwakeningSystem",
        "RemoveTreeForTutorialSystem", "SaveCompleteTutorialSystem", "RemovePopulationInWorldSystem", "RemoveAnimalInWorldSystem",
        "RemoveBuildingInWorldSystem", "RemoveInfectedInWorldSystem", "LavaTimeoutSetSystem", "AcidFireReactionSystem",
        "AcidReactionSystem", "LowAnimalHealthSystem", "RemoveUnitFromSettlementSystem", "PopulationCounterSystem",
        "DebugDrawBuildingZoneSystem", "SnowCoverSystem", "BlocksInitializeSystem", "SetTileBurntColorSystem", "DrawFireParticleSystem",
        "RemoveEffectsSystem",
        "RemoveBuildingFromSettlementSystem", "EmptySettlementSystem", "RemoveSettlementSystem", "SingleFirePixelBlocksProcessor",
        "SingleBurntPixelBlocksProcessor", "SingleBlinkPixelBlocksProcessor", "MapEntityTileChangeCollectorSystem",
        "DisposeSettlementSystem", "FightingSoundSystem", "WorkingSoundSystem", "FallingSoundSystem", "SaveProgressSystem",
        "GameEntityCleanupSystem", "DailyEnergyEntityCleanupSystem", "DebugTechnologiesSystem",
    ];

    public static IEnumerable<string> All => [.. Urgent, .. High, .. Normal, .. Low];

    /// <summary>All systems of the game by the name of their class.</summary>
    public static readonly IReadOnlyDictionary<string, Type> Systems =
        typeof(EcsGameSystems).Assembly.GetTypes().Where(IsWrittenSystem).ToDictionary(type => type.Name);

    // Those that the generator writes come in groups of their own
    static bool IsWrittenSystem(Type type) =>
        type is { IsAbstract: false, IsGenericTypeDefinition: false }
        && type.IsAssignableTo(typeof(ISystem)) && !type.IsAssignableTo(typeof(Feature))
        && !(type.BaseType is { IsGenericType: true } parent && parent.GetGenericTypeDefinition() == typeof(EventSystem<>));

    /// <summary>Binds them in this order.</summary>
    /// <param name="isDebug">Whether the tools of the developers run too.</param>
    public static void Install(ContainerBuilder builder, bool isDebug)
    {
        int missing = 0;
        foreach (string name in All)
        {
            if (!Systems.TryGetValue(name, out var type)) missing++;
            else if (isDebug || !type.IsDefined(typeof(DebugSystemAttribute), inherit: false))
                builder.RegisterType(type).AsSelf().AsImplementedInterfaces().SingleInstance();
        }
        Log.Debug("[EcsGameSystems] {Missing} of {All} systems are not written yet", missing, All.Count());
    }
}
