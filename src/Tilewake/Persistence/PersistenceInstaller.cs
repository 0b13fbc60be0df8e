/*
 * Registers the services that save, load and migrate the game's data with Autofac.
 * PersistenceInstaller takes in StatesInstaller, so registering the first is enough for both.
 * Autofac looks for constructor arguments only when something is resolved, so the order of the
 * calls in Load does not set the order of creation.
 */
using Autofac;
using Tilewake.Frame;

namespace Tilewake.Persistence;

public sealed class PersistenceInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterModule<StatesInstaller>();
        // GameStateDaoMigration takes these as a sequence and sorts them by Version itself, so the
        // order in which they are found does not matter. Without any, it leaves the bytes as they
        // are.
        builder.AllOf<AGameStateDaoMigrator>();
        builder.Single<GameStateDaoMigration>();
        builder.Single<GameStateDaoFactory>();
        builder.Single<AutoSaveGameStateDaoFactory>();
        builder.Single<WorldExchange>();
        builder.Single<WorldPreviewService>();
        builder.Single<ProgressService>();
        builder.Single<SaveOrLoadWorldService>();
        builder.Single<WorldSlotsService>();
        builder.Single<ReturnedWorlds>();

        builder.Single<BalanceStateDao>();
        builder.Single<DailyEnergyStateDao>();
        builder.Single<TechnologiesStateDao>();
        builder.Single<SlotMachineStateDao>();
        builder.Single<UnlockedToolsDao>();
        builder.Single<UnlockedWorldSlotsDao>();
        builder.BindSubstituteInterfacesTo<IBalanceState, BalanceState>();
        builder.BindSubstituteInterfacesTo<IDailyEnergyState, DailyEnergyState>();
        builder.BindSubstituteInterfacesTo<ITechnologiesState, TechnologiesState>();
        builder.BindSubstituteInterfacesTo<IUnlockToolState, UnlockToolState>();
        builder.BindSubstituteInterfacesTo<IUnlockedWorldSlotsState, UnlockedWorldSlotsState>();
        builder.BindSubstituteInterfacesTo<ISlotMachineState, SlotMachineState>();
        builder.BindSubstituteInterfacesTo<IProfileState, ProfileState>();
    }
}

/// <summary>Binds what writes a world into a save, and reads it.</summary>
public sealed class StatesInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.Single<MapStateAccess>();
        builder.Single<WorldStateEntityAccess>();
        builder.Single<SettlementStateEntityAccess>();
        builder.Single<EffectStateEntityAccess>();
        builder.Single<ItemStateEntityAccess>();
        builder.Single<PlantStateEntityAccess>();
        builder.Single<UnitStateEntityAccess>();
        builder.Single<BuildingStateEntityAccess>();
        // Builds its KindAccess objects itself from the contexts it is given, so those, the map
        // and the tables must be bound in the container too.
        builder.Single<GameStateAccess>();
    }
}
