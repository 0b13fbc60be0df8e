using Tilewake.Frame;

namespace Tilewake.Progression;

/// <summary>A separate random generator for what the player wins, so that winnings don't change what happens in the world.</summary>
public sealed class Luck(GameOptions options)
{
    public IRandomProvider Random { get; } = new LoomRandomProvider(options.Seed);
}
