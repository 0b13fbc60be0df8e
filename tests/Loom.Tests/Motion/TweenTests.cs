/*
 * Checks tweens, which move a value over time with the steps of a frame loop. To starts a linear
 * movement of thing, Sequence and Together join several, and the returned handle changes or ends a
 * movement. Expected numbers come from counting frames at 30 a second: from 0 to 10 in one second,
 * the value is 5 after 15 frames.
 */
using Loom.Frames;
using Loom.Motion;

namespace Loom.Tests.Motion;

public sealed class TweenTests
{
    sealed class Thing : IMortal
    {
        public float Value;
        public bool IsDisposed { get; set; }
    }

    readonly FrameLoop loop = new();
    readonly Tweens tweens;
    readonly Thing thing = new();

    public TweenTests() => tweens = new Tweens(loop);

    Tween To(float end, float seconds) =>
        tweens.To(thing, static t => t.Value, static (t, v) => t.Value = v, end, seconds).SetEase(Ease.Linear);

    void Step(int frames)
    {
        for (int i = 0; i < frames; i++) loop.Step();
    }

    [Theory]
    [InlineData(0, 15, 5f, false)]
    [InlineData(0, 30, 10f, true)]
    [InlineData(0.5f, 15, 0f, false)]
    [InlineData(0.5f, 45, 10f, true)]
    public void Values_are_where_they_should_be(float delay, int frames, float expected, bool isOver)
    {
        int completed = 0;
        var tween = To(10, 1).SetDelay(delay).OnComplete(() => completed++);
        Step(frames);
        Assert.Equal(expected, thing.Value, 0.01f);
        Assert.Equal((!isOver, isOver ? 1 : 0), (tween.IsAlive, completed));
    }

    [Fact]
    public void Eases_begin_at_0_and_end_at_1()
    {
        foreach (var ease in Enum.GetValues<Ease>())
        {
            Assert.Equal(0, ease.Apply(0), 0.001f);
            Assert.Equal(1, ease.Apply(1), 0.001f);
            // Looks for jumps only: 0.01 of time may change the value by up to 0.2, and an ease
            // may leave the range from 0 to 1 on its way.
            for (float t = 0; t < 1; t += 0.01f) Assert.InRange(ease.Apply(t + 0.01f) - ease.Apply(t), -0.2f, 0.2f);
        }
    }

    [Fact]
    public void A_sequence_shows_frames_at_their_times()
    {
        var shown = new List<(long Frame, int Picture)>();
        Tween show(int picture) => tweens.Call(() => shown.Add((loop.Clock.Frame, picture)));
        tweens.Sequence(tweens.Wait(0.1f), show(0), tweens.Wait(0.2f), show(1), tweens.Wait(0.3f), show(2));
        Step(27);
        // The waits last 3, 6 and 9 frames, which gives 3, 9 and 18. A call takes no frame of its
        // own.
        Assert.Equal([(3, 0), (9, 1), (18, 2)], shown);
    }

    [Fact]
    public void Steps_begin_where_the_one_before_ended()
    {
        var log = new List<float>();
        float other = 0;
        // To(0, 0.2f) is made while thing is still at 0, so it must read its start when its turn
        // comes. After 9 frames it has done 3 of its 6, from 10 to 5, and other 3 of 12, from 0 to
        // 2.
        tweens.Sequence(
            To(10, 0.2f),
            tweens.Call(() => log.Add(thing.Value)),
            tweens.Together(To(0, 0.2f), tweens.To(0, 8, 0.4f, v => other = v).SetEase(Ease.Linear)),
            tweens.Call(() => log.Add(thing.Value)));
        Step(9);
        Assert.Equal((5, 2), (MathF.Round(thing.Value, 3), MathF.Round(other, 3)));
        Step(9);
        Assert.Equal([10, 0], log);
        Assert.Equal((8, 0), (other, tweens.Count));
    }

    [Fact]
    public void Completing_does_all_that_was_left_and_killing_nothing()
    {
        var log = new List<string>();
        Tween make(string name) =>
            tweens.Sequence(To(10, 1), tweens.Call(() => log.Add(name + " middle")), To(3, 1)).OnComplete(() => log.Add(name + " end"));
        var killed = make("killed");
        Step(3);
        killed.Kill();
        Step(90);
        Assert.Empty(log);
        // Killed after 3 of 30 frames, the value stays at 1, and the next sequence starts from
        // there.
        Assert.Equal(1, thing.Value, 0.01f);

        var completed = make("completed");
        Step(3);
        completed.Kill(complete: true);
        completed.Kill(complete: true);
        Assert.Equal(["completed middle", "completed end"], log);
        Assert.Equal(3, thing.Value);
    }

    [Fact]
    public void An_old_handle_leaves_the_next_movement_alone()
    {
        var old = To(10, 0.1f);
        Step(5);
        var next = To(0, 1);
        // The old movement was over after 3 frames. If its handle still reached next, killing
        // would finish that one at 0, and a delay would hold it at 10.
        old.Kill(complete: true);
        old.SetDelay(1);
        Step(15);
        Assert.True(next.IsAlive);
        Assert.Equal(5, thing.Value, 0.01f);
    }

    [Fact]
    public void Time_stands_still_only_for_those_who_follow_it()
    {
        float unscaled = 0;
        To(10, 1);
        tweens.To(0, 10, 1, v => unscaled = v).SetEase(Ease.Linear).SetUnscaled();
        loop.Clock.TimeScale = 0;
        Step(15);
        loop.Clock.TimeScale = 2;
        Step(6);
        // The first stood for 15 frames and then ran 6 at double speed, 12 of 30, so 4. The
        // unscaled one ran 21 of 30, so 7.
        Assert.Equal((4, 7), (MathF.Round(thing.Value, 2), MathF.Round(unscaled, 2)));
    }

    [Fact]
    public void A_fault_or_a_lost_target_ends_one_movement_only()
    {
        To(10, 1);
        var faulty = tweens.To(0, 1, 1, value => { if (value > 0.5f) throw new InvalidOperationException("Meant to fail"); });
        var gone = new Thing();
        bool isTold = false;
        var lost = tweens.To(gone, static t => t.Value, static (t, v) => t.Value = v, 1, 1).OnComplete(() => isTold = true);
        Step(5);
        // Losing its target ends a movement without OnComplete, so isTold stays false.
        gone.IsDisposed = true;
        Step(25);
        Assert.Equal((10, false, false, false, 0), (thing.Value, faulty.IsAlive, lost.IsAlive, isTold, tweens.Count));
    }

    [Fact]
    public void Nothing_is_allocated_while_things_move()
    {
        void play()
        {
            tweens.Sequence(To(5, 0.2f), tweens.Wait(0.1f), To(0, 0.2f));
            for (int i = 0; i < 30; i++) loop.Step();
        }
        // Warms up, so that what is allocated once on first use isn't counted. A round steps 30
        // frames, twice the 15 of its sequence, so its movements are over before the next round.
        for (int i = 0; i < 100; i++) play();
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 100; i++) play();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }
}
