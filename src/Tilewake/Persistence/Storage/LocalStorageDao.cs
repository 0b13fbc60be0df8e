using System.Text.Json.Serialization.Metadata;
using Serilog;

namespace Tilewake.Persistence;

/// <summary>Keeps one record.</summary>
public interface IDao<T>
{
    bool Exists();
    void Save(T record);
    T Load(T defaultValue);
    void Remove();
}

/// <summary>Keeps a record as text in a file of the data folder. What cannot be read is put aside, never deleted; then the backup serves, then the default.</summary>
public class LocalStorageDao<T>(GameOptions options, string filename, JsonTypeInfo<T> type) : IDao<T>
{
    readonly string path = Path.Combine(options.DataFolder, filename);

    public bool Exists() => File.Exists(path);
    public void Save(T record) => SafeFile.Write(path, JsonSerializer.SerializeToUtf8Bytes(record, type));

    public T Load(T defaultValue)
    {
        try
        {
            while (File.Exists(path))
            {
                try { return JsonSerializer.Deserialize(File.ReadAllBytes(path), type) ?? throw new JsonException("There is nothing in it"); }
                catch (JsonException e)
                {
                    Log.Warning(e, "[{Dao}] {File} cannot be read and is put aside", GetType().Name, filename);
                    SafeFile.StepBack(path);
                }
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { Log.Warning(e, "[{Dao}] {File} cannot be opened", GetType().Name, filename); }
        return defaultValue;
    }

    public void Remove() => File.Delete(path);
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
