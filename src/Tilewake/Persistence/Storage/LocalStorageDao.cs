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
        foreach (string file in (ReadOnlySpan<string>)[path, path + SafeFile.Backup])
        {
            if (!File.Exists(file)) continue;
            try
            {
                if (JsonSerializer.Deserialize(File.ReadAllBytes(file), type) is { } record) return record;
            }
            catch (Exception e) when (e is JsonException or IOException)
            {
                Log.Warning(e, "[{Dao}] {File} cannot be read and is put aside", GetType().Name, Path.GetFileName(file));
                SafeFile.PutAside(file);
            }
        }
        return defaultValue;
    }

    public void Remove() => File.Delete(path);
}
