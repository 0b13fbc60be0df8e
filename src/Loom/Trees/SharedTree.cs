namespace Loom.Trees;

/// <summary>
/// A step of a tree that many run at once. The tree is one object for all of them; where each stands in it is in the list that he brings
/// along, a number for every parent on the way to the running step.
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
    public ITask<TAgent> Root => root;

    public ETaskStatus Update(List<int> taskState, TAgent agent)
    {
        var status = root.Update(taskState, 0, agent);
        if (status != ETaskStatus.Continue) taskState.Clear();
        return status;
    }
}
