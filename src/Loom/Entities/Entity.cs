namespace Loom.Entities;

/// <summary>What code that does not know the context may do with an entity.</summary>
public interface IEntity
{
    int creationIndex { get; }
    bool isEnabled { get; }
    int retainCount { get; }
    bool HasComponent(int index);
    IComponent GetComponent(int index);
    void AddComponent(int index, IComponent component);
    void ReplaceComponent(int index, IComponent component);
    void RemoveComponent(int index);
    T CreateComponent<T>(int index) where T : class, IComponent, new();

    /// <summary>Keeps the entity object from being used again after its destruction until it is released as often.</summary>
    void Retain();
    void Release();
}

/// <summary>
/// One thing of the game: at most one component an index. The generated classes of each context add the typed accessors.
/// </summary>
public abstract class Entity : IEntity
{
    IComponent?[] components = [];
    ComponentSet present;

    internal EntityStore Store = null!;

    /// <summary>The place of this object in all dense tables of its context; it stays the same when the object is used again.</summary>
    internal int Slot;

    public int creationIndex { get; internal set; }
    public bool isEnabled { get; internal set; }
    public int retainCount { get; private set; }

    internal ComponentSet Present => present;

    internal void Bind(EntityStore store, int slot)
    {
        (Store, Slot) = (store, slot);
        components = new IComponent?[store.Info.ComponentNames.Length];
    }

    public bool HasComponent(int index) => components[index] is not null;

    public bool HasComponents(ReadOnlySpan<int> indices) => present.Contains(ComponentSet.Of(indices));

    public IComponent GetComponent(int index) => components[index]
        ?? throw Fault("get", index, "is missing", "Ask whether the entity has the component before reading it.");

    public void AddComponent(int index, IComponent component)
    {
        CheckEnabled("add", index);
        if (components[index] is not null) throw Fault("add", index, "is there already", "Replace it instead.");
        components[index] = component;
        present = present.With(index);
        Store.Added(this, index, component);
    }

    public void ReplaceComponent(int index, IComponent component)
    {
        CheckEnabled("replace", index);
        var previous = components[index];
        if (previous is null)
        {
            AddComponent(index, component);
            return;
        }
        components[index] = component;
        Store.Replaced(this, index, previous, component);
        if (!ReferenceEquals(previous, component)) Store.Pool(index).Push(previous);
    }

    public void RemoveComponent(int index)
    {
        CheckEnabled("remove", index);
        Take(index);
    }

    void Take(int index)
    {
        var previous = components[index] ?? throw Fault("remove", index, "is missing", "Ask whether the entity has the component before removing it.");
        components[index] = null;
        present = present.Without(index);
        Store.Removed(this, index, previous);
        Store.Pool(index).Push(previous);
    }

    /// <summary>A spare component of this index, or a new one; its fields still hold what they held last.</summary>
    public T CreateComponent<T>(int index) where T : class, IComponent, new() =>
        Store.Pool(index).TryPop(out var spare) ? (T)spare : new T();

    /// <summary>Turns a flag on or off; <paramref name="shared"/> serves while no spare one is there. Nothing happens when it is so already.</summary>
    protected void SetFlag(int index, bool value, IComponent shared)
    {
        if (value == HasComponent(index)) return;
        if (value) AddComponent(index, Store.Pool(index).TryPop(out var spare) ? spare : shared);
        else RemoveComponent(index);
    }

    internal void RemoveAllComponents()
    {
        while (!present.IsEmpty) Take(present.First);
    }

    public void Retain() => retainCount++;

    public void Release()
    {
        if (retainCount == 0) throw new EntityException($"Cannot release {this}: nobody retains it.");
        if (--retainCount == 0 && !isEnabled) Store.Reuse(this);
    }

    void CheckEnabled(string action, int index)
    {
        if (!isEnabled) throw new EntityException($"Cannot {action} component '{Store.Info.ComponentNames[index]}': {this} is destroyed.");
    }

    EntityException Fault(string action, int index, string state, string hint) =>
        new($"Cannot {action} component '{Store.Info.ComponentNames[index]}' of {this}: it {state}.", hint);

    public override string ToString() => $"{Store?.Info.Name}Entity_{creationIndex}";
}
