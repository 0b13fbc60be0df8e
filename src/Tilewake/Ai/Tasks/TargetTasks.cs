/*
 * Gives behaviour trees the tasks that choose, test and drop a target, and lends Closest and
 * Target to the fighting and food tasks. A target is stored as a uid with the task meant for it;
 * "apply target task" later makes that task the unit's current one. Since the entity may die or
 * vanish in between, tests look it up afresh.
 */
namespace Tilewake.Ai;

/// <summary>Choosing, testing and forgetting what a unit works on.</summary>
public sealed class TargetTasks : ATaskGroup
{
    public TargetTasks(GameContext game, IUnitUtils units, IObjectRectService rects, ICombatDatabase combat)
    {
        Condition("has target condition", e => e.hasTarget);
        Condition("game entity target is exist condition", e => units.GetTargetEntity(e, out _));
        // Also true when no living target can be found at all, not just for a corpse.
        Condition("target is dead condition", e => !units.GetAliveTargetEntity(e, out _));
        Condition("is target type attacking condition", e => e.hasTarget && e.target.TaskType == ETaskType.Attacking);
        Always("remove target", e => e.SafeRemoveTarget());
        Try("apply target task", e =>
        {
            if (e.hasTarget) e.ReplaceTaskIfNotEqual(e.target.TaskType);
            return e.hasTarget;
        });
        // To run from, not to fight
        Try("assign closest enemy as target", e => Target(e, Closest(e, u => u.hasTarget && u.target.Uid == e.uid.Value && u.target.TaskType == ETaskType.Attacking), ETaskType.Walking));
        Try("target any unit in range", e => Target(e, Closest(e, u => !u.isDead), ETaskType.Attacking));
        Condition("target in attack distance", e =>
        {
            if (!units.GetAliveTargetEntity(e, out var target))
            {
                // Does more than test: a target that is no longer alive is dropped here.
                e.SafeRemoveTarget();
                return false;
            }
            var (area, position) = (rects.GetEntityRect(target), e.position.Value);
            // Standing inside counts at once, since in the middle of a building 4 wide the border
            // is 2 away and might be out of reach. The reach is stored squared, so the distance is
            // too.
            return area.Contains(position) || Vector2.DistanceSquared(position, RectExtension.GetClosestPointOnRectBorder(area, position)) <= combat.Get(e.objectType.Value, e.level.Index).DistanceSqr;
        });
        foreach (var (name, task) in ((string, ETaskType)[])
        [
            ("attack", ETaskType.Attacking), ("construct", ETaskType.Construct), ("upgrade", ETaskType.Upgrade), ("place foundation", ETaskType.PlaceFoundation), ("harvest", ETaskType.Harvesting),
            ("walk", ETaskType.Walking), ("none", ETaskType.Idle), ("walkway make", ETaskType.WalkwayMaking), ("garden bed make", ETaskType.GardenBedMaking),
        ]) Condition($"task type {name} condition", e => e.hasTask && e.task.Value == task);
    }

    /// <summary>
    /// Only what the entity's vision holds is searched, so even the unlimited default range ends at
    /// its sight. Gives null if nothing fits.
    /// </summary>
    internal static GameEntity? Closest(GameEntity entity, Func<GameEntity, bool> filter, EVisibleObjectGroup group = EVisibleObjectGroup.Units, float range = float.MaxValue) =>
        GameUtils.FindClosest(entity.vision.Value.GetGroupWithWriteAccess(group), entity.position.Value, filter, range);

    internal static bool Target(GameEntity entity, GameEntity? target, ETaskType task)
    {
        // With null the old target stays as it was and the result is false, so callers can pass on
        // what Closest gave them.
        if (target is not null) entity.ReplaceTarget(target.uid.Value, task, ETargetType.GameEntity);
        return target is not null;
    }
}
