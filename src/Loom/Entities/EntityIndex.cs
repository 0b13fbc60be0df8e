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
/// Finds all entities whose component holds a key. The set of a key is one object for as long as it is in use, and the index keeps
/// it current.
/// </summary>
public sealed class EntityIndex<TEntity, TKey> : IEntityIndex where TEntity : Entity where TKey : notnull
{
    sealed class KeySet : HashSet<TEntity>
    {
        /// <summary>Somebody got it from <see cref="GetEntities"/> and may have it still.</summary>
        public bool IsHeld;
    }

    static readonly HashSet<TEntity> none = [];

    readonly Dictionary<TKey, KeySet> entities = [];
    readonly Dictionary<TKey, WeakReference<KeySet>> idle = [];
    readonly Stack<KeySet> spare = new();
    int tidyAt = 1024;

    public EntityIndex(string name, Group<TEntity> group, GetKey<TEntity, TKey> getKey)
    {
        this.name = name;
        foreach (var entity in group) Find(getKey(entity, entity.GetComponent(group.Matcher.All.First))).Add(entity);
        group.OnEntityAdded += (_, entity, _, added) => Find(getKey(entity, added)).Add(entity);
        group.OnEntityRemoved += (_, entity, _, removed) => Remove(getKey(entity, removed), entity);
    }

    public string name { get; }

    public HashSet<TEntity> GetEntities(TKey key)
    {
        var set = Find(key);
        set.IsHeld = true;
        return set;
    }

    /// <summary>The same to be read at once: a key without entities costs nothing, and an emptied set may serve another key.</summary>
    public HashSet<TEntity> PeekEntities(TKey key) => entities.TryGetValue(key, out var set) ? set : none;

    KeySet Find(TKey key)
    {
        if (entities.TryGetValue(key, out var set)) return set;
        if (entities.Count >= tidyAt) Tidy();
        if (!idle.Remove(key, out var kept) || !kept.TryGetTarget(out set)) set = spare.TryPop(out var free) ? free : [];
        entities.Add(key, set);
        return set;
    }

    void Remove(TKey key, TEntity entity)
    {
        if (!entities.TryGetValue(key, out var set) || !set.Remove(entity) || set.Count > 0) return;
        // A set that was emptied by removals would list new entities in another order than a new set
        set.Clear();
        if (set.IsHeld) return;
        entities.Remove(key);
        spare.Push(set);
    }

    // Most keys belong to things that are gone and will never be asked for again: their empty sets last only while something refers to them
    void Tidy()
    {
        foreach (var (key, set) in idle)
            if (!set.TryGetTarget(out _)) idle.Remove(key);
        foreach (var (key, set) in entities)
            if (set.Count == 0 && entities.Remove(key)) idle.Add(key, new(set));
        tidyAt = Math.Max(1024, entities.Count * 2);
    }
}
