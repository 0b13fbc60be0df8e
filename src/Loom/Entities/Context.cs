/*
 * Creates, reuses and destroys the entities of one kind and passes on each change of their
 * components. An entity calls Added, Replaced or Removed through its Store after it has changed
 * its own array; the context then updates the groups whose matcher names that component, and after
 * them calls the watchers. Groups are made on first request and kept for later ones. A destroyed
 * entity object waits until its last retain is released, and only then can CreateEntity hand it
 * out again.
 */
using System.Runtime.CompilerServices;
using System.Runtime.ExceptionServices;

namespace Loom.Entities;

public interface IContext
{
    string name { get; }
    int count { get; }
    void DestroyAllEntities();
    void ResetCreationIndex();

    /// <summary>Destroys all entities, restarts the creation indices and removes all listeners of the context.</summary>
    void Reset();
}

public interface IContexts
{
    IContext[] allContexts { get; }
}

/// <summary>
/// The previous component is null after an addition, and the new one is null after a removal. A
/// previous object that left the entity goes to the spare pool once the listeners have returned, so
/// a listener must not keep it.
/// </summary>
public delegate void ComponentChanged<TEntity>(TEntity entity, IComponent? previous, IComponent? component) where TEntity : Entity;

/// <summary>All entities of one kind, their groups and their indices.</summary>
public class Context<TEntity> : EntityStore, IContext where TEntity : Entity, new()
{
    readonly int startCreationIndex;
    readonly List<TEntity> bySlot = [];
    readonly Stack<TEntity> reusable = new();
    readonly Dictionary<Matcher<TEntity>, Group<TEntity>> groups = [];
    readonly Group<TEntity>[][] groupsOf;               // by component index: the groups whose matcher names it
    readonly ComponentChanged<TEntity>?[] watchersOf;   // by component index
    readonly Group<TEntity> everything;
    (string Name, IEntityIndex Index)[] indices = [];
    int nextCreationIndex;

    protected Context(int totalComponents, int startCreationIndex, ContextInfo info) : base(totalComponents, info)
    {
        this.startCreationIndex = nextCreationIndex = startCreationIndex;
        groupsOf = new Group<TEntity>[totalComponents][];
        Array.Fill(groupsOf, []);
        watchersOf = new ComponentChanged<TEntity>?[totalComponents];
        // This group is in neither groups nor groupsOf, so no component change reaches it;
        // CreateEntity and DestroyEntity keep it current themselves.
        everything = new Group<TEntity>(new(info.ComponentNames, default), bySlot);
    }

    public string name => Info.Name;
    public int count => everything.count;

    public event Action<Context<TEntity>, TEntity>? OnEntityCreated;
    public event Action<Context<TEntity>, TEntity>? OnEntityDestroyed;

    public TEntity CreateEntity()
    {
        // A reused object keeps its slot and its place in bySlot; only a new one is bound, to the
        // next free slot.
        if (!reusable.TryPop(out var entity))
        {
            entity = new TEntity();
            entity.Bind(this, bySlot.Count);
            bySlot.Add(entity);
        }
        entity.creationIndex = nextCreationIndex++;
        entity.isEnabled = true;
        // This retain belongs to the context and is given back at the end of DestroyEntity.
        entity.Retain();
        everything.AddSilently(entity);
        OnEntityCreated?.Invoke(this, entity);
        return entity;
    }

    public void DestroyEntity(TEntity entity)
    {
        if (!HasEntity(entity)) throw new EntityException($"Cannot destroy {entity}: it does not live in the context {name}.");
        // A component has already left the entity when its listeners run, so after a throw the
        // second attempt goes on with the remaining ones.
        try { entity.RemoveAllComponents(); }
        catch
        {
            // A listener threw: the entity is destroyed all the same, with the components that it still has
            DestroyEntity(entity);
            throw;
        }
        if (!entity.isEnabled) return;      // a listener has destroyed it already
        everything.RemoveSilently(entity);
        // Must come before the release, because Release hands back only objects that are not
        // enabled. If a collector still holds the entity, the count falls from 2 to 1 here, and
        // the object becomes reusable when the collector is cleared.
        entity.isEnabled = false;
        OnEntityDestroyed?.Invoke(this, entity);
        entity.Release();
    }

    public void DestroyAllEntities()
    {
        // Only the first exception is kept, so that one failing listener doesn't stop the loop; it
        // is thrown at the end with its own stack trace.
        Exception? fault = null;
        foreach (var entity in everything)
        {
            try { DestroyEntity(entity); }
            catch (Exception e) { fault ??= e; }
        }
        if (fault is not null) ExceptionDispatchInfo.Throw(fault);
    }

