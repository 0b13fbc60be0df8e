/*
 * Checks that the R3 providers advance with the steps of the loop, at 30 frames a second, so that
 * a timer of one second has fired three times after 90 frames.
 */
using Loom.Frames;
using R3;

namespace Loom.Tests.Frames;

public sealed class FrameProvidersTests
{
    readonly FrameLoop loop = new();

    void Step(int frames)
    {
        for (int i = 0; i < frames; i++) loop.Step();
    }

    [Fact]
    public void Timers_and_next_frames_follow_the_clock_of_the_game()
    {
        var frames = new FrameProviders(loop);
        int seconds = 0;
        long next = 0, end = 0;
        using var interval = Observable.Interval(TimeSpan.FromSeconds(1), frames.Timers).Subscribe(_ => seconds++);
        // Throws whenever it fires, which must not stop the other timer.
        using var failing = Observable.Interval(TimeSpan.FromSeconds(0.5), frames.Timers)
            .Subscribe(_ => throw new InvalidOperationException());
        Step(10);
        Observable.NextFrame(frames.Update).Subscribe(_ => next = loop.Clock.Frame);
        Observable.NextFrame(frames.EndOfFrame).Subscribe(_ => end = loop.Clock.Frame);
        Step(19);
        // Both were subscribed after frame 10 and are served in frame 11. At frame 29 the first
        // second isn't full yet.
        Assert.Equal((0, 11, 11), (seconds, next, end));
        Step(1);
        Assert.Equal(1, seconds);
        Step(60);
        Assert.Equal(3, seconds);
        interval.Dispose();
        Step(60);
        Assert.Equal(3, seconds);
    }
}
