/*
 * Registers the economy screens in the Autofac container and declares the signals they use.
 * Autofac runs Load while the container is being built, but the signal bus is passed in
 * ready-made, so it has to exist before this module does.
 */
using Autofac;
using Loom.Signals;
using Tilewake.Frame;
using Tilewake.Progression;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

/// <summary>The screens on which coins and energy are won and spent.</summary>
public sealed class EconomyInstaller(SignalBus signals) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        // Declared during the build, so before a controller resolved from this container can
        // subscribe or send.
        signals.Declare<SignalOpenBuyMoreCoinsWindow>().Declare<SignalOpenBuyMoreEnergyWindow>()
            .Declare<SignalOpenStoreWindowWithSettings>()
            .Declare<SignalOpenPurchaseProcessWindow>().Declare<SignalOpenBuySmallProductConfirmationWindow>();
        signals.Declare<SignalOpenBuyTechnologyWindow>().Declare<SignalOpenUnlockToolByTechnologyWindow>()
            .Declare<SignalShowPopUpValueText>();

        // Transient because a panel handler is tied to the view and layer given to its Initialize;
        // panels that share a store button handler would overwrite each other's view.
        builder.Transient<StoreButtonHandler>();
        builder.Single<EraHintPopUpHandler>();
        builder.Single<SlotsEnergyHandler>();
        // These three have no window of their own, so only a controller and its view are bound.
        builder.BindUiView<CoinIndicatorController, CoinIndicatorView>();
        builder.BindUiView<PopUpValueTextController, PopUpValueTextView>();
        builder.BindUiView<DailyEnergyController, DailyEnergyView>();
        // The type arguments go in the order window, controller, view.
        builder.BindWindow<SlotMachineWindow, SlotsController, SlotsView>();
        builder.BindWindow<TechnologiesWindow, TechnologiesController, TechnologiesView>();
        builder.BindWindow<BuyTechnologyWindow, BuyTechnologyController, BuyTechnologyView>();
        builder.BindWindow<UnlockToolByTechnologyWindow, UnlockToolByTechnologyController, UnlockToolByTechnologyView>();
        builder.BindWindow<StoreWindow, StoreController, StoreView>();
        builder.BindWindow<BuySmallProductConfirmationWindow, BuySmallProductConfirmationController, BuySmallProductConfirmationView>();
        builder.BindWindow<PurchaseProcessWindow, PurchaseProcessController, PurchaseProcessView>();
        builder.BindWindow<BuyMoreCoinsWindow, BuyMoreCoinsController, BuyMoreCoinsView>();
        builder.BindWindow<BuyMoreEnergyWindow, BuyMoreEnergyController, BuyMoreEnergyView>();
    }
}
