/*
 * Binds the tuning tables and the settings derived from them into the project scope. Load runs
 * while Game builds that container, so an exception here stops the start, and Game then connects
 * the log server and releases the folder lock. A new table needs a JsonSerializable entry in
 * TableJson and a line here before the check.
 */
using Autofac;

namespace Tilewake.Frame;

/// <summary>Every table, read and checked.</summary>
public sealed class ProjectPrefabsInstaller(GameOptions options, Assets assets) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        // One object for all tables, since its TableCheck gathers their faults in one list.
        var tables = new Tables(assets);
        // Tables.Read adds .json to the name, so this is settings.json. A member unknown to the
        // type makes reading fail.
        builder.BindDatabase(tables, "settings", TableJson.Default.GameSettingsTable);
        builder.BindDatabase(tables, "terrain", TableJson.Default.TerrainTable);
        builder.BindDatabase(tables, "generation", TableJson.Default.GenerationTable);
        builder.BindDatabase(tables, "camera", TableJson.Default.CameraTable);
        builder.BindDatabase(tables, "look", TableJson.Default.LookTable);
        builder.BindDatabase(tables, "placement", TableJson.Default.PlacementTable);
        builder.BindDatabase(tables, "plants", TableJson.Default.PlantTable);
        builder.BindDatabase(tables, "tools", TableJson.Default.ToolTable);
        builder.BindDatabase(tables, "sounds", TableJson.Default.AudioTable);
        builder.BindDatabase(tables, "particles", TableJson.Default.ParticleTable);
        builder.BindDatabase(tables, "effects", TableJson.Default.EffectTable);
        builder.BindDatabase(tables, "items", TableJson.Default.ItemTable);
        builder.BindDatabase(tables, "units", TableJson.Default.UnitTable);
        builder.BindDatabase(tables, "combat", TableJson.Default.CombatTable);
        builder.BindDatabase(tables, "names", TableJson.Default.NameTable);
        builder.BindDatabase(tables, "moving", TableJson.Default.MovingTable);
        builder.BindDatabase(tables, "buildings", TableJson.Default.BuildingTable);
        builder.BindDatabase(tables, "settlement-bot", TableJson.Default.SettlementBotTable);
        builder.BindDatabase(tables, "settlements", TableJson.Default.SettlementTable);
        builder.BindDatabase(tables, "minds", TableJson.Default.MindTable);
        builder.BindDatabase(tables, "slots", TableJson.Default.SlotTable);
        builder.BindDatabase(tables, "technologies", TableJson.Default.TechnologyTable);
        builder.BindDatabase(tables, "energy", TableJson.Default.DailyEnergyTable);
        builder.BindDatabase(tables, "store", TableJson.Default.StoreTable);
        builder.BindDatabase(tables, "languages", TableJson.Default.LocalizationData);
        builder.BindDatabase(tables, "debug", TableJson.Default.DebugSettingsDatabase);
        builder.BindDatabase(tables, "films", TableJson.Default.FilmTable);
        // Kept in a variable because the bindings below need its values.
        var publishing = builder.BindDatabase(tables, "publishing", TableJson.Default.PublishingTable);
        // Has to stay after the last table and before the first use of a table's values.
        tables.Check();
        // Game resolves this from the project scope when it composes the game scene, and passes
        // GameInstaller true unless the build type is Release.
        builder.BindFromSubstitute<IBuildSetting>(new BuildSetting(options.BuildType, publishing!.StoreType));
        builder.BindFromSubstitutions(publishing.ReviewLinks, publishing.Review, publishing.Invitation, publishing.Analytics);
        // Registered by its type, not read from a JSON table like those above.
        builder.Single<BrushDatabase>();
    }
}
