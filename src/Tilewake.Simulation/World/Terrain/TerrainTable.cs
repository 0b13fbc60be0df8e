using System.Text.Json.Serialization;
using Tilewake.Frame;

namespace Tilewake.World;

/// <summary>Properties of the ground. A type may have several.</summary>
public enum ETileSet
{
    Active, Land, Grass, AllowGardenBed, AllowWalkway, Dirt, FireResistant, FireDistribute, Snow, Liquid, Lava, Water, UnderShadow, Wood,
}

/// <summary>The rare small things that lie on the ground.</summary>
public enum ETileMark { None, WhiteFlower, PinkFlower, Mushroom, Shell, Starfish, Bone }

public sealed record TileVariant(ETileMark Mark, int Weight) : ICacheWeighted
{
    [JsonIgnore] public int MaxWeight { get; internal set; }
}

/// <param name="FireDistributionThreshold">How strong the fire of a neighbour must be to spread to a tile of this type.</param>
/// <param name="FireGoesOut">How much weaker a fire on it becomes with each step.</param>
/// <param name="FireBurningCoeff">How much each unit of fire burns it.</param>
/// <param name="FireHeatCoeff">How high the flames of the same fire are on it. Only the picture uses this.</param>
public sealed record TileFireDistributionSettingVo(bool IsCanDistribute, bool IsDestroyable, int FireDistributionThreshold, int FireGoesOut,
    float FireBurningCoeff, float FireHeatCoeff = 1)
{
    public static readonly TileFireDistributionSettingVo Default = new(false, false, 100, 100, 0);
}

/// <param name="Look">Its number in assets/shaders/ground.json.</param>
/// <param name="Preview">Its colour on the small pictures of saved worlds.</param>
/// <param name="Open">The ways of moving that can cross it.</param>
/// <param name="On">The layer below it, which appears when it is taken away. A type that is itself a layer has none.</param>
/// <param name="Water">What it becomes under water; only an empty basin has one.</param>
/// <param name="Grass">What it becomes when grass spreads to it.</param>
/// <param name="Snow">
/// What it becomes when it snows. On grass, the first snow only leaves bare ground. Snow that melts becomes the first type in the table
/// whose Snow it is.
/// </param>
public sealed record TileRow(ETileType Type, byte Look, string Preview, EMoveType[] Open, ETileSet[] Sets, ETileType? On = null,
    ETileType? Water = null, ETileType? Grass = null, ETileType? Snow = null, TileFireDistributionSettingVo? Fire = null,
    TileVariant[]? Variants = null);

/// <summary>A way of moving, and the building layers that open closed ground to it or close open ground.</summary>
public sealed record MoveRow(EMoveType MoveType, long AllowException = 0, long DenyException = 0);

