/*
 * Tests the slot machine from its rules up to its window, in a game that a GameFixture starts.
 * Some tests call ISlotMachineService directly: Spin changes the balance at once, and AddEvent on
 * its result announces the coins later. Others press the buttons of SlotsView and step the game
 * frame by frame, with HoldSpinButton and RunUntil as helpers. The last ones drive the plan that
 * chooses the reels, where SpinCounterUpdate counts a spin and SaveState is called before the
 * state is read.
 */
using Loom.Signals;
using Loom.Ui;
using Tilewake.Ui.Framework;
using Tilewake.Ui.Screens;

namespace Tilewake.Tests.Progression;

public sealed class SlotMachineTests
{
    [Fact]
    public void A_spin_takes_the_bet_and_pays_at_once_but_is_counted_when_the_reels_stand()
    {
        using var fixture = new GameFixture().Enter();
        var machine = fixture.Get<ISlotMachineService>();
        var balance = fixture.Get<IBalanceState>();
        // With 16 energy two steps raise the bet from 1 over 2 to 5. The tutorial reels win 20
        // times the bet, so the spin leaves 16 - 5 = 11 energy and pays 5 * 20 = 100 coins.
        balance.Energy.Value = 16;
        machine.UpScaleBet();
        machine.UpScaleBet();
        Assert.Equal(5, machine.Bet.CurrentValue);
        machine.SetReelsType(EReelGroupType.Tutorial3, true);
        int told = 0;
        using var subscription = fixture.Get<Loom.Signals.SignalBus>().Subscribe<SignalCoinChange>(change => told += change.Value);

        var result = machine.Spin();
        Assert.Equal((11, 100, 100, 0), (machine.Energy, balance.Coins.Value, result.WinningCoins, told));
        result.AddEvent();
        Assert.Equal(100, told);

        // Each bet needs a minimum of energy: with 11 left the bet falls to 2, and raising it starts again with the lowest one
        Assert.Equal(2, machine.Bet.CurrentValue);
        machine.UpScaleBet();
        Assert.Equal(1, machine.Bet.CurrentValue);
        balance.Energy.Value = 0;
        Assert.False(machine.IsCanSpin());
    }

    [Fact]
    public void A_bet_falls_with_the_energy_and_rises_only_by_the_player()
    {
        using var fixture = new GameFixture().Enter();
        var machine = fixture.Get<ISlotMachineService>();
        var energy = fixture.Get<IBalanceState>().Energy;
        energy.Value = 50;
        for (int i = 0; i < 3; i++) machine.UpScaleBet();
        Assert.Equal(10, machine.Bet.CurrentValue);
        // The player has sold energy in the store
        energy.Value = 5;
        Assert.Equal((2, true), (machine.Bet.CurrentValue, machine.IsCanSpin()));
        // This spin costs 2 and leaves 3 energy, too little for that bet, so it falls to 1.
        // Refilling to 30 does not raise it again: the next spin costs 1 and leaves 29.
        machine.Spin();
        energy.Value = 30;
        machine.Spin();
        Assert.Equal((1, 29), (machine.Bet.CurrentValue, energy.Value));
        machine.UpScaleBet();
        Assert.Equal(2, machine.Bet.CurrentValue);
    }

    [Fact]
    public void Coins_that_are_spent_before_the_reels_stand_do_not_make_the_counter_negative()
    {
        using var fixture = new GameFixture().Enter();
        var machine = fixture.Get<ISlotMachineService>();
        var counter = fixture.Get<CoinIndicatorView>().CoinText;
        fixture.Get<IBalanceState>().Energy.Value = 1;
        machine.SetReelsType(EReelGroupType.Tutorial3, true);
        var result = machine.Spin();
        // The balance already has the 20 coins of the win, but the counter has not been told of
        // them. It must stay at 0 instead of showing -15, and reach 20 - 15 = 5 after AddEvent.
        Assert.True(fixture.Get<IBalanceState>().Coins.UseForce(15));
        fixture.Run(60);
        Assert.Equal("0", counter.Text);
        result.AddEvent();
        fixture.Run(60);
        Assert.Equal("5", counter.Text);
    }

