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

    // Also of those who are busy or hungry: they defend their village
    int SumStrength(Uid settlement)
    {
        int strength = 0;
        foreach (var unit in units.GetUnitsWithType(settlement, EUnitProfessionType.Warrior))
            if (unit is { isDead: false, isBoat: false, hasDamage: true }) strength += GetStrength(unit);
        return strength;
    }

    /// <summary>Defenders come one after another, so a raider who deals twice the damage and bears twice as much is worth four.</summary>
    public static int GetStrength(GameEntity soldier) => soldier.damage.Value * soldier.maxHealth.Value;

    // Nobody defends houses without people, and a few raiders would need an hour to pull them down. The fallen belong to their village until
    // their bodies are gone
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
/// Sends warriors against hostile settlements that they can reach. The stronger they are compared to the enemy, the likelier a raid, but
/// only few go against a weak one. They fight until they have fallen or the enemy settlement is gone. Then whoever is left on either side
/// has peace for a while.
/// </summary>
public sealed class CombatSettlementBotProcessor(GameContext game, SettlementContext settlements, ISettlementDiplomaticService diplomacy,
    ISettlementService service, ISettlementUnitProfessionCache units, IActionLibrary actions, IMoveService moving, IRaidOrders orders,
    IRaidDatabase database, IRandomProvider random, ITimeProvider time) : ASettlementBotProcessor
{
    // In a fight one warrior is worth two workers
    const int WarriorForce = 2;

    // All units but plain settlers count as warriors, also boats, which can't fight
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

    /// <summary>Calls raiders home when the enemy is gone, when they can't reach him any more, or when they have to eat.</summary>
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
                // Otherwise they and the settlers who defend themselves would fight on to the death
                game.EndFight(raider);
            }
            raid.Raiders.RemoveAt(i);
        }
    }

    /// <summary>As long as the raid lasts, the peace after it begins anew for both.</summary>
    void BeginPeace(SettlementEntity home, Raid raid)
    {
        home.ReplaceLastRaid(home.age.Value.TotalDays);
        if (settlements.GetEntityWithUid(raid.Enemy) is { } enemy) enemy.ReplaceLastRaid(enemy.age.Value.TotalDays);
    }

    // Beds remain of a village without buildings. If they lie beyond water, the raider would find no place to march to
    bool HasWay(GameEntity raider, SettlementEntity enemy) =>
        service.HasWayTo(raider, enemy) && moving.TryFindPointInside(raider, enemy.grid, out _);

    void SetOut(SettlementBotContext context)
    {
        var home = context.SettlementEntity.uid.Value;
        int force = Force(home);
        if (force < WarriorForce * database.Raids.Party) return;
        using var raiders = ListPool<GameEntity>.Instance.Obtain();
        foreach (var unit in units.GetUnitsWithType(home, EUnitProfessionType.Warrior))
            // The way there and back may be long
            if (CanFight(unit) && !UnitManager.IsHungry(unit)) raiders.List.Add(unit);
        foreach (var (uid, attitude) in diplomacy.GetAttitudes(home).Where(a => a.Attitude < 0).OrderByDescending(a => a.Attitude))
        {
            if (settlements.GetEntityWithUid(uid) is not { hasGrid: true } enemy) continue;
            if (!orders.MayRaid(home, uid) || time.Time < context.Spared.GetValueOrDefault(uid)) continue;
            float enemyForce = Force(uid) + units.GetSettlementUnitsCount(uid, EUnitProfessionType.Worker);
            if (random.Value <= force / enemyForce * Math.Abs(attitude * 0.1f) && TryBegin(context, raiders.List, enemy, force)) return;
            // The stronger the enemy, the longer nobody thinks of it again. Otherwise even a hopeless raid would soon set out
            context.Spared[uid] = time.Time + database.Raids.Pause * Math.Max(1, enemyForce / force);
        }
    }

    /// <returns>False when too few can go there.</returns>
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
            // One always goes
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
