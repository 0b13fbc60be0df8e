/*
 * Fixes the byte form of saved values from both sides. A table pairs the bytes in hex with the
 * call that writes a value and the call that reads it, and one test takes every row through
 * ByteWriter and back through ByteReader. The other tests cover input with impossible counts or a
 * missing end, and how ByteBuffer grows.
 */
namespace Tilewake.Tests.Persistence;

public sealed class EncodingTests
{
    /// <summary>
    /// Numbers are little-endian: 1100 is 0x044C and gives 4C04. Strings and arrays begin with a
    /// count of four bytes, nullable values with a byte that is 01 if a value follows. Decimals are
    /// equal whatever their scale, so only the bytes of 1.0m show that its scale is kept.
    /// </summary>
    static readonly (string Bytes, Action<ByteWriter> Write, Func<ByteReader, object?> Read, object? Value)[] forms =
    [
        ("FEFFFFFF", w => w.Write(-2), r => r.ReadInt32(), -2),
        ("0100", w => w.Write((short)1), r => r.ReadInt16(), (short)1),
        ("4C04", w => w.Write((ushort)1100), r => r.ReadUInt16(), (ushort)1100),
        ("0000803F", w => w.Write(1f), r => r.ReadSingle(), 1f),
        ("03000000616263", w => w.Write("abc"), r => r.ReadString(), "abc"),
        ("00000000", w => w.Write(""), r => r.ReadString(), ""),
        ("00", w => w.Write((int?)null), r => r.ReadNullableInt32(), null),
        ("0107000000", w => w.Write((int?)7), r => r.ReadNullableInt32(), 7),
        ("010000803F00000040", w => w.Write((Vector2?)new Vector2(1, 2)), r => r.ReadNullableVector2(), new Vector2(1, 2)),
        ("0300FFFF", w => w.Write(new Vector2Short(3, -1)), r => r.ReadVector2Short(), new Vector2Short(3, -1)),
        ("0100020003000400", w => w.Write(new RectPoints(1, 2, 3, 4)), r => r.ReadRectShort(), new RectPoints(1, 2, 3, 4)),
        ("02000000" + "00" + "0107000000", w => w.Write([null, (int?)7]), r => r.ReadNullableInt32Array(), new int?[] { null, 7 }),
        ("0A000000000000000000000000000100", w => w.Write(1.0m), r => r.ReadDecimal(), 1.0m),
        ("E9", w => w.Write('\u00e9'), r => r.ReadChar(), '\u00e9'),
        ("00000000", w => w.WriteBytesAndSize(null, 0), r => r.ReadBytesAndSize(), Array.Empty<byte>()),
        ("0708", w => w.Write([7, 8, 9], 2), r => r.ReadBytes(2), new byte[] { 7, 8 }),
        ("0000803F0000000000000000" + "00000040", w => w.WriteItem(new Plane(1, 0, 0, 2)), r => r.ReadItem<Plane>(), new Plane(1, 0, 0, 2)),
        ("020000000D03", w => w.Write([ETileType.Plain, ETileType.Ocean]), r => r.ReadTileTypeArray(),
            new[] { ETileType.Plain, ETileType.Ocean }),
    ];

    [Fact]
    public void Every_form_has_its_bytes()
    {
        foreach (var (bytes, write, read, value) in forms)
        {
            var writer = new ByteWriter();
            write(writer);
            Assert.Equal(bytes, Convert.ToHexString(writer.ToArray()));
            var reader = new ByteReader(writer.ToArray());
            Assert.Equal(value, read(reader));
            // If a reader took fewer bytes than were written, the next field of a file would be
            // read from the wrong place.
            Assert.Equal(0, reader.Left);
        }
        // Only 1 means true, and a missing value takes no further bytes
        var odd = new ByteReader([2, 2, 9]);
        Assert.Equal((false, null), (odd.ReadBoolean(), odd.ReadNullableInt32()));
        Assert.Equal(1, odd.Left);
    }

    [Fact]
    public void Counts_and_ends_are_not_trusted()
    {
        Assert.Throws<InvalidDataException>(() => new ByteReader([255, 255, 255, 255]).ReadInt32Array());
        // The count is 2, but the four bytes behind it hold only one number.
        Assert.Throws<InvalidDataException>(() => new ByteReader([2, 0, 0, 0, 1, 0, 0, 0]).ReadInt32Array());
        Assert.Throws<InvalidDataException>(() => new ByteReader([255, 255, 255, 127]).ReadString());
        Assert.Equal("NetworkReader:ReadByte out of range:NetBuf sz:3 pos:3",
            Assert.Throws<IndexOutOfRangeException>(() => new ByteReader([1, 2, 3]).ReadInt32()).Message);
    }

    [Fact]
    public void The_buffer_grows_by_half_before_it_is_full()
    {
        var buffer = new ByteBuffer();
        buffer.WriteBytes(63);
        Assert.Equal(64, buffer.Length);
        buffer.WriteBytes(1);
        // With 64 bytes written the position equals the length, so the buffer grows to 64 + 32 =
        // 96 before a byte has no room.
        Assert.Equal(96, buffer.Length);
        buffer.WriteBytesAtOffset([7, 8], 5);
        // Writing at an offset moves the position only if it ends behind it: 5 + 2 = 7 leaves 64,
        // but 100 + 1 makes it 101.
        Assert.Equal(64, buffer.Position);
        buffer.WriteBytesAtOffset([9], 100);
        Assert.Equal((101, 7, 9), (buffer.Position, buffer.AsArraySegment()[5], buffer.AsArraySegment()[100]));
    }
}
