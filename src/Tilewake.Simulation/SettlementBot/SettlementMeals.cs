/*
 * Feeds a unit from the food reserve of its settlement, for as long as the unit has a planned
 * harvest and the settlement exists.
 */
using Loom.Trees;
using Tilewake.Ai;
using Tilewake.Living;

namespace Tilewake.SettlementBot;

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

    /// <summary>
    /// False means that no meal was had: the settlement has no context, or its reserve gave
    /// nothing. If the reserve gives 3 and the unit eats 2, 1 goes back; even with 0 eaten the
    /// result is true.
    /// </summary>
    protected override bool ProcessItem(GameEntity entity, Uid holder, ItemVo item)
    {
        if (bots.Find(holder) is not { } home || home.FoodReserve.ConsumeReserved(item) is not { amount: > 0 } meal) return false;
        int eaten = eating.ConsumeFood(entity.uid.Value, holder, meal.amount);
        // Food that was taken but not eaten becomes available again
        home.ItemAdded(meal with { amount = meal.amount - eaten });
        return true;
    }
}
