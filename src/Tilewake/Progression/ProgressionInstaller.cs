/*
 * Registers the progression services with Autofac when the container is built; moving a line here
 * can change which service begins first.
 */
using Autofac;
using Tilewake.Frame;

namespace Tilewake.Progression;

/// <summary>The slot machine, energy, technologies and eras, and the shop, in the order in which they begin.</summary>
public sealed class ProgressionInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        // One shared instance lets all winnings draw from a single random sequence. A second Luck
        // would start again from the same options.Seed.
        builder.RegisterType<Luck>().SingleInstance();
        builder.Single<SlotMachineService>();
        builder.Single<ReelsChangingService>();

        builder.Single<DailyEnergyService>();

        builder.AllOf<ITechnologyStrategy>();
        builder.Single<TechnologyIconDatabase>();
        builder.Single<TechnologyService>();
        builder.Single<EraService>();

        builder.Single<PayingUserService>();
        builder.Single<CoinsPurchaseHandler>();
        builder.Single<EnergyPurchaseHandler>();
        builder.Single<PurchaseReleaseService>();
        builder.BindSubstituteInterfacesTo<ILoomPurchasingUtil, LocalStore>();
        builder.Single<EmulatorPurchaseService>();
    }
}
