using Serilog;

namespace Tilewake.Messages;

/// <summary>One receiver of events.</summary>
public interface IAnalyticWrapper
{
    void Event(string key, IReadOnlyDictionary<string, object> parameters);
}

/// <summary>
/// Sends events of the game to all receivers. These are static: if another game starts in the same process, its receivers replace them.
/// </summary>
public sealed class Analytics
{
    static IAnalyticWrapper[] wrappers = [];

    public Analytics(IEnumerable<IAnalyticWrapper> wrappers) => Analytics.wrappers = [.. wrappers];

    /// <summary>An event with one parameter that has a name and no value.</summary>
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