/// <summary>All that is to be known about the kinds of ground, in one row for each.</summary>
public sealed class TerrainTable : ITerrainDatabase, ITileFireDistributionDatabase, ITileFireDistributionSettingsDatabase, ITileDatabase,
    ITilePreviewColorDatabase, IMovingLayersDatabase, ITable
{
    const int MostTypes = 32;

    static readonly TileVariant[] plain = [new(ETileMark.None, 1) { MaxWeight = 1 }];

    readonly int[] masks = new int[Enum.GetValues<ETileSet>().Length];
    readonly Color[] colors;
    readonly MovingLayersVo[] moving;
    readonly int[] heights;

    [JsonConstructor]
    public TerrainTable(ETileType[] layers, int maxFire, int maxBurnt, int burntForDistribute, float burntRestoreCoeff,
        float fireDistributionBonus, MoveRow[] ways, TileRow[] tiles)
    {
        Layers = layers;
        MaxFire = maxFire;
        MaxBurnt = maxBurnt;
        BurntForDistribute = burntForDistribute;
        BurntRestoreCoeff = burntRestoreCoeff;
        FireDistributionBonus = fireDistributionBonus;
        Ways = ways;
        Tiles = tiles;
        colors = [.. tiles.Select(tile => tile.Preview.ToColor())];
        moving = [.. ways.Select(way => new MovingLayersVo(way.MoveType, new(MaskOf(tile => !tile.Open.Contains(way.MoveType))),
            way.AllowException, way.DenyException))];
        // Counted from below: each layer has an even height, and what lies on it is 1 higher
        heights = [.. tiles.Select(tile => 2 * Array.IndexOf(layers, tile.On ?? tile.Type) + (tile.On is null ? 0 : 1))];
        foreach (var set in Enum.GetValues<ETileSet>()) masks[(int)set] = MaskOf(tile => tile.Sets.Contains(set));
        WaterGroundLayers = MaskOf(tile => tile.Water is not null);
        GrassGroundLayers = MaskOf(tile => tile.Grass is not null);
        AllowForSnow = MaskOf(tile => tile.Snow is not null);
        foreach (var tile in tiles)
        {
            int sum = 0;
            foreach (var variant in tile.Variants ?? []) variant.MaxWeight = sum += variant.Weight;
        }
    }

    int MaskOf(Predicate<TileRow> isMember)
    {
        int mask = 0;
        foreach (var tile in Tiles)
            if (isMember(tile)) mask |= 1 << (int)tile.Type;
        return mask;
    }

    public ETileType[] Layers { get; }
    public int MaxFire { get; }
    public int MaxBurnt { get; }
    public int BurntForDistribute { get; }
    public float BurntRestoreCoeff { get; }
    public float FireDistributionBonus { get; }
    public MoveRow[] Ways { get; }
    public TileRow[] Tiles { get; }

    ETileType[] ITileLayersDatabase.TileLayers => Layers;
    float ITileFireDistributionDatabase.FireDistributionBonusByTemperatureCoeff => FireDistributionBonus;

    [JsonIgnore] public int ActiveLayers => masks[(int)ETileSet.Active];
    [JsonIgnore] public int LandLayers => masks[(int)ETileSet.Land];
    [JsonIgnore] public int GrassLayers => masks[(int)ETileSet.Grass];
    [JsonIgnore] public int GrassGroundLayers { get; }
    [JsonIgnore] public int AllowGardenBedLayers => masks[(int)ETileSet.AllowGardenBed];
    [JsonIgnore] public int AllowWalkway => masks[(int)ETileSet.AllowWalkway];
    [JsonIgnore] public int Dirt => masks[(int)ETileSet.Dirt];
    [JsonIgnore] public int FireResistantLayers => masks[(int)ETileSet.FireResistant];
    [JsonIgnore] public int FireDistributeLayers => masks[(int)ETileSet.FireDistribute];
    [JsonIgnore] public int AllowForSnow { get; }
    [JsonIgnore] public int SnowLayers => masks[(int)ETileSet.Snow];
    [JsonIgnore] public int LiquidLayers => masks[(int)ETileSet.Liquid];
    [JsonIgnore] public int LavaLayers => masks[(int)ETileSet.Lava];
    [JsonIgnore] public int WaterLayers => masks[(int)ETileSet.Water];
    [JsonIgnore] public int WaterGroundLayers { get; }
    [JsonIgnore] public int UnderShadowLayers => masks[(int)ETileSet.UnderShadow];
    [JsonIgnore] public int WoodLayers => masks[(int)ETileSet.Wood];

    public TileRow GetRow(ETileType type) => Tiles[(int)type];
    public int GetHeight(ETileType type) => heights[(int)type];
    public ETileType GetThawed(ETileType type) => Array.Find(Tiles, tile => tile.Snow == type)?.Type ?? type;

    MovingLayersVo IMovingLayersDatabase.Get(EMoveType moveType) => moving[(int)moveType];
    TileFireDistributionSettingVo ITileFireDistributionSettingsDatabase.Get(ETileType type) =>
        Tiles[(int)type].Fire ?? TileFireDistributionSettingVo.Default;
    IReadOnlyList<TileVariant> ITileDatabase.Get(ETileType type) => Tiles[(int)type].Variants ?? plain;
    public byte GetLook(ETileType type) => Tiles[(int)type].Look;
    public Color GetTileColor(ETileType type) => colors[(int)type];

    public void Check(TableCheck check)
    {
        int types = Enum.GetValues<ETileType>().Length;
        check.That(types <= MostTypes, "tiles", $"there are {types} types, but a set of types has {MostTypes} bits, and the next one would"
            + " count as the first: give TileLayers.Flags and the masks of ITileLayersDatabase 64 bits before you add it");
        check.Rows(Tiles, tile => tile.Type);
        check.Rows(Ways, way => way.MoveType);
        check.That(BurntRestoreCoeff > 0, "burntRestoreCoeff", "must be greater than 0");
        int loss = -(int)MathF.Round(FireDistributionBonus);
        foreach (var tile in Tiles)
        {
            void that(bool isTrue, string field, string message) => check.That(isTrue, $"{tile.Type}.{field}", message);
            check.Ground(tile.Look, $"{tile.Type}.look");
            that(tile.Preview.Length == 7 && tile.Preview[0] == '#', "preview", "must be a colour like #7DBB4B");
            that(tile.Variants is null || tile.Variants.Sum(v => v.Weight) > 0, "variants", "must have one with a weight");
            that(Layers.Contains(tile.On ?? tile.Type), "on",
                $"must name the layer that it lies on, one of {string.Join(", ", Layers)}; only if land is to be raised and lowered to it,"
                    + " add it to layers instead");
            that(tile.On is null || !Layers.Contains(tile.Type), "on", "must go, or the type must leave layers: a layer lies on nothing");
            void becomes(ETileType? next, ETileSet set, string field) => that(
                next is null || Array.Exists(Tiles, other => other.Type == next && other.Sets.Contains(set)), field,
                $"leads to {next}, which is not {set}: name another type, or add {set} to the sets of {next}");
            becomes(tile.Water, ETileSet.Water, "water");
            becomes(tile.Grass, ETileSet.Grass, "grass");
            if (!tile.Sets.Contains(ETileSet.Grass)) becomes(tile.Snow, ETileSet.Snow, "snow");
            that(!tile.Sets.Contains(ETileSet.Snow) || Array.Exists(Tiles, other => other.Snow == tile.Type), "sets",
                $"holds Snow, but nothing comes to light when it melts: add \"snow\": \"{tile.Type}\" to the row of what lies below");
            that(!tile.Sets.Contains(ETileSet.FireDistribute) || tile.Fire is not null, "fire",
                "is missing, so it would never burn: add fire, or take FireDistribute out of its sets");
            that(!tile.Sets.Contains(ETileSet.FireDistribute) || !(tile.Fire?.FireDistributionThreshold <= loss),
                "fire.fireDistributionThreshold",
                $"must be above {loss}, which a fire loses when it passes to a neighbour (fireDistributionBonus)");
        }
    }
}
