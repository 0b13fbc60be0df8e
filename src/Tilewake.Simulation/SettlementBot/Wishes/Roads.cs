using Loom.Trees;
using Tilewake.Living;
using Tilewake.Settlements;

namespace Tilewake.SettlementBot;

/// <summary>Joins each new building to the main hut by a road, which idle workers pave.</summary>
public sealed class WalkwaySettlementBotProcessor(ISettlementBuildingGroupCache buildings, ISettlementWalkwayService roads,
    ICooldownService cooldowns) : APlanningSettlementBotProcessor(frequency: 60)
{
    const float Weight = 500, Patience = 60;
    const int Hands = 6;

    public override void EvaluatePlans(SettlementBotContext context, List<IPlannedAction> plannedActions)
    {
        var home = context.SettlementEntity;
        // A smaller settlement has more urgent work
        if (home.population.Value < Hands) return;
        GameEntity? hut = null;
        GameEntity? lonely = null;
        foreach (var building in buildings.GetBuildings(home.uid.Value))
        {
            if (!building.IsProgressComplete()) continue;
            if (building.objectType.Value == EObjectType.HumanMainHut) hut = building;
            else if (lonely is null && !HasRoad(home, building)) lonely = building;
        }
        if (hut is null) return;
        if (lonely is not null) roads.PlanWalkway(home, lonely, hut);
        if (home.walkways.Value.Find(way => roads.GetNextCell(way) >= 0) is { } next)
            plannedActions.Add(new WalkwayPlannedAction(next) { Weight = Weight });
        // Tiles that nobody could reach were marked as paved, and some houses have no way to the main hut: there may be one now. This waits
        // until each building has had its turn, since only one road is planned at a time
        else if (lonely is null && cooldowns.AddCooldown(home.uid.Value, ECooldownType.Building, Patience))
        {
            roads.ConfigureWalkwayComponent(home.walkways);
            roads.RemoveLostWalkways(home, hut);
        }
    }

    static bool HasRoad(SettlementEntity home, GameEntity building)
    {
        foreach (var way in home.walkways.Value)
            if (way.StartPointUid == building.uid.Value) return true;
        return false;
    }
}

public sealed record WalkwayPlannedAction(Walkway Walkway) : APlannedAction
{
    public override IWorkAction CreateWork(SettlementBotContext context, WorkServices services) =>
        new WalkwayWorkAction(this, context, services);
}

/// <summary>Paves a road tile by tile.</summary>
public sealed class WalkwayWorkAction(WalkwayPlannedAction plan, SettlementBotContext context, WorkServices services)
    : AUnitWorkAction(plan, EActionType.WalkwayMaking, context, services)
{
    int cell;

    protected override GameEntity? CallUnit() => Services.Units.GetIdleWorker(Context);

    protected override bool Prepare(GameEntity unit) => ChooseCell();

    bool ChooseCell()
    {
        cell = Services.Roads.GetNextCell(plan.Walkway);
        // A road is given up with the house that it leads to
        if (cell >= 0 && Context.SettlementEntity.walkways.Value.Contains(plan.Walkway)) return true;
        Finish();
        return false;
    }

    protected override void Begin(GameEntity unit)
    {
        if (IsComplete) return;
        var tile = Services.Tiles.GetEntity(plan.Walkway.PlannedWalkwayCells[cell]);
        unit.ReplaceTarget(tile.uid, ETaskType.WalkwayMaking, ETargetType.Tile);
    }

    protected override void End(GameEntity unit, ETaskStatus status)
    {
        if (IsComplete) return;
        // The worker can't reach this tile: count it as paved, or he would try it again for ever
        if (status == ETaskStatus.Failure && Services.Roads.GetNextCell(plan.Walkway) == cell) plan.Walkway.SetCompleted(cell, true);
        if (status == ETaskStatus.Success) ChooseCell();
        else Finish();
    }
}
