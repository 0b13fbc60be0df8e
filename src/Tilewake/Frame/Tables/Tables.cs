using System.Text.Json.Serialization.Metadata;
using Autofac;

namespace Tilewake.Frame;

/// <summary>A table that can tell what is wrong with itself.</summary>
public interface ITable
{
    void Check(TableCheck check);
}

/// <summary>Collects faults, each with the file and the place in it.</summary>
public sealed class TableCheck
{
    readonly List<string> faults = [];
    string file = "";

    public IReadOnlyList<string> Faults => faults;

    internal void Begin(string name) => file = name;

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
}

/// <summary>
/// All tuning values of the game. Every table is read and checked when the program starts; what is wrong is told at once, all of it,
/// and the game does not start with it.
/// </summary>
public sealed class Tables(string folder)
{
    readonly TableCheck check = new();

    public T Read<T>(string name, JsonTypeInfo<T> type) where T : class
    {
        string file = name + ".json";
        check.Begin(file);
        try
        {
            var table = JsonSerializer.Deserialize(File.ReadAllBytes(Path.Combine(folder, file)), type) ?? throw new JsonException("The table is empty");
            (table as ITable)?.Check(check);
            return table;
        }
        catch (Exception e) when (e is JsonException or IOException)
        {
            throw new InvalidDataException($"[Tables] {file}: {e.Message}", e);
        }
    }

    /// <summary>Ends the start when any table has a fault.</summary>
    public void ThrowIfFaulty()
    {
        if (check.Faults.Count > 0) throw new InvalidDataException("[Tables] " + string.Join("\n", check.Faults));
    }
}

public static class TableRegistration
{
    /// <summary>Reads a table now and binds it to all its contracts, but for those to which a test or scenario brings its own.</summary>
    public static void Table<TTable>(this ContainerBuilder builder, Tables tables, string name, JsonTypeInfo<TTable> type) where TTable : class
    {
        var table = tables.Read(name, type);
        foreach (var contract in typeof(TTable).GetInterfaces())
            if (contract != typeof(ITable)) builder.RegisterInstance(ResourceSubstitute.GetSubstituteData(contract) ?? table).As(contract).ExternallyOwned();
    }
}
