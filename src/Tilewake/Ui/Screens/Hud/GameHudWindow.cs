using Loom.Signals;
using Tilewake.Tools;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

/// <summary>The window that is always open in the game scene. The map is its lowest view.</summary>
public sealed class GameHudWindow(BrushButtonController brush, CoinIndicatorController coins, PopUpValueTextController values,
    SettingButtonController menu, DailyEnergyController bubbles, ToolPanelController tools, DrawController map)
    : WindowBase(WindowNames.GAME_HUD, brush, coins, values, menu, bubbles, tools, map);

public sealed class GameWindowManager(SignalBus signalBus) : IInitializable
{
    public void Initialize() => signalBus.OpenWindow<GameHudWindow>(EWindowLayer.Local);
}
