/*
 * Turns values into bytes by appending them to one ByteBuffer, from which the result is taken
 * through Written or ToArray. Single values go through WriteItem, which copies their memory;
 * strings, nullables and arrays put a count or a flag in front and then use the simpler overloads.
 * Records write themselves by calling back into the same writer. Nothing in the bytes tells types
 * apart, so a reader must ask for the same types in the same order.
 */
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

    // All of these types lie in memory just as they stand in the file, on every machine that the game runs on
    public void WriteItem<T>(T value) where T : unmanaged => MemoryMarshal.Write(buffer.Write(Unsafe.SizeOf<T>()), in value);

    public void Write(byte value) => WriteItem(value);
    /// <summary>
    /// Stored as one byte that is 0 or 1, whatever bit pattern the bool has in memory.
    /// </summary>
    public void Write(bool value) => WriteItem((byte)(value ? 1 : 0));
    public void Write(short value) => WriteItem(value);
    public void Write(ushort value) => WriteItem(value);
    public void Write(int value) => WriteItem(value);
    public void Write(float value) => WriteItem(value);

    /// <summary>As its UTF-8 bytes behind their count.</summary>
    public void Write(string value)
    {
        // The count is of bytes, not of characters, and it also sizes the span that GetBytes
        // fills: "né" gives 3, so 7 bytes in all.
        int count = Encoding.UTF8.GetByteCount(value);
        Write(count);
        Encoding.UTF8.GetBytes(value, buffer.Write(count));
    }

    public void Write(int? value) => WriteNullable(value);
    public void Write(float? value) => WriteNullable(value);
    public void Write(Vector2? value) => WriteNullable(value);
    public void Write(Uid? value) => WriteNullable(value);
    public void Write(Vector2Short? value) => WriteNullable(value);

    void WriteNullable<T>(T? value) where T : unmanaged
    {
        // The flag decides whether a value follows, so the length varies: a missing int takes 1
        // byte, a present one 5.
        Write(value.HasValue);
        if (value is { } present) WriteItem(present);
    }

    public void Write(int[] values) => Write<int>(values);
    public void Write(float[] values) => Write<float>(values);
    public void Write(Uid[] values) => Write<Uid>(values);
    public void Write(ETileType[] values) => Write<ETileType>(values);
    public void Write(Vector2Short[] values) => Write<Vector2Short>(values);

    public void Write(Uid value) => WriteItem(value);
    public void Write(ETileType value) => Write((byte)value);
    public void Write(ERaceType value) => Write((byte)value);
    public void Write(EEffectType value) => Write((ushort)value);
    public void Write(EItemType value) => Write((ushort)value);
    public void Write(EObjectType value) => Write((ushort)value);
    public void Write(Vector2Short value) => WriteItem(value);
    public void Write(RectPoints value) => WriteItem(value);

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
        // Two groups of 3 and 1 tiles become 2, then 3 and its tiles, then 1 and its tile: each
        // inner array brings its own count.
        Write(value.Vectors.Length);
        foreach (var tiles in value.Vectors) Write(tiles);
    }

    public void Write(IByteConvertable record) => record.ToByte(this);

    public void Write<T>(IReadOnlyList<T> records) where T : IByteConvertable
    {
        Write(records.Count);
        for (int i = 0; i < records.Count; i++) records[i].ToByte(this);
    }

    public void Write<T>(ReadOnlySpan<T> items) where T : unmanaged
    {
        // Counts items, not bytes: three ints give a 3 and then 12 bytes.
        Write(items.Length);
        var bytes = MemoryMarshal.AsBytes(items);
        bytes.CopyTo(buffer.Write(bytes.Length));
    }
}
