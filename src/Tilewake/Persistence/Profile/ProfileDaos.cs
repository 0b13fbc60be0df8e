using Tilewake.Presentation;
using Tilewake.Services;
using Tilewake.Tutorial;

namespace Tilewake.Persistence;

// The small files of the player, each under its name in the data folder

public sealed class PreferencesDao(GameOptions options)
    : LocalStorageDao<Dictionary<string, string>>(options, "preferences", ProfileJson.Default.DictionaryStringString);

public sealed class LanguageSettingsDao(GameOptions options)
    : LocalStorageDao<LanguageSettingsDto>(options, "language_settings", ProfileJson.Default.LanguageSettingsDto);

public sealed class AudioSettingDao(GameOptions options)
    : LocalStorageDao<AudioSettingDto>(options, "audio_settings", ProfileJson.Default.AudioSettingDto);

public sealed class TutorialDao(GameOptions options)
    : LocalStorageDao<TutorialDto>(options, "tutorial", ProfileJson.Default.TutorialDto);

public sealed class BalanceStateDao(GameOptions options, FileWriter files)
    : ProfileDao<BalanceVo>(options, "balance", ProfileJson.Default.BalanceVo, files);

public sealed class DailyEnergyStateDao(GameOptions options, FileWriter files)
    : ProfileDao<DailyEnergyStateVo>(options, "daily_energy", ProfileJson.Default.DailyEnergyStateVo, files);

public sealed class TechnologiesStateDao(GameOptions options, FileWriter files)
    : ProfileDao<TechnologiesVo>(options, "technologies", ProfileJson.Default.TechnologiesVo, files);

public sealed class SlotMachineStateDao(GameOptions options, FileWriter files)
    : ProfileDao<SlotMachineStateVo>(options, "slot_machine", ProfileJson.Default.SlotMachineStateVo, files);

public sealed class UnlockedToolsDao(GameOptions options, FileWriter files)
    : ProfileDao<UnlockedToolsVo>(options, "unlocked_tools", ProfileJson.Default.UnlockedToolsVo, files);

public sealed class UnlockedWorldSlotsDao(GameOptions options, FileWriter files)
    : ProfileDao<UnlockedWorldSlotsVo>(options, "unlocked_world_slots", ProfileJson.Default.UnlockedWorldSlotsVo, files);
