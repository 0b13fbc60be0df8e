/*
 * Lets units roam. Both kinds of wandering share a cooldown of 5 and a fixed weight, and differ
 * only in their action type and tree.
 */
namespace Tilewake.Ai;

public abstract class AWanderingAction(IBehaviourTreeFactory trees, EActionType type, string treeName)
    : ATreeAction(trees, type, treeName, cooldown: 5)
{
    /// <summary>
    /// The state of the unit plays no part.
    /// </summary>
    public override float GetWeight(GameEntity entity) => ConstantValues.WeightCoefficients.WANDERING;
}

public sealed class HerbivorousWandering(IBehaviourTreeFactory trees)
    : AWanderingAction(trees, EActionType.HerbivorousWandering, TreeNames.HERBIVOROUS_WANDERING);

public sealed class SettlementWanderingAction(IBehaviourTreeFactory trees)
    : AWanderingAction(trees, EActionType.SettlementWandering, TreeNames.SETTLEMENT_WANDERING);
