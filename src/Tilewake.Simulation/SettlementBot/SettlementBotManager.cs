using Loom.Frames;
using R3;
using Serilog;
using Tilewake.Frame;
using Tilewake.Living;
using Tilewake.Settlements;
using Tilewake.World;

namespace Tilewake.SettlementBot;

/// <summary>Adds and removes the context of each settlement, and runs the processors for all of them once a frame.</summary>
public sealed class SettlementBotManager(ISettlementBotContextsHolder holder, IItemService itemService, IItemsManager items, FrameLoop loop,
    ITimeProvider time, SettlementBotExecutor executor, WorldContext world, IRaidDatabase database)
    : ISettlementBotManager, IInitializable, IDisposable
{
    IDisposable hook = Disposable.Empty;

    public void Initialize() => hook = loop.Add(FramePhase.Tick, () =>
    {
        // Villages don't plan while the game is paused
        if (loop.Clock.TimeScale > 0) executor.Execute(holder.Contexts);
    }, 10);

    public void AddBotFor(SettlementEntity settlement)
    {
        var context = new SettlementBotContext(settlement) { HasPlentySince = time.Time };
        holder.Add(context);
        settlement.ReplaceLastRaid(GuessLastRaid(settlement));
        itemService.AddItemsAddedListener(settlement.uid.Value, context.ItemsAdded);
        context.ItemsAdded(itemService.GetItems(settlement.uid.Value));
        // All food is reserved for meals until the first meals are planned. Otherwise a village would spend it on a child each time its
        // world is loaded
        context.FoodReserve.UpdateRequired(context.AvailableItems, context.RequiredItems,
            new ItemVo(EItemType.Wheat, context.AvailableItems.AmountOf(EItemType.Wheat)));
    }

    // Saved worlds don't hold the last raids. If each load ended the peace, or began it anew, somebody who plays a few minutes at a time
    // would have a war each time, or never. So in a loaded world peace ends for all villages when the age of the world is a multiple of the
    // time of peace
    int GuessLastRaid(SettlementEntity settlement)
    {
        int peace = Math.Max(1, (int)(database.Raids.Peace / AddWorldAgeSystem.SecondsPerDay));
        return Math.Max(0, settlement.age.Value.TotalDays - world.infoEntity!.age.Value.TotalDays % peace);
    }

    public void RemoveBotFor(SettlementEntity settlement)
    {
        if (holder.Remove(settlement.uid.Value) is not { } context) return;
        itemService.RemoveItemsAddedListener(settlement.uid.Value, context.ItemsAdded);
        items.Release(context);
    }

    public void RemoveUnitFromSettlement(SettlementEntity settlement, GameEntity unit)
    {
        if (holder.Find(settlement.uid.Value) is { } context) items.RemoveCollect(context, unit);
    }

    public void Dispose() => hook.Dispose();
}

/// <summary>In each frame some settlements plan and work, then some send settlers out for goods, and then some go to war.</summary>
public sealed class SettlementBotExecutor(ProductionSettlementBotProcessor production, HarvestSettlementBotProcessor harvest,
    CombatSettlementBotProcessor combat)
{
    public void Execute(IReadOnlyList<SettlementBotContext> contexts)
    {
        production.Execute(contexts);
        harvest.Execute(contexts);
        combat.Execute(contexts);
    }
}

/// <summary>
/// Runs for each settlement from time to time, for a few of them in each frame (time slicing). An exception in one settlement does not stop
/// the others.
/// </summary>
public abstract class ASettlementBotProcessor : IStartable
{
    const int Frequency = 10;

    int ticks;
    int next = int.MaxValue;

    /// <summary>True when a new round through all settlements begins.</summary>
    protected virtual bool IsTime() => ++ticks % Frequency == 0;

    protected abstract void InternalExecute(SettlementBotContext context);

    public void Start()
    {
        ticks = 0;
        next = int.MaxValue;
    }

    public void Execute(IReadOnlyList<SettlementBotContext> contexts)
    {
        if (IsTime())
        {
            // First finish the last round: some settlements may not have had their turn
            Execute(contexts, contexts.Count);
            next = 0;
        }
        Execute(contexts, (contexts.Count + Frequency - 1) / Frequency);
    }

    void Execute(IReadOnlyList<SettlementBotContext> contexts, int most)
    {
        for (; most > 0 && next < contexts.Count; most--)
        {
            var context = contexts[next++];
            if (context.SettlementEntity is not { isEnabled: true, isDestroyed: false }) continue;
            try { InternalExecute(context); }
            catch (Exception e) { Log.Error(e, "[SettlementBot] {Settlement} failed", context.SettlementEntity.name.Value); }
        }
    }
}

/// <summary>
/// Removes the contexts of all settlements when the world is closed, which releases the workers that <see cref="ItemsManager"/> has
/// retained.
/// </summary>
public sealed class DisposeSettlementSystem(ISettlementBotContextsHolder bots, ISettlementBotManager manager) : IDisposeSystem
{
    public void Dispose()
    {
        while (bots.Contexts.Count > 0) manager.RemoveBotFor(bots.Contexts[0].SettlementEntity);
    }
}
