namespace Loom.Entities;

public interface IEntityIndex
{
    string name { get; }
}

/// <summary>Reads the key from the component that is being added or removed, which the entity itself may not hold any more.</summary>
public delegate TKey GetKey<TEntity, TKey>(TEntity entity, IComponent component);

/// <summary>Finds the one entity whose component holds a key; the group is that of all holders of the component.</summary>
public sealed class PrimaryEntityIndex<TEntity, TKey> : IEntityIndex where TEntity : Entity where TKey : notnull
{
    readonly Dictionary<TKey, TEntity> entities = [];

    public PrimaryEntityIndex(string name, Group<TEntity> group, GetKey<TEntity, TKey> getKey)
    {
        this.name = name;
        void add(TEntity entity, IComponent component)
        {
            var key = getKey(entity, component);
            if (!entities.TryAdd(key, entity))
                throw new EntityException($"{entities[key]} holds {key} already, and the entity index '{name}' takes one entity a key.");
        }
        foreach (var entity in group) add(entity, entity.GetComponent(group.Matcher.All.First));
        group.OnEntityAdded += (_, entity, _, added) => add(entity, added);
        group.OnEntityRemoved += (_, entity, _, removed) =>
        {
            var key = getKey(entity, removed);
            if (entities.TryGetValue(key, out var holder) && ReferenceEquals(holder, entity)) entities.Remove(key);
        };
    }

    public string name { get; }

    public TEntity? GetEntity(TKey key) => entities.GetValueOrDefault(key);
}

/// <summary>
/// Finds all entities whose component holds a key. The set of a key is one object for as long as anybody holds it, and the index keeps
/// it current.
/// </summary>
public sealed class EntityIndex<TEntity, TKey> : IEntityIndex where TEntity : Entity where TKey : notnull
{
    readonly Dictionary<TKey, HashSet<TEntity>> entities = [];
    readonly Dictionary<TKey, WeakReference<HashSet<TEntity>>> idle = [];
    int tidyAt = 1024;

    public EntityIndex(string name, Group<TEntity> group, GetKey<TEntity, TKey> getKey)
    {
        this.name = name;
        foreach (var entity in group) GetEntities(getKey(entity, entity.GetComponent(group.Matcher.All.First))).Add(entity);
        group.OnEntityAdded += (_, entity, _, added) => GetEntities(getKey(entity, added)).Add(entity);
        group.OnEntityRemoved += (_, entity, _, removed) =>
        {
            var set = GetEntities(getKey(entity, removed));
            // Emptied by removals alone, a set would list what comes next in another order than a new one
            if (set.Remove(entity) && set.Count == 0) set.Clear();
        };
    }

    public string name { get; }

    public HashSet<TEntity> GetEntities(TKey key)
    {
        if (entities.TryGetValue(key, out var set)) return set;
        if (entities.Count >= tidyAt) Tidy();
        if (!idle.Remove(key, out var kept) || !kept.TryGetTarget(out set)) set = [];
        entities.Add(key, set);
        return set;
    }

    // Most keys belong to things that are gone and will never be asked for again: their empty sets last only while somebody holds them
    void Tidy()
    {
        foreach (var (key, set) in idle)
            if (!set.TryGetTarget(out _)) idle.Remove(key);
        foreach (var (key, set) in entities)
            if (set.Count == 0 && entities.Remove(key)) idle.Add(key, new(set));
        tidyAt = Math.Max(1024, entities.Count * 2);
    }
}
