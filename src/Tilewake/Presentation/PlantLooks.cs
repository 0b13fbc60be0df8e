using Loom.Drawing;
using Tilewake.Living;

namespace Tilewake.Presentation;

public interface IPlantPrefabsDatabase
{
    /// <summary>The looks of a plant at one level.</summary>
    Sprite[] Get(EObjectType type, int level);

    /// <summary>The looks of the trees that grow at a place. Trees of a kind stand together.</summary>
    Sprite[] GetGrove(Vector2Short tile);
}

public sealed class PlantPrefabsDatabase(IPlantsParametersDatabase parameters, IWoodsDatabase woods, Assets assets) : IPlantPrefabsDatabase
{
    // Groves are Voronoi cells. Tiles from one grove to the next, and over how many they mix; the share of trees of any kind
    const float GroveSize = 11, Mixed = 4, Any = 0.1f;

    // Contains each grove as often as its weight says, for a weighted random choice
    readonly Sprite[][] groves = [.. woods.Groves.SelectMany(grove =>
        Enumerable.Repeat(grove.Looks.Select(look => assets.World[look]).ToArray(), grove.Weight))];

    readonly Sprite[][][] sprites = [.. parameters.Plants.Select(p => p.Looks.Select(assets.Looks).ToArray())];

    public Sprite[] Get(EObjectType type, int level) => sprites[(int)type - ConstantValues.PLANT_OBJECTS_SHIFT][level];

    public Sprite[] GetGrove(Vector2Short tile)
    {
        float chance(int purpose) => PlaceNoise.Chance(tile.x, tile.y, purpose);
        if (chance(60) < Any) return Get(EObjectType.Tree, 0);
        var aside = new Vector2(chance(61) - 0.5f, chance(62) - 0.5f) * Mixed;
        var grove = PlaceNoise.Nearest((tile + aside) / GroveSize, 63);
        return groves[(int)(PlaceNoise.Chance(grove.Column, grove.Row, 64) * groves.Length)];
    }
}

/// <summary>Gives a plant one of the sprites of its level. <see cref="LookVariants.Variant"/> chooses which one.</summary>
public sealed class PlantUpgradeSystem(GameContext game, IPlantPrefabsDatabase prefabs)
    : ReactiveSystem<GameEntity>(game, GameMatcher.Level)
{
    protected override bool Filter(GameEntity entity) => entity is { isPlant: true, hasLevel: true, isDestroyed: false };

    protected override void Execute(GameEntity entity)
    {
        var variants = entity is { hasSpriteIndex: false, objectType.Value: EObjectType.Tree }
            ? prefabs.GetGrove(entity.position.Value.RoundVector2Short()) : prefabs.Get(entity.objectType.Value, entity.level.Index);
        entity.ReplaceSprite(variants[entity.Variant(variants.Length)]);
    }
}
