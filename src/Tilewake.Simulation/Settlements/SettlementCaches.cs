/*
 * Tracks which buildings and units belong to each settlement, by group and by kind.
 * SettlementEntityGroupCache holds the sets; the building cache wraps it with a group looked up in
 * the database, the unit cache with the profession that the caller names. The unit cache also
 * counts units by kind in a LoomValueByType, which has to change in step with the sets. Nothing
 * here watches the entities: callers must report both arrival and departure, with the same key.
 */
using Tilewake.Frame;

namespace Tilewake.Settlements;

public enum EUnitProfessionType { Worker, Warrior }

/// <summary>The members of each settlement, all of them and by group. The returned sets change with the members.</summary>
public sealed class SettlementEntityGroupCache<TKey>(IEqualityComparer<TKey>? comparer = null) where TKey : notnull
{
    sealed record Members(HashSet<GameEntity> All, Dictionary<TKey, HashSet<GameEntity>> ByGroup);

    /// <summary>
    /// Stands in for a missing settlement or group, so callers needn't check for null. It is
    /// shared, so an entity put into it would turn up in settlements that have none.
    /// </summary>
    static readonly HashSet<GameEntity> nobody = [];

    readonly Dictionary<Uid, Members> settlements = [];

    /// <summary>
    /// An entity should be under one key at a time: All holds it once and would lose it with the
    /// first Remove.
    /// </summary>
    public void Add(Uid settlement, GameEntity entity, TKey key)
    {
        if (!settlements.TryGetValue(settlement, out var members)) settlements.Add(settlement, members = new([], new(comparer)));
        if (!members.ByGroup.TryGetValue(key, out var group)) members.ByGroup.Add(key, group = []);
        members.All.Add(entity);
        group.Add(entity);
    }

    public bool Remove(Uid settlement, GameEntity entity, TKey key)
    {
        // For an unknown settlement or key this is the empty set nobody. The method then ends at
        // the next check, so the lookup of the settlement after it can't fail.
        var group = GetGroup(settlement, key);
        if (!group.Remove(entity)) return false;
        var members = settlements[settlement];
        members.All.Remove(entity);
        // Empty groups and settlements are dropped. A caller that still holds a dropped set won't
        // see later members, since Add makes a new one.
        if (group.Count == 0) members.ByGroup.Remove(key);
        if (members.All.Count == 0) settlements.Remove(settlement);
        return true;
    }

    public HashSet<GameEntity> GetAll(Uid settlement) => settlements.TryGetValue(settlement, out var members) ? members.All : nobody;
    public HashSet<GameEntity> GetGroup(Uid settlement, TKey key) =>
        settlements.TryGetValue(settlement, out var members) ? members.ByGroup.GetValueOrDefault(key, nobody) : nobody;
    public int GetCountInGroup(Uid settlement, TKey key) => GetGroup(settlement, key).Count;
    public void Reset() => settlements.Clear();
}

public sealed class SettlementBuildingGroupCache(IBuildingGroupDatabase database) : ISettlementBuildingGroupCache, IResetable
{
    readonly SettlementEntityGroupCache<EBuildingGroup> cache = new();

    public void Add(Uid settlement, GameEntity building) => cache.Add(settlement, building, database.Get(building.objectType.Value));
    /// <summary>
    /// The group is looked up afresh, so the building must still have the type it was added with,
    /// or its entry isn't found.
    /// </summary>
    public void Remove(Uid settlement, GameEntity building) => cache.Remove(settlement, building, database.Get(building.objectType.Value));

    public HashSet<GameEntity> GetBuildingsGroup(Uid settlement, EBuildingGroup buildingGroup) => Enum.IsDefined(buildingGroup)
        ? cache.GetGroup(settlement, buildingGroup)
        : throw new ArgumentOutOfRangeException(nameof(buildingGroup), buildingGroup, null);

    public HashSet<GameEntity> GetBuildings(Uid settlement) => cache.GetAll(settlement);

    /// <summary>
    /// With two warehouses and a main hut the result is both warehouses, with only huts it is one
    /// of them, and with neither it is empty. Unlike the other getters this gives a copy, which
    /// doesn't follow later changes.
    /// </summary>
    public IEnumerable<GameEntity> GetWarehouse(Uid settlement)
    {
        var warehouses = GetBuildings(settlement).Where(b => b.objectType.Value == EObjectType.HumanWarehouse).ToList();
        return warehouses.Count > 0 ? warehouses
            : [.. GetBuildings(settlement).Where(b => b.objectType.Value == EObjectType.HumanMainHut).Take(1)];
    }

    public void Reset() => cache.Reset();
}

/// <summary>A value for each kind of unit that has one.</summary>
public sealed class LoomValueByType<T>
{
    public readonly record struct Entry(EObjectType ObjectType, T Value);

    readonly T[] values = new T[ConstantValues.OBJECTS_SHIFT];
    readonly Bits present = new(ConstantValues.OBJECTS_SHIFT);

