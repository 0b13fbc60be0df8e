using Autofac;

namespace Tilewake.Frame;

/// <summary>Every table, read and checked.</summary>
public sealed class ProjectPrefabsInstaller(GameOptions options, Assets assets) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        var tables = new Tables(assets);
        builder.Table(tables, "settings", TableJson.Default.GameSettingsTable);
        builder.Table(tables, "terrain", TableJson.Default.TerrainTable);
        builder.Table(tables, "generation", TableJson.Default.GenerationTable);
        builder.Table(tables, "camera", TableJson.Default.CameraTable);
        builder.Table(tables, "look", TableJson.Default.LookTable);
        builder.Table(tables, "placement", TableJson.Default.PlacementTable);
        builder.Table(tables, "plants", TableJson.Default.PlantTable);
        builder.Table(tables, "tools", TableJson.Default.ToolTable);
        builder.Table(tables, "sounds", TableJson.Default.AudioTable);
        builder.Table(tables, "particles", TableJson.Default.ParticleTable);
        builder.Table(tables, "effects", TableJson.Default.EffectTable);
        builder.Table(tables, "items", TableJson.Default.ItemTable);
        builder.Table(tables, "units", TableJson.Default.UnitTable);
        builder.Table(tables, "combat", TableJson.Default.CombatTable);
        builder.Table(tables, "names", TableJson.Default.NameTable);
        builder.Table(tables, "moving", TableJson.Default.MovingTable);
        builder.Table(tables, "buildings", TableJson.Default.BuildingTable);
        builder.Table(tables, "settlement-bot", TableJson.Default.SettlementBotTable);
        builder.Table(tables, "settlements", TableJson.Default.SettlementTable);
        builder.Table(tables, "minds", TableJson.Default.MindTable);
        builder.Table(tables, "slots", TableJson.Default.SlotTable);
        builder.Table(tables, "technologies", TableJson.Default.TechnologyTable);
        builder.Table(tables, "energy", TableJson.Default.DailyEnergyTable);
        builder.Table(tables, "store", TableJson.Default.StoreTable);
        builder.Table(tables, "debug", TableJson.Default.DebugSettingsDatabase);
        builder.Table(tables, "films", TableJson.Default.FilmTable);
        var publishing = builder.Table(tables, "publishing", TableJson.Default.PublishingTable);
        tables.Check();
        builder.BindFromSubstitute<IBuildSetting>(new BuildSetting(options.BuildType, publishing!.StoreType));
        builder.BindFromSubstitutions(publishing.ReviewLinks, publishing.Review, publishing.Invitation);
        builder.Single<BrushDatabase>();
    }
}
