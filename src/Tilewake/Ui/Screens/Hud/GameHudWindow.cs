using Loom.Signals;
using Tilewake.Tools;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

/// <summary>What stays open over the world as long as there is one. The map lies at its very back.</summary>
public sealed class GameHudWindow(CoinIndicatorController coins, PopUpValueTextController values, SettingButtonController menu,
    BrushButtonController brush, DailyEnergyController bubbles, ToolPanelController tools, DrawController map)
    : WindowBase(WindowNames.GAME_HUD, coins, values, menu, brush, bubbles, tools, map);

public sealed class GameWindowManager(SignalBus signalBus) : IInitializable
{
    public void Initialize() => signalBus.OpenWindow<GameHudWindow>(EWindowLayer.Local);
}
