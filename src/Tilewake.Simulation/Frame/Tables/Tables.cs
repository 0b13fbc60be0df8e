using System.Text.Json;
using System.Text.Json.Serialization.Metadata;
using Autofac;
using Loom.Frames;
using Tilewake.Outside;

namespace Tilewake.Frame;

/// <summary>A table that can tell what is wrong with itself.</summary>
public interface ITable
{
    void Check(TableCheck check);
}

/// <summary>What a table may ask about itself. Each fault is told with the file and the place in it.</summary>
public sealed class TableCheck(string file, IAssets assets, List<string> faults)
{
    /// <summary>What there is to have a row for.</summary>
    public IObjectParametersDatabase Objects { get; } = new ObjectParametersDatabase();

    public void That(bool isTrue, string place, string message)
    {
        if (!isTrue) faults.Add($"{file}: {place}: {message}");
    }

    /// <summary>Each member of an enumeration has one row, in order.</summary>
    public void Rows<TRow, TKey>(IReadOnlyList<TRow> rows, Func<TRow, TKey> key) where TKey : struct, Enum
    {
        var members = Enum.GetValues<TKey>();
        for (int i = 0; i < Math.Max(members.Length, rows.Count); i++)
            That(i < members.Length && i < rows.Count && key(rows[i]).Equals(members[i]), $"row {i}",
                i < members.Length ? $"expected {members[i]}" + (i < rows.Count ? $", found {key(rows[i])}" : "") : "is one too many");
    }

    /// <summary>There is a picture for something in the world, or a row of them: "tree" stands for tree/0, tree/1 and so on.</summary>
    public void Sprite(string name, string place) =>
        That(assets.HasSprite(name), place, $"there is no sprite {name}");

    /// <summary>There is a file of texts.</summary>
    public void Text(string name, string place) =>
        That(File.Exists(assets.Path("texts", name + ".json")), place, $"there are no texts {name}.json");

    /// <summary>The theatre has something of this name.</summary>
    public bool HasCostume(string name) => assets.HasCostume(name);

    /// <summary>A setting names a page of the web, or none.</summary>
    public void Address(string address, string place) =>
        That(address == "" || WebPage.IsAddress(address), place, "needs a web address or none");

    /// <summary>There is a picture for something on the display.</summary>
    public void Sign(string name, string place) => That(assets.HasSign(name), place, $"there is no sprite {name}");
}

/// <summary>
/// All tuning values of the game. Every table is read and checked when the program starts; what is wrong is told at once, all of it,
/// and the game does not start with it.
/// </summary>
public sealed class Tables(IAssets assets)
{
    readonly List<(string File, ITable Table)> read = [];
    readonly List<string> faults = [];

    /// <returns>Nothing when the file cannot be read; <see cref="Check"/> tells why.</returns>
    public T? Read<T>(string name, JsonTypeInfo<T> type) where T : class, ITable
    {
        string file = name + ".json";
        try
        {
            byte[] text = File.ReadAllBytes(assets.Path("tables", file));
            var table = JsonSerializer.Deserialize(text, type) ?? throw new JsonException("is empty");
            read.Add((file, table));
            return table;
        }
        catch (Exception e)
        {
            // A table may also stumble over its own values while it files them
            string place = e is JsonException { Path: { } path, LineNumber: { } line } ? $"{path} in line {line + 1}: " : "";
            faults.Add($"{file}: {place}{e.Message.Split(" Path: ")[0]}");
            return null;
        }
    }

    /// <summary>Ends the start when any table has a fault.</summary>
    public void Check()
    {
        foreach (var (file, table) in read)
        {
            try { table.Check(new(file, assets, faults)); }
            catch (Exception e) { faults.Add($"{file}: {e.Message}"); }
        }
        if (faults.Count > 0) throw new InvalidDataException("[Tables] " + string.Join('\n', faults));
    }
}

public static class InjectionBindDatabaseExtensions
{
    /// <summary>Reads a table now and binds it to all its contracts, but for those to which a test or scenario brings its own.</summary>
    public static TTable? BindDatabase<TTable>(this ContainerBuilder builder, Tables tables, string name, JsonTypeInfo<TTable> type)
        where TTable : class, ITable
    {
        if (tables.Read(name, type) is not { } table) return null;
        foreach (var contract in typeof(TTable).GetInterfaces())
            if (contract != typeof(ITable) && contract.Namespace!.StartsWith(nameof(Tilewake), StringComparison.Ordinal))
                builder.RegisterInstance(ResourceSubstitute.GetSubstituteData(contract) ?? table).As(contract).ExternallyOwned();
        return table;
    }
}
