namespace Tilewake.Foundation;

/// <summary>Bytes with one position at which all reading and writing happens; it grows by half when it is full.</summary>
public sealed class ByteBuffer(byte[]? array = null)
{
    public const int INITIAL_SIZE = 64;
    public const float GROWTH_FACTOR = 1.5f;

    byte[] buffer = array ?? new byte[INITIAL_SIZE];

    public int Position { get; private set; }
    public int Length => buffer.Length;

    /// <summary>Moves past so many bytes and gives them for reading.</summary>
    public ReadOnlySpan<byte> ReadBytes(int count)
    {
        if (count < 0 || count > Length - Position)
            throw new IndexOutOfRangeException($"NetworkReader:ReadBytes out of range: ({count}) {this}");
        Position += count;
        return buffer.AsSpan(Position - count, count);
    }

    /// <summary>The same for a single value. One that is cut off is passed as far as it goes: the fault tells where the end is.</summary>
    public ReadOnlySpan<byte> ReadValue(int size)
    {
        if (size <= Length - Position) return ReadBytes(size);
        Position = Length;
        throw new IndexOutOfRangeException($"NetworkReader:ReadByte out of range:{this}");
    }

    /// <summary>Makes room for so many bytes, moves past them and gives them for writing.</summary>
    public Span<byte> WriteBytes(int count)
    {
        WriteCheckForSpace(count);
        Position += count;
        return buffer.AsSpan(Position - count, count);
    }

    /// <summary>Puts bytes where something was left out, or further on than anything was written.</summary>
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

    public void StepBack(int count) => Position -= count;

    public void Replace(byte[] array) => (buffer, Position) = (array, 0);

    public override string ToString() => $"NetBuf sz:{Length} pos:{Position}";
}
