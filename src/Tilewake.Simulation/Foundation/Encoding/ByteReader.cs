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
    // Each new field takes the next layout. A greater leap stands only in a damaged file
    const int MostNewFields = 1000;

    readonly ByteBuffer buffer = new(array);

    public int Position => buffer.Position;
    public int Length => buffer.Length;
    public int Left => Length - Position;
    public void SeekZero() => buffer.SeekZero();
    public void Replace(byte[] array) => buffer.Replace(array);
    public override string ToString() => buffer.ToString();

    /// <summary>The layout of the file. Fields that came with a later one are not in its bytes.</summary>
    public int Layout { get; set; } = int.MaxValue;

    /// <summary>Reads what <see cref="ByteWriter.WriteLayout"/> wrote at the start of a file.</summary>
    /// <param name="newest">The last layout that this game knows.</param>
    public void ReadLayout(int newest)
    {
        int mark = ReadInt32();
        if (mark >= 0) buffer.StepBack(sizeof(int));
        Layout = mark < 0 ? -mark : 1;
        if (Layout <= newest && Layout > 0) return;
        string fault = $"[ByteReader] The file has the layout {Layout}; this game knows {newest}";
        if (Layout > 0 && Layout <= newest + MostNewFields) throw new NewerFileException(fault);
        throw new InvalidDataException(fault);
    }

    /// <summary>A value of fixed size that lies in the file just as in memory: a number, a position, a colour, a rectangle.</summary>
    public T ReadItem<T>() where T : unmanaged => MemoryMarshal.Read<T>(buffer.ReadValue(Unsafe.SizeOf<T>()));

    public byte ReadByte() => ReadItem<byte>();
    public bool ReadBoolean() => ReadByte() == 1;
    public char ReadChar() => (char)ReadByte();
    public short ReadInt16() => ReadItem<short>();
    public ushort ReadUInt16() => ReadItem<ushort>();
    public int ReadInt32() => ReadItem<int>();
    public long ReadInt64() => ReadItem<long>();
    public float ReadSingle() => ReadItem<float>();
    public decimal ReadDecimal() => new(MemoryMarshal.Cast<byte, int>(buffer.ReadValue(sizeof(decimal))));
    public Vector2 ReadVector2() => ReadItem<Vector2>();
    public Vector2Int ReadVector2Int() => ReadItem<Vector2Int>();
    public Rect ReadRect() => ReadItem<Rect>();
    public RectInt ReadRectInt() => ReadItem<RectInt>();

    public byte[] ReadBytes(int count) => buffer.ReadBytes(count).ToArray();
    public byte[] ReadBytesAndSize() => ReadItems<byte>();
    public string ReadString() => Encoding.UTF8.GetString(buffer.ReadBytes(ReadCount(1)));

    public T? ReadNullable<T>() where T : unmanaged => ReadBoolean() ? ReadItem<T>() : null;
    public int? ReadNullableInt32() => ReadNullable<int>();
    public float? ReadNullableSingle() => ReadNullable<float>();
    public Vector2? ReadNullableVector2() => ReadNullable<Vector2>();

    public T[] ReadItems<T>() where T : unmanaged =>
        MemoryMarshal.Cast<byte, T>(buffer.ReadBytes(ReadCount(Unsafe.SizeOf<T>()) * Unsafe.SizeOf<T>())).ToArray();

    public int[] ReadInt32Array() => ReadItems<int>();
    public float[] ReadSingleArray() => ReadItems<float>();

    public T?[] ReadNullableItems<T>() where T : unmanaged
    {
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
        int count = ReadInt32();
        if (count < 0 || (long)count * smallest > Left)
            throw new InvalidDataException($"[ByteReader] {count} items do not fit into {Left} bytes");
        return count;
    }

    public void Skip(int length) => buffer.ReadBytes(length);
    public void SkipItem<T>() where T : unmanaged => Skip(Unsafe.SizeOf<T>());
    public void SkipItems<T>() where T : unmanaged => Skip(ReadCount(Unsafe.SizeOf<T>()) * Unsafe.SizeOf<T>());
    public void SkipBytesAndSize() => SkipItems<byte>();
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
