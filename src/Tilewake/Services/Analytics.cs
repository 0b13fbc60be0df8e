using System.Text.Json.Nodes;
using R3;
using Serilog;
using Tilewake.Messages;

namespace Tilewake.Services;

/// <summary>
/// Names the range in which a number lies, so that analytics can count ranges (a histogram) and not single numbers. Not in use.
/// </summary>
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

/// <summary>Posts events to the publisher's server.</summary>
public sealed class SdkAnalyticWrapper(AnalyticSdkSettings settings, GameOptions options) : IAnalyticWrapper, IDisposable
{
    readonly Outbox outbox = new(settings.Url, "application/json");

    public void Event(string key, IReadOnlyDictionary<string, object> parameters)
    {
        if (!outbox.IsOpen) return;
        var text = new JsonObject { ["event"] = key, ["version"] = options.Version, ["parameters"] = ToJson(parameters) };
        outbox.Post(() => text.ToJsonString());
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
