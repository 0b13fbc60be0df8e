using System.Runtime.CompilerServices;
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
    const int OneOf = 3;

    public override void EvaluatePlans(SettlementBotContext context, List<IPlannedAction> plannedActions)
    {
        var home = context.SettlementEntity.uid.Value;
        // Only one plan waits for a worker at a time, or more than a third might set out as soon as there are some
        if (context.WorkActions.Exists(work => !work.InProgress && GetWorkplace(work) != Uid.Empty)) return;
        int hands = CountHands(context);
        foreach (var worker in units.GetUnitsWithType(home, EUnitProfessionType.Worker))
            if (worker.hasInside || worker is
                { hasAction: true, action.Value: EActionType.BuildingProduceResource or EActionType.DeliverResource }) hands--;
        if (hands <= 0) return;
        // Chosen at random: nobody may be able to reach the first one
        GameEntity? chosen = null;
        int count = 0;
        foreach (var building in buildings.GetBuildingsGroup(home, EBuildingGroup.ResourceProduce))
        {
            var type = building.objectType.Value;
            var made = settings.GetResourceItem(type);
            // A full store may be reserved for one plan while others lack the same goods
            if (items.GetItemAmount(home, made) >= settings.GetEnough(type) && !context.RequiredItems.Has(made)) continue;
            var uid = building.uid.Value;
            int workers = game.GetWorkersInsideCount(uid) + context.WorkActions.Count(work => GetWorkplace(work) == uid);
            bool hasRoom = workers < settings.GetWorkersAmount(type, building.level.Index);
            if (building.IsProgressComplete() && hasRoom && random.Range(++count) == 0) chosen = building;
        }
        if (chosen is not null) plannedActions.Add(new BuildingProduceResourcePlannedAction(chosen.uid.Value) { Weight = Weight });
    }

    int CountHands(SettlementBotContext context)
    {
        int workers = units.GetSettlementUnitsCount(context.SettlementEntity.uid.Value, EUnitProfessionType.Worker);
        int food = context.FoodReserve.GetReservedCount(EItemType.Wheat), lacking = context.FoodReserve.GetRequiredCount(EItemType.Wheat);
        return lacking == 0 ? workers : workers * food / (food + lacking) / OneOf;
    }

    static Uid GetWorkplace(IWorkAction work) =>
        work.PlannedAction is BuildingProduceResourcePlannedAction plan ? plan.TargetUid : Uid.Empty;
}

/// <summary>
/// Each plan is for one more worker, so it is equal only to itself: otherwise a building with many places would stand nearly empty, since
/// the next worker could set out only when the last one has arrived.
/// </summary>
public sealed record BuildingProduceResourcePlannedAction(Uid TargetUid) : ATargetPlannedAction(TargetUid)
{
    public bool Equals(BuildingProduceResourcePlannedAction? other) => ReferenceEquals(this, other);
    public override int GetHashCode() => RuntimeHelpers.GetHashCode(this);
}

/// <summary>Sends a worker into a building, where he stays until he carries finished goods out.</summary>
public sealed class BuildingProduceResourceWorkAction(BuildingProduceResourcePlannedAction plan, SettlementBotContext context,
    WorkServices services) : ABuildingWorkAction(plan, EActionType.BuildingProduceResource, ETaskType.Harvesting, context, services)
{
    // Who brings in food is not called away
    protected override GameEntity? GetUnit() => Services.Units.GetIdleWorker(Context);

    protected override void End(GameEntity unit, ETaskStatus status)
    {
        base.End(unit, status);
        if (status == ETaskStatus.Success) unit.brain.Value.SetStop(true);
    }
}
