using Loom.Frames;
using Loom.Signals;
using Serilog.Core;
using Serilog.Events;
using Tilewake.Messages;

namespace Tilewake.Persistence;

public interface ICrashChecker
{
    /// <summary>Whether an unexpected error has happened in this world. It is false again when another world takes its place.</summary>
    bool HasExceptions { get; set; }
}

/// <summary>
/// Notices every exception that is logged as an error. After the first one the world is no longer saved automatically, so that its last
/// good save stays, and the player is told.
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

    /// <summary>Must be added to the program's logger.</summary>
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
