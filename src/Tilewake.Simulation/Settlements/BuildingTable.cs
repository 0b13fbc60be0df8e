using System.Text.Json.Serialization;
using Tilewake.Frame;

namespace Tilewake.Settlements;

/// <summary>What a building that is drawn as a tile does for moving units: a bridge lets them pass, a wall blocks them.</summary>
public enum EBuildingLayer { Bridge, Wall }

/// <param name="BuildingConstructionWork">How much work it takes; a builder does 100 a second.</param>
/// <param name="Items">What it costs.</param>
/// <param name="EffectType">The effect that the finished building has.</param>
/// <param name="Workers">How many can work inside.</param>
/// <param name="Units">The units that are born or trained here.</param>
/// <param name="Rules">What must be true of a settlement before it begins this level.</param>
/// <param name="Weights">How often each picture is chosen; without weights all are equally likely.</param>
public sealed record BuildingParametersLevelVo(int BuildingConstructionWork, ItemVo[] Items, EEffectType EffectType = EEffectType.None,
    int Workers = 1, ProducingUnit[]? Units = null, RuleDataVo[]? Rules = null, int[]? Weights = null);

public sealed record ProducingUnit(EObjectType ObjectType, int Level);

/// <summary>The building and its level that produce a unit; level -1 when there is none.</summary>
public readonly record struct UnitProducingBuilding(EObjectType BuildingType, int Level);

/// <param name="ProduceSpeed">Seconds that one worker needs for one item.</param>
/// <param name="Enough">No more workers are sent in while the store holds this many.</param>
public sealed record ResourceBuildingSettings(EItemType ResourceItem, int ProduceSpeed, int Enough);

/// <param name="Look">The name of its sprites. They are called Look/level/variant, such as human-hut/0/1.</param>
/// <param name="Area">The tiles that it covers, counted from the tile that it is placed on.</param>
/// <param name="OccupiedArea">How many tiles around it, to the sides and up and down, stay free of other buildings.</param>
/// <param name="SettlementArea">How many tiles around it, to the sides and up and down, belong to its settlement.</param>
/// <param name="IsTileCover">Drawn as part of the ground.</param>
/// <param name="IsRock">
/// The building is mostly rock, and its pictures contain its shadow. They can't be mirrored, since the shadow would then lie on the wrong
/// side, so it has further ones that face the other way.
/// </param>
/// <param name="IsUnique">A settlement has only one.</param>
public sealed record BuildingParametersVo(EObjectType Type, string Look, short[] Area, BuildingParametersLevelVo[] Levels,
    EBuildingGroup Group = EBuildingGroup.Static, short[]? OccupiedArea = null, short[]? SettlementArea = null,
    EBuildingLayer? Layer = null, bool IsTileCover = false, bool IsRock = false, bool HasBrain = false, bool IsUnique = false,
    ResourceBuildingSettings? Resource = null, ERaceType Race = ERaceType.None)
{
    [JsonIgnore] public RectPoints PlacementArea { get; } = new(Area[0], Area[1], Area[2], Area[3]);

    /// <summary>Where its picture stands, counted from its tile: the middle of its lowest row.</summary>
    [JsonIgnore] public Vector2 Foot { get; } = new(Area[0] + (Area[2] - 1) / 2f, Area[1]);
}

public interface IBuildingParametersDatabase
{
    BuildingParametersVo Get(EObjectType type);
    BuildingParametersLevelVo GetBuildingLevel(EObjectType type, int level);
    RectPoints GetPlacementArea(EObjectType type);
    int GetBuildingLayerMask(EObjectType type);
    bool HasLevel(EObjectType type, int level);
}

public interface IBuildingGroupDatabase
{
    EBuildingGroup Get(EObjectType type);
}

public interface ISettlementGridSettingsDatabase
{
    /// <summary>The area that a building keeps free and the one that it adds to its settlement, counted from its tile.</summary>
    BuildingZone Get(EObjectType type);
}

public interface IResourceBuildingSettingsDatabase
{
    int GetWorkersAmount(EObjectType type, int level);
    int GetProduceSpeed(EObjectType type);
    EItemType GetResourceItem(EObjectType type);
    int GetEnough(EObjectType type);
}

public interface IBuildingRaceDatabase
{
    ERaceType GetRace(EObjectType type);
    EObjectType[] GetRaceBuildings(ERaceType race);
}

public interface IUnitProducingBuildingDatabase
{
    ProducingUnit[] GetBuilding(EObjectType building, int level);
    UnitProducingBuilding FindBuilding(EObjectType unit, int level);
}

