namespace Tilewake.Ai;

/// <summary>
/// Whether a unit has a certain task. Of these conditions only TaskTypeIsHarvestConditionTask is in use: no tree has one of the others.
/// </summary>
public abstract class ATaskConditionTask(string name, ETaskType task) : AConditionTask(name)
{
    protected override bool Condition(GameEntity entity) => entity.hasTask && entity.task.Value == task;
}

public sealed class TaskTypeIsAttackConditionTask() : ATaskConditionTask(TaskNames.TASK_TYPE_IS_ATTACK_CONDITION, ETaskType.Attacking);

public sealed class TaskTypeIsConstructConditionTask()
    : ATaskConditionTask(TaskNames.TASK_TYPE_IS_CONSTRUCT_CONDITION, ETaskType.Construct);

public sealed class TaskTypeIsUpgradeConditionTask() : ATaskConditionTask(TaskNames.TASK_TYPE_IS_UPGRADE_CONDITION, ETaskType.Upgrade);

public sealed class TaskTypeIsPlaceFoundationConditionTask()
    : ATaskConditionTask(TaskNames.TASK_TYPE_IS_PLACE_FOUNDATION_CONDITION, ETaskType.PlaceFoundation);

public sealed class TaskTypeIsHarvestConditionTask() : ATaskConditionTask(TaskNames.TASK_TYPE_IS_HARVEST_CONDITION, ETaskType.Harvesting);

public sealed class TaskTypeIsWalkConditionTask() : ATaskConditionTask(TaskNames.TASK_TYPE_IS_WALK_CONDITION, ETaskType.Walking);

/// <summary>In spite of its name it checks for Idle, the task of units that have nothing to do.</summary>
public sealed class TaskTypeIsNoneConditionTask() : ATaskConditionTask(TaskNames.TASK_TYPE_IS_NONE_CONDITION, ETaskType.Idle);

public sealed class TaskTypeIsWalkwayMakeCondition()
    : ATaskConditionTask(TaskNames.TASK_TYPE_IS_WALKWAY_MAKE_CONDITION, ETaskType.WalkwayMaking);

public sealed class TaskTypeIsGardenBedMakeConditionTask()
    : ATaskConditionTask(TaskNames.TASK_TYPE_IS_GARDEN_BED_MAKE_CONDITION, ETaskType.GardenBedMaking);
