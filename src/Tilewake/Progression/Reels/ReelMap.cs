namespace Tilewake.Progression;

/// <summary>The symbols that the reels show, each reel from the top down.</summary>
public sealed class ReelMap(int numReels, int numReelItems)
{
    readonly int[] reels = new int[numReels * numReelItems];

    public int NumReels => numReels;
    public int NumReelItems => numReelItems;

    Span<int> Reel(int reel) => reels.AsSpan(reel * numReelItems, numReelItems);

    public int GetSymbol(int reel, int item) => Reel(reel)[item];
    public void SetSymbol(int reel, int item, int symbol) => Reel(reel)[item] = symbol;

    /// <summary>Copies a block of symbols from another map.</summary>
    public void SetItems(ReelMap map, int startReel, int startItem, int numReels, int numItems)
    {
        for (int reel = startReel; reel < startReel + numReels; reel++)
            map.Reel(reel).Slice(startItem, numItems).CopyTo(Reel(reel)[startItem..]);
    }

    public void SetItems(ReelMap map) => SetItems(map, 0, 0, NumReels, NumReelItems);
    public void SetReelItems(ReelMap map, int reel) => SetItems(map, reel, 0, 1, NumReelItems);

    /// <summary>Writes all symbols into an array.</summary>
    public void SetItems(int[] items) => reels.CopyTo(items, 0);

    /// <summary>Reads all symbols from an array.</summary>
    public void WriteItems(int[] items) => items.AsSpan(0, reels.Length).CopyTo(reels);

    public int CountItems(int reel, int symbol) => Reel(reel).Count(symbol);
    public int CountItems(int symbol) => reels.AsSpan().Count(symbol);

    /// <returns>-1 when the reel does not show it.</returns>
    public int FindFirstSymbol(int reel, int symbol) => Reel(reel).IndexOf(symbol);

    public bool ReelEquals(ReelMap map, int reel) => Reel(reel).SequenceEqual(map.Reel(reel));
    public bool ReelsEquals(ReelMap map) =>
        (NumReels, NumReelItems) == (map.NumReels, map.NumReelItems) && reels.AsSpan().SequenceEqual(map.reels);

    public ReelMap Clone()
    {
        var clone = new ReelMap(NumReels, NumReelItems);
        clone.SetItems(this);
        return clone;
    }
}
