using Loom.Trees;
using Tilewake.Frame;
using Tilewake.Living;
using Tilewake.Settlements;

namespace Tilewake.SettlementBot;

/// <summary>Plans the birth and the training of settlers.</summary>
public sealed class UnitProduceSettlementBotProcessor(IAvailableUnitManager available, ISettlementUnitProfessionCache units,
    IUnitBehaviourParametersDatabase behaviours, ISettlementBuildingGroupCache buildings, IUnitProducingBuildingDatabase producing,
    IUnitPricesDatabase prices, ISettlementSpawnService spawning, IGardenBedSettlementService beds, IGrowthDatabase database,
    ITimeProvider time)
    : APlanningSettlementBotProcessor
{
    public override void EvaluatePlans(SettlementBotContext context, List<IPlannedAction> plannedActions)
    {
        var home = context.SettlementEntity;
        bool hasFood = !context.HasFamine && HasFoodForChild(context);
        var current = BehaviourOf(home.uid.Value);
        foreach (var building in buildings.GetBuildingsGroup(home.uid.Value, EBuildingGroup.UnitProduce))
        {
            if (!building.IsProgressComplete()) continue;
            foreach (var (type, level) in producing.GetBuilding(building.objectType.Value, building.level.Index))
            {
                if (!available.IsUnitAvailable(type, level) || spawning.GetExit(building, type) is null) continue;
                var price = prices.GetPrice(type, level);
                var pupil = FindPupil(home.uid.Value, price);
                if (!IsWanted(home, hasFood, price, pupil)) continue;
                float weight = BehaviourUtils.CalculateProfitability(context.Behaviour, current, behaviours.GetBehaviour(type).Parameters);
                plannedActions.Add(pupil is null ? new UnitCreatePlannedAction(building.uid.Value, type, level) { Weight = weight }
                    : new UnitUpgradePlannedAction(building.uid.Value, pupil.uid.Value, type, level) { Weight = weight });
            }
        }
    }

    // One tile of garden bed feeds about one settler, and it is dug only when he is there. With many more people than tiles, a village
    // without room for further beds starves as soon as its store is empty. So with few tiles the next child is planned only when the store
    // has held plenty of food for some time since the last birth
    bool HasFoodForChild(SettlementBotContext context)
    {
        var growth = database.Growth;
        int fields = beds.GetCount(context.SettlementEntity);
        int people = units.GetPeopleCount(context.SettlementEntity.uid.Value);
        return fields == 0 || people < fields + growth.BeyondFields
            || people < fields * growth.EachTile && time.Time - context.HasPlentySince >= growth.Seconds;
    }

    BehaviourParameters BehaviourOf(Uid settlement)
    {
        var current = BehaviourParameters.One;
        foreach (var unit in units.GetSettlementUnits(settlement))
        {
            var row = behaviours.GetBehaviour(unit.objectType.Value);
            current += row.Parameters * row.CountCoeff;
        }
        return current.Normalized;
    }

    // Soldiers don't build or farm, so the last worker is never trained
    GameEntity? FindPupil(Uid settlement, UnitLevelPrice price)
    {
        if (price.RequiredUnits.Length == 0) return null;
        foreach (var unit in units.GetSettlementUnits(settlement))
            if (UnitManager.IsFree(unit) && price.RequiredUnits.Contains(new(unit.objectType.Value, unit.level.Index))
                && !units.IsLastWorker(settlement, unit)) return unit;
        return null;
    }

    bool IsWanted(SettlementEntity home, bool hasFood, UnitLevelPrice price, GameEntity? pupil)
    {
        if (pupil is null && (price.FromUnitOnly || !hasFood && price.CostsFood)) return false;
        if (pupil is null && home.maxPopulation.Value <= home.population.Value) return false;
        // Training to a higher level of the same type does not add to the number of that type
        return pupil?.objectType.Value == price.Type || price.Share >= 1
            || units.GetSettlementUnitsCount(home.uid.Value).Get(price.Type) < price.Share * home.population.Value;
    }
}

