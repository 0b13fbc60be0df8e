using Tilewake.Frame;
using Tilewake.Settlements;

namespace Tilewake.SettlementBot;

/// <summary>
/// Upgrades buildings when there is hardly any room for more settlers, or when the food store is full: one at a time, in a town several. A
/// level that the settlement doesn't have yet comes first, so that learned technologies soon show; then come buildings whose next level
/// gives room, the lowest ones first, since these levels are the cheapest.
/// </summary>
public sealed class BuildingUpgradeSettlementBotProcessor(ISettlementBuildingGroupCache buildings,
    IBuildingBehaviourParametersDatabase behaviours, IBuildingService service, IBuildingParametersDatabase parameters,
    IBuildingUpgradeDatabase upgrades, RuleMatcher rules, IGrowthDatabase database, ITimeProvider time) : APlanningSettlementBotProcessor
{
    // How many settlers there are for each upgrade at the same time
    const int SettlersEach = 40;

    public override void EvaluatePlans(SettlementBotContext context, List<IPlannedAction> plannedActions)
    {
        var home = context.SettlementEntity;
        // Usually a village upgrades only when it is full, since the workers are needed on fields and for new houses. A village at war
        // never gets full, so a full food store is enough, too
        if (!database.Growth.IsFull(home) && !context.FoodReserve.IsSatisfied) return;
        if (context.WorkActions.Exists(BuildingUpgradeWorkAction.IsNewHome)) return;
        int begun = context.WorkActions.Count(static work => work.PlannedAction is BuildingUpgradePlannedAction);
        if (begun >= Math.Max(1, home.population.Value / SettlersEach)) return;
        using var ready = ListPool<GameEntity>.Instance.Obtain();
        foreach (var building in buildings.GetBuildings(home.uid.Value))
            if (service.CanUpgrade(building) && !IsPlanned(context, building.uid.Value)
                && !context.LacksGoods(building.objectType.Value, time.Time)
                && rules.IsMatch(home, upgrades.GetRules(building.objectType.Value, building.level.Index + 1)))
                ready.List.Add(building);
        if (ready.List.Count > 0) plannedActions.Add(Choose(context, ready.List));
    }

    static bool IsPlanned(SettlementBotContext context, Uid building) =>
        context.WorkActions.Exists(work => work.PlannedAction is BuildingUpgradePlannedAction plan && plan.TargetUid == building);

    BuildingUpgradePlannedAction Choose(SettlementBotContext context, List<GameEntity> ready)
    {
        var current = behaviours.Sum(ready);
        float weigh(GameEntity building) => behaviours.Weigh(context, current, building.objectType.Value);
        var best = ready.MaxBy(building => (BringsNewLevel(building), GivesRoom(building), -building.level.Index, weigh(building)))!;
        return new(best.uid.Value, best.objectType.Value, best.level.Index + 1) { Weight = weigh(best) };
    }

    bool BringsNewLevel(GameEntity building) => !buildings.GetBuildings(building.settlement.Uid)
        .Any(other => other.objectType.Value == building.objectType.Value && other.level.Index > building.level.Index);

    bool GivesRoom(GameEntity building)
    {
        var levels = parameters.Get(building.objectType.Value).Levels;
        return levels[building.level.Index].EffectType != levels[building.level.Index + 1].EffectType;
    }
}

/// <param name="Level">The level after the upgrade.</param>
public sealed record BuildingUpgradePlannedAction(Uid TargetUid, EObjectType ObjectType, int Level) : ATargetPlannedAction(TargetUid)
{
    public override IWorkAction CreateWork(SettlementBotContext context, WorkServices services) =>
        new BuildingUpgradeWorkAction(this, context, services);

    public bool Equals(BuildingUpgradePlannedAction? other) => base.Equals(other);
    public override int GetHashCode() => base.GetHashCode();
}

/// <summary>
/// Reserves what the next level costs before a worker is sent. The upgrade is given up when a new main hut or hut is planned, which needs
/// the goods more, or when nobody brings what is lacking: another upgrade may need only what is there.
/// </summary>
public sealed class BuildingUpgradeWorkAction(BuildingUpgradePlannedAction plan, SettlementBotContext context, WorkServices services)
    : ABuildingWorkAction(plan, EActionType.BuildingUpgrade, ETaskType.Upgrade, context, services,
        services.Costs.GetItems(plan.ObjectType, plan.Level))
{
    const float Patience = 180, Pause = 600;

    int lacking;
    float lastDelivery;

    public static bool IsNewHome(IWorkAction work) =>
        work.PlannedAction is BuildingPlannedPlannedAction { ObjectType: EObjectType.HumanMainHut or EObjectType.HumanHut };

    public override void Reconsider()
    {
        if (Context.WorkActions.Exists(IsNewHome)) Finish();
        else GiveUpWithoutDelivery();
    }

    void GiveUpWithoutDelivery()
    {
        float now = Services.Time.Time;
        if (LackingGoods != lacking)
        {
            lacking = LackingGoods;
            lastDelivery = now;
        }
        if (lacking == 0 || now < lastDelivery + Patience) return;
        Context.WithoutGoods[plan.ObjectType] = now + Pause;
        Finish();
    }

    // The goods are spent when the work on the new level begins, even if it is never finished
    protected override void GoOn()
    {
        if (Services.Game.GetEntityWithUid(plan.TargetUid) is { } building && building.level.Index >= plan.Level) PriceIsPaid();
    }
}
