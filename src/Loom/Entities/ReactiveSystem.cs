using Serilog;

namespace Loom.Entities;

/// <summary>Works once a frame through the entities that changed since its last pass, as far as they pass its filter.</summary>
public abstract class ReactiveSystem<TEntity> : IReactiveSystem where TEntity : Entity, new()
{
    readonly Collector<TEntity> collector;
    readonly List<TEntity> buffer = [];

    protected ReactiveSystem(Context<TEntity> context) => collector = GetTrigger(context);

    /// <summary>Called once, by the constructor.</summary>
    protected abstract Collector<TEntity> GetTrigger(Context<TEntity> context);

    protected abstract bool Filter(TEntity entity);
    protected abstract void Execute(List<TEntity> entities);

    /// <summary>Whether its turn comes when this component is replaced.</summary>
    public bool ReactsTo(int component) => collector.ReactsTo(component);

    public void Activate() => collector.Activate();
    public void Deactivate() => collector.Deactivate();
    public void Clear() => collector.ClearCollectedEntities();

    public void Execute()
    {
        if (collector.count == 0) return;
        try
        {
            Gather();
            if (buffer.Count > 0) Execute(buffer);
        }
        finally
        {
            foreach (var entity in buffer) entity.Release();
            buffer.Empty();
        }
    }

    void Gather()
    {
        try
        {
            foreach (var entity in collector.Collected)
            {
                if (!Filter(entity)) continue;
                entity.Retain();
                buffer.Add(entity);
            }
        }
        finally { collector.ClearCollectedEntities(); }
    }

    public override string ToString() => $"ReactiveSystem({GetType().Name})";
}

/// <summary>
/// Calls the listeners of one component's change event; the generator writes one for each event. A listener must not change the entity's
/// list of listeners for this event: it is being walked, and the next listener would be skipped.
/// </summary>
public abstract class EventSystem<TEntity>(Context<TEntity> context) : ReactiveSystem<TEntity>(context) where TEntity : Entity, new()
{
    protected abstract void Notify(TEntity entity);

    protected sealed override void Execute(List<TEntity> entities)
    {
        foreach (var entity in entities)
        {
            // An earlier listener may have removed the component
            if (!Filter(entity)) continue;
            try { Notify(entity); }
            catch (Exception e) { Log.Error(e, "[{System}] A listener of {Entity} failed", GetType().Name, entity); }
        }
    }
}
