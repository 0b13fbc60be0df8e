/*
 * Gives each settlement a bot context and drives all contexts once a frame from the frame loop.
 * AddBotFor makes the context, registers it with the holder and feeds it the stock; RemoveBotFor
 * undoes this. Tick hands the shared list of contexts to production, harvest and combat in turn.
 * Harvest and combat count calls in their base class and act on each tenth, while production asks
 * its planners; all go through ForEach, which skips dead settlements and logs failures.
 */
using R3;
using Serilog;

namespace Tilewake.SettlementBot;

public interface ISettlementBotManager
{
    void AddBotFor(SettlementEntity settlement);
    void RemoveBotFor(SettlementEntity settlement);
    void RemoveUnitFromSettlement(SettlementEntity settlement, GameEntity unit);
}

/// <summary>Does something for each settlement from time to time.</summary>
public interface ISettlementBotProcessor
{
    void Execute(IReadOnlyList<SettlementBotContext> contexts);
}

/// <summary>Lets every settlement think, once a frame: first it plans and works, then it gathers, then it goes to war.</summary>
public sealed class SettlementBotManager(ISettlementBotContextsHolder holder, IItemService itemService, IItemsManager items, FrameLoop loop,
    ITimeProvider time, ProductionSettlementBotProcessor production, HarvestSettlementBotProcessor harvest,
    CombatSettlementBotProcessor combat)
    : ISettlementBotManager, IInitializable, IDisposable
{
    /// <summary>
    /// Empty until Initialize, so that Dispose has something to call even if the loop was never
    /// joined.
    /// </summary>
    IDisposable hook = Disposable.Empty;

    public void Initialize() => hook = loop.Add(FramePhase.Tick, Tick, 10);

    void Tick()
    {
        production.Execute(holder.Contexts);
        // Comes after production, so that it sees what the reserves lack once the plans of this
        // frame have changed them.
        harvest.Execute(holder.Contexts);
        combat.Execute(holder.Contexts);
    }

    public void AddBotFor(SettlementEntity settlement)
    {
        var context = new SettlementBotContext(settlement) { LastRaid = time.Time };
        holder.Add(context);
        itemService.AddItemsAddedListener(settlement.uid.Value, context.ItemsAdded);
        // The listener is given the goods that are added; the stock that lies there already is
        // handed over here, so that the reserves can draw on it.
        context.ItemsAdded(itemService.GetItems(settlement.uid.Value));
    }

    public void RemoveBotFor(SettlementEntity settlement)
    {
        if (holder.Remove(settlement.uid.Value) is not { } context) return;
        // Delegates made from the same method and the same context are equal, so this one matches
        // the one from AddBotFor. That is why the context must come from the holder and not be
        // made anew.
        itemService.RemoveItemsAddedListener(settlement.uid.Value, context.ItemsAdded);
        items.Release(context);
    }

    public void RemoveUnitFromSettlement(SettlementEntity settlement, GameEntity unit)
    {
        if (holder.Find(settlement.uid.Value) is { } context) items.RemoveCollect(context, unit);
    }

    public void Dispose() => hook.Dispose();
}

/// <summary>Every tenth frame. A settlement that fails loses its turn, the others go on.</summary>
public abstract class ASettlementBotProcessor : ISettlementBotProcessor
{
    const int Frequency = 10;

    int ticks;

    protected abstract void InternalExecute(SettlementBotContext context);

    public void Execute(IReadOnlyList<SettlementBotContext> contexts)
    {
        if (++ticks < Frequency) return;
        ticks = 0;
        ForEach(contexts, InternalExecute);
    }

    internal static void ForEach(IReadOnlyList<SettlementBotContext> contexts, Action<SettlementBotContext> action)
    {
        // Count is read again at each step, so a settlement that is added meanwhile is served in
        // the same pass.
        for (int i = 0; i < contexts.Count; i++)
        {
            if (contexts[i].SettlementEntity is not { isEnabled: true, isDestroyed: false }) continue;
            try { action(contexts[i]); }
            catch (Exception e) { Log.Error(e, "[SettlementBot] {Settlement} failed", contexts[i].SettlementEntity.name.Value); }
        }
    }
}

