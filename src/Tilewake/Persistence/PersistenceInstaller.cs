using System.Text.Json.Serialization.Metadata;
using Autofac;

namespace Tilewake.Persistence;

public sealed class PersistenceInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.Single<GameStateAccess>();
        builder.Single<GameStateDaoMigration>();
        builder.Single<WorldFiles>();
        builder.Single<WorldExchange>();
        builder.Single<WorldPreviewService>();
        builder.Single<ProgressService>();
        builder.Single<SaveOrLoadWorldService>();
        builder.Single<WorldSlotsService>();

        State<IBalanceState, BalanceState, BalanceVo>(builder, "balance", ProfileJson.Default.BalanceVo);
        State<IDailyEnergyState, DailyEnergyState, DailyEnergyStateVo>(builder, "daily_energy", ProfileJson.Default.DailyEnergyStateVo);
        State<ITechnologiesState, TechnologiesState, TechnologiesVo>(builder, "technologies", ProfileJson.Default.TechnologiesVo);
        State<IUnlockToolState, UnlockToolState, UnlockedToolsVo>(builder, "unlocked_tools", ProfileJson.Default.UnlockedToolsVo);
        State<IUnlockedWorldSlotsState, UnlockedWorldSlotsState, UnlockedWorldSlotsVo>(
            builder, "unlocked_world_slots", ProfileJson.Default.UnlockedWorldSlotsVo);
        State<ISlotMachineState, SlotMachineState, SlotMachineStateVo>(builder, "slot_machine", ProfileJson.Default.SlotMachineStateVo);
        builder.BindSubstituteInterfacesTo<IProfileState, ProfileState>();
    }

    static void State<TContract, TState, TRecord>(ContainerBuilder builder, string file, JsonTypeInfo<TRecord> type)
        where TContract : class where TState : class, TContract
    {
        builder.Register(c => new ProfileDao<TRecord>(c.Resolve<GameOptions>(), file, type, c.Resolve<FileWriter>()))
            .As<IDao<TRecord>>().SingleInstance();
        builder.BindSubstituteInterfacesTo<TContract, TState>();
    }
}
