using System.Buffers.Binary;
using System.Runtime.InteropServices;
using System.Text;

namespace Tilewake.Persistence;

/// <summary>Writes the plain encoding of all files: little-endian numbers, counts before items, no names and no marks.</summary>
public sealed class ByteWriter(byte[]? array = null)
{
    readonly ByteBuffer buffer = new(array);

    public int Position => buffer.Position;

    /// <summary>What was written, in place; more writing changes it.</summary>
    public ReadOnlyMemory<byte> Written => buffer.Written;

    public byte[] ToArray() => buffer.AsArraySegment();
    public void SeekZero() => buffer.SeekZero();

    public void Write(byte value) => buffer.Write(1)[0] = value;
    public void Write(bool value) => Write((byte)(value ? 1 : 0));
    public void Write(short value) => BinaryPrimitives.WriteInt16LittleEndian(buffer.Write(2), value);
    public void Write(ushort value) => BinaryPrimitives.WriteUInt16LittleEndian(buffer.Write(2), value);
    public void Write(int value) => BinaryPrimitives.WriteInt32LittleEndian(buffer.Write(4), value);
    public void Write(long value) => BinaryPrimitives.WriteInt64LittleEndian(buffer.Write(8), value);
    public void Write(float value) => BinaryPrimitives.WriteSingleLittleEndian(buffer.Write(4), value);

    /// <summary>As its UTF-8 bytes behind their count.</summary>
    public void Write(string value)
    {
        int count = Encoding.UTF8.GetByteCount(value);
        Write(count);
        Encoding.UTF8.GetBytes(value, buffer.Write(count));
    }

    public void Write(int? value)
    {
        Write(value.HasValue);
        if (value is { } present) Write(present);
    }

    public void Write(float? value)
    {
        Write(value.HasValue);
        if (value is { } present) Write(present);
    }

    public void Write(Vector2? value)
    {
        Write(value.HasValue);
        if (value is not { } present) return;
        Write(present.X);
        Write(present.Y);
    }

    public void Write(int[] values) => Write<int>(values);
    public void Write(float[] values) => Write<float>(values);
    public void Write(Uid[] values) => Write<Uid>(values);
    public void Write(ETileType[] values) => Write<ETileType>(values);
    public void Write(Vector2Short[] values) => Write<Vector2Short>(values);

    public void Write(Uid value) => Write((int)value);

    public void Write(Uid? value)
    {
        Write(value.HasValue);
        if (value is { } present) Write(present);
    }

    public void Write(ETileType value) => Write((byte)value);
    public void Write(ERaceType value) => Write((byte)value);
    public void Write(EEffectType value) => Write((ushort)value);
    public void Write(EItemType value) => Write((ushort)value);
    public void Write(EObjectType value) => Write((ushort)value);

    public void Write(Vector2Short value)
    {
        Write(value.x);
        Write(value.y);
    }

    public void Write(Vector2Short? value)
    {
        Write(value.HasValue);
        if (value is { } present) Write(present);
    }

    public void Write(RectPoints value)
    {
        Write(value.x);
        Write(value.y);
        Write(value.width);
        Write(value.height);
    }

    public void Write(MapComponents<int>.State value)
    {
        Write(value.Values);
        Write(value.Vectors);
    }

    public void Write(MapComponents<float>.State value)
    {
        Write(value.Values);
        Write(value.Vectors);
    }

    public void Write(MapIndexedComponents<Uid>.State value)
    {
        Write(value.Values);
        Write(value.Vectors.Length);
        foreach (var tiles in value.Vectors) Write(tiles);
    }

    public void Write(IByteConvertable record) => record.ToByte(this);

    public void Write<T>(IReadOnlyList<T> records) where T : IByteConvertable
    {
        Write(records.Count);
        for (int i = 0; i < records.Count; i++) records[i].ToByte(this);
    }

    // All of these types lie in memory just as they stand in the file, on every machine that the game runs on
    public void Write<T>(ReadOnlySpan<T> items) where T : unmanaged
    {
        Write(items.Length);
        var bytes = MemoryMarshal.AsBytes(items);
        bytes.CopyTo(buffer.Write(bytes.Length));
    }

    /// <summary>One item as it would stand in a list.</summary>
    public void WriteItem<T>(T item) where T : unmanaged => MemoryMarshal.Write(buffer.Write(Unsafe.SizeOf<T>()), in item);
}
