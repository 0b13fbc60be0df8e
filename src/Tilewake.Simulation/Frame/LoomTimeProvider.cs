using Loom.Frames;

namespace Tilewake.Frame;

public sealed class LoomTimeProvider(Clock clock) : ITimeProvider, IResetable
{
    public float Time => (float)clock.Time;
    public float UnscaledTime => (float)clock.UnscaledTime;
    public float DeltaTime => clock.DeltaTime;
    public float UnscaledDeltaTime => clock.UnscaledDeltaTime;
    public float FixedDeltaTime => Clock.Step;

    /// <summary>Each world begins at time 0. This runs before a saved world is read, since its tiles get times counted from now.</summary>
    public void Reset() => clock.Restart();
}

public sealed class DateTimeProvider : IDateTimeProvider
{
    public DateTime Now => DateTime.Now;
    public DateTime Today => DateTime.Today;
}
