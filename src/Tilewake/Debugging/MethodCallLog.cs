/*
 * Writes one log line for each SignalMethodAfter that arrives on the signal bus between Initialize
 * and Dispose.
 */
using Loom.Signals;
using R3;
using Serilog;

namespace Tilewake.Debugging;

/// <summary>Logs the calls that proxies report, with their results.</summary>
public sealed class MethodCallLog(SignalBus signalBus) : IInitializable, IDisposable
{
    IDisposable subscription = Disposable.Empty;

    public void Initialize() => subscription = signalBus.Subscribe<SignalMethodAfter>(signal =>
    {
        var call = signal.ReturnMessage;
        // The format "l" prints strings without quotes; the result lacks it, so a returned string
        // keeps its quotes.
        Log.Information("[{Service:l}] {Method:l}({Arguments:l}) {Result}", call.MethodInfo.DeclaringType!.Name, call.MethodInfo.Name,
            string.Join(", ", call.Args), call.ReturnValue);
    });

    public void Dispose() => subscription.Dispose();
}
