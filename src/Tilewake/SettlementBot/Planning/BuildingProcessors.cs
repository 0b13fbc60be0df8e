/*
 * Proposes what a settlement should do about its buildings and roads: finish, found, upgrade,
 * staff and connect them. Each processor looks at the present state in EvaluatePlans and appends
 * weighted plans to plannedActions, leaving their execution to others; only the walkway processor
 * also has a service lay out a road on the spot. What must be remembered between evaluations, such
 * as types without a place, is in the context. Where a choice depends on character,
 * BehaviourExtensions adds up the buildings and compares a candidate with the character that the
 * context wants.
 */
namespace Tilewake.SettlementBot;

/// <summary>Finishes what was begun.</summary>
public sealed class BuildingConstructionSettlementBotProcessor(ISettlementBuildingGroupCache buildings, ISettlementBuildingService service,
    IBehaviourParametersDatabase behaviours) : APlanningSettlementBotProcessor(frequency: 60)
{
    public override void EvaluatePlans(SettlementBotContext context, List<IPlannedAction> plannedActions)
    {
        var home = context.SettlementEntity.uid.Value;
        // Only finished buildings shape the present character; the sites weighed below don't count
        // towards it yet.
        var current = behaviours.Sum(buildings.GetBuildings(home).Where(b => b.IsProgressComplete())).Normalized;
        foreach (var building in service.GetBuildingsForConstruction(home))
        {
            float weight = behaviours.Weigh(context, current, building.objectType.Value);
            plannedActions.Add(new BuildingConstructionPlannedAction(building.uid.Value) { Weight = weight });
        }
    }
}

/// <summary>
/// Thinks of new buildings: the main hut at first, then what suits the number of settlers. Only the best of them at a time, or none would
/// ever be paid for.
/// </summary>
public sealed class BuildingProduceSettlementBotProcessor(ISettlementBuildingGroupCache buildings, IBehaviourParametersDatabase behaviours,
    IAvailableBuildingManager available, ISettlementBuildingService service, IBuildingParametersDatabase parameters,
    IBuildingNeedsDatabase needs) : APlanningSettlementBotProcessor
{
    public override void EvaluatePlans(SettlementBotContext context, List<IPlannedAction> plannedActions)
    {
        var home = context.SettlementEntity;
        var own = buildings.GetBuildings(home.uid.Value).ToList();
        int planned = context.WorkActions.Count(work => work.PlannedAction is BuildingPlannedPlannedAction);
        // Plans under way and unfinished sites both use up the allowance: with a maximum of 3, one
        // plan and one site leave room for one more.
        int room = ConstantValues.Settlement.MAX_CONSTRUCTING_BUILDING - planned - service.GetNotCompletedBuildingCount(home.uid.Value);
        if (room <= 0) return;

        // The least developed building limits the level of new ones, and a settlement without
        // buildings starts at 0. If level 2 is known but the lowest building has 1, new ones are
        // planned at 1.
        int lowest = own.Count > 0 ? own.Min(b => b.level.Index) : 0;
        var current = behaviours.Sum(own).Normalized;
        var wishes = new List<BuildingPlannedPlannedAction>();
        foreach (var (type, known) in available.GetAvailableTechnologies(home.race.Value))
        {
            int level = Math.Min(known, lowest);
            // Types in WithoutPlace are passed over until an evaluation ends without any wish,
            // which clears the set.
            if (context.WithoutPlace.Contains(type) || !IsNeeded(home, type, own)) continue;
            if (!service.CanBuild(home.uid.Value, type) || !parameters.HasLevel(type, level)) continue;
            wishes.Add(new(type, level) { Weight = behaviours.Weigh(context, current, type) });
        }
        // With nothing else to do it looks around once more
        if (wishes.Count == 0) context.WithoutPlace.Clear();
        plannedActions.AddRange(wishes.OrderByDescending(wish => wish.Weight).Take(room));
    }

    /// <summary>
    /// Tells whether the number of settlers justifies one more of this type. A type without a row
    /// in the needs is never wanted.
    /// </summary>
    bool IsNeeded(SettlementEntity home, EObjectType type, List<GameEntity> own)
    {
        if (needs.GetNeed(type) is not { } row) return false;
        // Without a required predecessor the type is ready from the start; in an empty settlement
        // only such types can pass.
        var (count, isReady) = (0, row.After == EObjectType.None);
        foreach (var building in own)
        {
            if (building.objectType.Value == type) count++;
            // Unfinished buildings count towards the number above, but the predecessor must be
            // complete.
            isReady |= building.objectType.Value == row.After && building.IsProgressComplete();
        }
        int settlers = home.population.Value - row.SettlersFirst;
        // With SettlersFirst 10 and SettlersEach 20, the first is due at 10 settlers and the
        // second at 30, as (30 - 10) / 20 = 1. The check for settlers >= 0 is needed because
        // integer division rounds towards zero: -5 / 20 is 0 and would allow a first one too
        // early.
        return isReady && settlers >= 0 && count < row.Most && count <= settlers / row.SettlersEach;
    }
}

