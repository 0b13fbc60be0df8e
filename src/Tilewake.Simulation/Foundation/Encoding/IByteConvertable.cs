namespace Tilewake.Foundation;

/// <summary>A record of a file: it reads exactly the fields that it writes, in the same order.</summary>
public interface IByteConvertable
{
    void ToByte(ByteWriter writer);
    void FromByte(ByteReader reader);
}

/// <summary>ToByte and FromByte are generated from the indexes of the fields.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ByteDataContextAttribute(string name) : Attribute
{
    public string Name => name;
}

/// <summary>The place of a field in its record. Any change of the fields makes older files unreadable without a migrator.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class ByteDataIndexAttribute(int index) : Attribute
{
    public int Index => index;

    /// <summary>The name of the method that reads it, without "Read", when it does not follow from the type.</summary>
    public string? Form { get; init; }
}
