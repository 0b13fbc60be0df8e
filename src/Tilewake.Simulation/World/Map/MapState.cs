namespace Tilewake.World;

/// <summary>The tile map as it is saved: each kind of value by tile index, or as a list of the tiles that have one.</summary>
[ByteDataContext("MapState")]
public sealed partial record MapState : IByteConvertable
{
    [ByteDataIndex(0)] public int Width { get; set; }
    [ByteDataIndex(1)] public int Height { get; set; }
    [ByteDataIndex(2)] public Uid[] Uids { get; set; } = [];
    [ByteDataIndex(3)] public ETileType[] TileTypes { get; set; } = [];
    [ByteDataIndex(4, Form = "MapIndexedUid")]
    public MapIndexedComponents<Uid>.State PlacedOnTile { get; set; } = MapIndexedComponents<Uid>.State.Empty;
    [ByteDataIndex(5)] public MapComponents<int>.State Burnts { get; set; } = MapComponents<int>.State.Empty;
    [ByteDataIndex(6)] public MapComponents<int>.State Fires { get; set; } = MapComponents<int>.State.Empty;

    /// <summary>Seconds that are left.</summary>
    [ByteDataIndex(7)] public MapComponents<float>.State Timeouts { get; set; } = MapComponents<float>.State.Empty;

    [ByteDataIndex(8)] public int[] NotSleeps { get; set; } = [];
    [ByteDataIndex(9)] public int[] SpriteIndexes { get; set; } = [];

    /// <summary>Compares everything except the timeouts.</summary>
    public bool Equals(MapState? other) => other is not null && (Width, Height) == (other.Width, other.Height)
        && Uids.AsSpan().SequenceEqual(other.Uids) && TileTypes.AsSpan().SequenceEqual(other.TileTypes)
        && SpriteIndexes.AsSpan().SequenceEqual(other.SpriteIndexes) && NotSleeps.AsSpan().SequenceEqual(other.NotSleeps)
        && PlacedOnTile.Equals(other.PlacedOnTile) && Burnts.Equals(other.Burnts) && Fires.Equals(other.Fires);

    public override int GetHashCode() => HashCode.Combine(Width, Height);
}
