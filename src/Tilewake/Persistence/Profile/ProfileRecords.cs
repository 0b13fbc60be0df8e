namespace Tilewake.Persistence;

// The player's profile as it lies in its files

/// <param name="Technologies">Older versions saved them only in <see cref="TechnologiesVo"/>.</param>
public sealed record BalanceVo(int Points, int Energy, TechnologyId[]? Technologies = null);

/// <param name="DateTimeTicks">The day of the collection, in steps of 100 ns since the year 1.</param>
public sealed record DailyEnergyStateVo(long DateTimeTicks, int Collected);

public sealed record TechnologiesVo(EEraType Era, TechnologyId[] Technologies);

public sealed record SlotMachineStateVo(int SpinsWin, int SpinsMegaWin, EReelGroupType PreviousReelsType, EReelGroupType CurrentReelsType);

public readonly record struct SecondsVo(int Value);

public readonly record struct UnlockedToolVo(EToolType ToolType, SecondsVo RemainingTimeS);

public sealed record UnlockedToolsVo(UnlockedToolVo[] Tools);

/// <param name="Watched">Videos that were watched for the slot.</param>
public readonly record struct UnlockedWorldSlot(int SlotId, int Watched);

public sealed record UnlockedWorldSlotsVo(UnlockedWorldSlot[] Slots);

/// <summary>The file of this record exists only if the tutorial is done.</summary>
public sealed record TutorialDto(Version version);
