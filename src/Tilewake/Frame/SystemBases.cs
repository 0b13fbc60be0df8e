/*
 * Holds base classes for systems with a common rhythm: starting a frame late, working off
 * collected requests, and ending entities in two steps. In the last, an ADestroyAfterSystem only
 * sets isDestroyed, and a DestroyedCleaner whose matcher picks that mark destroys the entity
 * during cleanup. Other systems can thus still see a marked entity until then.
 */
using R3;

namespace Tilewake.Frame;

/// <summary>Works from the frame after its initialisation on.</summary>
public abstract class AActiveAfterFrameExecuteSystem(FrameProviders frames) : IInitializeSystem, IExecuteSystem, IDisposeSystem
{
    IDisposable waiting = Disposable.Empty;
    bool isActive;

    public void Initialize()
    {
        // Drops a subscription still pending from an earlier call, so that two never wait at once.
        waiting.Dispose();
        waiting = Observable.NextFrame(frames.Update).Subscribe(_ => isActive = true);
    }

    /// <summary>
    /// The loop calls this one through the interface; the protected Execute of the subclass is
    /// reached only once the system is active.
    /// </summary>
    void IExecuteSystem.Execute()
    {
        if (isActive) Execute();
    }

    public void Dispose()
    {
        waiting.Dispose();
        // After a new Initialize the system has to wait for the next frame again.
        isActive = false;
    }

    protected abstract void Execute();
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

/// <summary>Marks the entities whose time has come.</summary>
public abstract class ADestroyAfterSystem<TEntity>(Context<TEntity> context, ITimeProvider timeProvider, Matcher<TEntity> matcher) : IExecuteSystem
    where TEntity : Entity, IDestroyAfterTimeEntity, IDestroyedEntity, new()
{
    readonly Group<TEntity> group = context.GetGroup(matcher);

    public void Execute()
    {
        float time = timeProvider.Time;
        // The end time itself counts: with a value of 5, the entity is marked at time 5. Those
        // already marked are not set again.
        foreach (var entity in group)
            if (!entity.isDestroyed && time >= entity.destroyAfterTime.Value) entity.isDestroyed = true;
    }
}

public sealed class GameDestroyAfterSystem(GameContext game, ITimeProvider time) : ADestroyAfterSystem<GameEntity>(game, time, GameMatcher.DestroyAfterTime);

public sealed class DailyEnergyDestroyAfterSystem(DailyEnergyContext dailyEnergy, ITimeProvider time)
    : ADestroyAfterSystem<DailyEnergyEntity>(dailyEnergy, time, DailyEnergyMatcher.DestroyAfterTime);

/// <summary>Removes the marked entities of a context at the end of the frame.</summary>
public sealed class DestroyedCleaner<TEntity>(Context<TEntity> context, Matcher<TEntity> matcher) : ICleanupSystem where TEntity : Entity, new()
{
    readonly Group<TEntity> group = context.GetGroup(matcher);

    public void Cleanup()
    {
        foreach (var entity in group) context.DestroyEntity(entity);
    }
}
