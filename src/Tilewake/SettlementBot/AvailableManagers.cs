/*
 * Tracks which buildings and units can be made, and up to which level. Both managers fill their
 * own KnownLevels list from the same database, one with the buildings and one with the units, and
 * later additions go through KnownLevels.Add. The list is shared by all villages, as no method
 * asks for a settlement.
 */
namespace Tilewake.SettlementBot;

/// <summary>What villages know how to build, in the order in which it was learned.</summary>
public interface IAvailableBuildingManager
{
    void AddAvailableBuilding(EObjectType type, int level);
    bool IsUpgradeAvailable(EObjectType type, int level);
    /// <summary>
    /// The sequence reads the live list, so adding knowledge while walking through it throws.
    /// </summary>
    IEnumerable<AvailableBuilding> GetAvailableTechnologies(ERaceType race);
}

/// <summary>Whom villages know how to train.</summary>
public interface IAvailableUnitManager
{
    void AddAvailableUnit(EObjectType type, int level);
    bool IsUnitAvailable(EObjectType type, int level);
}

/// <param name="Level">The highest one.</param>
public readonly record struct AvailableBuilding(EObjectType Type, int Level);

public sealed class AvailableBuildingManager(IKnownObjectsDatabase database) : IAvailableBuildingManager
{
    readonly KnownLevels known = [.. database.Known.Where(k => k.Type.IsBuilding()).Select(k => (k.Type, k.Level))];

    public void AddAvailableBuilding(EObjectType type, int level) => known.Add(type, level);
    public bool IsUpgradeAvailable(EObjectType type, int level) => known.Has(type, level);

    /// <summary>Only humans learn.</summary>
    public IEnumerable<AvailableBuilding> GetAvailableTechnologies(ERaceType race) =>
        race == ERaceType.Human ? known.Select(k => new AvailableBuilding(k.Type, k.Level)) : [];
}

public sealed class AvailableUnitManager(IKnownObjectsDatabase database) : IAvailableUnitManager
{
    readonly KnownLevels known = [.. database.Known.Where(k => UnitTable.IsUnit(k.Type)).Select(k => (k.Type, k.Level))];

    public void AddAvailableUnit(EObjectType type, int level) => known.Add(type, level);
    public bool IsUnitAvailable(EObjectType type, int level) => known.Has(type, level);
}

/// <summary>The highest level of each type; it never goes down.</summary>
sealed class KnownLevels : List<(EObjectType Type, int Level)>
{
    /// <summary>
    /// Raises an entry where it stands, which keeps the order of learning. With level 3 known,
    /// adding 2 leaves 3 and adding 5 makes it 5.
    /// </summary>
    public void Add(EObjectType type, int level)
    {
        int i = FindIndex(k => k.Type == type);
        if (i < 0) Add((type, level));
        else this[i] = (type, Math.Max(level, this[i].Level));
    }

    /// <summary>
    /// A known level includes those below it: 3 known answers yes for 2. An unknown type is refused
    /// at any level.
    /// </summary>
    public bool Has(EObjectType type, int level)
    {
        foreach (var known in this)
            if (known.Type == type) return known.Level >= level;
        return false;
    }
}
