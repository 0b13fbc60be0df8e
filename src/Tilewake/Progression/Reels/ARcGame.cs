namespace Tilewake.Progression;

/// <summary>A game with turning reels, such as a slot machine: a spin tells what they show and what that wins. Rc stands for "reel craft".</summary>
public interface IRcGame
{
    GameWinnings Spin();

    /// <summary>Sets the factor for the winnings and the price of all later spins.</summary>
    void Multiply(int factor);
    int GetSpinPrice();
}

public enum EGameWinningAnalyzerComparisonMode
{
    FullComparison,

    /// <summary>Winnings of the same symbol on different lines count as the same.</summary>
    IgnoreLineMatching,
}

public enum EWinningDataComparisonResult { Different, Equivalent, Greater, Lesser }

/// <summary>A game of reels, with methods that examine its last spin. SlotMachineService takes the bets and pays the coins.</summary>
public abstract class ARcGame(WinningsModel model, EGameWinningAnalyzerComparisonMode comparisonMode) : IRcGame
{
    protected WinningsModel Model => model;
    public GameWinnings Winnings { get; protected set; } = GameWinnings.None;
    public int Factor { get; private set; }

    IReadOnlyList<GameWinning> Lines => Winnings.WinningLines;

    public abstract GameWinnings Spin();
    public void Multiply(int factor) => Factor = factor;
    public int GetSpinPrice() => Factor * model.NumLines;

    /// <summary>Whether the symbol that a reel shows counts as the one that is searched for.</summary>
    protected bool SymbolsMatch(int symbol, int shown)
    {
        var searched = model.GetSymbolModel(symbol);
        var tested = model.GetSymbolModel(shown);
        return (shown == symbol || tested.Flags.HasFlag(ESymbolFlag.Wild)) && (tested.Flags & searched.ExclusionFlags) == 0;
    }

    public int CompareWinning(int winning1, int winning2) =>
        Lines[winning1].WinningCoefficient.CompareTo(Lines[winning2].WinningCoefficient);

    /// <returns>-1 when nothing was won.</returns>
    public int GetHighestWinning() => Lines.Count == 0 ? -1 : Lines.Index().MaxBy(w => w.Item.WinningCoefficient).Index;

    /// <returns>The first winning of a symbol on enough reels, or -1.</returns>
    public int FindWinning(int symbol, int minSymbols)
    {
        for (int i = 0; i < Lines.Count; i++)
            if (Lines[i].SymbolIndex == symbol && Lines[i].NumItems >= minSymbols) return i;
        return -1;
    }

    /// <summary>Looks for the same winning in this spin, and compares on how many reels it was won.</summary>
    public EWinningDataComparisonResult FindWinning(GameWinning winning)
    {
        bool isAnyLine = comparisonMode == EGameWinningAnalyzerComparisonMode.IgnoreLineMatching;
        foreach (var own in Lines)
        {
            bool isOnLine = isAnyLine || own.LineIndex == winning.LineIndex || own.SymbolsFlags.HasFlag(ESymbolFlag.Scatter);
            if (isOnLine && own.SymbolIndex == winning.SymbolIndex) return Compare(own.NumItems, winning.NumItems);
        }
        return EWinningDataComparisonResult.Different;
    }

    static EWinningDataComparisonResult Compare(int own, int other) => own == other ? EWinningDataComparisonResult.Equivalent
        : own > other ? EWinningDataComparisonResult.Greater : EWinningDataComparisonResult.Lesser;

    /// <summary>Greater if this spin won everything that the other one did, and more; lesser if it won only a part of it.</summary>
    public EWinningDataComparisonResult CompareWith(GameWinnings data)
    {
        var found = data.WinningLines.Select(FindWinning).Where(result => result != EWinningDataComparisonResult.Different).ToArray();
        bool hasAll = found.Length == data.WinningLines.Count, isLess = found.Contains(EWinningDataComparisonResult.Lesser);
        bool isMore = found.Length < Lines.Count || found.Contains(EWinningDataComparisonResult.Greater);
        if (hasAll && !isLess) return isMore ? EWinningDataComparisonResult.Greater : EWinningDataComparisonResult.Equivalent;
        return isMore ? EWinningDataComparisonResult.Different : EWinningDataComparisonResult.Lesser;
    }

    public bool ReelBelongsToWinning(int reel, int winning) => WinningItem(reel, winning) >= 0;
    public bool ReelItemBelongsToWinning(int reel, int item, int winning) => item >= 0 && WinningItem(reel, winning) == item;
    public bool ReelBelongsToAnyWinning(int reel) => Lines.Index().Any(w => ReelBelongsToWinning(reel, w.Index));
    public bool ReelItemBelongsToAnyWinning(int reel, int item) => Lines.Index().Any(w => ReelItemBelongsToWinning(reel, item, w.Index));

    /// <summary>The item of a reel that is part of a winning, or -1.</summary>
    int WinningItem(int reel, int index)
    {
        if (index < 0 || index >= Lines.Count) return -1;
        var winning = Lines[index];
        if (winning.SymbolsFlags.HasFlag(ESymbolFlag.Scatter)) return Winnings.ReelMap.FindFirstSymbol(reel, winning.SymbolIndex);
        int item = model.GetLineSymbolCoordinate(reel, winning.LineIndex);
        bool isInside = reel >= winning.ItemsStart && reel <= winning.ItemsEnd;
        return isInside && SymbolsMatch(winning.SymbolIndex, Winnings.ReelMap.GetSymbol(reel, item)) ? item : -1;
    }

    IEnumerable<int> Reels => Enumerable.Range(0, model.NumReels);

    public int GetWinningReelsCount() => Reels.Count(ReelBelongsToAnyWinning);
    public int GetWinningReelsCount(int winning, int startReel = 0, int numReels = -1) =>
        Reels.Skip(startReel).Take(numReels < 0 ? model.NumReels : numReels).Count(reel => ReelBelongsToWinning(reel, winning));

    /// <returns>The n-th reel, counted from 0, that is part of any winning, or -1.</returns>
    public int GetWinningItemReelIndex(int n) => Reels.Where(ReelBelongsToAnyWinning).Skip(n).FirstOrDefault(-1);
    public int GetWinningItemReelIndex(int n, int winning) =>
        Reels.Where(reel => ReelBelongsToWinning(reel, winning)).Skip(n).FirstOrDefault(-1);
}
