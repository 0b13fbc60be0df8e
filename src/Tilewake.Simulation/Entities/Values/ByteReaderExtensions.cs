using Tilewake.World;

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
        public ETileType ReadTileType() => (ETileType)reader.ReadByte();
        public ETileType[] ReadTileTypeArray() => reader.ReadItems<ETileType>();
        public ERaceType ReadRaceType() => (ERaceType)reader.ReadByte();
        public EEffectType ReadEffectType() => (EEffectType)reader.ReadUInt16();
        public EItemType ReadItemType() => (EItemType)reader.ReadUInt16();
        public EObjectType ReadObjectType() => (EObjectType)reader.ReadUInt16();
        public Vector2Short ReadVector2Short() => reader.ReadItem<Vector2Short>();
        public Vector2Short? ReadNullableVector2Short() => reader.ReadNullable<Vector2Short>();
        public Vector2Short[] ReadVector2ShortArray() => reader.ReadItems<Vector2Short>();
        public RectPoints ReadRectShort() => reader.ReadItem<RectPoints>();
        public RectPoints? ReadNullableRectShort() => reader.ReadNullable<RectPoints>();
        public MapComponents<int>.State ReadMapComponentsInt32() => new(reader.ReadInt32Array(), reader.ReadVector2ShortArray());
        public MapComponents<float>.State ReadMapComponentsSingle() => new(reader.ReadSingleArray(), reader.ReadVector2ShortArray());

        public MapIndexedComponents<Uid>.State ReadMapIndexedUid()
        {
            var values = reader.ReadUidArray();
            var tiles = new Vector2Short[reader.ReadCount(sizeof(int))][];
            foreach (ref var some in tiles.AsSpan()) some = reader.ReadVector2ShortArray();
            return new(values, tiles);
        }

        public void SkipUid() => reader.SkipItem<Uid>();
        public void SkipNullableUid() => reader.SkipNullable<Uid>();
        public void SkipUidArray() => reader.SkipItems<Uid>();
        public void SkipNullableUidArray() => reader.SkipNullableItems<Uid>();
        public void SkipTileType() => reader.SkipItem<byte>();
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

        public void SkipMapComponentsInt32()
        {
            reader.SkipItems<int>();
            reader.SkipVector2ShortArray();
        }

        public void SkipMapComponentsSingle() => reader.SkipMapComponentsInt32();

        public void SkipMapIndexedUid()
        {
            reader.SkipUidArray();
            for (int count = reader.ReadCount(sizeof(int)); count > 0; count--) reader.SkipVector2ShortArray();
        }
    }
}
