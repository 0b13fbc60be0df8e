namespace Tilewake.Tests.Progression;

public sealed class SlotMachineTests
{
    const int A = 0, B = 1, W = 2, S = 3;

    /// <summary>A counts anywhere on the line, B only side by side, W stands for others, S counts wherever it shows.</summary>
    static readonly WinningsModel model = new(
    [
        new(ESymbolFlag.Default, ESymbolFlag.None, [0, 2, 10]), new(ESymbolFlag.AnyPlace, ESymbolFlag.None, [0, 3, 20]),
        new(ESymbolFlag.Wild, ESymbolFlag.None, [0, 0, 0]), new(ESymbolFlag.Scatter, ESymbolFlag.None, [0, 0, 4]),
    ], [1, 1, 1]);

    [Theory]
    [InlineData(A, B, A, 2)]
    [InlineData(B, A, B, 0)]
    [InlineData(B, B, A, 3)]
    [InlineData(A, A, A, 10)]
    [InlineData(W, A, A, 10)]
    [InlineData(A, A, W, 10)]
    [InlineData(W, W, W, 0)]
    [InlineData(A, W, B, 3)]
    public void The_middle_row_pays(int first, int second, int third, int coefficient)
    {
        var map = new ReelMap(3, 3);
        foreach (var (reel, symbol) in new[] { first, second, third }.Index())
            for (int item = 0; item < 3; item++) map[reel, item] = item == 1 ? symbol : W;
        var game = new RcGame(model, 3);
        game.Multiply(5);
        Assert.Equal(5 * coefficient, game.Evaluate(map).TotalWinning);

        // One in a corner, one in the middle and one below: these need no line
        (map[0, 0], map[1, 2], map[2, 0]) = (S, S, S);
        Assert.Equal(5 * (coefficient + 4), game.Evaluate(map).TotalWinning);
    }

    [Fact]
    public void A_spin_takes_the_bet_and_pays_at_once_but_is_counted_when_the_reels_stand()
    {
        using var fixture = new GameFixture().Enter();
        var (machine, balance) = (fixture.Get<ISlotMachineService>(), fixture.Get<IBalanceState>());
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

        // The bet follows the energy down; the next press begins from the first one
        Assert.Equal(2, machine.Bet.CurrentValue);
        machine.UpScaleBet();
        Assert.Equal(1, machine.Bet.CurrentValue);
        balance.Energy.Value = 0;
        Assert.False(machine.IsCanSpin());
    }

    /// <summary>Playing must be worth it, and energy that is bought with coins must never bring more than it cost.</summary>
    [Fact]
    public void What_is_won_is_worth_the_play_and_no_mint()
    {
        const int spins = 300_000;
        using var fixture = new GameFixture().Enter();
        var (machine, plan, balance) = (fixture.Get<ISlotMachineService>(), fixture.Get<IReelsChangingService>(),
            fixture.Get<IBalanceState>());
        balance.Energy.Value = spins;
        int wins = 0;
        for (int i = 0; i < spins; i++)
        {
            plan.SpinCounterUpdate();
            if (machine.Spin().WinningCoins > 0) wins++;
        }
        float coins = (float)balance.Coins.Value / spins;
        var energyPacks = fixture.Get<IInAppDatabase>().Products.Where(p => p.PriceType == EPriceType.Coins);
        var coinPacks = fixture.Get<IInAppDatabase>().Products.Where(p => p.PriceType == EPriceType.Energy);
        TestContext.Current.TestOutputHelper?.WriteLine($"{coins:0.00} coins an energy, {100f * wins / spins:0} % of spins win");
        Assert.InRange(coins, coinPacks.Max(p => (float)p.RewardValue / p.Price), energyPacks.Min(p => (float)p.Price / p.RewardValue));
        Assert.InRange((float)wins / spins, 0.5f, 0.7f);
    }

    [Fact]
    public void Luck_ends_also_when_two_strokes_of_it_meet()
    {
        using var fixture = new GameFixture().Enter();
        var (plan, state, changes) = (fixture.Get<IReelsChangingService>(), fixture.Get<ISlotMachineState>(),
            fixture.Get<ISlotReelChangeDatabase>());
        var seen = new Dictionary<EReelGroupView, int>();
        int longest = 0, run = 0;
        for (int i = 0; i < 20_000; i++)
        {
            plan.SpinCounterUpdate();
            plan.SaveState();
            var view = changes.Get(state.CurrentReelsType.Value).ReelGroupView;
            seen[view] = seen.GetValueOrDefault(view) + 1;
            run = view == EReelGroupView.Base ? 0 : run + 1;
            longest = Math.Max(longest, run);
        }
        Assert.Equal(3, seen.Count);
        Assert.InRange(longest, 1, 5);
        Assert.True(seen[EReelGroupView.Base] > 10_000);
    }
}
