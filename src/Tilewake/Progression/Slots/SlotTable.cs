using System.Text.Json.Serialization;
using Tilewake.Frame;
using Tilewake.Persistence;

namespace Tilewake.Progression;

public enum EReelSymbolType : byte { CoinsSmall, CoinsMedium, CoinsBig, Extra1, Extra2, Jackpot }

public enum EBetType { Default, Super, Extra }

/// <summary>
/// When the machine uses a group of reels: for most spins, for a few spins with better luck (regular wins), for a single one with very good
/// luck (mega wins), or in the tutorial. <see cref="ReelsChangingService"/> counts spins and changes from one to another.
/// </summary>
public enum EReelGroupView { Base, RegularWins, RegularMegaWins, Tutorial }

/// <param name="BetCounts">The energy that a spin takes, for each level.</param>
/// <param name="NeedEnergy">The energy that the player must have for a level to be offered.</param>
public sealed record SlotBetsSettings(EBetType BetType, int[] BetCounts, int[] NeedEnergy);

/// <param name="Reels">For each reel how often it holds each symbol.</param>
public sealed record ReelsSetting(EReelGroupType Type, Dictionary<EReelSymbolType, int>[] Reels);

/// <param name="Coefficients">What one, two and three of them pay, times the bet.</param>
public sealed record SlotWinningSettings(EReelSymbolType Symbol, int[] Coefficients, ESymbolFlag SymbolFlags = ESymbolFlag.Default,
    ESymbolFlag SymbolExclusionFlags = ESymbolFlag.None);

/// <param name="WinAmount">The number of coins in the animation; the coins that are paid don't depend on it.</param>
public sealed record SlotCombinationWinSettings(SymbolsCombination Combination, int WinAmount);

/// <param name="Chance">In percent, among the regular wins.</param>
/// <param name="MinSpins">
/// The machine uses these reels for so many spins or more, up to <paramref name="MaxSpins"/>. For mega wins, which last one spin, it is the
/// number of spins until they come.
/// </param>
public sealed record SlotReelChangeSetting(EReelGroupType ReelType, EReelGroupView ReelGroupView, int MinSpins, int MaxSpins,
    int Chance = 0);

public interface ISlotBetsDatabase
{
    SlotBetsSettings GetBetSettingByType(EBetType type);
}

public interface ISlotReelDatabase
{
    ReelsSetting GetReelsSetting(EReelGroupType type);
}

public interface ISlotWinningDatabase
{
    SlotWinningSettings[] GetWinningSettings { get; }
}

public interface ISlotCoinsWinningDatabase
{
    int GetCoinsAmount(SymbolsCombination combination);
}

public interface ISlotReelChangeDatabase
{
    IEnumerable<SlotReelChangeSetting> GetReels(EReelGroupView view);
    SlotReelChangeSetting Get(EReelGroupType type);

    /// <summary>The groups that the tutorial spins, one after the other.</summary>
    EReelGroupType[] GetTutorialReels();
}

/// <summary>All settings of the slot machine.</summary>
public sealed record SlotTable(SlotBetsSettings[] Bets, SlotWinningSettings[] Winnings, SlotCombinationWinSettings[] CoinEffects,
    ReelsSetting[] Reels, SlotReelChangeSetting[] ReelChanges)
    : ISlotBetsDatabase, ISlotReelDatabase, ISlotWinningDatabase, ISlotCoinsWinningDatabase, ISlotReelChangeDatabase, ITable
{
    const int UsualCoins = 20;

    public SlotBetsSettings GetBetSettingByType(EBetType type) => Bets.First(b => b.BetType == type);
    public ReelsSetting GetReelsSetting(EReelGroupType type) => Reels.First(r => r.Type == type);
    [JsonIgnore] public SlotWinningSettings[] GetWinningSettings => Winnings;
    public int GetCoinsAmount(SymbolsCombination combination) =>
        Array.Find(CoinEffects, c => c.Combination == combination)?.WinAmount ?? UsualCoins;
    public IEnumerable<SlotReelChangeSetting> GetReels(EReelGroupView view) => ReelChanges.Where(r => r.ReelGroupView == view);
    public SlotReelChangeSetting Get(EReelGroupType type) => ReelChanges.First(r => r.ReelType == type);
    public EReelGroupType[] GetTutorialReels() => [.. GetReels(EReelGroupView.Tutorial).Select(r => r.ReelType)];

    public void Check(TableCheck check)
    {
        check.That(Bets.Any(b => b.BetType == EBetType.Default), "bets", "have no Default");
        foreach (var bet in Bets)
            check.That(bet.BetCounts.Length > 0 && bet.BetCounts.Length == bet.NeedEnergy.Length && bet.BetCounts.All(b => b > 0),
                $"bets: {bet.BetType}", "needs a bet above 0 for each number in needEnergy");
        check.Rows(Winnings, w => w.Symbol);
        foreach (var winning in Winnings)
            check.That(winning.Coefficients.Length == 3, $"winnings: {winning.Symbol}", "needs three coefficients");
        check.Rows(Reels, r => r.Type);
        foreach (var group in Reels)
            check.That(group.Reels.Length == 3 && group.Reels.All(r => r.Values.Sum() > 0 && r.Values.All(count => count >= 0)),
                $"reels: {group.Type}", "needs three reels with symbols");
        check.Rows([.. ReelChanges.OrderBy(r => r.ReelType)], r => r.ReelType);
        foreach (var change in ReelChanges)
            check.That(change.MinSpins > 0 && change.MaxSpins >= change.MinSpins, $"reelChanges: {change.ReelType}",
                "needs minSpins above 0, and maxSpins not below it");
        check.That(GetReels(EReelGroupView.RegularWins).Sum(r => r.Chance) == 100, "reelChanges", "chances of regular wins must make 100");
        check.That(GetReels(EReelGroupView.RegularMegaWins).Any(), "reelChanges", "need a row with RegularMegaWins");
    }
}
