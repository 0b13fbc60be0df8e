namespace Tilewake.Progression;

/// <summary>The symbols that the reels show, each reel from the top down.</summary>
public sealed class ReelMap(int numReels, int numReelItems)
{
    readonly int[] symbols = new int[numReels * numReelItems];

    public int NumReels => numReels;
    public int NumReelItems => numReelItems;

    public int this[int reel, int item]
    {
        get => symbols[item + reel * numReelItems];
        set => symbols[item + reel * numReelItems] = value;
    }

    public bool Shows(int reel, int symbol) => symbols.AsSpan(reel * numReelItems, numReelItems).Contains(symbol);
}
