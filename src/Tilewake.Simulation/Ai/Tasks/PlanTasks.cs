/*
 * Decides what a unit will harvest or hunt, and writes the decision to the entity as a planned
 * item and a target. The vision tasks share one path: OnUpdate collects candidates, TryPlan picks
 * the nearest that passes TargetFilter and holds the resource, and the prey and plant base classes
 * narrow that filter through Suits. PlanWheatHarvestingTask goes its own way and searches the
 * garden beds of the settlement instead of the view. Nothing is reserved by a plan, so the harvest
 * tasks count the items again when they take them.
 */
using Loom.Trees;
using Tilewake.Living;
using Tilewake.Settlements;
using Tilewake.World;

namespace Tilewake.Ai;

/// <summary>Plans to take all items of one type from the nearest suitable entity in view.</summary>
/// <param name="farthest">How far away the entity may be, in tiles, if there is none in view.</param>
public abstract class APlanHarvestingResourceByVision(string name, IVisionService vision, IItemService items, EVisibleObjectGroup group,
    EItemType resource, ETaskType role, int farthest = 0)
    : AActionTask(name)
{
    /// <summary>
    /// Asked only about candidates that are no farther than the best so far and are not being
    /// destroyed. It is not called for each one seen, so it must not be used to count or change
    /// anything.
    /// </summary>
    protected abstract bool TargetFilter(GameEntity target, GameEntity executor);

    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        using var seen = ListPool<GameEntity>.Instance.Obtain();
        vision.See(entity, group, seen.List);
        // The wider search also runs when entities are in view but none of them suits.
        if (TryPlan(entity, seen.List)) return ETaskStatus.Success;
        if (farthest == 0) return ETaskStatus.Failure;
        // The same list serves both searches. Without clearing it, candidates that were just
        // refused could be checked again.
        seen.List.Clear();
        vision.SeeFar(entity, group, farthest, seen.List);
        return Result(TryPlan(entity, seen.List));
    }

    /// <summary>
    /// Writes plan and target together, or neither. When it returns false, an earlier plan or
    /// target is left as it was.
    /// </summary>
    bool TryPlan(GameEntity entity, List<GameEntity> candidates)
    {
        GameEntity? best = null;
        float nearest = float.MaxValue;
        int amount = 0;
        foreach (var candidate in candidates)
        {
            // Squared distances are enough for comparing: 3 tiles across and 4 up give 25. Only a
            // larger distance is skipped, so of two equally near candidates the later one wins.
            float distance = Vector2.DistanceSquared(entity.position.Value, candidate.position.Value);
            // Skip what is already being destroyed
            if (distance > nearest || candidate.isDestroyed || candidate.hasDestroyAfterTime) continue;
            if (!TargetFilter(candidate, entity)) continue;
            int held = items.GetItemAmount(candidate.uid.Value, resource);
            // Must come before nearest is updated. If an empty plant at squared distance 4 set it,
            // a plant at 9 with 3 items would be skipped, and nothing would be planned.
            if (held <= 0) continue;
            best = candidate;
            nearest = distance;
            amount = held;
        }
        if (best is null) return false;
        // The amount is all that the entity holds now. AHarvest.Harvest lowers it later if others
        // were quicker.
        entity.ReplacePlanedHarvest(new(resource, amount));
        entity.ReplaceTarget(best.uid.Value, role, ETargetType.GameEntity);
        return true;
    }
}

/// <summary>Plans to hunt a living unit. Corpses are eaten by other tasks.</summary>
public abstract class AFindPreyTask(string name, IVisionService vision, IItemService items)
    : APlanHarvestingResourceByVision(name, vision, items, EVisibleObjectGroup.Units, EItemType.Meat, ETaskType.Attacking)
{
    /// <summary>
    /// Sees only living units other than the hunter itself, because TargetFilter tests that first.
    /// </summary>
    protected abstract bool Suits(GameEntity prey, GameEntity executor);

    /// <summary>
    /// Sealed so that a subclass can add conditions through Suits but cannot lose the tests for
    /// dead units and for the hunter itself.
    /// </summary>
    protected sealed override bool TargetFilter(GameEntity target, GameEntity executor) =>
        !target.isDead && target != executor && Suits(target, executor);
}

