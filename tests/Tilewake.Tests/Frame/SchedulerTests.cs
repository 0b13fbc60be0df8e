/*
 * Checks a scheduler by time and one by points on a FrameLoop stepped by hand, where about 30
 * steps make a second; the Alarm they share notes each ring and then cancels itself if it has a
 * Registration.
 */
using Loom.Frames;

namespace Tilewake.Tests.Frame;

public sealed class SchedulerTests
{
    readonly FrameLoop loop = new();

    sealed class Alarm(string name, List<string> rung) : ITimeScheduled, IPointScheduled
    {
        public IDisposable? Registration;
        public float ScheduledTime { get; init; }
        public int RequiredPoints { get; init; }
        public int CurrentPoints { get; set; }
        public int Step { get; init; }

        public void OnSchedule()
        {
            rung.Add(name);
            // Cancels from within the call, so the service must cope with losing a listener in the
            // middle of its pass.
            Registration?.Dispose();
        }
    }

    [Fact]
    public void A_listener_is_called_from_its_time_on_until_it_cancels()
    {
        var service = new TimeSchedulerService(loop, new LoomTimeProvider(loop.Clock));
        service.Initialize();
        var rung = new List<string>();
        Alarm once = new("once", rung) { ScheduledTime = 1 }, always = new("always", rung) { ScheduledTime = 1 };
        once.Registration = service.Schedule(once);
        service.Schedule(always);
        for (int i = 0; i < 29; i++) loop.Step();
        Assert.Empty(rung);
        for (int i = 0; i < 3; i++) loop.Step();
        // "always" was registered last and rings first. Take(3) leaves open whether rounding puts
        // the first ring one step later.
        Assert.Equal(["always", "once", "always"], rung.Take(3));
        Assert.Single(rung, "once");
    }

    [Fact]
    public void Points_grow_by_whole_seconds()
    {
        var service = new PointSchedulerService(loop, new LoomTimeProvider(loop.Clock));
        service.Initialize();
        var rung = new List<string>();
        var alarm = new Alarm("full", rung) { RequiredPoints = 5, Step = 2 };
        alarm.Registration = service.Schedule(alarm);
        for (int i = 0; i < 80; i++) loop.Step();
        // 80 steps hold 2 whole seconds, so 2 * 2 = 4 points, short of the 5 required.
        Assert.Equal((4, 0), (alarm.CurrentPoints, rung.Count));
        for (int i = 0; i < 45; i++) loop.Step();
        // The third second brings 6 points and the ring. The alarm has then cancelled itself, so
        // the fourth adds nothing.
        Assert.Equal((6, 1), (alarm.CurrentPoints, rung.Count));
    }
}
