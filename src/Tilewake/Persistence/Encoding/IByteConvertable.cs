namespace Tilewake.Persistence;

/// <summary>A record of a file: it reads exactly the fields that it writes, in the same order.</summary>
public interface IByteConvertable
{
    void ToByte(ByteWriter writer);
    void FromByte(ByteReader reader);
}
