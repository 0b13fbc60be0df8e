/*
 * Turns tree records from the database into behaviour trees and keeps each finished one by name,
 * so a second request gets the same object. Create finds the top record, then Build walks down its
 * children and calls Create again wherever a record names another tree.
 */
namespace Tilewake.Ai;

public interface IBehaviourTreeFactory
{
    /// <summary>The one tree of that name.</summary>
    IBehaviourTree<GameEntity> Create(string treeName);
}

public sealed class BehaviourTreeFactory(IBehaviourTreesDatabase database, ITaskBuildersLibrary library) : IBehaviourTreeFactory
{
    /// <summary>
    /// A null value marks a tree whose building has begun but not ended.
    /// </summary>
    readonly Dictionary<string, IBehaviourTree<GameEntity>?> behaviourTreesByName = [];

    public IBehaviourTree<GameEntity> Create(string treeName)
    {
        if (behaviourTreesByName.TryGetValue(treeName, out var known)) return known ?? throw Fault($"Tree {treeName} holds itself");
        var top = database.Get(treeName) ?? throw Fault($"There is no tree {treeName}");
        // Must come before Build: if tree A holds B and B holds A, the inner Create finds this
        // null and throws instead of recursing without end.
        behaviourTreesByName.Add(treeName, null);
        var builder = new BehaviourTree<GameEntity>.Builder();
        Build(top, treeName, builder);
        return behaviourTreesByName[treeName] = builder.Build();
    }

    void Build(BTreeTaskVo record, string treeName, BehaviourTree<GameEntity>.Builder builder)
    {
        string place = $"{record.TaskName} for tree {treeName} ({record.Place})";
        bool isTree = database.Get(record.TaskName) is not null;
        var task = isTree ? null : library.Get(record.TaskName) ?? throw Fault($"No task builder {place}");
        // A decorator needs exactly one child, other parents 1 to 32; leaves and spliced trees
        // take none.
        int most = task switch { ADecorator<GameEntity> => 1, IParentTask<GameEntity> => 32, _ => 0 };
        if (record.ChildTasks.Count > most || record.ChildTasks.Count == 0 && most > 0) throw Fault($"Wrong connections for task: {place}");
        if (isTree) builder.Splice(Create(record.TaskName));
        else if (task is IParentTask<GameEntity> parent)
        {
            builder.AddParentTask(parent);
            foreach (var child in record.ChildTasks) Build(child, treeName, builder);
            builder.End();
        }
        else builder.AddTask(task!);
    }

    static InvalidDataException Fault(string message) => new($"[BehaviourTreeFactory] {message}");
}
