using System.Text.Json;
using System.Text.Json.Serialization;

namespace Tilewake.Persistence;

// What the player sets in the settings window. A new setting is a value in one of these records, with a default because older files don't
// have it; PlayerSettings does the rest. Numbers run from 0 to 1, as sliders give them

public sealed record AudioSettingDto(float MasterVolume) : ISettings;

public sealed record LanguageSettingsDto(ELanguage Language) : ISettings;

// A new record also needs a class like these, which names its file

public sealed class AudioSettingDao(DataFiles files)
    : ASettingsDao<AudioSettingDto>(files, "audio_settings", SettingsJson.Default.AudioSettingDto);

public sealed class LanguageSettingsDao(DataFiles files)
    : ASettingsDao<LanguageSettingsDto>(files, Filename, SettingsJson.Default.LanguageSettingsDto)
{
    const string Filename = "language_settings";

    /// <summary>
    /// The language that is saved in a folder. Another copy of the game may be using the folder, and can replace the file.
    /// </summary>
    /// <returns>Null if it can't be read.</returns>
    public static ELanguage? Peek(string dataFolder)
    {
        foreach (string ending in (ReadOnlySpan<string>)["", FileUtils.Backup])
        {
            try
            {
                byte[] bytes = Read(Path.Combine(dataFolder, Filename + ending));
                if (JsonSerializer.Deserialize(bytes, SettingsJson.Default.LanguageSettingsDto) is { } saved) return saved.Language;
            }
            catch (Exception e) when (e is JsonException || Patience.MayPass(e)) { }
        }
        return null;
    }

    static byte[] Read(string path)
    {
        using var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
        byte[] bytes = new byte[file.Length];
        file.ReadExactly(bytes);
        return bytes;
    }
}

[JsonSourceGenerationOptions(PropertyNamingPolicy = JsonKnownNamingPolicy.CamelCase)]
[JsonSerializable(typeof(AudioSettingDto))]
[JsonSerializable(typeof(LanguageSettingsDto))]
sealed partial class SettingsJson : JsonSerializerContext;
