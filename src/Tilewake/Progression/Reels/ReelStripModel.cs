using Tilewake.Frame;

namespace Tilewake.Progression;

/// <summary>
/// A reel with its symbols in a fixed order round it: it stops anywhere, so a symbol comes as often as the strip holds it.
/// </summary>
public sealed class ReelStripModel(int numItems, int[] symbolStrip, IRandomProvider random) : AReelModel(numItems)
{
    int stripPosition = random.Range(symbolStrip.Length);

    public override int GetSymbol()
    {
        stripPosition = (stripPosition + 1) % symbolStrip.Length;
        return symbolStrip[stripPosition];
    }

    public override void GenerateReel() => Generate(random.Range(symbolStrip.Length));
    public override void GenerateReelZero() => Generate(symbolStrip.Length - NumItems / 2);

    void Generate(int position)
    {
        stripPosition = position;
        for (int item = 0; item < NumItems; item++) Items[item] = GetSymbol();
    }
}
