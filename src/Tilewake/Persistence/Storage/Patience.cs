namespace Tilewake.Persistence;

/// <summary>
/// Limits how long the game tries to open a file that another program is using. Virus scanners and backup programs release it after a
/// moment. Files that fail one after the other share the time, so that many of them take no longer than one.
/// </summary>
public sealed class Patience(int milliseconds)
{
    const int Step = 100, Calm = 1000;

    long first, last = -Calm;

    /// <summary>Waits a little after a failure.</summary>
    /// <param name="begun">When the try that failed began: a dying disk can take long to fail.</param>
    /// <returns>False when the time is over.</returns>
    public bool Wait(long begun)
    {
        if (begun - last >= Calm) first = begun;
        long now = last = Environment.TickCount64;
        if (now - first >= milliseconds) return false;
        Thread.Sleep(Step);
        return true;
    }

    /// <summary>Whether the fault may pass by itself.</summary>
    public static bool MayPass(Exception fault) => fault is IOException or UnauthorizedAccessException;
}
