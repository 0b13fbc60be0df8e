/*
 * Indexes the buildings of each settlement by building group and its units by profession, so that
 * a lookup needn't go through all entities. Both caches rest on one generic store of nested
 * dictionaries, which makes a group when its first member comes. The unit cache also counts units
 * by object type, in arrays addressed by the number of the type. Callers must report who joins and
 * leaves, and a removal must name the same settlement and key as the addition.
 */
namespace Tilewake.Settlements;

public enum EUnitProfessionType { Worker, Warrior }

/// <summary>The members of each settlement by group. It holds no empty groups.</summary>
public sealed class SettlementEntityGroupCache<TKey>(IEqualityComparer<TKey>? comparer = null) where TKey : notnull
{
    readonly Dictionary<Uid, Dictionary<TKey, HashSet<GameEntity>>> groups = [];

    /// <summary>
    /// Null stands for an unknown settlement as well as for a key without members, so callers
    /// handle both in one way.
    /// </summary>
    HashSet<GameEntity>? Find(Uid settlement, TKey key) => groups.TryGetValue(settlement, out var own) ? own.GetValueOrDefault(key) : null;

    public void Add(Uid settlement, GameEntity entity, TKey key)
    {
        if (!groups.TryGetValue(settlement, out var own)) groups.Add(settlement, own = new(comparer));
        if (!own.TryGetValue(key, out var group)) own.Add(key, group = []);
        group.Add(entity);
    }

    public bool Remove(Uid settlement, GameEntity entity, TKey key)
    {
        // False means that the entity wasn't in this group. SettlementUnitProfessionCache relies
        // on it to leave its counts alone.
        if (Find(settlement, key) is not { } group || !group.Remove(entity)) return false;
        if (group.Count > 0) return true;
        var own = groups[settlement];
        // The last member takes its group along, and the last group its settlement.
        own.Remove(key);
        if (own.Count == 0) groups.Remove(settlement);
        return true;
    }

    /// <summary>
    /// Reads the live sets while it is enumerated, and GetGroup hands out the set itself. Adding
    /// members meanwhile can make the enumeration throw, so copy the result before a loop that
    /// changes the cache.
    /// </summary>
    public IEnumerable<GameEntity> GetAll(Uid settlement) => groups.TryGetValue(settlement, out var own)
        ? own.Values.SelectMany(group => group) : [];
    public IEnumerable<GameEntity> GetGroup(Uid settlement, TKey key) => Find(settlement, key) ?? (IEnumerable<GameEntity>)[];
    public int GetCountInGroup(Uid settlement, TKey key) => Find(settlement, key)?.Count ?? 0;
    public void Reset() => groups.Clear();
}

public sealed class SettlementBuildingGroupCache(IBuildingGroupDatabase database) : ISettlementBuildingGroupCache, IResetable
{
    readonly SettlementEntityGroupCache<EBuildingGroup> cache = new();

    public void Add(Uid settlement, GameEntity building) => cache.Add(settlement, building, database.Get(building.objectType.Value));
    /// <summary>
    /// The group is looked up from the object type again, so the type must be the same as when the
    /// building was added, or the removal may miss it.
    /// </summary>
    public void Remove(Uid settlement, GameEntity building) => cache.Remove(settlement, building, database.Get(building.objectType.Value));

    /// <summary>
    /// A value outside the enum throws, while a defined group without buildings gives an empty
    /// sequence.
    /// </summary>
    public IEnumerable<GameEntity> GetBuildingsGroup(Uid settlement, EBuildingGroup buildingGroup) => Enum.IsDefined(buildingGroup)
        ? cache.GetGroup(settlement, buildingGroup)
        : throw new ArgumentOutOfRangeException(nameof(buildingGroup), buildingGroup, null);

    public IEnumerable<GameEntity> GetBuildings(Uid settlement) => cache.GetAll(settlement);

