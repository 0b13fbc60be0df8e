using Loom.Signals;
using R3;
using Serilog;

namespace Tilewake.Debugging;

/// <summary>Writes the calls that proxies tell of to the log, with what came of them.</summary>
public sealed class MethodCallLog(SignalBus signalBus) : IInitializable, IDisposable
{
    IDisposable subscription = Disposable.Empty;

    public void Initialize() => subscription = signalBus.Subscribe<SignalMethodAfter>(signal =>
    {
        var (method, arguments) = (signal.ReturnMessage.MethodInfo, signal.ReturnMessage.Args);
        Log.Information("[{Service:l}] {Method:l}({Arguments:l}) {Result}", method.DeclaringType!.Name, method.Name, string.Join(", ", arguments),
            signal.ReturnMessage.ReturnValue);
    });

    public void Dispose() => subscription.Dispose();
}
