using System.Runtime.CompilerServices;
using System.Text.Json;
using System.Text.Json.Serialization.Metadata;
using Autofac;
using Loom.Frames;
using Tilewake.Outside;

namespace Tilewake.Frame;

/// <summary>A table that can check its own values.</summary>
public interface ITable
{
    void Check(TableCheck check);
}

/// <summary>
/// Helps a table to check its values, also against other tables and files. Each fault is reported with its file, the place in it and what
/// to do.
/// </summary>
public sealed class TableCheck(string file, Tables tables, IAssets assets, List<string> faults)
{
    /// <summary>All types of objects, for tables that have a row for each.</summary>
    public ObjectParametersDatabase Objects { get; } = new ObjectParametersDatabase();

    public void That(bool isTrue, string place, string message)
    {
        if (!isTrue) faults.Add($"{file}: {place}: {message}");
    }

    /// <summary>Another table; null when its file could not be read, which is reported already.</summary>
    public T? Other<T>() where T : class, ITable => tables.Find<T>();

    /// <summary>Checks that each member of an enumeration has one row.</summary>
    /// <param name="members">The members that need a row, if not all do.</param>
    /// <param name="isOrdered">Whether the rows must stand in the order of the members, because they are found by their place.</param>
    /// <param name="place">Where the rows are, if not in the property that is given.</param>
    public void Rows<TRow, TKey>(IReadOnlyList<TRow> rows, Func<TRow, TKey> key, IEnumerable<TKey>? members = null, bool isOrdered = true,
        [CallerArgumentExpression(nameof(rows))] string place = "") where TKey : struct, Enum
    {
        var found = new List<string>(rows.Count);
        var wanted = new List<string>();
        foreach (var row in rows) found.Add(key(row).ToString());
        foreach (var member in members ?? Enum.GetValues<TKey>()) wanted.Add(member.ToString());
        Compare(found, wanted, isOrdered ? typeof(TKey).Name : null, JsonNamingPolicy.CamelCase.ConvertName(place));
    }

    // Names, not members: the JIT would compile this method for each enumeration, which costs the start a tenth of a second
    void Compare(List<string> found, List<string> wanted, string? order, string place)
    {
        string[] missing = [.. wanted.Except(found)];
        foreach (string member in missing)
        {
            int at = wanted.IndexOf(member);
            That(false, place,
                $"there is no row for {member}: add one" + (order is not null && at > 0 ? $" after that of {wanted[at - 1]}" : ""));
        }
        foreach (var group in found.GroupBy(member => member).Where(group => group.Count() > 1))
            That(false, place, $"there are {group.Count()} rows for {group.Key}: keep one");
        foreach (string member in found.Except(wanted)) That(false, place, $"there must be no row for {member}: take it out");
        That(order is null || missing.Length > 0 || found.Count != wanted.Count || found.SequenceEqual(wanted), place,
            $"must be in the order of {order}: {string.Join(", ", wanted)}");
    }

    /// <summary>
    /// Checks that there is a picture for something in the world, or several: "tree" stands for tree/0, tree/1 and so on.
    /// </summary>
    public void Sprite(string name, string place) => That(assets.HasSprite(name), place,
        $"there is no sprite {name}: draw it in tools/Artwork/World and run dotnet run --project tools/Artwork -- world far");

    /// <summary>Checks that the ground painter can draw this ground.</summary>
    public void Ground(int look, string place) => That(look < assets.GroundLooks.Count, place,
        $"there is no ground {look}: take one of {string.Join(", ", assets.GroundLooks.Select((name, i) => $"{i} {name}"))}, or add one to"
            + " tools/Artwork/Ground/GroundTextures.cs and run dotnet run --project tools/Artwork -- ground");

    /// <summary>Checks that there is a picture for something in the far view.</summary>
    /// <param name="isDot">Whether it is only a dot there, as people and animals are.</param>
    public void FarSprite(string name, string place, bool isDot = false) => That(assets.HasFarSprite(name), place,
        $"there is no sprite {name} for the far view: add it to "
            + (isDot ? "units in tools/Artwork/World/FarUnits.cs" : "tools/Artwork/World/FarSheet.cs and tools/Artwork/Grids/far.txt")
            + ", and run dotnet run --project tools/Artwork -- far");

    /// <summary>Checks that there is a text with this key.</summary>
    public void Text(string key, string place) => That(tables.TextKeys("en")?.Contains(key) != false, place,
        $"there is no text {key}: add it to assets/texts/en.json and to the other languages");

