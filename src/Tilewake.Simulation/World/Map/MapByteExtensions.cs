/*
 * Defines the byte layout of the map's component states: values first, then tile positions, with
 * reading, skipping and writing in the same order. MapComponents.Write and
 * MapIndexedComponents.Write produce this layout too, so a change here must be made there as well.
 */
namespace Tilewake.World;

/// <summary>Reads, skips and writes what the parts of a map hold.</summary>
public static class MapByteExtensions
{
    extension(ByteReader reader)
    {
        public MapComponents<int>.State ReadMapComponentsInt32() => new(reader.ReadInt32Array(), reader.ReadVector2ShortArray());
        public MapComponents<float>.State ReadMapComponentsSingle() => new(reader.ReadSingleArray(), reader.ReadVector2ShortArray());

        public MapIndexedComponents<Uid>.State ReadMapIndexedUid()
        {
            var values = reader.ReadUidArray();
            // A second count precedes the position arrays, one array per value; sizeof(int) is the
            // size of the count that starts each of them.
            var tiles = new Vector2Short[reader.ReadCount(sizeof(int))][];
            foreach (ref var some in tiles.AsSpan()) some = reader.ReadVector2ShortArray();
            return new(values, tiles);
        }

        public void SkipMapComponentsInt32()
        {
            reader.SkipItems<int>();
            reader.SkipVector2ShortArray();
        }

        // An int and a float both take four bytes, so the same skip fits.
        public void SkipMapComponentsSingle() => reader.SkipMapComponentsInt32();

        public void SkipMapIndexedUid()
        {
            reader.SkipUidArray();
            for (int count = reader.ReadCount(sizeof(int)); count > 0; count--) reader.SkipVector2ShortArray();
        }
    }

    extension(ByteWriter writer)
    {
        public void Write<T>(MapComponents<T>.State value) where T : unmanaged, IEquatable<T>
        {
            writer.Write<T>(value.Values);
            writer.Write(value.Vectors);
        }

        public void Write(MapIndexedComponents<Uid>.State value)
        {
            writer.Write(value.Values);
            writer.Write(value.Vectors.Length);
            foreach (var tiles in value.Vectors) writer.Write(tiles);
        }
    }
}
