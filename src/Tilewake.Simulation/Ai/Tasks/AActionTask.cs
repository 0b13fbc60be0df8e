using Loom.Trees;

namespace Tilewake.Ai;

/// <summary>A leaf of the behaviour trees. All entities share one object, so its state is kept in the entity and in cooldowns.</summary>
public abstract class AActionTask(string name) : ITask<GameEntity>
{
    public string Name => name;
    public ETaskStatus Update(List<int> taskState, int depth, GameEntity entity) => OnUpdate(entity);
    protected abstract ETaskStatus OnUpdate(GameEntity entity);

    protected static ETaskStatus Result(bool isDone) => isDone ? ETaskStatus.Success : ETaskStatus.Failure;
}

public abstract class AConditionTask(string name) : AActionTask(name)
{
    protected sealed override ETaskStatus OnUpdate(GameEntity entity) => Result(Condition(entity));
    protected abstract bool Condition(GameEntity entity);
}

/// <summary>Chooses the nearest suitable entity in view as the target.</summary>
/// <param name="isNear">Whether the target must be within rangeView, even if GetCandidates finds some that are farther away.</param>
public abstract class AChooseTargetTask(string name, IVisionService vision, ETaskType role, EVisibleObjectGroup group, bool isNear)
    : AActionTask(name)
{
    Func<GameEntity, GameEntity, bool>? filter;

    protected abstract bool Filter(GameEntity entity, GameEntity candidate);
    protected virtual void GetCandidates(GameEntity entity, List<GameEntity> candidates) => vision.See(entity, group, candidates);

    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        float range = isNear ? entity.rangeView.Value : float.MaxValue;
        using var candidates = ListPool<GameEntity>.Instance.Obtain();
        GetCandidates(entity, candidates.List);
        var found = GameUtils.FindClosest(candidates.List, entity, filter ??= Filter, range);
        if (found is not null) entity.ReplaceTarget(found.uid.Value, role, ETargetType.GameEntity);
        return Result(found is not null);
    }
}
