/*
 * Checks the parents and the waiting nodes of step trees. Scripted builds a leaf that plays back a
 * text of results and logs its name when it begins and the name with "!" when it ends. The cases
 * in Trees tick a composed tree once per expected letter and compare results and log, while the
 * test of waits counts updates against a clock.
 */
using Loom.Frames;
using Loom.Trees;
using Loom.Trees.Steps;

namespace Loom.Tests.Trees;

public sealed class StepTests
{
    // The letter for each task status, at the index of its number
    const string Letters = "-+.";

    readonly List<string> told = [];

    /// <summary>
    /// Logs its calls and returns the results in the text: "." continues, "+" succeeds, "-" fails; the last one is repeated.
    /// </summary>
    Do Scripted(string name, string ends)
    {
        int turn = 0;
        return new(() => (ETaskStatus)Letters.IndexOf(ends[Math.Min(turn++, ends.Length - 1)]), () => told.Add(name),
            () => told.Add(name + "!"));
    }

    /// <summary>
    /// A row holds the rule, the parent, the results of a and b, the results of the ticks and the
    /// log. In the third row a succeeds and b runs; at the next tick a continues, so b is ended: "a
    /// a! b a b!".
    /// </summary>
    public static TheoryData<string, Func<StepNode, StepNode, StepNode>, string, string, string, string> Trees => new()
    {
        { "a sequence goes on where it was", (a, b) => new Sequence(a, b), "+", "..+", "..+", "a a! b b!" },
        { "a repeater runs the first ones again", (a, b) => new SequenceRepeater(a, b), "+", "..+", "..+", "a a! b a a! a a! b!" },
        { "a first one that takes over ends the later one", (a, b) => new SequenceRepeater(a, b), "+.", ".", "..", "a a! b a b!" },
        { "a failure ends a sequence at once", (a, b) => new SequenceRepeater(a, b), "+-", ".", ".-", "a a! b a a! b!" },
        { "a selector goes on after failures", (a, b) => new SelectorRepeater(a, b), "-", ".+", ".+", "a a! b a a! b!" },
        { "all at once have to succeed together", (a, b) => new ParallelRepeater(a, b), "+", ".+", ".+", "a a! b a a! b!" },
        { "one failure is enough for all", (a, b) => new ParallelRepeater(a, b), ".", ".-", ".-", "a b b! a!" },
    };

    [Theory, MemberData(nameof(Trees))]
    public void Trees_run_their_steps(string rule, Func<StepNode, StepNode, StepNode> compose, string first, string second,
        string expected, string story)
    {
        var tree = new StepTree(compose(Scripted("a", first), Scripted("b", second)));
        string ends = string.Concat(expected.Select(_ => Letters[(int)tree.Tick()]));
        // The rule is compared with itself so that a failure message names the row.
        Assert.Equal((rule, expected, story), (rule, ends, string.Join(' ', told)));
    }

    [Fact]
    public void A_tree_that_is_stopped_puts_away_what_runs_and_begins_anew()
    {
        var tree = new StepTree(new Sequence(Scripted("a", "+"), new Sequence(Scripted("b", "."))));
        tree.Tick();
        tree.Dispose();
        // Nothing runs any more, so the second call adds no second "b!".
        tree.Dispose();
        tree.Tick();
        Assert.Equal("a a! b b! a a! b", string.Join(' ', told));
    }

    [Fact]
    public void Waits_count_updates_and_game_time()
    {
        var clock = new Clock();
        // Advances the clock before each update and returns the number of the update that
        // succeeds; a node that never succeeds would loop for ever.
        int turns(StepNode node)
        {
            for (int i = 1; ; i++)
            {
                clock.Advance();
                if (node.Update() == ETaskStatus.Success) return i;
            }
        }
        Assert.Equal(4, turns(new Wait(3)));
        Assert.Equal(31, turns(new CustomWaitTime(clock)));
        // Double speed halves the 30 updates before the last one: 15 + 1 = 16.
        clock.TimeScale = 2;
        Assert.Equal(16, turns(new CustomWaitTime(clock)));
        clock.TimeScale = 1;
        // The script fails once and then succeeds, so the 60 updates cover both tries and the
        // waiting.
        Assert.Equal(60, turns(new RepeatAfterTimeUntilSuccess(clock, 1, Scripted("a", "-+"))));
    }
}
