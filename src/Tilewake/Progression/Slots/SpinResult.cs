namespace Tilewake.Progression;

/// <summary>What the middle row shows, from left to right.</summary>
public readonly record struct SymbolsCombination(EReelSymbolType symbol1, EReelSymbolType symbol2, EReelSymbolType symbol3)
{
    public EReelSymbolType this[int index] => index switch
    {
        0 => symbol1,
        1 => symbol2,
        2 => symbol3,
        _ => throw new ArgumentOutOfRangeException(nameof(index), "[SpinResult] Index out of range"),
    };

    public override string ToString() => $"symbol1: {symbol1:D}, symbol2: {symbol2:D}, symbol3: {symbol3:D}";
}

/// <param name="WinningReels">The reels that are part of the win.</param>
/// <param name="AddEvent">Shows the win on the coin counter. The coins themselves were added before.</param>
public readonly record struct SpinResult(SymbolsCombination SymbolsCombination, int WinningCoins, int[] WinningReels, Action AddEvent);
