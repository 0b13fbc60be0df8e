/*
 * Marks entities of the DailyEnergy context with components that hold no data, so that having one
 * is all it tells.
 */
namespace Tilewake.Entities;

[DailyEnergy(4)]
public sealed class CollectedComponent : IComponent
{
    public override string ToString() => "IsCollected";
}

[DailyEnergy(5)]
public sealed class BubbleComponent : IComponent
{
    public override string ToString() => "IsBubble";
}

/// <summary>
/// The second event is of the Removed kind, for when the mark is taken away.
/// </summary>
[DailyEnergy(6)]
[Event("DailyEnergy", 15, 4), Event("DailyEnergy", 16, 5, EventKind.Removed)]
public sealed class ScreenOverlayComponent : IComponent
{
    public override string ToString() => "IsScreenOverlay";
}

[DailyEnergy(7), Unique]
public sealed class SpawnEnabledComponent : IComponent
{
    public override string ToString() => "IsSpawnEnabled";
}
