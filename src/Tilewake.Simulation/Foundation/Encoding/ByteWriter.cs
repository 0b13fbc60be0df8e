using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Tilewake.Foundation;

/// <summary>
/// Writes the plain encoding of all files: little-endian numbers, counts before items, no names of fields and no type tags.
/// </summary>
public sealed class ByteWriter(byte[]? array = null)
{
    readonly ByteBuffer buffer = new(array);

    public int Position => buffer.Position;

    /// <summary>All that was written so far. It isn't copied, so further writing can change it.</summary>
    public ReadOnlyMemory<byte> Written => buffer.Written;

    public byte[] ToArray() => buffer.AsArraySegment();
    public void SeekZero() => buffer.SeekZero();
    public void Skip(int length) => buffer.WriteBytes(length).Clear();

    // All of these types lie in memory just as they stand in the file, on every machine that the game runs on
    public void WriteItem<T>(T value) where T : unmanaged => MemoryMarshal.Write(buffer.WriteBytes(Unsafe.SizeOf<T>()), in value);

    public void Write(byte value) => WriteItem(value);
    public void Write(bool value) => WriteItem((byte)(value ? 1 : 0));
    public void Write(char value) => WriteItem((byte)value);
    public void Write(short value) => WriteItem(value);
    public void Write(ushort value) => WriteItem(value);
    public void Write(int value) => WriteItem(value);
    public void Write(long value) => WriteItem(value);
    public void Write(float value) => WriteItem(value);

    public void Write(decimal value)
    {
        foreach (int part in decimal.GetBits(value)) Write(part);
    }

    /// <summary>Writes the bytes alone, without their count.</summary>
    public void WriteBytes(ReadOnlySpan<byte> bytes) => bytes.CopyTo(buffer.WriteBytes(bytes.Length));

    public void Write(byte[] bytes, int count) => bytes.AsSpan(0, count).CopyTo(buffer.WriteBytes(count));
    public void WriteBytesAndSize(byte[]? bytes, int count) => Write<byte>(bytes.AsSpan(0, count));

    /// <summary>Writes the number of its UTF-8 bytes, then the bytes.</summary>
    public void Write(string value)
    {
        int count = Encoding.UTF8.GetByteCount(value);
        Write(count);
        Encoding.UTF8.GetBytes(value, buffer.WriteBytes(count));
    }

    public void WriteNullable<T>(T? value) where T : unmanaged
    {
        Write(value.HasValue);
        if (value is { } present) WriteItem(present);
    }

    public void Write(int? value) => WriteNullable(value);
    public void Write(float? value) => WriteNullable(value);

    public void Write<T>(ReadOnlySpan<T> items) where T : unmanaged
    {
        Write(items.Length);
        var bytes = MemoryMarshal.AsBytes(items);
        bytes.CopyTo(buffer.WriteBytes(bytes.Length));
    }

    public void Write(int[] values) => Write<int>(values);
    public void Write(float[] values) => Write<float>(values);

    public void Write<T>(T?[] values) where T : unmanaged
    {
        Write(values.Length);
        foreach (var value in values) WriteNullable(value);
    }

    public void Write(IByteConvertable record) => record.ToByte(this);

    public void Write<T>(IReadOnlyList<T> records) where T : IByteConvertable
    {
        Write(records.Count);
        for (int i = 0; i < records.Count; i++) records[i].ToByte(this);
    }
}
