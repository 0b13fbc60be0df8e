namespace Tilewake.Foundation;

/// <summary>A record of a file: it reads exactly the fields that it writes, in the same order.</summary>
public interface IByteConvertable
{
    void ToByte(ByteWriter writer);
    void FromByte(ByteReader reader);
}

/// <summary>The next build gives the record both, from the numbers of its fields.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ByteDataContextAttribute(string name) : Attribute
{
    public string Name => name;
}

/// <summary>The place of a field in its record. A field never changes its place: older files would be misread.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class ByteDataIndexAttribute(int index) : Attribute
{
    public int Index => index;

    /// <summary>How a reader calls it, when not by its type.</summary>
    public string? Form { get; init; }
}
