/*
 * Provides the field types as ready IByteData objects, out of which GameStateLayouts builds its
 * records. An entry pairs a ByteReader method that decodes a value with the ByteWriter.Write call
 * that encodes it, and adds a method that only moves the reader on. A copy therefore goes through
 * the decoded value. The entries hold delegates and nothing of a particular file, so one instance
 * serves for many fields and many worlds.
 */
using Tilewake.World;

namespace Tilewake.Persistence;

/// <summary>The types that a field of a file can have, each with the methods that copy and skip it.</summary>
public static class FieldForms
{
    /// <summary>
    /// T ties the two halves of a copy together: what read returns is what write takes. The
    /// compiler has no such check for skip; if it passed over more or fewer bytes than read does,
    /// the next field would start in the wrong place.
    /// </summary>
    sealed class FieldForm<T>(Func<ByteReader, T> read, Action<ByteWriter, T> write, Action<ByteReader> skip) : IByteData
    {
        public void Transfer(ByteWriter writer, ByteReader reader) => write(writer, read(reader));
        public void Skip(ByteReader reader) => skip(reader);
    }

    /// <summary>
    /// Lets the compiler infer T from the read delegate, so the entries need not spell it out.
    /// </summary>
    static FieldForm<T> Of<T>(Func<ByteReader, T> read, Action<ByteWriter, T> write, Action<ByteReader> skip) => new(read, write, skip);

    /// <summary>
    /// In a write lambda the type of v comes from the reader method, and it selects the overload of
    /// Write. An Int32Array of 4 and 9 is written as 2, 4, 9, twelve bytes in all; a NullableInt32
    /// without a value is one byte.
    /// </summary>
    public static readonly IByteData
        BooleanByteData = Of(r => r.ReadBoolean(), (w, v) => w.Write(v), r => r.SkipItem<byte>()),
        Int32ByteData = Of(r => r.ReadInt32(), (w, v) => w.Write(v), r => r.SkipItem<int>()),
        Int64ByteData = Of(r => r.ReadInt64(), (w, v) => w.Write(v), r => r.SkipItem<long>()),
        SingleByteData = Of(r => r.ReadSingle(), (w, v) => w.Write(v), r => r.SkipItem<float>()),
        StringByteData = Of(r => r.ReadString(), (w, v) => w.Write(v), r => r.SkipString()),
        Int32ArrayByteData = Of(r => r.ReadInt32Array(), (w, v) => w.Write(v), r => r.SkipItems<int>()),
        NullableInt32ByteData = Of(r => r.ReadNullableInt32(), (w, v) => w.Write(v), r => r.SkipNullable<int>()),
        NullableSingleByteData = Of(r => r.ReadNullableSingle(), (w, v) => w.Write(v), r => r.SkipNullable<float>()),
        NullableVector2ByteData = Of(r => r.ReadNullableVector2(), (w, v) => w.Write(v), r => r.SkipNullable<Vector2>()),
        UidByteData = Of(r => r.ReadUid(), (w, v) => w.Write(v), r => r.SkipUid()),
        NullableUidByteData = Of(r => r.ReadNullableUid(), (w, v) => w.Write(v), r => r.SkipNullableUid()),
        UidArrayByteData = Of(r => r.ReadUidArray(), (w, v) => w.Write(v), r => r.SkipUidArray()),
        TileTypeByteData = Of(r => r.ReadTileType(), (w, v) => w.Write(v), r => r.SkipTileType()),
        TileTypeArrayByteData = Of(r => r.ReadTileTypeArray(), (w, v) => w.Write(v), r => r.SkipTileTypeArray()),
        EffectTypeByteData = Of(r => r.ReadEffectType(), (w, v) => w.Write(v), r => r.SkipEffectType()),
        ItemTypeByteData = Of(r => r.ReadItemType(), (w, v) => w.Write(v), r => r.SkipItemType()),
        ObjectTypeByteData = Of(r => r.ReadObjectType(), (w, v) => w.Write(v), r => r.SkipObjectType()),
        RaceTypeByteData = Of(r => r.ReadRaceType(), (w, v) => w.Write(v), r => r.SkipRaceType()),
        Vector2ShortByteData = Of(r => r.ReadVector2Short(), (w, v) => w.Write(v), r => r.SkipVector2Short()),
        NullableVector2ShortByteData = Of(r => r.ReadNullableVector2Short(), (w, v) => w.Write(v), r => r.SkipNullableVector2Short()),
        Vector2ShortArrayByteData = Of(r => r.ReadVector2ShortArray(), (w, v) => w.Write(v), r => r.SkipVector2ShortArray()),
        RectPointsByteData = Of(r => r.ReadRectShort(), (w, v) => w.Write(v), r => r.SkipRectShort()),
        NullableRectPointsByteData = Of(r => r.ReadNullableRectShort(), (w, v) => w.Write(v), r => r.SkipNullableRectShort()),
        MapComponentsInt32ByteData = Of(r => r.ReadMapComponentsInt32(), (w, v) => w.Write(v), r => r.SkipMapComponentsInt32()),
        MapComponentsSingleByteData = Of(r => r.ReadMapComponentsSingle(), (w, v) => w.Write(v), r => r.SkipMapComponentsSingle()),
        MapIndexedUidByteData = Of(r => r.ReadMapIndexedUid(), (w, v) => w.Write(v), r => r.SkipMapIndexedUid());
}
