namespace Tilewake.Progression;

/// <param name="LineIndex">Scatters, which need no line, come after the last one.</param>
/// <param name="ItemsStart">The first reel of the winning, and <paramref name="ItemsEnd"/> is the last.</param>
/// <param name="NumItems">Reels that count.</param>
public readonly record struct GameWinning(int LineIndex, int SymbolIndex, int ItemsStart, int ItemsEnd, int NumItems, int WinningCoefficient,
    ESymbolFlag SymbolsFlags);

/// <param name="TotalWinning">Of all lines, times the factor of the game.</param>
public sealed record GameWinnings(ReelMap ReelMap, IReadOnlyList<GameWinning> WinningLines, int TotalWinning, ESymbolFlag TotalFlags)
{
    public static readonly GameWinnings None = new(new(0, 0), [], 0, ESymbolFlag.None);
}
