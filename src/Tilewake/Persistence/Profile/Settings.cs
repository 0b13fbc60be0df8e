using System.Text.Json.Serialization;

namespace Tilewake.Persistence;

// What the player sets in the settings window. A new setting is a value in one of these records, with a default because older files don't
// have it; PlayerSettings does the rest. Numbers run from 0 to 1, as sliders give them

public sealed record AudioSettingDto(float MasterVolume) : ISettings;

public sealed record LanguageSettingsDto(ELanguage Language) : ISettings;

// A new record needs its file too

public sealed class AudioSettingDao(DataFiles files)
    : ASettingsDao<AudioSettingDto>(files, "audio_settings", SettingsJson.Default.AudioSettingDto);

public sealed class LanguageSettingsDao(DataFiles files)
    : ASettingsDao<LanguageSettingsDto>(files, "language_settings", SettingsJson.Default.LanguageSettingsDto);

[JsonSourceGenerationOptions(PropertyNamingPolicy = JsonKnownNamingPolicy.CamelCase)]
[JsonSerializable(typeof(AudioSettingDto))]
[JsonSerializable(typeof(LanguageSettingsDto))]
sealed partial class SettingsJson : JsonSerializerContext;