/// <summary>
/// Makes more of its houses when there is no room for more settlers, one after the other; at first of those that give room.
/// </summary>
public sealed class BuildingUpgradeSettlementBotProcessor(ISettlementBuildingGroupCache buildings, IBehaviourParametersDatabase behaviours,
    IBuildingService service, IBuildingParametersDatabase parameters) : APlanningSettlementBotProcessor
{
    public override void EvaluatePlans(SettlementBotContext context, List<IPlannedAction> plannedActions)
    {
        var home = context.SettlementEntity;
        if (home.population.Value < home.maxPopulation.Value) return;
        if (context.WorkActions.Exists(work => work.PlannedAction is BuildingUpgradePlannedAction)) return;
        var ready = buildings.GetBuildings(home.uid.Value).Where(service.CanUpgrade).ToList();
        if (ready.Count == 0) return;
        var current = behaviours.Sum(ready);
        float weigh(GameEntity building) => behaviours.Weigh(context, current, building.objectType.Value);
        // Tuples compare from left to right and true is above false, so a building that gives room
        // wins over any weight; the weight decides only among equals.
        var best = ready.MaxBy(building => (GivesRoom(building), weigh(building)))!;
        var plan = new BuildingUpgradePlannedAction(best.uid.Value, best.objectType.Value, best.level.Index + 1) { Weight = weigh(best) };
        plannedActions.Add(plan);
    }

    /// <summary>
    /// Any difference in Effect between this level and the next counts as room. The next level must
    /// exist or the index throws, so only buildings that passed CanUpgrade are asked about.
    /// </summary>
    bool GivesRoom(GameEntity building)
    {
        var levels = parameters.Get(building.objectType.Value).Levels;
        return levels[building.level.Index].Effect != levels[building.level.Index + 1].Effect;
    }
}

/// <summary>
/// Sends workers into mines, sawmills and quarries, as long as there is not enough of what they make and as there are others to farm.
/// </summary>
public sealed class ResourceProduceSettlementBotProcessor(ISettlementBuildingGroupCache buildings, ISettlementUnitProfessionCache units,
    IResourceBuildingSettingsDatabase settings, IItemService items, GameContext game) : APlanningSettlementBotProcessor
{
    /// <summary>
    /// Far above the results of Weigh, which lie between 0 and 1.
    /// </summary>
    const float Weight = 400;
    const int OneOf = 4;

    public override void EvaluatePlans(SettlementBotContext context, List<IPlannedAction> plannedActions)
    {
        var home = context.SettlementEntity.uid.Value;
        // Rounded down, so fewer than four workers send nobody. With 13 workers the quota is 3,
        // and those already inside resource buildings are taken off it.
        int hands = units.GetSettlementUnitsCount(home, EUnitProfessionType.Worker) / OneOf;
        foreach (var building in buildings.GetBuildingsGroup(home, EBuildingGroup.ResourceProduce))
            hands -= game.GetEntitiesWithInside(building.uid.Value).Count;
        if (hands <= 0) return;
        // The quota only decides whether to plan at all. Each finished building with a free place
        // and too little of its product in stock then gets one plan.
        foreach (var building in buildings.GetBuildingsGroup(home, EBuildingGroup.ResourceProduce))
        {
            var type = building.objectType.Value;
            if (items.GetItemAmount(home, settings.GetResourceItem(type)) >= settings.GetEnough(type)) continue;
            int room = settings.GetWorkersAmount(type, building.level.Index);
            if (building.IsProgressComplete() && game.GetEntitiesWithInside(building.uid.Value).Count < room)
                plannedActions.Add(new BuildingProduceResourcePlannedAction(building.uid.Value) { Weight = Weight });
        }
    }
}

/// <summary>Joins each new building to the main hut by a road. Who has nothing else to do paves it.</summary>
public sealed class WalkwaySettlementBotProcessor(ISettlementBuildingGroupCache buildings, ISettlementWalkwayService roads)
    : APlanningSettlementBotProcessor(frequency: 60)
{
    const float Weight = 500;

    public override void EvaluatePlans(SettlementBotContext context, List<IPlannedAction> plannedActions)
    {
        var home = context.SettlementEntity;
        var ways = home.walkways.Value;
        var own = buildings.GetBuildings(home.uid.Value).Where(b => b.IsProgressComplete());
        if (own.FirstOrDefault(b => b.objectType.Value == EObjectType.HumanMainHut) is not { } hut) return;
        // A road belongs to the building it starts from, so a building without one is not joined
        // yet. One is handled in each evaluation.
        if (own.FirstOrDefault(b => b != hut && !ways.Exists(way => way.StartPointUid == b.uid.Value)) is { } building)
            roads.PlanWalkway(home, building, hut);
        // A road whose NextCell is negative is passed over, so the first one with a cell to go is
        // paved before the others.
        if (ways.Find(way => way.NextCell >= 0) is { } next) plannedActions.Add(new WalkwayPlannedAction(next) { Weight = Weight });
    }
}

static class BehaviourExtensions
{
    public static BehaviourParameters Sum(this IBehaviourParametersDatabase behaviours, IEnumerable<GameEntity> buildings)
    {
        // Starting from One gives a settlement without buildings an even character. A zero vector
        // would become NaN when normalized.
        var sum = BehaviourParameters.One;
        foreach (var building in buildings)
        {
            var row = behaviours.GetBehaviour(building.objectType.Value);
            sum += row.Parameters * row.CountCoeff;
        }
        return sum;
    }

    /// <summary>
    /// Compares the gap to the wanted character before and after adding the candidate: the same
    /// direction gives 1, a right angle 0.5, the opposite 0. CountCoeff plays no part for the
    /// candidate, unlike in Sum.
    /// </summary>
    public static float Weigh(this IBehaviourParametersDatabase behaviours, SettlementBotContext context, BehaviourParameters current,
        EObjectType candidate) =>
        BehaviourParameters.CalculateProfitability(context.Behaviour, current, behaviours.GetBehaviour(candidate).Parameters);
}
