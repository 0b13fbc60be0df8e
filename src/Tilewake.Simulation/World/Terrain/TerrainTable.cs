using System.Text.Json.Serialization;
using Tilewake.Frame;
using Tilewake.SettlementBot;

namespace Tilewake.World;

/// <summary>What the rules ask of a kind of ground. A type may belong to several sets.</summary>
public enum ETileSet
{
    Active, Land, Grass, GrassGround, AllowGardenBed, AllowWalkway, Dirt, FireResistant, FireDistribute, AllowForSnow, Snow, Liquid, Lava,
    Water, WaterGround, UnderShadow, DestroyByLighting,
}

/// <summary>The rare small things that lie on the ground.</summary>
public enum ETileMark { None, WhiteFlower, PinkFlower, Mushroom, Shell, Starfish, Bone }

public sealed record TileVariant(ETileMark Mark, int Weight) : ICacheWeighted
{
    [JsonIgnore] public int MaxWeight { get; internal set; }
}

/// <param name="FireDistributionThreshold">The fire that a neighbour needs to set it alight.</param>
/// <param name="FireGoesOut">The fire it loses with each step.</param>
/// <param name="FireBurningCoeff">How much each unit of fire burns it.</param>
/// <param name="FireHeatCoeff">How high the same fire flames up on it.</param>
public sealed record TileFireDistributionSettingVo(bool IsCanDistribute, bool IsDestroyable, int FireDistributionThreshold, int FireGoesOut,
    float FireBurningCoeff, float FireHeatCoeff = 1)
{
    public static readonly TileFireDistributionSettingVo Default = new(false, false, 100, 100, 0);
}

public sealed record TileRow(ETileType Type, byte Look, string Preview, ETileSet[] Sets, TileFireDistributionSettingVo? Fire = null,
    TileVariant[]? Variants = null);

/// <summary>All that is to be known about the 25 kinds of ground.</summary>
public sealed class TerrainTable : ITileLayersDatabase, ITileFireDistributionDatabase, ITileFireDistributionSettingsDatabase, ITileDatabase,
    ITilePreviewColorDatabase, ITable
{
    static readonly TileVariant[] plain = [new(ETileMark.None, 1) { MaxWeight = 1 }];

    readonly int[] masks = new int[Enum.GetValues<ETileSet>().Length];
    readonly Color[] colors;

    [JsonConstructor]
    public TerrainTable(ETileType[] layers, int maxFire, int maxBurnt, int burntForDistribute, float burntRestoreCoeff, float fireDistributionBonus,
        TileRow[] tiles)
    {
        (Layers, MaxFire, MaxBurnt, BurntForDistribute, BurntRestoreCoeff, FireDistributionBonus, Tiles) =
            (layers, maxFire, maxBurnt, burntForDistribute, burntRestoreCoeff, fireDistributionBonus, tiles);
        colors = [.. tiles.Select(tile => tile.Preview.ToColor())];
        foreach (var tile in tiles)
        {
            foreach (var set in tile.Sets) masks[(int)set] |= 1 << (int)tile.Type;
            int sum = 0;
            foreach (var variant in tile.Variants ?? []) variant.MaxWeight = sum += variant.Weight;
        }
    }

    public ETileType[] Layers { get; }
    public int MaxFire { get; }
    public int MaxBurnt { get; }
    public int BurntForDistribute { get; }
    public float BurntRestoreCoeff { get; }
    public float FireDistributionBonus { get; }
    public TileRow[] Tiles { get; }

    ETileType[] ITileLayersDatabase.TileLayers => Layers;
    float ITileFireDistributionDatabase.FireDistributionBonusByTemperatureCoeff => FireDistributionBonus;

    [JsonIgnore] public int ActiveLayers => masks[(int)ETileSet.Active];
    [JsonIgnore] public int LandLayers => masks[(int)ETileSet.Land];
    [JsonIgnore] public int GrassLayers => masks[(int)ETileSet.Grass];
    [JsonIgnore] public int GrassGroundLayers => masks[(int)ETileSet.GrassGround];
    [JsonIgnore] public int AllowGardenBedLayers => masks[(int)ETileSet.AllowGardenBed];
    [JsonIgnore] public int AllowWalkway => masks[(int)ETileSet.AllowWalkway];
    [JsonIgnore] public int Dirt => masks[(int)ETileSet.Dirt];
    [JsonIgnore] public int FireResistantLayers => masks[(int)ETileSet.FireResistant];
    [JsonIgnore] public int FireDistributeLayers => masks[(int)ETileSet.FireDistribute];
    [JsonIgnore] public int AllowForSnow => masks[(int)ETileSet.AllowForSnow];
    [JsonIgnore] public int SnowLayers => masks[(int)ETileSet.Snow];
    [JsonIgnore] public int LiquidLayers => masks[(int)ETileSet.Liquid];
    [JsonIgnore] public int LavaLayers => masks[(int)ETileSet.Lava];
    [JsonIgnore] public int WaterLayers => masks[(int)ETileSet.Water];
    [JsonIgnore] public int WaterGroundLayers => masks[(int)ETileSet.WaterGround];
    [JsonIgnore] public int UnderShadowLayers => masks[(int)ETileSet.UnderShadow];
    [JsonIgnore] public int DestroyByLighting => masks[(int)ETileSet.DestroyByLighting];

    TileFireDistributionSettingVo ITileFireDistributionSettingsDatabase.Get(ETileType type) =>
        Tiles[(int)type].Fire ?? TileFireDistributionSettingVo.Default;
    IReadOnlyList<TileVariant> ITileDatabase.Get(ETileType type) => Tiles[(int)type].Variants ?? plain;
    public byte GetLook(ETileType type) => Tiles[(int)type].Look;
    public Color GetTileColor(ETileType type) => colors[(int)type];

    public void Check(TableCheck check)
    {
        check.Rows(Tiles, tile => tile.Type);
        check.That(BurntRestoreCoeff > 0, "burntRestoreCoeff", "must be greater than 0");
        for (int i = 1; i < Layers.Length; i++) check.That(Layers[i] > Layers[i - 1], $"layers[{i}]", "must lie above the layer before it");
        foreach (var tile in Tiles)
        {
            check.That(tile.Preview.Length == 7 && tile.Preview[0] == '#', $"{tile.Type}.preview", "must be a colour like #7DBB4B");
            check.That(tile.Variants is null || tile.Variants.Sum(v => v.Weight) > 0, $"{tile.Type}.variants",
                "must have one with a weight");
        }
        // A basin and its water, bare ground and its snow or grass are neighbours in the order of types
        void leadsTo(ETileSet from, int step, ETileSet to)
        {
            foreach (var tile in Tiles.Where(t => t.Sets.Contains(from) && !(to == ETileSet.Snow && t.Sets.Contains(ETileSet.Grass))))
                check.That((int)tile.Type + step < Tiles.Length && Tiles[(int)tile.Type + step].Sets.Contains(to), $"{tile.Type}.sets",
                    $"is {from}, but the type {step} further is not {to}");
        }
        leadsTo(ETileSet.WaterGround, 1, ETileSet.Water);
        leadsTo(ETileSet.GrassGround, 2, ETileSet.Grass);
        leadsTo(ETileSet.AllowForSnow, 1, ETileSet.Snow);
    }
}
