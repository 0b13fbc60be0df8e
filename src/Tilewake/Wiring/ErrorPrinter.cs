using Serilog;
using Serilog.Core;
using Serilog.Events;

namespace Tilewake.Wiring;

/// <summary>
/// The log of a benchmark or another program that runs the game without a player: it prints each error once. After an error such a program
/// should end with the exit code 1, since its results may look right.
/// </summary>
public sealed class ErrorPrinter : ILogEventSink
{
    readonly HashSet<string> printed = [];

    public ErrorPrinter() => Log.Logger = new LoggerConfiguration().MinimumLevel.Error().WriteTo.Sink(this).CreateLogger();

    public bool HasErrors => printed.Count > 0;

    public void Emit(LogEvent entry)
    {
        // The same fault may name another unit each time
        string fault = $"{entry.MessageTemplate.Text} {entry.Exception?.GetType()} {entry.Exception?.StackTrace}";
        lock (printed)
            if (printed.Add(fault)) Console.Error.WriteLine($"{entry.RenderMessage()}\n{entry.Exception}");
    }
}