    /// <summary>A spin must win more coins than its energy could be sold for, but fewer than that energy costs.</summary>
    [Fact]
    public void Playing_pays_off_but_buying_energy_for_it_does_not()
    {
        const int spins = 100_000;
        using var fixture = new GameFixture().Enter();
        var machine = fixture.Get<ISlotMachineService>();
        var plan = fixture.Get<IReelsChangingService>();
        var balance = fixture.Get<IBalanceState>();
        // At the lowest bet a spin costs one energy, so this lasts for all spins, and coins
        // divided by spins is what one energy earns.
        balance.Energy.Value = spins;
        int wins = 0;
        for (int i = 0; i < spins; i++)
        {
            // Moves the plan of the reels on by one spin, so that the average covers its lucky
            // phases too.
            plan.SpinCounterUpdate();
            if (machine.Spin().WinningCoins > 0) wins++;
        }
        float coins = (float)balance.Coins.Value / spins;
        // How many coins a pack gives for one energy, and how much energy a pack gives for one coin
        float rate(InAppProduct pack) => fixture.Get<IProductRewardDatabase>().GetReward(pack.ProductId).RewardValue / (float)pack.Price;
        var packs = fixture.Get<IInAppDatabase>().Products.ToLookup(p => p.PriceType, rate);
        TestContext.Current.TestOutputHelper?.WriteLine($"{coins:0.00} coins an energy, {100f * wins / spins:0} % of spins win");
        // The lower bound is the best rate for selling energy. The upper one is the cheapest way
        // to buy it, the inverse of the most energy for a coin. With 60 coins for 10 energy and 20
        // energy for 300 coins, as two packs in StoreTests trade, the bounds would be 6 and 15.
        Assert.InRange(coins, packs[EPriceType.Energy].Max(), 1 / packs[EPriceType.Coins].Max());
        Assert.InRange((float)wins / spins, 0.5f, 0.7f);
    }

    /// <summary>If only the coins were saved, a player who kills the game after a big win could win it again and again.</summary>
    [Fact]
    public void Each_spin_saves_the_plan_of_the_reels_together_with_the_coins()
    {
        using var fixture = new GameFixture().Enter();
        fixture.Get<IBalanceState>().Energy.Value = 9;
        fixture.Get<SignalBus>().OpenWindow<SlotMachineWindow>(EWindowLayer.Local);
        fixture.Run(2);
        string read(string name) => File.ReadAllText(Path.Combine(fixture.Folder, name));
        for (int spin = 1; spin <= 2; spin++)
        {
            fixture.Get<SlotsView>().SpinButton.Press();
            // Waits up to five frames for the balance file to show the spent energy, 8 and then 7.
            // The plan is read right after that, because both files must already agree at this
            // moment.
            for (int i = 0; i < 5 && !read("balance").Contains($"\"energy\":{9 - spin}"); i++) fixture.Run(1);
            Assert.Contains($"\"spinsMegaWin\":{spin}", read("slot_machine"));
            fixture.Run(200);
        }
    }

    [Fact]
    public void Reels_that_turn_by_themselves_first_show_what_the_last_spin_has_won()
    {
        using var fixture = new GameFixture().Enter();
        var energy = fixture.Get<IBalanceState>().Energy;
        energy.Value = 20;
        var view = HoldSpinButton(fixture);
        // A set keeps equal pairs once and sorts false before true. Just two entries at the end
        // mean that each pause without a win took 1 frame and each one after a win 21.
        var waits = new SortedSet<(bool HasWon, int Frames)>();
        // Ends with energy to spare, because the second wait below needs another spin to begin.
        while (energy.Value > 5)
        {
            RunUntil(fixture, () => !view.ReelSpinnerViews[^1].IsSpinning);
            bool hasWon = view.RewardText.Text != "";
            waits.Add((hasWon, RunUntil(fixture, () => view.ReelSpinnerViews[0].IsSpinning)));
        }
        Assert.Equal([(false, 1), (true, 21)], waits);
    }

