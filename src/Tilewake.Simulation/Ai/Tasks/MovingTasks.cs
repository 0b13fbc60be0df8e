using Loom.Trees;
using Serilog;
using Tilewake.Frame;
using Tilewake.Living;
using Tilewake.Settlements;
using Tilewake.World;

namespace Tilewake.Ai;

// These tasks only set where a unit goes. The systems in Living/Navigation move it.

public sealed class StartMovingTask() : AActionTask(TaskNames.START_MOVING)
{
    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        entity.ReplaceTaskIfNotEqual(ETaskType.Walking);
        return ETaskStatus.Success;
    }
}

public sealed class StartMovingToGameEntityTask() : AActionTask(TaskNames.START_MOVING_TO_GAME_ENTITY)
{
    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        entity.isMovingToGameEntity = true;
        entity.ReplaceTaskIfNotEqual(ETaskType.Walking);
        return ETaskStatus.Success;
    }
}

public sealed class StopMoveTask() : AActionTask(TaskNames.STOP_MOVE)
{
    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        entity.StopMove();
        return ETaskStatus.Success;
    }
}

public sealed class HasEndPointConditionTask() : AConditionTask(TaskNames.HAS_END_POINT_CONDITION)
{
    protected override bool Condition(GameEntity entity) => entity.hasEndPoint;
}

public sealed class CloseToEndPointConditionTask() : AConditionTask(TaskNames.CLOSE_TO_END_POINT_CONDITION)
{
    const float NearSqr = 0.00001f;

    protected override bool Condition(GameEntity entity) =>
        entity.hasMoveEndPoint && Vector2.DistanceSquared(entity.position.Value, entity.moveEndPoint.Value) < NearSqr;
}

/// <summary>Fails when the unit has come as near to its goal as it can, but not to the goal itself.</summary>
public sealed class HasWayConditionTask() : AConditionTask(TaskNames.HAS_WAY_CONDITION)
{
    protected override bool Condition(GameEntity entity)
    {
        if (entity is not { hasMoveEndPoint: true, hasPath: true, path.Path.Count: 0 }) return true;
        var goal = entity.hasEndPoint ? entity.endPoint.Value : entity.moveEndPoint.Value;
        // The path may still be the one to an earlier goal
        return entity.position.Value == goal || entity.path.TargetPosition != goal.ToVector2Short()
            || entity.path.StartPosition != entity.position.Value.ToVector2Short();
    }
}

/// <summary>Sets a tile beside the target, where the unit can stand, as the end point.</summary>
public sealed class AssignBorderEndPointForMovingTask(GameContext game, IMap map, IBorderPointFindService borders)
    : AActionTask(TaskNames.ASSIGN_END_BORDER_POINT_FOR_MOVING)
{
    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        if (!entity.hasTarget) Log.Debug("[AssignBorderEndPointForMovingTask] {Uid}", entity.uid.Value);
        else if (TryFind(entity, out var point))
        {
            entity.ReplaceEndPoint(point);
            return ETaskStatus.Success;
        }
        return ETaskStatus.Failure;
    }

    bool TryFind(GameEntity entity, out Vector2Short point)
    {
        point = default;
        if (entity.target.TargetType == ETargetType.GameEntity)
            return game.GetEntityWithUid(entity.target.Uid) is { hasMapPosition: true } target
                && borders.TryFindBorderPoint(entity, target, out point);
        return map.GetEntityWithUid(entity.target.Uid) is { IsEmpty: false } tile
            && borders.TryFindBorderPointForSingleTileObject(entity, tile.tilePosition, out point);
    }
}

public sealed class AssignEndPointFromTileTargetTask(IMap map) : AActionTask(TaskNames.ASSIGN_END_POINT_FROM_TILE_TARGET)
{
    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        if (!entity.hasTarget || map.GetEntityWithUid(entity.target.Uid) is not { IsEmpty: false } tile) return ETaskStatus.Failure;
        entity.ReplaceEndPoint(tile.tilePosition);
        return ETaskStatus.Success;
    }
}

/// <summary>
/// Sets the tile of the target as the end point, since units stop on whole tiles only. Not in use: no tree has this task.
/// </summary>
public sealed class AssignTargetGameEntityAsEndPointTask(IUnitUtils units) : AActionTask(TaskNames.ASSIGN_TARGET_GAME_ENTITY_AS_END_POINT)
{
    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        if (!units.GetAliveTargetEntity(entity, out var target)) return ETaskStatus.Failure;
        entity.ReplaceEndPoint(target.position.Value.ToVector2Short());
        return ETaskStatus.Success;
    }
}