    /// <summary>
    /// Turns a type into an index from 0. Types below UNIT_OBJECTS_SHIFT, or OBJECTS_SHIFT and more
    /// above it, have no place in the array, and reading or setting their value throws.
    /// </summary>
    static int Slot(EObjectType type) => (int)type - ConstantValues.UNIT_OBJECTS_SHIFT;

    public int Count => present.GetBitsCount(true);
    /// <summary>
    /// Gives the default of T for a type without a value, which lets AddUnit start from 0. Has
    /// tells the two cases apart.
    /// </summary>
    public T Get(EObjectType type) => values[Slot(type)];
    public bool Has(EObjectType type) => present.Get(Slot(type));
    public void Set(EObjectType type, T value) => Put(type, value, true);
    public void Remove(EObjectType type) => Put(type, default!, false);

    void Put(EObjectType type, T value, bool isPresent)
    {
        values[Slot(type)] = value;
        present.Set(Slot(type), isPresent);
    }

    public IEnumerable<Entry> Entries
    {
        get
        {
            for (int slot = 0; slot < values.Length; slot++)
                if (present.Get(slot)) yield return new((EObjectType)(slot + ConstantValues.UNIT_OBJECTS_SHIFT), values[slot]);
        }
    }
}

/// <summary>The settlers of each settlement by what they do, and how many there are of each kind.</summary>
public interface ISettlementUnitProfessionCache
{
    void AddUnit(GameEntity unit, EUnitProfessionType profession);
    void RemoveUnit(Uid settlement, GameEntity unit, EUnitProfessionType profession);
    HashSet<GameEntity> GetUnitsWithType(Uid settlement, EUnitProfessionType profession);
    LoomValueByType<int> GetSettlementUnitsCount(Uid settlement);
    int GetSettlementUnitsCount(Uid settlement, EUnitProfessionType profession);
    HashSet<GameEntity> GetSettlementUnits(Uid settlement);

    /// <summary>
    /// All units except for boats, which don't eat and outlive a village that has died out. The component Population counts boats, too:
    /// they take room in the houses.
    /// </summary>
    int GetPeopleCount(Uid settlement);

    /// <summary>Whether the unit is the only living worker of the settlement.</summary>
    bool IsLastWorker(Uid settlement, GameEntity unit);
}

public sealed class SettlementUnitProfessionCache : ISettlementUnitProfessionCache, IResetable
{
    static readonly LoomValueByType<int> none = new();

    readonly SettlementEntityGroupCache<EUnitProfessionType> cache = new();
    readonly Dictionary<Uid, LoomValueByType<int>> counts = [];

    public void AddUnit(GameEntity unit, EUnitProfessionType profession)
    {
        var settlement = unit.settlement.Uid;
        var type = unit.objectType.Value;
        cache.Add(settlement, unit, profession);
        if (!counts.TryGetValue(settlement, out var count)) counts.Add(settlement, count = new());
        // Add a unit only once: the sets ignore a repeat, but this number would rise again.
        count.Set(type, count.Get(type) + 1);
    }

    /// <summary>
    /// The settlement is a parameter, so this still works when the unit has already left it or
    /// joined another.
    /// </summary>
    public void RemoveUnit(Uid settlement, GameEntity unit, EUnitProfessionType profession)
    {
        // A unit that isn't in the group must not lower a count. One that is came through AddUnit,
        // so counts has an entry for its settlement.
        if (!cache.Remove(settlement, unit, profession)) return;
        var count = counts[settlement];
        var type = unit.objectType.Value;
        // A count of 2 becomes 1, but a count of 1 is removed instead of set to 0. Otherwise Count
        // would never reach 0 and the settlement's entry would stay.
        if (count.Get(type) > 1) count.Set(type, count.Get(type) - 1);
        else count.Remove(type);
        if (count.Count == 0) counts.Remove(settlement);
    }

    public HashSet<GameEntity> GetUnitsWithType(Uid settlement, EUnitProfessionType profession) =>
        cache.GetGroup(settlement, profession);
    public LoomValueByType<int> GetSettlementUnitsCount(Uid settlement) => counts.GetValueOrDefault(settlement, none);
    public int GetSettlementUnitsCount(Uid settlement, EUnitProfessionType profession) => cache.GetCountInGroup(settlement, profession);
    public HashSet<GameEntity> GetSettlementUnits(Uid settlement) => cache.GetAll(settlement);

    public int GetPeopleCount(Uid settlement)
    {
        int people = 0;
        foreach (var unit in cache.GetAll(settlement))
            if (!unit.isBoat) people++;
        return people;
    }

    /// <summary>
    /// Only the others are checked for being alive, so a Human that is dying itself can still get
    /// true.
    /// </summary>
    public bool IsLastWorker(Uid settlement, GameEntity unit)
    {
        if (unit.objectType.Value != EObjectType.Human) return false;
        foreach (var other in GetUnitsWithType(settlement, EUnitProfessionType.Worker))
            if (other != unit && !other.isDead) return false;
        return true;
    }

    /// <summary>
    /// Both are cleared together: if a unit stayed in the cache without its count, RemoveUnit would
    /// throw at the lookup.
    /// </summary>
    public void Reset()
    {
        cache.Reset();
        counts.Clear();
    }
}
