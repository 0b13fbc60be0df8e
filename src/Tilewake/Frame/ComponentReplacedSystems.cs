namespace Tilewake.Frame;

/// <summary>What a value was when it first changed since the last pass, and what it is now.</summary>
public sealed class ValueReplacedEvent<TValue>
{
    public TValue Last = default!;
    public TValue Next = default!;
}

/// <summary>
/// Works once a frame through the entities of which one component's value changed, with the value before and after. An entity that was
/// destroyed meanwhile is not reported.
/// </summary>
public abstract class AComponentReplacedReactiveSystem<TEntity, TComponent, TValue> : IReactiveSystem
    where TEntity : Entity, new() where TComponent : class, IComponent
{
    readonly Context<TEntity> context;
    readonly int component;
    readonly Stack<ValueReplacedEvent<TValue>> spare = new();
    Dictionary<TEntity, ValueReplacedEvent<TValue>> changes = [], handled = [];
    bool isActive;

    protected AComponentReplacedReactiveSystem(Context<TEntity> context)
    {
        this.context = context;
        component = Array.IndexOf(context.Info.ComponentTypes, typeof(TComponent));
        if (component < 0) throw new InvalidOperationException($"[{GetType().Name}] Cannot find component index {typeof(TComponent).Name}");
        Activate();
    }

    /// <summary>Stands for a missing component.</summary>
    protected virtual TValue GetDefault() => default!;

    protected abstract TValue GetValue(TComponent component);
    protected abstract void OnReplaced(TEntity entity, TValue last, TValue next);

    public void Activate()
    {
        if (isActive) return;
        isActive = true;
        context.Watch(component, Collect);
        context.OnEntityDestroyed += Forget;
    }

    public void Deactivate()
    {
        if (!isActive) return;
        isActive = false;
        context.Unwatch(component, Collect);
        context.OnEntityDestroyed -= Forget;
        Clear();
    }

    public void Clear()
    {
        foreach (var change in changes.Values) spare.Push(change);
        changes.Clear();
    }

    public void Execute()
    {
        if (changes.Count == 0) return;
        // Taken out before the calls: a fault must not bring the same changes again, and new ones wait for the next pass
        (changes, handled) = (handled, changes);
        try
        {
            foreach (var (entity, change) in handled) OnReplaced(entity, change.Last, change.Next);
        }
        finally
        {
            foreach (var change in handled.Values) spare.Push(change);
            handled.Clear();
        }
    }

    void Collect(TEntity entity, IComponent? previous, IComponent? next)
    {
        if (!changes.TryGetValue(entity, out var change))
        {
            changes.Add(entity, change = spare.TryPop(out var old) ? old : new());
            change.Last = Value(previous);
        }
        change.Next = Value(next);
    }

    void Forget(Context<TEntity> context, TEntity entity)
    {
        if (changes.Remove(entity, out var change)) spare.Push(change);
        if (handled.Remove(entity, out change)) spare.Push(change);
    }

    TValue Value(IComponent? component) => component is TComponent present ? GetValue(present) : GetDefault();
}

public abstract class AGameComponentReplacedReactiveSystem<TComponent, TValue>(GameContext context)
    : AComponentReplacedReactiveSystem<GameEntity, TComponent, TValue>(context) where TComponent : class, IComponent;
