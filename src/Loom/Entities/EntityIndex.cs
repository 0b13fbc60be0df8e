using System.Collections;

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
        /// <summary>
        /// Whether a caller got this set from <see cref="GetEntities"/> and may still use it. Then no other key may get it.
        /// </summary>
        public bool IsHeld;
    }

    static readonly HashSet<TEntity> none = [];

    // Most keys have one or two entities, which need no set
    readonly Dictionary<TKey, (TEntity? First, TEntity? Second, KeySet? Set)> entities = [];
    readonly Dictionary<TKey, WeakReference<KeySet>> idle = [];
    readonly Stack<KeySet> spare = new();
    int tidyAt = 1024;

    public EntityIndex(string name, Group<TEntity> group, GetKey<TEntity, TKey> getKey)
    {
        this.name = name;
        foreach (var entity in group) Add(getKey(entity, entity.GetComponent(group.Matcher.All.First)), entity);
        group.OnEntityAdded += (_, entity, _, added) => Add(getKey(entity, added), entity);
        group.OnEntityRemoved += (_, entity, _, removed) => Remove(getKey(entity, removed), entity);
    }

    public string name { get; }

    public HashSet<TEntity> GetEntities(TKey key)
    {
        var set = Find(key);
        set.IsHeld = true;
        return set;
    }

    /// <summary>
    /// Like <see cref="GetEntities"/>, but only to be read at once: the result isn't kept current, and no set has to be made for it.
    /// </summary>
    public Holders<TEntity> PeekEntities(TKey key) =>
        entities.TryGetValue(key, out var found) ? new(found.First, found.Second, found.Set ?? none) : new(null, null, none);

    void Add(TKey key, TEntity entity)
    {
        if (!entities.TryGetValue(key, out var found) && !idle.ContainsKey(key)) entities.Add(key, (entity, null, null));
        else if (found is { First: { } first, Second: null }) entities[key] = (first, entity, null);
        else Find(key).Add(entity);
    }

    KeySet Find(TKey key)
    {
        if (entities.TryGetValue(key, out var found) && found.Set is { } set) return set;
        if (entities.Count >= tidyAt) Tidy();
        if (!idle.Remove(key, out var kept) || !kept.TryGetTarget(out set)) set = spare.TryPop(out var free) ? free : [];
        if (found.First is { } first) set.Add(first);
        if (found.Second is { } second) set.Add(second);
        entities[key] = (null, null, set);
        return set;
    }

    void Remove(TKey key, TEntity entity)
    {
        if (!entities.TryGetValue(key, out var found)) return;
        if (ReferenceEquals(found.Second, entity)) entities[key] = found with { Second = null };
        else if (found is { First: { } first, Second: null })
        {
            if (ReferenceEquals(first, entity)) entities.Remove(key);
        }
        else RemoveFromSet(key, entity);
    }

    void RemoveFromSet(TKey key, TEntity entity)
    {
        var set = Find(key);
        if (!set.Remove(entity) || set.Count > 0) return;
        // Without this, a set that was emptied by removals would list new entities in another order than a new set
        set.Clear();
        if (set.IsHeld) return;
        entities.Remove(key);
        spare.Push(set);
    }

    // Keeps empty sets only by weak references. Most of their keys belong to things that are gone and will never be asked for again
    void Tidy()
    {
        foreach (var (key, set) in idle)
            if (!set.TryGetTarget(out _)) idle.Remove(key);
        foreach (var (key, (_, _, set)) in entities)
            if (set is { Count: 0 } && entities.Remove(key)) idle.Add(key, new(set));
        tidyAt = Math.Max(1024, entities.Count * 2);
    }
}

/// <summary>The entities with one key: one, two or a set.</summary>
public readonly struct Holders<TEntity>(TEntity? first, TEntity? second, HashSet<TEntity> set) : IReadOnlyCollection<TEntity>
    where TEntity : Entity
{
    public int Count => first is null ? set.Count : second is null ? 1 : 2;

    public Enumerator GetEnumerator() => new(first, second, set);
    IEnumerator<TEntity> IEnumerable<TEntity>.GetEnumerator() => GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public struct Enumerator(TEntity? next, TEntity? afterNext, HashSet<TEntity> set) : IEnumerator<TEntity>
    {
        HashSet<TEntity>.Enumerator rest = set.GetEnumerator();

        public TEntity Current { get; private set; } = null!;
        readonly object IEnumerator.Current => Current;

        public bool MoveNext()
        {
            bool isThere = next is not null || rest.MoveNext();
            if (isThere) Current = next ?? rest.Current;
            next = afterNext;
            afterNext = null;
            return isThere;
        }

        public readonly void Dispose() { }
        readonly void IEnumerator.Reset() => throw new NotSupportedException();
    }
}
