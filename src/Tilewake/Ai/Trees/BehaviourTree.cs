namespace Tilewake.Ai;

/// <summary>A step of a tree. Trees are shared by all who run them; where an entity stands in one is in the list that it brings along, a number for each level.</summary>
public interface ITask
{
    string Name { get; }
    ETaskStatus Update(List<int> taskState, int depth, GameEntity entity);
}

public interface IParentTask : ITask
{
    List<ITask> ChildTask { get; }
}

public interface IBehaviourTree
{
    ITask Root { get; }
    ETaskStatus Update(List<int> taskState, GameEntity entity);
}

public sealed class BehaviourTree(ITask root) : IBehaviourTree
{
    public ITask Root => root;

    public ETaskStatus Update(List<int> taskState, GameEntity entity)
    {
        var status = root.Update(taskState, 0, entity);
        if (status != ETaskStatus.Continue) taskState.Clear();
        return status;
    }
}

/// <summary>Does something in one step.</summary>
public sealed class ActionTask(string name, Func<GameEntity, ETaskStatus> update) : ITask
{
    public string Name => name;
    public ETaskStatus Update(List<int> taskState, int depth, GameEntity entity) => update(entity);
}

public sealed class ConditionTask(string name, Func<GameEntity, bool> condition) : ITask
{
    public string Name => name;
    public ETaskStatus Update(List<int> taskState, int depth, GameEntity entity) => condition(entity) ? ETaskStatus.Success : ETaskStatus.Failure;
}

public abstract class AParentTask(string name) : IParentTask
{
    public string Name => name;
    public List<ITask> ChildTask { get; } = [];

    public ETaskStatus Update(List<int> taskState, int depth, GameEntity entity)
    {
        if (taskState.Count <= depth) taskState.Add(0);
        var status = Run(taskState, depth, entity);
        if (status != ETaskStatus.Continue) taskState.RemoveAt(taskState.Count - 1);
        return status;
    }

    protected abstract ETaskStatus Run(List<int> taskState, int depth, GameEntity entity);
}

/// <summary>Runs its children one after the other until one ends as it must not; what it went through already it leaves alone.</summary>
public abstract class AOrderedTask(string name, ETaskStatus goesOnWith, bool remembers) : AParentTask(name)
{
    protected override ETaskStatus Run(List<int> taskState, int depth, GameEntity entity)
    {
        for (int i = remembers ? taskState[depth] : 0; i < ChildTask.Count; i++)
        {
            taskState[depth] = i;
            var status = ChildTask[i].Update(taskState, depth + 1, entity);
            if (status != goesOnWith) return status;
        }
        return goesOnWith;
    }
}

public sealed class Sequence() : AOrderedTask("sequence", ETaskStatus.Success, remembers: true);

public sealed class Selector() : AOrderedTask("selector", ETaskStatus.Failure, remembers: true);

/// <summary>Begins anew with every step, so that its first children guard the last one.</summary>
public sealed class SequenceRepeater() : AOrderedTask("sequence repeater", ETaskStatus.Success, remembers: false);

public sealed class SelectorRepeater() : AOrderedTask("selector repeater", ETaskStatus.Failure, remembers: false);

/// <summary>Runs all children in each step, until every one has succeeded or one has failed. There may be 32 of them.</summary>
public sealed class Parallel() : AParentTask("parallel")
{
    protected override ETaskStatus Run(List<int> taskState, int depth, GameEntity entity)
    {
        int done = taskState[depth], all = (int)((1L << ChildTask.Count) - 1);
        for (int i = 0; i < ChildTask.Count; i++)
        {
            if ((done & 1 << i) != 0) continue;
            var status = ChildTask[i].Update(taskState, depth + 1, entity);
            if (status == ETaskStatus.Failure) return status;
            if (status == ETaskStatus.Success) done |= 1 << i;
        }
        taskState[depth] = done;
        return done == all ? ETaskStatus.Success : ETaskStatus.Continue;
    }
}

/// <summary>Makes something else of its child's end.</summary>
public abstract class ADecorator(string name, ETaskStatus onSuccess, ETaskStatus onFailure) : AParentTask(name)
{
    protected override ETaskStatus Run(List<int> taskState, int depth, GameEntity entity) => ChildTask[0].Update(taskState, depth + 1, entity) switch
    {
        ETaskStatus.Success => onSuccess,
        ETaskStatus.Failure => onFailure,
        _ => ETaskStatus.Continue,
    };
}

public sealed class Inverter() : ADecorator("inverter", ETaskStatus.Failure, ETaskStatus.Success);

public sealed class ReturnSuccess() : ADecorator("return success", ETaskStatus.Success, ETaskStatus.Success);

public sealed class ReturnFailure() : ADecorator("return failure", ETaskStatus.Failure, ETaskStatus.Failure);

public sealed class RepeatUntilSuccess() : ADecorator("repeat until success", ETaskStatus.Success, ETaskStatus.Continue);

public sealed class RepeatUntilFailure() : ADecorator("repeat until failure", ETaskStatus.Continue, ETaskStatus.Failure);

public sealed class RepeatForever() : ADecorator("repeat forever", ETaskStatus.Continue, ETaskStatus.Continue);
