using Autofac;
using Tilewake.Frame;
using Tilewake.Services;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

/// <summary>The windows of the game scene. Controllers come before the windows that hold them.</summary>
public sealed class ScreensInstaller(Loom.Signals.SignalBus signals) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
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

        builder.RegisterModule(new EconomyInstaller(signals));
        builder.BindUiView<ToolPanelController, ToolPanelView>();
        builder.BindUiView<BrushButtonController, BrushButtonView>();
        builder.BindUiView<SettingButtonController, SettingButtonView>();
        builder.BindUiView<ConfirmationController, ConfirmationView>();
        builder.BindUiView<WaitingController, WaitingView>();
        builder.BindUiView<SelectWorldController, SelectWorldView>();
        builder.BindUiView<SaveLoadController, SaveLoadView>();
        builder.BindUiView<UnlockWorldSlotByAdsController, UnlockWorldSlotByAdsView>();
        builder.BindUiView<RequiredInternetController, RequiredInternetView>();
        builder.BindUiView<InviteToDiscordController, InviteToDiscordView>();
        builder.BindUiView<CreateWorldController, CreateWorldView>();
        builder.BindUiView<SettingController, SettingView>();
        builder.Single<SelectWorldWindow>();
        builder.Single<SaveLoadWindow>();
        builder.Single<UnlockWorldSlotByAdsWindow>();
        builder.Single<RequiredInternetWindow>();
        builder.Single<InviteToDiscordWindow>();
        builder.Single<CreateWorldWindow>();
        builder.Single<SettingWindow>();
        builder.AllOf<AUnitPanelHandler>();
        builder.BindUiView<UnitInformationController, UnitInformationView>();
        builder.Single<UnitInformationWindow>();
        builder.Single<ItemIconsDatabase>();
        builder.Single<SettlementResourceInformationHandler>();
        builder.BindUiView<SettlementInformationController, SettlementInformationView>();
        builder.Single<SettlementInformationWindow>();
        builder.Single<GameHudWindow>();
        builder.Single<ConfirmationWindow>();
        builder.Single<WaitingWindow>();
        builder.Single<GameWindowManager>();
        builder.Single<AdService>();
        builder.Single<DiscordSocialViewerService>();
    }
}
