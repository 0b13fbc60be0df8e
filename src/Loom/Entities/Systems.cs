namespace Loom.Entities;

public interface ISystem;

public interface IInitializeSystem : ISystem
{
    void Initialize();
}

public interface IExecuteSystem : ISystem
{
    void Execute();
}

/// <summary>Runs after all execute and late systems of the frame.</summary>
public interface ICleanupSystem : ISystem
{
    void Cleanup();
}

/// <summary>Releases what the system holds when its world ends.</summary>
public interface ITearDownSystem : ISystem
{
    void TearDown();
}

/// <summary>Gathers changes while it is active and works through them when it is executed.</summary>
public interface IReactiveSystem : IExecuteSystem
{
    void Activate();
    void Deactivate();
    void Clear();
}

/// <summary>A group of systems that takes part in each phase as one and runs its members in the order in which they were added.</summary>
public class Feature : IInitializeSystem, IReactiveSystem, ICleanupSystem, ITearDownSystem
{
    readonly List<ISystem> systems = [];

    public IReadOnlyList<ISystem> Systems => systems;

    public Feature Add(ISystem system)
    {
        systems.Add(system);
        return this;
    }

    public void Initialize()
    {
        foreach (var system in systems) (system as IInitializeSystem)?.Initialize();
    }

    public void Execute()
    {
        foreach (var system in systems) (system as IExecuteSystem)?.Execute();
    }

    public void Cleanup()
    {
        foreach (var system in systems) (system as ICleanupSystem)?.Cleanup();
    }

    public void TearDown()
    {
        foreach (var system in systems) (system as ITearDownSystem)?.TearDown();
    }

    public void Activate()
    {
        foreach (var system in systems) (system as IReactiveSystem)?.Activate();
    }

    public void Deactivate()
    {
        foreach (var system in systems) (system as IReactiveSystem)?.Deactivate();
    }

    public void Clear()
    {
        foreach (var system in systems) (system as IReactiveSystem)?.Clear();
    }
}
