namespace Loom.Trees.Steps;

/// <summary>A part of a tree that is used by one owner only: unlike shared tasks it keeps its own state.</summary>
public abstract class StepNode
{
    /// <summary>Works for a frame. After a success or a failure the next update begins anew.</summary>
    public abstract ETaskStatus Update();

    /// <summary>Stops the step, however far it is.</summary>
    public abstract void End();
}

/// <summary>
/// A leaf of the tree. After each <see cref="OnStart"/> comes an <see cref="OnExit"/>, also when the step is stopped, which can undo what
/// the start did.
/// </summary>
public abstract class AStepAction : StepNode
{
    bool isRunning;

    protected virtual void OnStart() { }
    protected abstract ETaskStatus OnUpdate();
    protected virtual void OnExit() { }

    public sealed override ETaskStatus Update()
    {
        if (!isRunning)
        {
            isRunning = true;
            OnStart();
        }
        var status = OnUpdate();
        if (status != ETaskStatus.Continue) End();
        return status;
    }

    public sealed override void End()
    {
        if (!isRunning) return;
        isRunning = false;
        OnExit();
    }
}

/// <summary>A leaf that is made of functions.</summary>
public sealed class Do(Func<ETaskStatus> update, Action? start = null, Action? exit = null) : AStepAction
{
    /// <summary>A step that is done in one update.</summary>
    public Do(Action action) : this(static () => ETaskStatus.Success, action) { }

    protected override void OnStart() => start?.Invoke();
    protected override ETaskStatus OnUpdate() => update();
    protected override void OnExit() => exit?.Invoke();
}

/// <summary>Does something before a node begins, and puts it right again when the node ends in whatever way.</summary>
public sealed class Around(Action before, StepNode child, Action after) : AStepAction
{
    protected override void OnStart() => before();
    protected override ETaskStatus OnUpdate() => child.Update();

    protected override void OnExit()
    {
        child.End();
        after();
    }
}

public sealed class StepTree(StepNode root) : IBehaviourTree, IDisposable
{
    public ETaskStatus Tick() => root.Update();
    public void Dispose() => root.End();
}
