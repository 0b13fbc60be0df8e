/*
 * Decides when units fight, hunt or flee. Apart from the ordered raid, GetWeight first looks for a
 * cause and answers Never, or -1 for fleeing, when there is none; the behaviour tree does the
 * acting. Actions built on ASeeingAction supply Suits, the test for something in view, and Weight,
 * which is asked only after the test has been passed. One action object serves many units and
 * keeps its Suits delegate, so the test must work from its two arguments and the injected services
 * alone.
 */
using Tilewake.Frame;
using Tilewake.Living;
using Weights = Tilewake.Entities.ConstantValues.WeightCoefficients;

namespace Tilewake.Ai;

public sealed class MadnessAction(IBehaviourTreeFactory trees, IEffectService effects, GameContext game)
    : ATreeAction(trees, EActionType.Madness, TreeNames.MADNESS, cooldown: 1)
{
    bool IsMad(GameEntity entity) => effects.HasEffect(entity.uid.Value, EEffectType.Madness);

    public override float GetWeight(GameEntity entity) => IsMad(entity) ? Weights.MADNESS : Never;

    // When the madness of a unit is over, it and those that fight it lose each other as targets. Otherwise they would fight on to the death
    public override bool End(GameEntity entity)
    {
        // The action can also end while the unit is still mad. Then the targets stay as they are.
        if (!IsMad(entity)) game.EndFight(entity);
        return base.End(entity);
    }
}

/// <summary>Herbivores flee at once. For all others the weight grows with their wounds.</summary>
public sealed class AvoidEnemyAction(IBehaviourTreeFactory trees, GameContext game, IRandomProvider random)
    : ATreeAction(trees, EActionType.EnemyAvoiding, TreeNames.AVOID_ENEMY, cooldown: 2)
{
    public override float GetWeight(GameEntity entity)
    {
        if (!IsEnemyNear(entity)) return -1;
        // The cast comes before the division, so whole numbers keep their fraction. The fourth
        // power below makes light wounds hardly count: at 50 of 100 health, hurt is 0.5 and adds
        // 0.0625 of HEALTH_LOSES; at 10 of 100 it is 0.9 and adds about 0.656.
        float hurt = (float)(entity.maxHealth.Value - entity.health.Value) / entity.maxHealth.Value;
        return (entity.isHerbivorous ? Weights.HERBIVORES_AVOIDING : 0)
            + Weights.HEALTH_LOSES * hurt * hurt * hurt * hurt + Weights.ENEMY_AVOIDING_RANDOM * random.Value;
    }

    /// <summary>
    /// Goes only through those that have this unit as their target. Squares are compared, which
    /// saves a root, and the edge itself is outside: with a range of 5, an attacker 3 and 4 tiles
    /// away has 25 and doesn't count, one 3 and 3 tiles away has 18 and does.
    /// </summary>
    bool IsEnemyNear(GameEntity entity)
    {
        int range = entity.rangeView.Value;
        foreach (var other in game.PeekEntitiesWithTarget(entity.uid.Value))
            if (other.IsAttacking(entity) && (other.mapPosition.Value - entity.mapPosition.Value).sqrMagnitude < range * range) return true;
        return false;
    }
}

public sealed class SelfDefenceAction(IBehaviourTreeFactory trees, IWeightHelpingService helping, GameContext game)
    : ASeeingAction(trees, EActionType.SelfDefence, TreeNames.SELF_DEFENCE, cooldown: 0.5f, helping)
{
    // Mostly nobody attacks the unit. IsAttacked finds that out without a search through all that is in view
    public override float GetWeight(GameEntity entity) => IsAttacked(entity) ? base.GetWeight(entity) : Never;

    /// <summary>
    /// Distance and sight play no part here; the search in base.GetWeight adds them.
    /// </summary>
    bool IsAttacked(GameEntity entity)
    {
        foreach (var other in game.PeekEntitiesWithTarget(entity.uid.Value))
            if (other.IsAttacking(entity)) return true;
        return false;
    }

    /// <summary>
    /// The same test as in IsAttacked, now for what is in view, so an attacker out of sight gives
    /// no weight.
    /// </summary>
    protected override bool Suits(GameEntity entity, GameEntity seen) => seen.IsAttacking(entity);
    /// <summary>
    /// A unit that is already protecting an inhabitant isn't drawn away from that to its own
    /// defence.
    /// </summary>
    protected override float Weight(GameEntity entity) =>
        entity.brain.Value.IsCurrentAction(EActionType.ProtectInhabitant) ? Never : Weights.SELF_DEFENCE;
}

public sealed class ZombieHuntingAction(IBehaviourTreeFactory trees, IWeightHelpingService helping, IUnitMayConsumedDatabase edible,
    GameContext game)
    : ASeeingAction(trees, EActionType.ZombieHunting, TreeNames.ZOMBIE_ATTACK, cooldown: 0.5f, helping)
{
    /// <summary>
    /// CanConsume gets the fixed type Zombie, not that of the unit. A victim whose count of enemies
    /// is exactly the maximum still suits; one more rules it out.
    /// </summary>
    protected override bool Suits(GameEntity entity, GameEntity seen) =>
        !seen.isDead && edible.CanConsume(EObjectType.Zombie, seen.objectType.Value)
            && game.GetEnemiesCount(seen, entity) <= ConstantValues.Unit.ZOMBIE_MAX_ATTACK_COUNT;

    protected override float Weight(GameEntity entity) => Weights.ZOMBIE_HUNTING_NORMAL;
}

