namespace Tilewake.Foundation;

/// <summary>A record of a file: it reads exactly the fields that it writes, in the same order.</summary>
public interface IByteConvertable
{
    void ToByte(ByteWriter writer);
    void FromByte(ByteReader reader);
}

/// <summary>
/// ToByte and FromByte are generated from the indexes of the fields. A file of layout 1 has only the first <see cref="Fields"/> fields. A
/// field that was added later names in <see cref="ByteDataIndexAttribute.Since"/> the first layout that has it.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ByteDataContextAttribute(string name) : Attribute
{
    public string Name => name;

    /// <summary>How many fields the record had when it was first saved. This number never changes.</summary>
    public int Fields { get; init; }

    /// <summary>The record is a whole file, which starts with its layout.</summary>
    public bool IsFile { get; init; }
}

/// <summary>The place of a field in its record. A field never changes its place or its type: older files would be misread.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class ByteDataIndexAttribute(int index) : Attribute
{
    public int Index => index;

    /// <summary>The name of the method that reads it, without "Read", when it does not follow from the type.</summary>
    public string? Form { get; init; }

    /// <summary>The layout that brought the field. When an older file is read, the field keeps its first value.</summary>
    public int Since { get; init; } = 1;
}
