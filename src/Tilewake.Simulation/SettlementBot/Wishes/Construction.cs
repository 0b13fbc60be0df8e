/*
 * Turns each unfinished building of a settlement into a weighted plan, and a plan into work for a
 * unit. The processor only adds plans to the list it is given; work begins to exist when
 * CreateWork is called on one of them. The plan carries just the building's uid and its weight.
 */
using Tilewake.Settlements;

namespace Tilewake.SettlementBot;

/// <summary>Plans the work on unfinished buildings.</summary>
public sealed class BuildingConstructionSettlementBotProcessor(ISettlementBuildingGroupCache buildings, ISettlementBuildingService service,
    IBuildingBehaviourParametersDatabase behaviours) : APlanningSettlementBotProcessor(frequency: 60)
{
    public override void EvaluatePlans(SettlementBotContext context, List<IPlannedAction> plannedActions)
    {
        var home = context.SettlementEntity.uid.Value;
        var unfinished = service.GetBuildingsForConstruction(home);
        if (unfinished.Count == 0) return;
        // Unfinished buildings don't count towards the present character, so a building under
        // construction does not influence its own weight.
        var current = behaviours.Sum(buildings.GetBuildings(home).Where(b => b.IsProgressComplete())).Normalized;
        foreach (var building in unfinished)
        {
            // Only the type differs between these calls, so unfinished buildings of the same type
            // are weighed alike, however far each has progressed.
            float weight = behaviours.Weigh(context, current, building.objectType.Value);
            plannedActions.Add(new BuildingConstructionPlannedAction(building.uid.Value) { Weight = weight });
        }
    }
}

public sealed record BuildingConstructionPlannedAction(Uid TargetUid) : ATargetPlannedAction(TargetUid)
{
    public override IWorkAction CreateWork(SettlementBotContext context, WorkServices services) =>
        new BuildingConstructionWorkAction(this, context, services);
}

public sealed class BuildingConstructionWorkAction(BuildingConstructionPlannedAction plan, SettlementBotContext context,
    WorkServices services) : ABuildingWorkAction(plan, EActionType.BuildingConstruction, ETaskType.Construct, context, services);
