using Loom.Trees;
using Tilewake.Living;

namespace Tilewake.Ai;

public sealed class HasTargetConditionTask() : AConditionTask(TaskNames.HAS_TARGET_CONDITION)
{
    protected override bool Condition(GameEntity entity) => entity.hasTarget;
}

/// <summary>Not in use: no tree has this task.</summary>
public sealed class GameEntityTargetIsExistConditionTask(IUnitUtils units) : AConditionTask(TaskNames.GAME_ENTITY_TARGET_IS_EXIST_CONDITION)
{
    protected override bool Condition(GameEntity entity) => units.GetTargetEntity(entity, out _);
}

/// <summary>Not in use: no tree has this task.</summary>
public sealed class TargetIsDeadConditionTask(IUnitUtils units) : AConditionTask(TaskNames.TARGET_IS_DEAD_CONDITION)
{
    protected override bool Condition(GameEntity entity) => !units.GetAliveTargetEntity(entity, out _);
}

/// <summary>Not in use: no tree has this task.</summary>
public sealed class IsTargetTypeAttackingConditionTask() : AConditionTask(TaskNames.IS_TARGET_TYPE_ATTACKING)
{
    protected override bool Condition(GameEntity entity) => entity.hasTarget && entity.target.TaskType == ETaskType.Attacking;
}

/// <summary>Also removes the target when it is dead or gone.</summary>
public sealed class TargetInAttackDistanceConditionTask(IUnitUtils units, IAttackHelpingService attacks)
    : AConditionTask(TaskNames.TARGET_IN_ATTACK_DISTANCE)
{
    protected override bool Condition(GameEntity entity)
    {
        if (!units.GetAliveTargetEntity(entity, out var target))
        {
            entity.SafeRemoveTarget();
            return false;
        }
        return attacks.IsInReach(entity, target);
    }
}

public sealed class RemoveTargetTask() : AActionTask(TaskNames.REMOVE_TARGET)
{
    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        entity.SafeRemoveTarget();
        return ETaskStatus.Success;
    }
}

/// <summary>Gives up the target when the way ends before it, so that another one is chosen.</summary>
public sealed class GiveUpTargetTask(GameContext game, IVisionService vision) : AActionTask(TaskNames.GIVE_UP_TARGET)
{
    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        if (entity is { hasTarget: true, hasVision: true, hasPath: true, path.Path.Count: 0, target.TargetType: ETargetType.GameEntity }
            && game.GetEntityWithUid(entity.target.Uid) is { } target) vision.GiveUp(entity, target);
        return ETaskStatus.Success;
    }
}

/// <summary>Fails when the unit can't reach its enemy, and gives that target up so that another one is chosen.</summary>
public sealed class CanReachTargetTask(IUnitUtils units, IVisionService vision, IMoveService moving)
    : AConditionTask(TaskNames.CAN_REACH_TARGET)
{
    protected override bool Condition(GameEntity entity)
    {
        // A building as the target always passes: the ground under it may be closed, so only walking there shows whether it can be reached
        if (!units.GetAliveTargetEntity(entity, out var target) || !target.isUnit
            || IsBesideWay(entity, target.mapPosition.Value)) return true;
        if (entity.hasVision) vision.GiveUp(entity, target);
        return false;
    }

    // The tiles around count, too: a unit that swims close to the shore can be attacked from there
    bool IsBesideWay(GameEntity entity, Vector2Short tile)
    {
        for (int x = -1; x <= 1; x++)
            for (int y = -1; y <= 1; y++)
                if (moving.CanReach(entity, tile + new Vector2Short(x, y))) return true;
        return !moving.CanReach(entity, entity.mapPosition.Value);
    }
}

/// <summary>Sets the task for which the target was chosen.</summary>
public sealed class ApplyTargetTaskActionBuilder() : AActionTask(TaskNames.APPLY_TARGET_TASK)
{
    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        if (entity.hasTarget) entity.ReplaceTaskIfNotEqual(entity.target.TaskType);
        return Result(entity.hasTarget);
    }
}

/// <summary>Chooses the nearest attacker as the target to run away from.</summary>
public sealed class AssignClosestEnemyAsTargetTask(IVisionService vision, GameContext game)
    : AChooseTargetTask(TaskNames.ASSIGN_CLOSEST_ENEMY_AS_TARGET, vision, ETaskType.Walking, EVisibleObjectGroup.Units, isNear: false)
{
    // Also attackers out of view, because AvoidEnemyAction lets the unit flee from them, too
    protected override void GetCandidates(GameEntity entity, List<GameEntity> candidates) =>
        candidates.AddRange(game.PeekEntitiesWithTarget(entity.uid.Value));

    protected override bool Filter(GameEntity entity, GameEntity candidate) => candidate.IsAttacking(entity);
}

public sealed class TargetNearestUnitActionTask(IVisionService vision) : AHuntTask(TaskNames.TARGET_ANY_UNIT_IN_RANGE, vision)
{
    protected override bool Filter(GameEntity entity, GameEntity candidate) => !candidate.isDead;
}
