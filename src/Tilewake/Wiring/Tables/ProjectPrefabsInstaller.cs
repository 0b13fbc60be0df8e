/*
 * Reads the tables by name and binds each with the JSON type that describes its format. One Tables
 * object collects them all, so that a single Check can go over them together. Only then are the
 * build setting and the publishing services derived, since they depend on values from the
 * publishing table.
 */
using Autofac;
using Tilewake.Frame;
using Tilewake.Services;
using Tilewake.Tools;

namespace Tilewake.Wiring;

/// <summary>Every table, read and checked.</summary>
public sealed class ProjectPrefabsInstaller(GameOptions options, Assets assets) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        var tables = new Tables(assets);
        builder.BindSimulationTables(tables);
        builder.BindDatabase(tables, "settings", GameTableJson.Default.GameSettingsTable);
        builder.BindDatabase(tables, "camera", GameTableJson.Default.CameraTable);
        builder.BindDatabase(tables, "look", GameTableJson.Default.LookTable);
        builder.BindDatabase(tables, "tools", GameTableJson.Default.ToolTable);
        builder.BindDatabase(tables, "sounds", GameTableJson.Default.AudioTable);
        builder.BindDatabase(tables, "particles", GameTableJson.Default.ParticleTable);
        builder.BindDatabase(tables, "slots", GameTableJson.Default.SlotTable);
        builder.BindDatabase(tables, "technologies", GameTableJson.Default.TechnologyTable);
        builder.BindDatabase(tables, "energy", GameTableJson.Default.DailyEnergyTable);
        builder.BindDatabase(tables, "store", GameTableJson.Default.StoreTable);
        // The languages have a JSON context of their own, unlike the other tables bound here by
        // name.
        builder.BindDatabase(tables, "languages", LanguagesJson.Default.LocalizationData);
        builder.BindDatabase(tables, "debug", GameTableJson.Default.DebugSettingsDatabase);
        builder.BindDatabase(tables, "films", GameTableJson.Default.FilmTable);
        // The result is kept because the bindings below need its values now, before there is a
        // container to resolve them from.
        var publishing = builder.BindDatabase(tables, "publishing", GameTableJson.Default.PublishingTable);
        // Must follow the last table, or that one would miss the check, and must precede the use
        // of publishing, which may be null until then.
        tables.Check();
        builder.BindFromSubstitute<IBuildSetting>(new BuildSetting(options.BuildType, publishing!.StoreType));
        builder.BindFromSubstitutions(publishing.ReviewLinks, publishing.Review, publishing.Invitation, publishing.Analytics);
        builder.Single<BrushDatabase>();
    }
}
