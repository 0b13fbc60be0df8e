namespace Tilewake.Progression;

/// <param name="LineIndex">
/// The line that has won. Scatters win without a line: then this is one more than the index of the last line.
/// </param>
/// <param name="ItemsStart">The first reel of the winning, and <paramref name="ItemsEnd"/> is the last.</param>
/// <param name="NumItems">The number of reels that count.</param>
public readonly record struct GameWinning(int LineIndex, int SymbolIndex, int ItemsStart, int ItemsEnd, int NumItems,
    int WinningCoefficient, ESymbolFlag SymbolsFlags);

/// <param name="TotalWinning">The sum of all lines, multiplied by the factor of the game.</param>
public sealed record GameWinnings(ReelMap ReelMap, IReadOnlyList<GameWinning> WinningLines, int TotalWinning, ESymbolFlag TotalFlags)
{
    public static readonly GameWinnings None = new(new(0, 0), [], 0, ESymbolFlag.None);
}
