namespace Tilewake.Frame;

/// <summary>
/// How the tables lie in their files: names in lower camel case, values of enumerations as words, nothing unknown, and nothing missing
/// that has no default.
/// </summary>
[JsonSourceGenerationOptions(
    PropertyNamingPolicy = JsonKnownNamingPolicy.CamelCase, UseStringEnumConverter = true,
    UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
    ReadCommentHandling = JsonCommentHandling.Skip, RespectRequiredConstructorParameters = true, RespectNullableAnnotations = true)]
[JsonSerializable(typeof(TerrainTable))]
[JsonSerializable(typeof(PlacementTable))]
[JsonSerializable(typeof(PlantTable))]
[JsonSerializable(typeof(GenerationTable))]
[JsonSerializable(typeof(CameraTable))]
[JsonSerializable(typeof(LookTable))]
[JsonSerializable(typeof(GameSettingsTable))]
[JsonSerializable(typeof(ToolTable))]
[JsonSerializable(typeof(AudioTable))]
[JsonSerializable(typeof(ParticleTable))]
[JsonSerializable(typeof(EffectTable))]
[JsonSerializable(typeof(HungerVariables))]
[JsonSerializable(typeof(PlagueVariables))]
[JsonSerializable(typeof(BurningVariables))]
[JsonSerializable(typeof(LavaBurningVariables))]
[JsonSerializable(typeof(BlessingVariables))]
[JsonSerializable(typeof(CursingVariables))]
[JsonSerializable(typeof(AcceleratingEffectVariable))]
[JsonSerializable(typeof(DeceleratingEffectVariable))]
[JsonSerializable(typeof(ExpandSettlementVariables))]
[JsonSerializable(typeof(ItemTable))]
[JsonSerializable(typeof(UnitTable))]
[JsonSerializable(typeof(CombatTable))]
[JsonSerializable(typeof(NameTable))]
[JsonSerializable(typeof(MovingTable))]
[JsonSerializable(typeof(BuildingTable))]
[JsonSerializable(typeof(SettlementBotTable))]
[JsonSerializable(typeof(SettlementTable))]
[JsonSerializable(typeof(MindTable))]
[JsonSerializable(typeof(SlotTable))]
[JsonSerializable(typeof(TechnologyTable))]
[JsonSerializable(typeof(DailyEnergyTable))]
[JsonSerializable(typeof(StoreTable))]
[JsonSerializable(typeof(LocalizationData))]
[JsonSerializable(typeof(DebugSettingsDatabase))]
[JsonSerializable(typeof(PublishingTable))]
[JsonSerializable(typeof(FilmTable))]
sealed partial class TableJson : JsonSerializerContext;
