/*
 * Holds the general settings table and a second, more tolerant way to read one part of it.
 * GameSettingsTable is deserialised as a whole and serves several settings interfaces from one
 * object. RemoteLogAddress walks the same file by itself and needs neither the other tables nor a
 * valid rest of this one.
 */
using System.Text.Json;
using Tilewake.Frame;
using Tilewake.Outside;
using Tilewake.Persistence;
using Tilewake.Presentation;
using Tilewake.Services;
using Tilewake.Tools;

namespace Tilewake.Wiring;

public sealed record GameSettingsTable(MapSetting MapSetting, int TutorialSeed, string DefaultBrushName, int DefaultBrushSize,
    SlotVo[] SaveSlots, CloudSettings Clouds, RemoteLogSetting RemoteLog)
    : IMapSettings, ITutorialSettings, IBrushSettings, ISaveSlotsDatabase, ICloudDatabase, IRemoteLogSettings, ITable
{
    int ISaveSlotsDatabase.Count => SaveSlots.Length;
    public SlotVo GetSlot(int index) => SaveSlots[index];

    public void Check(TableCheck check)
    {
        // 64 by 128 passes; 48 fails because it is no power of two, and 16 because it is below 32.
        check.That(int.IsPow2(MapSetting.Width) && int.IsPow2(MapSetting.Height) && MapSetting.Width >= 32 && MapSetting.Height >= 32,
            "mapSetting", "both sides must be powers of two from 32 on");
        check.Address(RemoteLog.Host, "remoteLog");
    }
}

/// <summary>
/// Reads only the address of the log server, whatever else is wrong in the tables: so the server learns why the game didn't start.
/// </summary>
sealed class RemoteLogAddress(IAssets assets) : IRemoteLogSettings
{
    /// <summary>
    /// Read once, on construction. If nothing can be read, host and the other field are empty
    /// strings, not null.
    /// </summary>
    public RemoteLogSetting RemoteLog { get; } = Read(assets.Path("tables", "settings.json")) ?? new("", "");

    static RemoteLogSetting? Read(string path)
    {
        try
        {
            var reader = new Utf8JsonReader(File.ReadAllBytes(path), new() { CommentHandling = JsonCommentHandling.Skip });
            // Depth 1 means a property of the root object, so a remoteLog nested deeper is passed
            // over. Deserialize moves from the name to its value by itself. Reading ends there, so
            // a fault further down the file does no harm, while one before it leads to null.
            while (reader.Read())
                if (reader is { TokenType: JsonTokenType.PropertyName, CurrentDepth: 1 } && reader.ValueTextEquals("remoteLog"u8))
                    return JsonSerializer.Deserialize(ref reader, GameTableJson.Default.RemoteLogSetting);
        }
        catch (Exception e) when (e is JsonException or IOException or UnauthorizedAccessException) { }
        return null;
    }
}