public sealed class FindAnyAnimalFoodTask(IVisionService vision, IItemService items)
    : AFindPreyTask(TaskNames.FIND_ANY_ANIMAL_FOOD, vision, items)
{
    /// <summary>
    /// Accepts every living unit that holds meat, its own kind included, since no food database is
    /// asked.
    /// </summary>
    protected override bool Suits(GameEntity prey, GameEntity executor) => true;
}

public sealed class FindFoodPredatorsTask(IVisionService vision, IItemService items, IUnitMayConsumedDatabase edible)
    : AFindPreyTask(TaskNames.FIND_PREDATOR_FOOD, vision, items)
{
    protected override bool Suits(GameEntity prey, GameEntity executor) => edible.CanConsume(executor, prey);
}

/// <summary>Chooses a victim that few others attack so far.</summary>
public sealed class ZombieFindVictimTask(IVisionService vision, IItemService items, IUnitMayConsumedDatabase edible, GameContext game)
    : AFindPreyTask(TaskNames.ZOMBIE_FIND_VICTIM, vision, items)
{
    /// <summary>
    /// The limit itself still passes: if it were 3, prey with a count of 3 would be accepted and
    /// prey with 4 refused.
    /// </summary>
    protected override bool Suits(GameEntity prey, GameEntity executor) =>
        edible.CanConsume(executor, prey) && game.GetEnemiesCount(prey, executor) <= ConstantValues.Unit.ZOMBIE_MAX_ATTACK_COUNT;
}

/// <summary>
/// Corpses get the Harvesting role and not Attacking, as there is nothing left to fight. The base
/// class drops those without meat.
/// </summary>
public sealed class PlanEatCorpsTask(IVisionService vision, IItemService items)
    : APlanHarvestingResourceByVision(TaskNames.PLAN_EAT_CORPS, vision, items, EVisibleObjectGroup.Units, EItemType.Meat,
        ETaskType.Harvesting)
{
    protected override bool TargetFilter(GameEntity target, GameEntity executor) => target.isDead;
}

/// <summary>Plans to harvest a plant to which a way leads, and that no other unit is harvesting.</summary>
public abstract class APlanPlantTask(string name, IVisionService vision, IItemService items, EItemType resource, GameContext game,
    IMoveService moving, int farthest = 0)
    : APlanHarvestingResourceByVision(name, vision, items, EVisibleObjectGroup.Plants, resource, ETaskType.Harvesting, farthest)
{
    // Beyond this distance people would spend more time on the way than at work
    protected const int Far = 30;

    protected abstract bool Suits(GameEntity plant, GameEntity executor);

    /// <summary>
    /// The tests stop at the first that fails, so the way is looked up only for a suitable plant
    /// with no harvester. A single unit already harvesting it rules the plant out.
    /// </summary>
    protected sealed override bool TargetFilter(GameEntity target, GameEntity executor) =>
        Suits(target, executor) && game.GetInteractorsCount(target.uid.Value, ETaskType.Harvesting) == 0
            && moving.CanReach(executor, target.mapPosition.Value);
}

public sealed class FindFoodHerbivorousTask(IVisionService vision, IItemService items, GameContext game, IMoveService moving,
    IUnitMayConsumedDatabase edible)
    : APlanPlantTask(TaskNames.FIND_FOOD_HERBIVORES, vision, items, EItemType.Wheat, game, moving)
{
    /// <summary>
    /// Uses the isGrowing flag, while PlanFoodPlantHarvestingTask asks the plant service whether
    /// the plant is mature. A change to one test does not reach the other.
    /// </summary>
    protected override bool Suits(GameEntity plant, GameEntity executor) => !plant.isGrowing && edible.CanConsume(executor, plant);
}

