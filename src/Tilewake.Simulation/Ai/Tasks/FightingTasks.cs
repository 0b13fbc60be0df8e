/*
 * Leaves of the behaviour trees for combat. The hunting tasks store the nearest candidate that
 * passes their Filter as the target of the entity; InitAttackTask turns the unit towards it and
 * starts a wind-up; an attack task waits until that is over and strikes. They work together
 * through the target and task of the entity and through one cooldown, Attack, which serves both as
 * the wind-up and as the pause between blows.
 */
using Loom.Trees;
using Tilewake.Frame;
using Tilewake.Living;
using Tilewake.Outside;

namespace Tilewake.Ai;

/// <summary>Attacks the target whenever the cooldown allows it. Fails when there is no living target.</summary>
public abstract class AAttackTask(string name, IUnitUtils units, ICooldownService cooldowns, IRandomProvider random) : AActionTask(name)
{
    /// <summary>
    /// The pause varies by a tenth either way, from 0.9 * 0.85 = 0.765 to 1.1 * 0.85 = 0.935, so
    /// that units which start together don't keep striking together.
    /// </summary>
    const float Pause = 0.85f, MIN_RANDOM = 0.9f, MAX_RANDOM = 1.1f;

    protected abstract void Execute(GameEntity target, GameEntity executor);

    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        // This also waits for the wind-up that InitAttackTask has begun, because both use the same
        // cooldown.
        if (cooldowns.HasCooldown(entity.uid.Value, ECooldownType.Attack)) return ETaskStatus.Continue;
        // Set before the target is looked up, so an attempt without a living target costs the
        // pause too.
        cooldowns.AddCooldown(entity.uid.Value, ECooldownType.Attack, random.Range(MIN_RANDOM, MAX_RANDOM) * Pause);
        // InitAttackTask succeeds at once while the task is Attacking. Without this reset the unit
        // would neither turn nor wind up before its next blow.
        entity.ReplaceTask(ETaskType.None);
        if (units.GetAliveTargetEntity(entity, out var target))
        {
            Execute(target, entity);
            return ETaskStatus.Success;
        }
        entity.SafeRemoveTarget();
        return ETaskStatus.Failure;
    }
}

public sealed class KillTargetTask(IUnitUtils units, ICooldownService cooldowns, IRandomProvider random, ICombatDatabase combat,
    IDamageService damages, IDamageApplyService delayed, IProjectileService projectiles)
    : AAttackTask(TaskNames.KILL_TARGET, units, cooldowns, random)
{
    const float ArrowSpeed = 15;

    protected override void Execute(GameEntity target, GameEntity executor)
    {
        var row = combat.Get(executor);
        switch (row.Type)
        {
            case EAttackType.Melee:
                damages.Damage(executor, target);
                break;
            case EAttackType.Range:
                var end = target.position.Value;
                // The arrow starts above the position of the shooter by AttackOffset, but flies to
                // the position of the target itself.
                var start = executor.position.Value + new Vector2(0, row.AttackOffset);
                var flight = projectiles.Play(EProjectileType.Arrow, start, end, ArrowSpeed);
                // Unlike a melee blow, the damage isn't dealt here: it is handed over with the
                // flight and the rounded place that the target had when the arrow was shot.
                delayed.Apply(new ArrowDamage(executor, flight, end.RoundVector2Short()));
                break;
            default:
                throw new ArgumentOutOfRangeException(nameof(executor), $"{executor.objectType.Value} cannot attack");
        }
        // Health below 1 counts as dead. The target is dropped now, so that the unit doesn't hold
        // on to a corpse.
        if (target.health.Value < 1) executor.SafeRemoveTarget();
    }
}

/// <summary>When the target dies, a zombie appears in its place and there is no corpse.</summary>
public sealed class ZombieKillTargetTask(IUnitUtils units, ICooldownService cooldowns, IRandomProvider random, IDamageService damages,
    IItemService items, IUnitService spawning)
    : AAttackTask(TaskNames.ZOMBIE_KILL_TARGET, units, cooldowns, random)
{
    protected override void Execute(GameEntity target, GameEntity executor)
    {
        damages.Damage(executor, target);
        if (target.health.Value >= 1) return;
        executor.SafeRemoveTarget();
        // This only marks the target: its uid and position are still read below, to remove its
        // items and to place the zombie.
        target.isDestroyed = true;
        items.RemoveAllItems(target.uid.Value);
        spawning.Spawn(EObjectType.Zombie, target.position.Value, 0);
    }
}

