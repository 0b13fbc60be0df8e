using R3;
using Tilewake.Persistence;

namespace Tilewake.Progression;

public interface ISlotMachineService
{
    /// <summary>The energy that a spin takes.</summary>
    ReadOnlyReactiveProperty<int> Bet { get; }
    int Energy { get; }
    bool IsCanSpin();

    /// <summary>
    /// Takes the bet and adds the win at once. It doesn't check whether the energy is enough: see <see cref="IsCanSpin"/>.
    /// </summary>
    SpinResult Spin();

    /// <summary>The next bet that the energy allows, or the first one again.</summary>
    void UpScaleBet();

    /// <summary>What three jackpots would pay now.</summary>
    int GetJackpotAmount();

    /// <param name="updateSettings">Whether the reels change at once.</param>
    void SetReelsType(EReelGroupType type, bool updateSettings);
}

/// <summary>Turns energy into coins: three reels with three symbols to see, of which the middle row pays.</summary>
public sealed class SlotMachineService(ISlotBetsDatabase bets, ISlotReelDatabase reels, ISlotWinningDatabase winnings,
    IBalanceState balance, Luck luck) : ISlotMachineService, IInitializable, IDisposable
{
    const int Reels = 3, VisibleItems = 3;

    readonly SlotBetsSettings bets = bets.GetBetSettingByType(EBetType.Default);
    readonly ReactiveProperty<int> bet = new();
    ReelsSetting reelsSetting = reels.GetReelsSetting(EReelGroupType.Default);
    RcGame? game;
    IDisposable energyChanges = Disposable.Empty;
    int betIndex, maxBetIndex;

    public ReadOnlyReactiveProperty<int> Bet => bet;
    public int Energy => balance.Energy.Value;

    public void Initialize()
    {
        energyChanges = balance.Energy.Subscribe(_ => BetUpdate());
        SetSettings();
    }

    public void SetReelsType(EReelGroupType type, bool updateSettings)
    {
        reelsSetting = reels.GetReelsSetting(type);
        if (updateSettings) SetSettings();
    }

    void SetSettings()
    {
        var generator = new ReelsCombinationGenerator(Reels, VisibleItems);
        foreach (var (i, reel) in reelsSetting.Reels.Index())
        {
            var strip = reel.SelectMany(s => Enumerable.Repeat((int)s.Key, s.Value));
            generator.SetReelModel(i, new ReelStripModel(VisibleItems, [.. strip], luck.Random), blocked: false);
        }
        var rows = winnings.GetWinningSettings;
        var model = new WinningsModel(Reels, VisibleItems, numLines: 1, rows.Length);
        foreach (var row in rows) model.SetupSymbol((int)row.Symbol, 0, row.SymbolFlags, row.SymbolExclusionFlags, row.Coefficients);
        model.SetupLine(0, 1, 1, 1);
        game = new(model, generator);
    }

    public bool IsCanSpin() => Energy >= bet.Value;

    public SpinResult Spin()
    {
        game!.Multiply(bet.Value);
        var result = game.Spin();
        balance.Energy.Value -= bet.Value;
        var report = balance.Coins.Add(result.TotalWinning);
        EReelSymbolType shown(int reel) => (EReelSymbolType)result.ReelMap.GetSymbol(reel, 1);
        int[] winners = [.. Enumerable.Range(0, Reels).Where(game.ReelBelongsToAnyWinning)];
        return new(new(shown(0), shown(1), shown(2)), result.TotalWinning, winners, report);
    }

    public void UpScaleBet()
    {
        betIndex = betIndex < maxBetIndex ? betIndex + 1 : 0;
        bet.Value = bets.BetCounts[betIndex];
    }

    // Lowers the bet if the energy isn't enough for it. Only the player raises it again
    void BetUpdate()
    {
        for (int i = 0; i < bets.NeedEnergy.Length; i++)
            if (Energy >= bets.NeedEnergy[i]) maxBetIndex = i;
        betIndex = Math.Min(betIndex, maxBetIndex);
        bet.Value = bets.BetCounts[betIndex];
    }

    public int GetJackpotAmount() =>
        winnings.GetWinningSettings.First(w => w.Symbol == EReelSymbolType.Jackpot).Coefficients[^1] * bet.Value;

    public void Dispose()
    {
        energyChanges.Dispose();
        bet.Dispose();
    }
}
