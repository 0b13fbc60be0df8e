using Loom.Trees;

namespace Tilewake.Ai;

/// <summary>Runs a behaviour tree. When the action ends, the unit stops moving.</summary>
public abstract class ATreeAction(IBehaviourTreeFactory trees, EActionType type, string treeName, float cooldown) : IAction
{
    /// <summary>The weight of an action that can't be chosen now.</summary>
    protected const float Never = ConstantValues.WeightCoefficients.DO_NOT_EXECUTABLE;

    readonly IBehaviourTree<GameEntity> tree = trees.Create(treeName);

    public EActionType Type => type;
    public float Cooldown => cooldown;
    public abstract float GetWeight(GameEntity entity);
    public virtual bool Begin(GameEntity entity) => true;
    public ETaskStatus Execute(GameEntity entity) => tree.Update(entity.memory.Value, entity);

    public virtual bool End(GameEntity entity)
    {
        entity.StopMove();
        entity.ReplaceSpritePackIfNotEqual(ESpritePackType.Standard);
        return true;
    }
}

/// <summary>An action that can be chosen only while something suitable is in view.</summary>
public abstract class ASeeingAction(IBehaviourTreeFactory trees, EActionType type, string treeName, float cooldown,
    IWeightHelpingService helping, EVisibleObjectGroup group = EVisibleObjectGroup.Units)
    : ATreeAction(trees, type, treeName, cooldown)
{
    Func<GameEntity, GameEntity, bool>? condition;

    protected abstract bool Suits(GameEntity entity, GameEntity seen);
    protected abstract float Weight(GameEntity entity);

    public override float GetWeight(GameEntity entity) =>
        helping.HasEntityInVision(entity, group, condition ??= Suits) ? Weight(entity) : Never;
}
