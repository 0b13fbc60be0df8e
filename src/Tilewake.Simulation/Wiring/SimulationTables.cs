/*
 * Registers the data tables of the simulation with the container, each under a name and with the
 * type it is read into. TableJson is a source-generated JSON context: each JsonSerializable
 * attribute on it yields a property such as TableJson.Default.PlantTable, and BindSimulationTables
 * hands these properties to BindDatabase. A new table therefore needs both an attribute and a line
 * there. Without the attribute the property does not exist and the code does not compile.
 */
using System.Text.Json;
using System.Text.Json.Serialization;
using Autofac;
using Tilewake.Ai;
using Tilewake.Frame;
using Tilewake.Living;
using Tilewake.SettlementBot;
using Tilewake.Settlements;
using Tilewake.World;

namespace Tilewake.Wiring;

/// <summary>
/// The format of the table files: names in lower camel case and values of enumerations as words. Unknown names are errors, and so are
/// missing values that have no default.
/// </summary>
[JsonSourceGenerationOptions(
    PropertyNamingPolicy = JsonKnownNamingPolicy.CamelCase, UseStringEnumConverter = true,
    UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
    ReadCommentHandling = JsonCommentHandling.Skip, RespectRequiredConstructorParameters = true, RespectNullableAnnotations = true)]
[JsonSerializable(typeof(TerrainTable))]
[JsonSerializable(typeof(PlacementTable))]
[JsonSerializable(typeof(PlantTable))]
[JsonSerializable(typeof(GenerationTable))]
[JsonSerializable(typeof(EffectTable))]
[JsonSerializable(typeof(ItemTable))]
[JsonSerializable(typeof(UnitTable))]
[JsonSerializable(typeof(CombatTable))]
[JsonSerializable(typeof(NameTable))]
[JsonSerializable(typeof(BuildingTable))]
[JsonSerializable(typeof(SettlementBotTable))]
[JsonSerializable(typeof(SettlementTable))]
[JsonSerializable(typeof(MindTable))]
sealed partial class TableJson : JsonSerializerContext;

public static class SimulationTables
{
    /// <summary>Reads every table that the living world works with.</summary>
    public static void BindSimulationTables(this ContainerBuilder builder, Tables tables)
    {
        // The compiler checks the type of a table but not its name, which is a plain string. A
        // name paired with the wrong type still compiles.
        builder.BindDatabase(tables, "terrain", TableJson.Default.TerrainTable);
        builder.BindDatabase(tables, "placement", TableJson.Default.PlacementTable);
        builder.BindDatabase(tables, "plants", TableJson.Default.PlantTable);
        builder.BindDatabase(tables, "generation", TableJson.Default.GenerationTable);
        builder.BindDatabase(tables, "effects", TableJson.Default.EffectTable);
        builder.BindDatabase(tables, "items", TableJson.Default.ItemTable);
        builder.BindDatabase(tables, "units", TableJson.Default.UnitTable);
        builder.BindDatabase(tables, "combat", TableJson.Default.CombatTable);
        builder.BindDatabase(tables, "names", TableJson.Default.NameTable);
        builder.BindDatabase(tables, "buildings", TableJson.Default.BuildingTable);
        // Names do not follow from the types by one rule: this one has a hyphen where
        // SettlementBotTable has none, and "plants" goes with PlantTable. Look the name up here
        // instead of deriving it.
        builder.BindDatabase(tables, "settlement-bot", TableJson.Default.SettlementBotTable);
        builder.BindDatabase(tables, "settlements", TableJson.Default.SettlementTable);
        builder.BindDatabase(tables, "minds", TableJson.Default.MindTable);
    }
}
