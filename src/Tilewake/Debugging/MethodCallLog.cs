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
        var (method, arguments) = (signal.ReturnMessage.MethodInfo, signal.ReturnMessage.Args);
        Log.Information("[{Service:l}] {Method:l}({Arguments:l}) {Result}", method.DeclaringType!.Name, method.Name, string.Join(", ", arguments),
            signal.ReturnMessage.ReturnValue);
    });

    public void Dispose() => subscription.Dispose();
}
