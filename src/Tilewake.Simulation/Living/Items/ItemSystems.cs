/*
 * Clears away what has run out or lost its holder. A change of Amount reaches the plant systems,
 * which destroy a plant that ran out, and RemoveItemSystem, which marks the empty item.
 * ItemCleanSystem goes the other way, from a destroyed holder to its items.
 */
using Tilewake.World;

namespace Tilewake.Living;

/// <summary>Destroys a plant when it has no items of one of the given types left.</summary>
public abstract class APlantEmptySystem(ItemContext items, GameContext game, IDestroyingVisualizeService destroying,
    params EItemType[] types)
    : ReactiveSystem<ItemEntity>(items, ItemMatcher.Amount)
{
    /// <summary>
    /// Does not ask for isDestroyed, so an empty item that RemoveItemSystem has marked already can
    /// still bring down its plant.
    /// </summary>
    protected override bool Filter(ItemEntity entity) =>
        entity is { hasAmount: true, hasItemType: true, hasOwner: true } && types.Contains(entity.itemType.Value);

    protected override void Execute(ItemEntity item)
    {
        if (item.amount.Value == 0 && game.GetEntityWithUid(item.owner.Uid) is { isPlant: true } plant) destroying.Destroy(plant);
    }
}

/// <summary>
/// Either type is enough: a plant with 5 straw left goes when its wheat reaches 0.
/// </summary>
public sealed class PlantNoFoodSystem(ItemContext items, GameContext game, IDestroyingVisualizeService destroying)
    : APlantEmptySystem(items, game, destroying, EItemType.Wheat, EItemType.Straw);

public sealed class PlantNoWoodSystem(ItemContext items, GameContext game, IDestroyingVisualizeService destroying)
    : APlantEmptySystem(items, game, destroying, EItemType.Wood);

public sealed class RemoveItemSystem(ItemContext items) : ReactiveSystem<ItemEntity>(items, ItemMatcher.Amount)
{
    protected override bool Filter(ItemEntity entity) => entity is { hasAmount: true, isDestroyed: false };

    protected override void Execute(ItemEntity item)
    {
        if (item.amount.Value < 1) item.isDestroyed = true;
    }
}

/// <summary>Destroys the items of destroyed entities.</summary>
public sealed class ItemCleanSystem(GameContext game, ItemContext items) : ReactiveSystem<GameEntity>(game, GameMatcher.Destroyed)
{
    protected override bool Filter(GameEntity entity) => entity is { isDestroyed: true, hasUid: true };

    protected override void Execute(GameEntity entity)
    {
        // Marks the items without touching their amounts, so this causes no change of Amount.
        foreach (var item in items.PeekEntitiesWithOwner(entity.uid.Value)) item.isDestroyed = true;
    }
}