/// <summary>
/// Sets an end point straight away from the target, or to one side when water, a wall or the edge of the map is in the way.
/// </summary>
public sealed class GetFleeEndPointTask(IUnitUtils units, IRandomProvider random, IMapEntityHolder tiles, IAllowForMovingService moving)
    : AActionTask(TaskNames.GET_FLEE_END_POINT)
{
    const float Distance = 10, TogetherSqr = 0.05f;

    static readonly float[] turns = [0, MathF.PI / 4, -MathF.PI / 4, MathF.PI / 2, -MathF.PI / 2];

    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        if (!units.GetAliveTargetEntity(entity, out var target)) return ETaskStatus.Failure;
        var away = entity.position.Value - target.position.Value;
        if (away.LengthSquared() < TogetherSqr) away = random.GetVector2();
        if (away != Vector2.Zero) away = Vector2.Normalize(away) * Distance;
        var end = entity.position.Value + away;
        foreach (float turn in turns)
        {
            var way = Vector2.Transform(away, Matrix3x2.CreateRotation(turn));
            if (!CanRun(entity, way / Distance) || !CanRun(entity, way)) continue;
            end = entity.position.Value + way;
            break;
        }
        entity.ReplaceEndPoint(RectPoints.Clamp(tiles.MapRect, end.ToVector2Short()));
        return ETaskStatus.Success;
    }

    bool CanRun(GameEntity entity, Vector2 way) =>
        moving.CanMove(entity.objectType.Value, (entity.position.Value + way).ToVector2Short());
}

static class StrollExtensions
{
    /// <summary>
    /// Corrects random tiles around an animal. They reach farther to the lower left, since a random range leaves out its upper end, and all
    /// animals would drift there. So where x + y of its own tile is odd, the animal goes the opposite way.
    /// </summary>
    public static Vector2Short EvenOut(this Vector2Short here, Vector2Short point) =>
        ((here.x + here.y) & 1) == 0 ? point : here + here - point;
}

/// <summary>Takes a tile as the target to walk to.</summary>
public abstract class AChoosePointTask(string name, IMapEntityHolder tiles) : AActionTask(name)
{
    protected abstract bool TryFind(GameEntity entity, out Vector2Short point);

    protected override ETaskStatus OnUpdate(GameEntity entity)
    {
        bool isFound = TryFind(entity, out var point);
        if (isFound) entity.ReplaceTarget(tiles.GetEntity(point).uid, ETaskType.Walking, ETargetType.Tile);
        return Result(isFound);
    }
}

public sealed class ChooseWanderPointTask(IMapEntityHolder tiles, IMoveService moving, IAllowForMovingService allowed)
    : AChoosePointTask(TaskNames.CHOOSE_WANDER_POINT, tiles)
{
    protected override bool TryFind(GameEntity entity, out Vector2Short point)
    {
        if (!moving.TryFindPointForWander(entity, 6, out point)) return false;
        var other = entity.mapPosition.Value.EvenOut(point);
        if (allowed.CanMove(entity.objectType.Value, other)) point = other;
        return true;
    }
}

public sealed class ChooseFarWanderPointTask(IMapEntityHolder tiles, IMoveService moving)
    : AChoosePointTask(TaskNames.CHOOSE_FAR_WANDER_POINT, tiles)
{
    protected override bool TryFind(GameEntity entity, out Vector2Short point) => moving.TryFindPointForWander(entity, 20, 30, out point);
}

public sealed class ChoosePointInSettlementTask(IMapEntityHolder tiles, SettlementContext settlements, ISettlementGridService grids,
    IMoveService moving)
    : AChoosePointTask(TaskNames.CHOOSE_POINT_IN_SETTLEMENT, tiles)
{
    const int Far = 12;

    protected override bool TryFind(GameEntity entity, out Vector2Short point)
    {
        point = default;
        if (settlements.GetEntityWithUid(entity.settlement.Uid) is not { hasGrid: true } settlement
            || grids.GetRandomPoint(settlement.grid) is not { } found)
            return false;
        point = found;
        if (moving.CanReach(entity, point)) return true;
        // No way leads to the point. Within Far tiles of its village the task then fails, and the tree lets the unit stroll about where it
        // is: a settler on another shore, or a boat, since hardly any water belongs to a village. Farther away the unit returns to any
        // place there that it can reach. Otherwise boats would drift to the towers of other villages
        return grids.GetClosestSqrDistance(settlement.grid, entity.mapPosition.Value) > Far * Far
            && moving.TryFindPointInside(entity, settlement.grid, out point);
    }
}
