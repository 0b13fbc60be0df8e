using Loom.Frames;
using R3;

namespace Tilewake.Frame;

/// <summary>Opens one frame after the call of Open.</summary>
sealed class NextFrameGate(FrameProviders frames)
{
    IDisposable waiting = Disposable.Empty;

    public bool IsOpen { get; private set; }

    public void Open()
    {
        waiting.Dispose();
        waiting = Observable.NextFrame(frames.Update).Subscribe(_ => IsOpen = true);
    }

    public void Close()
    {
        waiting.Dispose();
        IsOpen = false;
    }
}

/// <summary>Executes only from the frame after its initialisation on.</summary>
public abstract class AActiveAfterFrameExecuteSystem(FrameProviders frames) : IInitializeSystem, IExecuteSystem, IDisposeSystem
{
    readonly NextFrameGate gate = new(frames);

    public void Initialize() => gate.Open();
    public void Dispose() => gate.Close();

    void IExecuteSystem.Execute()
    {
        if (gate.IsOpen) Execute();
    }

    protected abstract void Execute();
}

/// <summary>Runs together with the fixed systems, not with the execute systems. Not in use.</summary>
public abstract class FixedReactiveSystem<TEntity>(Context<TEntity> context, Matcher<TEntity> trigger)
    : ReactiveSystem<TEntity>(context, trigger), IReactiveSystem, IFixedSystem where TEntity : Entity, new()
{
    void IExecuteSystem.Execute() { }

    public void Fixed() => Execute();
}

/// <summary>A service that collects requests and works through them once a frame.</summary>
public interface IRequestable
{
    void ExecuteRequests();
}

public interface IRequestable<in T> : IRequestable
{
    void AddRequest(T data);
}

public abstract class ARequestExecuteSystem<T>(T executor) : IExecuteSystem where T : IRequestable
{
    public void Execute() => executor.ExecuteRequests();
}

/// <summary>
/// Marks entities as destroyed when their time has come, but only some in each frame, so that a felled forest does not stop the game.
/// </summary>
public abstract class ADestroyAfterSystem<TEntity>(Context<TEntity> context, ITimeProvider timeProvider, Matcher<TEntity> matcher)
    : IExecuteSystem where TEntity : Entity, IDestroyAfterTimeEntity, IDestroyedEntity, new()
{
    const int PerFrame = 100;

    readonly Group<TEntity> group = context.GetGroup(matcher);

    public void Execute()
    {
        float time = timeProvider.Time;
        int left = PerFrame;
        foreach (var entity in group)
        {
            if (entity.isDestroyed || time < entity.destroyAfterTime.Value) continue;
            entity.isDestroyed = true;
            if (--left == 0) break;
        }
    }
}

public sealed class GameDestroyAfterSystem(GameContext game, ITimeProvider time)
    : ADestroyAfterSystem<GameEntity>(game, time, GameMatcher.DestroyAfterTime);

public sealed class DailyEnergyDestroyAfterSystem(DailyEnergyContext dailyEnergy, ITimeProvider time)
    : ADestroyAfterSystem<DailyEnergyEntity>(dailyEnergy, time, DailyEnergyMatcher.DestroyAfterTime);

/// <summary>Removes the entities that are marked as destroyed from their context, in the cleanup of the frame.</summary>
public sealed class DestroyedCleaner<TEntity>(Context<TEntity> context, Matcher<TEntity> matcher) : ICleanupSystem
    where TEntity : Entity, new()
{
    readonly Group<TEntity> group = context.GetGroup(matcher);

    public void Cleanup()
    {
        foreach (var entity in group) context.DestroyEntity(entity);
    }
}
