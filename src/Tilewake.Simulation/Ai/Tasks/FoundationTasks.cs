using Loom.Trees;
using Tilewake.Living;
using Tilewake.Settlements;
using Tilewake.World;

namespace Tilewake.Ai;

// The steps of the tree "Place foundation" in assets/minds/people.txt, in its order. A settler does them when BuildingProduceWorkAction has
// written into his component planedBuilding what to build and where. The last two are in no tree yet.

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

public sealed class AssignEndPointForPlannedBuildingTask(IBorderPointFindService borders)
    : AActionTask(TaskNames.ASSIGN_END_POINT_FOR_PLANNED_BUILDING)
{
    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        var plan = entity.planedBuilding;
        bool isFound = borders.TryFindBorderPoint(entity, plan.Position, plan.BuildingType, plan.Level, out var point);
        if (isFound) entity.ReplaceEndPoint(point);
        return Result(isFound);
    }
}

public sealed class AssignTargetToClearForPlannedBuildingTask(IBuildingPlacementService placement, IPlacedOnTileService placed)
    : AActionTask(TaskNames.ASSIGN_TARGET_TO_CLEAR_FOR_PLANNED_BUILDING)
{
    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        var plan = entity.planedBuilding;
        bool isInTheWay = placed.TryGetFirstStaticObject(placement.GetRect(plan.Position, plan.BuildingType, plan.Level), out var uid);
        if (isInTheWay) entity.ReplaceTarget(uid, ETaskType.Harvesting, ETargetType.GameEntity);
        return Result(isInTheWay);
    }
}

public sealed class DestroyForSettlement(IUnitUtils units, IDestroyingVisualizeService destroying)
    : AActionTask(TaskNames.DESTROY_FOR_SETTLEMENT)
{
    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        if (!units.GetAliveTargetEntity(entity, out var target)) return ETaskStatus.Failure;
        destroying.Destroy(target);
        return ETaskStatus.Success;
    }
}

public sealed class PlaceFoundationWaitingTask(ICooldownService cooldowns)
    : AWaitingTask(TaskNames.PLACE_FOUNDATION_COOLDOWN, cooldowns, ECooldownType.Building, ETaskType.PlaceFoundation)
{
    protected override float Duration(GameEntity entity) => 2;
}

/// <summary>Pays for the planned building and creates it, still unfinished.</summary>
public sealed class PlaceFoundationTask(SettlementContext settlements, ISettlementBuildingService buildings, ISettlementGridService grids,
    IBuildingPlacementService placement, PlacementBuilder builder, IBuildingUpgradeDatabase costs, IItemService items,
    IDestroyingVisualizeService destroying) : AActionTask(TaskNames.PLACE_FOUNDATION)
{
    readonly PlacementBuilder suitable = builder.IsSuitable().IsFree();

    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        if (!entity.hasPlanedBuilding) return ETaskStatus.Failure;
        var home = entity.settlement.Uid;
        var plan = entity.planedBuilding;
        if (!MayBuild(home, plan.BuildingType, plan.Position)) return ETaskStatus.Failure;
        var cost = costs.GetItems(plan.BuildingType, plan.Level);
        if (!items.TryRemoveItems(home, cost)) return ETaskStatus.Failure;
        if (placement.TryCreateBuilding(plan.BuildingType, plan.Position, isCompleted: false, plan.Level) is not { } building)
        {
            // Nothing was built, so the cost is given back
            items.AddItems(home, cost);
            return ETaskStatus.Failure;
        }
        if (costs.IsUnique(plan.BuildingType)) RemoveAbandoned(home, plan.BuildingType);
        building.ReplaceSettlement(home);
        entity.RemovePlanedBuilding();
        entity.ReplaceTarget(building.uid.Value, ETaskType.Construct, ETargetType.GameEntity);
        return ETaskStatus.Success;
    }

    bool MayBuild(Uid home, EObjectType type, Vector2Short position)
    {
        // The first building may stand on ground that a garden bed keeps for itself: a small island may have no other
        if (settlements.GetEntityWithUid(home) is { hasGrid: true, buildings.Value: > 0 } settlement
            && !grids.CanBuildInSettlement(settlement.grid, type, position)) return false;
        return buildings.CanBuild(home, type) && placement.CanPlace(suitable, type, position);
    }

    // Removes the unfinished buildings of this type that nobody can reach. CanBuild doesn't count them, but if a way leads to them later,
    // they would be completed, and the settlement would have two
    void RemoveAbandoned(Uid home, EObjectType type)
    {
        using var old = ListPool<GameEntity>.Instance.Obtain();
        buildings.GetBuildings(home, type, old.List);
        foreach (var abandoned in old.List) destroying.Destroy(abandoned);
    }
}

/// <summary>Not in use: no tree has this task.</summary>
public sealed class FoundationPlaceIsClearTask(IBuildingPlacementService placement, PlacementBuilder builder)
    : AConditionTask(TaskNames.FOUNDATION_PLACE_IS_CLEAR)
{
    readonly PlacementBuilder free = builder.IsFree();

    protected override bool Condition(GameEntity entity) =>
        entity.hasPlanedBuilding && placement.CanPlace(free, entity.planedBuilding.BuildingType, entity.planedBuilding.Position);
}

/// <summary>Plans to fetch the first thing that the building lacks and the settlement has. Not in use: no tree has this task.</summary>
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