/// <summary>Turns to the target and pauses before the attack.</summary>
public sealed class InitAttackTask(IUnitUtils units, ICooldownService cooldowns) : AActionTask(TaskNames.INIT_ATTACK)
{
    const float WindUp = 0.25f;

    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        if (!units.GetAliveTargetEntity(entity, out var target)) return ETaskStatus.Failure;
        // The wind-up has already begun for this blow. To start it again would put the attack off
        // each time the tree comes by.
        if (entity.task.Value == ETaskType.Attacking) return ETaskStatus.Success;
        // The pause after the last blow is still running: the unit turns and winds up only when it
        // is over.
        if (cooldowns.HasCooldown(entity.uid.Value, ECooldownType.Attack)) return ETaskStatus.Continue;
        entity.ReplaceLook(MoveUtils.GetLookDirection(target.position.Value - entity.position.Value));
        entity.ReplaceTask(ETaskType.Attacking);
        // Success is returned at once, and the attack task does the waiting when it finds this
        // cooldown.
        cooldowns.AddCooldown(entity.uid.Value, ECooldownType.Attack, WindUp);
        return ETaskStatus.Success;
    }
}

/// <summary>Not in use: no tree has this task.</summary>
public sealed class CloseToTargetConditionTask(IUnitUtils units, ICombatDatabase combat) : AConditionTask(TaskNames.CLOSE_TO_TARGET)
{
    protected override bool Condition(GameEntity entity) => units.GetAliveTargetEntity(entity, out var target)
        && Vector2.DistanceSquared(entity.position.Value, target.position.Value) < combat.Get(entity).DistanceSqr;
}

/// <summary>Chooses a target to attack.</summary>
public abstract class AHuntTask(string name, IVisionService vision, EVisibleObjectGroup group = EVisibleObjectGroup.Units,
    bool isNear = false)
    : AChooseTargetTask(name, vision, ETaskType.Attacking, group, isNear);

public sealed class HuntEnemySettlerInRangeTask(IVisionService vision, GameContext game, IAttackHelpingService attacks)
    : AHuntTask(TaskNames.HUNT_ENEMY_SETTLER_IN_RANGE, vision, isNear: true)
{
    /// <summary>
    /// An attacker without a settlement has Uid.Empty, so settlers of any settlement can be its
    /// target. MayHunt keeps a tower from choosing someone it can't hit.
    /// </summary>
    protected override bool Filter(GameEntity entity, GameEntity candidate) =>
        candidate.hasSettlement && candidate.settlement.Uid != entity.GetSettlementUid() && game.CanAttackTarget(candidate, entity)
            && attacks.MayHunt(entity, candidate) && attacks.IsOwnFight(entity, candidate);
}

public sealed class AttackEnemyBuildingInRangeTask(IVisionService vision, IAttackHelpingService attacks)
    : AHuntTask(TaskNames.ATTACK_ENEMY_BUILDING_IN_RANGE, vision, EVisibleObjectGroup.Buildings, isNear: true)
{
    protected override bool Filter(GameEntity entity, GameEntity candidate) =>
        attacks.IsAtWarWith(entity, candidate);
}

public sealed class HuntPredatorInRange(IVisionService vision, GameContext game, IAttackHelpingService attacks)
    : AHuntTask(TaskNames.HUNT_PREDATOR_IN_RANGE, vision)
{
    /// <summary>
    /// isNear is left false, so predators count at any distance as long as the unit sees them.
    /// </summary>
    protected override bool Filter(GameEntity entity, GameEntity candidate) =>
        candidate.isPredator && game.CanAttackTarget(candidate, entity) && attacks.MayHunt(entity, candidate);
}

/// <summary>Attacks the nearest unit that doesn't belong to the same settlement, but leaves peaceful animals alone.</summary>
public sealed class ProtectInhabitantTask(IVisionService vision, IAttackHelpingService attacks)
    : AHuntTask(TaskNames.PROTECT_INHABITANT, vision)
{
    /// <summary>
    /// The unit itself must have a settlement, as its component is read directly. A candidate
    /// without one has Uid.Empty, so it counts as a stranger, and IsOwnFight lets it through.
    /// </summary>
    protected override bool Filter(GameEntity entity, GameEntity candidate) =>
        !candidate.isDead && candidate.GetSettlementUid() != entity.settlement.Uid
            && (candidate.isPredator || candidate.unitType.Value != EUnitType.Animal) && attacks.IsOwnFight(entity, candidate);
}

/// <summary>Attacks the nearest unit that has this one as its target.</summary>
public sealed class StartProtectionTask(IVisionService vision, GameContext game)
    : AHuntTask(TaskNames.START_PROTECTION, vision, isNear: true)
{
    /// <summary>
    /// The candidates come from who has this unit as target, not from what it sees; isNear
    /// therefore keeps out those beyond rangeView.
    /// </summary>
    protected override void GetCandidates(GameEntity entity, List<GameEntity> candidates) =>
        candidates.AddRange(game.PeekEntitiesWithTarget(entity.uid.Value));

    protected override bool Filter(GameEntity entity, GameEntity candidate) => !candidate.isDead;
}
