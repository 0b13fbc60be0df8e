/*
 * Tasks for life in and around settlements: finding a warehouse, building, upgrading, laying
 * garden beds and walkways, sowing wheat and attacking another settlement. They take their input
 * from the target and settlement of the unit, which must be set before. Work on tiles goes through
 * ATileWorkTask, which waits for a cooldown, looks up settlement and tile, and leaves the change
 * itself to Work in a subclass. Most failures leave the target in place, so the tree decides what
 * comes next.
 */
using Loom.Trees;
using Tilewake.Living;
using Tilewake.Settlements;
using Tilewake.World;

namespace Tilewake.Ai;

/// <summary>
/// Tests only that the unit has a settlement component. Whether the settlement can still be found
/// is checked by the tasks that look it up.
/// </summary>
public sealed class HasSettlementConditionTask() : AConditionTask(TaskNames.HAS_SETTLEMENT)
{
    protected override bool Condition(GameEntity entity) => entity.hasSettlement;
}

/// <summary>Fails when the unit can reach no warehouse. In a village without one the main hut serves as such.</summary>
public sealed class AssignAsTargetClosestWarehouseTask(ISettlementBuildingGroupCache buildings, IMoveService moving)
    : AActionTask(TaskNames.ASSIGN_AS_TARGET_CLOSEST_WAREHOUSE)
{
    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        // Unreachable stores are filtered out before the closest is chosen, so a near one without
        // a way cannot hide a farther one. A unit without a settlement gives null, the same as no
        // store found.
        var closest = !entity.hasSettlement ? null : GameUtils.FindClosest(buildings.GetWarehouse(entity.settlement.Uid)
            .Where(store => moving.CanReach(entity, store.mapPosition.Value)), entity.position.Value);
        if (closest is not null) entity.ReplaceTarget(closest.uid.Value, ETaskType.Harvesting, ETargetType.GameEntity);
        return Result(closest is not null);
    }
}

/// <summary>
/// Progress is the work that remains and counts down to 0. With 2.5 left and a step of 1 it would
/// go to 1.5, 0.5 and 0, where the task succeeds. The cooldown belongs to the settler and not to
/// the building, so several settlers build faster together.
/// </summary>
public sealed class ConstructBuildingTask(GameContext game, ICooldownService cooldowns) : AActionTask(TaskNames.CONSTRUCT_BUILDING)
{
    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        if (cooldowns.HasCooldown(entity.uid.Value, ECooldownType.Building)) return ETaskStatus.Continue;
        if (!entity.hasTarget) return ETaskStatus.Failure;
        // One step of work is done per cooldown, so this length and the progress constant together
        // set the building speed. It starts before the building is looked up, so a failed lookup
        // also costs the wait.
        cooldowns.AddCooldown(entity.uid.Value, ECooldownType.Building, 1);
        if (game.GetEntityWithUid(entity.target.Uid) is not { hasProgress: true } building) return ETaskStatus.Failure;
        // Max stops the last step at 0 when it is larger than the work that remains.
        building.ReplaceProgress(
            Math.Max(building.progress.Value - ConstantValues.Settlement.DEFAULT_HUMAN_BUILDING_PROGRESS_PER_SECOND, 0));
        return building.progress.Value > 0 ? ETaskStatus.Continue : ETaskStatus.Success;
    }
}

/// <summary>Pays for the next level of the building and begins the work on it.</summary>
public sealed class UpgradeBuildingTask(GameContext game, IBuildingService buildings, IBuildingUpgradeDatabase costs, IItemService items)
    : AActionTask(TaskNames.UPGRADE_BUILDING)
{
    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        if (!entity.hasTarget || game.GetEntityWithUid(entity.target.Uid) is not { } building || !buildings.CanUpgrade(building))
            return ETaskStatus.Failure;
        // Costs are stored under the level to be reached: a building with index 0 pays for index
        // 1. CanUpgrade has already agreed at this point.
        var cost = costs.GetItems(building.objectType.Value, building.level.Index + 1);
        // The payment is the last thing that can refuse. A new condition belongs above it, or the
        // settlement could pay without getting the upgrade.
        if (!entity.hasSettlement || !items.TryRemoveItems(entity.settlement.Uid, cost)) return ETaskStatus.Failure;
        buildings.UpgradeBuilding(building);
        return ETaskStatus.Success;
    }
}

