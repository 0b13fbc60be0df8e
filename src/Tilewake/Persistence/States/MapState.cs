/*
 * Holds the tile map as flat arrays and sparse stores, and writes and reads them by hand in one
 * fixed order. GameStateCheck tests afterwards whether the arrays fit the size, as FromByte takes
 * what it finds.
 */
namespace Tilewake.Persistence;

/// <summary>The tile map as it is saved, each store by tile index or as a list of the tiles it knows.</summary>
public sealed record MapState : IByteConvertable
{
    /// <summary>
    /// Both sides must be even and from 1 to 8192. A map of 4 x 2 needs 8 entries in Uids,
    /// TileTypes and SpriteIndexes.
    /// </summary>
    public int Width { get; set; }
    public int Height { get; set; }
    public Uid[] Uids { get; set; } = [];
    public ETileType[] TileTypes { get; set; } = [];
    public MapIndexedComponents<Uid>.State PlacedOnTile { get; set; } = MapIndexedComponents<Uid>.State.Empty;
    /// <summary>
    /// A tile may occur only once here; GameStateCheck clamps the values to 0 to 100.
    /// </summary>
    public MapComponents<int>.State Burnts { get; set; } = MapComponents<int>.State.Empty;
    public MapComponents<int>.State Fires { get; set; } = MapComponents<int>.State.Empty;

    /// <summary>Seconds that are left.</summary>
    public MapComponents<float>.State Timeouts { get; set; } = MapComponents<float>.State.Empty;

    /// <summary>
    /// Its length is Bits.GetArrayLength of the number of tiles, not that number itself.
    /// </summary>
    public int[] NotSleeps { get; set; } = [];
    public int[] SpriteIndexes { get; set; } = [];

    public void ToByte(ByteWriter writer)
    {
        writer.Write(Width);
        writer.Write(Height);
        writer.Write(Uids);
        writer.Write(TileTypes);
        writer.Write(PlacedOnTile);
        writer.Write(Burnts);
        writer.Write(Fires);
        writer.Write(Timeouts);
        writer.Write(NotSleeps);
        writer.Write(SpriteIndexes);
    }

    /// <summary>
    /// Must read in exactly the order of ToByte, since a swapped line would take the bytes of one
    /// store for another.
    /// </summary>
    public void FromByte(ByteReader reader)
    {
        Width = reader.ReadInt32();
        Height = reader.ReadInt32();
        Uids = reader.ReadUidArray();
        TileTypes = reader.ReadTileTypeArray();
        PlacedOnTile = reader.ReadMapIndexedUid();
        Burnts = reader.ReadMapComponentsInt32();
        Fires = reader.ReadMapComponentsInt32();
        Timeouts = reader.ReadMapComponentsSingle();
        NotSleeps = reader.ReadInt32Array();
        SpriteIndexes = reader.ReadInt32Array();
    }

    /// <summary>All but the times that are left.</summary>
    public bool Equals(MapState? other) => other is not null && (Width, Height) == (other.Width, other.Height)
        && Uids.AsSpan().SequenceEqual(other.Uids) && TileTypes.AsSpan().SequenceEqual(other.TileTypes)
        && SpriteIndexes.AsSpan().SequenceEqual(other.SpriteIndexes) && NotSleeps.AsSpan().SequenceEqual(other.NotSleeps)
        && PlacedOnTile.Equals(other.PlacedOnTile) && Burnts.Equals(other.Burnts) && Fires.Equals(other.Fires);

    /// <summary>
    /// Equal maps have equal sizes, so this is enough, and no array has to be walked.
    /// </summary>
    public override int GetHashCode() => HashCode.Combine(Width, Height);
}
