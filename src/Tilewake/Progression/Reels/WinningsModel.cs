namespace Tilewake.Progression;

/// <summary>How a symbol takes part in winnings.</summary>
[Flags]
public enum ESymbolFlag
{
    None = 0,
    Default = 1,

    /// <summary>Stands for any other symbol, if that symbol is on the line too.</summary>
    Wild = 2,

    /// <summary>Only reels next to each other count, starting at any of them.</summary>
    AnyPlace = 4,
    IgnoreWinning = 8,

    /// <summary>Its winnings are listed last.</summary>
    AtEnd = 16,

    /// <summary>Counts wherever a reel shows it, even off the lines.</summary>
    Scatter = 32,
    Custom = 64,
}

/// <summary>A winning line across the reels.</summary>
/// <param name="numReels">The line has one item on each reel.</param>
public sealed class GameWinningLineModel(int numReels)
{
    public bool Active { get; set; } = true;
    public int[] Coordinates { get; } = new int[numReels];
}

public sealed class GameWinningSymbolModel(int numReels)
{
    public ESymbolFlag Flags { get; set; }

    /// <summary>A symbol with one of these flags never counts as this one.</summary>
    public ESymbolFlag ExclusionFlags { get; set; }

    /// <summary>What one, two and more reels with it pay.</summary>
    public int[] Coefficients { get; } = new int[numReels];
}

/// <summary>The lines and symbols for which the reels pay.</summary>
/// <param name="numScatters">The number of scatter symbols; with 0, scatters pay nothing.</param>
/// <param name="numChannels">The number of symbol lists; <see cref="SelectedChannel"/> is the one in use.</param>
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
        symbol.Flags = symbolFlags;
        symbol.ExclusionFlags = symbolExclusionFlags;
        coefficients.CopyTo(symbol.Coefficients, 0);
    }

    public int GetLineSymbolCoordinate(int reelIndex, int lineIndex) => Lines[lineIndex].Coordinates[reelIndex];
    public GameWinningSymbolModel GetSymbolModel(int symbol) => Symbols[SelectedChannel][symbol];
    public int GetSymbolCoefficient(int symbol, int symbolCount) =>
        symbolCount == 0 ? 0 : GetSymbolModel(symbol).Coefficients[symbolCount - 1];

    /// <summary>
    /// Above 0 if the first winning is better. If both pay the same, the better one is that which would pay more with more reels.
    /// </summary>
    public int CompareSymbolWinning(int symbol1, int count1, int symbol2, int count2)
    {
        int difference = GetSymbolCoefficient(symbol1, count1).CompareTo(GetSymbolCoefficient(symbol2, count2));
        for (int count = Math.Max(count1, count2); difference == 0 && count <= numReels; count++)
            difference = GetSymbolCoefficient(symbol1, count).CompareTo(GetSymbolCoefficient(symbol2, count));
        return difference;
    }
}
