using System.Collections.Concurrent;
using System.Net.NetworkInformation;
using System.Runtime.InteropServices;
using System.Text.Json;
using System.Text.Json.Serialization;
using Loom.Frames;
using Serilog.Core;
using Serilog.Events;
using Serilog.Formatting.Display;
using Tilewake.Persistence;

namespace Tilewake.Services;

/// <param name="Host">The address that errors are posted to. Without one nothing leaves the player's machine.</param>
/// <param name="Source">The game's name on that server.</param>
public sealed record RemoteLogSetting(string Host, string Source);

public interface IRemoteLogSettings
{
    RemoteLogSetting RemoteLog { get; }
}

/// <summary>The urgency of a message. The numbers are those of syslog.</summary>
public enum EGelfLevel { Emergency, Alert, Critical, Error, Warning, Notice, Informational, Debug }

/// <summary>One message in GELF, the format of the log server.</summary>
public sealed record GelfMessage(
    [property: JsonPropertyName("version")] string Version,
    [property: JsonPropertyName("source")] string Source,
    [property: JsonPropertyName("short_message")] string ShortMessage,
    [property: JsonPropertyName("timestamp")] long Timestamp,
    [property: JsonPropertyName("level")] EGelfLevel Level,
    [property: JsonPropertyName("_platform")] string Platform,
    [property: JsonPropertyName("_os")] string OS,
    [property: JsonPropertyName("_os_version")] string OSVersion,
    [property: JsonPropertyName("_device")] string Device,
    [property: JsonPropertyName("_device_uid")] string DeviceUid,
    [property: JsonPropertyName("_resolution")] string Resolution,
    [property: JsonPropertyName("_app_version")] string AppVersion,
    [property: JsonPropertyName("_app_id")] string AppID,
    [property: JsonPropertyName("_app_name")] string AppName,
    [property: JsonPropertyName("_cpu")] string CPU,
    [property: JsonPropertyName("_opengl")] string Opengl,
    [property: JsonPropertyName("_memory_size")] string MemorySize,
    [property: JsonPropertyName("_gpu_memory_size")] string GPUMemorySize,
    [property: JsonPropertyName("_battery")] string Battery,
    [property: JsonPropertyName("_orientation")] string Orientation,
    [property: JsonPropertyName("_online")] string Online,
    [property: JsonPropertyName("_session")] string Session,
    [property: JsonPropertyName("_logType")] string LogType,
    [property: JsonPropertyName("_stack_trace")] string StackTrace);

/// <summary>Of the log lines of denied types, only errors are posted to the server.</summary>
public interface IGelfLogger
{
    IGelfLogger AddDeniedType<T>();
    IGelfLogger AddDeniedName(string typeName);

    /// <summary>Denies all types of a namespace, without those of the namespaces in it.</summary>
    IGelfLogger AddDeniedNamespace(string name);
}

/// <summary>
/// Posts errors, and information that starts with the name of a type, to a log server, if the settings name one. After the first exception
/// of a run only the one that ends the program is posted, since the others seldom say anything new.
/// </summary>
public sealed class GelfLogger : IGelfLogger, IDisposable
{
    const string SESSION_SAVE_KEY = "GelfLogger.Session.Number", DeviceKey = "GelfLogger.Device";
    const string Unknown = "Unknown";

    sealed class Listener : ILogEventSink, IDisposable
    {
        public void Emit(LogEvent entry) => latest?.OnLogged(entry);

        // At the end of the program there is a little time to post the messages that are still waiting
        public void Dispose()
        {
            if (latest is not { outbox: var outbox }) return;
            latest = null;
            outbox.Flush(TimeSpan.FromSeconds(2));
            outbox.Dispose();
        }
    }

    // Puts no quotes around the values in a message, unlike LogEvent.RenderMessage. Otherwise IsDenied would not find the type that a
    // message begins with
    static readonly MessageTemplateTextFormatter message = new("{Message:lj}");

    static GelfLogger? latest;

    readonly ConcurrentDictionary<string, bool> denied = [];
    readonly Outbox outbox;
    readonly GelfMessage form;
    int hasException;
    bool isOver;

