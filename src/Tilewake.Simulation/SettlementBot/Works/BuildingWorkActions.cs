using Loom.Trees;
using Tilewake.Settlements;
using Tilewake.World;

namespace Tilewake.SettlementBot;

/// <summary>Reserves what a building costs, then looks for a place and lays the foundation.</summary>
public sealed class BuildingProduceWorkAction(BuildingPlannedPlannedAction plan, SettlementBotContext context, WorkServices services)
    : AUnitWorkAction(plan, EActionType.FoundationPlacement, context, services)
{
    const int Patience = 15;
    const float Pause = 180;

    // A wall adds only its own tile to the ground of its settlement, a house this much
    const int Ground = 20;

    readonly ReserveItemsAction reserve = context.AddReserve(services.Costs.GetItems(plan.ObjectType, plan.Level));
    Vector2Short place;
    int searches;

    static bool IsMainHut(IWorkAction work) => work.PlannedAction is BuildingPlannedPlannedAction { ObjectType: EObjectType.HumanMainHut };

    public override bool CanExecute()
    {
        // While a main hut is planned, all other new buildings are given up
        IsComplete = plan.ObjectType != EObjectType.HumanMainHut && Context.WorkActions.Exists(IsMainHut);
        return !IsComplete && reserve.IsSatisfied;
    }

    protected override bool Prepare(GameEntity unit)
    {
        if (Services.Buildings.GetPositionForBuilding(Home, plan.ObjectType, unit.mapPosition.Value) is { } found)
        {
            place = found;
            return true;
        }
        // Give up after some searches, since other plans wait for the reserved goods
        if (++searches >= Patience)
        {
            IsComplete = true;
            // The first building may stand anywhere, so its builder goes on searching
            var home = Context.SettlementEntity;
            if (home.buildings.Value > 0) Context.WithoutPlace[plan.ObjectType] = (Services.Time.Time + Pause, home.area.Value + Ground);
        }
        return false;
    }

    protected override void Begin(GameEntity unit) => unit.ReplacePlanedBuilding(plan.ObjectType, place, plan.Level);

    protected override void End(GameEntity unit, ETaskStatus status)
    {
        if (status == ETaskStatus.Success) reserve.Use();
        // Continue means that the worker was only interrupted: the work goes on later
        IsComplete |= status != ETaskStatus.Continue;
    }

    public override void Dispose()
    {
        base.Dispose();
        Context.RemoveReserve(reserve);
    }
}

/// <summary>Work at a building. It ends when the building no longer exists.</summary>
public abstract class ABuildingWorkAction(ATargetPlannedAction plan, EActionType action, ETaskType task, SettlementBotContext context,
    WorkServices services) : AUnitWorkAction(plan, action, context, services)
{
    protected override bool Prepare(GameEntity unit)
    {
        IsComplete = Services.Game.GetEntityWithUid(plan.TargetUid) is null;
        return !IsComplete;
    }

    protected override void Begin(GameEntity unit) => unit.ReplaceTarget(plan.TargetUid, task, ETargetType.GameEntity);
}

public sealed class BuildingConstructionWorkAction(BuildingConstructionPlannedAction plan, SettlementBotContext context,
    WorkServices services) : ABuildingWorkAction(plan, EActionType.BuildingConstruction, ETaskType.Construct, context, services);

/// <summary>
/// Reserves what the next level costs before a worker is sent. Given up when a new home is planned, which needs the goods more, or when
/// nobody brings what is lacking: other levels may need only what is there.
/// </summary>
public sealed class BuildingUpgradeWorkAction(BuildingUpgradePlannedAction plan, SettlementBotContext context, WorkServices services)
    : ABuildingWorkAction(plan, EActionType.BuildingUpgrade, ETaskType.Upgrade, context, services)
{
    const float Patience = 180, Pause = 600;

    readonly ReserveItemsAction reserve = context.AddReserve(services.Costs.GetItems(plan.ObjectType, plan.Level));
    int lacking;
    float lastDelivery;

    public static bool IsNewHome(IWorkAction work) =>
        work.PlannedAction is BuildingPlannedPlannedAction { ObjectType: EObjectType.HumanMainHut or EObjectType.HumanHut };

    public override bool CanExecute()
    {
        IsComplete = Context.WorkActions.Exists(IsNewHome) || !MayGetGoods();
        return !IsComplete && reserve.IsSatisfied;
    }

    bool MayGetGoods()
    {
        if (reserve.RequiredCount != lacking) (lacking, lastDelivery) = (reserve.RequiredCount, Services.Time.Time);
        if (lacking == 0 || Services.Time.Time < lastDelivery + Patience) return true;
        Context.WithoutGoods[plan.ObjectType] = Services.Time.Time + Pause;
        return false;
    }

    // The goods are spent when the new level begins, even if the building or its builder does not live to see it finished
    protected override void GoOn()
    {
        if (Services.Game.GetEntityWithUid(plan.TargetUid) is { } building && building.level.Index >= plan.Level) reserve.Use();
    }

    public override void Dispose()
    {
        base.Dispose();
        Context.RemoveReserve(reserve);
    }
}

