/*
 * Turns the reels and copies what they show into a new ReelMap. Both kinds of turn go through
 * Generate and differ only in the method called on each reel. SetReelModel must come first: a reel
 * without a model is skipped like a blocked one.
 */
namespace Tilewake.Progression;

/// <summary>Turns the reels.</summary>
public interface IReelsCombinationGenerator
{
    /// <param name="blocked">Whether the reel doesn't turn. It then shows symbol 0.</param>
    void SetReelModel(int reelIndex, AReelModel reelModel, bool blocked);
    ReelMap GenerateCombination();

    /// <summary>What the reels show before the first spin.</summary>
    ReelMap GenerateCombinationZero();
}

public sealed class ReelsCombinationGenerator(int numReels, int numReelItems) : IReelsCombinationGenerator
{
    readonly AReelModel?[] reels = new AReelModel?[numReels];

    public void SetReelModel(int reelIndex, AReelModel reelModel, bool blocked) => reels[reelIndex] = blocked ? null : reelModel;

    public ReelMap GenerateCombination() => Generate(reel => reel.GenerateReel());
    public ReelMap GenerateCombinationZero() => Generate(reel => reel.GenerateReelZero());

    ReelMap Generate(Action<AReelModel> turn)
    {
        var map = new ReelMap(numReels, numReelItems);
        foreach (var (i, reel) in reels.Index())
        {
            if (reel is null) continue;
            turn(reel);
            // Copied because the reel overwrites its Items on the next turn. The reel needs at
            // least numReelItems of them.
            for (int item = 0; item < numReelItems; item++) map.SetSymbol(i, item, reel.Items[item]);
        }
        return map;
    }
}
