using Loom.Frames;
using R3;

namespace Tilewake.Frame;

/// <summary>Called once a frame, after the fixed systems.</summary>
public interface ILateFixed
{
    void LateFixed();
}

/// <summary>Called when everything else in the frame is done.</summary>
public interface IEndOfFrame
{
    void EndOfFrame();
}

/// <summary>Draws over the world what only developers see.</summary>
public interface IGizmoRenderable
{
    void GizmoRender();
}

/// <summary>Sets the priority of all items of this type; without it their priority is 0. Only tests have one.</summary>
public sealed record UpdatePriority(Type Type, int Priority);

/// <summary>
/// Calls all items of one phase: lower priorities first, equal ones in the order of binding. If one throws, the rest of the phase is
/// skipped this time.
/// </summary>
public abstract class AUpdateManager<T>(IEnumerable<T> items, IEnumerable<UpdatePriority> priorities) where T : notnull
{
    // Two different priorities for one item are an error, on which SingleOrDefault throws
    readonly T[] updatables = [.. items.OrderBy(item =>
        priorities.Where(known => known.Type.IsInstanceOfType(item)).Select(known => known.Priority).Distinct().SingleOrDefault())];

    protected void Call(string operation, Action<T> call)
    {
        foreach (var updatable in updatables)
        {
            try { call(updatable); }
            catch (Exception e)
            {
                throw new InvalidOperationException($"Error occurred while calling {updatable.GetType().Name}.{operation}", e);
            }
        }
    }
}

public sealed class LateFixedManager(IEnumerable<ILateFixed> items, IEnumerable<UpdatePriority> priorities)
    : AUpdateManager<ILateFixed>(items, priorities)
{
    public void OnLateFixed() => Call(nameof(ILateFixed.LateFixed), static item => item.LateFixed());
}

public sealed class EndOfFrameManager(IEnumerable<IEndOfFrame> items, IEnumerable<UpdatePriority> priorities)
    : AUpdateManager<IEndOfFrame>(items, priorities)
{
    public void OnEndOfFrame() => Call(nameof(IEndOfFrame.EndOfFrame), static item => item.EndOfFrame());
}

public sealed class GizmoRenderableManager(IEnumerable<IGizmoRenderable> items, IEnumerable<UpdatePriority> priorities)
    : AUpdateManager<IGizmoRenderable>(items, priorities)
{
    public void OnGizmoRender() => Call(nameof(IGizmoRenderable.GizmoRender), static item => item.GizmoRender());
}

/// <summary>
/// Adds something to the frame loop when the program starts, after all other services, and removes it when its scope ends.
/// </summary>
[ExecutionOrder(10000)]
public abstract class AFrameDriver(Func<IDisposable> begin) : IInitializable, IDisposable
{
    IDisposable hook = Disposable.Empty;

    public void Initialize() => hook = begin();
    public void Dispose() => hook.Dispose();
}

public sealed class LateFixedUpdate(FrameLoop loop, LateFixedManager manager)
    : AFrameDriver(() => loop.Add(FramePhase.Tick, manager.OnLateFixed, -10));

public sealed class EndOfFrameUpdate(FrameLoop loop, EndOfFrameManager manager)
    : AFrameDriver(() => loop.Add(FramePhase.EndOfFrame, manager.OnEndOfFrame, 10));

/// <summary>Draws below the interface. Only a debug build has it.</summary>
public sealed class GizmoRenderer(FrameLoop loop, GizmoRenderableManager manager)
    : AFrameDriver(() => loop.AddDrawing((_, _) => manager.OnGizmoRender(), 50));
