/*
 * Takes over the static Log.Logger when created, and disposal sets it to none instead of restoring
 * an earlier logger.
 */
using Serilog;
using Serilog.Core;
using Serilog.Events;

namespace Tilewake.Tests;

/// <summary>Collects all log lines until it is disposed.</summary>
public sealed class LogLines : ILogEventSink, IDisposable
{
    public LogLines() => Log.Logger = new LoggerConfiguration().WriteTo.Sink(this).CreateLogger();

    public List<string> Lines { get; } = [];

    public void Emit(LogEvent entry) => Lines.Add(entry.RenderMessage());

    public void Dispose() => Log.Logger = Logger.None;
}
