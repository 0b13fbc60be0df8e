using System.Text.Json;
using System.Text.Json.Serialization.Metadata;
using Tilewake.Messages;

namespace Tilewake.Persistence;

/// <summary>Saves and loads one record.</summary>
public interface IDao<T>
{
    bool Exists();

    /// <summary>Returns at once, so that a slow disk doesn't make the game wait. If writing fails, it is tried again later.</summary>
    void Save(T record);

    T Load(T defaultValue);
    void Remove();
}

/// <summary>Keeps a record as text in a file of the data folder.</summary>
/// <param name="lost">What the player is told if the file is damaged, and its backup is damaged too or missing.</param>
public abstract class LocalStorageDao<T>(DataFiles files, string filename, JsonTypeInfo<T> type, SignalOpenErrorWindow? lost = null,
    EBackup backup = EBackup.ForMissing) : IDao<T> where T : class
{
    readonly DataFile file = files.Get(filename, backup);

    public bool IsClosed => file.IsClosed;
    public bool Exists() => file.Exists();
    public void Save(T record) => file.Keep(JsonSerializer.SerializeToUtf8Bytes(record, type));

    public T Load(T defaultValue)
    {
        var (record, found) = file.Load(bytes => JsonSerializer.Deserialize(bytes, type) ?? throw new JsonException("It is empty"));
        if (found is EFound.Closed or EFound.BackupOfClosed)
        {
            file.Protect();
            files.Tell(ErrorTexts.FilesClosed);
        }
        if (found == EFound.Damaged && lost is { } message) files.Tell(message);
        return record ?? defaultValue;
    }

    public void Remove() => file.Remove();
}

/// <summary>Keeps a record as its bytes, without a backup, since it can be made again.</summary>
public abstract class AByteConvertableDao<T>(DataFiles files, string filename) : IDao<T> where T : class, IByteConvertable, new()
{
    readonly DataFile file = files.Get(filename, EBackup.None);

    public bool Exists() => file.Exists();

    public void Save(T record)
    {
        var bytes = new ByteWriter();
        bytes.Write(record);
        file.Keep(bytes.Written);
    }

    public T Load(T defaultValue) => file.Load(bytes => new ByteReader(bytes).Read<T>()).Value ?? defaultValue;
    public void Remove() => file.Remove();
}

/// <summary>Keeps the record as long as the program runs. Not in use.</summary>
public sealed class DaoEmpty<T> : IDao<T> where T : class
{
    T? data;

    public bool Exists() => data is not null;

    public void Save(T record) => data = record;

    public T Load(T defaultValue) => data ?? defaultValue;
    public void Remove() => data = null;
}
