using Loom.Signals;

namespace Tilewake.Ui.Screens;

/// <summary>What stays open over the world as long as there is one. The map lies at its very back.</summary>
public sealed class GameHudWindow(CoinIndicatorController coins, SettingButtonController menu, BrushButtonController brush, ToolPanelController tools, DrawController map)
    : WindowBase(WindowNames.GAME_HUD, coins, menu, brush, tools, map);

public sealed class GameWindowManager(SignalBus signalBus) : IInitializable
{
    public void Initialize() => signalBus.OpenWindow<GameHudWindow>(EWindowLayer.Local);
}
