using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Loom.Entities;

/// <summary>An entity of any context.</summary>
public interface IEntity
{
    int creationIndex { get; }
}

/// <summary>
/// One thing of the game, with at most one component for each index. The generated classes of each context add the typed accessors.
/// </summary>
public abstract class Entity : IEntity
{
    const int LeastRoom = 8;

    // Only the components that the entity has, sorted by index: it has few of all that its context knows
    ComponentCell[]? components;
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
        Store = store;
        Slot = slot;
    }

    public bool HasComponent(int index) => present.Has(index);

    // Inlined: a save of a large world reads 200,000 components
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public IComponent GetComponent(int index)
    {
        var cells = components;
        if (cells is null || !present.Has(index)) ThrowMissing(index);
        // A component that is present lies within the array. The bounds check would only fetch the array's length from the memory
        return Unsafe.Add(ref MemoryMarshal.GetArrayDataReference(cells), present.CountBelow(index)).Component!;
    }

    [DoesNotReturn]
    void ThrowMissing(int index) =>
        throw Fault("get", index, "is missing", "Ask whether the entity has the component before reading it.");

    ref ComponentCell Cell(int index) => ref components![present.CountBelow(index)];

    public void AddComponent(int index, IComponent component)
    {
        CheckEnabled("add", index);
        if (present.Has(index)) throw Fault("add", index, "is there already", "Replace it instead.");
        int count = present.Count, place = present.CountBelow(index);
        if (components is null || count == components.Length) Array.Resize(ref components, count + Math.Max(LeastRoom, count / 2));
        components.AsSpan(place, count - place).CopyTo(components.AsSpan(place + 1));
        components[place].Component = component;
        present = present.With(index);
        Store.Added(this, index, component);
    }

    public void ReplaceComponent(int index, IComponent component)
    {
        CheckEnabled("replace", index);
        if (!present.Has(index))
        {
            AddComponent(index, component);
            return;
        }
        ref var cell = ref Cell(index);
        var previous = cell.Component!;
        cell.Component = component;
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
        if (!present.Has(index))
            throw Fault("remove", index, "is missing", "Ask whether the entity has the component before removing it.");
        int count = present.Count, place = present.CountBelow(index);
        var previous = components![place].Component!;
        components.AsSpan(place + 1, count - place - 1).CopyTo(components.AsSpan(place));
        components[count - 1].Component = null;
        present = present.Without(index);
        Store.Removed(this, index, previous);
        Store.Pool(index).Push(previous);
    }

    /// <summary>A spare component of this index, or a new one; its fields still hold what they held last.</summary>
    public T CreateComponent<T>(int index) where T : class, IComponent, new() =>
        (T?)Store.Pool(index).Pop() ?? new T();

    /// <summary>Turns a flag on or off; <paramref name="shared"/> is used while no spare object is there.</summary>
    protected void SetFlag(int index, bool value, IComponent shared)
    {
        if (value == HasComponent(index)) return;
        if (value) AddComponent(index, Store.Pool(index).Pop() ?? shared);
        else RemoveComponent(index);
    }

    internal void RemoveAllComponents()
    {
        while (!present.IsEmpty) Take(present.First);
    }

    /// <summary>A destroyed entity object is used again only after as many releases as retains (reference counting).</summary>
    public void Retain() => retainCount++;

    public void Release()
    {
        if (retainCount == 0) throw new EntityException($"Cannot release {this}: nobody retains it.");
        if (--retainCount == 0 && !isEnabled) Store.Reuse(this);
    }

    void CheckEnabled(string action, int index)
    {
        if (!isEnabled) throw Fault(action, index, "is destroyed");
    }

    EntityException Fault(string action, int index, string state, string? hint = null) =>
        new($"Cannot {action} component '{Store.Info.ComponentNames[index]}' of {this}: it {state}.", hint);

    /// <summary>Equal by creation index: an entity object that is used again counts as another entity in sets and dictionaries.</summary>
    public sealed override bool Equals(object? other) =>
        ReferenceEquals(this, other)
        || other is Entity entity && creationIndex == entity.creationIndex && ReferenceEquals(Store, entity.Store);

    public sealed override int GetHashCode() => creationIndex;

    /// <summary>Lists the components of the entity; one without a ToString of its own gives its name.</summary>
    public override string ToString()
    {
        var held =
            from index in Enumerable.Range(0, ComponentSet.Size)
            where present.Has(index)
            let component = GetComponent(index)
            let text = component.ToString()
            select text == component.GetType().ToString() ? Store.Info.ComponentNames[index] : text;
        return $"{Store?.Info.Name}Entity_{creationIndex}({string.Join(", ", held)})";
    }
}
