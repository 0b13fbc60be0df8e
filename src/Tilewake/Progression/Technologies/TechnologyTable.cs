/*
 * Holds the technologies and serves them by id, by era and as linked trees. The rows are the
 * source: the trees are built from them on the first request and then kept, while the data for
 * drawing a page is taken from the rows directly. Check tests each row, then compares what the
 * technologies unlock with the buildings and units of other tables, and at last builds the trees,
 * which also reveals loops.
 */
using System.Text.Json.Serialization;
using Loom.Drawing;
using Loom.Ui;
using Tilewake.Frame;
using Tilewake.Persistence;
using Tilewake.SettlementBot;
using Tilewake.Settlements;

namespace Tilewake.Progression;

/// <summary>
/// Closed means that the era hasn't come or a parent isn't learned yet, Opened that it can be
/// learned now. EraService uses the same states for whole eras.
/// </summary>
public enum ETechnologyState { Closed, Opened, Learned }

/// <summary>One thing that a technology unlocks.</summary>
public sealed record TechnologyStrategy(ETechnologyStrategyType StrategyType, params string[] Parameters);

/// <param name="Name">Used in the keys of its texts and the name of its picture.</param>
/// <param name="Points">Its price in coins.</param>
/// <param name="Cell">Column and row on the page of its era.</param>
/// <param name="Children">The ids of the technologies that need this one.</param>
public sealed record TechnologySettings(int Id, string Name, EEraType Era, int Points, short[] Cell, TechnologyStrategy[] Strategies,
    params int[] Children)
{
    /// <summary>
    /// Worked out from Id, as Position is from Cell, so neither belongs in the JSON.
    /// </summary>
    [JsonIgnore] public TechnologyId Type => new(Id);
    [JsonIgnore] public Vector2Short Position => new(Cell[0], Cell[1]);
}

/// <summary>
/// Linked both ways by TechnologyTable.Build. A node's parents are complete only when the whole era
/// is built, because each parent adds itself after its child is finished. A node without parents
/// can be learned as soon as its era has come.
/// </summary>
public sealed class TechnologyNode(TechnologyId type)
{
    public TechnologyId Type => type;
    public List<TechnologyNode> ChildNodes { get; } = [];
    public List<TechnologyNode> ParentNodes { get; } = [];
}

/// <summary>The technologies of an era, children before their parents (post-order).</summary>
public sealed class TechnologyTree : List<TechnologyNode>
{
    public TechnologyNode GetNode(TechnologyId id) => Find(node => node.Type == id)
        ?? throw new KeyNotFoundException($"[TechnologyTree] No {id} in this era");
}

/// <summary>Where a technology stands on its page.</summary>
public readonly record struct TechnologyPreviewData(TechnologyId Type, Vector2Short Position, Vector2Short[] Children);

/// <param name="Targets">The cells of its children.</param>
public readonly record struct PreviewData(Sprite Icon, Vector2Short Position, ETechnologyState State, TechnologyId Type,
    Vector2Short[] Targets, int Price);

public interface ITechnologyDatabase
{
    IReadOnlyList<TechnologySettings> Settings { get; }
    bool Has(TechnologyId id);
    TechnologySettings Get(TechnologyId id);

    /// <summary>Adds all of an era to a list.</summary>
    void GetEraTechnologies(EEraType era, List<TechnologyId> technologies);
}

public interface ITechnologyTreeDatabase
{
    /// <summary>All trees of a race, by era.</summary>
    IReadOnlyList<TechnologyTree> Get(ERaceType race);
    TechnologyTree Get(ERaceType race, EEraType era);

    /// <param name="race">Changes nothing: only humans have technologies.</param>
    TechnologyPreviewData[] GetTreeDataArray(ERaceType race, EEraType era);
}

public interface ITechnologyIconDatabase
{
    Sprite GetIcon(TechnologyId id);
}

public sealed class TechnologyIconDatabase(ITechnologyDatabase technologies, Skin skin) : ITechnologyIconDatabase
{
    public Sprite GetIcon(TechnologyId id) => skin["technology/" + technologies.Get(id).Name];
}

/// <summary>All technologies, as one tree for each era. Only humans have any.</summary>
public sealed record TechnologyTable(TechnologySettings[] Technologies) : ITechnologyDatabase, ITechnologyTreeDatabase, ITable
{
    /// <summary>
    /// A duplicate id throws here, while the table is being created, so Check has no test for it.
    /// </summary>
    readonly Dictionary<int, TechnologySettings> byId = Technologies.ToDictionary(t => t.Id);
    TechnologyTree[]? trees;

    [JsonIgnore] public IReadOnlyList<TechnologySettings> Settings => Technologies;

    public bool Has(TechnologyId id) => byId.ContainsKey(id.value);
    public TechnologySettings Get(TechnologyId id) => byId.TryGetValue(id.value, out var row) ? row
        : throw new KeyNotFoundException($"[TechnologyDatabase] No technology with type {id}");

    IEnumerable<TechnologySettings> OfEra(EEraType era) => Technologies.Where(t => t.Era == era);

    public void GetEraTechnologies(EEraType era, List<TechnologyId> technologies) => technologies.AddRange(OfEra(era).Select(t => t.Type));

