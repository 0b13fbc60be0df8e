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

/// <summary>Where a line runs.</summary>
/// <param name="numReels">On each of them it takes one item.</param>
public sealed class GameWinningLineModel(int numReels)
{
    public bool Active { get; set; } = true;
    public int[] Coordinates { get; } = new int[numReels];
}

public sealed class GameWinningSymbolModel(int numReels)
{
    public ESymbolFlag Flags { get; set; }

    /// <summary>Symbols with one of these never stand for this one.</summary>
    public ESymbolFlag ExclusionFlags { get; set; }

    /// <summary>What one, two and more reels with it pay.</summary>
    public int[] Coefficients { get; } = new int[numReels];
}

/// <summary>What the reels pay for.</summary>
/// <param name="numScatters">How many symbols count off the lines; without any of them a scatter pays nothing.</param>
/// <param name="numChannels">Lists of symbols, of which one holds at a time.</param>
public sealed class WinningsModel(int numReels, int numReelItems, int numLines, int numSymbols, int numScatters = 0, int numChannels = 1)
{
    public int NumReels => numReels;
    public int NumReelItems => numReelItems;
    public int NumLines => numLines;
    public int NumSymbols => numSymbols;
    public int NumScatters => numScatters;
    public int NumChannels => numChannels;
    public int SelectedChannel { get; set; }

    public GameWinningLineModel[] Lines { get; } = [.. Enumerable.Range(0, numLines).Select(_ => new GameWinningLineModel(numReels))];

    /// <summary>For each channel, in the order of the symbols.</summary>
    public GameWinningSymbolModel[][] Symbols { get; } = [.. Enumerable.Range(0, numChannels)
        .Select(_ => Enumerable.Range(0, numSymbols).Select(_ => new GameWinningSymbolModel(numReels)).ToArray())];

    public void SetupLine(int lineIndex, params int[] coordinates) => coordinates.CopyTo(Lines[lineIndex].Coordinates, 0);

    public void SetupSymbol(int symbolIndex, int channelIndex, ESymbolFlag symbolFlags, ESymbolFlag symbolExclusionFlags,
        params int[] coefficients)
    {
        var symbol = Symbols[channelIndex][symbolIndex];
        (symbol.Flags, symbol.ExclusionFlags) = (symbolFlags, symbolExclusionFlags);
        coefficients.CopyTo(symbol.Coefficients, 0);
    }

    public int GetLineSymbolCoordinate(int reelIndex, int lineIndex) => Lines[lineIndex].Coordinates[reelIndex];
    public GameWinningSymbolModel GetSymbolModel(int symbol) => Symbols[SelectedChannel][symbol];
    public int GetSymbolCoefficient(int symbol, int symbolCount) =>
        symbolCount == 0 ? 0 : GetSymbolModel(symbol).Coefficients[symbolCount - 1];

    /// <summary>
    /// Above 0 when the first winning is the better one. Of two that pay the same, it is the one that could have paid more.
    /// </summary>
    public int CompareSymbolWinning(int symbol1, int count1, int symbol2, int count2)
    {
        int difference = GetSymbolCoefficient(symbol1, count1).CompareTo(GetSymbolCoefficient(symbol2, count2));
        for (int count = Math.Max(count1, count2); difference == 0 && count <= numReels; count++)
            difference = GetSymbolCoefficient(symbol1, count).CompareTo(GetSymbolCoefficient(symbol2, count));
        return difference;
    }
}