public sealed class CockroachHuntingAction(IBehaviourTreeFactory trees, IWeightHelpingService helping)
    : ASeeingAction(trees, EActionType.CockroachHunting, TreeNames.PREDATOR_HUNTING_EXTREME, cooldown: 1, helping)
{
    /// <summary>
    /// No table of edible kinds is asked, unlike for zombies and slimes: any other living unit in
    /// view will do.
    /// </summary>
    protected override bool Suits(GameEntity entity, GameEntity seen) =>
        !seen.isDead && seen.objectType.Value != EObjectType.AncientCockroach;
    protected override float Weight(GameEntity entity) => Weights.COCKROACH_HUNTING;
}

/// <summary>Only slimes run the tree "Predator hunting normal". Wolves, bears and cockroaches run the one named "extreme".</summary>
public sealed class SlimeHuntingAction(IBehaviourTreeFactory trees, IWeightHelpingService helping, IUnitMayConsumedDatabase edible)
    : ASeeingAction(trees, EActionType.SlimeHunting, TreeNames.PREDATOR_HUNTING_NORMAL, cooldown: 0.5f, helping)
{
    /// <summary>
    /// The slime's own kind is ruled out before the table is asked, so an entry there could not set
    /// slimes on each other.
    /// </summary>
    protected override bool Suits(GameEntity entity, GameEntity seen) =>
        !seen.isDead && seen.objectType.Value != EObjectType.AcidSlime && edible.CanConsume(EObjectType.AcidSlime, seen.objectType.Value);

    protected override float Weight(GameEntity entity) => Weights.SLIME_HUNTING;
}

public sealed class AttackPredatorInRangeAction(IBehaviourTreeFactory trees, IWeightHelpingService helping, GameContext game)
    : ASeeingAction(trees, EActionType.AttackPredatorInRange, TreeNames.ATTACK_PREDATOR_IN_RANGE, cooldown: 1, helping)
{
    /// <summary>
    /// The order of the arguments matters: the predator comes first, as the one that attacks, and
    /// this unit is its target.
    /// </summary>
    protected override bool Suits(GameEntity entity, GameEntity seen) => seen.isPredator && game.CanAttackTarget(seen, entity);
    protected override float Weight(GameEntity entity) => Weights.STANDARD_ATTACKING_WEIGHT;
}

public sealed class ProtectInhabitantAction(IBehaviourTreeFactory trees, IWeightHelpingService helping, IAttackHelpingService attacks)
    : ASeeingAction(trees, EActionType.ProtectInhabitant, TreeNames.PROTECT_INHABITANT, cooldown: 1, helping)
{
    /// <summary>
    /// Duty is checked first, so a unit off duty costs no search through its view.
    /// </summary>
    public override float GetWeight(GameEntity entity) => attacks.IsOnDuty(entity) ? base.GetWeight(entity) : Never;

    /// <summary>
    /// Both hasSettlement checks stand before the Uids are read, as either side may belong to no
    /// settlement. Members of the unit's own settlement never suit.
    /// </summary>
    protected override bool Suits(GameEntity entity, GameEntity seen) =>
        entity.hasSettlement && !seen.isDead && seen.hasSettlement && seen.settlement.Uid != entity.settlement.Uid
            && attacks.IsOwnFight(entity, seen);

    protected override float Weight(GameEntity entity) => Weights.STANDARD_ATTACKING_WEIGHT;
}

/// <summary>
/// Passes the group Buildings, since ASeeingAction would otherwise search among units, where no
/// building could suit.
/// </summary>
public sealed class AttackEnemyBuildingAction(IBehaviourTreeFactory trees, IWeightHelpingService helping, IAttackHelpingService attacks)
    : ASeeingAction(trees, EActionType.AttackEnemyBuilding, TreeNames.ATTACK_ENEMY_BUILDING, cooldown: 2, helping,
        EVisibleObjectGroup.Buildings)
{
    protected override bool Suits(GameEntity entity, GameEntity seen) => attacks.IsAtWarWith(entity, seen);
    protected override float Weight(GameEntity entity) => Weights.BUILDING_ATTACKING_WEIGHT;
}

/// <summary>A raid that the settlement has ordered.</summary>
public sealed class AttackEnemySettlement(IBehaviourTreeFactory trees)
    : ATreeAction(trees, EActionType.AttackEnemySettlement, TreeNames.ATTACK_ENEMY_SETTLEMENT, cooldown: 0.5f)
{
    /// <summary>
    /// Neither sight nor health changes this weight.
    /// </summary>
    public override float GetWeight(GameEntity entity) => Weights.RAID_ORDER;
}