/// <summary>All that is to be known about each kind of building, in one row.</summary>
public sealed record BuildingTable(BuildingParametersVo[] Buildings)
    : IBuildingParametersDatabase, IBuildingUpgradeDatabase, IBuildingGroupDatabase, ISettlementGridSettingsDatabase,
      IResourceBuildingSettingsDatabase, IBuildingRaceDatabase, IUnitProducingBuildingDatabase, ITable
{
    readonly Dictionary<EObjectType, BuildingParametersVo> byType = Buildings.ToDictionary(b => b.Type);

    public BuildingParametersVo Get(EObjectType type) => byType.TryGetValue(type, out var row) ? row
        : throw new KeyNotFoundException($"[BuildingParametersDatabase] No building parameters for {type}");

    public BuildingParametersLevelVo GetBuildingLevel(EObjectType type, int level) => Get(type).Levels[level];
    public RectPoints GetPlacementArea(EObjectType type) => Get(type).PlacementArea;
    public int GetBuildingLayerMask(EObjectType type) => Get(type).Layer is { } layer ? 1 << (int)layer : 0;
    public bool HasLevel(EObjectType type, int level) => level >= 0 && level < Get(type).Levels.Length;

    public ItemVo[] GetItems(EObjectType type, int level) => !byType.TryGetValue(type, out var row)
        ? throw new KeyNotFoundException($"[BuildingUpgradeDatabase] No upgrade resources for building {type}")
        : row.Levels.HasIndex(level) ? row.Levels[level].Items
        : throw new KeyNotFoundException($"[BuildingUpgradeDatabase] No upgrade resources for building {type} level {level}");

    public RuleDataVo[] GetRules(EObjectType type, int level) => GetBuildingLevel(type, level).Rules ?? [];
    public bool IsUnique(EObjectType type) => byType.TryGetValue(type, out var row) && row.IsUnique;

    EBuildingGroup IBuildingGroupDatabase.Get(EObjectType type) => Get(type).Group;

    BuildingZone ISettlementGridSettingsDatabase.Get(EObjectType type) =>
        Get(type) is { OccupiedArea: { } occupied, SettlementArea: { } settlement, PlacementArea: var area }
        ? new(RectPoints.ExpandBorders(area, new(occupied[0], occupied[1])),
            RectPoints.ExpandBorders(area, new(settlement[0], settlement[1])))
        : throw new KeyNotFoundException($"GridSettingsVo for {type} is not found");

    public int GetWorkersAmount(EObjectType type, int level) =>
        byType.TryGetValue(type, out var row) && row.Levels.HasIndex(level) ? row.Levels[level].Workers : 1;
    public int GetProduceSpeed(EObjectType type) => byType.GetValueOrDefault(type)?.Resource?.ProduceSpeed ?? 10;
    public EItemType GetResourceItem(EObjectType type) => byType.GetValueOrDefault(type)?.Resource?.ResourceItem ?? EItemType.None;
    public int GetEnough(EObjectType type) => byType.GetValueOrDefault(type)?.Resource?.Enough ?? int.MaxValue;

    public ERaceType GetRace(EObjectType type) => byType.GetValueOrDefault(type)?.Race ?? ERaceType.None;
    public EObjectType[] GetRaceBuildings(ERaceType race) => [.. Buildings.Where(row => row.Race == race).Select(row => row.Type)];

    public ProducingUnit[] GetBuilding(EObjectType building, int level) =>
        byType.TryGetValue(building, out var row) && row.Levels.HasIndex(level) ? row.Levels[level].Units ?? [] : [];

    public UnitProducingBuilding FindBuilding(EObjectType unit, int level)
    {
        foreach (var row in Buildings)
            for (int i = 0; i < row.Levels.Length; i++)
                if (row.Levels[i].Units?.Contains(new(unit, level)) == true) return new(row.Type, i);
        return new(EObjectType.None, -1);
    }

    public void Check(TableCheck check)
    {
        check.Rows(Buildings, row => row.Type, check.Objects.GetBuildings(), isOrdered: false);
        foreach (var row in Buildings)
        {
            check.That(row.Area is [_, _, > 0, > 0], $"{row.Type}.area", "must be x, y, width and height");
            check.That(row.Levels.Length > 0, $"{row.Type}.levels", "needs at least one");
            check.That((row.OccupiedArea ?? [0, 0]).Length == 2 && (row.SettlementArea ?? [0, 0]).Length == 2, $"{row.Type}",
                "areas of a settlement are two widths");
            check.That((row.Group == EBuildingGroup.ResourceProduce) == row.Resource is not null, $"{row.Type}.resource",
                "must be set for the group ResourceProduce, and only for it");
            foreach (var rule in row.Levels.SelectMany(level => level.Rules ?? [])) rule.Check(check, $"{row.Type}.rules");
            if (row.Type.IsBuildingTile()) check.Sprite($"{row.Look}/14", $"{row.Type}.look");
            else for (int level = 0; level < row.Levels.Length; level++) check.Sprite($"{row.Look}/{level}", $"{row.Type}.look");
            check.That(row.IsRock == check.HasSprite($"{row.Look}/0/turned"), $"{row.Type}.isRock",
                "must be true if tools/Artwork draws it in rock (Carpenter.Rock), and only then");
            // Places for fishing aren't shown in the far view
            if (row.Type != EObjectType.FishPlace) check.FarSprite(row.Look, $"{row.Type}.look");
        }
    }
}
