
/*
 * Spins the reels once and lists what they pay. Spin takes a ReelMap from the generator, asks
 * GetLineWinning for the best winning of each active line, then GetScatterWinning for each scatter
 * symbol. GetLineWinning tries the other symbols one by one through GetSymbolWinning. The winnings
 * carry the plain coefficients of the model until Spin applies the factor at the end, so symbols
 * compete by what the model pays.
 */
namespace Tilewake.Progression;

/// <summary>Turns the reels and finds out what they pay.</summary>
public sealed class RcGame(WinningsModel model, IReelsCombinationGenerator combinationGenerator,
    EGameWinningAnalyzerComparisonMode comparisonMode = EGameWinningAnalyzerComparisonMode.FullComparison) : ARcGame(model, comparisonMode)
{
    public override GameWinnings Spin()
    {
        var map = combinationGenerator.GenerateCombination();
        var winnings = new List<GameWinning>();
        for (int line = 0; line < Model.NumLines; line++)
            if (Model.Lines[line].Active) add(GetLineWinning(map, line));
        // With NumScatters 0 this loop never runs, and GetLineWinning skips scatters too, so they
        // pay nothing.
        for (int symbol = 0; symbol < Model.NumSymbols && Model.NumScatters > 0; symbol++)
            if (Has(symbol, ESymbolFlag.Scatter)) add(GetScatterWinning(map, symbol));

        var listed = winnings
            .OrderBy(w => Has(w.SymbolIndex, ESymbolFlag.AtEnd)).ThenBy(w => w.LineIndex)
            .Select(w => w with { WinningCoefficient = w.WinningCoefficient * FactorOf(w) })
            .ToArray();
        return Winnings = new(map, listed, listed.Sum(w => w.WinningCoefficient),
            listed.Aggregate(ESymbolFlag.None, (flags, w) => flags | w.SymbolsFlags));

        void add(GameWinning winning)
        {
            if (winning.WinningCoefficient != 0) winnings.Add(winning);
        }
    }

    /// <summary>
    /// One ignored symbol in the run is enough for 0, as the flags are merged. The winning stays
    /// listed, because add has checked the coefficient before.
    /// </summary>
    int FactorOf(GameWinning winning) => winning.SymbolsFlags.HasFlag(ESymbolFlag.IgnoreWinning) ? 0 : Factor;

    bool Has(int symbol, ESymbolFlag flag) => Model.GetSymbolModel(symbol).Flags.HasFlag(flag);

    GameWinning GetLineWinning(ReelMap map, int line)
    {
        var best = default(GameWinning);
        int custom = 0;
        for (int symbol = 0; symbol < Model.NumSymbols; symbol++)
        {
            if (Has(symbol, ESymbolFlag.Scatter)) continue;
            var winning = GetSymbolWinning(map, symbol, line);
            if (winning.WinningCoefficient == 0) continue;
            if (best.WinningCoefficient == 0 || Model.CompareSymbolWinning(symbol, winning.NumItems, best.SymbolIndex, best.NumItems) > 0)
                best = winning;
            if (Has(symbol, ESymbolFlag.Custom)) custom += best.WinningCoefficient;
        }
        return custom > 0 ? best with { WinningCoefficient = custom } : best;
    }

    /// <summary>
    /// Without AnyPlace a mismatch leaves the run as it is, so reels add up across gaps: A, B, A
    /// gives A a count of 2, from reel 0 to reel 2. With AnyPlace they are two runs of 1, and the
    /// first is kept.
    /// </summary>
    GameWinning GetSymbolWinning(ReelMap map, int symbol, int line)
    {
        var run = default(GameWinning);
        var best = default(GameWinning);
        // Becomes true once the symbol itself is in the run. Leading wilds still count: in wild,
        // wild, A the run reaches 2 without being kept, and at A best takes all 3.
        bool isAnchored = false;
        for (int reel = 0; reel < map.NumReels; reel++)
        {
            int shown = map.GetSymbol(reel, Model.GetLineSymbolCoordinate(reel, line));
            if (SymbolsMatch(symbol, shown))
            {
                if (run.NumItems == 0) run = new(line, symbol, reel, reel, 0, 0, ESymbolFlag.None);
                var flags = run.SymbolsFlags | Model.GetSymbolModel(shown).Flags;
                run = run with { ItemsEnd = reel, NumItems = run.NumItems + 1, SymbolsFlags = flags };
                // A run of wild symbols alone doesn't count as a winning of another symbol
                isAnchored |= shown == symbol;
                if (isAnchored && run.NumItems > best.NumItems) best = run;
            }
            else if (Has(symbol, ESymbolFlag.AnyPlace))
            {
                run = default;
                isAnchored = false;
            }
        }
        return best with { WinningCoefficient = Model.GetSymbolCoefficient(symbol, best.NumItems) };
    }

    GameWinning GetScatterWinning(ReelMap map, int symbol)
    {
        // A reel counts once, however many of the symbol it shows.
        int[] reels = [.. Enumerable.Range(0, map.NumReels).Where(reel => map.FindFirstSymbol(reel, symbol) >= 0)];
        return reels is [] ? default : new(Model.NumLines, symbol, reels[0], reels[^1], reels.Length,
            Model.GetSymbolCoefficient(symbol, reels.Length), Model.GetSymbolModel(symbol).Flags);
    }
}
