using R3;
using Tilewake.Frame;
using Tilewake.Living;
using Tilewake.Settlements;
using Tilewake.World;

namespace Tilewake.SettlementBot;

/// <summary>Warriors on their way to another settlement, or fighting there.</summary>
public sealed class Raid(Uid enemy)
{
    public Uid Enemy => enemy;
    public List<Uid> Raiders { get; } = [];
}

public sealed class RaidOrders(ISettlementBotContextsHolder bots, SettlementContext settlements, ISettlementUnitProfessionCache units,
    IRaidDatabase database) : IRaidOrders
{
    public Uid GetEnemy(GameEntity unit)
    {
        if (!unit.IsRaider() || !unit.hasSettlement || bots.Find(unit.settlement.Uid) is not { } home) return Uid.Empty;
        foreach (var raid in home.Raids)
            if (raid.Raiders.Contains(unit.uid.Value)) return raid.Enemy;
        return Uid.Empty;
    }

    public bool MayRaid(Uid home, Uid other) => !HasPeace(home) && (IsEmpty(other) || !HasPeace(other));

    public bool MaySkirmish(Uid home, Uid other) =>
        MayRaid(home, other) && !IsWeaker(other, home, database.Raids.Match) && !IsWeaker(home, other, database.Raids.Match);

    public float MostStrength(Uid home, Uid enemy) =>
        HasNewcomer(home, enemy) && !IsEmpty(enemy) || IsWeaker(enemy, home, database.Raids.Weak)
            ? database.Raids.AgainstWeak * SumStrength(enemy) : float.PositiveInfinity;

    bool IsWeaker(Uid settlement, Uid other, float share) =>
        SumStrength(settlement) < share * SumStrength(other) && !IsEmpty(settlement);

    bool HasNewcomer(Uid home, Uid enemy)
    {
        float age = GetAge(home), other = GetAge(enemy);
        return Math.Min(age, other) < database.Raids.Young && Math.Abs(age - other) > database.Raids.Together;
    }

    float GetAge(Uid settlement) => (settlements.GetEntityWithUid(settlement)?.age.Value.TotalDays ?? 0) * AddWorldAgeSystem.SecondsPerDay;

    // Busy and hungry soldiers count, too, since they also defend their settlement
    int SumStrength(Uid settlement)
    {
        int strength = 0;
        foreach (var unit in units.GetUnitsWithType(settlement, EUnitProfessionType.Warrior))
            if (unit is { isDead: false, isBoat: false, hasDamage: true }) strength += GetStrength(unit);
        return strength;
    }

    /// <summary>
    /// Damage times health, since defenders come one after another: a raider with twice the damage and twice the health defeats four times
    /// as many.
    /// </summary>
    public static int GetStrength(GameEntity soldier) => soldier.damage.Value * soldier.maxHealth.Value;

    // An empty settlement is never spared: nobody defends its houses, and a few raiders would need an hour to pull them down. Dead units
    // are left out, since they belong to their settlement until their bodies are removed
    bool IsEmpty(Uid settlement)
    {
        foreach (var unit in units.GetSettlementUnits(settlement))
            if (!unit.isDead && !unit.isBoat) return false;
        return true;
    }

    bool HasPeace(Uid settlement) => settlements.GetEntityWithUid(settlement) is { hasLastRaid: true } home
        && (home.age.Value.TotalDays - home.lastRaid.Age) * AddWorldAgeSystem.SecondsPerDay < database.Raids.Peace;
}

