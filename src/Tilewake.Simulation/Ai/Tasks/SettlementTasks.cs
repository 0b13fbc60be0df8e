using Loom.Trees;
using Tilewake.Living;
using Tilewake.Settlements;
using Tilewake.World;

namespace Tilewake.Ai;

public sealed class HasSettlementConditionTask() : AConditionTask(TaskNames.HAS_SETTLEMENT)
{
    protected override bool Condition(GameEntity entity) => entity.hasSettlement;
}

/// <summary>Whether the place of the planned building is free of other buildings.</summary>
public sealed class CanClearBuildingAreaConditionTask(GameContext game, IBuildingPlacementService placement, IPlacedOnTileService placed)
    : AConditionTask(TaskNames.CAN_CLEAR_BUILDING_AREA)
{
    protected override bool Condition(GameEntity entity)
    {
        if (!entity.hasPlanedBuilding) return false;
        var plan = entity.planedBuilding;
        using var found = ListPool<Uid>.Instance.Obtain();
        placed.GetPlacedObjects(placement.GetRect(plan.Position, plan.BuildingType, plan.Level), found.List);
        foreach (var uid in found.List)
            if (game.GetEntityWithUid(uid) is { isBuilding: true }) return false;
        return true;
    }
}

public sealed class FoundationPlaceIsClearTask(IBuildingPlacementService placement, PlacementBuilder builder)
    : AConditionTask(TaskNames.FOUNDATION_PLACE_IS_CLEAR)
{
    readonly PlacementBuilder free = builder.IsFree();

    protected override bool Condition(GameEntity entity) =>
        entity.hasPlanedBuilding && placement.CanPlace(free, entity.planedBuilding.BuildingType, entity.planedBuilding.Position);
}

/// <summary>Plans to fetch the first thing that the building lacks and the settlement has.</summary>
public sealed class HasResourcesForBuildTask(IBuildingResourceService resources, IItemService items)
    : AConditionTask(TaskNames.HAS_RESOURCES_FOR_BUILD)
{
    protected override bool Condition(GameEntity entity)
    {
        if (!entity.hasTarget) return false;
        var plan = entity.planedBuilding;
        foreach (var needed in resources.NeededItemsForBuilding(entity.target.Uid, plan.BuildingType, plan.Level))
        {
            if (items.GetItemAmount(entity.settlement.Uid, needed.type) < needed.amount) continue;
            entity.ReplacePlanedHarvest(needed);
            return true;
        }
        return false;
    }
}

/// <summary>Fails when there is none to which a way leads.</summary>
public sealed class AssignAsTargetClosestWarehouseTask(ISettlementBuildingGroupCache buildings, IMoveService moving)
    : AActionTask(TaskNames.ASSIGN_AS_TARGET_CLOSEST_WAREHOUSE)
{
    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        var closest = !entity.hasSettlement ? null : GameUtils.FindClosest(buildings.GetWarehouse(entity.settlement.Uid)
            .Where(store => moving.CanReach(entity, store.mapPosition.Value)), entity.position.Value);
        if (closest is not null) entity.ReplaceTarget(closest.uid.Value, ETaskType.Harvesting, ETargetType.GameEntity);
        return Result(closest is not null);
    }
}

/// <summary>Pays for the planned building and begins it.</summary>
public sealed class PlaceFoundationTask(SettlementContext settlements, ISettlementBuildingService buildings, ISettlementGridService grids,
    IBuildingPlacementService placement, PlacementBuilder builder, IBuildingUpgradeDatabase costs, IItemService items,
    IDestroyingVisualizeService destroying) : AActionTask(TaskNames.PLACE_FOUNDATION)
{
    readonly PlacementBuilder suitable = builder.IsSuitable().IsFree();

    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        if (!entity.hasPlanedBuilding) return ETaskStatus.Failure;
        var (home, plan) = (entity.settlement.Uid, entity.planedBuilding);
        var (type, position, level) = (plan.BuildingType, plan.Position, plan.Level);
        if (!buildings.CanBuild(home, type)) return ETaskStatus.Failure;
        if (settlements.GetEntityWithUid(home) is { hasGrid: true } settlement
            && !grids.CanBuildInSettlement(settlement.grid, type, position))
            return ETaskStatus.Failure;
        if (!placement.CanPlace(suitable, type, position)) return ETaskStatus.Failure;
        var cost = costs.GetItems(type, level);
        if (!items.TryRemoveItems(home, cost)) return ETaskStatus.Failure;
        if (placement.TryCreateBuilding(type, position, isCompleted: false, level) is not { } building)
        {
            // Nothing was built, so the cost is given back
            items.AddItems(home, cost);
            return ETaskStatus.Failure;
        }
        if (costs.IsUnique(type))
        {
            // An unfinished one that nobody can reach may still stand. It would become a second one as soon as there is a way to it
            using var old = ListPool<GameEntity>.Instance.Obtain();
            buildings.GetBuildings(home, type, old.List);
            foreach (var abandoned in old.List) destroying.Destroy(abandoned);
        }
        building.ReplaceSettlement(home);
        entity.RemovePlanedBuilding();
        entity.ReplaceTarget(building.uid.Value, ETaskType.Construct, ETargetType.GameEntity);
        return ETaskStatus.Success;
    }
}

public sealed class ConstructBuildingTask(GameContext game, ICooldownService cooldowns) : AActionTask(TaskNames.CONSTRUCT_BUILDING)
{
    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        if (cooldowns.HasCooldown(entity.uid.Value, ECooldownType.Building)) return ETaskStatus.Continue;
        if (!entity.hasTarget) return ETaskStatus.Failure;
        cooldowns.AddCooldown(entity.uid.Value, ECooldownType.Building, 1);
        if (game.GetEntityWithUid(entity.target.Uid) is not { hasProgress: true } building) return ETaskStatus.Failure;
        building.ReplaceProgress(
            Math.Max(building.progress.Value - ConstantValues.Settlement.DEFAULT_HUMAN_BUILDING_PROGRESS_PER_SECOND, 0));
        return building.progress.Value > 0 ? ETaskStatus.Continue : ETaskStatus.Success;
    }
}

/// <summary>Pays for the next level and begins it.</summary>
public sealed class UpgradeBuildingTask(GameContext game, IBuildingService buildings, IBuildingUpgradeDatabase costs, IItemService items)
    : AActionTask(TaskNames.UPGRADE_BUILDING)
{
    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        if (!entity.hasTarget || game.GetEntityWithUid(entity.target.Uid) is not { } building || !buildings.CanUpgrade(building))
            return ETaskStatus.Failure;
        var cost = costs.GetItems(building.objectType.Value, building.level.Index + 1);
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
    protected abstract bool Work(GameEntity settler, SettlementEntity settlement, MapEntity tile);

    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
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
        if (beds.FindGardenBedByPoint(settlement, position) is null && !beds.TryCreateGardenBed(settlement, position)) return false;
        ground.UpdateTileType(tile, ETileType.GardenBed);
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
            if (!enemy.hasGrid || !moving.TryFindPointInside(entity, enemy.grid, out var point)) return ETaskStatus.Continue;
            entity.ReplaceEndPoint(point);
            return ETaskStatus.Success;
        }
        entity.RemoveWorkIfAction(EActionType.AttackEnemySettlement);
        return ETaskStatus.Failure;
    }
}
