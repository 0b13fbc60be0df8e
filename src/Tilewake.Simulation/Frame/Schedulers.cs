using Loom.Frames;
using R3;
using Serilog;

namespace Tilewake.Frame;

/// <summary>
/// Can be called at a certain game time. Not in use: ILifeTimeService tells when some seconds are over, and an IntervalExecuteSystem runs
/// again and again.
/// </summary>
public interface IScheduled
{
    void OnSchedule();
}

/// <summary>Called in every frame from a certain game time on, until it is cancelled or sets a later time.</summary>
public interface ITimeScheduled : IScheduled
{
    float ScheduledTime { get; }
}

/// <summary>
/// Gets points for each second of game time. Once it has as many as it requires it is called, and then again each second until it lowers
/// <see cref="CurrentPoints"/> itself.
/// </summary>
public interface IPointScheduled : IScheduled
{
    int RequiredPoints { get; }
    int CurrentPoints { get; set; }

    /// <summary>Points a second.</summary>
    int Step { get; }
}

public interface ISchedulerService<in T> where T : IScheduled
{
    /// <returns>Dispose it to cancel.</returns>
    IDisposable Schedule(T scheduled);
}

public interface ITimeSchedulerService : ISchedulerService<ITimeScheduled>;

public interface IPointSchedulerService : ISchedulerService<IPointScheduled>;

/// <summary>A scheduled object as a node in the linked list of all scheduled ones.</summary>
public sealed class ScheduleObserver<T>(Action<ScheduleObserver<T>?> setRoot, T scheduled) : LinkedAction<ScheduleObserver<T>>(setRoot)
    where T : IScheduled
{
    public T Scheduled => scheduled;
}

/// <summary>Calls the scheduled objects, beginning with the one that was added last. If one throws, the others are still called.</summary>
public abstract class ASchedulerService<T>(FrameLoop loop) : ISchedulerService<T>, IInitializable, IDisposable where T : IScheduled
{
    IDisposable hook = Disposable.Empty;
    ScheduleObserver<T>? root;

    public void Initialize() => hook = loop.Add(FramePhase.Update, Tick);

    public IDisposable Schedule(T scheduled)
    {
        var observer = new ScheduleObserver<T>(newRoot => root = newRoot, scheduled);
        if (root is null) root = observer;
        else root.SetLast(observer);
        return observer;
    }

    protected virtual void Tick()
    {
        var observer = root;
        while (observer?.NextAction is { } next) observer = next;
        while (observer is not null)
        {
            // Read before the call, in which the observer may leave the list
            var previous = observer.PreviousAction;
            try
            {
                if (IsDue(observer.Scheduled)) observer.Scheduled.OnSchedule();
            }
            catch (Exception e) { Log.Error(e, "[{Scheduler}] {Scheduled} failed", GetType().Name, observer.Scheduled); }
            observer = previous;
        }
    }

    protected abstract bool IsDue(T scheduled);

    public void Dispose() => hook.Dispose();
}

public sealed class TimeSchedulerService(FrameLoop loop, ITimeProvider timeProvider)
    : ASchedulerService<ITimeScheduled>(loop), ITimeSchedulerService
{
    protected override bool IsDue(ITimeScheduled scheduled) => timeProvider.Time >= scheduled.ScheduledTime;
}

public sealed class PointSchedulerService(FrameLoop loop, ITimeProvider timeProvider)
    : ASchedulerService<IPointScheduled>(loop), IPointSchedulerService, IResetable
{
    float counted;
    int seconds;

    public void Reset() => counted = 0;

    protected override void Tick()
    {
        seconds = (int)(timeProvider.Time - counted);
        counted += seconds;
        if (seconds > 0) base.Tick();
    }

    protected override bool IsDue(IPointScheduled scheduled) =>
        (scheduled.CurrentPoints += seconds * scheduled.Step) >= scheduled.RequiredPoints;
}
