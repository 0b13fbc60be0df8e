using Loom.Trees;
using Tilewake.Frame;
using Tilewake.Living;
using Tilewake.Settlements;

namespace Tilewake.SettlementBot;

/// <summary>
/// Sends workers into mines, sawmills and quarries while the store or a plan lacks what they make. At most a third of the workers, since
/// the others farm; the less food there is, the fewer. With a full food store all may go.
/// </summary>
public sealed class ResourceProduceSettlementBotProcessor(ISettlementBuildingGroupCache buildings, ISettlementUnitProfessionCache units,
    IResourceBuildingSettingsDatabase settings, IItemService items, GameContext game, IRandomProvider random)
    : APlanningSettlementBotProcessor
{
    const float Weight = 400;
    const int WorkersForEach = 3;

    public override void EvaluatePlans(SettlementBotContext context, List<IPlannedAction> plannedActions)
    {
        // Only one plan waits for a worker at a time, or too many workers might set out as soon as some are idle
        if (context.WorkActions.Exists(work => !work.InProgress && GetWorkplace(work) != Uid.Empty)) return;
        if (CountProducers(context.SettlementEntity.uid.Value) >= GetMostProducers(context)) return;
        if (ChooseWorkplace(context) is { } chosen)
            plannedActions.Add(new BuildingProduceResourcePlannedAction(chosen.uid.Value) { Weight = Weight });
    }

    // Counts the workers who make goods in a building, go there, or carry goods out
    int CountProducers(Uid home)
    {
        int count = 0;
        foreach (var worker in units.GetUnitsWithType(home, EUnitProfessionType.Worker))
            if (worker.hasInside || worker is
                { hasAction: true, action.Value: EActionType.BuildingProduceResource or EActionType.DeliverResource }) count++;
        return count;
    }

    int GetMostProducers(SettlementBotContext context)
    {
        int workers = units.GetSettlementUnitsCount(context.SettlementEntity.uid.Value, EUnitProfessionType.Worker);
        int food = context.FoodReserve.GetReservedCount(EItemType.Wheat), lacking = context.FoodReserve.GetRequiredCount(EItemType.Wheat);
        return lacking == 0 ? workers : workers * food / (food + lacking) / WorkersForEach;
    }

    // Chosen at random (reservoir sampling): no worker may be able to reach the first building
    GameEntity? ChooseWorkplace(SettlementBotContext context)
    {
        var home = context.SettlementEntity.uid.Value;
        GameEntity? chosen = null;
        int count = 0;
        foreach (var building in buildings.GetBuildingsGroup(home, EBuildingGroup.ResourceProduce))
        {
            var type = building.objectType.Value;
            var made = settings.GetResourceItem(type);
            // A full store may be reserved for one plan while others lack the same goods
            if (items.GetItemAmount(home, made) >= settings.GetEnough(type) && !context.RequiredItems.Has(made)) continue;
            // Several workers may be on their way, but only one to each building: a second plan for it would be dropped
            var uid = building.uid.Value;
            if (context.WorkActions.Exists(work => GetWorkplace(work) == uid)) continue;
            bool hasRoom = game.GetWorkersInsideCount(uid) < settings.GetWorkersAmount(type, building.level.Index);
            if (building.IsProgressComplete() && hasRoom && random.Range(++count) == 0) chosen = building;
        }
        return chosen;
    }

    static Uid GetWorkplace(IWorkAction work) =>
        work.PlannedAction is BuildingProduceResourcePlannedAction plan ? plan.TargetUid : Uid.Empty;
}

public sealed record BuildingProduceResourcePlannedAction(Uid TargetUid) : ATargetPlannedAction(TargetUid)
{
    public override IWorkAction CreateWork(SettlementBotContext context, WorkServices services) =>
        new BuildingProduceResourceWorkAction(this, context, services);
}

/// <summary>Sends a worker into a building, where he stays until he carries finished goods out.</summary>
public sealed class BuildingProduceResourceWorkAction(BuildingProduceResourcePlannedAction plan, SettlementBotContext context,
    WorkServices services) : ABuildingWorkAction(plan, EActionType.BuildingProduceResource, ETaskType.Harvesting, context, services)
{
    const int Candidates = 4;

    // Only an idle worker is sent. Otherwise workers who bring in food would be called away. It is the nearest of a few random ones, since
    // the next worker for this building can set out only when he has arrived. The nearest of all might never be able to reach the building
    protected override GameEntity? CallUnit()
    {
        // When the building is gone, any worker will do: Prepare then ends this work before the worker sets out
        if (Services.Game.GetEntityWithUid(plan.TargetUid) is not { } building) return Services.Units.GetIdleWorker(Context);
        GameEntity? nearest = null;
        for (int i = 0; i < Candidates; i++)
            if (Services.Units.GetIdleWorker(Context) is { } unit && (nearest is null || wayTo(unit) < wayTo(nearest))) nearest = unit;
        return nearest;

        int wayTo(GameEntity unit) => (unit.mapPosition.Value - building.mapPosition.Value).sqrMagnitude;
    }

    protected override void End(GameEntity unit, ETaskStatus status)
    {
        base.End(unit, status);
        if (status == ETaskStatus.Success) unit.brain.Value.SetStop(true);
    }
}
