using R3;
using Serilog;

namespace Tilewake.Services;

/// <summary>One receiver of events.</summary>
public interface IAnalyticWrapper
{
    void Event(string key, IReadOnlyDictionary<string, object> parameters);
}

/// <summary>Hands events of the game to whoever is there to hear them. The latest started game decides who that is.</summary>
public sealed class Analytics
{
    static IAnalyticWrapper[] wrappers = [];

    public Analytics(IEnumerable<IAnalyticWrapper> wrappers) => Analytics.wrappers = [.. wrappers];

    public static void Event(string key, params (string Name, object Value)[] parameters)
    {
        if (wrappers.Length == 0) return;
        var named = parameters.ToDictionary(p => p.Name, p => p.Value);
        foreach (var wrapper in wrappers)
        {
            try { wrapper.Event(key, named); }
            catch (Exception e) { Log.Error(e, "[Analytics] {Wrapper} failed", wrapper.GetType().Name); }
        }
    }
}

/// <summary>Where coins are won and spent.</summary>
public enum EPlaceType { Technology, SlotMachine, Purchase }

/// <summary>Events that several places send.</summary>
public static class AnalyticsEvents
{
    public static void WindowOpen(string windowName) => WindowEvent(windowName, "Open");
    public static void WindowClose(string windowName) => WindowEvent(windowName, "Close");
    public static void WindowEvent(string windowName, string eventName) => Analytics.Event("window", (windowName, eventName));
    public static void LearnTechnology(string technologyName) => Analytics.Event("technologies", ("Learn", technologyName));
    public static void SpinEvent(bool isAutoSpin, int bet) => Analytics.Event("spin", (isAutoSpin ? "AutoSpin" : "Button", bet.ToString()));
    public static void Purchase(string purchaseId) => Analytics.Event("purchase", (purchaseId, ""));
    public static void CoinSpend(EPlaceType placeType, string parameter = "") =>
        Analytics.Event("coin.spend", (placeType.ToString(), parameter));
    public static void CoinGet(EPlaceType placeType, string parameter = "") =>
        Analytics.Event("coin.get", (placeType.ToString(), parameter));
    public static void AppReview(string step, Enum status) =>
        Analytics.Event("app.review", (step, new Dictionary<string, object> { ["status"] = status.ToString() }));
}

/// <summary>Writes events to the log. Nothing leaves the player's machine.</summary>
public sealed class EditorAnalyticWrapper : IAnalyticWrapper
{
    public void Event(string key, IReadOnlyDictionary<string, object> parameters) =>
        Log.Debug("[Analytics] {Key} {Parameters}", key, parameters);
}

/// <summary>Reports each window that opens or closes on a layer.</summary>
public sealed class WindowAnalyticEvents(Loom.Signals.SignalBus signalBus, EWindowLayer layer) : IInitializable, IDisposable
{
    IDisposable subscriptions = Disposable.Empty;

    public void Initialize() => subscriptions = Disposable.Combine(
        signalBus.Subscribe<SignalShowWindow>(signal => AnalyticsEvents.WindowOpen(signal.Window.Name), layer),
        signalBus.Subscribe<SignalCloseWindow>(signal => AnalyticsEvents.WindowClose(signal.Window.Name), layer));

    public void Dispose() => subscriptions.Dispose();
}
