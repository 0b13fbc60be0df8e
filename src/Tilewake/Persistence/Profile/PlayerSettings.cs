using System.Diagnostics.CodeAnalysis;
using System.Text.Json;
using System.Text.Json.Serialization.Metadata;
using R3;
using Serilog;

namespace Tilewake.Persistence;

/// <summary>A record of settings.</summary>
public interface ISettings;

/// <summary>The file of a record of settings.</summary>
public interface ISettingsDao;

public abstract class ASettingsDao<[DynamicallyAccessedMembers(DynamicallyAccessedMemberTypes.PublicProperties)] T>(
    DataFiles files, string filename, JsonTypeInfo<T> type)
    : LocalStorageDao<T>(files, filename, type), ISettingsDao where T : class, ISettings
{
    /// <summary>Each value with its default.</summary>
    public T Default => JsonSerializer.Deserialize("{}", type)!;

    /// <summary>
    /// Whether a record from a file can be used: each number must lie between 0 and 1, and each enum must have one of its values.
    /// </summary>
    public bool IsSound(T record) => Array.TrueForAll(typeof(T).GetProperties(), property => property.GetValue(record) switch
    {
        float number => number is >= 0 and <= 1,
        Enum choice => Enum.IsDefined(choice.GetType(), choice),
        _ => true,
    });
}

/// <summary>Loads the records of settings, checks them, announces their changes and saves them.</summary>
/// <param name="initial">
/// Records that the game finds out by itself, such as the language of the desktop, for players who have set nothing yet.
/// </param>
public sealed class PlayerSettings(IEnumerable<ISettingsDao> daos, IEnumerable<ISettings> initial) : IDisposable
{
    readonly Dictionary<Type, (IDisposable Record, Action Save)> records = [];

    /// <summary>The present record, and each change of it. To change a setting, assign a new record: <c>Value with { ... }</c>.</summary>
    public ReactiveProperty<T> Of<T>() where T : class, ISettings
    {
        if (records.TryGetValue(typeof(T), out var known)) return (ReactiveProperty<T>)known.Record;
        var dao = daos.OfType<ASettingsDao<T>>().FirstOrDefault() ?? throw new InvalidOperationException(
            $"[PlayerSettings] {typeof(T).Name} has no file: write a class like {nameof(AudioSettingDao)} for it, in the same place");
        var first = initial.OfType<T>().FirstOrDefault() ?? dao.Default;
        var loaded = dao.Load(first);
        if (!dao.IsSound(loaded))
        {
            Log.Warning("[PlayerSettings] {Settings} can't be used, the game begins with {First}", loaded, first);
            loaded = first;
        }
        var record = new ReactiveProperty<T>(loaded);
        records.Add(typeof(T), (record, () => dao.Save(record.Value)));
        return record;
    }

    public void Save<T>() where T : class, ISettings => records[typeof(T)].Save();

    public void SaveAll()
    {
        foreach (var (_, save) in records.Values) save();
    }

    public void Dispose()
    {
        foreach (var (record, _) in records.Values) record.Dispose();
    }
}
