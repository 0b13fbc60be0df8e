/*
 * Adds typed reads and skips for the game's own types to ByteReader. Enums are read as the number
 * type that the writer casts them to, while structs and arrays go through the reader's generic
 * methods. The data is read in sequence, so calls must come in the order of the writes, and a skip
 * must pass over just as many bytes as the matching read.
 */
namespace Tilewake.Entities;

/// <summary>Reads what <see cref="ByteWriterExtensions"/> writes, or skips it.</summary>
public static class ByteReaderExtensions
{
    extension(ByteReader reader)
    {
        public Uid ReadUid() => reader.ReadItem<Uid>();
        public Uid? ReadNullableUid() => reader.ReadNullable<Uid>();
        public Uid[] ReadUidArray() => reader.ReadItems<Uid>();
        public Uid?[] ReadNullableUidArray() => reader.ReadNullableItems<Uid>();
        // The cast does not check the number: one without a named member still becomes an
        // ETileType.
        public ETileType ReadTileType() => (ETileType)reader.ReadByte();
        public ETileType[] ReadTileTypeArray() => reader.ReadItems<ETileType>();
        public ERaceType ReadRaceType() => (ERaceType)reader.ReadByte();
        // Two bytes, as for items and objects, whereas tile and race types take one. Changing a
        // width here means changing the writer and the skip as well.
        public EEffectType ReadEffectType() => (EEffectType)reader.ReadUInt16();
        public EItemType ReadItemType() => (EItemType)reader.ReadUInt16();
        public EObjectType ReadObjectType() => (EObjectType)reader.ReadUInt16();
        public Vector2Short ReadVector2Short() => reader.ReadItem<Vector2Short>();
        public Vector2Short? ReadNullableVector2Short() => reader.ReadNullable<Vector2Short>();
        public Vector2Short[] ReadVector2ShortArray() => reader.ReadItems<Vector2Short>();
        public RectPoints ReadRectShort() => reader.ReadItem<RectPoints>();
        public RectPoints? ReadNullableRectShort() => reader.ReadNullable<RectPoints>();

        public void SkipUid() => reader.SkipItem<Uid>();
        public void SkipNullableUid() => reader.SkipNullable<Uid>();
        public void SkipUidArray() => reader.SkipItems<Uid>();
        public void SkipNullableUidArray() => reader.SkipNullableItems<Uid>();
        public void SkipTileType() => reader.SkipItem<byte>();
        // Skips the elements as bytes although they are read as ETileType, so this holds only
        // while that enum is one byte in size.
        public void SkipTileTypeArray() => reader.SkipItems<byte>();
        public void SkipRaceType() => reader.SkipItem<byte>();
        public void SkipEffectType() => reader.SkipItem<ushort>();
        public void SkipItemType() => reader.SkipItem<ushort>();
        public void SkipObjectType() => reader.SkipItem<ushort>();
        public void SkipVector2Short() => reader.SkipItem<Vector2Short>();
        public void SkipNullableVector2Short() => reader.SkipNullable<Vector2Short>();
        public void SkipVector2ShortArray() => reader.SkipItems<Vector2Short>();
        public void SkipRectShort() => reader.SkipItem<RectPoints>();
        public void SkipNullableRectShort() => reader.SkipNullable<RectPoints>();
    }
}