    /// <summary>
    /// Entities of one context are equal when their creation indices are, so a restart while old
    /// ones are in use could make a new entity equal to one of them.
    /// </summary>
    public void ResetCreationIndex() => nextCreationIndex = startCreationIndex;

    public void Reset()
    {
        try { DestroyAllEntities(); }
        finally
        {
            // Runs even if a listener threw during the destruction. Groups and entity indices stay
            // registered.
            DropSpareComponents();
            ResetCreationIndex();
            OnEntityCreated = null;
            OnEntityDestroyed = null;
            Array.Clear(watchersOf);
        }
    }

    public bool HasEntity(TEntity entity) => entity.isEnabled && ReferenceEquals(entity.Store, this);
    public TEntity[] GetEntities() => everything.GetEntities();

    /// <summary>The group of a matcher, which is kept up to date; equal matchers share it.</summary>
    public Group<TEntity> GetGroup(Matcher<TEntity> matcher)
    {
        if (groups.TryGetValue(matcher, out var group)) return group;
        if (matcher.All.IsEmpty && matcher.Any.IsEmpty)
            throw new EntityException($"The context {name} has no group for '{matcher}'.", "Name a component that its entities have.");
        group = new Group<TEntity>(matcher, bySlot);
        foreach (var entity in everything)
            if (matcher.Matches(entity)) group.AddSilently(entity);
        groups.Add(matcher, group);
        // Excluded components count too: with All {3} and None {70}, adding 70 can make an entity
        // leave, so the group is listed under both 3 and 70.
        var about = matcher.All | matcher.Any | matcher.None;
        // The array is replaced, not changed: at first all components share one empty array, and a
        // Check that is running goes on over the array it started with.
        for (int i = 0; i < groupsOf.Length; i++)
            if (about.Has(i)) groupsOf[i] = [.. groupsOf[i], group];
        return group;
    }

    public void AddEntityIndex(IEntityIndex index)
    {
        if (indices.Any(known => known.Name == index.name))
            throw new EntityException($"The context {name} has an entity index '{index.name}' already.");
        indices = [.. indices, (index.name, index)];
    }

    public IEntityIndex GetEntityIndex(string index)
    {
        foreach (var (known, found) in indices)
            if (known == index) return found;
        throw new EntityException($"The context {name} has no entity index '{index}'.");
    }

    /// <summary>Calls a listener on every change of one component, on any entity, after the groups were updated.</summary>
    public void Watch(int component, ComponentChanged<TEntity> watcher) => watchersOf[component] += watcher;
    public void Unwatch(int component, ComponentChanged<TEntity> watcher) => watchersOf[component] -= watcher;

    internal override void Added(Entity entity, int index, IComponent component)
    {
        // The unchecked cast holds because CreateEntity binds only TEntity objects to this store.
        var changed = Unsafe.As<TEntity>(entity);
        Check(groupsOf[index], 0, changed, index, component);
        watchersOf[index]?.Invoke(changed, null, component);
    }

    internal override void Replaced(Entity entity, int index, IComponent previous, IComponent component)
    {
        var changed = Unsafe.As<TEntity>(entity);
        // A replacement leaves the set of components as it was, so no entity can enter or leave a
        // group here.
        foreach (var group in groupsOf[index]) group.Replaced(changed, index, previous, component);
        watchersOf[index]?.Invoke(changed, previous, component);
    }

    internal override void Removed(Entity entity, int index, IComponent previous)
    {
        var changed = Unsafe.As<TEntity>(entity);
        Check(groupsOf[index], 0, changed, index, previous);
        watchersOf[index]?.Invoke(changed, previous, null);
    }

    // If one group's listener throws, the remaining groups are still updated
    static void Check(Group<TEntity>[] groups, int at, TEntity entity, int index, IComponent component)
    {
        // When the group at 0 of three throws, the catch block calls Check from 1, which updates
        // the other two before the exception goes on. Past the last group the call does nothing,
        // which ends the recursion.
        try
        {
            for (; at < groups.Length; at++) groups[at].Check(entity, index, component);
        }
        catch
        {
            Check(groups, at + 1, entity, index, component);
            throw;
        }
    }

    /// <summary>
    /// Called by Release when the count of a destroyed entity reaches zero.
    /// </summary>
    internal override void Reuse(Entity entity) => reusable.Push((TEntity)entity);

    /// <summary>The entity that holds a unique component; throws when there is none.</summary>
    protected TEntity Needed(TEntity? holder, int index) => holder ?? throw new EntityException(
        $"No entity of the context {name} holds '{Info.ComponentNames[index]}'.", "Ask the context whether it has the component.");

    public override string ToString() => name;
}