/// <summary>Sends one more idle settler for what is needed most.</summary>
public sealed class HarvestSettlementBotProcessor(IItemsManager items, IItemsCollectWeightDatabase weights,
    ISettlementUnitProfessionCache units) : ASettlementBotProcessor
{
    protected override void InternalExecute(SettlementBotContext context)
    {
        var workers = units.GetUnitsWithType(context.SettlementEntity.uid.Value, EUnitProfessionType.Worker);
        var worker = workers.FirstOrDefault(UnitManager.IsFree);
        if (worker is null) return;
        using var required = ListPool<RequiredItems>.Instance.Obtain();
        context.GetRequiredItems(weights, required.List);
        // Goes from the most urgent kind down until one can be collected. The first success ends
        // the turn, as the one worker is then taken.
        foreach (var item in required.List)
            if (items.CollectItem(context, worker, item.ItemType)) return;
    }
}

/// <summary>
/// Sends warriors against enemies, the sooner the stronger they are. After a while they come home, and there is peace for a time.
/// </summary>
public sealed class CombatSettlementBotProcessor(SettlementContext settlements, ISettlementDiplomaticService diplomacy,
    ISettlementUnitProfessionCache units, ISettlementGridService grids, IActionLibrary actions, IRaidDatabase database,
    IRandomProvider random, ITimeProvider time) : ASettlementBotProcessor
{
    // Fishermen are no workers, but no warriors either
    static bool CanFight(GameEntity unit) =>
        unit is { hasBrain: true, isDead: false, isDestroyed: false, hasDamage: true, damage.Value: > 0 };

    int Force(Uid settlement) =>
        2 * units.GetUnitsWithType(settlement, EUnitProfessionType.Warrior).Count(unit => UnitManager.IsFree(unit) && CanFight(unit));

    protected override void InternalExecute(SettlementBotContext context)
    {
        var home = context.SettlementEntity.uid.Value;
        var (raids, since) = (database.Raids, time.Time - context.LastRaid);
        // LastRaid drives three phases. With Seconds 60 and Peace 120, a raid is left alone until
        // 60, its warriors are called back from then on, and a new raid may start from 180.
        if (since < raids.Seconds) return;
        using var raiders = ListPool<GameEntity>.Instance.Obtain();
        raiders.List.AddRange(units.GetUnitsWithType(home, EUnitProfessionType.Warrior));
        raiders.List.RemoveAll(unit => !CanFight(unit));
        foreach (var raider in raiders.List) raider.RemoveWorkIfAction(EActionType.AttackEnemySettlement);
        // Taken after the recall, so that warriors whom it sets free are counted.
        int force = Force(home);
        // Force counts each warrior twice, so the party is doubled too: a party of 3 needs three
        // free warriors.
        if (since < raids.Seconds + raids.Peace || force < 2 * raids.Party) return;
        foreach (var (uid, attitude) in diplomacy.GetAttitudes(home).Where(a => a.Attitude < 0).OrderByDescending(a => a.Attitude))
        {
            float enemyForce = Force(uid) + units.GetSettlementUnitsCount(uid, EUnitProfessionType.Worker);
            // Force 10 against 8 with an attitude of -5 gives 1.25 * 0.5 = 0.625, and a random
            // value above that passes this enemy by. An enemy without any force makes the quotient
            // infinite and is not passed by here.
            if (random.Value > force / enemyForce * Math.Abs(attitude * 0.1f)) continue;
            int size = (int)MathF.Ceiling(random.Range(0.4f, 0.75f) * force);
            if (settlements.GetEntityWithUid(uid) is not { hasGrid: true } enemy || grids.GetRandomPoint(enemy.grid) is null) continue;
            for (; size > 0 && raiders.List.Count > 0; size--)
            {
                int index = random.Range(raiders.List.Count);
                Send(raiders.List[index], uid);
                // The last raider fills the gap, so nobody is drawn twice, not even for the next
                // enemy, who gets his raiders from the same list.
                raiders.List[index] = raiders.List[^1];
                raiders.List.RemoveAt(raiders.List.Count - 1);
                // Set only when somebody is really sent; if no enemy is chosen, the next turn
                // tries again without a new peace.
                context.LastRaid = time.Time;
            }
        }
    }

    void Send(GameEntity warrior, Uid enemy)
    {
        var work = warrior.ReplaceWork(actions.Get(EActionType.AttackEnemySettlement));
        // The target is set when the work begins and not when it is given.
        work.BeginWork.Subscribe(_ => warrior.ReplaceTarget(enemy, ETaskType.Attacking, ETargetType.SettlementUid));
    }
}
