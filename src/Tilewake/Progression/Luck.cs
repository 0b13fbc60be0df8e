using Tilewake.Frame;

namespace Tilewake.Progression;

/// <summary>Chance of its own for what the player wins: it must not change what happens in the world.</summary>
public sealed class Luck(GameOptions options)
{
    public IRandomProvider Random { get; } = new LoomRandomProvider(options.Seed);
}
