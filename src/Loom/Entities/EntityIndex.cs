namespace Loom.Entities;

public interface IEntityIndex
{
    string name { get; }
}

public delegate TKey GetKey<TEntity, TKey>(TEntity entity, IComponent component);

/// <summary>Finds the one entity whose component holds a key.</summary>
public sealed class PrimaryEntityIndex<TEntity, TKey> : IEntityIndex where TEntity : Entity where TKey : notnull
{
    readonly Dictionary<TKey, TEntity> entities = [];
    readonly GetKey<TEntity, TKey> getKey;

    /// <param name="component">The index of the component that holds the key.</param>
    public PrimaryEntityIndex(string name, Group<TEntity> group, int component, GetKey<TEntity, TKey> getKey)
    {
        (this.name, this.getKey) = (name, getKey);
        foreach (var entity in group) Add(entity, entity.GetComponent(component));
        group.OnEntityAdded += (_, entity, _, added) => Add(entity, added);
        group.OnEntityRemoved += (_, entity, _, removed) =>
        {
            var key = getKey(entity, removed);
            if (entities.TryGetValue(key, out var holder) && ReferenceEquals(holder, entity)) entities.Remove(key);
        };
    }

    public string name { get; }

    public TEntity? GetEntity(TKey key) => entities.GetValueOrDefault(key);

    void Add(TEntity entity, IComponent component)
    {
        var key = getKey(entity, component);
        if (!entities.TryAdd(key, entity))
            throw new EntityException($"The entity index '{name}' has an entity for {key} already: {entities[key]}.", "Each key may be held by one entity only.");
    }
}

/// <summary>Finds all entities whose component holds a key. The set of a key is one object for the life of the index.</summary>
public sealed class EntityIndex<TEntity, TKey> : IEntityIndex where TEntity : Entity where TKey : notnull
{
    readonly Dictionary<TKey, HashSet<TEntity>> entities = [];

    /// <param name="component">The index of the component that holds the key.</param>
    public EntityIndex(string name, Group<TEntity> group, int component, GetKey<TEntity, TKey> getKey)
    {
        this.name = name;
        foreach (var entity in group) GetEntities(getKey(entity, entity.GetComponent(component))).Add(entity);
        group.OnEntityAdded += (_, entity, _, added) => GetEntities(getKey(entity, added)).Add(entity);
        group.OnEntityRemoved += (_, entity, _, removed) => GetEntities(getKey(entity, removed)).Remove(entity);
    }

    public string name { get; }

    public HashSet<TEntity> GetEntities(TKey key)
    {
        if (!entities.TryGetValue(key, out var set)) entities.Add(key, set = []);
        return set;
    }
}
