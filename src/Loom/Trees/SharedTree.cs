namespace Loom.Trees;

/// <summary>
/// A step of a tree that many entities run at once. The tree is one object for all of them (a flyweight). Each entity brings a list that
/// says where it is in the tree: a number for every parent on the way to the running step.
/// </summary>
public interface ITask<in TAgent>
{
    string Name { get; }
    ETaskStatus Update(List<int> taskState, int depth, TAgent agent);
}

public interface IParentTask<TAgent> : ITask<TAgent>
{
    List<ITask<TAgent>> ChildTask { get; }
}

public interface IBehaviourTree<TAgent>
{
    ITask<TAgent> Root { get; }
    ETaskStatus Update(List<int> taskState, TAgent agent);
}

public sealed class BehaviourTree<TAgent>(ITask<TAgent> root) : IBehaviourTree<TAgent>
{
    /// <summary>
    /// Builds a tree from its top down. Each task is added to the last parent for which <see cref="End"/> has not been called.
    /// </summary>
    public sealed class Builder
    {
        readonly Stack<IParentTask<TAgent>> parentTasks = new();
        IParentTask<TAgent>? rootTask;

        public Builder Sequence() => AddParentTask(new Sequence<TAgent>());
        public Builder SequenceRepeater() => AddParentTask(new SequenceRepeater<TAgent>());
        public Builder Selector() => AddParentTask(new Selector<TAgent>());
        public Builder SelectorRepeater() => AddParentTask(new SelectorRepeater<TAgent>());
        public Builder Parallel() => AddParentTask(new Parallel<TAgent>());
        public Builder Inverter() => AddParentTask(new Inverter<TAgent>());
        public Builder ReturnSuccess() => AddParentTask(new ReturnSuccess<TAgent>());
        public Builder ReturnFailure() => AddParentTask(new ReturnFailure<TAgent>());
        public Builder RepeatForever() => AddParentTask(new RepeatForever<TAgent>());
        public Builder RepeatUntilSuccess() => AddParentTask(new RepeatUntilSuccess<TAgent>());
        public Builder RepeatUntilFailure() => AddParentTask(new RepeatUntilFailure<TAgent>());

        public Builder AddParentTask(IParentTask<TAgent> task)
        {
            if (rootTask is null) rootTask = task;
            else AddTask(task);
            parentTasks.Push(task);
            return this;
        }

        public Builder AddTask(ITask<TAgent> task)
        {
            if (!parentTasks.TryPeek(out var parent))
                throw new ArgumentOutOfRangeException(nameof(task), $"No parent is open for {task.Name}");
            parent.ChildTask.Add(task);
            return this;
        }

        /// <summary>Adds a whole tree, which may be part of other trees, too.</summary>
        public Builder Splice(IBehaviourTree<TAgent> tree) => AddTask(tree.Root);

        public Builder End()
        {
            parentTasks.Pop();
            return this;
        }

        public BehaviourTree<TAgent> Build() => new(rootTask ?? throw new InvalidOperationException("The tree is empty"));
    }

    public ITask<TAgent> Root => root;

    public ETaskStatus Update(List<int> taskState, TAgent agent)
    {
        var status = root.Update(taskState, 0, agent);
        if (status != ETaskStatus.Continue) taskState.Clear();
        return status;
    }
}
