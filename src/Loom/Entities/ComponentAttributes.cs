namespace Loom.Entities;

/// <summary>Puts a component class into a context at a fixed index. Each context has its own attribute, which gives it its name.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public abstract class ContextAttribute(int index) : Attribute
{
    public int Index => index;
}

/// <summary>At most one entity of a context holds this component; it is read and set through the context.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class UniqueAttribute : Attribute;

/// <summary>Which change of a component calls its listeners, and on which entities.</summary>
public enum EventKind
{
    /// <summary>Added or replaced: the listeners on the changed entity.</summary>
    Added,
    /// <summary>Removed: the listeners on the changed entity.</summary>
    Removed,
    /// <summary>Added or replaced on any entity: the listeners on every entity of the context.</summary>
    Any,
}

/// <summary>
/// Raises a change event in one context. The generator writes its listener interface, its listener component
/// (at <paramref name="listenerIndex"/>), the accessors and the event system; <paramref name="order"/> is the
/// system's place, from 1, among the context's event systems.
/// </summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class EventAttribute(string context, int listenerIndex, int order, EventKind kind = EventKind.Added) : Attribute
{
    public string Context => context;
    public int ListenerIndex => listenerIndex;
    public int Order => order;
    public EventKind Kind => kind;
}

/// <summary>Finds the one entity whose component holds a value in this field: in the named contexts, or in all if none is named.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class PrimaryEntityIndexAttribute(params string[] contexts) : Attribute
{
    public string[] Contexts => contexts;
}

/// <summary>Finds all entities whose component holds a value in this field.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class EntityIndexAttribute : Attribute;
