/*
 * Behaviour tree tasks that carry out food and harvest work that was chosen earlier.
 * AHarvestFromGameEntity.OnUpdate looks up the target, makes it shake at intervals and, once the
 * Harvest cooldown is over, calls AHarvest.Harvest. That method cuts the planned amount to what is
 * left and hands it to ProcessItem, where a subclass eats it or sends it to the settlement. Such a
 * task needs both a target and a planned harvest on the entity. Grass works without a plan: one
 * task targets a grass tile nearby, another eats the tile under the unit.
 */
using Loom.Trees;
using Serilog;
using Tilewake.Frame;
using Tilewake.Living;
using Tilewake.World;

namespace Tilewake.Ai;

/// <summary>Takes the planned item from the entity that holds it.</summary>
public abstract class AHarvest(string name, IItemService items, ICooldownService cooldowns) : AActionTask(name)
{
    protected bool IsBusy(GameEntity entity) => cooldowns.HasCooldown(entity.uid.Value, ECooldownType.Harvest);

    /// <summary>
    /// Removes the plan only on success. When the holder has run out or ProcessItem refuses, the
    /// plan stays on the entity and the task fails.
    /// </summary>
    protected ETaskStatus Harvest(GameEntity entity, Uid holder)
    {
        if (!entity.hasPlanedHarvest) return ETaskStatus.Failure;
        // Other units may have taken some of the planned items meanwhile
        var (type, planned) = entity.planedHarvest.Item;
        // With 8 planned and 5 left at the holder, 5 are taken. With none left the amount is 0 and
        // the harvest fails.
        int amount = Math.Min(planned, items.GetItemAmount(holder, type));
        if (amount <= 0 || !ProcessItem(entity, holder, new(type, amount))) return ETaskStatus.Failure;
        entity.RemovePlanedHarvest();
        return ETaskStatus.Success;
    }

    /// <summary>
    /// Receives an amount above zero that the holder had when it was counted. Returning false fails
    /// the task and keeps the plan.
    /// </summary>
    protected abstract bool ProcessItem(GameEntity entity, Uid holder, ItemVo item);
}

public abstract class AHarvestFromGameEntity(string name, IItemService items, ICooldownService cooldowns, GameContext game)
    : AHarvest(name, items, cooldowns)
{
    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        if (!entity.hasTarget) return ETaskStatus.Failure;
        var uid = entity.target.Uid;
        // The target is stored as a uid only, so the entity behind it can be gone by now.
        if (game.GetEntityWithUid(uid) is not { } target)
        {
            Log.Warning("[AHarvestFromGameEntity] Target is null, uid: {Uid}", uid);
            return ETaskStatus.Failure;
        }
        // isInteracted lets a plant shake. The cooldown is the pause between two shakes
        if (cooldowns.AddCooldown(entity.uid.Value, ECooldownType.Interaction,
            ConstantValues.Animations.INTERACTION_ANIMATION_INTERRUPTION))
        {
            entity.ReplaceTask(ETaskType.Harvesting);
            target.isInteracted = true;
        }
        // Continue keeps the task running while the unit is busy, so the shaking above repeats
        // until the items are taken in one go.
        return IsBusy(entity) ? ETaskStatus.Continue : Harvest(entity, uid);
    }
}

public sealed class ConsumeFoodTask(IItemService items, ICooldownService cooldowns, GameContext game, IConsumeFoodService eating)
    : AHarvestFromGameEntity(TaskNames.CONSUME_FOOD, items, cooldowns, game)
{
    protected override bool ProcessItem(GameEntity entity, Uid holder, ItemVo item)
    {
        eating.ConsumeFood(entity.uid.Value, holder, item.amount);
        return true;
    }
}

