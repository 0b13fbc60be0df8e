using System.Collections;

namespace Loom.Entities;

public interface IContext
{
    string name { get; }
    int count { get; }
    void DestroyAllEntities();
    void ResetCreationIndex();

    /// <summary>Destroys all entities, starts counting anew and forgets who listened to the context.</summary>
    void Reset();
}

public interface IContexts
{
    IContext[] allContexts { get; }
}

/// <summary>All entities of one kind, their groups and their indices.</summary>
public class Context<TEntity> : EntityStore, IContext where TEntity : Entity, new()
{
    readonly int startCreationIndex;
    readonly Stack<TEntity> reusable = new();
    readonly Dictionary<IMatcher<TEntity>, Group<TEntity>> groups = [];
    readonly Group<TEntity>[][] groupsOf;   // by component index: the groups whose matcher speaks of it
    readonly Dictionary<string, IEntityIndex> indices = [];
    readonly Group<TEntity> everything;
    int nextCreationIndex;
    int slots;

    protected Context(int totalComponents, int startCreationIndex, ContextInfo info) : base(totalComponents, info)
    {
        this.startCreationIndex = nextCreationIndex = startCreationIndex;
        groupsOf = new Group<TEntity>[totalComponents][];
        Array.Fill(groupsOf, []);
        everything = new Group<TEntity>(Matcher<TEntity>.AllOf(ReadOnlySpan<int>.Empty));
    }

    public string name => Info.Name;
    public int count => everything.count;

    public event Action<Context<TEntity>, TEntity>? OnEntityCreated;
    public event Action<Context<TEntity>, TEntity>? OnEntityDestroyed;

    /// <summary>Component changes of any entity, after its groups were told.</summary>
    public event Action<TEntity, int, IComponent?, IComponent?>? OnComponentChanged;

    public TEntity CreateEntity()
    {
        if (!reusable.TryPop(out var entity))
        {
            entity = new TEntity();
            entity.Bind(this, slots++);
        }
        entity.creationIndex = nextCreationIndex++;
        entity.isEnabled = true;
        entity.Retain();
        everything.AddSilently(entity);
        OnEntityCreated?.Invoke(this, entity);
        return entity;
    }

    public void DestroyEntity(TEntity entity)
    {
        if (!entity.isEnabled || !ReferenceEquals(entity.Store, this)) throw new EntityException($"Cannot destroy {entity}: it does not live in the context {name}.");
        entity.RemoveAllComponents();
        everything.RemoveSilently(entity);
        entity.isEnabled = false;
        OnEntityDestroyed?.Invoke(this, entity);
        entity.Release();
    }

    public void DestroyAllEntities()
    {
        foreach (var entity in everything) DestroyEntity(entity);
    }

    public void ResetCreationIndex() => nextCreationIndex = startCreationIndex;

    public virtual void Reset()
    {
        DestroyAllEntities();
        ResetCreationIndex();
        OnEntityCreated = null;
        OnEntityDestroyed = null;
    }

    public bool HasEntity(TEntity entity) => entity.isEnabled && ReferenceEquals(entity.Store, this);
    public TEntity[] GetEntities() => everything.GetEntities();
    public void GetEntities(List<TEntity> buffer) => everything.GetEntities(buffer);

    /// <summary>The living group of a matcher; equal matchers share it.</summary>
    public Group<TEntity> GetGroup(IMatcher<TEntity> matcher)
    {
        if (groups.TryGetValue(matcher, out var group)) return group;
        group = new Group<TEntity>(matcher);
        foreach (var entity in everything)
            if (matcher.Matches(entity)) group.AddSilently(entity);
        groups.Add(matcher, group);
        var about = matcher.All | matcher.Any | matcher.None;
        for (int i = 0; i < groupsOf.Length; i++)
            if (about.Has(i)) groupsOf[i] = [.. groupsOf[i], group];
        return group;
    }

    public void AddEntityIndex(IEntityIndex index)
    {
        if (!indices.TryAdd(index.name, index)) throw new EntityException($"The context {name} has an entity index '{index.name}' already.");
    }

    public IEntityIndex GetEntityIndex(string index) => indices.TryGetValue(index, out var found) ? found
        : throw new EntityException($"The context {name} has no entity index '{index}'.");

    internal override void Added(Entity entity, int index, IComponent component)
    {
        var changed = (TEntity)entity;
        foreach (var group in groupsOf[index]) group.Check(changed, index, component);
        OnComponentChanged?.Invoke(changed, index, null, component);
    }

    internal override void Replaced(Entity entity, int index, IComponent previous, IComponent component)
    {
        var changed = (TEntity)entity;
        foreach (var group in groupsOf[index]) group.OnReplaced(changed, index, previous, component);
        OnComponentChanged?.Invoke(changed, index, previous, component);
    }

    internal override void Removed(Entity entity, int index, IComponent previous)
    {
        var changed = (TEntity)entity;
        foreach (var group in groupsOf[index]) group.Check(changed, index, previous);
        OnComponentChanged?.Invoke(changed, index, previous, null);
    }

    internal override void Reuse(Entity entity) => reusable.Push((TEntity)entity);

    public override string ToString() => $"{name}Context";
}
