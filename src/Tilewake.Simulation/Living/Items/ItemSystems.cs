using Tilewake.World;

namespace Tilewake.Living;

/// <summary>Destroys a plant when one of these items in it is used up.</summary>
public abstract class APlantEmptySystem(ItemContext items, GameContext game, IDestroyingVisualizeService destroying,
    params EItemType[] types)
    : ReactiveSystem<ItemEntity>(items)
{
    protected override Collector<ItemEntity> GetTrigger(Context<ItemEntity> context) => context.CreateCollector(ItemMatcher.Amount);
    protected override bool Filter(ItemEntity entity) =>
        entity is { hasAmount: true, hasItemType: true, hasOwner: true } && types.Contains(entity.itemType.Value);

    protected override void Execute(List<ItemEntity> entities)
    {
        foreach (var item in entities)
            if (item.amount.Value == 0 && game.GetEntityWithUid(item.owner.Uid) is { isPlant: true } plant) destroying.Destroy(plant);
    }
}

public sealed class PlantNoFoodSystem(ItemContext items, GameContext game, IDestroyingVisualizeService destroying)
    : APlantEmptySystem(items, game, destroying, EItemType.Wheat, EItemType.Straw);

public sealed class PlantNoWoodSystem(ItemContext items, GameContext game, IDestroyingVisualizeService destroying)
    : APlantEmptySystem(items, game, destroying, EItemType.Wood);

public sealed class RemoveItemSystem(ItemContext items) : ReactiveSystem<ItemEntity>(items)
{
    protected override Collector<ItemEntity> GetTrigger(Context<ItemEntity> context) => context.CreateCollector(ItemMatcher.Amount);
    protected override bool Filter(ItemEntity entity) => entity is { hasAmount: true, isDestroyed: false };

    protected override void Execute(List<ItemEntity> entities)
    {
        foreach (var item in entities)
            if (item.amount.Value < 1) item.isDestroyed = true;
    }
}

/// <summary>Destroys the items of destroyed entities.</summary>
public sealed class ItemCleanSystem(GameContext game, ItemContext items) : ReactiveSystem<GameEntity>(game)
{
    protected override Collector<GameEntity> GetTrigger(Context<GameEntity> context) => context.CreateCollector(GameMatcher.Destroyed);
    protected override bool Filter(GameEntity entity) => entity is { isDestroyed: true, hasUid: true };

    protected override void Execute(List<GameEntity> entities)
    {
        foreach (var entity in entities)
            foreach (var item in items.PeekEntitiesWithOwner(entity.uid.Value)) item.isDestroyed = true;
    }
}
