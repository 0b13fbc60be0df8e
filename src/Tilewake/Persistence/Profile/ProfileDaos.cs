using Tilewake.Messages;

namespace Tilewake.Persistence;

// The small files of the player, each under its name in the data folder

public sealed class PreferencesDao(DataFiles files)
    : LocalStorageDao<Dictionary<string, string>>(files, "preferences", ProfileJson.Default.DictionaryStringString);

/// <summary>That the file exists means that the player has done the tutorial. Whoever deletes it sees the tutorial again.</summary>
public sealed class TutorialDao(DataFiles files)
    : LocalStorageDao<TutorialDto>(files, "tutorial", ProfileJson.Default.TutorialDto, backup: EBackup.None);

public sealed class BalanceStateDao(DataFiles files)
    : LocalStorageDao<BalanceVo>(files, "balance", ProfileJson.Default.BalanceVo, ErrorTexts.CoinsLost);

public sealed class DailyEnergyStateDao(DataFiles files)
    : LocalStorageDao<DailyEnergyStateVo>(files, "daily_energy", ProfileJson.Default.DailyEnergyStateVo);

public sealed class TechnologiesStateDao(DataFiles files)
    : LocalStorageDao<TechnologiesVo>(files, "technologies", ProfileJson.Default.TechnologiesVo);

public sealed class SlotMachineStateDao(DataFiles files)
    : LocalStorageDao<SlotMachineStateVo>(files, "slot_machine", ProfileJson.Default.SlotMachineStateVo);

public sealed class UnlockedToolsDao(DataFiles files)
    : LocalStorageDao<UnlockedToolsVo>(files, "unlocked_tools", ProfileJson.Default.UnlockedToolsVo);

public sealed class UnlockedWorldSlotsDao(DataFiles files)
    : LocalStorageDao<UnlockedWorldSlotsVo>(files, "unlocked_world_slots", ProfileJson.Default.UnlockedWorldSlotsVo);
