/*
 * Registers the game scene's windows, panels and helpers with Autofac and declares the signals
 * that open some of the windows. Load only describes the objects; they are made when the container
 * resolves them, so a type may depend on one registered further down.
 */
using Autofac;
using Loom.Signals;
using Tilewake.Frame;
using Tilewake.Services;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

/// <summary>The windows of the game scene, and what lies over the map.</summary>
public sealed class ScreensInstaller(SignalBus signals) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        // These go to the signal bus, not to the container.
        signals.Declare<SignalOpenConfirmationWindow>().Declare<SignalOpenWaitingWindow>().Declare<SignalOpenSaveLoadWindow>()
            .Declare<SignalOpenUnlockWorldSlotByAdsWindow>();

        builder.Single<CustomGraphicRaycaster>();
        builder.Single<BrushIcons>();
        builder.Single<MainInfoPanelHandler>();
        builder.Single<WorldInfoPanelHandler>();
        builder.Transient<SocialPanelHandler>();
        builder.Transient<HintPanelHandler>();
        builder.Single<ToolHintHandler>();
        builder.Single<BrushSelectHandler>();
        builder.Single<BrushButtonsPanelAnimation>();
        builder.Single<MenuPanelHandler>();
        builder.Single<MainPanelHandler>();
        builder.Single<BackButtonHandler>();
        builder.Single<ExitHandler>();

        // The nested module gets the same bus, so both modules work with one.
        builder.RegisterModule(new EconomyInstaller(signals));
        // BindUiView takes a controller and its view. BindWindow below takes the window as well:
        // UnitInformationWindow, for example, needs its controller, which in turn needs the view.
        builder.BindUiView<ToolPanelController, ToolPanelView>();
        builder.BindUiView<BrushButtonController, BrushButtonView>();
        builder.BindUiView<SettingButtonController, SettingButtonView>();
        builder.BindWindow<ConfirmationWindow, ConfirmationController, ConfirmationView>();
        builder.BindWindow<WaitingWindow, WaitingController, WaitingView>();
        builder.BindWindow<SelectWorldWindow, SelectWorldController, SelectWorldView>();
        builder.BindWindow<SaveLoadWindow, SaveLoadController, SaveLoadView>();
        builder.BindWindow<UnlockWorldSlotByAdsWindow, UnlockWorldSlotByAdsController, UnlockWorldSlotByAdsView>();
        builder.BindWindow<RequiredInternetWindow, RequiredInternetController, RequiredInternetView>();
        builder.BindWindow<InviteToDiscordWindow, InviteToDiscordController, InviteToDiscordView>();
        builder.BindWindow<CreateWorldWindow, CreateWorldController, CreateWorldView>();
        builder.BindWindow<SettingWindow, SettingController, SettingView>();
        builder.Single<TouchedUnit>();
        // UnitInformationController asks for these as a sequence. Autofac gives an empty sequence
        // when none are registered, so without this line the window would open without values
        // instead of failing.
        builder.AllOf<AUnitPanelHandler>();
        builder.BindWindow<UnitInformationWindow, UnitInformationController, UnitInformationView>();
        // SettlementInformationView needs the icons for its resource list, and its controller
        // needs the handler on the next line.
        builder.Single<ItemIconsDatabase>();
        builder.Single<SettlementResourceInformationHandler>();
        builder.BindWindow<SettlementInformationWindow, SettlementInformationController, SettlementInformationView>();
        builder.Single<GameHudWindow>();
        builder.Single<GameWindowManager>();
        builder.Single<AdService>();
        builder.Single<DiscordSocialViewerService>();
    }
}
