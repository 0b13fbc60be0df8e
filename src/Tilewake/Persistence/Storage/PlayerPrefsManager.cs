using System.Globalization;

namespace Tilewake.Persistence;

/// <summary>Stores single values by name, for any part of the game.</summary>
public interface IPlayerPrefsManager
{
    int GetInt(string key, int defaultValue = 0);
    void SetInt(string key, int value);
    long GetLong(string key, long defaultValue = 0);
    void SetLong(string key, long value);
    float GetFloat(string key, float defaultValue = 0);
    void SetFloat(string key, float value);
    string GetString(string key, string defaultValue = "");
    void SetString(string key, string value);
    bool HasKey(string key);
    void DeleteKey(string key);
    void DeleteAll();

    /// <summary>False while the file can't be opened: then changes are forgotten when the game ends.</summary>
    bool IsKept { get; }

    /// <summary>Writes all changes to the disk.</summary>
    void Save();
}

/// <summary>Keeps the values as texts in one file. A text that can't be read as the requested type counts as missing.</summary>
public sealed class PersistancePlayerPrefsManager : IPlayerPrefsManager
{
    readonly PreferencesDao dao;
    readonly Dictionary<string, string> values;

    public PersistancePlayerPrefsManager(DataFiles files)
    {
        dao = new(files);
        values = dao.Load([]);
    }

    public int GetInt(string key, int defaultValue) => Get(key, defaultValue);
    public void SetInt(string key, int value) => Set(key, value);
    public long GetLong(string key, long defaultValue) => Get(key, defaultValue);
    public void SetLong(string key, long value) => Set(key, value);
    public float GetFloat(string key, float defaultValue) => Get(key, defaultValue);
    public void SetFloat(string key, float value) => Set(key, value);
    public string GetString(string key, string defaultValue) => values.GetValueOrDefault(key) ?? defaultValue;
    public void SetString(string key, string value) => values[key] = value;
    public bool HasKey(string key) => values.ContainsKey(key);
    public void DeleteKey(string key) => values.Remove(key);
    public void DeleteAll() => values.Clear();
    public bool IsKept => !dao.IsClosed;
    public void Save() => dao.Save(values);

    T Get<T>(string key, T defaultValue) where T : IParsable<T> =>
        values.TryGetValue(key, out string? text) && T.TryParse(text, CultureInfo.InvariantCulture, out var value) ? value : defaultValue;

    void Set<T>(string key, T value) where T : IFormattable => values[key] = value.ToString(null, CultureInfo.InvariantCulture);
}

/// <summary>
/// Keeps the values only while the program runs. Reading a value as another type than was set throws an exception. Only tests use it.
/// </summary>
public sealed class InMemoryPlayerPrefsManager : IPlayerPrefsManager
{
    readonly Dictionary<string, object> values = [];

    public int GetInt(string key, int defaultValue) => Get(key, defaultValue);
    public void SetInt(string key, int value) => values[key] = value;
    public long GetLong(string key, long defaultValue) => Get(key, defaultValue);
    public void SetLong(string key, long value) => values[key] = value;
    public float GetFloat(string key, float defaultValue) => Get(key, defaultValue);
    public void SetFloat(string key, float value) => values[key] = value;
    public string GetString(string key, string defaultValue) => Get(key, defaultValue);
    public void SetString(string key, string value) => values[key] = value;
    public bool HasKey(string key) => values.ContainsKey(key);
    public void DeleteKey(string key) => values.Remove(key);
    public void DeleteAll() => values.Clear();
    public bool IsKept => true;
    public void Save() { }

    T Get<T>(string key, T defaultValue) => values.TryGetValue(key, out object? value) ? (T)value : defaultValue;
}
