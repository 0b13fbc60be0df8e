namespace Tilewake.Progression;

/// <summary>
/// A reel with its symbols in a fixed order round it: it stops anywhere, so a symbol comes as often as the strip holds it.
/// </summary>
public sealed class ReelStripModel(int[] strip, IRandomProvider random)
{
    public void GenerateReel(ReelMap map, int reel)
    {
        int position = random.Range(strip.Length);
        for (int item = 0; item < map.NumReelItems; item++) map[reel, item] = strip[(position + 1 + item) % strip.Length];
    }
}
