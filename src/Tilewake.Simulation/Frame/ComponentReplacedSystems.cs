using System.Runtime.ExceptionServices;

namespace Tilewake.Frame;

/// <summary>The value before its first change since the last pass, and the present value.</summary>
public sealed class ValueReplacedEvent<TValue>
{
    public TValue Last = default!;
    public TValue Next = default!;
}

/// <summary>
/// Remembers for each entity the value of one component before its first change and after its latest. An entity that is destroyed is
/// forgotten.
/// </summary>
/// <param name="getter">Reads the value of a component. It gets null for a missing one.</param>
public sealed class ComponentReplacedCollector<TEntity, TComponent, TValue>(
    Context<TEntity> context, int component, Func<TComponent?, TValue> getter) : ICollector<TEntity>
    where TEntity : Entity, new() where TComponent : class, IComponent
{
    readonly Stack<ValueReplacedEvent<TValue>> spare = new();
    Dictionary<TEntity, ValueReplacedEvent<TValue>> changes = [], handled = [];

    public int count => changes.Count;

    public void Activate()
    {
        context.Watch(component, Collect);
        context.OnEntityDestroyed += Forget;
    }

    public void Deactivate()
    {
        context.Unwatch(component, Collect);
        context.OnEntityDestroyed -= Forget;
        ClearCollectedEntities();
    }

    public void ClearCollectedEntities() => Clear(changes);

    /// <summary>
    /// Calls the handler for each entity with its value before and after. If it fails for one, the others are still handled, and the first
    /// error is thrown at the end.
    /// </summary>
    public void Handle(Action<TEntity, TValue, TValue> handle)
    {
        // The two dictionaries change places before the calls (double buffering): after an exception the same changes must not come again,
        // and new ones wait for the next pass
        (changes, handled) = (handled, changes);
        ExceptionDispatchInfo? fault = null;
        foreach (var (entity, change) in handled)
        {
            try { handle(entity, change.Last, change.Next); }
            catch (Exception e) { fault ??= ExceptionDispatchInfo.Capture(e); }
        }
        Clear(handled);
        fault?.Throw();
    }

    void Clear(Dictionary<TEntity, ValueReplacedEvent<TValue>> events)
    {
        foreach (var change in events.Values) spare.Push(change);
        events.Clear();
    }

    void Collect(TEntity entity, IComponent? previous, IComponent? next)
    {
        if (!changes.TryGetValue(entity, out var change))
        {
            changes.Add(entity, change = spare.TryPop(out var old) ? old : new());
            change.Last = getter((TComponent?)previous);
        }
        change.Next = getter((TComponent?)next);
    }

    void Forget(Context<TEntity> context, TEntity entity)
    {
        if (changes.Remove(entity, out var change)) spare.Push(change);
        if (handled.Remove(entity, out change)) spare.Push(change);
    }
}

/// <summary>Works once a frame through the entities of which one component's value changed, with the value before and after.</summary>
public abstract class AComponentReplacedReactiveSystem<TEntity, TComponent, TValue> : IReactiveSystem
    where TEntity : Entity, new() where TComponent : class, IComponent
{
    readonly ComponentReplacedCollector<TEntity, TComponent, TValue> collector;
    readonly Action<TEntity, TValue, TValue> onReplaced;
    bool isActive;

    protected AComponentReplacedReactiveSystem(Context<TEntity> context)
    {
        int component = Array.IndexOf(context.Info.ComponentTypes, typeof(TComponent));
        if (component < 0) throw new InvalidOperationException($"[{GetType().Name}] Cannot find component index {typeof(TComponent).Name}");
        collector = new(context, component, present => present is null ? GetDefault() : GetValue(present));
        onReplaced = OnReplaced;
        Activate();
    }

    /// <summary>The value that stands for a missing component.</summary>
    protected virtual TValue GetDefault() => default!;

    protected abstract TValue GetValue(TComponent component);
    protected abstract void OnReplaced(TEntity entity, TValue last, TValue next);

    public void Activate()
    {
        if (!isActive) collector.Activate();
        isActive = true;
    }

    public void Deactivate()
    {
        if (isActive) collector.Deactivate();
        isActive = false;
    }

    public void Clear() => collector.ClearCollectedEntities();

    public void Execute()
    {
        if (collector.count > 0) collector.Handle(onReplaced);
    }
}

public abstract class AGameComponentReplacedReactiveSystem<TComponent, TValue>(GameContext context)
    : AComponentReplacedReactiveSystem<GameEntity, TComponent, TValue>(context) where TComponent : class, IComponent;
