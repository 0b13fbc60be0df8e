using Loom.Frames;

namespace Tilewake.Frame;

/// <summary>What a collector gathered, kept alive until it is disposed. Not in use: see ASingleCollectorSystem.</summary>
public interface ICollectedEntities<TEntity> : IDisposable
{
    List<TEntity> Entities { get; }
}

/// <summary>Not in use: see ASingleCollectorSystem.</summary>
public interface ISingleCollector<TEntity>
{
    int Count { get; }

    /// <summary>Must be disposed before it is taken again.</summary>
    ICollectedEntities<TEntity> Collected { get; }
}

/// <summary>
/// Gathers changed entities for several systems until the frame ends. A system never gets those that change after its turn.
/// Not in use: systems that react to changes derive from ReactiveSystem.
/// </summary>
public abstract class ASingleCollectorSystem<TEntity> : IReactiveSystem, ICleanupSystem, IDisposeSystem, ISingleCollector<TEntity>
    where TEntity : Entity, new()
{
    sealed class CollectedEntities : ICollectedEntities<TEntity>
    {
        public bool IsTaken { get; private set; }
        public List<TEntity> Entities { get; } = [];

        public CollectedEntities Take(IEnumerable<TEntity> entities)
        {
            IsTaken = true;
            Entities.AddRange(entities);
            foreach (var entity in Entities) entity.Retain();
            return this;
        }

        public void Dispose()
        {
            foreach (var entity in Entities) entity.Release();
            Entities.Clear();
            IsTaken = false;
        }
    }

    readonly CustomCollector<TEntity> collector;
    readonly CollectedEntities handle = new();

    protected ASingleCollectorSystem(Context<TEntity> context) => collector = new(context, GetTrigger());

    /// <summary>Called by the constructor.</summary>
    protected abstract ComponentTrigger GetTrigger();

    public int Count => collector.count;

    public ICollectedEntities<TEntity> Collected => handle.IsTaken
        ? throw new InvalidOperationException($"[{GetType().Name}] The collected entities are still in use")
        : handle.Take(collector.collectedEntities);

    public void Activate() => collector.Activate();
    public void Deactivate() => collector.Deactivate();
    public void Clear() => collector.ClearCollectedEntities();
    public void Execute() { }
    public void Cleanup() => Clear();
    public void Dispose() => Clear();
}

/// <summary>Works once a frame through what a shared collector gathered. Not in use: see ASingleCollectorSystem.</summary>
public abstract class ASingleCollectorExecuteSystem<TEntity>(ISingleCollector<TEntity> collector) : IExecuteSystem
{
    public virtual void Execute()
    {
        if (collector.Count == 0) return;
        using var collected = collector.Collected;
        Execute(collected.Entities);
    }

    protected abstract void Execute(List<TEntity> entities);
}

/// <summary>Not in use: see ASingleCollectorSystem.</summary>
public abstract class AActiveAfterFrameSingleCollectorExecuteSystem<TEntity>(ISingleCollector<TEntity> collector, FrameProviders frames)
    : ASingleCollectorExecuteSystem<TEntity>(collector), IInitializeSystem, IDisposeSystem
{
    readonly NextFrameGate gate = new(frames);

    public void Initialize() => gate.Open();
    public void Dispose() => gate.Close();

    public override void Execute()
    {
        if (gate.IsOpen) base.Execute();
    }
}
