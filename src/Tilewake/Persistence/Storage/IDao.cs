using System.Text.Json;
using System.Text.Json.Serialization.Metadata;
using Serilog;

namespace Tilewake.Persistence;

/// <summary>Keeps one record.</summary>
public interface IDao<T>
{
    bool Exists();

    /// <summary>A disk that takes nothing is no reason to stop: the record lives on in the game, and the next save tries again.</summary>
    void Save(T record);

    T Load(T defaultValue);
    void Remove();
}

/// <summary>
/// Keeps a record as text in a file of the data folder. What cannot be read is put aside, never deleted; then the backup serves, and after
/// that the default.
/// </summary>
public abstract class LocalStorageDao<T>(GameOptions options, string filename, JsonTypeInfo<T> type) : IDao<T>
{
    readonly string path = Path.Combine(options.DataFolder, filename);

    public bool Exists() => File.Exists(path);

    public void Save(T record) => Write(path, JsonSerializer.SerializeToUtf8Bytes(record, type));

    protected virtual void Write(string path, byte[] bytes)
    {
        try { FileUtils.WriteAllBytes(path, bytes); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { Tell(e, "cannot be written"); }
    }

    public virtual T Load(T defaultValue)
    {
        try
        {
            while (File.Exists(path))
            {
                try { return JsonSerializer.Deserialize(File.ReadAllBytes(path), type) ?? throw new JsonException("It is empty"); }
                catch (JsonException e)
                {
                    Tell(e, "cannot be read and is put aside");
                    FileUtils.StepBack(path);
                }
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { Tell(e, "cannot be opened"); }
        return defaultValue;
    }

    void Tell(Exception e, string fault) => Log.Warning(e, "[{Dao}] {File} {Fault}", GetType().Name, filename, fault);

    public void Remove() => File.Delete(path);
}

/// <summary>Writes in the background: a slow disk must not hold up the game each time the player gets a coin.</summary>
public abstract class ProfileDao<T>(GameOptions options, string filename, JsonTypeInfo<T> type, FileWriter files)
    : LocalStorageDao<T>(options, filename, type)
{
    protected override void Write(string path, byte[] bytes) => files.Write(path, bytes, _ => { });

    public override T Load(T defaultValue)
    {
        files.Flush();
        return base.Load(defaultValue);
    }
}

/// <summary>Keeps a record as its bytes, without a copy: it can be made anew.</summary>
public abstract class AByteConvertableDao<T>(GameOptions options, string filename, FileWriter files) : IDao<T>
    where T : IByteConvertable, new()
{
    readonly string path = Path.Combine(options.DataFolder, filename);

    public bool Exists() => File.Exists(path);

    public void Save(T record)
    {
        var bytes = new ByteWriter();
        bytes.Write(record);
        files.Write(path, bytes.Written, _ => { }, keepsBackup: false);
    }

    /// <summary>Whoever reads it answers for what is wrong with it.</summary>
    public T Load(T defaultValue) => Exists() ? new ByteReader(File.ReadAllBytes(path)).Read<T>() : defaultValue;

    public void Remove() => files.Delete(path);
}

/// <summary>Keeps the record as long as the program runs.</summary>
public sealed class DaoEmpty<T> : IDao<T> where T : class
{
    T? data;

    public bool Exists() => data is not null;
    public void Save(T record) => data = record;
    public T Load(T defaultValue) => data ?? defaultValue;
    public void Remove() => data = null;
}
