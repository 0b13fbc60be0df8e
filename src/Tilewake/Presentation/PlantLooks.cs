using Loom.Drawing;
using Tilewake.Living;

namespace Tilewake.Presentation;

public interface IPlantPrefabsDatabase
{
    /// <summary>The looks of a plant at one level.</summary>
    Sprite[] Get(EObjectType type, int level);
}

public sealed class PlantPrefabsDatabase(IPlantsParametersDatabase parameters, Assets assets) : IPlantPrefabsDatabase
{
    readonly Sprite[][][] sprites =
        [.. parameters.Plants.Select(
            p => p.Looks.Select(look => look.Contains('/') ? [assets.World[look]] : assets.World.Variants(look)).ToArray())];

    public Sprite[] Get(EObjectType type, int level) => sprites[(int)type - ConstantValues.PLANT_OBJECTS_SHIFT][level];
}

/// <summary>Shows a plant with the sprite of its level; its variant stays the same as long as the level has one.</summary>
public sealed class PlantUpgradeSystem(GameContext game, IPlantPrefabsDatabase prefabs)
    : ReactiveSystem<GameEntity>(game)
{
    protected override Collector<GameEntity> GetTrigger(Context<GameEntity> context) => context.CreateCollector(GameMatcher.Level);
    protected override bool Filter(GameEntity entity) => entity is { isPlant: true, hasLevel: true, isDestroyed: false };

    protected override void Execute(List<GameEntity> entities)
    {
        foreach (var entity in entities)
        {
            var variants = prefabs.Get(entity.objectType.Value, entity.level.Index);
            entity.ReplaceSprite(variants[entity.Variant(variants.Length)]);
        }
    }
}
