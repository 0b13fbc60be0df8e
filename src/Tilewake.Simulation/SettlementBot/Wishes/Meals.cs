using Loom.Trees;
using Tilewake.Ai;
using Tilewake.Frame;
using Tilewake.Living;
using Tilewake.Settlements;

namespace Tilewake.SettlementBot;

/// <summary>Reserves food and plans meals for hungry settlers. The hungriest get their share first; then all go to eat at once.</summary>
public sealed class FoodBufferBotProcessor(ISettlementUnitProfessionCache units, IGrowthDatabase database, ITimeProvider time)
    : APlanningSettlementBotProcessor(frequency: 120)
{
    const int FOOD_PER_UNIT = 10;

    public override void EvaluatePlans(SettlementBotContext context, List<IPlannedAction> plannedActions)
    {
        using var hungry = ListPool<GameEntity>.Instance.Obtain();
        FindHungry(context.SettlementEntity.uid.Value, hungry.List);
        ReserveFood(context, hungry.List);
        int food = context.FoodReserve.GetReservedCount(EItemType.Wheat);
        foreach (var unit in hungry.List)
        {
            if (food <= 0) return;
            int share = Math.Min(food, unit.GetHungryValue());
            plannedActions.Add(new UnitEatPlannedAction(unit.uid.Value, share) { Weight = (float)share / unit.maxHunger.Value });
            food -= share;
        }
    }

    // Only hungry units: others would hold the plan without eating, and could do no other work. Boats cannot come to the settlement to
    // eat: their crews eat at sea
    void FindHungry(Uid home, List<GameEntity> hungry)
    {
        foreach (var unit in units.GetSettlementUnits(home))
            if (unit is { isDead: false, isBoat: false } && UnitManager.IsHungry(unit)) hungry.Add(unit);
        // All who starve have hunger 0 and lose health equally fast: the one with the least health would die first
        hungry.Sort(static (a, b) => (a.hunger.Value, a.health.Value).CompareTo((b.hunger.Value, b.health.Value)));
    }

    /// <param name="hungry">The hungriest first.</param>
    void ReserveFood(SettlementBotContext context, List<GameEntity> hungry)
    {
        var home = context.SettlementEntity.uid.Value;
        int eaters = units.GetPeopleCount(home);
        // When hardly any workers are left, the next child gets food first: otherwise the soldiers would eat all that the workers bring
        bool isDyingOut = 3 * units.GetSettlementUnitsCount(home, EUnitProfessionType.Worker) <= eaters;
        context.HasFamine = !isDyingOut && hungry.Count > 0 && hungry[0].hunger.Value < 1;
        int stored = context.FoodReserve.GetReservedCount(EItemType.Wheat) + context.AvailableItems.AmountOf(EItemType.Wheat);
        bool canFeedChild = !context.HasFamine && stored >= eaters * database.Growth.Food;
        if (!canFeedChild) context.HasPlentySince = time.Time;
        if (isDyingOut || canFeedChild)
        {
            // Gives back all food for a moment, so that a child that is planned takes its share before the meals
            context.FoodReserve.UpdateRequired(context.AvailableItems, context.RequiredItems);
            context.RefillRequired();
        }
        var need = new ItemVo(EItemType.Wheat, eaters * FOOD_PER_UNIT);
        context.FoodReserve.UpdateRequired(context.AvailableItems, context.RequiredItems, need);
        context.RefillRequired();
    }
}

public sealed record UnitEatPlannedAction(Uid UnitUid, int FoodCount) : ATargetPlannedAction(UnitUid)
{
    public override IWorkAction CreateWork(SettlementBotContext context, WorkServices services) =>
        new UnitEatWorkAction(this, context, services);

    public bool Equals(UnitEatPlannedAction? other) => base.Equals(other);
    public override int GetHashCode() => base.GetHashCode();
}

public sealed class UnitEatWorkAction(UnitEatPlannedAction plan, SettlementBotContext context, WorkServices services)
    : ASettlerWorkAction(plan, plan.UnitUid, EActionType.SettlementEat, context, services)
{
    protected override void Begin(GameEntity unit) => unit.ReplacePlanedHarvest(new(EItemType.Wheat, plan.FoodCount));
}

/// <summary>Eats from the food that the settlement has reserved for meals.</summary>
public sealed class ConsumeSettlementFoodActionBuilder(IItemService items, ICooldownService cooldowns, SettlementContext settlements,
    IConsumeFoodService eating, ISettlementBotContextsHolder bots)
    : AHarvest(TaskNames.CONSUME_SETTLEMENT_FOOD, items, cooldowns)
{
    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        if (!entity.hasPlanedHarvest) return ETaskStatus.Failure;
        if (IsBusy(entity)) return ETaskStatus.Continue;
        return entity.hasSettlement && settlements.GetEntityWithUid(entity.settlement.Uid) is not null
            ? Harvest(entity, entity.settlement.Uid) : ETaskStatus.Failure;
    }

    protected override bool ProcessItem(GameEntity entity, Uid holder, ItemVo item)
    {
        if (bots.Find(holder) is not { } home || home.FoodReserve.ConsumeReserved(item) is not { amount: > 0 } meal) return false;
        int eaten = eating.ConsumeFood(entity.uid.Value, holder, meal.amount);
        // Food that was taken but not eaten becomes available again
        home.ItemAdded(meal with { amount = meal.amount - eaten });
        return true;
    }
}
