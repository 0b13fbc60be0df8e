using Autofac;

namespace Tilewake.Ui.Screens;

/// <summary>The windows of the game scene. Controllers come before the windows that hold them.</summary>
public sealed class ScreensInstaller(Loom.Signals.SignalBus signals) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        signals.Declare<SignalOpenConfirmationWindow>().Declare<SignalOpenWaitingWindow>().Declare<SignalOpenSaveLoadWindow>();

        builder.Single<CustomGraphicRaycaster>();
        builder.Single<BrushIcons>();
        builder.Single<WorldInfoPanelHandler>();
        builder.Single<BrushSelectHandler>();
        builder.Single<BrushButtonsPanelAnimation>();
        builder.Single<MenuPanelHandler>();
        builder.Single<BackButtonHandler>();

        builder.RegisterModule(new EconomyInstaller(signals));
        builder.UiView<ToolPanelController, ToolPanelView>();
        builder.UiView<BrushButtonController, BrushButtonView>();
        builder.UiView<SettingButtonController, SettingButtonView>();
        builder.UiView<ConfirmationController, ConfirmationView>();
        builder.UiView<WaitingController, WaitingView>();
        builder.UiView<SelectWorldController, SelectWorldView>();
        builder.UiView<SaveLoadController, SaveLoadView>();
        builder.UiView<CreateWorldController, CreateWorldView>();
        builder.UiView<SettingController, SettingView>();
        builder.Single<SelectWorldWindow>();
        builder.Single<SaveLoadWindow>();
        builder.Single<CreateWorldWindow>();
        builder.Single<SettingWindow>();
        builder.UiView<UnitInformationController, UnitInformationView>();
        builder.Single<UnitInformationWindow>();
        builder.UiView<SettlementInformationController, SettlementInformationView>();
        builder.Single<SettlementInformationWindow>();
        builder.Single<GameHudWindow>();
        builder.Single<ConfirmationWindow>();
        builder.Single<WaitingWindow>();
        builder.Single<GameWindowManager>();
    }
}
