/*
 * Checks how a Bootstrap starts, runs, pauses and replaces its world. A Recorder, passed in as
 * system, as resettable and as startable, writes each call into a shared list, and the tests
 * compare that list. The constructor starts a first world on a FrameLoop and then empties the
 * list, so only later calls count. Tests with a Bootstrap of their own share the loop for restarts
 * but call Tick by hand, since only the first one is added to it.
 */
using Loom.Frames;

namespace Tilewake.Tests.Frame;

public sealed class BootstrapTests
{
    sealed class Recorder(List<string> calls) : IInitializeSystem, IExecuteSystem, IDisposeSystem, IResetable, IStartable
    {
        public bool FailsToReset, FailsToStart;

        public void Start() => calls.Add("start");

        public void Initialize()
        {
            // Noted before the throw, so a start that fails still shows in the list.
            calls.Add("initialize");
            if (FailsToStart) throw new InvalidOperationException("no world");
        }

        public void Execute() => calls.Add("execute");
        public void Dispose() => calls.Add("dispose");

        public void Reset()
        {
            calls.Add("reset");
            if (FailsToReset) throw new InvalidOperationException("stuck");
        }
    }

    readonly List<string> calls = [];
    readonly FrameLoop loop = new();
    readonly Recorder recorder;
    readonly Bootstrap bootstrap;

    public BootstrapTests()
    {
        recorder = new(calls);
        bootstrap = new Bootstrap([], [recorder], [recorder], [recorder], new FrameProviders(loop));
        loop.Add(FramePhase.Tick, bootstrap.Tick);
        bootstrap.Initialize();
        calls.Clear();
    }

    void Step(int frames = 1)
    {
        for (int i = 0; i < frames; i++) loop.Step();
    }

    [Fact]
    public void A_reset_that_fails_in_part_still_starts_the_next_world()
    {
        recorder.FailsToReset = true;
        Assert.Throws<AggregateException>(bootstrap.Reset);
        // Reset has thrown, yet the restart is already due: within two frames the new world has
        // started and run once.
        Step(2);
        Assert.Equal(["dispose", "reset", "start", "initialize", "execute"], calls);
    }

    [Fact]
    public void Two_resets_in_a_row_start_one_world()
    {
        bootstrap.Reset();
        bootstrap.Reset();
        Step(4);
        Assert.Single(calls, "initialize");
    }

    [Fact]
    public void A_world_that_cannot_start_is_told_and_stands_still()
    {
        Exception? told = null;
        bootstrap.Failed += e => told = e;
        recorder.FailsToStart = true;
        bootstrap.Reset();
        Step(5);
        Assert.Equal("no world", told?.Message);
        // Checked over five frames, since a world whose start broke off must not run in a later
        // frame either.
        Assert.DoesNotContain("execute", calls);
    }

    [Fact]
    public void A_world_may_be_given_up_while_it_starts()
    {
        int starts = 0;
        var restless = new Restless();
        var all = new Bootstrap([], [restless, recorder], [], [], new FrameProviders(loop));
        restless.Start = () =>
        {
            // Only the first start asks for a reset. Otherwise each new world would be given up in
            // turn and none would finish starting.
            if (++starts == 1) all.Reset();
        };
        all.Initialize();
        // The recorder stands behind restless in the list, so the start was broken off before its
        // turn.
        Assert.DoesNotContain("initialize", calls);
        Step(3);
        Assert.Equal(2, starts);
        Assert.Single(calls, "initialize");
    }

    sealed class Restless : IInitializeSystem
    {
        public Action Start = () => { };
        public void Initialize() => Start();
    }

    [Fact]
    public void A_system_that_pauses_the_world_ends_the_pass()
    {
        var after = new Recorder(calls);
        var pausing = new Pausing();
        var all = new Bootstrap([], [pausing, after], [], [], new FrameProviders(loop));
        pausing.Pause = () => all.Pause(true);
        all.Initialize();
        calls.Clear();
        // The first Tick is paused in the middle of its pass, so "after" gets no turn. The second
        // finds the world already paused.
        all.Tick();
        all.Tick();
        Assert.Empty(calls);
        all.Pause(false);
        pausing.Pause = () => { };
        all.Tick();
        Assert.Equal(["execute"], calls);
    }

    sealed class Broken : IExecuteSystem, ICleanupSystem
    {
        public void Execute() => throw new InvalidOperationException();
        public void Cleanup() => throw new InvalidOperationException();
    }

    sealed class Cleaner(List<string> calls) : ICleanupSystem
    {
        public void Cleanup() => calls.Add("cleanup");
    }

    [Fact]
    public void A_system_that_fails_in_every_frame_stops_no_other_and_is_logged_once_a_world()
    {
        using var log = new LogLines();
        var all = new Bootstrap([], [new Broken(), recorder, new Cleaner(calls)], [], [], new FrameProviders(loop));
        all.Initialize();
        calls.Clear();
        for (int i = 0; i < 2; i++)
        {
            all.Tick();
            all.LateTick();
        }
        Assert.Equal(["execute", "cleanup", "execute", "cleanup"], calls);
        // Broken has failed four times by now, twice in Execute and twice in Cleanup, and one line
        // covers all four.
        Assert.Equal(["[MainBootstrap] \"Broken\" failed"], log.Lines);
        all.Reset();
        Step(3);
        all.Tick();
        // One line for each world: after the reset the same failure is logged again.
        Assert.Equal(2, log.Lines.Count);
    }

    sealed class Pausing : IExecuteSystem
    {
        public Action Pause = () => { };
        public void Execute() => Pause();
    }
}