    public IEnumerable<GameEntity> GetWarehouse(Uid settlement)
    {
        // With two warehouses and a main hut, both warehouses are returned and the hut isn't.
        // Without a warehouse it is one main hut, or nothing if there is none. The result is a
        // copy, so it stays valid when the cache changes.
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
    /// <summary>
    /// Tells a stored default, such as a count of 0, from no value.
    /// </summary>
    readonly Bits present = new(ConstantValues.OBJECTS_SHIFT);

    /// <summary>
    /// The first unit type has slot 0. A type whose slot falls outside the array makes Get, Set and
    /// Remove throw.
    /// </summary>
    static int Slot(EObjectType type) => (int)type - ConstantValues.UNIT_OBJECTS_SHIFT;

    public int Count => present.GetBitsCount(true);
    /// <summary>
    /// Gives the default for a type without a value, which lets AddUnit start counting from 0.
    /// </summary>
    public T Get(EObjectType type) => values[Slot(type)];
    public bool Has(EObjectType type) => present.Get(Slot(type));
    public void Set(EObjectType type, T value) => Put(type, value, true);
    public void Remove(EObjectType type) => Put(type, default!, false);

    void Put(EObjectType type, T value, bool isPresent)
    {
        // Remove comes here with the default, so no old value is left for Get to return.
        values[Slot(type)] = value;
        present.Set(Slot(type), isPresent);
    }

    public IEnumerable<Entry> Entries
    {
        get
        {
            // Goes by ascending type number and skips the types without a value.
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
    IEnumerable<GameEntity> GetUnitsWithType(Uid settlement, EUnitProfessionType profession);
    IEnumerable<LoomValueByType<int>.Entry> GetSettlementUnitsCount(Uid settlement);
    int GetSettlementUnitsCount(Uid settlement, EUnitProfessionType profession);
    IEnumerable<GameEntity> GetSettlementUnits(Uid settlement);
}

public sealed class SettlementUnitProfessionCache : ISettlementUnitProfessionCache, IResetable
{
    readonly SettlementEntityGroupCache<EUnitProfessionType> cache = new();
    readonly Dictionary<Uid, LoomValueByType<int>> counts = [];

    public void AddUnit(GameEntity unit, EUnitProfessionType profession)
    {
        // The unit must already have its settlement here. RemoveUnit is given the settlement
        // instead, so it doesn't depend on what the unit holds by then.
        var (settlement, type) = (unit.settlement.Uid, unit.objectType.Value);
        cache.Add(settlement, unit, profession);
        if (!counts.TryGetValue(settlement, out var count)) counts.Add(settlement, count = new());
        count.Set(type, count.Get(type) + 1);
    }

    public void RemoveUnit(Uid settlement, GameEntity unit, EUnitProfessionType profession)
    {
        // A unit that isn't in this group must not lower the counts. Past this line the settlement
        // has a count, since AddUnit made one.
        if (!cache.Remove(settlement, unit, profession)) return;
        var (count, type) = (counts[settlement], unit.objectType.Value);
        // A count of 2 becomes 1, but a count of 1 is removed, so that Entries doesn't list types
        // with 0 units.
        if (count.Get(type) > 1) count.Set(type, count.Get(type) - 1);
        else count.Remove(type);
        if (count.Count == 0) counts.Remove(settlement);
    }

    public IEnumerable<GameEntity> GetUnitsWithType(Uid settlement, EUnitProfessionType profession) =>
        cache.GetGroup(settlement, profession);
    /// <summary>
    /// Counts by object type over both professions together, while the overload below gives the
    /// size of one profession's group.
    /// </summary>
    public IEnumerable<LoomValueByType<int>.Entry> GetSettlementUnitsCount(Uid settlement) => counts.TryGetValue(settlement, out var count)
        ? count.Entries : [];
    public int GetSettlementUnitsCount(Uid settlement, EUnitProfessionType profession) => cache.GetCountInGroup(settlement, profession);
    public IEnumerable<GameEntity> GetSettlementUnits(Uid settlement) => cache.GetAll(settlement);

    public void Reset()
    {
        cache.Reset();
        counts.Clear();
    }
}
