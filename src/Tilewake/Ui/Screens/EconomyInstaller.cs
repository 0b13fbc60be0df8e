using Autofac;
using Tilewake.Frame;
using Tilewake.Progression;
using Tilewake.Ui.Framework;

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
        builder.BindUiView<CoinIndicatorController, CoinIndicatorView>();
        builder.BindUiView<PopUpValueTextController, PopUpValueTextView>();
        builder.BindUiView<DailyEnergyController, DailyEnergyView>();
        builder.BindUiView<SlotsController, SlotsView>();
        builder.BindUiView<TechnologiesController, TechnologiesView>();
        builder.BindUiView<BuyTechnologyController, BuyTechnologyView>();
        builder.BindUiView<UnlockToolByTechnologyController, UnlockToolByTechnologyView>();
        builder.BindUiView<StoreController, StoreView>();
        builder.BindUiView<BuySmallProductConfirmationController, BuySmallProductConfirmationView>();
        builder.BindUiView<PurchaseProcessController, PurchaseProcessView>();
        builder.BindUiView<BuyMoreCoinsController, BuyMoreCoinsView>();
        builder.BindUiView<BuyMoreEnergyController, BuyMoreEnergyView>();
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