/// <summary>A unit is to be created or trained in a building. Plans for the same building, type and level are equal.</summary>
/// <param name="TargetUid">The building.</param>
public abstract record AUnitProducePlannedAction(Uid TargetUid, EObjectType ObjectType, int Level) : ATargetPlannedAction(TargetUid);

public sealed record UnitCreatePlannedAction(Uid TargetUid, EObjectType ObjectType, int Level)
    : AUnitProducePlannedAction(TargetUid, ObjectType, Level)
{
    public override IWorkAction CreateWork(SettlementBotContext context, WorkServices services) =>
        new UnitCreateWorkAction(this, services.Prices.GetPrice(ObjectType, Level), context, services);
}

/// <summary>Pays for a new settler, who comes out of the building.</summary>
public sealed class UnitCreateWorkAction(UnitCreatePlannedAction plan, UnitLevelPrice price, SettlementBotContext context,
    WorkServices services) : AWorkAction(plan, context, price.Price)
{
    public override bool CanExecute() =>
        base.CanExecute() && !services.Cooldowns.HasCooldown(plan.TargetUid, ECooldownType.Spawn);

    // In a famine no child is born: the food that is reserved for it goes to settlers who starve
    public override void Reconsider()
    {
        if (Context.HasFamine && price.CostsFood) Finish();
    }

    public override void Execute()
    {
        var home = Context.SettlementEntity;
        // Another settler may have taken the free room since the plan was made
        if (home.population.Value < home.maxPopulation.Value
            && services.Game.GetEntityWithUid(plan.TargetUid) is { hasPosition: true } building
            && services.Spawning.GetExit(building, plan.ObjectType) is not null
            && services.Items.TryRemoveItems(Home, price.Price))
        {
            services.Spawning.Spawn(home, building, plan.ObjectType, plan.Level);
            services.Cooldowns.AddCooldown(plan.TargetUid, ECooldownType.Spawn, price.Seconds);
            PriceIsPaid();
            if (price.CostsFood) Context.HasPlentySince = services.Time.Time;
        }
        Finish();
    }
}

/// <param name="UnitUid">The settler to be trained. Not compared, since any other would do as well.</param>
public sealed record UnitUpgradePlannedAction(Uid TargetUid, Uid UnitUid, EObjectType ObjectType, int Level)
    : AUnitProducePlannedAction(TargetUid, ObjectType, Level)
{
    public override IWorkAction CreateWork(SettlementBotContext context, WorkServices services) =>
        new UnitUpgradeWorkAction(this, services.Prices.GetPrice(ObjectType, Level), context, services);

    public bool Equals(UnitUpgradePlannedAction? other) => base.Equals(other);
    public override int GetHashCode() => base.GetHashCode();
}

/// <summary>Sends a settler to a building, from which he comes out as another type or level of unit.</summary>
public sealed class UnitUpgradeWorkAction(UnitUpgradePlannedAction plan, UnitLevelPrice price, SettlementBotContext context,
    WorkServices services)
    : ASettlerWorkAction(plan, plan.UnitUid, EActionType.MoveToGameEntity, context, services, price.Price)
{
    /// <summary>Also true when the building is gone, even if the settler is already on his way there.</summary>
    public override bool IsComplete => base.IsComplete || Services.Game.GetEntityWithUid(plan.TargetUid) is null;

    public override void Reconsider()
    {
        // The other workers may have died since the training was planned
        if (Services.Game.GetEntityWithUid(plan.UnitUid) is not { } unit || Services.Settlers.IsLastWorker(Home, unit)) Finish();
    }

    protected override void Begin(GameEntity unit) => unit.ReplaceTarget(plan.TargetUid, ETaskType.Walking, ETargetType.GameEntity);

    protected override void End(GameEntity unit, ETaskStatus status)
    {
        Finish();
        if (status != ETaskStatus.Success || Services.Game.GetEntityWithUid(plan.TargetUid) is not { hasPosition: true } building
            || Services.Settlers.IsLastWorker(Home, unit)) return;
        if (!Services.Items.TryRemoveItems(Home, price.Price)) return;
        PriceIsPaid();
        Services.Spawning.Train(Context.SettlementEntity, building, unit, plan.ObjectType, plan.Level);
    }
}