public sealed class PlanFoodPlantHarvestingTask(IVisionService vision, IItemService items, GameContext game, IMoveService moving,
    IUnitMayConsumedDatabase edible, IPlantService plants)
    : APlanPlantTask(TaskNames.PLAN_FOOD_PLANT_HARVESTING, vision, items, EItemType.Wheat, game, moving)
{
    protected override bool Suits(GameEntity plant, GameEntity executor) => edible.CanConsume(executor, plant) && plants.IsMature(plant);
}

/// <summary>
/// Passes Far, so straw up to 30 tiles away is considered when none in view suits. The food tasks
/// leave the distance at 0 and give up at once.
/// </summary>
public sealed class PlanStrawHarvestingTask(IVisionService vision, IItemService items, GameContext game, IMoveService moving)
    : APlanPlantTask(TaskNames.PLANT_STRAW_HARVESTING, vision, items, EItemType.Straw, game, moving, Far)
{
    /// <summary>
    /// No condition is needed here, because TryPlan skips each plant that holds no straw.
    /// </summary>
    protected override bool Suits(GameEntity plant, GameEntity executor) => true;
}

public sealed class PlanTreeHarvestingTask(IVisionService vision, IItemService items, GameContext game, IMoveService moving)
    : APlanPlantTask(TaskNames.PLANT_TREE_HARVESTING, vision, items, EItemType.Wood, game, moving, Far)
{
    protected override bool Suits(GameEntity plant, GameEntity executor) => plant.isTree;
}

/// <summary>Plans to harvest the nearest ripe wheat in the garden beds of the settlement that the unit can reach, in view or not.</summary>
public sealed class PlanWheatHarvestingTask(GameContext game, SettlementContext settlements, IItemService items, IPlantService plants,
    IGardenBedSettlementService beds, IMapMath math, IMoveService moving)
    : AActionTask(TaskNames.PLAN_WHEAT_HARVESTING)
{
    /// <summary>
    /// Created on first use and then kept. It depends only on the services of this task and not on
    /// a unit, so one delegate can serve all calls.
    /// </summary>
    Func<MapEntity, bool>? ripe;

    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        if (!entity.hasSettlement || settlements.GetEntityWithUid(entity.settlement.Uid) is not { } settlement) return ETaskStatus.Failure;
        using var tiles = ListPool<MapEntity>.Instance.Obtain();
        beds.GetGardenBedsWith(settlement, ripe ??= IsRipe, tiles.List);
        // Has to happen before the closest tile is chosen. Otherwise a near bed across the water
        // would win, and the task would miss a farther bed that the unit can reach.
        tiles.List.RemoveAll(tile => !moving.CanReach(entity, tile.tilePosition));
        var best = math.FindClosest(entity.mapPosition.Value, tiles.List);
        // An empty tile entity stands for no result, so both no ripe bed and no reachable one end
        // here.
        if (best.IsEmpty) return ETaskStatus.Failure;
        entity.ReplacePlanedHarvest(new(EItemType.Wheat, items.GetItemAmount(best.placedOnTile, EItemType.Wheat)));
        entity.ReplaceTarget(best.placedOnTile, ETaskType.Harvesting, ETargetType.GameEntity);
        return ETaskStatus.Success;
    }

    /// <summary>
    /// Repeats by hand the tests that TryPlan and APlanPlantTask make for other plants, as this
    /// task passes through neither. A new rule about which plants are free must be added here too.
    /// hasPlacedOnTile comes first, since the uid on the tile is read right after it.
    /// </summary>
    bool IsRipe(MapEntity tile) => tile.hasPlacedOnTile
        && game.GetEntityWithUid(tile.placedOnTile) is { objectType.Value: EObjectType.Wheat } plant
        && !plant.isDestroyed && !plant.hasDestroyAfterTime
        && plants.IsMature(plant) && game.GetInteractorsCount(plant.uid.Value, ETaskType.Harvesting) == 0;
}