    /// <summary>Checks that a language has the same texts as English.</summary>
    public void Language(string code, string place)
    {
        string texts = $"assets/texts/{code}.json";
        That(File.Exists(assets.Path("texts", code + ".json")), place, $"there is no {texts}: copy en.json and translate it");
        if (tables.TextKeys("en") is not { } english || tables.TextKeys(code) is not { } own) return;
        string[] missing = [.. english.Except(own)], strange = [.. own.Except(english)];
        That(missing.Length == 0, place, $"{texts} lacks {string.Join(", ", missing)}: translate it there");
        That(strange.Length == 0, place,
            $"{texts} has {string.Join(", ", strange)}, which en.json lacks: add it there, or take it out here");
    }

    /// <summary>Whether there is a picture for something in the world.</summary>
    public bool HasSprite(string name) => assets.HasSprite(name);

    /// <summary>Whether the theatre has a costume of this name.</summary>
    public bool HasCostume(string name) => assets.HasCostume(name);

    /// <summary>Checks that a setting is a web address or empty.</summary>
    public void Address(string address, string place) =>
        That(address == "" || WebPage.IsAddress(address), place, "needs a web address or none");

    /// <summary>Checks that there is a picture for something in the user interface.</summary>
    public void Sign(string name, string place) => That(assets.HasSign(name), place,
        $"there is no sprite {name}: draw it in tools/Artwork/Display and run dotnet run --project tools/Artwork -- display");
}

/// <summary>
/// All tuning values of the game. Every table is read and checked when the program starts. All faults are reported together, and the game
/// does not start with any.
/// </summary>
public sealed class Tables(IAssets assets)
{
    readonly List<(string File, ITable Table)> read = [];
    readonly List<string> faults = [];
    readonly Dictionary<string, HashSet<string>?> textKeys = [];

    /// <returns>Null when the file cannot be read; <see cref="Check"/> reports why.</returns>
    public T? Read<T>(string name, JsonTypeInfo<T> type) where T : class, ITable
    {
        string file = $"assets/tables/{name}.json";
        try
        {
            byte[] text = File.ReadAllBytes(assets.Path("tables", name + ".json"));
            var table = JsonSerializer.Deserialize(text, type) ?? throw new JsonException("is empty");
            read.Add((file, table));
            return table;
        }
        catch (Exception e)
        {
            // The constructor of a table may throw, too, for example when it finds two rows for one key
            string place = e is JsonException { Path: { } path, LineNumber: { } line } ? $"{path} in line {line + 1}: " : "";
            string advice = e switch
            {
                JsonException when e.Message.Contains("could not be converted") =>
                    "correct it there, or add the new member to its enumeration",
                JsonException => "correct it there",
                ArgumentException => "keep one row of those that are there twice",
                _ => "is the file there, and can it be read?",
            };
            faults.Add($"{file}: {place}{e.Message.Split(" Path: ")[0].TrimEnd('.')}: {advice}");
            return null;
        }
    }

    public T? Find<T>() where T : class, ITable => read.Select(entry => entry.Table).OfType<T>().FirstOrDefault();

    /// <returns>The keys of a language's texts; null when its file can't be read: the game then uses another language.</returns>
    public IReadOnlySet<string>? TextKeys(string language)
    {
        if (textKeys.TryGetValue(language, out var known)) return known;
        try
        {
            using var texts = JsonDocument.Parse(File.ReadAllBytes(assets.Path("texts", language + ".json")));
            return textKeys[language] = [.. texts.RootElement.EnumerateObject().Select(text => text.Name)];
        }
        catch (Exception e) when (e is JsonException or IOException or UnauthorizedAccessException) { return textKeys[language] = null; }
    }

    /// <summary>Throws when any table has a fault, so that the game does not start.</summary>
    public void Check()
    {
        foreach (var (file, table) in read)
        {
            try { table.Check(new(file, this, assets, faults)); }
            catch (Exception e) { faults.Add($"{file}: {e.Message}"); }
        }
        if (faults.Count > 0) throw new InvalidDataException("[Tables] " + string.Join('\n', faults));
    }
}

public static class InjectionBindDatabaseExtensions
{
    /// <summary>
    /// Reads a table now and binds it to all its contracts, except to those for which a test or scenario has set a substitute.
    /// </summary>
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
