using Tilewake.Frame;
using Tilewake.Settlements;

namespace Tilewake.SettlementBot;

public interface IUnitManager
{
    /// <summary>
    /// An idle worker, or else one from the largest group that collects the same item, as soon as he has brought home what he went out for.
    /// </summary>
    GameEntity? GetFreeWorker(SettlementBotContext context);

    /// <summary>A random worker without an action who need not eat first; null when there is none.</summary>
    GameEntity? GetIdleWorker(SettlementBotContext context);
}

public sealed class UnitManager(ISettlementUnitProfessionCache units, IItemsManager items, IRandomProvider random) : IUnitManager
{
    const float VeryHungry = 0.75f;

    public static bool IsFree(GameEntity unit) =>
        unit is { hasBrain: true, hasAction: false, hasInside: false, isDead: false, isDestroyed: false, hasMapPosition: true }
        && !unit.brain.Value.IsCurrentAction(EActionType.Madness);

    /// <summary>A hungry unit is called to eat when there is food, and goes on no raid.</summary>
    public static bool IsHungry(GameEntity unit) =>
        unit.hasMaxHunger && unit.GetHungryValue() >= ConstantValues.Unit.HUNGER_THRESHOLD * unit.maxHunger.Value;

    /// <summary>A very hungry worker gets no work while there is food, so that he is free when he is called to eat.</summary>
    public static bool ShouldEatFirst(SettlementBotContext context, GameEntity unit) =>
        unit.GetHungryValue() > VeryHungry * unit.maxHunger.Value && context.FoodReserve.GetReservedCount(EItemType.Wheat) > 0;

    /// <summary>A settler who has gone to a plant to eat should eat it up before he gets a meal or work.</summary>
    public static bool IsAtPlant(GameEntity unit) => unit.brain.Value.IsUnderWay(EActionType.HerbivorousGameEntityEating);

    /// <summary>
    /// A settler who has gone out for goods should bring them home before he is called to a meal or to other work. He may be called while
    /// he rests.
    /// </summary>
    public static bool IsOnErrand(GameEntity collector) =>
        collector.hasAction && collector.brain.Value.IsUnderWay(collector.action.Value) && collector.task.Value != ETaskType.Idle;

    // Chosen at random (reservoir sampling): the first worker may be cut off from the village by a flood, and no work would ever be done
    public GameEntity? GetIdleWorker(SettlementBotContext context)
    {
        GameEntity? found = null;
        int count = 0;
        foreach (var unit in units.GetUnitsWithType(context.SettlementEntity.uid.Value, EUnitProfessionType.Worker))
            if (IsFree(unit) && !IsAtPlant(unit) && !ShouldEatFirst(context, unit) && random.Range(++count) == 0) found = unit;
        return found;
    }

    public GameEntity? GetFreeWorker(SettlementBotContext context)
    {
        if (GetIdleWorker(context) is { } idle) return idle;
        return items.GetFreeCollector(context) is { } collector && !IsOnErrand(collector) ? collector : null;
    }
}
