using System.Text.Json;
using System.Text.Json.Serialization;
using Tilewake.Debugging;
using Tilewake.Presentation;
using Tilewake.Progression;
using Tilewake.Services;
using Tilewake.Tools;
using Tilewake.Ui.Screens;

namespace Tilewake.Wiring;

/// <summary>
/// The format of the table files: names in lower camel case, enum values as words. Unknown fields are errors, and so are missing ones
/// without a default.
/// </summary>
[JsonSourceGenerationOptions(
    PropertyNamingPolicy = JsonKnownNamingPolicy.CamelCase, UseStringEnumConverter = true,
    UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
    ReadCommentHandling = JsonCommentHandling.Skip, RespectRequiredConstructorParameters = true, RespectNullableAnnotations = true)]
[JsonSerializable(typeof(CameraTable))]
[JsonSerializable(typeof(LookTable))]
[JsonSerializable(typeof(GameSettingsTable))]
[JsonSerializable(typeof(ToolTable))]
[JsonSerializable(typeof(AudioTable))]
[JsonSerializable(typeof(ParticleTable))]
[JsonSerializable(typeof(SlotTable))]
[JsonSerializable(typeof(TechnologyTable))]
[JsonSerializable(typeof(DailyEnergyTable))]
[JsonSerializable(typeof(StoreTable))]
[JsonSerializable(typeof(DebugSettingsDatabase))]
[JsonSerializable(typeof(PublishingTable))]
[JsonSerializable(typeof(FilmTable))]
sealed partial class GameTableJson : JsonSerializerContext;