public sealed class HarvestForSettlementTask(IItemService items, ICooldownService cooldowns, GameContext game, IPlagueService plague)
    : AHarvestFromGameEntity(TaskNames.HARVEST_FOR_SETTLEMENT, items, cooldowns, game)
{
    protected override bool ProcessItem(GameEntity entity, Uid holder, ItemVo item)
    {
        // Checked before anything moves, so a unit without a settlement leaves the items with the
        // holder.
        if (!entity.hasSettlement) return false;
        items.MoveItems(holder, entity.settlement.Uid, item);
        plague.Spread(holder, entity.uid.Value);
        // The unit keeps this look until MoveItemsToTargetTask sets the Standard pack again.
        entity.ReplaceSpritePackIfNotEqual(ESpritePackType.Transfer);
        return true;
    }
}

public sealed class HasPlannedHarvestingConditionTask() : AConditionTask(TaskNames.HAS_PLANNED_HARVESTING_CONDITION)
{
    protected override bool Condition(GameEntity entity) => entity.hasPlanedHarvest;
}

/// <summary>Gives all that the unit carries to its settlement.</summary>
public sealed class MoveItemsToTargetTask(IItemService items) : AActionTask(TaskNames.MOVE_ITEMS_TO_TARGET)
{
    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        var load = items.GetLoad(entity.uid.Value);
        // With nothing to carry or no settlement the move is skipped, but the task still succeeds
        // and resets the look.
        if (load.Count > 0 && entity.hasSettlement) items.MoveItems(entity.uid.Value, entity.settlement.Uid, load);
        entity.ReplaceSpritePackIfNotEqual(ESpritePackType.Standard);
        return ETaskStatus.Success;
    }
}

public sealed class FindGroundFoodTask(IMapMath math, IMapEntityHolder tiles, ITileLayersService layers, IRandomProvider random)
    : AActionTask(TaskNames.FIND_GROUND_FOOD)
{
    const int Reach = 2, Tries = 10;

    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        if (!entity.hasPosition) return ETaskStatus.Failure;
        // The list is borrowed from a pool and goes back when the method ends, so nothing may keep
        // a reference to it.
        using var near = ListPool<Vector2Short>.Instance.Obtain();
        var around = near.List;
        math.GetTilePositions(entity.position.Value, ConstantValues.BrushName.CIRCLE, Reach, around);
        // First some random tiles, then all in order, so that even a single tile of grass is found
        for (int i = -Tries; i < around.Count && around.Count > 0; i++)
        {
            // A negative i, from -10 to -1, is a random try. From 0 on it is an index into the
            // list. EvenOut can mirror the chosen tile: for a unit on (3, 4), whose sum is odd,
            // (5, 4) becomes (1, 4). The mirrored tile need not be one of the listed tiles, so
            // this branch uses the lookup that can return an empty entity.
            var tile = i >= 0 ? tiles.GetEntity(around[i])
                : tiles.GetEntityOrEmpty(entity.position.Value.ToVector2Short().EvenOut(around[random.Range(around.Count)]));
            if (tile.IsEmpty || !layers.IsGrassLayer(tile.tileType)) continue;
            entity.ReplaceTarget(tile.uid, ETaskType.Harvesting, ETargetType.Tile);
            return ETaskStatus.Success;
        }
        return ETaskStatus.Failure;
    }
}

/// <summary>Eats the grass of the tile on which the unit stands.</summary>
public sealed class EatGroundTileTask(ICooldownService cooldowns, IMapEntityHolder tiles, ITileLayersService layers, IMapService map)
    : AActionTask(TaskNames.EAT_GROUND_TILE)
{
    /// <summary>
    /// Hunger counts upwards to maxHunger, so a higher value means a fuller unit. At 97 of 100 a
    /// meal gives only 3.
    /// </summary>
    const int Food = 5;

    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        if (cooldowns.HasCooldown(entity.uid.Value, ECooldownType.Harvest)) return ETaskStatus.Continue;
        var tile = tiles.GetEntity(entity.mapPosition.Value);
        // Tests the tile under the unit and not its target, so a unit that stopped elsewhere eats
        // there if it finds grass, and fails if not.
        if (!layers.IsGrassLayer(tile.tileType)) return ETaskStatus.Failure;
        map.ChangeTileLevel(tile, -1);
        entity.ReplaceHunger(Math.Min(entity.hunger.Value + Food, entity.maxHunger.Value));
        return ETaskStatus.Success;
    }
}
