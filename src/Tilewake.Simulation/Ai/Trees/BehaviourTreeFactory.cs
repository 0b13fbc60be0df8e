/*
 * Turns the records of the tree files into runnable trees. Create looks up the top task and Build
 * walks down from it, parents before children, while a name that is itself a tree leads back to
 * Create and is spliced in.
 */
using Loom.Trees;

namespace Tilewake.Ai;

public interface IBehaviourTreeFactory
{
    /// <summary>Gets the tree of that name, which is built only once.</summary>
    IBehaviourTree<GameEntity> Create(string treeName);
}

public sealed class BehaviourTreeFactory(IBehaviourTreesDatabase database, ITaskBuildersLibrary library) : IBehaviourTreeFactory
{
    readonly Dictionary<string, IBehaviourTree<GameEntity>?> behaviourTreesByName = [];

    public IBehaviourTree<GameEntity> Create(string treeName)
    {
        if (behaviourTreesByName.TryGetValue(treeName, out var known)) return known ?? throw Fault($"Tree {treeName} holds itself");
        var top = database.Get(treeName) ?? throw Fault($"There is no tree {treeName}: write it in a file of assets/minds");
        // The null marks a tree as begun. If A holds B and B holds A, the inner Create("A") finds
        // it and throws instead of recursing without end.
        behaviourTreesByName.Add(treeName, null);
        var builder = new BehaviourTree<GameEntity>.Builder();
        Build(top, treeName, builder);
        return behaviourTreesByName[treeName] = builder.Build();
    }

    void Build(BTreeTaskVo record, string treeName, BehaviourTree<GameEntity>.Builder builder)
    {
        string place = $"{record.TaskName} for tree {treeName} ({record.Place})";
        // Trees come before tasks of the same name. A spliced tree counts as a leaf, so nothing
        // may stand under its name.
        var task = database.Get(record.TaskName) is null ? library.Get(record.TaskName) ?? throw Fault($"No task builder {place}")
            : new TaskBuilder(record.TaskName, tree => tree.Splice(Create(record.TaskName)));
        int children = record.ChildTasks.Count;
        if (children > task.Most || children == 0 && task.Most > 0) throw Fault($"Wrong connections for task: {place}");
        task.Fill(builder);
        foreach (var child in record.ChildTasks) Build(child, treeName, builder);
        task.End(builder);
    }

    static InvalidDataException Fault(string message) => new($"[BehaviourTreeFactory] {message}");
}
