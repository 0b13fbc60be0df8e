namespace Loom.Entities;

/// <summary>The part of a context that does not depend on its entity class: its component pools, and what it is told of changes.</summary>
public abstract class EntityStore
{
    readonly ComponentPool[] pools;

    protected EntityStore(int totalComponents, ContextInfo info)
    {
        if (info.ComponentNames.Length != totalComponents || totalComponents > ComponentSet.Size)
            throw new ArgumentException($"[{info.Name}] {totalComponents} components with {info.ComponentNames.Length} names");
        Info = info;
        pools = new ComponentPool[totalComponents];
        DropSpareComponents();
    }

    public ContextInfo Info { get; }

    internal ComponentPool Pool(int index) => pools[index];

    /// <summary>
    /// Empties the pools. Spare components keep what their fields held last, so the pictures, lists and views of a world that is over would
    /// stay in memory.
    /// </summary>
    protected void DropSpareComponents()
    {
        for (int i = 0; i < pools.Length; i++) pools[i] = new ComponentPool();
    }

    internal abstract void Added(Entity entity, int index, IComponent component);
    internal abstract void Replaced(Entity entity, int index, IComponent previous, IComponent component);
    internal abstract void Removed(Entity entity, int index, IComponent previous);
    internal abstract void Reuse(Entity entity);
}
