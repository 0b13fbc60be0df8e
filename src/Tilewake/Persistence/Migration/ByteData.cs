namespace Tilewake.Persistence;

/// <summary>A part of a file whose layout is known: it can be copied as it is, or passed over.</summary>
public interface IByteData
{
    void Transfer(ByteWriter writer, ByteReader reader);
    void Skip(ByteReader reader);
}

/// <summary>A record as a list of fields with names, so that a migrator can treat one of them in its own way.</summary>
public sealed class ByteConvertableByteData(params (string Name, IByteData Form)[] fields) : IByteData
{
    public IReadOnlyList<(string Name, IByteData Form)> Fields => fields;

    public void Transfer(ByteWriter writer, ByteReader reader)
    {
        foreach (var (_, form) in fields) form.Transfer(writer, reader);
    }

    public void Skip(ByteReader reader)
    {
        foreach (var (_, form) in fields) form.Skip(reader);
    }
}

public sealed class ByteConvertableListByteData(ByteConvertableByteData record) : IByteData
{
    public ByteConvertableByteData Record => record;

    public void Transfer(ByteWriter writer, ByteReader reader)
    {
        int count = reader.ReadCount(1);
        writer.Write(count);
        for (int i = 0; i < count; i++) record.Transfer(writer, reader);
    }

    public void Skip(ByteReader reader)
    {
        for (int count = reader.ReadCount(1); count > 0; count--) record.Skip(reader);
    }
}
