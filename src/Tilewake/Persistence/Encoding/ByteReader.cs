/*
 * Turns a byte array back into values, moving forward through one ByteBuffer. Values of fixed size
 * are taken as they lie in memory; strings, arrays and lists start with an int count that
 * ReadCount checks against the bytes left; records read themselves through FromByte. No names or
 * types are read along with the values, so the calls must follow the order of writing: one call
 * too many or too few shifts everything after it.
 */
using System.Text;

namespace Tilewake.Persistence;

/// <summary>
/// Reads what <see cref="ByteWriter"/> wrote. Counts are never trusted: what cannot fit into the rest of the bytes is an error.
/// </summary>
public sealed class ByteReader(byte[] array)
{
    readonly ByteBuffer buffer = new(array);

    public int Position => buffer.Position;
    public int Length => buffer.Length;
    public int Left => Length - Position;
    public void SeekZero() => buffer.SeekZero();
    public void Skip(int length) => buffer.Read(length);
    public void Replace(byte[] array) => buffer.Replace(array);

    /// <summary>A value of fixed size that lies in the file just as in memory: a number, a position, a colour, a rectangle.</summary>
    public T ReadItem<T>() where T : unmanaged => MemoryMarshal.Read<T>(buffer.Read(Unsafe.SizeOf<T>()));

    public byte ReadByte() => ReadItem<byte>();
    /// <summary>
    /// Any byte other than 1 counts as false.
    /// </summary>
    public bool ReadBoolean() => ReadByte() == 1;
    public short ReadInt16() => ReadItem<short>();
    public ushort ReadUInt16() => ReadItem<ushort>();
    public int ReadInt32() => ReadItem<int>();
    public float ReadSingle() => ReadItem<float>();
    /// <summary>
    /// The count is in UTF-8 bytes, not characters: "é" has a count of 2.
    /// </summary>
    public string ReadString() => Encoding.UTF8.GetString(buffer.Read(ReadCount(1)));

    /// <summary>
    /// A flag byte comes first, and the value follows only if the flag is 1. So null takes one byte
    /// and a number five.
    /// </summary>
    public int? ReadNullableInt32() => ReadBoolean() ? ReadInt32() : null;
    public float? ReadNullableSingle() => ReadBoolean() ? ReadSingle() : null;
    public Vector2? ReadNullableVector2() => ReadBoolean() ? ReadItem<Vector2>() : null;

    public int[] ReadInt32Array() => ReadItems<int>();
    public float[] ReadSingleArray() => ReadItems<float>();
    public Uid[] ReadUidArray() => ReadItems<Uid>();
    public ETileType[] ReadTileTypeArray() => ReadItems<ETileType>();
    public Vector2Short[] ReadVector2ShortArray() => ReadItems<Vector2Short>();

    public Uid ReadUid() => ReadItem<Uid>();
    public Uid? ReadNullableUid() => ReadBoolean() ? ReadUid() : null;
    public ETileType ReadTileType() => (ETileType)ReadByte();
    public ERaceType ReadRaceType() => (ERaceType)ReadByte();
    public EEffectType ReadEffectType() => (EEffectType)ReadUInt16();
    public EItemType ReadItemType() => (EItemType)ReadUInt16();
    public EObjectType ReadObjectType() => (EObjectType)ReadUInt16();
    public Vector2Short ReadVector2Short() => ReadItem<Vector2Short>();
    public Vector2Short? ReadNullableVector2Short() => ReadBoolean() ? ReadVector2Short() : null;
    public RectPoints ReadRectShort() => ReadItem<RectPoints>();

    /// <summary>
    /// C# evaluates arguments from left to right, so the values are read before their positions.
    /// Swapping the arguments would break the format.
    /// </summary>
    public MapComponents<int>.State ReadMapComponentsInt32() => new(ReadInt32Array(), ReadVector2ShortArray());
    public MapComponents<float>.State ReadMapComponentsSingle() => new(ReadSingleArray(), ReadVector2ShortArray());

    public MapIndexedComponents<Uid>.State ReadMapIndexedUid()
    {
        var values = ReadUidArray();
        // Each inner array has at least its own int count, even when it is empty, so four bytes is
        // the smallest size of an item.
        var tiles = new Vector2Short[ReadCount(sizeof(int))][];
        for (int i = 0; i < tiles.Length; i++) tiles[i] = ReadVector2ShortArray();
        return new(values, tiles);
    }

    public T Read<T>() where T : IByteConvertable, new()
    {
        var record = new T();
        record.FromByte(this);
        return record;
    }

    /// <param name="smallest">The fewest bytes that one record can have.</param>
    public List<T> ReadList<T>(int smallest = 1) where T : IByteConvertable, new()
    {
        // The check comes before the list is allocated, so a damaged count can't reserve more
        // items than the remaining bytes could hold at the given smallest size.
        int count = ReadCount(smallest);
        var records = new List<T>(count);
        for (int i = 0; i < count; i++) records.Add(Read<T>());
        return records;
    }

    public int ReadCount(int smallest)
    {
        int count = ReadInt32();
        // The product is computed as long because it could overflow an int: 1,073,741,824 items of
        // 4 bytes would give 0 and pass.
        if (count < 0 || (long)count * smallest > Left)
            throw new InvalidDataException($"[ByteReader] {count} items do not fit into {Left} bytes");
        return count;
    }

    T[] ReadItems<T>() where T : unmanaged
    {
        int count = ReadCount(Unsafe.SizeOf<T>());
        var bytes = buffer.Read(count * Unsafe.SizeOf<T>());
        // ToArray makes a copy, so the result doesn't change with the buffer.
        return MemoryMarshal.Cast<byte, T>(bytes).ToArray();
    }
}
