using Loom.Signals;
using Tilewake.Tools;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

/// <summary>The window that is always open in the game scene. The map is its lowest view.</summary>
public sealed class GameHudWindow(CoinIndicatorController coins, PopUpValueTextController values, SettingButtonController menu,
    BrushButtonController brush, DailyEnergyController bubbles, ToolPanelController tools, DrawController map)
    : WindowBase(WindowNames.GAME_HUD, coins, values, menu, brush, bubbles, tools, map);

public sealed class GameWindowManager(SignalBus signalBus) : IInitializable
{
    public void Initialize() => signalBus.OpenWindow<GameHudWindow>(EWindowLayer.Local);
}
