namespace Tilewake.Ai;

/// <summary>A line of a tree file with what stands under it.</summary>
public sealed record BTreeTaskVo(string TaskName, int Line)
{
    public List<BTreeTaskVo> ChildTasks { get; } = [];
}

public interface IBehaviourTreesDatabase
{
    BTreeTaskVo? Get(string name);
}

/// <summary>
/// The minds of all who live, as text: a tree begins with its name at the margin, and each task stands two blanks deeper than the one it
/// belongs to. The name of another tree stands for that tree. "#" begins a remark.
/// </summary>
public sealed class BehaviourTreesDatabase : IBehaviourTreesDatabase
{
    readonly Dictionary<string, BTreeTaskVo> trees = [];

    public BehaviourTreesDatabase(Assets assets)
    {
        foreach (string file in Directory.GetFiles(assets.Path("minds"), "*.txt").Order()) Read(file, File.ReadAllLines(file));
    }

    public BTreeTaskVo? Get(string name) => trees.GetValueOrDefault(name);

    void Read(string file, string[] lines)
    {
        var open = new Stack<BTreeTaskVo>();
        for (int i = 0; i < lines.Length; i++)
        {
            string line = lines[i].Split('#')[0].TrimEnd();
            if (line.Length == 0) continue;
            int depth = (line.Length - line.TrimStart().Length) / 2;
            if (depth > open.Count) throw new InvalidDataException($"[BehaviourTreesDatabase] {Path.GetFileName(file)}, line {i + 1}: stands too deep");
            while (open.Count > depth) open.Pop();
            var task = new BTreeTaskVo(line.Trim(), i + 1);
            if (open.TryPeek(out var parent)) parent.ChildTasks.Add(task);
            else if (!trees.TryAdd(task.TaskName, task)) throw new InvalidDataException($"[BehaviourTreesDatabase] {Path.GetFileName(file)}, line {i + 1}: {task.TaskName} is there already");
            open.Push(task);
        }
    }
}

/// <summary>Leaf tasks that belong together. Each is one object for all who run it.</summary>
public interface ITaskGroup
{
    IReadOnlyList<ITask> Tasks { get; }
}

public abstract class ATaskGroup : ITaskGroup
{
    readonly List<ITask> tasks = [];

    public IReadOnlyList<ITask> Tasks => tasks;

    protected void Action(string name, Func<GameEntity, ETaskStatus> update) => tasks.Add(new ActionTask(name, update));
    protected void Condition(string name, Func<GameEntity, bool> condition) => tasks.Add(new ConditionTask(name, condition));

    /// <summary>Succeeds when it did what it was to do.</summary>
    protected void Try(string name, Func<GameEntity, bool> update) => Condition(name, update);

    protected void Always(string name, Action<GameEntity> update) => Action(name, entity =>
    {
        update(entity);
        return ETaskStatus.Success;
    });
}

public interface IBehaviourTreeFactory
{
    bool Has(string treeName);

    /// <summary>The one tree of that name.</summary>
    IBehaviourTree Create(string treeName);
}

public sealed class BehaviourTreeFactory(IBehaviourTreesDatabase database, IEnumerable<ITaskGroup> groups) : IBehaviourTreeFactory
{
    static readonly Dictionary<string, Func<IParentTask>> parents = new Func<IParentTask>[]
    {
        () => new Sequence(), () => new SequenceRepeater(), () => new Selector(), () => new SelectorRepeater(), () => new Parallel(), () => new Inverter(), () => new RepeatForever(),
        () => new RepeatUntilFailure(), () => new RepeatUntilSuccess(), () => new ReturnSuccess(), () => new ReturnFailure(),
    }.ToDictionary(make => make().Name);

    readonly Dictionary<string, ITask> leaves = groups.SelectMany(g => g.Tasks).ToDictionary(t => t.Name);
    readonly Dictionary<string, IBehaviourTree?> behaviourTreesByName = [];

    public bool Has(string treeName) => database.Get(treeName) is not null;

    public IBehaviourTree Create(string treeName)
    {
        if (behaviourTreesByName.TryGetValue(treeName, out var known)) return known ?? throw new InvalidDataException($"[BehaviourTreeFactory] {treeName} holds itself");
        if (database.Get(treeName) is not { ChildTasks: [var top] }) throw new InvalidDataException($"[BehaviourTreeFactory] {treeName} needs exactly one task at its top");
        behaviourTreesByName.Add(treeName, null);
        var tree = new BehaviourTree(Build(top, treeName));
        behaviourTreesByName[treeName] = tree;
        return tree;
    }

    ITask Build(BTreeTaskVo task, string treeName)
    {
        if (Has(task.TaskName)) return Create(task.TaskName).Root;
        if (!parents.TryGetValue(task.TaskName, out var make))
            return leaves.TryGetValue(task.TaskName, out var leaf) && task.ChildTasks.Count == 0 ? leaf
                : throw new InvalidDataException($"[BehaviourTreeFactory] No task builder {task.TaskName} for tree {treeName}, line {task.Line}");
        var parent = make();
        foreach (var child in task.ChildTasks) parent.ChildTask.Add(Build(child, treeName));
        if (parent.ChildTask.Count == 0 || parent is ADecorator && parent.ChildTask.Count != 1)
            throw new InvalidDataException($"[BehaviourTreeFactory] Wrong connections for task: {task.TaskName} in tree {treeName}, line {task.Line}");
        return parent;
    }
}