    [Theory]
    [InlineData(9, "", 7, WindowNames.SLOT_MACHINE, false)]
    [InlineData(9, "[SlotsView] Button - Spin", 8, WindowNames.SLOT_MACHINE, true)]
    // The second press spins once more
    [InlineData(9, "[SlotsView] Button - Spin, [SlotsView] Button - Spin", 7, WindowNames.SLOT_MACHINE, false)]
    [InlineData(9, "[SlotsView] Button - Bet", 6, WindowNames.SLOT_MACHINE, false)]
    [InlineData(9, "[SlotsView] Button - Store", 8, WindowNames.STORE, true)]
    [InlineData(9, "[SlotsView] Button - Store, [StoreView] Button - Close", 8, WindowNames.SLOT_MACHINE, true)]
    [InlineData(1, "", 0, WindowNames.BUY_MORE_ENERGY, true)]
    public void The_pause_after_a_win_costs_nothing(int energy, string presses, int left, string window, bool canClose)
    {
        using var fixture = new GameFixture().Enter();
        var balance = fixture.Get<IBalanceState>();
        balance.Energy.Value = energy;
        fixture.Get<ISlotMachineService>().SetReelsType(EReelGroupType.Tutorial3, true);
        var view = HoldSpinButton(fixture);
        RunUntil(fixture, () => view.RewardText.Text != "");
        // Five frames lie well within the pause of 21. The next spin must not be paid yet, or
        // stopping now would cost energy.
        fixture.Run(5);
        string? windowName() => fixture.Get<IWindowState>().CurrentWindowName;
        Assert.Equal((energy - 1, WindowNames.SLOT_MACHINE), (balance.Energy.Value, windowName()));
        // Automatic spinning goes on after the button is released. A click follows each release
        ((IPointerHandler)view.SpinButton).OnPointerUp(new());
        view.SpinButton.Press();
        foreach (string button in presses.Split(", ", StringSplitOptions.RemoveEmptyEntries))
        {
            Assert.True(fixture.Press(button), button);
            fixture.Run(1);
        }
        // Outlasts the rest of the pause. If automatic spinning goes on, one more spin is paid by
        // then: 8 falls to 7, or to 6 with the bet raised to 2. Its reels still turn, so the
        // window cannot be closed.
        fixture.Run(30);
        Assert.Equal((left, window, canClose), (balance.Energy.Value, windowName(), view.CloseButton.IsActive));
    }

    [Fact]
    public void Automatic_spinning_that_begins_after_a_win_waits_until_it_was_seen()
    {
        using var fixture = new GameFixture().Enter();
        fixture.Get<IBalanceState>().Energy.Value = 9;
        fixture.Get<ISlotMachineService>().SetReelsType(EReelGroupType.Tutorial3, true);
        var view = HoldSpinButton(fixture);
        IPointerHandler button = view.SpinButton;
        button.OnPointerUp(new());
        RunUntil(fixture, () => !view.ReelSpinnerViews[1].IsSpinning);
        // The spin under way began with a short press. Holding the button before it ends must not
        // skip its win, which gets the same 21 frames as between automatic spins.
        button.OnPointerDown(new());
        RunUntil(fixture, () => view.RewardText.Text != "");
        Assert.Equal(21, RunUntil(fixture, () => view.ReelSpinnerViews[0].IsSpinning));
    }

    [Fact]
    public void A_new_bet_does_not_change_what_turning_reels_pay()
    {
        using var fixture = new GameFixture().Enter();
        var balance = fixture.Get<IBalanceState>();
        balance.Energy.Value = 9;
        fixture.Get<ISlotMachineService>().SetReelsType(EReelGroupType.Tutorial3, true);
        var view = HoldSpinButton(fixture);
        // The turning spin was paid with bet 1, which left 9 - 1 = 8 energy. It must still win 20
        // * 1 coins, where the new bet would make 40.
        Assert.True(fixture.Press("[SlotsView] Button - Bet"));
        Assert.Equal(2, fixture.Get<ISlotMachineService>().Bet.CurrentValue);
        RunUntil(fixture, () => view.RewardText.Text != "");
        Assert.Equal(("20", 20, 8), (view.RewardText.Text, balance.Coins.Value, balance.Energy.Value));
    }

