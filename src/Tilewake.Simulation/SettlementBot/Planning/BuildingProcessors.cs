/*
 * Decides what a settlement should do about its buildings: finish them, add new ones, upgrade
 * them, staff those that make resources, and join them by roads. When its turn comes, a processor
 * reads the caches and services, filters the candidates and adds plans to the shared list;
 * ProductionSettlementBotProcessor then sorts that list by weight and has work made from it. The
 * processors keep nothing between turns except the frame counter of their base class. What is
 * already under way they learn from the state of the settlement and from context.WorkActions. The
 * extension methods at the end give the weights for construction, new buildings and upgrades.
 */
using Tilewake.Frame;
using Tilewake.Living;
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
        // Only completed buildings count as what the settlement has. With none completed, the sum
        // is still BehaviourParameters.One, so there is a value to normalize.
        var current = behaviours.Sum(buildings.GetBuildings(home).Where(b => b.IsProgressComplete())).Normalized;
        foreach (var building in unfinished)
        {
            float weight = behaviours.Weigh(context, current, building.objectType.Value);
            plannedActions.Add(new BuildingConstructionPlannedAction(building.uid.Value) { Weight = weight });
        }
    }
}

/// <summary>
/// Plans new buildings: the main hut first, then as many of each type as suit the number of settlers. Only the best few at a time: with too
/// many plans none would get all its goods.
/// </summary>
public sealed class BuildingProduceSettlementBotProcessor(ISettlementBuildingGroupCache buildings,
    IBuildingBehaviourParametersDatabase behaviours, IAvailableBuildingManager available, ISettlementBuildingService service,
    IBuildingParametersDatabase parameters, IBuildingUpgradeDatabase upgrades, RuleMatcher rules, IBuildingNeedsDatabase needs,
    GameContext game, ITimeProvider time)
    : APlanningSettlementBotProcessor
{
    public override void EvaluatePlans(SettlementBotContext context, List<IPlannedAction> plannedActions)
    {
        var home = context.SettlementEntity;
        // Unfinished buildings and works for new buildings both use up room. With a limit of 5, 3
        // unfinished and 1 such work, room for 1 remains; the result can also be negative.
        int room = ConstantValues.Settlement.MAX_CONSTRUCTING_BUILDING - service.GetNotCompletedBuildingCount(home.uid.Value);
        foreach (var work in context.WorkActions)
            if (work.PlannedAction is BuildingPlannedPlannedAction) room--;
        // The main hut may be planned even when too many buildings are unfinished
        if (room <= 0 && !service.CanBuild(home.uid.Value, EObjectType.HumanMainHut)) return;

        var own = buildings.GetBuildings(home.uid.Value);
        // A new building gets no higher level than the lowest one the settlement has. With a known
        // level of 2 and own buildings at 1 and 3, it is planned at level 1. The first building
        // replaces int.MaxValue; without buildings the level is 0.
        int lowest = own.Count > 0 ? int.MaxValue : 0;
        foreach (var building in own) lowest = Math.Min(lowest, building.level.Index);
        using var wishes = ListPool<(EObjectType Type, int Level)>.Instance.Obtain();
        foreach (var (type, known) in available.GetAvailableTechnologies(home.race.Value))
        {
            int level = Math.Min(known, lowest);
            // HasLevel stands before GetRules, so rules are looked up only for a level that the
            // type has.
            if (MayHavePlace(context, type) && IsNeeded(home, type) && service.CanBuild(home.uid.Value, type)
                && parameters.HasLevel(type, level) && rules.IsMatch(home, upgrades.GetRules(type, level))) wishes.List.Add((type, level));
        }
        // The query is lazy, and AddRange runs it here, before the pooled list is given back at
        // the end of the method. Room of 2 lets the two highest weights through. Room of 0 or less
        // gets this far only when the main hut can be built, and still lets one through.
        plannedActions.AddRange(Weigh(context, wishes.List, behaviours.Sum(own).Normalized)
            .OrderByDescending(wish => wish.Weight).Take(Math.Max(1, room)));
    }

    /// <summary>
    /// A type noted in WithoutPlace is passed over until its time has come or the settlement's area
    /// has reached the noted size; either is enough.
    /// </summary>
    bool MayHavePlace(SettlementBotContext context, EObjectType type) => !context.WithoutPlace.TryGetValue(type, out var again)
        || time.Time >= again.Time || context.SettlementEntity.area.Value >= again.Area;

    IEnumerable<IPlannedAction> Weigh(SettlementBotContext context, List<(EObjectType Type, int Level)> wishes,
        BehaviourParameters current) =>
        wishes.Select(wish => new BuildingPlannedPlannedAction(wish.Type, wish.Level)
        {
            Weight = behaviours.Weigh(context, current, wish.Type),
        });

    /// <summary>
    /// The wanted number grows with the population, but is at least 1 and at most Most. With
    /// SettlersEach 10 and Most 5, 20 settlers want 2 and 5 settlers want 1. A type without a row
    /// is not wanted.
    /// </summary>
    bool IsNeeded(SettlementEntity home, EObjectType type)
    {
        if (needs.GetNeed(type) is not { } row) return false;
        var (count, isReady) = (0, row.After == EObjectType.None);
        // Counts all members of the settlement, since the building cache leaves out walls and piers
        foreach (var member in game.GetEntitiesWithSettlement(home.uid.Value))
        {
            // Unfinished buildings count as well, otherwise the same need would be planned again
            // while they are being built.
            if (member.objectType.Value == type && !service.IsAbandoned(member)) count++;
            // One completed building of the type in After is enough.
            isReady |= member.objectType.Value == row.After && member.IsProgressComplete();
        }
        return isReady && count < Math.Min(row.Most, Math.Max(1, home.population.Value / row.SettlersEach));
    }
}

