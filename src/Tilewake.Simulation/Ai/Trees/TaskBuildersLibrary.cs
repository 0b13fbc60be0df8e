/*
 * Maps each task name to the step that adds it to a tree under construction. The branches are a
 * fixed table and the leaves come in through the constructor; both end up in one dictionary.
 * BehaviourTreeFactory calls Fill, then builds the children, then calls End, and checks Most
 * before that.
 */
using Builder = Loom.Trees.BehaviourTree<Tilewake.Entities.GameEntity>.Builder;

namespace Tilewake.Ai;

/// <summary>What a task name in the tree files adds to a tree.</summary>
/// <param name="Most">How many children it may have: none for a leaf; a branch needs at least one.</param>
public sealed record TaskBuilder(string Name, Func<Builder, Builder> Fill, int Most = 0)
{
    /// <summary>
    /// Only a branch opens a level that has to be closed; a leaf has Most 0.
    /// </summary>
    public void End(Builder builder)
    {
        if (Most > 0) builder.End();
    }
}

public interface ITaskBuildersLibrary
{
    TaskBuilder? Get(string name);
}

public sealed class TaskBuildersLibrary(IEnumerable<AActionTask> leaves) : ITaskBuildersLibrary
{
    const int Several = 32;

    static readonly TaskBuilder[] branches =
    [
        new(CollectionTaskNames.SEQUENCE, tree => tree.Sequence(), Several),
        new(CollectionTaskNames.SEQUENCE_REPEATER, tree => tree.SequenceRepeater(), Several),
        new(CollectionTaskNames.SELECTOR, tree => tree.Selector(), Several),
        new(CollectionTaskNames.SELECTOR_REPEATER, tree => tree.SelectorRepeater(), Several),
        new(CollectionTaskNames.PARALLEL, tree => tree.Parallel(), Several),
        new(DecoratorTaskNames.INVERTER, tree => tree.Inverter(), 1),
        new(DecoratorTaskNames.RETURN_SUCCESS, tree => tree.ReturnSuccess(), 1),
        new(DecoratorTaskNames.RETURN_FAILURE, tree => tree.ReturnFailure(), 1),
        new(DecoratorTaskNames.REPEAT_FOREVER, tree => tree.RepeatForever(), 1),
        new(DecoratorTaskNames.REPEAT_UNTIL_SUCCESS, tree => tree.RepeatUntilSuccess(), 1),
        new(DecoratorTaskNames.REPEAT_UNTIL_FAILURE, tree => tree.RepeatUntilFailure(), 1),
    ];

    /// <summary>
    /// Two tasks with the same name make ToDictionary throw. Every tree that names a leaf gets this
    /// same object, so whatever a leaf keeps in its fields is shared by all units.
    /// </summary>
    readonly Dictionary<string, TaskBuilder> taskBuilders =
        branches.Concat(leaves.Select(leaf => new TaskBuilder(leaf.Name, tree => tree.AddTask(leaf)))).ToDictionary(b => b.Name);

    public TaskBuilder? Get(string name) => taskBuilders.GetValueOrDefault(name);
}
