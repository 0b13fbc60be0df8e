using System.Text.Json.Serialization;

namespace Tilewake.Persistence;

/// <summary>The JSON format of the player's small files: enumerations are numbers, unknown members are ignored.</summary>
[JsonSourceGenerationOptions(PropertyNamingPolicy = JsonKnownNamingPolicy.CamelCase)]
[JsonSerializable(typeof(BalanceVo))]
[JsonSerializable(typeof(DailyEnergyStateVo))]
[JsonSerializable(typeof(TechnologiesVo))]
[JsonSerializable(typeof(SlotMachineStateVo))]
[JsonSerializable(typeof(UnlockedToolsVo))]
[JsonSerializable(typeof(UnlockedWorldSlotsVo))]
[JsonSerializable(typeof(TutorialDto))]
[JsonSerializable(typeof(Dictionary<string, string>))]
sealed partial class ProfileJson : JsonSerializerContext;
