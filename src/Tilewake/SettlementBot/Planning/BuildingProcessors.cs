namespace Tilewake.SettlementBot;

/// <summary>Finishes what was begun.</summary>
public sealed class BuildingConstructionSettlementBotProcessor(ISettlementBuildingGroupCache buildings,
    IBehaviourParametersDatabase behaviours) : APlanningSettlementBotProcessor(frequency: 60)
{
    public override void EvaluatePlans(SettlementBotContext context, List<IPlannedAction> plannedActions)
    {
        var own = buildings.GetBuildings(context.SettlementEntity.uid.Value);
        var current = behaviours.Sum(own.Where(b => b.IsProgressComplete())).Normalized;
        foreach (var building in own)
        {
            if (building.IsProgressComplete()) continue;
            float weight = behaviours.Weigh(context, current, building.objectType.Value);
            plannedActions.Add(new BuildingConstructionPlannedAction(building.uid.Value) { Weight = weight });
        }
    }
}

/// <summary>Thinks of new buildings: the main hut at first, then what suits the number of settlers.</summary>
public sealed class BuildingProduceSettlementBotProcessor(ISettlementBuildingGroupCache buildings, IBehaviourParametersDatabase behaviours,
    IAvailableBuildingManager available, ISettlementBuildingService service, IBuildingParametersDatabase parameters,
    IBuildingNeedsDatabase needs) : APlanningSettlementBotProcessor
{
    public override void EvaluatePlans(SettlementBotContext context, List<IPlannedAction> plannedActions)
    {
        var home = context.SettlementEntity;
        var own = buildings.GetBuildings(home.uid.Value);
        int lowest = own.Any() ? own.Min(b => b.level.Index) : 0;
        var current = behaviours.Sum(own).Normalized;
        bool hasCenter = own.Any(b => b.objectType.Value == EObjectType.HumanMainHut && b.IsProgressComplete());
        foreach (var (type, known) in available.GetAvailableTechnologies(home.race.Value))
        {
            int level = Math.Min(known, lowest);
            if (!hasCenter && type != EObjectType.HumanMainHut || !service.CanBuild(home.uid.Value, type)
                || !parameters.HasLevel(type, level) || !IsNeeded(home, type, own)) continue;
            plannedActions.Add(new BuildingPlannedPlannedAction(type, level) { Weight = behaviours.Weigh(context, current, type) });
        }
    }

    bool IsNeeded(SettlementEntity home, EObjectType type, IEnumerable<GameEntity> own)
    {
        if (needs.GetNeed(type) is not { } row) return false;
        int settlers = home.population.Value - row.SettlersFirst;
        return settlers >= 0 && own.Count(b => b.objectType.Value == type) <= settlers / row.SettlersEach;
    }
}

/// <summary>Makes more of its houses when there are more settlers than room.</summary>
public sealed class BuildingUpgradeSettlementBotProcessor(ISettlementBuildingGroupCache buildings, IBehaviourParametersDatabase behaviours,
    IBuildingService service) : APlanningSettlementBotProcessor
{
    public override void EvaluatePlans(SettlementBotContext context, List<IPlannedAction> plannedActions)
    {
        if (context.SettlementEntity.population.Value < context.SettlementEntity.maxPopulation.Value) return;
        using var ready = ListPool<GameEntity>.Instance.Obtain();
        ready.List.AddRange(buildings.GetBuildings(context.SettlementEntity.uid.Value).Where(service.CanUpgrade));
        var current = behaviours.Sum(ready.List);
        foreach (var building in ready.List)
        {
            var (type, next) = (building.objectType.Value, building.level.Index + 1);
            float weight = behaviours.Weigh(context, current, type);
            plannedActions.Add(new BuildingUpgradePlannedAction(building.uid.Value, type, next) { Weight = weight });
        }
    }
}

/// <summary>Sends workers into mines, sawmills and quarries.</summary>
public sealed class ResourceProduceSettlementBotProcessor(ISettlementBuildingGroupCache buildings,
    IResourceBuildingSettingsDatabase settings, GameContext game) : APlanningSettlementBotProcessor
{
    const float Weight = 400;

    public override void EvaluatePlans(SettlementBotContext context, List<IPlannedAction> plannedActions)
    {
        foreach (var building in buildings.GetBuildingsGroup(context.SettlementEntity.uid.Value, EBuildingGroup.ResourceProduce))
        {
            int room = settings.GetWorkersAmount(building.objectType.Value, building.level.Index);
            if (building.IsProgressComplete() && game.GetEntitiesWithInside(building.uid.Value).Count < room)
                plannedActions.Add(new BuildingProduceResourcePlannedAction(building.uid.Value) { Weight = Weight });
        }
    }
}

static class BehaviourExtensions
{
    public static BehaviourParameters Sum(this IBehaviourParametersDatabase behaviours, IEnumerable<GameEntity> buildings)
    {
        var sum = BehaviourParameters.One;
        foreach (var building in buildings)
        {
            var row = behaviours.GetBehaviour(building.objectType.Value);
            sum += row.Parameters * row.CountCoeff;
        }
        return sum;
    }

    public static float Weigh(this IBehaviourParametersDatabase behaviours, SettlementBotContext context, BehaviourParameters current,
        EObjectType candidate) =>
        BehaviourParameters.CalculateProfitability(context.Behaviour, current, behaviours.GetBehaviour(candidate).Parameters);
}
