using Tilewake.Frame;

namespace Tilewake.Progression;

/// <summary>
/// A reel that draws each symbol by its weight (weighted random choice), and shows it no more often at once than its limit allows.
/// Not in use: the reels of the slot machine are of the class ReelStripModel.
/// </summary>
public sealed class ReelRandomModel : AReelModel
{
    public const int UNLIMITED_HITS = -1;

    sealed class ReelRandomModelSymbol(int value)
    {
        public int Value = value, HitProbability = 1, MaxHits = UNLIMITED_HITS, Occurances;

        public bool IsAvailable => MaxHits == UNLIMITED_HITS || Occurances < MaxHits;
    }

    readonly ReelRandomModelSymbol[] symbols;
    readonly IRandomProvider random;

    public ReelRandomModel(int numItems, int numSymbols, IRandomProvider random) : base(numItems)
    {
        this.random = random;
        symbols = [.. Enumerable.Range(0, numSymbols).Select(i => new ReelRandomModelSymbol(i))];
    }

    /// <param name="hitProbability">The weight of the symbol, compared with the others.</param>
    /// <param name="maxHits">How often the reel may show it at once.</param>
    public void SetupSymbol(int symbolIndex, int symbolValue, int hitProbability, int maxHits)
    {
        var symbol = symbols[symbolIndex];
        symbol.Value = symbolValue;
        symbol.HitProbability = hitProbability;
        symbol.MaxHits = maxHits;
    }

    ReelRandomModelSymbol Draw(Func<ReelRandomModelSymbol, bool> isOffered)
    {
        var offered = symbols.Where(isOffered).ToArray();
        int drawn = random.Range(offered.Sum(s => s.HitProbability));
        return Array.Find(offered, s => (drawn -= s.HitProbability) < 0)
            ?? throw new InvalidOperationException("[ReelRandomModel] No symbol is left for this reel");
    }

    public override int GetSymbol() => Draw(_ => true).Value;

    public override void GenerateReel()
    {
        foreach (var symbol in symbols) symbol.Occurances = 0;
        for (int item = 0; item < NumItems; item++) Show(item, Draw(s => s.IsAvailable));
    }

    public override void GenerateReelZero() => GenerateReel();

    void Show(int item, ReelRandomModelSymbol symbol)
    {
        Items[item] = symbol.Value;
        symbol.Occurances++;
    }

    /// <param name="symbolIndex">The new symbol; -1 draws one.</param>
    /// <param name="forceReplace">Whether to ignore the limit of the symbol.</param>
    /// <returns>False if the limit of the symbol is reached already.</returns>
    public bool ReplaceReelSymbol(int itemIndex, int symbolIndex = -1, bool forceReplace = false)
    {
        var symbol = symbolIndex == -1 ? Draw(s => forceReplace || s.IsAvailable) : symbols[symbolIndex];
        if (!forceReplace && !symbol.IsAvailable) return false;
        if (Array.Find(symbols, s => s.Value == Items[itemIndex]) is { } old) old.Occurances--;
        Show(itemIndex, symbol);
        return true;
    }
}
