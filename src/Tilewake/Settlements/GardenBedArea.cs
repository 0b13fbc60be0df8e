/*
 * Holds a rectangular garden bed with its digging progress, turns it into bytes and back, and
 * finds whether a tile lies in one of the beds. Beds are equal when their zones match, whatever
 * their progress.
 */
namespace Tilewake.Settlements;

/// <summary>A garden bed; its next tile to dig is counted row by row.</summary>
public sealed class GardenBedArea : IByteConvertable, IEquatable<GardenBedArea>
{
    public RectPoints Zone { get; set; }
    public bool IsCompleted { get; set; }
    public int CurrentIndex { get; set; }

    public void ToByte(ByteWriter writer)
    {
        // FromByte reads the fields in this same order, so both methods must change together.
        writer.Write(Zone);
        writer.Write(IsCompleted);
        writer.Write(CurrentIndex);
    }

    public void FromByte(ByteReader reader)
    {
        Zone = reader.ReadRectShort();
        IsCompleted = reader.ReadBoolean();
        CurrentIndex = reader.ReadInt32();
    }

    public GardenBedArea Copy() => new() { Zone = Zone, IsCompleted = IsCompleted, CurrentIndex = CurrentIndex };

    public bool Equals(GardenBedArea? other) => other is not null && Zone == other.Zone;
    public override bool Equals(object? obj) => Equals(obj as GardenBedArea);
    /// <summary>
    /// Zone must not change while the bed is a key in a hash table, or it can't be found again.
    /// </summary>
    public override int GetHashCode() => Zone.GetHashCode();
}

public static class SettlementUtils
{
    public static bool IsGardenBedArea(GardenBedComponent gardenBed, Vector2Short position)
    {
        foreach (var bed in gardenBed.Value)
            if (bed.Zone.Contains(position)) return true;
        return false;
    }
}
