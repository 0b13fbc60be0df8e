namespace Loom.Entities;

/// <summary>The part of a context that does not depend on its entity class: component pools and who wants to hear of which component.</summary>
public abstract class EntityStore
{
    readonly Stack<IComponent>[] pools;

    protected EntityStore(int totalComponents, ContextInfo info)
    {
        if (info.ComponentNames.Length != totalComponents) throw new ArgumentException($"[{info.Name}] {totalComponents} components, but {info.ComponentNames.Length} names");
        Info = info;
        pools = new Stack<IComponent>[totalComponents];
        for (int i = 0; i < pools.Length; i++) pools[i] = new Stack<IComponent>();
    }

    public ContextInfo Info { get; }
    public int totalComponents => pools.Length;

    internal Stack<IComponent> Pool(int index) => pools[index];

    internal abstract void Added(Entity entity, int index, IComponent component);
    internal abstract void Replaced(Entity entity, int index, IComponent previous, IComponent component);
    internal abstract void Removed(Entity entity, int index, IComponent previous);
    internal abstract void Reuse(Entity entity);
}
