/*
 * Checks the spin button of the slot machine by what it costs and what it says. Energy serves as
 * the counter of spins: the tests set it or leave it as it is, press or hold the button, and then
 * read the energy, the label or the current window.
 */
using Tilewake.Ui.Framework;
using Tilewake.Ui.Screens;

namespace Tilewake.Scenarios;

public sealed class SlotMachineTest : AGameTest
{
    protected override void SubstituteResources() => Mock.MapWithSize(32);

    int Energy => Get<IBalanceState>().Energy.Value;

    /// <summary>
    /// A short press spins the reels once. A long one makes them spin again and again until the player leaves or presses once more.
    /// </summary>
    [Theory]
    [InlineData("[SlotsView] Button - Spin")]
    [InlineData("[CoinIndicatorView] Button - Store")]
    public void Wheels_that_turn_by_themselves_can_be_stopped(string button)
    {
        RunGame();
        Get<IBalanceState>().Energy.Value = 100;
        Press("[MenuView] Button - SlotMachine");
        Press("[SlotsView] Button - Spin");
        Wait(6);
        Assert.Equal(99, Energy);

        var spin = Get<SlotsView>().SpinButton;
        Click(spin.Root!.ToScreen(spin.Rect.center), 1.5f);
        Wait(6);
        // The short press took 1 of 100, so from 99 the long press must have led to 4 to 6 spins
        // within the wait.
        Assert.InRange(Energy, 93, 95);
        Assert.Equal("Stop", spin.Label.Text);
        Press(button);
        // Read after the press, so a spin already paid for does not count; from here on six
        // seconds must cost nothing.
        int left = Energy;
        Wait(6);
        Assert.Equal(left, Energy);
        Assert.Equal("Spin", spin.Label.Text);
        Assert.True(Get<SlotsView>().CloseButton.IsActive);
    }

    [Fact]
    public void Who_has_no_energy_is_told_so_once()
    {
        RunGame();
        Press("[MenuView] Button - SlotMachine");
        var spin = Get<SlotsView>().SpinButton;
        Click(spin.Root!.ToScreen(spin.Rect.center), 1.5f);
        // The message is closed only once. Were a second one opened by the same long press, the
        // slot machine would not be the current window.
        Get<BuyMoreEnergyView>().CloseButton.Press();
        SkipFrames(1);
        Assert.Equal(WindowNames.SLOT_MACHINE, Get<IWindowState>().CurrentWindowName);
    }
}
