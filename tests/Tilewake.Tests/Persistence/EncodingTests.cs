namespace Tilewake.Tests.Persistence;

public sealed class EncodingTests
{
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
            Assert.Equal(0, reader.Left);
        }
        // Only 1 is true, and what is not there takes no bytes
        var odd = new ByteReader([2, 2, 9]);
        Assert.Equal((false, null), (odd.ReadBoolean(), odd.ReadNullableInt32()));
        Assert.Equal(1, odd.Left);
    }

    [Fact]
    public void Counts_and_ends_are_not_trusted()
    {
        Assert.Throws<InvalidDataException>(() => new ByteReader([255, 255, 255, 255]).ReadInt32Array());
        Assert.Throws<InvalidDataException>(() => new ByteReader([2, 0, 0, 0, 1, 0, 0, 0]).ReadInt32Array());
        Assert.Throws<InvalidDataException>(() => new ByteReader([255, 255, 255, 127]).ReadString());
        Assert.Throws<IndexOutOfRangeException>(() => new ByteReader([1, 2, 3]).ReadInt32());
    }
}
