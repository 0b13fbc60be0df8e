namespace Tilewake.Progression;

/// <param name="ItemsStart">The first reel of the winning.</param>
public readonly record struct GameWinning(int LineIndex, int SymbolIndex, int ItemsStart, int NumItems, int WinningCoefficient,
    ESymbolFlag SymbolsFlags)
{
    public int ItemsEnd => ItemsStart + NumItems - 1;
}

/// <param name="TotalWinning">Of all lines, times the factor of the game.</param>
public sealed record GameWinnings(ReelMap ReelMap, IReadOnlyList<GameWinning> WinningLines, int TotalWinning, ESymbolFlag TotalFlags);

/// <summary>Turns the reels and finds out what they pay. It knows nothing of bets and coins.</summary>
public sealed class RcGame(WinningsModel model, int numReelItems, params ReelStripModel[] reels)
{
    int factor;

    /// <summary>All that is won from now on counts so many times.</summary>
    public void Multiply(int factor) => this.factor = factor;

    public GameWinnings Spin()
    {
        var map = new ReelMap(reels.Length, numReelItems);
        for (int reel = 0; reel < reels.Length; reel++) reels[reel].GenerateReel(map, reel);
        return Evaluate(map);
    }

    public GameWinnings Evaluate(ReelMap map)
    {
        var winnings = new List<GameWinning>();
        for (int line = 0; line < model.Lines.Count; line++)
            if (GetLineWinning(map, line) is { WinningCoefficient: not 0 } winning) winnings.Add(winning);
        for (int symbol = 0; symbol < model.Symbols.Count; symbol++)
            if (Has(symbol, ESymbolFlag.Scatter) && GetScatterWinning(map, symbol) is { WinningCoefficient: not 0 } winning)
                winnings.Add(winning);

        var listed = winnings
            .OrderBy(w => Has(w.SymbolIndex, ESymbolFlag.AtEnd)).ThenBy(w => w.LineIndex)
            .Select(w => w with { WinningCoefficient = w.WinningCoefficient * FactorOf(w) })
            .ToArray();
        return new(map, listed, listed.Sum(w => w.WinningCoefficient),
            listed.Aggregate(ESymbolFlag.None, (flags, w) => flags | w.SymbolsFlags));
    }

    int FactorOf(GameWinning winning) => winning.SymbolsFlags.HasFlag(ESymbolFlag.IgnoreWinning) ? 0 : factor;

    bool Has(int symbol, ESymbolFlag flag) => model.Symbols[symbol].Flags.HasFlag(flag);

    GameWinning GetLineWinning(ReelMap map, int line)
    {
        var best = default(GameWinning);
        int custom = 0;
        for (int symbol = 0; symbol < model.Symbols.Count; symbol++)
        {
            if (Has(symbol, ESymbolFlag.Scatter)) continue;
            var winning = GetSymbolWinning(map, symbol, line);
            if (winning.WinningCoefficient == 0) continue;
            if (best.WinningCoefficient == 0 || model.CompareSymbolWinning(symbol, winning.NumItems, best.SymbolIndex, best.NumItems) > 0)
                best = winning;
            if (Has(symbol, ESymbolFlag.Custom)) custom += best.WinningCoefficient;
        }
        return custom > 0 ? best with { WinningCoefficient = custom } : best;
    }

    GameWinning GetSymbolWinning(ReelMap map, int symbol, int line)
    {
        var (run, best) = (default(GameWinning), default(GameWinning));
        bool isAnchored = false;
        for (int reel = 0; reel < map.NumReels; reel++)
        {
            int shown = map[reel, model.Lines[line][reel]];
            if (Matches(symbol, shown))
            {
                if (run.NumItems == 0) run = new(line, symbol, reel, 0, 0, ESymbolFlag.None);
                run = run with { NumItems = run.NumItems + 1, SymbolsFlags = run.SymbolsFlags | model.Symbols[shown].Flags };
                // Wild ones alone are no winning of a symbol that does not show
                isAnchored |= shown == symbol;
                if (isAnchored && run.NumItems > best.NumItems) best = run;
            }
            else if (Has(symbol, ESymbolFlag.AnyPlace)) (run, isAnchored) = (default, false);
        }
        return best with { WinningCoefficient = model.GetSymbolCoefficient(symbol, best.NumItems) };
    }

    bool Matches(int symbol, int shown) =>
        (shown == symbol || Has(shown, ESymbolFlag.Wild)) && (model.Symbols[shown].Flags & model.Symbols[symbol].ExclusionFlags) == 0;

    GameWinning GetScatterWinning(ReelMap map, int symbol)
    {
        int count = 0, start = 0;
        for (int reel = map.NumReels - 1; reel >= 0; reel--)
            if (map.Shows(reel, symbol)) (count, start) = (count + 1, reel);
        return new(model.Lines.Count, symbol, start, count, model.GetSymbolCoefficient(symbol, count), model.Symbols[symbol].Flags);
    }
}
