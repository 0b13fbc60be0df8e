namespace Tilewake.Progression;

/// <summary>How a symbol takes part in winnings.</summary>
[Flags]
public enum ESymbolFlag
{
    None = 0,
    Default = 1,

    /// <summary>Stands for any other symbol that shows as well.</summary>
    Wild = 2,

    /// <summary>Only reels side by side count.</summary>
    AnyPlace = 4,
    IgnoreWinning = 8,

    /// <summary>Its winnings are listed last.</summary>
    AtEnd = 16,

    /// <summary>Counts wherever it shows, off the lines too.</summary>
    Scatter = 32,
    Custom = 64,
}

/// <param name="ExclusionFlags">Symbols with one of these never stand for this one.</param>
/// <param name="Coefficients">What one, two and more reels with it pay.</param>
public sealed record GameWinningSymbolModel(ESymbolFlag Flags, ESymbolFlag ExclusionFlags, int[] Coefficients);

/// <summary>What the reels pay for.</summary>
/// <param name="symbols">Each at the index that the reels show for it.</param>
/// <param name="lines">For each line the item that it takes on each reel.</param>
public sealed class WinningsModel(GameWinningSymbolModel[] symbols, params int[][] lines)
{
    public IReadOnlyList<GameWinningSymbolModel> Symbols => symbols;
    public IReadOnlyList<int[]> Lines => lines;

    public int GetSymbolCoefficient(int symbol, int symbolCount) => symbolCount == 0 ? 0 : symbols[symbol].Coefficients[symbolCount - 1];

    /// <summary>
    /// Above 0 when the first winning is the better one. Of two that pay the same, it is the one that could have paid more.
    /// </summary>
    public int CompareSymbolWinning(int symbol1, int count1, int symbol2, int count2)
    {
        int difference = GetSymbolCoefficient(symbol1, count1).CompareTo(GetSymbolCoefficient(symbol2, count2));
        for (int count = Math.Max(Math.Max(count1, count2), 1); difference == 0 && count <= symbols[symbol1].Coefficients.Length; count++)
            difference = GetSymbolCoefficient(symbol1, count).CompareTo(GetSymbolCoefficient(symbol2, count));
        return difference;
    }
}
