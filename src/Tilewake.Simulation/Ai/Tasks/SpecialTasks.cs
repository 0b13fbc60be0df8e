/*
 * Lets cockroaches eat corpses and grow by replacing themselves, and lets units disappear into a
 * building.
 */
using Loom.Trees;
using Tilewake.Living;
using Tilewake.Settlements;
using Tilewake.World;

namespace Tilewake.Ai;

public sealed class CockroachEatCorpseTask(IUnitUtils units) : AActionTask(TaskNames.COCKROACH_EAT_CORPSE)
{
    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        if (!units.GetDeadTargetEntity(entity, out var corpse)) return ETaskStatus.Failure;
        // The whole corpse goes at once, without a planned harvest or an item count.
        corpse.isDestroyed = true;
        return ETaskStatus.Success;
    }
}

/// <summary>Replaces the cockroach by a bigger one of the next level.</summary>
public sealed class CockroachGrowingTask(IUnitService spawning) : AActionTask(TaskNames.COCKROACH_GROWING)
{
    const int LastGrowing = 1;

    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        int level = entity.level.Index;
        // Levels 0 and 1 grow to 1 and 2. A cockroach of level 2 fails here and stays as it is.
        if (level > LastGrowing) return ETaskStatus.Failure;
        entity.isDestroyed = true;
        spawning.Spawn(EObjectType.AncientCockroach, entity.position.Value, level + 1);
        return ETaskStatus.Success;
    }
}

/// <summary>Goes into the building that is its target.</summary>
public sealed class HideUnitTask(IPlaceInObjectService placing, IRemoveFromMapService removing) : AActionTask(TaskNames.HIDE_UNIT)
{
    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        // PlaceInside must succeed before the unit leaves the map. Otherwise a refused unit would
        // be neither on the map nor in the building.
        if (!entity.hasTarget || !placing.PlaceInside(entity.target.Uid, entity)) return ETaskStatus.Failure;
        removing.RemoveFromMap(entity);
        entity.isInstantiated = false;
        entity.isSwimming = false;
        return ETaskStatus.Success;
    }
}
