using Loom.Frames;
using R3;
using Serilog;
using Tilewake.Frame;
using Tilewake.Living;
using Tilewake.Settlements;
using Tilewake.World;

namespace Tilewake.SettlementBot;

/// <summary>Gives every settlement its mind, and each mind its turn once a frame.</summary>
public sealed class SettlementBotManager(ISettlementBotContextsHolder holder, IItemService itemService, IItemsManager items, FrameLoop loop,
    ITimeProvider time, IRaidDatabase database, SettlementBotExecutor executor) : ISettlementBotManager, IInitializable, IDisposable
{
    IDisposable hook = Disposable.Empty;

    public void Initialize() => hook = loop.Add(FramePhase.Tick, () => executor.Execute(holder.Contexts), 10);

    public void AddBotFor(SettlementEntity settlement)
    {
        var context = new SettlementBotContext(settlement) { LastRaid = time.Time - SinceRaid(settlement) };
        holder.Add(context);
        itemService.AddItemsAddedListener(settlement.uid.Value, context.ItemsAdded);
        context.ItemsAdded(itemService.GetItems(settlement.uid.Value));
    }

    // A save does not keep the time of the last raid, but the age: as if there had been a raid after each peace
    float SinceRaid(SettlementEntity settlement) => !settlement.hasAge ? 0
        : settlement.age.Value.TotalDays * AddWorldAgeSystem.SecondsPerDay % (database.Raids.Seconds + database.Raids.Peace);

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

/// <summary>First they plan and work, then they gather, then they go to war.</summary>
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
/// Does something for each settlement from time to time, for some of them in each frame. One that fails loses its turn, the others go on.
/// </summary>
public abstract class ASettlementBotProcessor
{
    const int Frequency = 10;

    int ticks;
    int next = int.MaxValue;

    /// <summary>Begins a new round.</summary>
    protected virtual bool IsTime() => ++ticks % Frequency == 0;

    protected abstract void InternalExecute(SettlementBotContext context);

    public void Execute(IReadOnlyList<SettlementBotContext> contexts)
    {
        if (IsTime())
        {
            // Those whose turn has not come before the next round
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

/// <summary>Sends one more idle settler for what is needed most.</summary>
public sealed class HarvestSettlementBotProcessor(IItemsManager items, IItemsCollectWeightDatabase weights,
    ISettlementUnitProfessionCache units) : ASettlementBotProcessor
{
    protected override void InternalExecute(SettlementBotContext context)
    {
        if (context.RequiredItems.Count == 0 || FindWorker(context) is not { } worker) return;
        RequirementItemsUtils.UpdateItemsWeight(weights, context.ItemsCollectors, context.RequiredItems);
        foreach (var item in context.RequiredItems)
            if (items.CollectItem(context, worker, item.ItemType)) return;
    }

    GameEntity? FindWorker(SettlementBotContext context)
    {
        foreach (var unit in units.GetUnitsWithType(context.SettlementEntity.uid.Value, EUnitProfessionType.Worker))
            if (UnitManager.IsFree(unit)) return unit;
        return null;
    }
}

/// <summary>
/// Sends warriors against enemies to whom a way leads, the sooner the stronger they are. After a while of fighting they come home, and there
/// is peace for a time.
/// </summary>
public sealed class CombatSettlementBotProcessor(GameContext game, SettlementContext settlements, ISettlementDiplomaticService diplomacy,
    ISettlementUnitProfessionCache units, ISettlementGridService grids, IActionLibrary actions, IMoveService moving, IRaidDatabase database,
    ICooldownService cooldowns, ISettlementBotContextsHolder bots, IRandomProvider random, ITimeProvider time) : ASettlementBotProcessor
{
    // Fishermen are no workers, but no warriors either
    static bool CanFight(GameEntity unit) =>
        unit is { hasBrain: true, hasMapPosition: true, isDead: false, isDestroyed: false, hasDamage: true, damage.Value: > 0 };

    int Force(Uid settlement)
    {
        int force = 0;
        foreach (var unit in units.GetUnitsWithType(settlement, EUnitProfessionType.Warrior))
            if (UnitManager.IsFree(unit) && CanFight(unit)) force += 2;
        return force;
    }

    protected override void InternalExecute(SettlementBotContext context)
    {
        for (int i = context.Raids.Count - 1; i >= 0; i--)
        {
            var raid = context.Raids[i];
            if (raid.End is null) context.LastRaid = time.Time;
            Follow(raid);
            if (raid.Raiders.Count == 0) context.Raids.RemoveAt(i);
        }
        if (context.Raids.Count == 0) SetOut(context);
    }

    /// <summary>Calls home whose time is over, and who has no way to the enemy any more.</summary>
    void Follow(Raid raid)
    {
        var ground = settlements.GetEntityWithUid(raid.Enemy) is { hasGrid: true } enemy ? enemy.grid : null;
        for (int i = raid.Raiders.Count - 1; i >= 0; i--)
        {
            var raider = game.GetEntityWithUid(raid.Raiders[i]);
            if (raider is { hasAction: true, action.Value: EActionType.AttackEnemySettlement } && CanFight(raider))
            {
                if (raid.End is null && ground is not null && HasArrived(raider, raid.Enemy, ground))
                    raid.End = time.Time + database.Raids.Seconds;
                if (!(time.Time >= raid.End) && ground is not null && moving.TryFindPointInside(raider, ground, out _)) continue;
                raider.RemoveWork();
            }
            raid.Raiders.RemoveAt(i);
        }
    }

    /// <summary>On the enemy's ground, or at blows with somebody there. Who is met on the march does not end it.</summary>
    bool HasArrived(GameEntity raider, Uid enemy, GridComponent ground) => grids.IsInside(ground, raider.mapPosition.Value)
        || raider is { hasTarget: true, target.TargetType: ETargetType.GameEntity }
            && cooldowns.HasCooldown(raider.uid.Value, ECooldownType.Attack)
            && game.GetEntityWithUid(raider.target.Uid) is { hasSettlement: true, hasMapPosition: true } target
            && target.settlement.Uid == enemy && grids.IsInside(ground, target.mapPosition.Value);

    void SetOut(SettlementBotContext context)
    {
        var home = context.SettlementEntity.uid.Value;
        var raids = database.Raids;
        if (time.Time - context.LastRaid < raids.Seconds + raids.Peace || context.SettlementEntity.population.Value < raids.Few) return;
        int force = Force(home);
        if (force < 2 * raids.Party) return;
        using var raiders = ListPool<GameEntity>.Instance.Obtain();
        foreach (var unit in units.GetUnitsWithType(home, EUnitProfessionType.Warrior))
            if (CanFight(unit)) raiders.List.Add(unit);
        foreach (var (uid, attitude) in diplomacy.GetAttitudes(home).Where(a => a.Attitude < 0).OrderByDescending(a => a.Attitude))
        {
            if (settlements.GetEntityWithUid(uid) is not { hasGrid: true } enemy) continue;
            // Two armies that march against each other would meet half-way, and neither would arrive
            if (bots.Find(uid) is { } other && other.Raids.Exists(raid => raid.Enemy == home)) continue;
            // Nobody recovers in an empty village
            if (enemy.population.Value > 0 && enemy.population.Value < raids.Few) continue;
            float enemyForce = Force(uid) + units.GetSettlementUnitsCount(uid, EUnitProfessionType.Worker);
            if (random.Value > force / enemyForce * Math.Abs(attitude * 0.1f)) continue;
            int size = (int)MathF.Ceiling(random.Range(0.4f, 0.75f) * force);
            var raid = new Raid(uid);
            for (; size > 0 && raiders.List.Count > 0; size--)
            {
                int index = random.Range(raiders.List.Count);
                if (!moving.TryFindPointInside(raiders.List[index], enemy.grid, out _)) break;
                Send(raiders.List[index], uid);
                raid.Raiders.Add(raiders.List[index].uid.Value);
                raiders.List[index] = raiders.List[^1];
                raiders.List.RemoveAt(raiders.List.Count - 1);
            }
            if (raid.Raiders.Count > 0) context.Raids.Add(raid);
        }
    }

    void Send(GameEntity warrior, Uid enemy)
    {
        var work = warrior.ReplaceWork(actions.Get(EActionType.AttackEnemySettlement));
        work.BeginWork.Subscribe(_ => warrior.ReplaceTarget(enemy, ETaskType.Attacking, ETargetType.SettlementUid));
    }
}

/// <summary>A world that ends lets go of all who gathered for their settlement.</summary>
public sealed class DisposeSettlementSystem(ISettlementBotContextsHolder bots, ISettlementBotManager manager) : IDisposeSystem
{
    public void Dispose()
    {
        while (bots.Contexts.Count > 0) manager.RemoveBotFor(bots.Contexts[0].SettlementEntity);
    }
}
