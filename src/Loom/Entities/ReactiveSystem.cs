using System.Runtime.ExceptionServices;
using Serilog;

namespace Loom.Entities;

/// <summary>
/// Reacts once a frame to all entities at once that have changed since its last pass and pass its filter. A system that does something for
/// each of them is a <see cref="ReactiveSystem{TEntity}"/>.
/// </summary>
/// <param name="trigger">What it reacts to: an entity that begins to match, or a component of it that is replaced.</param>
public abstract class ReactiveListSystem<TEntity>(
    Context<TEntity> context, Matcher<TEntity> trigger, GroupEvent groupEvent = GroupEvent.Added)
    : IReactiveSystem where TEntity : Entity, new()
{
    readonly Collector<TEntity> collector = context.CreateCollector(trigger, groupEvent);
    readonly List<TEntity> buffer = [];
    ExceptionDispatchInfo? fault;

    /// <summary>
    /// Asked when the system has its turn, not at the change. By then the component or the whole entity may be gone, so ask for it first.
    /// </summary>
    protected abstract bool Filter(TEntity entity);
    protected abstract void Execute(List<TEntity> entities);

    /// <summary>Keeps the first error of a pass until its end: then it is thrown.</summary>
    protected void Keep(Exception error) => fault ??= ExceptionDispatchInfo.Capture(error);

    /// <summary>Whether the system reacts when this component is replaced.</summary>
    public bool ReactsTo(int component) => collector.ReactsTo(component);

    public void Activate() => collector.Activate();
    public void Deactivate() => collector.Deactivate();
    public void Clear() => collector.ClearCollectedEntities();

    public void Execute()
    {
        if (collector.count == 0) return;
        fault = null;
        foreach (var entity in collector.Collected)
        {
            if (!Passes(entity)) continue;
            entity.Retain();
            buffer.Add(entity);
        }
        collector.ClearCollectedEntities();
        try
        {
            if (buffer.Count > 0) Execute(buffer);
        }
        catch (Exception e) { Keep(e); }
        foreach (var entity in buffer) entity.Release();
        buffer.Empty();
        fault?.Throw();
    }

    bool Passes(TEntity entity)
    {
        try { return Filter(entity); }
        catch (Exception e)
        {
            Keep(e);
            return false;
        }
    }

    public override string ToString() => $"ReactiveSystem({GetType().Name})";
}

/// <summary>
/// Reacts once a frame to each entity that has changed since its last pass and passes its filter. If it fails for one entity, the others
/// still have their turn, which would not come again in the next frame.
/// </summary>
/// <inheritdoc cref="ReactiveListSystem{TEntity}"/>
public abstract class ReactiveSystem<TEntity>(
    Context<TEntity> context, Matcher<TEntity> trigger, GroupEvent groupEvent = GroupEvent.Added)
    : ReactiveListSystem<TEntity>(context, trigger, groupEvent) where TEntity : Entity, new()
{
    protected abstract void Execute(TEntity entity);

    protected sealed override void Execute(List<TEntity> entities)
    {
        foreach (var entity in entities)
        {
            try { Execute(entity); }
            catch (Exception e) { Keep(e); }
        }
    }
}

/// <summary>
/// Calls the listeners of one component's change event; the generator writes one for each event. A listener must not change the entity's
/// list of listeners for this event: the system is just going through it, and would skip the next listener.
/// </summary>
public abstract class EventSystem<TEntity>(Context<TEntity> context, Matcher<TEntity> trigger, GroupEvent groupEvent)
    : ReactiveSystem<TEntity>(context, trigger, groupEvent) where TEntity : Entity, new()
{
    protected abstract void Notify(TEntity entity);

    protected sealed override void Execute(TEntity entity)
    {
        // An earlier listener may have removed the component
        if (!Filter(entity)) return;
        try { Notify(entity); }
        catch (Exception e) { Log.Error(e, "[{System}] A listener of {Entity} failed", GetType().Name, entity); }
    }
}
