using Autofac;

namespace Tilewake.Progression;

/// <summary>The slot machine, energy, technologies and eras, in the order in which they begin.</summary>
public sealed class ProgressionInstaller(GameOptions options) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        // Luck of its own: what is won must not change what happens in the world
        var luck = TypedParameter.From<IRandomProvider>(new LoomRandomProvider(options.Seed));
        builder.Single<SlotMachineService>().WithParameter(luck);
        builder.Single<ReelsChangingService>().WithParameter(luck);

        builder.Single<DailyEnergyService>();

        builder.Single<AvailableBuildingManager>();
        builder.Single<AvailableUnitManager>();
        builder.AllOf<ITechnologyStrategy>();
        builder.Single<TechnologyIconDatabase>();
        builder.Single<TechnologyService>();
        builder.Single<EraService>();
    }
}
