namespace Tilewake.Foundation;

/// <summary>Bytes with one position at which all reading and writing happens; it grows by half when it is full.</summary>
public sealed class ByteBuffer(byte[]? array = null)
{
    public const int INITIAL_SIZE = 64;
    public const float GROWTH_FACTOR = 1.5f;

    byte[] buffer = array ?? new byte[INITIAL_SIZE];

    public int Position { get; private set; }
    public int Length => buffer.Length;

    /// <summary>Returns the next bytes for reading and moves past them.</summary>
    public ReadOnlySpan<byte> ReadBytes(int count)
    {
        if (count < 0 || count > Length - Position)
            throw new IndexOutOfRangeException($"NetworkReader:ReadBytes out of range: ({count}) {this}");
        Position += count;
        return buffer.AsSpan(Position - count, count);
    }

    /// <summary>
    /// Reads a single value. If the bytes end within it, the position moves to the end, so that the message of the error shows it.
    /// </summary>
    public ReadOnlySpan<byte> ReadValue(int size)
    {
        if (size <= Length - Position) return ReadBytes(size);
        Position = Length;
        throw new IndexOutOfRangeException($"NetworkReader:ReadByte out of range:{this}");
    }

    /// <summary>Makes room for more bytes, moves past them and returns them for writing.</summary>
    public Span<byte> WriteBytes(int count)
    {
        int start = Position;
        // Saving writes millions of small values, so this check is made here, where the JIT can inline it
        if (count >= buffer.Length - start) WriteCheckForSpace(count);
        Position = start + count;
        return buffer.AsSpan(start, count);
    }

    /// <summary>Writes bytes into a place that was skipped, or further on than anything was written.</summary>
    public void WriteBytesAtOffset(ReadOnlySpan<byte> source, int targetOffset)
    {
        WriteCheckForSpace(targetOffset + source.Length);
        source.CopyTo(buffer.AsSpan(targetOffset));
        Position = Math.Max(Position, targetOffset + source.Length);
    }

    public void WriteCheckForSpace(int count)
    {
        if ((long)Position + count < Length) return;
        long size = Length;
        while ((long)Position + count >= size) size = (long)Math.Ceiling(size * GROWTH_FACTOR);
        Array.Resize(ref buffer, checked((int)size));
    }

    public ReadOnlyMemory<byte> Written => buffer.AsMemory(0, Position);
    public byte[] AsArraySegment() => Written.ToArray();
    public void SeekZero() => Position = 0;

    public void Replace(byte[] array)
    {
        buffer = array;
        Position = 0;
    }

    public override string ToString() => $"NetBuf sz:{Length} pos:{Position}";
}