/// <summary>Works on the tile that is the settler's target, as soon as the cooldown of his last work is over.</summary>
public abstract class ATileWorkTask(string name, IMap map, SettlementContext settlements, ICooldownService cooldowns,
    ECooldownType cooldownType)
    : AActionTask(name)
{
    /// <summary>
    /// Called with a settlement that exists and a tile that is not empty, after the cooldown has
    /// ended. Returning false makes the task fail.
    /// </summary>
    protected abstract bool Work(GameEntity settler, SettlementEntity settlement, MapEntity tile);

    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        // Beds, walkways and ConstructBuildingTask share the Building cooldown, so one delays the
        // others. Sowing uses Farming and does not wait for them.
        if (cooldowns.HasCooldown(entity.uid.Value, cooldownType)) return ETaskStatus.Continue;
        return Result(entity is { hasTarget: true, hasSettlement: true }
            && settlements.GetEntityWithUid(entity.settlement.Uid) is { } settlement
            && map.GetEntityWithUid(entity.target.Uid) is { IsEmpty: false } tile && Work(entity, settlement, tile));
    }
}

public sealed class MakeGardenBedTask(IMap map, SettlementContext settlements, ICooldownService cooldowns,
    IGardenBedSettlementService beds, IMapService ground)
    : ATileWorkTask(TaskNames.MAKE_GARDEN_BED, map, settlements, cooldowns, ECooldownType.Building)
{
    protected override bool Work(GameEntity settler, SettlementEntity settlement, MapEntity tile)
    {
        var position = tile.tilePosition;
        if (!beds.IsValidTile(settlement, position)) return false;
        // A bed already registered at this point is used again, and only a missing one is created.
        // The ground changes after that, so a refusal leaves the tile as it was.
        if (beds.FindGardenBedByPoint(settlement, position) is null && !beds.TryCreateGardenBed(settlement, position)) return false;
        ground.UpdateTileType(tile, ETileType.GardenBed);
        // The tile is finished, so the settler must choose a new target before more tile work.
        // PlantWheatTask, in contrast, keeps its target.
        settler.RemoveTarget();
        return true;
    }
}

public sealed class MakeWalkwayTask(IMap map, SettlementContext settlements, ICooldownService cooldowns,
    ISettlementWalkwayService walkways, ITileLayersService layers, IMapService ground)
    : ATileWorkTask(TaskNames.MAKE_WALKWAY, map, settlements, cooldowns, ECooldownType.Building)
{
    protected override bool Work(GameEntity settler, SettlementEntity settlement, MapEntity tile)
    {
        // Tested before the ground changes, because the tile type it depends on is overwritten by
        // Road in the next step.
        if (!layers.IsAllowForWalkway(tile.tileType)) return false;
        ground.UpdateTileType(tile, ETileType.Road);
        walkways.CompleteWalkwayCell(settlement, tile.tilePosition);
        settler.RemoveTarget();
        return true;
    }
}

public sealed class PlantWheatTask(IMap map, SettlementContext settlements, ICooldownService cooldowns, IPlantService plants)
    : ATileWorkTask(TaskNames.PLANT_WHEAT, map, settlements, cooldowns, ECooldownType.Farming)
{
    protected override bool Work(GameEntity settler, SettlementEntity settlement, MapEntity tile)
    {
        // The tile must be a garden bed already, so MakeGardenBedTask or something like it has to
        // come first. When no plant can be placed, the task fails before the animation is set.
        if (tile.tileType != ETileType.GardenBed || !plants.PlacePlant(EObjectType.Wheat, tile.tilePosition, out var plant)) return false;
        plant.ReplaceCurrentAnimation(AnimationKeys.PLANT_APPEAR);
        return true;
    }
}

/// <summary>
/// Sets a random place in the enemy settlement as the end point. When that settlement no longer exists, the order is removed.
/// </summary>
public sealed class AttackEnemySettlementActionBuilder(SettlementContext settlements, IMoveService moving)
    : AActionTask(TaskNames.ATTACK_ENEMY_SETTLEMENT)
{
    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        if (entity.hasTarget && settlements.GetEntityWithUid(entity.target.Uid) is { } enemy)
        {
            // The settlement still stands but offers no reachable point now, so the order is kept
            // and the search runs again on the next update.
            if (!enemy.hasGrid || !moving.TryFindPointInside(entity, enemy.grid, out var point)) return ETaskStatus.Continue;
            entity.ReplaceEndPoint(point);
            return ETaskStatus.Success;
        }
        // Also reached when the unit has no target at all, not only when the settlement is gone.
        entity.RemoveWorkIfAction(EActionType.AttackEnemySettlement);
        return ETaskStatus.Failure;
    }
}
