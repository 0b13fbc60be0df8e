using Loom.Frames;
using Loom.Signals;
using Serilog.Core;
using Serilog.Events;
using Tilewake.Messages;

namespace Tilewake.Persistence;

public interface ICrashChecker
{
    /// <summary>Something went wrong in this world that nobody expected. Another world that takes its place begins without it.</summary>
    bool HasExceptions { get; set; }
}

/// <summary>
/// Hears of every exception that is logged as an error. After the first one the last good save of its world is left alone, and the player is
/// told.
/// </summary>
public sealed class CrashChecker : ICrashChecker, IDisposable
{
    sealed class Listener : ILogEventSink
    {
        public void Emit(LogEvent entry)
        {
            if (entry is { Level: >= LogEventLevel.Error, Exception: not null }) Logged?.Invoke();
        }
    }

    readonly SignalBus signalBus;
    readonly IDisposable hook;
    volatile bool hasExceptions;
    bool isTold;

    public CrashChecker(SignalBus signalBus, FrameLoop loop)
    {
        this.signalBus = signalBus;
        Logged += OnLogged;
        hook = loop.Add(FramePhase.EndOfFrame, Tell, 100);
    }

    static event Action? Logged;

    /// <summary>Belongs into the log of the program.</summary>
    public static ILogEventSink Sink { get; } = new Listener();

    public bool HasExceptions
    {
        get => hasExceptions;
        set
        {
            hasExceptions = value;
            isTold = false;
        }
    }

    void OnLogged() => hasExceptions = true;

    void Tell()
    {
        if (!hasExceptions || isTold) return;
        isTold = true;
        signalBus.Fire(ErrorTexts.AutoSaveStopped);
    }

    public void Dispose()
    {
        Logged -= OnLogged;
        hook.Dispose();
    }
}
