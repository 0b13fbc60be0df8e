using R3;
using Tilewake.Frame;
using Tilewake.Settlements;

namespace Tilewake.SettlementBot;

public interface IUnitManager
{
    /// <summary>An idle worker, or else one from the largest group that collects the same item.</summary>
    GameEntity? GetFreeWorker(SettlementBotContext context);

    /// <summary>A random worker without an action; null when there is none.</summary>
    GameEntity? GetIdleWorker(SettlementBotContext context);
}

public sealed class UnitManager(ISettlementUnitProfessionCache units, IItemsManager items, IRandomProvider random) : IUnitManager
{
    const float Starving = 0.75f;

    public static bool IsFree(GameEntity unit) =>
        unit is { hasBrain: true, hasAction: false, hasInside: false, isDead: false, isDestroyed: false, hasMapPosition: true }
        && !unit.brain.Value.IsCurrentAction(EActionType.Madness);

    // A starving worker gets no work while there is food, so that he is free when he is called to eat
    public static bool IsStarving(SettlementBotContext context, GameEntity unit) =>
        unit.GetHungryValue() > Starving * unit.maxHunger.Value && context.FoodReserve.GetReservedCount(EItemType.Wheat) > 0;

    // Chosen at random: the first one may be cut off from the others by a flood, and no work would ever be done
    public GameEntity? GetIdleWorker(SettlementBotContext context)
    {
        var (found, count) = ((GameEntity?)null, 0);
        foreach (var unit in units.GetUnitsWithType(context.SettlementEntity.uid.Value, EUnitProfessionType.Worker))
            if (IsFree(unit) && !IsStarving(context, unit) && random.Range(++count) == 0) found = unit;
        return found;
    }

    public GameEntity? GetFreeWorker(SettlementBotContext context) => GetIdleWorker(context) ?? items.GetFreeCollector(context);
}

/// <summary>Sends settlers out for goods and calls them back.</summary>
public interface IItemsManager
{
    bool IsUnitHarvestItem(GameEntity unit);

    /// <returns>False when there is no action that collects the item.</returns>
    bool CollectItem(SettlementBotContext context, GameEntity worker, EItemType type);

    /// <summary>A collector of the item that most workers collect.</summary>
    GameEntity? GetFreeCollector(SettlementBotContext context);

    void RemoveCollect(SettlementBotContext context, GameEntity worker);
    void Release(SettlementBotContext context);
}

public sealed class ItemsManager(IActionLibrary actions) : IItemsManager
{
    public bool IsUnitHarvestItem(GameEntity unit) => unit.hasAction && actions.IsHarvestingAction(unit.action.Value);

    public bool CollectItem(SettlementBotContext context, GameEntity worker, EItemType type)
    {
        if (actions.GetForItemHarvest(type) is not { } action) return false;
        // The worker collects again and again, until no plan lacks this item any more
        worker.AddWork(action).EndWork.Subscribe(_ =>
        {
            if (!context.RequiredItems.Has(type)) RemoveCollect(context, worker);
        });
        if (!context.ItemsCollectors.TryGetValue(type, out var collectors)) context.ItemsCollectors.Add(type, collectors = []);
        // Retained: otherwise the entity could be reused for a newborn unit, which would then count as this worker
        if (collectors.Add(worker)) worker.Retain();
        return true;
    }

    public GameEntity? GetFreeCollector(SettlementBotContext context)
    {
        var (best, most) = ((GameEntity?)null, 0);
        foreach (var collectors in context.ItemsCollectors.Values)
        {
            if (collectors.Count <= most
                || collectors.FirstOrDefault(c => c is { isEnabled: true, isDead: false, isDestroyed: false }) is not { } found)
                continue;
            (best, most) = (found, collectors.Count);
        }
        return best;
    }

    public void RemoveCollect(SettlementBotContext context, GameEntity worker)
    {
        foreach (var collectors in context.ItemsCollectors.Values)
        {
            if (!collectors.Remove(worker)) continue;
            worker.RemoveWork();
            worker.Release();
            return;
        }
    }

    public void Release(SettlementBotContext context)
    {
        foreach (var collectors in context.ItemsCollectors.Values)
            foreach (var worker in collectors) worker.Release();
        context.ItemsCollectors.Clear();
    }
}
