using Loom.Trees;
using Tilewake.Settlements;
using Tilewake.World;

namespace Tilewake.SettlementBot;

/// <summary>Plans one tile of garden bed for each settler, and planting where a bed has free tiles.</summary>
public sealed class FarmingProduceBotProcessor(IGardenBedSettlementService beds, ISettlementUnitProfessionCache units)
    : APlanningSettlementBotProcessor
{
    public override void EvaluatePlans(SettlementBotContext context, List<IPlannedAction> plannedActions)
    {
        var home = context.SettlementEntity;
        // Warriors don't farm
        if (units.GetSettlementUnitsCount(home.uid.Value, EUnitProfessionType.Worker) == 0) return;
        int count = beds.GetCount(home), population = home.population.Value;
        float dug = (float)count / population;
        for (int i = count; i < population; i++)
            if (beds.TryGetPosition(home, out var tile)) plannedActions.Add(new GardenBedBuildingPlannedAction(tile) { Weight = dug });
            // TryGetPosition also returns false when it has only marked out another bed, so it is called again. If there is still no bed at
            // all, there is no soil around the houses: to search again for each settler would take long
            else if (home.gardenBed.Value.Count == 0) break;

        using var bare = ListPool<GardenBedArea>.Instance.Obtain();
        beds.GetNotPlantedGardenBeds(home, bare.List);
        foreach (var bed in bare.List)
        {
            float free = (float)beds.GetMapEntitiesAvailableToPlantingCount(bed) / bed.Zone.Points;
            plannedActions.Add(new PlantPlannedAction(EObjectType.Wheat, bed) { Weight = 1 - free });
        }
    }
}

public sealed record GardenBedBuildingPlannedAction(Vector2Short Position) : APlannedAction
{
    public override IWorkAction CreateWork(SettlementBotContext context, WorkServices services) =>
        new GardenBedCreationWorkAction(this, context, services);
}

public sealed class GardenBedCreationWorkAction(GardenBedBuildingPlannedAction plan, SettlementBotContext context, WorkServices services)
    : AUnitWorkAction(plan, EActionType.GardenBedCreation, context, services)
{
    protected override void Begin(GameEntity unit) =>
        unit.ReplaceTarget(Services.Tiles.GetEntity(plan.Position).uid, ETaskType.GardenBedMaking, ETargetType.Tile);
}

public sealed record PlantPlannedAction(EObjectType ObjectType, GardenBedArea GardenBedArea) : APlannedAction
{
    public override IWorkAction CreateWork(SettlementBotContext context, WorkServices services) =>
        new PlantWorkAction(this, context, services);
}

/// <summary>Plants tile after tile until the bed is full, as far as the worker can reach it.</summary>
public sealed class PlantWorkAction(PlantPlannedAction plan, SettlementBotContext context, WorkServices services)
    : AUnitWorkAction(plan, EActionType.WheatPlanting, context, services)
{
    MapEntity tile = MapEntity.Empty;

    // At most a third of the workers plant at the same time. Otherwise nobody would harvest in a village with few workers
    public override bool CanExecute()
    {
        int planters = 0;
        foreach (var work in Context.WorkActions)
            if (work is PlantWorkAction { InProgress: true }) planters++;
        int workers = Services.Settlers.GetSettlementUnitsCount(Home, EUnitProfessionType.Worker);
        return planters == 0 ? workers > 1 || MayPlantAlone() : planters < workers / 3;
    }

    // A single worker plants only while more than half of the bed is empty. Animals and soldiers eat from it all the time, so he would
    // never come to harvest. While a main hut is planned he builds that first, unless nobody finds wood for it: then he would starve beside
    // an empty field
    bool MayPlantAlone() => (Context.IsNotFound(EItemType.Wood, Services.Time.Time)
        || !Context.WorkActions.Exists(BuildingProduceWorkAction.IsMainHut))
        && 2 * Services.Beds.GetMapEntitiesAvailableToPlantingCount(plan.GardenBedArea) > plan.GardenBedArea.Zone.Points;

    protected override bool Prepare(GameEntity unit) => ChooseTile(unit);

    bool ChooseTile(GameEntity unit)
    {
        using var bare = ListPool<MapEntity>.Instance.Obtain();
        Services.Beds.GetMapEntitiesAvailableToPlanting(plan.GardenBedArea, bare.List);
        int next = bare.List.FindIndex(found => Services.Moving.CanReach(unit, found.tilePosition));
        if (next >= 0) tile = bare.List[next];
        else Finish();
        return next >= 0;
    }

    protected override void Begin(GameEntity unit)
    {
        if (!IsComplete) unit.ReplaceTarget(tile.uid, ETaskType.Harvesting, ETargetType.Tile);
    }

    protected override void End(GameEntity unit, ETaskStatus status)
    {
        // While others harvest from the bed it is never full, so the worker also stops when he has to eat
        if (status == ETaskStatus.Success && !UnitManager.ShouldEatFirst(Context, unit)) ChooseTile(unit);
        else Finish();
    }
}
