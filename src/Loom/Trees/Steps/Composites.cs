namespace Loom.Trees.Steps;

public abstract class AComposite(StepNode[] children) : StepNode
{
    protected StepNode[] Children => children;

    public override void End()
    {
        foreach (var child in children) child.End();
    }
}

/// <summary>Runs its children one after the other as long as each ends with the status <paramref name="goesOnWith"/>.</summary>
/// <param name="repeats">
/// True also runs the children before the running one again in each update, so that an earlier one can interrupt a later one.
/// </param>
public abstract class AOrderedSteps(ETaskStatus goesOnWith, bool repeats, StepNode[] children) : AComposite(children)
{
    int running;

    public override ETaskStatus Update()
    {
        for (int i = repeats ? 0 : running; i < Children.Length; i++)
        {
            var status = Children[i].Update();
            if (status == goesOnWith) continue;
            if (status != ETaskStatus.Continue)
            {
                End();
                return status;
            }
            // An earlier child runs now, so the one that ran before it is stopped
            if (i < running) Children[running].End();
            running = i;
            return status;
        }
        End();
        return goesOnWith;
    }

    public override void End()
    {
        base.End();
        running = 0;
    }
}

public sealed class Sequence(params StepNode[] children) : AOrderedSteps(ETaskStatus.Success, repeats: false, children);

/// <summary>Not in use.</summary>
public sealed class SequenceRepeater(params StepNode[] children) : AOrderedSteps(ETaskStatus.Success, repeats: true, children);

/// <summary>Not in use.</summary>
public sealed class SelectorRepeater(params StepNode[] children) : AOrderedSteps(ETaskStatus.Failure, repeats: true, children);

/// <summary>Runs all children each time, and succeeds when all of them do so at once. Not in use.</summary>
public sealed class ParallelRepeater(params StepNode[] children) : AComposite(children)
{
    public override ETaskStatus Update()
    {
        int succeeded = 0, failed = 0;
        foreach (var child in Children)
        {
            var status = child.Update();
            if (status == ETaskStatus.Success) succeeded++;
            if (status == ETaskStatus.Failure) failed++;
        }
        if (succeeded < Children.Length && failed == 0) return ETaskStatus.Continue;
        End();
        return succeeded == Children.Length ? ETaskStatus.Success : ETaskStatus.Failure;
    }
}
