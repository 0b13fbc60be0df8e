namespace Tilewake.Frame;

/// <summary>Not in use: see CustomCollector.</summary>
[Flags]
public enum EInvokeCondition { Added = 1, Replace = 2, Removed = 4 }

/// <summary>Not in use: see CustomCollector.</summary>
/// <param name="Component">Its index in the context.</param>
public readonly record struct ComponentTrigger(int Component, EInvokeCondition Condition);

/// <summary>
/// Collects the entities on which one component was added, replaced or removed, as its trigger says. If the component then changes in a way
/// that the trigger does not include, the entity is dropped again. Not in use: systems that react to changes derive from ReactiveSystem.
/// </summary>
public sealed class CustomCollector<TEntity> : ICollector<TEntity> where TEntity : Entity, new()
{
    readonly Context<TEntity> context;
    readonly ComponentTrigger trigger;
    readonly HashSet<TEntity> collected = [];
    bool isActive;

    public CustomCollector(Context<TEntity> context, ComponentTrigger trigger)
    {
        this.context = context;
        this.trigger = trigger;
        Activate();
    }

    public int count => collected.Count;
    public IReadOnlySet<TEntity> collectedEntities => collected;

    public bool IsSameCondition(ComponentTrigger other) => trigger == other;

    public void Activate()
    {
        if (isActive) return;
        isActive = true;
        context.Watch(trigger.Component, OnChanged);
        context.OnEntityDestroyed += OnDestroyed;
    }

    public void Deactivate()
    {
        if (!isActive) return;
        isActive = false;
        context.Unwatch(trigger.Component, OnChanged);
        context.OnEntityDestroyed -= OnDestroyed;
        ClearCollectedEntities();
    }

    public void ClearCollectedEntities()
    {
        foreach (var entity in collected) entity.Release();
        collected.Clear();
    }

    void OnChanged(TEntity entity, IComponent? previous, IComponent? component)
    {
        var condition = previous is null ? EInvokeCondition.Added : component is null ? EInvokeCondition.Removed : EInvokeCondition.Replace;
        if (!trigger.Condition.HasFlag(condition)) Forget(entity);
        else if (collected.Add(entity)) entity.Retain();
    }

    void OnDestroyed(Context<TEntity> context, TEntity entity) => Forget(entity);

    void Forget(TEntity entity)
    {
        if (collected.Remove(entity)) entity.Release();
    }
}