/// <summary>
/// Upgrades one building at a time when there is no room for more settlers. A level that the settlement doesn't have yet comes first, so
/// that learned technologies soon show; then come buildings whose next level gives room.
/// </summary>
public sealed class BuildingUpgradeSettlementBotProcessor(ISettlementBuildingGroupCache buildings,
    IBuildingBehaviourParametersDatabase behaviours, IBuildingService service, IBuildingParametersDatabase parameters,
    IBuildingUpgradeDatabase upgrades, RuleMatcher rules, ITimeProvider time) : APlanningSettlementBotProcessor
{
    public override void EvaluatePlans(SettlementBotContext context, List<IPlannedAction> plannedActions)
    {
        var home = context.SettlementEntity;
        if (home.population.Value < home.maxPopulation.Value) return;
        // Plans are evaluated before ProductionSettlementBotProcessor removes completed work, so
        // an upgrade that has just been completed can hold back the next one for one more turn.
        if (context.WorkActions.Exists(static work =>
            work.PlannedAction is BuildingUpgradePlannedAction || BuildingUpgradeWorkAction.IsNewHome(work))) return;
        using var ready = ListPool<GameEntity>.Instance.Obtain();
        // A type without an entry in WithoutGoods gets the default time, zero, and so does not
        // have to wait. The rules are those of the next level, not of the present one.
        foreach (var building in buildings.GetBuildings(home.uid.Value))
            if (service.CanUpgrade(building) && time.Time >= context.WithoutGoods.GetValueOrDefault(building.objectType.Value)
                && rules.IsMatch(home, upgrades.GetRules(building.objectType.Value, building.level.Index + 1)))
                ready.List.Add(building);
        // Choose needs at least one building, since MaxBy gives null for an empty list.
        if (ready.List.Count > 0) plannedActions.Add(Choose(context, ready.List));
    }

    BuildingUpgradePlannedAction Choose(SettlementBotContext context, List<GameEntity> ready)
    {
        var current = behaviours.Sum(ready);
        float weigh(GameEntity building) => behaviours.Weigh(context, current, building.objectType.Value);
        // Tuples are compared from left to right, and true is greater than false. A building that
        // is first for its type therefore beats one that only gives room, whatever their weights;
        // the weight decides between equals.
        var best = ready.MaxBy(building => (IsFirst(building), GivesRoom(building), weigh(building)))!;
        return new(best.uid.Value, best.objectType.Value, best.level.Index + 1) { Weight = weigh(best) };
    }

    /// <summary>
    /// Compares with all buildings of the type, not only those ready for an upgrade. Of levels 1, 1
    /// and 2 only the last is first; of 1 and 1 both are.
    /// </summary>
    bool IsFirst(GameEntity building) => !buildings.GetBuildings(building.settlement.Uid)
        .Any(other => other.objectType.Value == building.objectType.Value && other.level.Index > building.level.Index);

    /// <summary>
    /// Judges by a change of EffectType between the two levels, not by counting places. The
    /// building must have a next level, or the index is out of range.
    /// </summary>
    bool GivesRoom(GameEntity building)
    {
        var levels = parameters.Get(building.objectType.Value).Levels;
        return levels[building.level.Index].EffectType != levels[building.level.Index + 1].EffectType;
    }
}

