using Loom.Trees;
using R3;
using Tilewake.Frame;
using Tilewake.Living;
using Tilewake.Settlements;

namespace Tilewake.SettlementBot;

/// <summary>Sends one more idle settler out for the goods that are needed most.</summary>
public sealed class HarvestSettlementBotProcessor(IItemsManager items, IItemsCollectWeightDatabase weights,
    ISettlementUnitProfessionCache units, ITimeProvider time) : ASettlementBotProcessor
{
    protected override void InternalExecute(SettlementBotContext context)
    {
        if (context.RequiredItems.Count == 0 || FindWorker(context) is not { } worker) return;
        RequirementItemsUtils.UpdateItemsWeight(weights, context.ItemsCollectors, context.RequiredItems);
        foreach (var item in context.RequiredItems)
            if (!context.IsNotFound(item.ItemType, time.Time) && items.CollectItem(context, worker, item.ItemType)) return;
    }

    GameEntity? FindWorker(SettlementBotContext context)
    {
        foreach (var unit in units.GetUnitsWithType(context.SettlementEntity.uid.Value, EUnitProfessionType.Worker))
            if (UnitManager.IsFree(unit) && !UnitManager.IsAtPlant(unit)) return unit;
        return null;
    }
}

/// <summary>Sends settlers out for goods and calls them back.</summary>
public interface IItemsManager
{
    bool IsUnitHarvestItem(GameEntity unit);

    /// <returns>False when there is no action that collects the item.</returns>
    bool CollectItem(SettlementBotContext context, GameEntity worker, EItemType type);

    /// <summary>The least hungry collector of the item that most workers collect.</summary>
    GameEntity? GetFreeCollector(SettlementBotContext context);

    void RemoveCollect(SettlementBotContext context, GameEntity worker);
    void Release(SettlementBotContext context);
}

public sealed class ItemsManager(IActionLibrary actions, ITimeProvider time) : IItemsManager
{
    const float Pause = 10;

    public bool IsUnitHarvestItem(GameEntity unit) => unit.hasAction && actions.IsHarvestingAction(unit.action.Value);

    public bool CollectItem(SettlementBotContext context, GameEntity worker, EItemType type)
    {
        if (actions.GetForItemHarvest(type) is not { } action) return false;
        // The worker collects again and again, until no plan lacks this item any more or there is none far and wide
        worker.AddWork(action).EndWork.Subscribe(status =>
        {
            // Wheat soon ripens, so the worker waits for it
            bool isNotFound = status == ETaskStatus.Failure && !worker.hasTarget && type != EItemType.Wheat;
            if (isNotFound) context.NotFound[type] = time.Time + Pause;
            if (isNotFound || !context.RequiredItems.Has(type)) RemoveCollect(context, worker);
        });
        if (!context.ItemsCollectors.TryGetValue(type, out var collectors)) context.ItemsCollectors.Add(type, collectors = []);
        // Retained: otherwise the entity could be reused for a newborn unit, which would then count as this worker
        if (collectors.Add(worker)) worker.Retain();
        return true;
    }

    public GameEntity? GetFreeCollector(SettlementBotContext context)
    {
        GameEntity? best = null;
        int most = 0;
        foreach (var collectors in context.ItemsCollectors.Values)
        {
            if (collectors.Count <= most || GetLeastHungry(collectors) is not { } found) continue;
            best = found;
            most = collectors.Count;
        }
        return best;
    }

    // A hungrier worker would leave his new work to look for food, and in a famine half of the fields would lie bare
    static GameEntity? GetLeastHungry(HashSet<GameEntity> collectors)
    {
        GameEntity? best = null;
        foreach (var collector in collectors)
            if (collector is { isEnabled: true, isDead: false, isDestroyed: false, hasHunger: true }
                && (best is null || collector.hunger.Value > best.hunger.Value)) best = collector;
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
