using Tilewake.Outside;

namespace Tilewake.Ai;

/// <summary>A line of a tree file, with what stands under it.</summary>
public sealed record BTreeTaskVo(string TaskName, string Place)
{
    public List<BTreeTaskVo> ChildTasks { get; } = [];
}

public interface IBehaviourTreesDatabase
{
    /// <summary>The top task of a tree.</summary>
    BTreeTaskVo? Get(string name);

    IEnumerable<string> Names { get; }
}

/// <summary>
/// Reads the behaviour trees from text files. The name of a tree starts its line, and each task stands two spaces deeper than its parent.
/// The name of another tree stands for that whole tree. "#" begins a comment.
/// </summary>
public sealed class BehaviourTreesDatabase : IBehaviourTreesDatabase
{
    readonly Dictionary<string, BTreeTaskVo> trees = [];

    public BehaviourTreesDatabase(IAssets assets)
    {
        foreach (string file in Directory.GetFiles(assets.Path("minds"), "*.txt").Order())
            Read(Path.GetFileName(file), File.ReadAllLines(file));
    }

    public BehaviourTreesDatabase(params string[] lines) => Read("", lines);

    public IEnumerable<string> Names => trees.Keys;

    public BTreeTaskVo? Get(string name) => trees.GetValueOrDefault(name);

    void Read(string file, string[] lines)
    {
        // The tasks that may still get children. A line closes all that stand as deep as it does or deeper; depth 0 is the name of the tree
        var open = new Stack<BTreeTaskVo>();
        for (int i = 0; i < lines.Length; i++)
        {
            string line = lines[i].Split('#')[0].TrimEnd();
            if (line.Length == 0) continue;
            var task = new BTreeTaskVo(line.Trim(), $"{file}, line {i + 1}");
            int indent = line.Length - task.TaskName.Length, depth = indent / 2;
            Demand(indent % 2 == 0 && depth <= open.Count, task, "stands at a wrong depth");
            while (open.Count > depth) open.Pop();
            if (open.TryPeek(out var parent))
            {
                if (depth == 1) Demand(trees.TryAdd(parent.TaskName, task), task, $"{parent.TaskName} has a top task already");
                parent.ChildTasks.Add(task);
            }
            open.Push(task);
        }
    }

    static void Demand(bool isTrue, BTreeTaskVo task, string message)
    {
        if (!isTrue) throw new InvalidDataException($"[BehaviourTreesDatabase] {task.Place}: {task.TaskName}: {message}");
    }
}
