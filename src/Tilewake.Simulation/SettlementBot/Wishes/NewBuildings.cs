using Loom.Trees;
using Tilewake.Frame;
using Tilewake.Settlements;

namespace Tilewake.SettlementBot;

/// <summary>
/// Plans new buildings: the main hut first, then as many of each type as suit the number of settlers. Only the best few at a time: with too
/// many plans none would get all its goods. A building that makes goods which nobody finds any more may be there twice as often: without
/// woods, only sawmills bring wood for further houses. A large town gets more houses when its people need them.
/// </summary>
public sealed class BuildingProduceSettlementBotProcessor(ISettlementBuildingGroupCache buildings,
    IBuildingBehaviourParametersDatabase behaviours, IAvailableBuildingManager available, ISettlementBuildingService service,
    IBuildingParametersDatabase parameters, IBuildingUpgradeDatabase upgrades, RuleMatcher rules, IBuildingNeedsDatabase needs,
    IResourceBuildingSettingsDatabase production, IGrowthDatabase database, IShipyardService shipyards, GameContext game,
    ITimeProvider time)
    : APlanningSettlementBotProcessor
{
    public override void EvaluatePlans(SettlementBotContext context, List<IPlannedAction> plannedActions)
    {
        var home = context.SettlementEntity;
        int room = ConstantValues.Settlement.MAX_CONSTRUCTING_BUILDING - service.GetNotCompletedBuildingCount(home.uid.Value);
        foreach (var work in context.WorkActions)
            if (work.PlannedAction is BuildingPlannedPlannedAction) room--;
        // The main hut may be planned even when too many buildings are unfinished
        if (room <= 0 && !service.CanBuild(home.uid.Value, EObjectType.HumanMainHut)) return;

        var own = buildings.GetBuildings(home.uid.Value);
        int lowest = own.Count > 0 ? int.MaxValue : 0;
        foreach (var building in own) lowest = Math.Min(lowest, building.level.Index);
        var current = behaviours.Sum(own).Normalized;
        using var wishes = ListPool<BuildingPlannedPlannedAction>.Instance.Obtain();
        foreach (var (type, known) in available.GetAvailableTechnologies(home.race.Value))
        {
            int level = Math.Min(known, lowest);
            if (MayHavePlace(context, type) && IsNeeded(context, type) && service.CanBuild(home.uid.Value, type)
                && parameters.HasLevel(type, level) && rules.IsMatch(home, upgrades.GetRules(type, level)))
                wishes.List.Add(new(type, level) { Weight = behaviours.Weigh(context, current, type) });
        }
        plannedActions.AddRange(wishes.List.OrderByDescending(wish => wish.Weight).Take(Math.Max(1, room)));
    }

    bool MakesWhatIsNotFound(SettlementBotContext context, EObjectType type) =>
        context.IsNotFound(production.GetResourceItem(type), time.Time);

    bool MayHavePlace(SettlementBotContext context, EObjectType type) => !context.WithoutPlace.TryGetValue(type, out var again)
        || time.Time >= again.Time || context.SettlementEntity.area.Value >= again.Area;

    bool IsNeeded(SettlementBotContext context, EObjectType type)
    {
        if (needs.GetNeed(type) is not { } row) return false;
        var home = context.SettlementEntity;
        int count = 0;
        bool isReady = row.After == EObjectType.None, isBroken = false;
        // Counts all members of the settlement, since the building cache leaves out walls and piers
        foreach (var member in game.GetEntitiesWithSettlement(home.uid.Value))
        {
            if (member.objectType.Value == type && !service.IsAbandoned(member)) count++;
            isReady |= member.objectType.Value == row.After && member.IsProgressComplete();
            isBroken |= type == EObjectType.WoodenPier && shipyards.IsPierBroken(member.uid.Value);
        }
        int most = database.Growth.IsFull(home) ? row.Most + row.More : row.Most;
        int people = MakesWhatIsNotFound(context, type) ? 2 * home.population.Value : home.population.Value;
        return isReady && (isBroken || count < Math.Min(most, Math.Max(1, people / row.SettlersEach)));
    }
}

public sealed record BuildingPlannedPlannedAction(EObjectType ObjectType, int Level) : APlannedAction
{
    public override IWorkAction CreateWork(SettlementBotContext context, WorkServices services) =>
        new BuildingProduceWorkAction(this, context, services);
}

/// <summary>Reserves what a building costs, then looks for a place and lays the foundation.</summary>
public sealed class BuildingProduceWorkAction(BuildingPlannedPlannedAction plan, SettlementBotContext context, WorkServices services)
    : AUnitWorkAction(plan, EActionType.FoundationPlacement, context, services, services.Costs.GetItems(plan.ObjectType, plan.Level))
{
    const int Patience = 15;
    const float Pause = 180;

    // Few places suit a shipyard, and houses soon fill the shore. So each search for its place makes this many tries
    const int ShoreLooks = 8;

    // After a vain search the type is planned again when the settlement has grown by so many tiles, if not after Pause. Each new house or
    // garden bed brings more than these, a wall or a pier none
    const int Ground = 20;

    Vector2Short place;
    int searches;

    public static bool IsMainHut(IWorkAction work) =>
        work.PlannedAction is BuildingPlannedPlannedAction { ObjectType: EObjectType.HumanMainHut };

    // While a main hut is planned, all other new buildings are given up
    public override void Reconsider()
    {
        if (plan.ObjectType != EObjectType.HumanMainHut && Context.WorkActions.Exists(IsMainHut)) Finish();
    }

    protected override bool Prepare(GameEntity unit)
    {
        int looks = plan.ObjectType == EObjectType.Shipyard ? ShoreLooks : 1;
        for (int i = 0; i < looks; i++)
            if (Services.Buildings.GetPositionForBuilding(Home, plan.ObjectType, unit.mapPosition.Value) is { } found)
            {
                place = found;
                return true;
            }
        // Give up after some searches, since other plans wait for the reserved goods
        if (++searches >= Patience)
        {
            Finish();
            // The first building may stand anywhere, so the next search for its place may begin at once
            var home = Context.SettlementEntity;
            if (home.buildings.Value > 0) Context.WithoutPlace[plan.ObjectType] = (Services.Time.Time + Pause, home.area.Value + Ground);
        }
        return false;
    }

    protected override void Begin(GameEntity unit) => unit.ReplacePlanedBuilding(plan.ObjectType, place, plan.Level);

    protected override void End(GameEntity unit, ETaskStatus status)
    {
        if (status == ETaskStatus.Success) PriceIsPaid();
        // Continue means that the worker was only interrupted: the work goes on later, unless he has got another action
        if (status != ETaskStatus.Continue || IsComplete) Finish();
    }
}
