namespace Tilewake.Entities;

/// <summary>Writes the game's own types into files.</summary>
public static class ByteWriterExtensions
{
    extension(ByteWriter writer)
    {
        public void Write(Uid value) => writer.WriteItem(value);
        public void Write(Uid? value) => writer.WriteNullable(value);
        public void Write(Uid[] values) => writer.Write<Uid>(values);
        public void Write(ETileType value) => writer.Write((byte)value);
        public void Write(ETileType[] values) => writer.Write<ETileType>(values);
        public void Write(ERaceType value) => writer.Write((byte)value);
        public void Write(EEffectType value) => writer.Write((ushort)value);
        public void Write(EItemType value) => writer.Write((ushort)value);
        public void Write(EObjectType value) => writer.Write((ushort)value);

        // This can't be a method of ByteWriter: methods come before extensions, so the compiler would use it for Vector2Short?, too
        public void Write(Vector2? value) => writer.WriteNullable(value);
        public void Write(Vector2Short value) => writer.WriteItem(value);
        public void Write(Vector2Short? value) => writer.WriteNullable(value);
        public void Write(Vector2Short[] values) => writer.Write<Vector2Short>(values);
        public void Write(RectPoints value) => writer.WriteItem(value);
        public void Write(RectPoints? value) => writer.WriteNullable(value);
    }
}
