using Tilewake.Frame;

namespace Tilewake.Living;

public sealed class ConfigurePlantEntityStrategy(IPlantsParametersDatabase parameters, IItemService items, IStartItemsDatabase startItems,
    ITimeProvider timeProvider) : IConfigureObjectParameters
{
    public bool CanConfigure(GameEntity entity) => entity.isPlant;

    public void ConfigureEntity(GameEntity entity)
    {
        var plant = parameters.Get(entity.objectType.Value);
        entity.AddHealth(plant.Health);
        entity.AddMaxHealth(plant.Health);
        entity.isGrowing = true;
        entity.AddLastLevelChange(timeProvider.Time);
        entity.isBushSpread = plant.SpreadType == ESpreadType.Bush;
        entity.isSandSpread = plant.SpreadType == ESpreadType.Sand;
        entity.isForestSpread = plant.SpreadType == ESpreadType.Tree;
        entity.isGardenBedSpread = plant.SpreadType == ESpreadType.GardenBed;
        entity.isSnowSpread = plant.SpreadType == ESpreadType.Snow;
        entity.isTree = plant.PlantType == EPlantType.Tree;
        entity.isBush = plant.PlantType == EPlantType.Bush;
        if (!entity.hasLevel) entity.AddLevel(0);
        // A loaded plant can lack its goods, too, if its world was saved just after it was planted. A plant that has been emptied still has
        // an item with the amount 0, so it isn't filled again
        if (items.GetItems(entity.uid.Value).Count == 0)
            items.AddItems(entity.uid.Value, startItems.GetItems(entity.objectType.Value));
    }
}

/// <summary>A plant that is harvested shakes.</summary>
public sealed class InteractedAnimationSystem(GameContext game) : ReactiveSystem<GameEntity>(game, GameMatcher.Interacted)
{
    protected override bool Filter(GameEntity entity) =>
        entity is { isPlant: true, isInteracted: true, isDestroyed: false, hasDestroyAfterTime: false };

    protected override void Execute(GameEntity entity)
    {
        entity.ReplaceCurrentAnimation(AnimationKeys.PLANT_INTERACT);
        entity.isInteracted = false;
    }
}

/// <summary>Plants reach one level after the other until they are mature.</summary>
public sealed class GrowSystem(GameContext game, ITimeProvider timeProvider, IPlantsParametersDatabase parameters)
    : IntervalExecuteSystem(timeProvider, 0.5f)
{
    readonly Group<GameEntity> growing = game.GetGroup(GameMatcher.Growing);

    protected override void UpdateInterval()
    {
        float now = timeProvider.Time;
        foreach (var entity in growing)
        {
            var plant = parameters.Get(entity.objectType.Value);
            if (entity.level.Index >= plant.MaxLevel) entity.isGrowing = false;
            else if (now - entity.lastLevelChange.Value > plant.LevelChangeTime)
            {
                entity.ReplaceLevel(entity.level.Index + 1);
                entity.ReplaceLastLevelChange(now);
            }
        }
    }
}
