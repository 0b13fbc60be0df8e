/*
 * Checks how behaviour trees are read from indented lines, built by name and shared, and how
 * mistakes in them are reported. Read makes a factory that knows two leaf tasks, and Show turns a
 * built tree into text that can be compared.
 */
namespace Tilewake.Tests.Ai;

public sealed class TreeFileTests
{
    sealed class Step(string name) : AActionTask(name)
    {
        protected override ETaskStatus OnUpdate(GameEntity entity) => ETaskStatus.Success;
    }

    static BehaviourTreeFactory Read(params string[] lines) =>
        new(new BehaviourTreesDatabase(lines), new TaskBuildersLibrary([new Step("eat"), new Step("walk")]));

    /// <summary>
    /// Calls itself for each child, so an inverter over eat becomes "inverter(eat)" and a leaf is
    /// just its name.
    /// </summary>
    static string Show(ITask<GameEntity> task) =>
        task is IParentTask<GameEntity> parent ? $"{task.Name}({string.Join(' ', parent.ChildTask.Select(Show))})" : task.Name;

    [Fact]
    public void A_tree_is_read_from_its_lines_and_shares_the_trees_that_it_names()
    {
        // Two spaces make one level. Stroll is used before its own lines come, so names may point
        // forward.
        var factory = Read(
            "# Remarks and empty lines mean nothing", "",
            "Dinner", "  sequence", "    Stroll   # first", "    inverter", "      eat", "    Stroll",
            "Stroll", "  selector", "    walk");
        var dinner = factory.Create("Dinner");
        Assert.Equal("sequence(selector(walk) inverter(eat) selector(walk))", Show(dinner.Root));
        Assert.Same(dinner, factory.Create("Dinner"));
        // Child 2 is the second Stroll, and it is the very object that Stroll has as its root, not
        // a copy.
        Assert.Same(factory.Create("Stroll").Root, ((IParentTask<GameEntity>)dinner.Root).ChildTask[2]);
    }

    [Theory]
    [InlineData("No task builder fly for tree Dinner", "  sequence", "    fly")]
    [InlineData("Wrong connections for task: sequence", "  sequence")]
    [InlineData("Wrong connections for task: inverter", "  inverter", "    eat", "    walk")]
    [InlineData("Wrong connections for task: eat", "  sequence", "    eat", "      walk")]
    [InlineData("Dinner holds itself", "  sequence", "    Dinner")]
    [InlineData("There is no tree Dinner")]
    [InlineData("line 3: eat: stands at a wrong depth", "  sequence", "      eat")]
    [InlineData("line 3: walk: Dinner has a top task already", "  eat", "  walk")]
    public void A_mistake_is_told_with_its_place(string message, params string[] lines) =>
        Assert.Contains(message, Assert.Throws<InvalidDataException>(() => Read(["Dinner", .. lines]).Create("Dinner")).Message);
}
