namespace Tilewake.Frame;

/// <summary>Calls UpdateInterval at regular intervals of game time, after a long frame several times.</summary>
public abstract class IntervalExecuteSystem : IInitializeSystem, IExecuteSystem
{
    readonly ITimeProvider timeProvider;
    float accumulator, interval;

    protected IntervalExecuteSystem(ITimeProvider timeProvider, float interval)
    {
        this.timeProvider = timeProvider;
        Interval = interval;
    }

    protected float Interval
    {
        get => interval;
        set => interval = value > 0 ? value : throw new ArgumentException($"[{GetType().Name}] Interval must be greater then zero");
    }

    protected virtual float Delta(ITimeProvider time) => time.DeltaTime;

    public virtual void Initialize() => accumulator = 0;

    public virtual void Execute()
    {
        accumulator += Delta(timeProvider);
        while (accumulator >= interval)
        {
            accumulator -= interval;
            UpdateInterval();
        }
    }

    protected abstract void UpdateInterval();
}

/// <summary>Keeps its pace when game time is slowed or sped up. In a pause it stands still, as all systems do.</summary>
public abstract class UnscaledIntervalExecuteSystem(ITimeProvider timeProvider, float interval)
    : IntervalExecuteSystem(timeProvider, interval)
{
    protected override float Delta(ITimeProvider time) => time.UnscaledDeltaTime;
}