    public GelfLogger(IRemoteLogSettings settings, IPlayerPrefsManager preferences, GameOptions options, IHost screen)
    {
        var (address, source) = settings.RemoteLog;
        int session = preferences.GetInt(SESSION_SAVE_KEY) + 1;
        // A random id tells machines apart as well as a real one, and reveals nothing about them
        string device = preferences.GetString(DeviceKey, Guid.NewGuid().ToString("N"));
        string system = OperatingSystem.IsWindows() ? "Windows" : OperatingSystem.IsMacOS() ? "OSX" : "Linux";
        form = new("1.1", source, "", 0, default, system, system, RuntimeInformation.OSDescription, Unknown, device,
            $"{screen.ScreenSize.x} x {screen.ScreenSize.y}", options.Version, nameof(Tilewake), nameof(Tilewake),
            RuntimeInformation.ProcessArchitecture.ToString(), Unknown,
            (GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20).ToString(), "0", "-1.00", Unknown, "", session.ToString(), "", "");
        outbox = new(address, "application/x-www-form-urlencoded");
        latest = outbox.IsOpen ? this : null;
        if (!outbox.IsOpen) return;
        preferences.SetInt(SESSION_SAVE_KEY, session);
        preferences.SetString(DeviceKey, device);
        preferences.Save();
    }

    /// <summary>Must be added to the program's logger.</summary>
    public static ILogEventSink Sink { get; } = new Listener();

    public IGelfLogger AddDeniedType<T>() => AddDeniedName(typeof(T).Name);

    public IGelfLogger AddDeniedName(string typeName)
    {
        denied.TryAdd(typeName, true);
        return this;
    }

    public IGelfLogger AddDeniedNamespace(string name)
    {
        foreach (var type in AppDomain.CurrentDomain.GetAssemblies().SelectMany(assembly => assembly.GetTypes()))
            if (type.Namespace == name) AddDeniedName(type.Name);
        return this;
    }

    void OnLogged(LogEvent entry)
    {
        if (entry.Level == LogEventLevel.Fatal) outbox.PostAtOnce(() => Write(entry));
        else if (!isOver && entry.Level is LogEventLevel.Information or LogEventLevel.Error && IsBeforeException(entry))
            outbox.Post(() => Write(entry));
    }

    // The first exception is the last entry that is posted
    bool IsBeforeException(LogEvent entry) =>
        entry is { Level: LogEventLevel.Error, Exception: not null } ? Interlocked.Exchange(ref hasException, 1) == 0 : hasException == 0;

    /// <returns>Null if the message isn't to be posted.</returns>
    string? Write(LogEvent entry)
    {
        var rendered = new StringWriter();
        message.Format(entry, rendered);
        string text = rendered.ToString();
        if (entry.Level == LogEventLevel.Information && IsDenied(TagOf(text))) return null;
        var (level, type) = entry.Level == LogEventLevel.Information ? (EGelfLevel.Informational, "Log")
            : entry.Exception is null ? (EGelfLevel.Error, "Error") : (EGelfLevel.Critical, "Exception");
        return JsonSerializer.Serialize(form with
        {
            ShortMessage = text,
            Timestamp = entry.Timestamp.ToUnixTimeSeconds(),
            Level = level,
            LogType = type,
            Online = NetworkInterface.GetIsNetworkAvailable() ? "ReachableViaLocalAreaNetwork" : "NotReachable",
            StackTrace = entry.Exception?.ToString() ?? "",
        }, GelfJson.Default.GelfMessage);
    }

    // The name of the type stands in front: "[ToolService] ..."
    static string TagOf(string text)
    {
        int start = text.IndexOf('[');
        int end = text.IndexOf(']');
        return start >= 0 && end > start ? text[(start + 1)..end] : "";
    }

    bool IsDenied(string tag) => tag == "" || denied.ContainsKey(tag);

    /// <summary>The game has ended. Only an error that ends the program is still posted.</summary>
    public void Dispose() => isOver = true;
}

[JsonSourceGenerationOptions(PropertyNamingPolicy = JsonKnownNamingPolicy.CamelCase)]
[JsonSerializable(typeof(GelfMessage))]
sealed partial class GelfJson : JsonSerializerContext;
