namespace Tilewake.Ai;

/// <summary>The weight is low, so that a unit wanders only when it has nothing else to do.</summary>
public abstract class AWanderingAction(IBehaviourTreeFactory trees, EActionType type, string treeName)
    : ATreeAction(trees, type, treeName, cooldown: 5)
{
    public override float GetWeight(GameEntity entity) => 10;
}

public sealed class HerbivorousWandering(IBehaviourTreeFactory trees)
    : AWanderingAction(trees, EActionType.HerbivorousWandering, TreeNames.HERBIVOROUS_WANDERING);

public sealed class SettlementWanderingAction(IBehaviourTreeFactory trees)
    : AWanderingAction(trees, EActionType.SettlementWandering, TreeNames.SETTLEMENT_WANDERING);