/// <summary>
/// Sends warriors against hostile settlements that they can reach. The stronger they are compared to the enemy, the likelier a raid. How
/// many set out is limited by <see cref="IRaidOrders.MostStrength"/>. They fight until they have died or <see cref="Follow"/> calls them
/// home. Then both settlements have peace for a while.
/// </summary>
public sealed class CombatSettlementBotProcessor(GameContext game, SettlementContext settlements, ISettlementDiplomaticService diplomacy,
    ISettlementService service, ISettlementUnitProfessionCache units, IActionLibrary actions, IMoveService moving, IRaidOrders orders,
    IRaidDatabase database, IRandomProvider random, ITimeProvider time) : ASettlementBotProcessor
{
    // When the forces of two settlements are compared, one free warrior counts as much as two workers
    const int WarriorForce = 2;

    // EUnitProfessionType.Warrior means all units but plain settlers, so also fishing boats, which deal no damage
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
            Follow(context, raid);
            if (raid.Raiders.Count == 0) context.Raids.RemoveAt(i);
            else BeginPeace(context.SettlementEntity, raid);
        }
        if (context.Raids.Count == 0) SetOut(context);
    }

    /// <summary>Calls raiders home when the enemy is gone, when they can't reach it any more, or when they have to eat.</summary>
    void Follow(SettlementBotContext context, Raid raid)
    {
        var enemy = settlements.GetEntityWithUid(raid.Enemy);
        for (int i = raid.Raiders.Count - 1; i >= 0; i--)
        {
            var raider = game.GetEntityWithUid(raid.Raiders[i]);
            if (raider?.IsRaider() == true && CanFight(raider))
            {
                if (enemy is { hasGrid: true } && !UnitManager.ShouldEatFirst(context, raider) && HasWay(raider, enemy)) continue;
                raider.RemoveWork();
                // Otherwise the raider and those who attack him would go on fighting until one side is dead
                game.EndFight(raider);
            }
            raid.Raiders.RemoveAt(i);
        }
    }

    /// <summary>Called again and again while a raid lasts, so that the peace of both settlements is counted from its end.</summary>
    void BeginPeace(SettlementEntity home, Raid raid)
    {
        home.ReplaceLastRaid(home.age.Value.TotalDays);
        if (settlements.GetEntityWithUid(raid.Enemy) is { } enemy) enemy.ReplaceLastRaid(enemy.age.Value.TotalDays);
    }

    // The ground of a settlement without buildings is only its garden beds. If they lie beyond water, the raider could reach its people,
    // but would find no place to march to
    bool HasWay(GameEntity raider, SettlementEntity enemy) =>
        service.HasWayTo(raider, enemy) && moving.TryFindPointInside(raider, enemy.grid, out _);

    void SetOut(SettlementBotContext context)
    {
        var home = context.SettlementEntity.uid.Value;
        int force = Force(home);
        if (force < WarriorForce * database.Raids.Party) return;
        using var raiders = ListPool<GameEntity>.Instance.Obtain();
        foreach (var unit in units.GetUnitsWithType(home, EUnitProfessionType.Warrior))
            // Hungry warriors stay at home, since the way there and back may be long
            if (CanFight(unit) && !UnitManager.IsHungry(unit)) raiders.List.Add(unit);
        foreach (var (uid, attitude) in diplomacy.GetAttitudes(home).Where(a => a.Attitude < 0).OrderByDescending(a => a.Attitude))
        {
            if (settlements.GetEntityWithUid(uid) is not { hasGrid: true } enemy) continue;
            if (!orders.MayRaid(home, uid) || time.Time < context.Spared.GetValueOrDefault(uid)) continue;
            float enemyForce = Force(uid) + units.GetSettlementUnitsCount(uid, EUnitProfessionType.Worker);
            if (random.Value <= force / enemyForce * Math.Abs(attitude * 0.1f) && TryBegin(context, raiders.List, enemy, force)) return;
            // Each time that an enemy is considered, chance may decide for a raid. So a stronger enemy is considered less often: otherwise
            // even a hopeless raid would soon set out
            context.Spared[uid] = time.Time + database.Raids.Pause * Math.Max(1, enemyForce / force);
        }
    }

    /// <returns>False if fewer warriors than <see cref="RaidVo.Party"/> can reach the enemy.</returns>
    bool TryBegin(SettlementBotContext context, List<GameEntity> able, SettlementEntity enemy, int force)
    {
        float most = orders.MostStrength(context.SettlementEntity.uid.Value, enemy.uid.Value);
        int size = (int)MathF.Ceiling(random.Range(0.4f, 0.75f) * force);
        able = able.FindAll(warrior => HasWay(warrior, enemy));
        if (able.Count < database.Raids.Party) return false;
        var raid = new Raid(enemy.uid.Value);
        for (; size > 0 && able.Count > 0; size--)
        {
            var raider = able[random.Range(able.Count)];
            most -= RaidOrders.GetStrength(raider);
            // At least one raider sets out, even if he is stronger than the raid may be
            if (most < 0 && raid.Raiders.Count > 0) break;
            Send(raider, raid.Enemy);
            raid.Raiders.Add(raider.uid.Value);
            able.Remove(raider);
        }
        context.Raids.Add(raid);
        BeginPeace(context.SettlementEntity, raid);
        return true;
    }

    void Send(GameEntity warrior, Uid enemy)
    {
        var work = warrior.ReplaceWork(actions.Get(EActionType.AttackEnemySettlement));
        work.BeginWork.Subscribe(_ => warrior.ReplaceTarget(enemy, ETaskType.Attacking, ETargetType.SettlementUid));
    }
}
