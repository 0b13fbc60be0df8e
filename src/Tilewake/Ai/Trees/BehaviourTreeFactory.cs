namespace Tilewake.Ai;

public interface IBehaviourTreeFactory
{
    /// <summary>The one tree of that name.</summary>
    IBehaviourTree<GameEntity> Create(string treeName);
}

public sealed class BehaviourTreeFactory(IBehaviourTreesDatabase database, ITaskBuildersLibrary library) : IBehaviourTreeFactory
{
    readonly Dictionary<string, IBehaviourTree<GameEntity>?> behaviourTreesByName = [];

    public IBehaviourTree<GameEntity> Create(string treeName)
    {
        if (behaviourTreesByName.TryGetValue(treeName, out var known)) return known ?? throw new InvalidDataException($"[BehaviourTreeFactory] Tree {treeName} holds itself");
        var top = database.Get(treeName) ?? throw new InvalidDataException($"[BehaviourTreeFactory] There is no tree {treeName}");
        behaviourTreesByName.Add(treeName, null);
        var tree = new BehaviourTree<GameEntity>(Build(top, treeName));
        behaviourTreesByName[treeName] = tree;
        return tree;
    }

    ITask<GameEntity> Build(BTreeTaskVo record, string treeName)
    {
        bool isTree = database.Get(record.TaskName) is not null;
        var task = isTree ? Create(record.TaskName).Root
            : library.Get(record.TaskName) ?? throw new InvalidDataException($"[BehaviourTreeFactory] No task builder {record.TaskName} for tree {treeName} ({record.Place})");
        int count = record.ChildTasks.Count;
        bool isWell = isTree || task is not IParentTask<GameEntity> ? count == 0 : task is ADecorator<GameEntity> ? count == 1 : count is > 0 and <= 32;
        if (!isWell) throw new InvalidDataException($"[BehaviourTreeFactory] Wrong connections for task: {record.TaskName} in tree {treeName} ({record.Place})");
        foreach (var child in record.ChildTasks) ((IParentTask<GameEntity>)task).ChildTask.Add(Build(child, treeName));
        return task;
    }
}
