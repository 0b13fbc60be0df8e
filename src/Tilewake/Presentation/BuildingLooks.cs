using Loom.Drawing;
using Tilewake.Frame;
using Tilewake.Outside;
using Tilewake.Settlements;

namespace Tilewake.Presentation;

/// <summary>A building keeps its look while it is built and after loading; each new level brings a new one.</summary>
public sealed class BuildingSpriteService(IBuildingPrefabsDatabase prefabs, BuildingTileViews tiles) : IBuildingSpriteService
{
    public void SetSprite(GameEntity building)
    {
        if (building.objectType.Value.IsBuildingTile())
        {
            tiles.UpdateTileSprite(building);
            return;
        }
        var looks = prefabs.Get(building.objectType.Value, building.level.Index, building.IsTurned());
        if (!building.hasSpriteIndex || !looks.HasIndex(building.spriteIndex.Value))
            building.ReplaceSpriteIndex(looks.IndexAt(Draw(building, looks[^1].MaxWeight)));
        var look = looks[building.spriteIndex.Value];
        building.ReplaceSprite(building.IsProgressComplete() ? look.Completed : look.Construction);
    }

    // A save doesn't store the look, so it is computed from the level and the uid, which are stored
    static int Draw(GameEntity building, int range) =>
        (int)building.Chance(EOwnChance.BuildingLook, building.level.Index).Next((uint)range);
}

/// <summary>One look that a building can have at a level: its sprites under construction and completed.</summary>
public readonly record struct WeightBuildingSprite(int MaxWeight, Sprite Construction, Sprite Completed) : ICacheWeighted;

public interface IBuildingPrefabsDatabase
{
    /// <param name="isTurned">Whether it faces the other way. Only rocks have pictures for that.</param>
    WeightBuildingSprite[] Get(EObjectType type, int level, bool isTurned = false);
}

public sealed class BuildingPrefabsDatabase(IBuildingParametersDatabase parameters, Assets assets) : IBuildingPrefabsDatabase
{
    readonly Dictionary<(EObjectType, int, bool), WeightBuildingSprite[]> looks = [];

    public WeightBuildingSprite[] Get(EObjectType type, int level, bool isTurned = false)
    {
        if (looks.TryGetValue((type, level, isTurned), out var found)) return found;
        string name = $"{parameters.Get(type).Look}/{level}{(isTurned ? "/turned" : "")}", site = name + "/site/0";
        var completed = assets.World.Variants(name);
        var construction = assets.World.Has(site) ? assets.World.Variants(name + "/site") : completed;
        int[] weights = parameters.GetBuildingLevel(type, level).Weights ?? [];
        int sum = 0;
        return looks[(type, level, isTurned)] = [.. completed.Select((sprite, i) =>
            new WeightBuildingSprite(sum += i < weights.Length ? weights[i] : 1, construction[i % construction.Length], sprite))];
    }
}

public interface IBuildingTilesDatabase
{
    /// <summary>A picture for each bit mask of neighbours but 0: up is 1, down 2, left 4 and right 8.</summary>
    Sprite[] Get(EObjectType type);
}

public sealed class BuildingTilesDatabase(IBuildingParametersDatabase parameters, Assets assets) : IBuildingTilesDatabase
{
    readonly Dictionary<EObjectType, Sprite[]> tiles = [];

    public Sprite[] Get(EObjectType type)
    {
        if (tiles.TryGetValue(type, out var found)) return found;
        if (!type.IsBuildingTile()) throw new KeyNotFoundException($"[BuildingTilesDatabase] No tiles for object {type}");
        return tiles[type] = assets.World.Variants(parameters.Get(type).Look);
    }
}
