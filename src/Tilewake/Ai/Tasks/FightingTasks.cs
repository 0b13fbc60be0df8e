/*
 * Gives behaviour trees the tasks of a fight: finding an opponent, winding up and striking. The
 * Hunt tasks set a target with the task Attacking, "init attack" turns towards it and starts the
 * wind-up, and the two kill tasks land the blow through Strike. These steps meet only in the
 * entity's task, its target and its Attack cooldown, so the order in which each is set matters.
 */
namespace Tilewake.Ai;

/// <summary>Whom to fight, and the blows.</summary>
public sealed class FightingTasks : ATaskGroup
{
    /// <summary>
    /// In seconds. A blow is followed by the pause and then the next wind-up, so blows come about
    /// 0.85 + 0.25 = 1.1 apart.
    /// </summary>
    const float AttackPause = 0.85f, WindUp = 0.25f;

    public FightingTasks(GameContext game, IUnitUtils units, ICooldownService cooldowns, IRandomProvider random, ICombatDatabase combat, IDamageService damages, IDamageApplyService delayed,
        IProjectileService projectiles, IItemService items, IUnitService spawning, IAttackHelpingService attacks)
    {
        Action("kill target", e => Strike(e, target =>
        {
            var row = combat.Get(e.objectType.Value, e.level.Index);
            if (row.Type == EAttackType.Range)
            {
                var flight = projectiles.Play(EProjectileType.Arrow, e.position.Value + new Vector2(0, row.AttackOffset), target.position.Value, 15);
                // The tile is taken now, at the shot, so the arrow's damage is bound to where the
                // target stood and not to where it goes.
                delayed.Apply(new ArrowDamage(e, flight, target.position.Value.RoundVector2Short()));
            }
            else damages.Damage(e, target);
            // Health below 1 counts as dead, here as in the zombie's bite.
            if (target.health.Value < 1) e.SafeRemoveTarget();
        }));
        // Who dies of a zombie's bite leaves no corpse: he gets up again
        Action("zombie kill target", e => Strike(e, target =>
        {
            damages.Damage(e, target);
            if (target.health.Value >= 1) return;
            e.SafeRemoveTarget();
            // Destroyed along with its items before the zombie appears on the same spot, so the
            // victim and its successor do not both remain.
            target.isDestroyed = true;
            items.RemoveAllItems(target.uid.Value);
            spawning.Spawn(EObjectType.Zombie, target.position.Value, 0);
        }));
        Action("init attack", e =>
        {
            if (!units.GetAliveTargetEntity(e, out var target)) return ETaskStatus.Failure;
            // Already wound up: starting again would push the blow back each time the tree passes
            // here.
            if (e.task.Value == ETaskType.Attacking) return ETaskStatus.Success;
            if (cooldowns.HasCooldown(e.uid.Value, ECooldownType.Attack)) return ETaskStatus.Continue;
            e.ReplaceLook(MoveUtils.GetLookDirection(target.position.Value - e.position.Value));
            e.ReplaceTask(ETaskType.Attacking);
            cooldowns.AddCooldown(e.uid.Value, ECooldownType.Attack, WindUp);
            return ETaskStatus.Success;
        });
        // Measures from position to position, unlike "target in attack distance" in TargetTasks,
        // which goes by the target's border and so suits large buildings.
        Condition("close to target", e =>
            units.GetAliveTargetEntity(e, out var target) && Vector2.DistanceSquared(e.position.Value, target.position.Value) < combat.Get(e.objectType.Value, e.level.Index).DistanceSqr);

        Hunt("hunt enemy settler in range", (e, u) => !u.isDead && u.hasSettlement && u.settlement.Uid != HomeOf(e) && game.CanAttackTarget(u), isNear: true);
        Hunt("attack enemy building in range", (e, b) => attacks.IsEnemyBuilding(HomeOf(e), b), isNear: true, EVisibleObjectGroup.Buildings);
        Hunt("hunt predator in range", (e, u) => !u.isDead && u.isPredator && game.CanAttackTarget(u), isNear: false);
        // Units without any settlement count as strangers here, whereas "hunt enemy settler in
        // range" passes them over.
        Hunt("protect inhabitant", (e, u) => !u.isDead && (!u.hasSettlement || u.settlement.Uid != HomeOf(e)), isNear: false);
        Hunt("start protection", (e, u) => !u.isDead && u.hasTarget && u.target.Uid == e.uid.Value, isNear: true);

        static Uid HomeOf(GameEntity e) => e.hasSettlement ? e.settlement.Uid : Uid.Empty;

        void Hunt(string name, Func<GameEntity, GameEntity, bool> filter, bool isNear, EVisibleObjectGroup group = EVisibleObjectGroup.Units) =>
            Try(name, e => TargetTasks.Target(e, TargetTasks.Closest(e, u => filter(e, u), group, isNear ? e.rangeView.Value : float.MaxValue), ETaskType.Attacking));

        ETaskStatus Strike(GameEntity e, Action<GameEntity> hit)
        {
            // Refused while the wind-up or the last pause still runs, which makes the tree wait.
            // Otherwise the next pause begins, 0.765 to 0.935 long, even if the target turns out
            // to be gone.
            if (!cooldowns.AddCooldown(e.uid.Value, ECooldownType.Attack, AttackPause * random.Range(0.9f, 1.1f))) return ETaskStatus.Continue;
            // Without this "init attack" would take the unit for wound up and skip the next
            // wind-up.
            e.ReplaceTask(ETaskType.None);
            if (!units.GetAliveTargetEntity(e, out var target))
            {
                e.SafeRemoveTarget();
                return ETaskStatus.Failure;
            }
            hit(target);
            return ETaskStatus.Success;
        }
    }
}
