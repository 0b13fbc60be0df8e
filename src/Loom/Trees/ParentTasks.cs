namespace Loom.Trees;

/// <summary>A task with children. As long as it runs, it keeps a number in the entity's taskState, at the place of its depth.</summary>
public abstract class AParentTask<TAgent>(string name) : IParentTask<TAgent>
{
    public string Name => name;
    public List<ITask<TAgent>> ChildTask { get; } = [];

    public ETaskStatus Update(List<int> taskState, int depth, TAgent agent)
    {
        if (taskState.Count <= depth) taskState.Add(0);
        var status = Run(taskState, depth, agent);
        // Removes the task's own number, and those that interrupted children have left behind it
        if (status != ETaskStatus.Continue) taskState.RemoveRange(depth, taskState.Count - depth);
        return status;
    }

    protected abstract ETaskStatus Run(List<int> taskState, int depth, TAgent agent);
}

/// <summary>Runs its children one after the other as long as each ends with the status <paramref name="goesOnWith"/>.</summary>
/// <param name="remembers">
/// True goes on at the running child. False begins at the first child in each step, so that an earlier one can interrupt a later one.
/// </param>
public abstract class AOrderedTask<TAgent>(string name, ETaskStatus goesOnWith, bool remembers) : AParentTask<TAgent>(name)
{
    protected override ETaskStatus Run(List<int> taskState, int depth, TAgent agent)
    {
        for (int i = remembers ? taskState[depth] : 0; i < ChildTask.Count; i++)
        {
            if (remembers) taskState[depth] = i;
            var status = ChildTask[i].Update(taskState, depth + 1, agent);
            if (status != goesOnWith) return status;
        }
        return goesOnWith;
    }
}

public sealed class Sequence<TAgent>() : AOrderedTask<TAgent>("sequence", ETaskStatus.Success, remembers: true);

public sealed class Selector<TAgent>() : AOrderedTask<TAgent>("selector", ETaskStatus.Failure, remembers: true);

public sealed class SequenceRepeater<TAgent>() : AOrderedTask<TAgent>("sequence repeater", ETaskStatus.Success, remembers: false);

public sealed class SelectorRepeater<TAgent>() : AOrderedTask<TAgent>("selector repeater", ETaskStatus.Failure, remembers: false);

/// <summary>
/// Runs all children in each step until every one has succeeded or one has failed. There may be 32 of them, since an int notes which have
/// succeeded. Only one may have children itself, since all keep their numbers at the same place of taskState.
/// </summary>
public sealed class Parallel<TAgent>() : AParentTask<TAgent>("parallel")
{
    protected override ETaskStatus Run(List<int> taskState, int depth, TAgent agent)
    {
        int done = taskState[depth];
        bool isRunning = false;
        for (int i = 0; i < ChildTask.Count; i++)
        {
            if ((done & 1 << i) != 0) continue;
            var status = ChildTask[i].Update(taskState, depth + 1, agent);
            if (status == ETaskStatus.Failure) return status;
            if (status == ETaskStatus.Success) done |= 1 << i;
            else isRunning = true;
        }
        taskState[depth] = done;
        return isRunning ? ETaskStatus.Continue : ETaskStatus.Success;
    }
}

/// <summary>Runs one child, and turns the status with which it ends into another.</summary>
public abstract class ADecorator<TAgent>(string name, ETaskStatus onSuccess, ETaskStatus onFailure) : AParentTask<TAgent>(name)
{
    protected override ETaskStatus Run(List<int> taskState, int depth, TAgent agent) =>
        ChildTask[0].Update(taskState, depth + 1, agent) switch
        {
            ETaskStatus.Success => onSuccess,
            ETaskStatus.Failure => onFailure,
            _ => ETaskStatus.Continue,
        };
}

public sealed class Inverter<TAgent>() : ADecorator<TAgent>("inverter", ETaskStatus.Failure, ETaskStatus.Success);

public sealed class ReturnSuccess<TAgent>() : ADecorator<TAgent>("return success", ETaskStatus.Success, ETaskStatus.Success);

public sealed class ReturnFailure<TAgent>() : ADecorator<TAgent>("return failure", ETaskStatus.Failure, ETaskStatus.Failure);

public sealed class RepeatUntilSuccess<TAgent>() : ADecorator<TAgent>("repeat until success", ETaskStatus.Success, ETaskStatus.Continue);

public sealed class RepeatUntilFailure<TAgent>() : ADecorator<TAgent>("repeat until failure", ETaskStatus.Continue, ETaskStatus.Failure);

public sealed class RepeatForever<TAgent>() : ADecorator<TAgent>("repeat forever", ETaskStatus.Continue, ETaskStatus.Continue);
