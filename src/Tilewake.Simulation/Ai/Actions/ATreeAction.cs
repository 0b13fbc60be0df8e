using Loom.Trees;
using Tilewake.Living;

namespace Tilewake.Ai;

/// <summary>Runs a tree while it seems worthwhile, and leaves the unit standing when it ends.</summary>
public abstract class ATreeAction(IBehaviourTreeFactory trees, EActionType type, string treeName, float cooldown) : IAction
{
    /// <summary>Out of the question.</summary>
    protected const float Never = ConstantValues.WeightCoefficients.DO_NOT_EXECUTABLE;

    readonly IBehaviourTree<GameEntity> tree = trees.Create(treeName);

    public EActionType Type => type;
    public float Cooldown => cooldown;
    public abstract float GetWeight(GameEntity entity);
    public virtual bool Begin(GameEntity entity) => true;
    public ETaskStatus Execute(GameEntity entity) => tree.Update(entity.memory.Value, entity);

    public bool End(GameEntity entity)
    {
        entity.StopMove();
        entity.ReplaceSpritePackIfNotEqual(ESpritePackType.Standard);
        return true;
    }
}

/// <summary>Worthwhile only when something of the right kind is in view.</summary>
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
