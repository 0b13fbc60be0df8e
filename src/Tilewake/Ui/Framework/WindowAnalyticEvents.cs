/*
 * Turns the show and close signals of one layer into analytics events by window name. A window
 * that WindowsController closes and reopens while removing one beneath it is therefore reported
 * both times.
 */
using Loom.Signals;
using R3;
using Tilewake.Messages;

namespace Tilewake.Ui.Framework;

/// <summary>Reports each window that opens or closes on a layer.</summary>
public sealed class WindowAnalyticEvents(SignalBus signalBus, EWindowLayer layer) : IInitializable, IDisposable
{
    IDisposable subscriptions = Disposable.Empty;

    public void Initialize() => subscriptions = Disposable.Combine(
        signalBus.Subscribe<SignalShowWindow>(signal => AnalyticsEvents.WindowOpen(signal.Window.Name), layer),
        signalBus.Subscribe<SignalCloseWindow>(signal => AnalyticsEvents.WindowClose(signal.Window.Name), layer));

    public void Dispose() => subscriptions.Dispose();
}
