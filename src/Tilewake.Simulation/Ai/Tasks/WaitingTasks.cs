/*
 * Paces what units do with cooldowns. These are kept by ICooldownService for the uid of the unit
 * and an ECooldownType, not in the tasks, so tasks with the same type work on the same cooldown.
 * Descendants of AReplaceCooldown start one and succeed without waiting for it. Descendants of
 * AWaitingTask set the task of the unit, start a cooldown and return Continue until it is over.
 */
using Loom.Trees;
using Tilewake.Frame;
using Tilewake.Living;

namespace Tilewake.Ai;

/// <summary>Starts a cooldown, or starts it again when it is running.</summary>
public abstract class AReplaceCooldown(string name, ICooldownService cooldowns, ECooldownType cooldownType, float seconds)
    : AActionTask(name)
{
    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        cooldowns.ReplaceCooldown(entity.uid.Value, cooldownType, seconds);
        return ETaskStatus.Success;
    }
}

public sealed class ReplacePursuitCooldownTask(ICooldownService cooldowns)
    : AReplaceCooldown(TaskNames.ADD_PURSUIT_COOLDOWN, cooldowns, ECooldownType.Pursuit, ConstantValues.Unit.MAX_PURSUIT_TIME);

/// <summary>
/// Has its cooldown type in common with corpse eating and HarvestCooldownTask, so that task waits
/// for a pause started here, too.
/// </summary>
public sealed class ReplaceTileEatingCooldownTask(ICooldownService cooldowns)
    : AReplaceCooldown(TaskNames.REPLACE_TILE_EATING_COOLDOWN, cooldowns, ECooldownType.Harvest, 2.5f);

public sealed class ReplaceCorpseEatingCooldownTask(ICooldownService cooldowns)
    : AReplaceCooldown(TaskNames.REPLACE_CORPSE_EATING_COOLDOWN, cooldowns, ECooldownType.Harvest, 1);

public sealed class ReplaceWheatPlantingCooldownTask(ICooldownService cooldowns)
    : AReplaceCooldown(TaskNames.REPLACE_WHEAT_PLANTING_COOLDOWN, cooldowns, ECooldownType.Farming,
        ConstantValues.Unit.Human.WHEAT_PLANTING_TIME);

public sealed class ReplaceWalkwayMakingCooldownTask(ICooldownService cooldowns)
    : AReplaceCooldown(TaskNames.REPLACE_WALKWAY_MAKING_COOLDOWN, cooldowns, ECooldownType.Building,
        ConstantValues.Unit.Human.WALKWAY_MAKING_TIME);

/// <summary>
/// Walkway making uses the Building type as well, so each of the two replaces a pause that the
/// other has started.
/// </summary>
public sealed class ReplaceGardenBedMakingCooldown(ICooldownService cooldowns)
    : AReplaceCooldown(TaskNames.REPLACE_GARDEN_BED_MAKING_COOLDOWN, cooldowns, ECooldownType.Building,
        ConstantValues.Unit.Human.MAKE_GARDEN_BED_TIME);

public sealed class HasPursuitCooldownConditionTask(ICooldownService cooldowns) : AConditionTask(TaskNames.HAS_PURSUIT_COOLDOWN_CONDITION)
{
    protected override bool Condition(GameEntity entity) => cooldowns.HasCooldown(entity.uid.Value, ECooldownType.Pursuit);
}

/// <summary>
/// Sets a task and waits until its cooldown is over. Succeeds at once if the unit has this task already and no cooldown is left.
/// </summary>
public abstract class AWaitingTask(string name, ICooldownService cooldowns, ECooldownType cooldownType, ETaskType taskType)
    : AActionTask(name)
{
    protected abstract float Duration(GameEntity entity);

    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        // Must come before the check of the task: the first update sets the task already, so in
        // the other order the second update would succeed while the cooldown still runs.
        if (cooldowns.HasCooldown(entity.uid.Value, cooldownType)) return ETaskStatus.Continue;
        if (entity.task.Value == taskType) return ETaskStatus.Success;
        // A walking unit, for example, becomes Idle here and gets its cooldown. Later updates stop
        // at the first check, and when the cooldown is over, the second one finds Idle and
        // succeeds.
        entity.ReplaceTask(taskType);
        cooldowns.AddCooldown(entity.uid.Value, cooldownType, Duration(entity));
        return ETaskStatus.Continue;
    }
}

public sealed class IdleWaitingTask(ICooldownService cooldowns, IUnitSettingsDatabase units, IRandomProvider random)
    : AWaitingTask(TaskNames.IDLE, cooldowns, ECooldownType.Idle, ETaskType.Idle)
{
    /// <summary>
    /// Each wait is drawn anew. An entity that is no unit, or has no settings for its type, gets 0.
    /// </summary>
    protected override float Duration(GameEntity entity) =>
        entity.isUnit && units.Get(entity.objectType.Value) is { } unit ? random.Range((float)unit.MinIdleTime, unit.MaxIdleTime) : 0;
}

public sealed class HarvestCooldownTask(ICooldownService cooldowns)
    : AWaitingTask(TaskNames.HARVEST_COOLDOWN, cooldowns, ECooldownType.Harvest, ETaskType.Harvesting)
{
    protected override float Duration(GameEntity entity) => ConstantValues.Unit.HARVEST_TIME;
}
