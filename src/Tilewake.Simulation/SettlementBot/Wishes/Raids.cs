using R3;
using Tilewake.Frame;
using Tilewake.Living;
using Tilewake.Settlements;

namespace Tilewake.SettlementBot;

/// <summary>Warriors on their way to another settlement, or fighting there.</summary>
public sealed class Raid(Uid enemy)
{
    public Uid Enemy => enemy;
    public List<Uid> Raiders { get; } = [];

    /// <summary>Game time at which they go home; null while they march.</summary>
    public float? End { get; set; }
}

public sealed class RaidOrders(ISettlementBotContextsHolder bots) : IRaidOrders
{
    public Uid GetEnemy(GameEntity unit)
    {
        if (!unit.IsRaider() || !unit.hasSettlement || bots.Find(unit.settlement.Uid) is not { } home) return Uid.Empty;
        foreach (var raid in home.Raids)
            if (raid.Raiders.Contains(unit.uid.Value)) return raid.Enemy;
        return Uid.Empty;
    }
}

/// <summary>
/// Sends warriors against hostile settlements that they can reach. The stronger they are compared to the enemy, the likelier a raid. After
/// some time of fighting they come home, and their settlement keeps peace for a while.
/// </summary>
public sealed class CombatSettlementBotProcessor(GameContext game, SettlementContext settlements, ISettlementDiplomaticService diplomacy,
    ISettlementService service, ISettlementUnitProfessionCache units, ISettlementGridService grids, IActionLibrary actions,
    IMoveService moving, IRaidDatabase database, ICooldownService cooldowns, ISettlementBotContextsHolder bots, IRandomProvider random,
    ITimeProvider time) : ASettlementBotProcessor
{
    // In a fight one warrior is worth two workers
    const int WarriorForce = 2;

    // All units but plain settlers count as warriors, also fishing boats, which can't fight
    static bool CanFight(GameEntity unit) =>
        unit is { hasBrain: true, hasMapPosition: true, isDead: false, isDestroyed: false, hasDamage: true, damage.Value: > 0 };

    int Force(Uid settlement)
    {
        int force = 0;
        foreach (var unit in units.GetUnitsWithType(settlement, EUnitProfessionType.Warrior))
            if (UnitManager.IsFree(unit) && CanFight(unit)) force += WarriorForce;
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

    /// <summary>Calls raiders home when their time is over or when they can't reach the enemy any more.</summary>
    void Follow(Raid raid)
    {
        var enemy = settlements.GetEntityWithUid(raid.Enemy);
        for (int i = raid.Raiders.Count - 1; i >= 0; i--)
        {
            var raider = game.GetEntityWithUid(raid.Raiders[i]);
            if (raider?.IsRaider() == true && CanFight(raider))
            {
                if (raid.End is null && enemy is { hasGrid: true } && HasArrived(raider, raid.Enemy, enemy.grid))
                    raid.End = time.Time + database.Raids.Seconds;
                bool hasTime = raid.End is null || time.Time < raid.End;
                if (hasTime && !HasFewPeople(raid.Enemy) && enemy is { hasGrid: true } && HasWay(raider, enemy)) continue;
                raider.RemoveWork();
                // Otherwise they and the settlers who defend themselves would fight on to the death
                game.EndFight(raider);
            }
            raid.Raiders.RemoveAt(i);
        }
    }

    // The fallen belong to their village until their bodies are gone, so they have to be left out
    int CountLiving(Uid settlement)
    {
        int living = 0;
        foreach (var unit in units.GetSettlementUnits(settlement))
            if (!unit.isDead && !unit.isBoat) living++;
        return living;
    }

    // An empty one may be torn down
    bool HasFewPeople(Uid settlement)
    {
        int people = CountLiving(settlement);
        return people > 0 && people < database.Raids.Few;
    }

    bool IsMatch(Uid home, Uid enemy)
    {
        int own = CountLiving(home);
        int others = CountLiving(enemy);
        return others == 0 || Math.Min(own, others) >= database.Raids.Match * Math.Max(own, others);
    }

    // Beds remain of a village without buildings. If they lie beyond water, the raider would find no place to march to
    bool HasWay(GameEntity raider, SettlementEntity enemy) =>
        service.HasWayTo(raider, enemy) && moving.TryFindPointInside(raider, enemy.grid, out _);

    /// <summary>
    /// Whether the raider is on the enemy's ground or fights a member of the enemy settlement there. A fight on the march does not count.
    /// </summary>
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
        if (force < WarriorForce * raids.Party) return;
        using var raiders = ListPool<GameEntity>.Instance.Obtain();
        foreach (var unit in units.GetUnitsWithType(home, EUnitProfessionType.Warrior))
            // The way there and back may be long
            if (CanFight(unit) && !UnitManager.IsHungry(unit)) raiders.List.Add(unit);
        foreach (var (uid, attitude) in diplomacy.GetAttitudes(home).Where(a => a.Attitude < 0).OrderByDescending(a => a.Attitude))
        {
            if (settlements.GetEntityWithUid(uid) is not { hasGrid: true } enemy) continue;
            if (!MayAttack(home, uid) || time.Time < context.Spared.GetValueOrDefault(uid)) continue;
            float enemyForce = Force(uid) + units.GetSettlementUnitsCount(uid, EUnitProfessionType.Worker);
            if (random.Value <= force / enemyForce * Math.Abs(attitude * 0.1f) && TryBegin(context, raiders.List, enemy, force)) continue;
            // The stronger the enemy, the longer nobody thinks of it again. Otherwise even a hopeless raid would soon set out
            context.Spared[uid] = time.Time + raids.Pause * Math.Max(1, enemyForce / force);
        }
    }

    bool MayAttack(Uid home, Uid enemy)
    {
        // Two armies that march against each other would meet half-way, and neither would arrive
        bool isAttackedByIt = bots.Find(enemy) is { } other && other.Raids.Exists(raid => raid.Enemy == home);
        return !isAttackedByIt && !HasFewPeople(enemy) && IsMatch(home, enemy);
    }

    /// <returns>False when nobody can go there.</returns>
    bool TryBegin(SettlementBotContext context, List<GameEntity> warriors, SettlementEntity enemy, int force)
    {
        int size = (int)MathF.Ceiling(random.Range(0.4f, 0.75f) * force);
        var able = warriors.FindAll(warrior => HasWay(warrior, enemy));
        if (able.Count == 0) return false;
        var raid = new Raid(enemy.uid.Value);
        for (; size > 0 && able.Count > 0; size--)
        {
            var raider = able[random.Range(able.Count)];
            Send(raider, raid.Enemy);
            raid.Raiders.Add(raider.uid.Value);
            able.Remove(raider);
            warriors.Remove(raider);
        }
        context.Raids.Add(raid);
        return true;
    }

    void Send(GameEntity warrior, Uid enemy)
    {
        var work = warrior.ReplaceWork(actions.Get(EActionType.AttackEnemySettlement));
        work.BeginWork.Subscribe(_ => warrior.ReplaceTarget(enemy, ETaskType.Attacking, ETargetType.SettlementUid));
    }
}
