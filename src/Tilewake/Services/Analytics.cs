using System.Text.Json.Nodes;
using R3;
using Serilog;
using Tilewake.Ui.Framework;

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

    /// <summary>An event with one parameter that is only a word.</summary>
    public static void Event(string key, string parameter) => Event(key, (parameter, ""));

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
    public static void Purchase(string purchaseId) => Analytics.Event("purchase", purchaseId);
    public static void WatchAdForUnlockSlot(int slotId, int watchCount) =>
        Analytics.Event("ad.video.unlock", ("WorldSlots", new Dictionary<string, object> { ["Slot_" + slotId] = watchCount }));
    public static void CoinSpend(EPlaceType placeType, string parameter = "") =>
        Analytics.Event("coin.spend", (placeType.ToString(), parameter));
    public static void CoinGet(EPlaceType placeType, string parameter = "") =>
        Analytics.Event("coin.get", (placeType.ToString(), parameter));
    public static void AppReview(string step, Enum status) =>
        Analytics.Event("app.review", (step, new Dictionary<string, object> { ["status"] = status.ToString() }));
}

/// <summary>Numbers as the groups in which they are counted.</summary>
public static class AnalyticUtils
{
    static readonly (int From, string Label)[] delays =
    [
        (5, "5-9"), (10, "10-14"), (15, "15-19"), (20, "20-29"), (30, "30-59"), (60, "60-119"), (120, "120-199"), (200, "200-299"),
        (300, "300+"),
    ];
    static readonly (int From, string Label)[] shortDelays = [(2, "2-4"), (5, "5-9"), (10, "10-19"), (20, "20-49"), (50, "50+")];

    static string Find((int From, string Label)[] groups, int value, string lowest) =>
        Array.FindLast(groups, group => value >= group.From).Label ?? lowest;

    public static string Get1To300Delay(int value) => Find(delays, value, "1-4");
    public static string Get0To300Delay(int value) => Find(delays, value, "0-4");
    public static string Get0To50Delay(int value) => Find(shortDelays, value, "0-1");

    /// <param name="part">From 0 to 1.</param>
    public static string GetPercentsDelay(float part)
    {
        int ten = Math.Min(9, (int)MathF.Round(Math.Clamp(part, 0, 1) / 0.1f));
        return ten == 9 ? "90-100%" : $"{ten * 10}-{ten * 10 + 9}%";
    }
}

/// <summary>Writes events to the log of the developers.</summary>
public sealed class EditorAnalyticWrapper : IAnalyticWrapper
{
    public void Event(string key, IReadOnlyDictionary<string, object> parameters)
    {
        if (parameters.Count == 0) Log.Debug("[EditorAnalyticWrapper] {Key:l}", key);
        else Log.Debug("[EditorAnalyticWrapper] Key: {Key:l} Parameters: {Parameters:l}", key, ToText(parameters));
    }

    static string ToText(object value) => value is IReadOnlyDictionary<string, object> parameters
        ? $"{{{string.Join(',', parameters.Select(p => $"{p.Key}={ToText(p.Value)}"))}}}" : $"{value}";
}

/// <param name="Url">Where events are posted to. Without it nothing leaves the player's machine.</param>
public sealed record AnalyticSdkSettings(string Url);

/// <summary>Posts events to the publisher's own counter.</summary>
public sealed class SdkAnalyticWrapper(AnalyticSdkSettings settings, GameOptions options) : IAnalyticWrapper, IDisposable
{
    readonly Outbox outbox = new(settings.Url);

    public void Event(string key, IReadOnlyDictionary<string, object> parameters)
    {
        if (!outbox.IsOpen) return;
        var text = new JsonObject { ["event"] = key, ["version"] = options.Version, ["parameters"] = ToJson(parameters) };
        outbox.Post(text.ToJsonString(), "application/json");
    }

    static JsonNode? ToJson(object value) => value switch
    {
        IReadOnlyDictionary<string, object> parameters =>
            new JsonObject(parameters.Select(p => KeyValuePair.Create(p.Key, ToJson(p.Value)))),
        int number => number,
        _ => value.ToString(),
    };

    public void Dispose() => outbox.Dispose();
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
