namespace Tilewake.Progression;

/// <summary>One reel, which decides what it shows.</summary>
public abstract class AReelModel(int numItems)
{
    public int NumItems => numItems;

    /// <summary>What it shows, from the top down.</summary>
    public int[] Items { get; } = new int[numItems];

    /// <summary>The next symbol that comes round.</summary>
    public abstract int GetSymbol();
    public abstract void GenerateReel();

    /// <summary>Sets what the reel shows before the first spin.</summary>
    public abstract void GenerateReelZero();
}
