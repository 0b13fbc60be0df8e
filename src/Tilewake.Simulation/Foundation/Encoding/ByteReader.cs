/*
 * Decodes a byte array from front to back through one shared position, so calls must follow the
 * order in which the fields were written. Single values go through ReadItem, while arrays, strings
 * and lists first take their length from ReadCount, which checks it before anything is allocated.
 * Records read themselves through FromByte, which gets this same reader. The Skip methods move
 * over the same layouts without building the values, so each must advance exactly as far as its
 * Read counterpart.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Tilewake.Foundation;

/// <summary>The file was written by a newer version of the game, which this one can't read.</summary>
public sealed class NewerFileException(string message, Exception? cause = null) : Exception(message, cause);

/// <summary>
/// Reads what <see cref="ByteWriter"/> wrote, or skips it. Counts are never trusted: what cannot fit into the rest of the bytes is an
/// error.
/// </summary>
public sealed class ByteReader(byte[]? array = null)
{
    readonly ByteBuffer buffer = new(array);

    public int Position => buffer.Position;
    public int Length => buffer.Length;
    public int Left => Length - Position;
    public void SeekZero() => buffer.SeekZero();
    public void Replace(byte[] array) => buffer.Replace(array);
    public override string ToString() => buffer.ToString();

    /// <summary>A value of fixed size that lies in the file just as in memory: a number, a position, a colour, a rectangle.</summary>
    public T ReadItem<T>() where T : unmanaged => MemoryMarshal.Read<T>(buffer.ReadValue(Unsafe.SizeOf<T>()));

    public byte ReadByte() => ReadItem<byte>();
    /// <summary>
    /// Only 1 counts as true; any other byte is false.
    /// </summary>
    public bool ReadBoolean() => ReadByte() == 1;
    public char ReadChar() => (char)ReadByte();
    public short ReadInt16() => ReadItem<short>();
    public ushort ReadUInt16() => ReadItem<ushort>();
    public int ReadInt32() => ReadItem<int>();
    public long ReadInt64() => ReadItem<long>();
    public float ReadSingle() => ReadItem<float>();
    /// <summary>
    /// The four ints come in the order of decimal.GetBits: low, middle, high, then sign and scale.
    /// </summary>
    public decimal ReadDecimal() => new(MemoryMarshal.Cast<byte, int>(buffer.ReadValue(sizeof(decimal))));
    public Vector2 ReadVector2() => ReadItem<Vector2>();
    public Vector2Int ReadVector2Int() => ReadItem<Vector2Int>();
    public Rect ReadRect() => ReadItem<Rect>();
    public RectInt ReadRectInt() => ReadItem<RectInt>();

    public byte[] ReadBytes(int count) => buffer.ReadBytes(count).ToArray();
    public byte[] ReadBytesAndSize() => ReadItems<byte>();
    /// <summary>
    /// The count is in UTF-8 bytes, not characters, so "é" is stored with a count of 2.
    /// </summary>
    public string ReadString() => Encoding.UTF8.GetString(buffer.ReadBytes(ReadCount(1)));

    /// <summary>
    /// The value's bytes follow only when the flag is true; a null takes one byte in all.
    /// </summary>
    public T? ReadNullable<T>() where T : unmanaged => ReadBoolean() ? ReadItem<T>() : null;
    public int? ReadNullableInt32() => ReadNullable<int>();
    public float? ReadNullableSingle() => ReadNullable<float>();
    public Vector2? ReadNullableVector2() => ReadNullable<Vector2>();

    /// <summary>
    /// ReadCount has already shown that count times size fits into the bytes left, so this product
    /// can't overflow an int.
    /// </summary>
    public T[] ReadItems<T>() where T : unmanaged =>
        MemoryMarshal.Cast<byte, T>(buffer.ReadBytes(ReadCount(Unsafe.SizeOf<T>()) * Unsafe.SizeOf<T>())).ToArray();

    public int[] ReadInt32Array() => ReadItems<int>();
    public float[] ReadSingleArray() => ReadItems<float>();

    public T?[] ReadNullableItems<T>() where T : unmanaged
    {
        // Even a null item has its flag byte, so one byte per item is the least that the rest must
        // hold.
        var items = new T?[ReadCount(1)];
        foreach (ref var item in items.AsSpan()) item = ReadNullable<T>();
        return items;
    }

    public int?[] ReadNullableInt32Array() => ReadNullableItems<int>();
    public float?[] ReadNullableSingleArray() => ReadNullableItems<float>();

    public T Read<T>() where T : IByteConvertable, new()
    {
        var record = new T();
        record.FromByte(this);
        return record;
    }

    /// <param name="smallest">The fewest bytes that one record can have.</param>
    public List<T> ReadList<T>(int smallest = 1) where T : IByteConvertable, new()
    {
        int count = ReadCount(smallest);
        var records = new List<T>(count);
        for (int i = 0; i < count; i++) records.Add(Read<T>());
        return records;
    }

    public T[] ReadArray<T>(int smallest = 1) where T : IByteConvertable, new() => [.. ReadList<T>(smallest)];

    public int ReadCount(int smallest)
    {
        // Reading the count moves the position first, so Left covers the items alone. With 20
        // bytes left, 5 ints pass and 6 throw. The product is a long because a huge count could
        // wrap round in an int and seem to fit.
        int count = ReadInt32();
        if (count < 0 || (long)count * smallest > Left)
            throw new InvalidDataException($"[ByteReader] {count} items do not fit into {Left} bytes");
        return count;
    }

    public void Skip(int length) => buffer.ReadBytes(length);
    public void SkipItem<T>() where T : unmanaged => Skip(Unsafe.SizeOf<T>());
    public void SkipItems<T>() where T : unmanaged => Skip(ReadCount(Unsafe.SizeOf<T>()) * Unsafe.SizeOf<T>());
    public void SkipBytesAndSize() => SkipItems<byte>();
    /// <summary>
    /// Works because a string has the same layout as a byte array: a count of bytes, then the
    /// bytes.
    /// </summary>
    public void SkipString() => SkipBytesAndSize();

    public void SkipNullable<T>() where T : unmanaged
    {
        if (ReadBoolean()) SkipItem<T>();
    }

    public void SkipNullableItems<T>() where T : unmanaged
    {
        for (int count = ReadCount(1); count > 0; count--) SkipNullable<T>();
    }
}
