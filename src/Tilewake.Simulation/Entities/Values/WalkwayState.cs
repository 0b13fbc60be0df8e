/*
 * Holds a walkway's tiles and its two end points in the form that is saved, and compares such
 * states by content. Walkway.GetState fills it with a copy of the tiles.
 */
namespace Tilewake.Entities;

/// <summary>A walkway as it is saved; what is paved shows on the map itself.</summary>
[ByteDataContext("WalkwayState")]
public sealed partial class WalkwayState : IByteConvertable, IEquatable<WalkwayState>
{
    [ByteDataIndex(0)] public Vector2Short[] PlannedWalkwayCells { get; set; } = [];
    [ByteDataIndex(1)] public Uid StartPointUid { get; set; }
    [ByteDataIndex(2)] public Uid EndPointUid { get; set; }

    /// <summary>
    /// Order counts: the same tiles listed from the other end make a different state.
    /// </summary>
    public bool Equals(WalkwayState? other) => other is not null && StartPointUid == other.StartPointUid && EndPointUid == other.EndPointUid
        && PlannedWalkwayCells.AsSpan().SequenceEqual(other.PlannedWalkwayCells);

    public override bool Equals(object? obj) => Equals(obj as WalkwayState);
    /// <summary>
    /// Equal states have equally many tiles, so the length suffices here; Equals tells apart those
    /// that collide.
    /// </summary>
    public override int GetHashCode() => HashCode.Combine(StartPointUid, EndPointUid, PlannedWalkwayCells.Length);
}
