using Loom.Trees;
using Tilewake.Ai;
using Tilewake.Living;
using Tilewake.Settlements;

namespace Tilewake.SettlementBot;

/// <summary>Reserves food and plans meals for hungry settlers. The hungriest get their share first; then all go to eat at once.</summary>
public sealed class FoodBufferBotProcessor(ISettlementUnitProfessionCache units) : APlanningSettlementBotProcessor(frequency: 120)
{
    const int FOOD_PER_UNIT = 10;

    // With so much food for each of its people, a village can feed another child
    const int EnoughForChild = 5;

    public override void EvaluatePlans(SettlementBotContext context, List<IPlannedAction> plannedActions)
    {
        var home = context.SettlementEntity;
        // Fishing boats cannot come to the settlement to eat: their crews eat at sea
        int eaters = units.GetPeopleCount(home.uid.Value);
        var need = new ItemVo(EItemType.Wheat, eaters * FOOD_PER_UNIT);
        using var hungry = ListPool<GameEntity>.Instance.Obtain();
        // Only hungry units: others would hold the plan without eating, and could do no other work
        foreach (var unit in units.GetSettlementUnits(home.uid.Value))
            if (unit is { hasMaxHunger: true, isDead: false, objectType.Value: not EObjectType.FishingBoat }
                && unit.GetHungryValue() >= ConstantValues.Unit.HUNGER_THRESHOLD * unit.maxHunger.Value) hungry.List.Add(unit);
        hungry.List.Sort(static (a, b) => a.hunger.Value.CompareTo(b.hunger.Value));
        // When hardly any workers are left, the next child gets food first: otherwise the soldiers would eat all that the workers bring
        bool isDyingOut = 3 * units.GetSettlementUnitsCount(home.uid.Value, EUnitProfessionType.Worker) <= eaters;
        context.HasFamine = !isDyingOut && hungry.List.Count > 0 && hungry.List[0].hunger.Value < 1;
        int stored = context.FoodReserve.GetReservedCount(EItemType.Wheat) + context.AvailableItems.AmountOf(EItemType.Wheat);
        bool canFeedChild = !context.HasFamine && stored >= eaters * EnoughForChild;
        if (isDyingOut || canFeedChild)
        {
            context.FoodReserve.UpdateRequired(context.AvailableItems, context.RequiredItems);
            context.RefillRequired();
        }
        context.FoodReserve.UpdateRequired(context.AvailableItems, context.RequiredItems, need);
        context.RefillRequired();
        int food = context.FoodReserve.GetReservedCount(EItemType.Wheat);
        foreach (var unit in hungry.List)
        {
            if (food <= 0) return;
            int share = Math.Min(food, unit.GetHungryValue());
            plannedActions.Add(new UnitEatPlannedAction(unit.uid.Value, share) { Weight = (float)share / unit.maxHunger.Value });
            food -= share;
        }
    }
}

public sealed record UnitEatPlannedAction(Uid UnitUid, int FoodCount) : ATargetPlannedAction(UnitUid)
{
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
