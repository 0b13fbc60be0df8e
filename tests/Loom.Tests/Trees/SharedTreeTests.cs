/*
 * Checks behaviour trees whose progress lies in a list of numbers held by the caller. Scripted
 * leaves log their names, so a test can compare which children ran in each update and what the
 * tree returned. Begin opens a parent by its name, and the table of cases puts the different
 * parents through one method. Two more tests cover one tree with two state lists, and state left
 * behind by a finished child.
 */
using Loom.Trees;

namespace Loom.Tests.Trees;

/// <summary>
/// The leaves of these trees return the results in a text: "s" succeeds, "f" fails, "c" continues; the last letter is repeated.
/// </summary>
public sealed class SharedTreeTests
{
    sealed class Leaf(string name, string ends) : ITask<List<string>>
    {
        /// <summary>
        /// Counts updates over the life of the leaf, for all owners together; a restart of the
        /// parent does not set it back.
        /// </summary>
        int run;

        public string Name => name;

        public ETaskStatus Update(List<int> taskState, int depth, List<string> log)
        {
            log.Add(name);
            // The place in "fsc" is the number of the status: 0 fails, 1 succeeds, 2 continues.
            // With "cs" the first run gives 2 and later ones give 1.
            return (ETaskStatus)"fsc".IndexOf(ends[Math.Min(run++, ends.Length - 1)]);
        }
    }

    static BehaviourTree<List<string>>.Builder Begin(string parent)
    {
        var builder = new BehaviourTree<List<string>>.Builder();
        return parent switch
        {
            "sequence" => builder.Sequence(),
            "selector" => builder.Selector(),
            "sequence repeater" => builder.SequenceRepeater(),
            "selector repeater" => builder.SelectorRepeater(),
            "parallel" => builder.Parallel(),
            "inverter" => builder.Inverter(),
            "return success" => builder.ReturnSuccess(),
            "return failure" => builder.ReturnFailure(),
            "repeat until success" => builder.RepeatUntilSuccess(),
            "repeat until failure" => builder.RepeatUntilFailure(),
            _ => builder.RepeatForever(),
        };
    }

    /// <param name="leaves">The results of the children A, B and so on, one letter per run.</param>
    /// <param name="runs">The children that ran in each step.</param>
    [Theory]
    [InlineData("sequence", "s cs s", "AB BC", "cs")]
    [InlineData("sequence", "s f s", "AB", "f")]
    [InlineData("selector", "f cs s", "AB B", "cs")]
    [InlineData("selector", "f f", "AB", "f")]
    [InlineData("sequence repeater", "s cs s", "AB ABC", "cs")]
    [InlineData("sequence repeater", "sf c", "AB A", "cf")]
    [InlineData("selector repeater", "f c", "AB AB", "cc")]
    [InlineData("selector repeater", "fs c", "AB A", "cs")]
    [InlineData("parallel", "s cs", "AB B", "cs")]
    [InlineData("parallel", "s f c", "AB", "f")]
    [InlineData("inverter", "csf", "A A A", "cfs")]
    [InlineData("return success", "cf", "A A", "cs")]
    [InlineData("return failure", "cs", "A A", "cf")]
    [InlineData("repeat until success", "ffs", "A A A", "ccs")]
    [InlineData("repeat until failure", "ssf", "A A A", "ccf")]
    [InlineData("repeat forever", "sf", "A A A", "ccc")]
    public void A_parent_runs_its_children_and_ends(string parent, string leaves, string runs, string ends)
    {
        // With "s cs s" a sequence runs "AB BC", as it goes on at B, while a sequence repeater
        // runs "AB ABC", as it starts over at A.
        var builder = Begin(parent);
        foreach (var (i, leaf) in leaves.Split(' ').Index()) builder.AddTask(new Leaf(((char)('A' + i)).ToString(), leaf));
        var tree = builder.Build();
        var state = new List<int>();
        Assert.Equal(parent, tree.Root.Name);
        var ran = new List<string>();
        string ended = "";
        foreach (char _ in ends)
        {
            var log = new List<string>();
            ended += "fsc"[(int)tree.Update(state, log)];
            ran.Add(string.Concat(log));
        }
        Assert.Equal((runs, ends), (string.Join(' ', ran), ended));
        // The list holds numbers while the tree is still running and is empty once it has ended,
        // ready for a new run.
        Assert.Equal(ends.EndsWith('c'), state.Count > 0);
    }

    [Fact]
    public void One_tree_can_run_for_several_owners_at_once()
    {
        var task = new Sequence<List<string>> { ChildTask = { new Leaf("A", "s"), new Leaf("B", "cs"), new Leaf("C", "s") } };
        var tree = new BehaviourTree<List<string>>(task);
        var first = new List<int>();
        var second = new List<int>();
        var log = new List<string>();
        tree.Update(first, log);
        Assert.Equal([1], first);
        // An empty list starts at A, although the first owner waits at B. B's script has reached
        // "s" by now, so the three updates log AB, ABC and BC.
        tree.Update(second, log);
        tree.Update(first, log);
        Assert.Equal("ABABCBC", string.Concat(log));
    }

    [Fact]
    public void The_state_of_a_finished_child_does_not_affect_the_next_one()
    {
        // In the second update C continues and D fails, which ends the parallel while its inner
        // sequence still stands at C. If that position stayed in the list, the last sequence could
        // start at F and skip E.
        var tree = Begin("selector")
            .Parallel().AddTask(new Leaf("A", "s"))
                .Sequence().AddTask(new Leaf("B", "s")).AddTask(new Leaf("C", "c")).End()
                .AddTask(new Leaf("D", "cf")).End()
            .Sequence().AddTask(new Leaf("E", "s")).AddTask(new Leaf("F", "s"))
            .Build();
        var state = new List<int>();
        var log = new List<string>();
        Assert.Equal(ETaskStatus.Continue, tree.Update(state, log));
        Assert.Equal(ETaskStatus.Success, tree.Update(state, log));
        Assert.Equal("ABCDCDEF", string.Concat(log));
    }
}