/// <summary>
/// Sends workers into mines, sawmills and quarries while the store lacks what they make. At most a quarter of the workers, since the others
/// farm.
/// </summary>
public sealed class ResourceProduceSettlementBotProcessor(ISettlementBuildingGroupCache buildings, ISettlementUnitProfessionCache units,
    IResourceBuildingSettingsDatabase settings, IItemService items, GameContext game, IRandomProvider random)
    : APlanningSettlementBotProcessor
{
    const float Weight = 400;
    const int OneOf = 4;

    public override void EvaluatePlans(SettlementBotContext context, List<IPlannedAction> plannedActions)
    {
        var home = context.SettlementEntity.uid.Value;
        // Whole division: 7 workers give 1 hand, and 3 give none, so a small settlement plans
        // nothing here.
        int hands = units.GetSettlementUnitsCount(home, EUnitProfessionType.Worker) / OneOf;
        // Workers who are inside a building, or busy with producing or delivering, already use up
        // hands. With 12 workers and 2 of them busy, 1 hand of 3 is left.
        foreach (var worker in units.GetUnitsWithType(home, EUnitProfessionType.Worker))
            if (worker.hasInside || worker is
                { hasAction: true, action.Value: EActionType.BuildingProduceResource or EActionType.DeliverResource }) hands--;
        if (hands <= 0) return;
        // One at a time, chosen at random: nobody may be able to reach the first one
        var (chosen, count) = ((GameEntity?)null, 0);
        foreach (var building in buildings.GetBuildingsGroup(home, EBuildingGroup.ResourceProduce))
        {
            var type = building.objectType.Value;
            if (items.GetItemAmount(home, settings.GetResourceItem(type)) >= settings.GetEnough(type)) continue;
            int room = settings.GetWorkersAmount(type, building.level.Index);
            // The count rises only for buildings that pass the tests before it. The n-th of them
            // replaces the choice when Range(n) gives 0; if the draw is even, all have the same
            // chance, without a list of candidates.
            if (building.IsProgressComplete() && game.GetWorkersInsideCount(building.uid.Value) < room && random.Range(++count) == 0)
                chosen = building;
        }
        if (chosen is not null) plannedActions.Add(new BuildingProduceResourcePlannedAction(chosen.uid.Value) { Weight = Weight });
    }
}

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
        var (hut, lonely) = ((GameEntity?)null, (GameEntity?)null);
        foreach (var building in buildings.GetBuildings(home.uid.Value))
        {
            if (!building.IsProgressComplete()) continue;
            // The hut is the goal of the roads and is not itself looked at as a building without
            // one. Only the first building without a road is kept, so the others wait for later
            // turns.
            if (building.objectType.Value == EObjectType.HumanMainHut) hut = building;
            else if (lonely is null && !HasRoad(home, building)) lonely = building;
        }
        if (hut is null) return;
        if (lonely is not null) roads.PlanWalkway(home, lonely, hut);
        // Takes the first road that still has a cell to pave; a negative cell means that none is
        // left.
        if (home.walkways.Value.Find(way => roads.GetNextCell(way) >= 0) is { } next)
            plannedActions.Add(new WalkwayPlannedAction(next) { Weight = Weight });
        // Tiles that nobody could reach were marked as paved: look at the ground again, since there may be a way now
        else if (cooldowns.AddCooldown(home.uid.Value, ECooldownType.Building, Patience)) roads.ConfigureWalkwayComponent(home.walkways);
    }

    /// <summary>
    /// Knows a road only by the building where it starts; one that merely ends at the building does
    /// not count.
    /// </summary>
    static bool HasRoad(SettlementEntity home, GameEntity building)
    {
        foreach (var way in home.walkways.Value)
            if (way.StartPointUid == building.uid.Value) return true;
        return false;
    }
}

static class BehaviourExtensions
{
    /// <summary>
    /// Adds up the parameters of the buildings, each multiplied by the CountCoeff of its type, so
    /// two of the same type count twice. The result is not normalized.
    /// </summary>
    public static BehaviourParameters Sum(this IBuildingBehaviourParametersDatabase behaviours, IEnumerable<GameEntity> buildings)
    {
        var sum = BehaviourParameters.One;
        foreach (var building in buildings)
        {
            var row = behaviours.GetBehaviour(building.objectType.Value);
            sum += row.Parameters * row.CountCoeff;
        }
        return sum;
    }

    /// <summary>
    /// Depends on the type and not on the single building: with the same current parameters, two
    /// buildings of one type weigh the same.
    /// </summary>
    public static float Weigh(this IBuildingBehaviourParametersDatabase behaviours, SettlementBotContext context,
        BehaviourParameters current, EObjectType candidate) =>
        BehaviourUtils.CalculateProfitability(context.Behaviour, current, behaviours.GetBehaviour(candidate).Parameters);
}