    /// <summary>
    /// Position in the array stands for the era, which the overload below relies on: the values of
    /// EEraType must run from 0 without gaps. Other races get an empty list, so asking for one of
    /// their eras throws.
    /// </summary>
    public IReadOnlyList<TechnologyTree> Get(ERaceType race) =>
        race == ERaceType.Human ? trees ??= [.. Enum.GetValues<EEraType>().Select(Build)] : [];
    public TechnologyTree Get(ERaceType race, EEraType era) => Get(race)[(int)era];

    TechnologyTree Build(EEraType era)
    {
        var tree = new TechnologyTree();
        // Each row is a starting point, as no row is marked as a root. Those already reached as
        // children are found in the tree and not built twice.
        foreach (var row in OfEra(era)) Build(row, tree, []);
        return tree;
    }

    /// <summary>
    /// Builds the children first, then the node. With 1 leading to 2 and 3, and 2 leading to 3, the
    /// tree becomes 3, 2, 1, and the single node 3 has the parents 2 and 1. GetTechnologyToLearn
    /// takes the first node in this order that can be learned, so the order of rows and children
    /// affects what it suggests.
    /// </summary>
    TechnologyNode Build(TechnologySettings row, TechnologyTree tree, List<int> way)
    {
        if (tree.Find(n => n.Type == row.Type) is { } built) return built;
        // A node joins the tree only after its children, so the search above can't notice a loop.
        // The way holds the ids from the starting row down to here: with 1 leading to 2 and 2 back
        // to 1, it is 1, 2 when 1 comes up again. Each call gets its own copy, so a child shared
        // by two branches isn't taken for a loop.
        if (way.Contains(row.Id)) throw new InvalidDataException($"[TechnologyGraph Infinite loop for technology {row.Type}]");
        var node = new TechnologyNode(row.Type);
        foreach (int id in row.Children)
        {
            var child = Build(Get(new TechnologyId(id)), tree, [.. way, row.Id]);
            child.ParentNodes.Add(node);
            node.ChildNodes.Add(child);
        }
        tree.Add(node);
        return node;
    }

    public TechnologyPreviewData[] GetTreeDataArray(ERaceType race, EEraType era) => [.. OfEra(era)
        .Select(t => new TechnologyPreviewData(t.Type, t.Position, [.. t.Children.Select(id => Get(new TechnologyId(id)).Position)]))];

    public void Check(TableCheck check)
    {
        foreach (var row in Technologies)
        {
            string place = $"technologies: {row.Name}";
            check.That(row.Id > 0, place, "needs an id above 0");
            check.That(row.Points > 0, place, "needs a price");
            // The count includes the row itself, so 1 means that the cell is its own.
            check.That(Technologies.Count(t => t.Era == row.Era && t.Position == row.Position) == 1, place, "shares its cell with another");
            // Build follows ids without looking at the era, so a child from another era would end
            // up in this era's tree.
            check.That(row.Children.All(id => byId.TryGetValue(id, out var child) && child.Era == row.Era), place,
                "has a child that is not of its era");
            foreach (var strategy in row.Strategies)
                check.That(IsKnown(strategy), place, $"can't unlock {string.Join(' ', strategy.Parameters)}");
            check.Sign("technology/" + row.Name, place);
            check.Text("technology.name." + row.Name, place);
            check.Text("technology.description." + row.Name, place);
        }
        var known = check.Other<SettlementBotTable>()?.Known.Select(known => $"{known.Type} {known.Level}") ?? [];
        // Type and level are joined into one text, such as a type, a space and 0, and compared as
        // text with those built below. Levels count from 0, so a building with three levels needs
        // 0, 1 and 2.
        var possible = Technologies.SelectMany(row => row.Strategies).Select(s => string.Join(' ', s.Parameters)).Concat(known).ToHashSet();
        foreach (var building in check.Other<BuildingTable>()?.Buildings.Where(building => building.Race != ERaceType.None) ?? [])
            for (int level = 0; level < building.Levels.Length; level++)
                check.That(possible.Contains($"{building.Type} {level}"), "technologies", $"none brings {building.Type} of level {level},"
                    + " so no village builds it: add it to the strategies of one, or to known in assets/tables/settlement-bot.json");
        // Only the highest level of each unit is checked: a village that can train it can train those below it, too
        var trained = check.Other<BuildingTable>()?.Buildings.SelectMany(building => building.Levels)
            .SelectMany(level => level.Units ?? []) ?? [];
        foreach (var unit in trained.GroupBy(unit => unit.ObjectType).Select(levels => levels.MaxBy(unit => unit.Level)!))
            check.That(possible.Contains($"{unit.ObjectType} {unit.Level}"), "technologies", $"none brings {unit.ObjectType} of level"
                + $" {unit.Level}, so no village trains it: add it to the strategies of one, or to known in"
                + " assets/tables/settlement-bot.json");
        // The index is the era again. Asking for the trees builds them if that hasn't happened
        // yet, so a loop throws here.
        foreach (var (era, tree) in Get(ERaceType.Human).Index())
            check.That(tree.Count > 0, $"technologies: {(EEraType)era}", "has none: add some");
    }

    /// <summary>
    /// Matches what the strategies read in Apply: a tool needs exactly one parameter, a building or
    /// unit a type and a whole number. Apply parses them without a test of its own.
    /// </summary>
    static bool IsKnown(TechnologyStrategy strategy) => strategy.StrategyType == ETechnologyStrategyType.UnlockTool
        ? strategy.Parameters is [var tool] && Enum.TryParse<EToolType>(tool, out _)
        : strategy.Parameters is [var type, var level] && Enum.TryParse<EObjectType>(type, out _) && int.TryParse(level, out _);
}
