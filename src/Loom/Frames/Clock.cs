namespace Loom.Frames;

/// <summary>
/// Game time. It moves by whole frames (a fixed timestep), never by what a wall clock says: a test can play minutes in a second.
/// </summary>
public sealed class Clock
{
    public const int FramesPerSecond = 30;
    public const float Step = 1f / FramesPerSecond;

    public long Frame { get; private set; }
    public double Time { get; private set; }
    public double UnscaledTime { get; private set; }
    public float DeltaTime { get; private set; }
    public float UnscaledDeltaTime { get; private set; }

    /// <summary>0 stands still, 1 is normal.</summary>
    public float TimeScale { get; set; } = 1;

    /// <summary>Each world begins at time 0, so that it develops the same way whatever ran before it.</summary>
    public void Restart() => Time = 0;

    /// <summary>Goes on by one frame. The frame loop calls it; so does code that steps a part of the game without the loop.</summary>
    public void Advance()
    {
        Frame++;
        UnscaledDeltaTime = Step;
        DeltaTime = Step * TimeScale;
        UnscaledTime = (double)Frame / FramesPerSecond;
        Time += DeltaTime;
    }
}
