using Loom.Frames;
using R3;
using Serilog;

namespace Tilewake.Frame;

/// <summary>Runs every system of the game, phase by phase and in one order, and starts the world anew when it is reset.</summary>
public sealed class Bootstrap : IBootstrap, IInitializable, ILateFixed, IEndOfFrame, IGizmoRenderable
{
    const int Stop = int.MaxValue;

    readonly IContext[] contexts;
    readonly IStartable[] startables;
    readonly IResetable[] resetables;
    readonly FrameProviders frames;

    readonly IInitializeSystem[] initialize;
    readonly IExecuteSystem[] execute;
    readonly ILateSystem[] late;
    readonly ICleanupSystem[] cleanup;
    readonly IFixedSystem[] fixeds;
    readonly ILateFixedSystem[] lateFixed;
    readonly IGuiSystem[] gui;
    readonly IGizmoSystem[] gizmo;
    readonly IEndOfFrameSystem[] endOfFrames;
    readonly IDisposeSystem[] disposables;

    readonly HashSet<(ISystem, Type)> told = [];        // systems that failed in this world, and how
    IDisposable skipFrame = Disposable.Empty;
    bool isPaused, isSkipping, hasFailed, hasTicked;
    int counter;

    public Bootstrap(IEnumerable<IContext> contexts, IEnumerable<ISystem> systems,
        IEnumerable<IStartable> startables, IEnumerable<IResetable> resetables, FrameProviders frames)
    {
        this.contexts = [.. contexts];
        this.startables = [.. startables];
        this.resetables = [.. resetables];
        this.frames = frames;
        var all = systems.ToArray();
        initialize = [.. all.OfType<IInitializeSystem>()];
        execute = [.. all.OfType<IExecuteSystem>()];
        late = [.. all.OfType<ILateSystem>()];
        cleanup = [.. all.OfType<ICleanupSystem>()];
        fixeds = [.. all.OfType<IFixedSystem>()];
        lateFixed = [.. all.OfType<ILateFixedSystem>()];
        gui = [.. all.OfType<IGuiSystem>()];
        gizmo = [.. all.OfType<IGizmoSystem>()];
        endOfFrames = [.. all.OfType<IEndOfFrameSystem>()];
        disposables = [.. all.OfType<IDisposeSystem>()];
    }

    /// <summary>No frame of the present world has run yet, so its time is still 0.</summary>
    public bool IsNew => !hasTicked;

    public bool HasStarted { get; private set; }

    /// <summary>Raised with the exception when a world could not start. Nothing runs until the next reset.</summary>
    public event Action<Exception>? Failed;

    /// <summary>Raised when a world has started.</summary>
    public event Action? Started;

    public void Initialize()
    {
        if (HasStarted) throw new InvalidOperationException("[MainBootstrap] Bootstrap already is initialized");
        told.Clear();
        try
        {
            foreach (var startable in startables) startable.Start();
            for (counter = 0; counter < initialize.Length; counter++)
            {
                initialize[counter].Initialize();
                if (counter == Stop) break;
            }
            // If a system has reset the world meanwhile, this method runs again
            HasStarted = !isSkipping;
            hasFailed = false;
        }
        catch (Exception e)
        {
            hasFailed = true;
            Log.Error(e, "[MainBootstrap] The world could not start");
            if (Failed is null) throw;
            Failed(e);
        }
        if (HasStarted) Started?.Invoke();
    }

    public void Tick()
    {
        hasTicked |= !(isPaused || isSkipping || hasFailed);
        Pass(execute, static system => system.Execute());
    }

    public void LateTick()
    {
        Pass(late, static system => system.Late());
        Pass(cleanup, static system => system.Cleanup());
    }

    public void FixedTick() => Pass(fixeds, static system => system.Fixed());
    public void LateFixed() => Pass(lateFixed, static system => system.LateFixed());
    public void GuiRender() => Pass(gui, static system => system.Gui());
    public void GizmoRender() => Pass(gizmo, static system => system.Gizmo());
    public void EndOfFrame() => Pass(endOfFrames, static system => system.EndOfFrame());

    // A system may pause or reset the world: then the systems after it are skipped in this pass. If one throws, the others still run
    void Pass<T>(T[] systems, Action<T> call) where T : ISystem
    {
        if (isPaused || isSkipping || hasFailed) return;
        for (counter = 0; counter < systems.Length; counter++)
        {
            var system = systems[counter];
            try { call(system); }
            catch (Exception e)
            {
                // A system may throw in every frame, so each type of exception is logged only once for each world
                if (told.Add((system, e.GetType()))) Log.Error(e, "[MainBootstrap] {System} failed", system.GetType().Name);
            }
            if (counter == Stop) return;
        }
    }

    public void Pause(bool isPaused)
    {
        counter = Stop;
        this.isPaused = isPaused;
    }

    public void Reset()
    {
        var faults = LetGo();
        foreach (var resetable in resetables) Attempt(resetable.Reset, faults);
        foreach (var context in contexts)
        {
            Attempt(context.DestroyAllEntities, faults);
            context.ResetCreationIndex();
        }
        UidGenerator.Clear();
        foreach (var system in execute) (system as IReactiveSystem)?.Activate();

        isSkipping = true;
        HasStarted = hasFailed = hasTicked = false;
        counter = Stop;
        skipFrame.Dispose();
        // The new world starts at the end of the next frame, not of this one: the caller of Reset fills it first
        skipFrame = Observable.NextFrame(frames.EndOfFrame).Subscribe(_ =>
        {
            isSkipping = false;
            Initialize();
        });
        if (faults.Count > 0) throw new AggregateException("[MainBootstrap] The world was reset, but with errors", faults);
    }

    List<Exception> LetGo()
    {
        var faults = new List<Exception>();
        foreach (var system in execute) (system as IReactiveSystem)?.Deactivate();
        foreach (var system in disposables) Attempt(system.Dispose, faults);
        return faults;
    }

    static void Attempt(Action step, List<Exception> faults)
    {
        try { step(); }
        catch (Exception e) { faults.Add(e); }
    }

    public void Dispose()
    {
        skipFrame.Dispose();
        foreach (var fault in LetGo()) Log.Error(fault, "[MainBootstrap] A system failed in Dispose");
        foreach (var context in contexts) context.Reset();
    }
}
