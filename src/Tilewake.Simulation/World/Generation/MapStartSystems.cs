/*
 * Prepares the map when a world starts. MapInitializeSystem has to run first, since the others
 * rely on the size of the map and on the services it sets up. For a new world
 * GenerateGroundInitializeSystem then fills in the tiles, and CleanMapGeneratorSystem frees the
 * generator's height fields afterwards. TileInitializeSystem passes the tiles to the view for new
 * and loaded worlds alike, so it must follow the generation.
 */
using Serilog;
using Tilewake.Frame;
using Tilewake.Outside;

namespace Tilewake.World;

/// <summary>Creates the map of a new world, and prepares the services whose arrays depend on the size of the map for every world.</summary>
public sealed class MapInitializeSystem(IMap map, IMapSettings settings, IObjectsOnMapService objects, IMapEntityHolder tiles,
    IBuildingTileService buildings) : IInitializeSystem, IResetable
{
    public void Initialize()
    {
        if (!map.IsLoaded) map.Initialize(settings.MapSetting.Width, settings.MapSetting.Height);
        // Read from the map and not from the settings, since a loaded world brings its own size,
        // which may differ from the one set now.
        int width = map.RectPoints.width, height = map.RectPoints.height;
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
    /// <summary>
    /// Wraps a constant as a seed provider, so that the first start gets the tutorial's map through
    /// the same path as any other seed.
    /// </summary>
    sealed record FixedSeed(int Seed) : ISeedProvider;

    protected override void InitializeNotLoaded()
    {
        generator.ConfigureMap(tutorial.isFirstStart ? new FixedSeed(tutorialSettings.TutorialSeed) : seeds, map.RectPoints.width,
            map.RectPoints.height);
        var types = generator.GenerateMap();
        for (int i = 0; i < types.Length; i++)
        {
            // The generator stores tile (x, y) at x + y * width, so RectPoints must count its
            // points in the same order, or the land would come out scrambled.
            var position = map.RectPoints[i];
            map.Uids.Set(position, UidGenerator.Next());
            map.TileTypes.ReplaceSilent(position, types[i]);
            map.SpriteIndexes.Replace(position, tiles.GetRandomTileIndex(types[i]));
        }
    }
}

/// <summary>Tells the view once what each tile looks like.</summary>
public sealed class TileInitializeSystem(IMapEntityHolder tiles, IMapService mapService) : IInitializeSystem
{
    public void Initialize()
    {
        foreach (var tile in tiles.MapRect) mapService.ConfigureTile(tiles.GetEntity(tile));
    }
}

/// <summary>
/// Must run after the ground is generated: if it ran earlier, there would be nothing to clear and
/// the two height fields would stay in memory.
/// </summary>
public sealed class CleanMapGeneratorSystem(IMap map, IMapGeneratorProvider generator) : AMapNotLoadedInitializeSystem(map)
{
    protected override void InitializeNotLoaded()
    {
        generator.Clear();
        Log.Debug("[CleanMapGeneratorSystem] A new world is ready");
    }
}
