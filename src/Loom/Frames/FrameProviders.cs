using R3;
using Serilog;

namespace Loom.Frames;

/// <summary>
/// The frames and timers of one game for the observables of R3. Each game has its own, so several can run in one process.
/// </summary>
public sealed class FrameProviders
{
    readonly Runner update, endOfFrame;

    // Without this, exceptions of subscribers would only go to the console
    static FrameProviders() =>
        ObservableSystem.RegisterUnhandledExceptionHandler(e => Log.Error(e, "[FrameProviders] A subscriber failed"));

    public FrameProviders(FrameLoop loop)
    {
        update = new(loop.Clock);
        endOfFrame = new(loop.Clock);
        Timers = new(loop.Clock);
        loop.Add(FramePhase.Update, Timers.Run, -100);
        loop.Add(FramePhase.Update, update.Run, -90);
        loop.Add(FramePhase.EndOfFrame, endOfFrame.Run, -100);
    }

    public FrameProvider Update => update;
    public FrameProvider EndOfFrame => endOfFrame;

    /// <summary>Timers that count the frames of the game, so they don't depend on its time scale.</summary>
    public FrameTimers Timers { get; }

    sealed class Runner(Clock clock) : FrameProvider
    {
        readonly List<IFrameRunnerWorkItem?> items = [], added = [];

        public override long GetFrameCount() => clock.Frame;
        public override void Register(IFrameRunnerWorkItem callback) => added.Add(callback);

        public void Run()
        {
            items.AddRange(added);
            added.Clear();
            for (int i = 0; i < items.Count; i++)
            {
                bool goesOn = false;
                try { goesOn = items[i]!.MoveNext(clock.Frame); }
                catch (Exception e) { Log.Error(e, "[FrameProviders] A waiting action failed"); }
                if (!goesOn) items[i] = null;
            }
            items.RemoveAll(item => item is null);
        }
    }
}

/// <summary>The timers of one game. They fire in the update phase of the first frame that reaches their time.</summary>
public sealed class FrameTimers : TimeProvider
{
    readonly Clock clock;
    readonly List<Timer> timers = [];

    internal FrameTimers(Clock clock) => this.clock = clock;

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;
    public override long GetTimestamp() => (long)(clock.UnscaledTime * TimeSpan.TicksPerSecond);
    public override DateTimeOffset GetUtcNow() => DateTimeOffset.UnixEpoch.AddSeconds(clock.UnscaledTime);

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        var timer = new Timer(clock, callback, state);
        timers.Add(timer);
        timer.Change(dueTime, period);
        return timer;
    }

    internal void Run()
    {
        for (int i = 0; i < timers.Count; i++)
        {
            try { timers[i].Run(); }
            catch (Exception e) { Log.Error(e, "[FrameTimers] A timer failed"); }
        }
        timers.RemoveAll(timer => timer.IsDisposed);
    }

    sealed class Timer(Clock clock, TimerCallback callback, object? state) : ITimer
    {
        double due, period;

        public bool IsDisposed { get; private set; }

        public bool Change(TimeSpan dueTime, TimeSpan period)
        {
            due = dueTime < TimeSpan.Zero ? double.PositiveInfinity : clock.UnscaledTime + dueTime.TotalSeconds;
            this.period = period <= TimeSpan.Zero ? double.PositiveInfinity : period.TotalSeconds;
            return !IsDisposed;
        }

        public void Run()
        {
            // Sums of times have rounding errors, so a little early counts as on time
            if (IsDisposed || clock.UnscaledTime < due - 1e-6) return;
            due += period;
            callback(state);
        }

        public void Dispose() => IsDisposed = true;

        public ValueTask DisposeAsync()
        {
            Dispose();
            return ValueTask.CompletedTask;
        }
    }
}