/// <summary>Sends a worker into a building, where he stays until he carries finished goods out.</summary>
public sealed class BuildingProduceResourceWorkAction(BuildingProduceResourcePlannedAction plan, SettlementBotContext context,
    WorkServices services) : ABuildingWorkAction(plan, EActionType.BuildingProduceResource, ETaskType.Harvesting, context, services)
{
    protected override void End(GameEntity unit, ETaskStatus status)
    {
        base.End(unit, status);
        if (status == ETaskStatus.Success) unit.brain.Value.SetStop(true);
    }
}

public sealed class GardenBedCreationWorkAction(GardenBedBuildingPlannedAction plan, SettlementBotContext context, WorkServices services)
    : AUnitWorkAction(plan, EActionType.GardenBedCreation, context, services)
{
    protected override void Begin(GameEntity unit) =>
        unit.ReplaceTarget(Services.Tiles.GetEntity(plan.Position).uid, ETaskType.GardenBedMaking, ETargetType.Tile);
}

/// <summary>Paves a road tile by tile.</summary>
public sealed class WalkwayWorkAction(WalkwayPlannedAction plan, SettlementBotContext context, WorkServices services)
    : AUnitWorkAction(plan, EActionType.WalkwayMaking, context, services)
{
    int cell;

    protected override GameEntity? GetUnit() => Services.Units.GetIdleWorker(Context);

    protected override bool Prepare(GameEntity unit) => ChooseCell();

    bool ChooseCell()
    {
        cell = Services.Roads.GetNextCell(plan.Walkway);
        // A road is given up with the house that it leads to
        IsComplete = cell < 0 || !Context.SettlementEntity.walkways.Value.Contains(plan.Walkway);
        return !IsComplete;
    }

    protected override void Begin(GameEntity unit)
    {
        if (!IsComplete)
            unit.ReplaceTarget(Services.Tiles.GetEntity(plan.Walkway.PlannedWalkwayCells[cell]).uid, ETaskType.WalkwayMaking, ETargetType.Tile);
    }

    protected override void End(GameEntity unit, ETaskStatus status)
    {
        if (IsComplete) return;
        // The worker can't reach this tile: count it as paved, or he would try it again for ever
        if (status == ETaskStatus.Failure && Services.Roads.GetNextCell(plan.Walkway) == cell) plan.Walkway.SetCompleted(cell, true);
        if (status == ETaskStatus.Success) ChooseCell();
        else IsComplete = true;
    }
}

/// <summary>Plants tile after tile until the bed is full, as far as the worker can reach it.</summary>
public sealed class PlantWorkAction(PlantPlannedAction plan, SettlementBotContext context, WorkServices services)
    : AUnitWorkAction(plan, EActionType.WheatPlanting, context, services)
{
    MapEntity tile = MapEntity.Empty;

    // At most a third of the workers plant at the same time. In a village with few workers, nobody would harvest
    public override bool CanExecute()
    {
        int planters = 0;
        foreach (var work in Context.WorkActions)
            if (work is PlantWorkAction { InProgress: true }) planters++;
        int workers = Services.Settlers.GetSettlementUnitsCount(Home, EUnitProfessionType.Worker);
        return planters == 0 ? workers > 1 || IsHalfEmpty() : planters < workers / 3;
    }

    // A single worker leaves the last gaps. Animals and soldiers eat from the field all the time, so he would never come to harvest
    bool IsHalfEmpty() =>
        2 * Services.Beds.GetMapEntitiesAvailableToPlantingCount(plan.GardenBedArea) > plan.GardenBedArea.Zone.Points;

    protected override bool Prepare(GameEntity unit) => ChooseTile(unit);

    bool ChooseTile(GameEntity unit)
    {
        using var bare = ListPool<MapEntity>.Instance.Obtain();
        Services.Beds.GetMapEntitiesAvailableToPlanting(plan.GardenBedArea, bare.List);
        int next = bare.List.FindIndex(found => Services.Moving.CanReach(unit, found.tilePosition));
        IsComplete = next < 0;
        if (!IsComplete) tile = bare.List[next];
        return !IsComplete;
    }

    protected override void Begin(GameEntity unit)
    {
        if (!IsComplete) unit.ReplaceTarget(tile.uid, ETaskType.Harvesting, ETargetType.Tile);
    }

    protected override void End(GameEntity unit, ETaskStatus status)
    {
        // A bed from which many harvest is never full, so he stops when he has to eat
        if (status == ETaskStatus.Success && !UnitManager.IsStarving(Context, unit)) ChooseTile(unit);
        else IsComplete = true;
    }
}
