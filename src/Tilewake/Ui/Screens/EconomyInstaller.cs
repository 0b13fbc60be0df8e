using Autofac;

namespace Tilewake.Ui.Screens;

/// <summary>The screens on which coins and energy are won and spent.</summary>
public sealed class EconomyInstaller(Loom.Signals.SignalBus signals) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        signals.Declare<SignalOpenBuyMoreCoinsWindow>().Declare<SignalOpenBuyMoreEnergyWindow>()
            .Declare<SignalOpenStoreWindowWithSettings>()
            .Declare<SignalOpenPurchaseProcessWindow>().Declare<SignalOpenBuySmallProductConfirmationWindow>();
        signals.Declare<SignalOpenBuyTechnologyWindow>().Declare<SignalOpenUnlockToolByTechnologyWindow>()
            .Declare<SignalShowPopUpValueText>();

        builder.Transient<StoreButtonHandler>();
        builder.Single<EraHintPopUpHandler>();
        builder.Single<SlotsEnergyHandler>();
        builder.UiView<CoinIndicatorController, CoinIndicatorView>();
        builder.UiView<PopUpValueTextController, PopUpValueTextView>();
        builder.UiView<DailyEnergyController, DailyEnergyView>();
        builder.UiView<SlotsController, SlotsView>();
        builder.UiView<TechnologiesController, TechnologiesView>();
        builder.UiView<BuyTechnologyController, BuyTechnologyView>();
        builder.UiView<UnlockToolByTechnologyController, UnlockToolByTechnologyView>();
        builder.UiView<StoreController, StoreView>();
        builder.UiView<BuySmallProductConfirmationController, BuySmallProductConfirmationView>();
        builder.UiView<PurchaseProcessController, PurchaseProcessView>();
        builder.UiView<BuyMoreCoinsController, BuyMoreCoinsView>();
        builder.UiView<BuyMoreEnergyController, BuyMoreEnergyView>();
        builder.Single<SlotMachineWindow>();
        builder.Single<TechnologiesWindow>();
        builder.Single<BuyTechnologyWindow>();
        builder.Single<UnlockToolByTechnologyWindow>();
        builder.Single<StoreWindow>();
        builder.Single<BuySmallProductConfirmationWindow>();
        builder.Single<PurchaseProcessWindow>();
        builder.Single<BuyMoreCoinsWindow>();
        builder.Single<BuyMoreEnergyWindow>();
    }
}
