namespace Tilewake.Frame;

/// <summary>
/// An event: the change of one component, reported under a key together with the values of other components.
/// Not in use: systems that react to changes derive from ReactiveSystem.
/// </summary>
public class EventTrigger
{
    public string Key { get; internal set; } = "";
    public ComponentTrigger ComponentTrigger { get; internal set; }

    /// <summary>The entity must have all of these, by index.</summary>
    public int[] AllOfComponents { get; internal set; } = [];

    public int[] NoneOfComponents { get; internal set; } = [];

    /// <summary>The components whose values are reported, by index.</summary>
    public int[] ParameterComponents { get; internal set; } = [];

    public List<ParameterAccess>[] ComponentParameterAccesses { get; internal set; } = [];

    public bool HasCondition(EInvokeCondition condition) => (ComponentTrigger.Condition & condition) == condition;

    public bool Match(Entity entity) =>
        Array.TrueForAll(AllOfComponents, entity.HasComponent) && !Array.Exists(NoneOfComponents, entity.HasComponent);

    public IComponent[] GetParameterComponents(Entity entity) => Array.ConvertAll(ParameterComponents, entity.GetComponent);
}

/// <summary>Not in use: see EventTrigger.</summary>
public class EventTriggerBuilder<TTrigger> where TTrigger : EventTrigger, new()
{
    ComponentTrigger? trigger;
    string key = "";
    int[] allOf = [], noneOf = [], parameters = [];

    public EventTriggerBuilder<TTrigger> EventKey(string key)
    {
        this.key = key;
        return this;
    }

    public EventTriggerBuilder<TTrigger> TriggerOn(int component, EInvokeCondition condition)
    {
        trigger = new(component, condition);
        return this;
    }

    public EventTriggerBuilder<TTrigger> AllOf(params int[] components)
    {
        allOf = components;
        return this;
    }

    public EventTriggerBuilder<TTrigger> NoneOf(params int[] components)
    {
        noneOf = components;
        return this;
    }

    /// <summary>The components whose values are reported. Without AllOf the entity must have these.</summary>
    public EventTriggerBuilder<TTrigger> Parameters(params int[] components)
    {
        parameters = components;
        if (allOf.Length == 0) allOf = components;
        return this;
    }

    public virtual TTrigger Build() => new()
    {
        Key = key,
        ComponentTrigger = trigger ?? throw new InvalidOperationException("[EntityEventBuilder] Component trigger not set"),
        AllOfComponents = allOf,
        NoneOfComponents = noneOf,
        ParameterComponents = parameters,
        ComponentParameterAccesses = new List<ParameterAccess>[parameters.Length],
    };
}

/// <summary>Not in use: see EventTrigger.</summary>
public interface IEntityEventFactory<out TTrigger> where TTrigger : EventTrigger
{
    TTrigger Create();
}

/// <summary>Creates the description of one event, including how its values are read. Not in use: see EventTrigger.</summary>
public abstract class AEntityEventFactory<TTrigger, TBuilder>(IParameterReaderService readers) : IEntityEventFactory<TTrigger>
    where TTrigger : EventTrigger, new() where TBuilder : EventTriggerBuilder<TTrigger>, new()
{
    public TTrigger Create()
    {
        var trigger = InternalCreate(new());
        var types = GetComponentTypes();
        trigger.ComponentParameterAccesses =
            Array.ConvertAll(trigger.ParameterComponents, component => readers.GetParameterAccesses(types[component]));
        return trigger;
    }

    /// <summary>All component types of the context, by index.</summary>
    protected abstract Type[] GetComponentTypes();

    protected abstract TTrigger InternalCreate(TBuilder builder);
}

/// <summary>
/// Calls OnEventTrigger for every event that its factories describe. Not in use: systems that react to changes derive from ReactiveSystem.
/// </summary>
public abstract class AEntityEventReactiveSystem<TEntity, TTrigger> : IReactiveSystem
    where TEntity : Entity, new() where TTrigger : EventTrigger
{
    sealed record EntityEventListener(ComponentTrigger Trigger, List<TTrigger> EventTriggers, CustomCollector<TEntity> Collector);

    readonly List<EntityEventListener> listeners = [];

    protected AEntityEventReactiveSystem(Context<TEntity> context, IEnumerable<IEntityEventFactory<TTrigger>> factories)
    {
        foreach (var group in factories.Select(factory => factory.Create()).GroupBy(trigger => trigger.ComponentTrigger))
            listeners.Add(new(group.Key, [.. group], new(context, group.Key)));
    }

    protected abstract void OnEventTrigger(TTrigger trigger, TEntity entity, Dictionary<string, object?> parameters);

    public void Activate() => listeners.ForEach(listener => listener.Collector.Activate());
    public void Deactivate() => listeners.ForEach(listener => listener.Collector.Deactivate());
    public void Clear() => listeners.ForEach(listener => listener.Collector.ClearCollectedEntities());

    public void Execute()
    {
        foreach (var listener in listeners)
        {
            if (listener.Collector.count == 0) continue;
            // Copied, because OnEventTrigger may change the same component again
            using var changed = ListPool<TEntity>.Instance.Obtain();
            changed.List.AddRange(listener.Collector.collectedEntities);
            foreach (var entity in changed.List) entity.Retain();
            listener.Collector.ClearCollectedEntities();
            try
            {
                foreach (var entity in changed.List)
                    foreach (var trigger in listener.EventTriggers)
                        if (trigger.Match(entity)) OnEventTrigger(trigger, entity, Read(trigger, entity));
            }
            finally
            {
                foreach (var entity in changed.List) entity.Release();
            }
        }
    }

    static Dictionary<string, object?> Read(TTrigger trigger, TEntity entity)
    {
        var values = new Dictionary<string, object?>();
        foreach (var (component, accesses) in trigger.GetParameterComponents(entity).Zip(trigger.ComponentParameterAccesses))
            foreach (var access in accesses) values.Add(access.Name, access.GetValue(component));
        return values;
    }
}
