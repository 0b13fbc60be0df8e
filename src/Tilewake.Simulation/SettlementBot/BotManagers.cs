using R3;
using Tilewake.Frame;
using Tilewake.Settlements;

namespace Tilewake.SettlementBot;

public interface IUnitManager
{
    /// <summary>Somebody with nothing to do for his settlement, or else one of many who gather the same.</summary>
    GameEntity? GetFreeWorker(SettlementBotContext context);

    /// <summary>Somebody with nothing at all to do.</summary>
    GameEntity? GetIdleWorker(SettlementBotContext context);
}

public sealed class UnitManager(ISettlementUnitProfessionCache units, IItemsManager items, IRandomProvider random) : IUnitManager
{
    const float Starving = 0.75f;

    public static bool IsFree(GameEntity unit) =>
        unit is { hasBrain: true, hasAction: false, hasInside: false, isDead: false, isDestroyed: false, hasMapPosition: true };

    // Whoever starves while there is food is left alone until he is called to table
    static bool IsStarving(SettlementBotContext context, GameEntity unit) =>
        unit.GetHungryValue() > Starving * unit.maxHunger.Value && context.FoodReserve.GetReservedCount(EItemType.Wheat) > 0;

    // Any of them: the first may have been cut off from the others by a flood, and nothing would ever be done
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

    /// <returns>False when nobody knows how to get it.</returns>
    bool CollectItem(SettlementBotContext context, GameEntity worker, EItemType type);

    /// <summary>One of the largest group.</summary>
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
        // He brings home what he went for, and goes again as long as somebody needs it
        worker.AddWork(action).EndWork.Subscribe(_ =>
        {
            if (!context.RequiredItems.Has(type)) RemoveCollect(context, worker);
        });
        if (!context.ItemsCollectors.TryGetValue(type, out var collectors)) context.ItemsCollectors.Add(type, collectors = []);
        // Held, or somebody else could be born in his place and be taken for him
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
