/*
 * Walks over the map tile by tile and plants the first vegetation. The base class holds the loop:
 * a tile where HasTree is true gets a tree, any other is drawn by lot against the ratio, and
 * Choose then names a plant for its ground. The derived systems supply these answers and the
 * ratio. IPlantService decides last, since it refuses tiles that are unsuitable, taken or crowded.
 */
using Tilewake.World;

namespace Tilewake.Living;

/// <summary>Lets the first plants of a new world grow. The chance of a tile depends only on the map's seed and the tile.</summary>
public abstract class AGeneratePlantsSystem(IMap map, IMapGeneratorProvider generator, IPlantService plants, double ratio)
    : AMapNotLoadedInitializeSystem(map)
{
    protected virtual bool HasTree(Vector2Short tile, ETileType type) => false;

    protected abstract EObjectType Choose(ETileType type, double chance);

    protected override void InitializeNotLoaded()
    {
        uint seed = generator.NextSeed();
        // Rounded up, so a ratio above 0 allows at least one plant: 0.02 of 40 tiles is 0.8 and
        // gives 1. Trees from HasTree don't count towards it.
        int capacity = (int)Math.Ceiling(ratio * map.RectPoints.Points);
        for (int i = 0; i < map.RectPoints.Points; i++)
        {
            var position = map.RectPoints[i];
            var ground = map.TileTypes.Get(position);
            if (HasTree(position, ground))
            {
                plants.TrySpreadPlant(EObjectType.Tree, position, out _);
                continue;
            }
            // A generator for each tile keeps the number of draws on one tile from shifting the
            // results of the next.
            var random = RandomGenerator.FromIndex(seed, (uint)i);
            if (capacity == 0 || random.NextDouble() > ratio) continue;
            // Needs a second draw, as the first is at most ratio here: with a ratio of 0.1 it
            // would turn all sand plants into palms.
            var type = Choose(ground, random.NextDouble());
            if (type == EObjectType.None) continue;
            // Spent even if the service then refuses the tile, but not when Choose returns None.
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
    IGenerationSettingsDatabase database, ITileLayersService layers, Woods woods)
    : AGeneratePlantsSystem(map, generator, plants, database.Settings.ForestPlantsRatio)
{
    protected override bool HasTree(Vector2Short tile, ETileType type) =>
        layers.IsGrassLayer(type) && woods.HasPlace(tile, isYoung: true);

    /// <summary>
    /// In a forest 0.6 gives nothing, 0.8 a bush and 0.9 straw.
    /// </summary>
    protected override EObjectType Choose(ETileType type, double chance) => type switch
    {
        ETileType.Forest => chance < 0.7 ? EObjectType.None : chance < 0.85 ? EObjectType.Bush : EObjectType.Straw,
        ETileType.Plain => chance < 0.5 ? EObjectType.Bush : EObjectType.Straw,
        _ => EObjectType.None,
    };
}
