/*
 * Finds tasks by name for the tree factory. Parents are created anew for each call, because each
 * one gets its own children, while leaves are shared by all trees.
 */
namespace Tilewake.Ai;

public interface ITaskBuildersLibrary
{
    /// <summary>A new parent, or the one leaf of that name.</summary>
    ITask<GameEntity>? Get(string name);
}

public sealed class TaskBuildersLibrary(IEnumerable<AActionTask> leaves) : ITaskBuildersLibrary
{
    /// <summary>
    /// Each function runs once here, only to read the name of the task it creates.
    /// </summary>
    static readonly Dictionary<string, Func<ITask<GameEntity>>> parents = new Func<ITask<GameEntity>>[]
    {
        () => new Sequence<GameEntity>(), () => new SequenceRepeater<GameEntity>(),
        () => new Selector<GameEntity>(), () => new SelectorRepeater<GameEntity>(), () => new Parallel<GameEntity>(),
        () => new Inverter<GameEntity>(), () => new ReturnSuccess<GameEntity>(), () => new ReturnFailure<GameEntity>(),
        () => new RepeatForever<GameEntity>(), () => new RepeatUntilFailure<GameEntity>(), () => new RepeatUntilSuccess<GameEntity>(),
    }.ToDictionary(create => create().Name);

    /// <summary>
    /// Two leaves with the same name throw here, in the constructor.
    /// </summary>
    readonly Dictionary<string, AActionTask> leaves = leaves.ToDictionary(leaf => leaf.Name);

    /// <summary>
    /// A parent wins over a leaf of the same name; an unknown name gives null.
    /// </summary>
    public ITask<GameEntity>? Get(string name) => parents.TryGetValue(name, out var create) ? create() : leaves.GetValueOrDefault(name);
}
