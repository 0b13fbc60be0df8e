/*
 * Turns the plan of a walkway into bytes and back, and compares plans by both ends and all cells.
 */
namespace Tilewake.Settlements;

/// <summary>A walkway as it is saved; what is paved shows on the map itself.</summary>
public sealed class WalkwayState : IByteConvertable, IEquatable<WalkwayState>
{
    public Vector2Short[] PlannedWalkwayCells { get; set; } = [];
    public Uid StartPointUid { get; set; }
    public Uid EndPointUid { get; set; }

    public void ToByte(ByteWriter writer)
    {
        // FromByte must read in this same order.
        writer.Write(PlannedWalkwayCells);
        writer.Write(StartPointUid);
        writer.Write(EndPointUid);
    }

    public void FromByte(ByteReader reader)
    {
        PlannedWalkwayCells = reader.ReadVector2ShortArray();
        StartPointUid = reader.ReadUid();
        EndPointUid = reader.ReadUid();
    }

    /// <summary>
    /// Direction counts: a walkway from A to B doesn't equal one from B to A, even over the same
    /// cells.
    /// </summary>
    public bool Equals(WalkwayState? other) => other is not null && StartPointUid == other.StartPointUid && EndPointUid == other.EndPointUid
        && PlannedWalkwayCells.AsSpan().SequenceEqual(other.PlannedWalkwayCells);

    public override bool Equals(object? obj) => Equals(obj as WalkwayState);
    /// <summary>
    /// Equal states have equally many cells, so the length is enough for the hash.
    /// </summary>
    public override int GetHashCode() => HashCode.Combine(StartPointUid, EndPointUid, PlannedWalkwayCells.Length);
}
