namespace Tilewake.Entities;

/// <summary>A garden bed. CurrentIndex is the tile in it that is to be dug next, counted row by row.</summary>
[ByteDataContext("GardenBedArea")]
public sealed partial class GardenBedArea : IByteConvertable, IEquatable<GardenBedArea>
{
    [ByteDataIndex(0, Form = "RectShort")] public RectPoints Zone { get; set; }
    [ByteDataIndex(1)] public bool IsCompleted { get; set; }
    [ByteDataIndex(2)] public int CurrentIndex { get; set; }

    public GardenBedArea Copy() => new() { Zone = Zone, IsCompleted = IsCompleted, CurrentIndex = CurrentIndex };

    public bool Equals(GardenBedArea? other) => other is not null && Zone == other.Zone;
    public override bool Equals(object? obj) => Equals(obj as GardenBedArea);
    public override int GetHashCode() => Zone.GetHashCode();
}