    /// <summary>
    /// The button is still down when this returns, so a caller that wants a short press has to
    /// release it. The two frames let the window open before its button is used.
    /// </summary>
    static SlotsView HoldSpinButton(GameFixture fixture)
    {
        fixture.Get<SignalBus>().OpenWindow<SlotMachineWindow>(EWindowLayer.Local);
        fixture.Run(2);
        var view = fixture.Get<SlotsView>();
        ((IPointerHandler)view.SpinButton).OnPointerDown(new());
        return view;
    }

    /// <returns>The number of frames that this took.</returns>
    static int RunUntil(GameFixture fixture, Func<bool> condition)
    {
        int frames = 0;
        // The condition is tested before a frame runs, so 0 means that it held from the start.
        // After 201 frames in vain the assertion fails, so a condition that never comes true
        // cannot hang the test.
        for (; !condition(); frames++)
        {
            Assert.InRange(frames, 0, 200);
            fixture.Run(1);
        }
        return frames;
    }

    /// <summary>The normal reels are replaced at once, or after a phase with lucky reels.</summary>
    [Fact]
    public void Plain_reels_can_be_changed_for_an_event()
    {
        using var fixture = new GameFixture().Enter();
        var plan = fixture.Get<ReelsChangingService>();
        var state = fixture.Get<ISlotMachineState>();
        plan.EventSwitchReel(EReelGroupType.SpinMedTry);
        plan.SaveState();
        Assert.Equal(EReelGroupType.SpinMedTry, state.CurrentReelsType.Value);
        // SaveState runs between counting a spin and testing the condition, because the condition
        // reads the state. The loop ends when lucky reels take over.
        for (; state.CurrentReelsType.Value == EReelGroupType.SpinMedTry; plan.SaveState()) plan.SpinCounterUpdate();
        plan.EventSwitchReel(EReelGroupType.SpinLowTry);
        plan.SaveState();
        // During the lucky phase the new plain reels do not show. They appear once
        // ResetMegaWinReel has ended it.
        Assert.NotEqual(EReelGroupType.SpinLowTry, state.CurrentReelsType.Value);
        plan.ResetMegaWinReel();
        plan.SaveState();
        Assert.Equal(EReelGroupType.SpinLowTry, state.CurrentReelsType.Value);
    }

    [Fact]
    public void A_start_of_the_game_brings_no_mega_win_again()
    {
        using var fixture = new GameFixture().Enter();
        var plan = fixture.Get<ReelsChangingService>();
        var state = fixture.Get<ISlotMachineState>();
        // The first mega win comes after 45 spins at the latest, so after 50 it is over
        state.SpinsMegaWin.Value = 50;
        // A second Initialize acts as the next start of the game, now with 50 spins in the state.
        plan.Initialize();
        plan.SpinCounterUpdate();
        plan.SaveState();
        Assert.Equal(EReelGroupType.Default, state.CurrentReelsType.Value);
    }

    [Fact]
    public void Lucky_reels_end_even_if_two_phases_overlap()
    {
        using var fixture = new GameFixture().Enter();
        var plan = fixture.Get<IReelsChangingService>();
        var state = fixture.Get<ISlotMachineState>();
        var changes = fixture.Get<ISlotReelChangeDatabase>();
        var seen = new Dictionary<EReelGroupView, int>();
        int longest = 0, run = 0;
        for (int i = 0; i < 20_000; i++)
        {
            plan.SpinCounterUpdate();
            plan.SaveState();
            var view = changes.Get(state.CurrentReelsType.Value).ReelGroupView;
            seen[view] = seen.GetValueOrDefault(view) + 1;
            // Counts spins in a row without the base reels, whatever lucky view they show, so
            // phases that overlap make one longer run. Base, lucky, lucky, Base gives 0, 1, 2, 0.
            run = view == EReelGroupView.Base ? 0 : run + 1;
            longest = Math.Max(longest, run);
        }
        Assert.Equal(3, seen.Count);
        Assert.InRange(longest, 1, 5);
        Assert.True(seen[EReelGroupView.Base] > 10_000);
    }
}
