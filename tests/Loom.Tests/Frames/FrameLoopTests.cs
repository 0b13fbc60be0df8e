/*
 * Checks the loop that drives a frame: Step runs the entries of the phases and moves the clock on,
 * Draw calls the drawings. Entries write to done, so its content shows which were called and in
 * what order. Errors of entries and drawings arrive at Failed.
 */
using Loom.Drawing;
using Loom.Frames;

namespace Loom.Tests.Frames;

public class FrameLoopTests
{
    readonly FrameLoop loop = new();
    readonly List<string> done = [];

    void Add(FramePhase phase, string name, int order = 0) => loop.Add(phase, () => done.Add(name), order);

    [Fact]
    public void Phases_run_in_their_order_and_entries_by_theirs()
    {
        Add(FramePhase.EndOfFrame, "end");
        Add(FramePhase.Tick, "second");
        Add(FramePhase.Tick, "third");
        // Order -1 goes before the two entries of order 0, which keep the order in which they were
        // added.
        Add(FramePhase.Tick, "first", -1);
        Add(FramePhase.Input, "input");
        loop.Step();
        Assert.Equal(["input", "first", "second", "third", "end"], done);
    }

    [Fact]
    public void A_fault_ends_one_entry_and_not_the_frame()
    {
        var faults = new List<Exception>();
        loop.Failed += faults.Add;
        loop.Add(FramePhase.Tick, () => throw new InvalidOperationException("broken"));
        Add(FramePhase.Tick, "next");
        loop.AddDrawing((_, _) => throw new InvalidOperationException("unseen"));
        loop.AddDrawing((_, _) => done.Add("picture"));
        loop.Step();
        loop.Draw(new PixelCanvas(1, 1), 0);
        Assert.Equal(["next", "picture"], done);
        Assert.Equal(["broken", "unseen"], faults.Select(fault => fault.Message));
    }

    [Fact]
    public void What_is_disposed_while_the_frame_runs_is_not_called_any_more()
    {
        IDisposable? next = null;
        // Captures the variable and not its value: next is set below, before the step runs this.
        loop.Add(FramePhase.Tick, () => next!.Dispose());
        next = loop.Add(FramePhase.Tick, () => done.Add("too late"));
        loop.Step();
        Assert.Empty(done);
    }

    [Fact]
    public void Game_time_follows_its_scale_and_the_other_does_not()
    {
        for (int i = 0; i < 30; i++) loop.Step();
        loop.Clock.TimeScale = 0;
        for (int i = 0; i < 30; i++) loop.Step();
        // A step lasts 1/30 second, so 30 steps make 1 second; the 30 at scale 0 move only
        // UnscaledTime.
        Assert.Equal((1, 2), (Math.Round(loop.Clock.Time, 3), loop.Clock.UnscaledTime));
    }
}
