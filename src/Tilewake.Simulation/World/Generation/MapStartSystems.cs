using Serilog;
using Tilewake.Frame;
using Tilewake.Living;
using Tilewake.Outside;

namespace Tilewake.World;

/// <summary>Creates the map of a new world, and for every world the stores that depend on the size of the map.</summary>
public sealed class MapInitializeSystem(IMap map, IMapSettings settings, IObjectsOnMapService objects, IMapEntityHolder tiles,
    IBuildingTileService buildings) : IInitializeSystem, IResetable
{
    public void Initialize()
    {
        if (!map.IsLoaded) map.Initialize(settings.MapSetting.Width, settings.MapSetting.Height);
        var (width, height) = (map.RectPoints.width, map.RectPoints.height);
        objects.Initialize(width, height);
        buildings.Initialize(width, height);
        tiles.Initialize(width, height);
    }

    public void Reset() => tiles.Clear();
}

/// <summary>Runs for a new world only, not for a loaded one.</summary>
public abstract class AMapNotLoadedInitializeSystem(IMap map) : IInitializeSystem
{
    public void Initialize()
    {
        if (!map.IsLoaded) InitializeNotLoaded();
    }

    protected abstract void InitializeNotLoaded();
}

public sealed class GenerateGroundInitializeSystem(IMap map, TutorialContext tutorial, ITutorialSettings tutorialSettings,
    ISeedProvider seeds, IMapGeneratorProvider generator, ITileDatabaseProvider tiles) : AMapNotLoadedInitializeSystem(map)
{
    sealed record FixedSeed(int Seed) : ISeedProvider;

    protected override void InitializeNotLoaded()
    {
        generator.ConfigureMap(tutorial.isFirstStart ? new FixedSeed(tutorialSettings.TutorialSeed) : seeds, map.RectPoints.width,
            map.RectPoints.height);
        var types = generator.GenerateMap();
        for (int i = 0; i < types.Length; i++)
        {
            var position = map.RectPoints[i];
            map.Uids.Set(position, UidGenerator.Next());
            map.TileTypes.ReplaceSilent(position, types[i]);
            map.SpriteIndexes.Replace(position, tiles.GetRandomTileIndex(types[i]));
        }
    }
}

/// <summary>Draws every tile once.</summary>
public sealed class TileInitializeSystem(IMapEntityHolder tiles, IMapService mapService) : IInitializeSystem
{
    public void Initialize()
    {
        for (int i = 0; i < tiles.MapRect.Points; i++) mapService.ConfigureTile(tiles.GetEntity(tiles.MapRect[i]));
    }
}

/// <summary>Lets the first plants of a new world grow. The chance of a tile depends only on the map's seed and the tile.</summary>
public abstract class AGeneratePlantsSystem(IMap map, IMapGeneratorProvider generator, IPlantService plants, double ratio)
    : AMapNotLoadedInitializeSystem(map)
{
    protected abstract EObjectType Choose(ETileType type, double chance);

    protected override void InitializeNotLoaded()
    {
        uint seed = generator.NextSeed();
        int capacity = (int)Math.Ceiling(ratio * map.RectPoints.Points);
        for (int i = 0; i < map.RectPoints.Points && capacity > 0; i++)
        {
            var random = RandomGenerator.FromIndex(seed, (uint)i);
            if (random.NextDouble() > ratio) continue;
            var position = map.RectPoints[i];
            var type = Choose(map.TileTypes.Get(position), random.NextDouble());
            if (type == EObjectType.None) continue;
            capacity--;
            plants.TrySpreadPlant(type, position, out _);
        }
    }
}

public sealed class GenerateSandInitializeSystem(IMap map, IMapGeneratorProvider generator, IPlantService plants,
    IGenerationSettingsDatabase database)
    : AGeneratePlantsSystem(map, generator, plants, database.Settings.SandPlantsRatio)
{
    protected override EObjectType Choose(ETileType type, double chance) =>
        type != ETileType.Sand ? EObjectType.None : chance < 0.5 ? EObjectType.Palm : EObjectType.Cactus;
}

public sealed class GenerateForestAndPlainInitializeSystem(IMap map, IMapGeneratorProvider generator, IPlantService plants,
    IGenerationSettingsDatabase database)
    : AGeneratePlantsSystem(map, generator, plants, database.Settings.ForestPlantsRatio)
{
    protected override EObjectType Choose(ETileType type, double chance) => type switch
    {
        ETileType.Forest => chance < 0.7 ? EObjectType.Tree : chance < 0.85 ? EObjectType.Bush : EObjectType.Straw,
        ETileType.Plain => chance < 0.5 ? EObjectType.Bush : EObjectType.Straw,
        _ => EObjectType.None,
    };
}

public sealed class CleanMapGeneratorSystem(IMap map, IMapGeneratorProvider generator) : AMapNotLoadedInitializeSystem(map)
{
    protected override void InitializeNotLoaded()
    {
        generator.Clear();
        Log.Debug("[CleanMapGeneratorSystem] A new world is ready");
    }
}
