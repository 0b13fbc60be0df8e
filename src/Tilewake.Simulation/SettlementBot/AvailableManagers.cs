/*
 * Remembers up to which level buildings and units are available, buildings separately for each
 * race, units in one list. Both managers start from the Known entries of the database and grow
 * through their Add methods. KnownLevels does the bookkeeping for both.
 */
using Tilewake.Settlements;

namespace Tilewake.SettlementBot;

/// <summary>The units that villages can train, with the highest level of each.</summary>
public interface IAvailableUnitManager
{
    void AddAvailableUnit(EObjectType type, int level);
    bool IsUnitAvailable(EObjectType type, int level);
}

public sealed class AvailableBuildingManager : IAvailableBuildingManager
{
    readonly IBuildingRaceDatabase races;
    readonly Dictionary<ERaceType, KnownLevels> knownByRace = [];

    public AvailableBuildingManager(IKnownObjectsDatabase database, IBuildingRaceDatabase races)
    {
        this.races = races;
        foreach (var (type, level) in database.Known)
            if (type.IsBuilding()) AddAvailableBuilding(type, level);
    }

    /// <summary>
    /// Creates an empty list for a race not met before, so even a mere question adds an entry and
    /// callers get no null.
    /// </summary>
    KnownLevels KnownTo(ERaceType race)
    {
        if (!knownByRace.TryGetValue(race, out var known)) knownByRace.Add(race, known = []);
        return known;
    }

    public void AddAvailableBuilding(EObjectType type, int level) => KnownTo(races.GetRace(type)).Add(type, level);
    public bool IsUpgradeAvailable(EObjectType type, int level) => KnownTo(races.GetRace(type)).Has(type, level);
    /// <summary>
    /// Hands out the live list: later additions appear in it, and nothing may be added while it is
    /// being walked.
    /// </summary>
    public IReadOnlyList<AvailableBuilding> GetAvailableTechnologies(ERaceType race) => KnownTo(race);
}

public sealed class AvailableUnitManager : IAvailableUnitManager
{
    readonly KnownLevels known = [];

    public AvailableUnitManager(IKnownObjectsDatabase database)
    {
        foreach (var (type, level) in database.Known)
            if (ObjectParametersDatabase.IsUnit(type)) AddAvailableUnit(type, level);
    }

    public void AddAvailableUnit(EObjectType type, int level) => known.Add(type, level);
    public bool IsUnitAvailable(EObjectType type, int level) => known.Has(type, level);
}

/// <summary>The highest level of each type; it never goes down.</summary>
sealed class KnownLevels : List<AvailableBuilding>
{
    /// <summary>
    /// Keeps one entry per type: level 2 after level 3 leaves 3. The inherited Add would bypass
    /// this.
    /// </summary>
    public void Add(EObjectType type, int level)
    {
        int i = FindIndex(k => k.Type == type);
        if (i < 0) Add(new(type, level));
        else this[i] = new(type, Math.Max(level, this[i].Level));
    }

    /// <summary>
    /// A known level includes those below: with 3 known, 1 to 3 are available and 4 is not.
    /// </summary>
    public bool Has(EObjectType type, int level)
    {
        foreach (var known in this)
            if (known.Type == type) return known.Level >= level;
        return false;
    }
}
