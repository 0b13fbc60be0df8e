/*
 * Gives behaviour trees the tasks that decide where a unit goes. Wandering first targets a tile,
 * then "assign end point from tile target" turns that target into an end point, and a "start
 * moving" task sets Walking. Approaching and fleeing work out their end point from the target
 * entity instead. End points set here pass through GoTo, which keeps them on the map.
 */
using Serilog;

namespace Tilewake.Ai;

/// <summary>Where to go. The walking itself is done by the movement systems.</summary>
public sealed class MovingTasks : ATaskGroup
{
    const float FleeDistance = 10;

    public MovingTasks(GameContext game, IMap map, IMapEntityHolder tiles, IMoveService moving, IBorderPointFindService borders, IUnitUtils units, IRandomProvider random)
    {
        Always("start moving", e => e.ReplaceTaskIfNotEqual(ETaskType.Walking));
        Always("start moving to game entity", e =>
        {
            e.isMovingToGameEntity = true;
            e.ReplaceTaskIfNotEqual(ETaskType.Walking);
        });
        Always("stop move", e => e.StopMove());
        // Sets only the target; without an end point task afterwards the unit has nowhere to walk.
        Try("choose wander point", e => moving.TryFindPointForWander(e, 6, out var point) && TargetTile(e, point));
        Try("choose far wander point", e => moving.TryFindPointForWander(e, 20, 30, out var point) && TargetTile(e, point));
        Try("assign end border point for moving", e =>
        {
            if (!e.hasTarget)
            {
                Log.Debug("[AssignBorderEndPointForMovingTask] {Uid} has no target", e.uid.Value);
                return false;
            }
            // The uid belongs to a tile in this case and has to be looked up in the map, not among
            // the game entities.
            if (e.target.TargetType != ETargetType.GameEntity)
                return borders.TryFindBorderPointForSingleTileObject(e, map.GetEntityWithUid(e.target.Uid).tilePosition, out var beside) && GoTo(e, beside);
            return game.GetEntityWithUid(e.target.Uid) is { hasMapPosition: true } target && borders.TryFindBorderPoint(e, target, out var border) && GoTo(e, border);
        });
        Try("assign end point from tile target", e => e.hasTarget && map.GetEntityWithUid(e.target.Uid) is { IsEmpty: false } tile && GoTo(e, tile.tilePosition));
        // Takes the position of this moment, so it has to run again to follow a target that moves.
        Try("assign target game entity as end point", e => units.GetAliveTargetEntity(e, out var target) && GoTo(e, target.position.Value));
        Try("get flee end point", e =>
        {
            if (!units.GetAliveTargetEntity(e, out var target)) return false;
            var away = e.position.Value - target.position.Value;
            // Almost on top of each other there is no usable direction, so one is drawn at random.
            if (away.LengthSquared() < 0.05f) away = random.GetVector2();
            // A zero vector cannot be normalized, so the unit then stays. Otherwise, from (5, 5)
            // with the target at (2, 1), away is (3, 4) and the goal (11, 13).
            return GoTo(e, away == Vector2.Zero ? e.position.Value : e.position.Value + Vector2.Normalize(away) * FleeDistance);
        });
        // The limit is a square, so the unit must be within about 0.003 of the point.
        Condition("close to end point condition", e => e.hasMoveEndPoint && Vector2.DistanceSquared(e.position.Value, e.moveEndPoint.Value) < 0.00001f);
        Condition("has end point condition", e => e.hasEndPoint);

        bool TargetTile(GameEntity e, Vector2Short point)
        {
            e.ReplaceTarget(tiles.GetEntity(point).uid, ETaskType.Walking, ETargetType.Tile);
            return true;
        }

        // Nobody can go beyond the map
        bool GoTo(GameEntity e, Vector2 point)
        {
            e.ReplaceEndPoint(RectPoints.Clamp(tiles.MapRect, point.ToVector2Short()));
            return true;
        }
    }
}
