namespace Tilewake.Persistence;

/// <summary>
/// How long a file is tried again that another program holds: virus scanners and backup programs let go of it after a moment. The time is for
/// all files that fail one after the other, so that many of them cost no more than one.
/// </summary>
public sealed class Patience(int milliseconds)
{
    const int Step = 100, Calm = 1000;

    long first, last = -Calm;

    /// <summary>Waits a little after a failure.</summary>
    /// <returns>False when it has lasted too long.</returns>
    public bool Wait()
    {
        long now = Environment.TickCount64;
        if (now - last >= Calm) first = now;
        last = now;
        if (now - first >= milliseconds) return false;
        Thread.Sleep(Step);
        return true;
    }

    /// <summary>Whether the fault may pass by itself.</summary>
    public static bool MayPass(Exception fault) => fault is IOException or UnauthorizedAccessException;
}
