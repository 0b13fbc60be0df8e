namespace Tilewake.Frame;

/// <summary>Runs after all execute systems, before the cleanup.</summary>
public interface ILateSystem : ISystem
{
    void Late();
}

/// <summary>No system uses this phase.</summary>
public interface IFixedSystem : ISystem
{
    void Fixed();
}

/// <summary>No system uses this phase.</summary>
public interface ILateFixedSystem : ISystem
{
    void LateFixed();
}

public interface IGuiSystem : ISystem
{
    void Gui();
}

public interface IGizmoSystem : ISystem
{
    void Gizmo();
}

public interface IEndOfFrameSystem : ISystem
{
    void EndOfFrame();
}

/// <summary>Releases what belongs to the present world, when the world is reset and when the game ends.</summary>
public interface IDisposeSystem : ISystem
{
    void Dispose();
}

/// <summary>Is started before the initialize systems of every world.</summary>
public interface IStartable
{
    void Start();
}

/// <summary>Keeps data of a world outside the entities, and clears it when the world is reset.</summary>
public interface IResetable
{
    void Reset();
}

/// <summary>How the rest of the game reaches the main loop.</summary>
public interface IBootstrap : IDisposable
{
    /// <summary>
    /// Whether the present world has started. Until then only parts of it exist, so whatever draws it or plays its sounds must wait.
    /// </summary>
    bool HasStarted { get; }

    void Pause(bool isPaused);
    void Reset();
}
