using Tilewake.Frame;
using Tilewake.Settlements;
using Tilewake.World;

namespace Tilewake.Living;

/// <summary>Clears the flags of movement that no longer fit the type of the unit's target.</summary>
public sealed class MovingFlagsCleanSystem(GameContext game) : ReactiveSystem<GameEntity>(game, GameMatcher.Target)
{
    protected override bool Filter(GameEntity entity) => !entity.isDestroyed;

    protected override void Execute(GameEntity entity)
    {
        if (!entity.hasTarget || entity.target.TargetType == ETargetType.Tile) entity.isMovingToGameEntity = false;
        if (!entity.hasTarget || entity.target.TargetType == ETargetType.GameEntity) entity.isMovingToTile = false;
    }
}

/// <summary>Sets the point to which a unit moves now, from its end point or its target.</summary>
/// <param name="aiming">Matches the units that have this kind of goal.</param>
public abstract class ACalculateEndPointSystem(GameContext game, Strides strides, Matcher<GameEntity> aiming) : IExecuteSystem
{
    readonly Group<GameEntity> onMap =
        game.GetGroup(GameMatcher.AllOf(GameMatcher.Unit).NoneOf(GameMatcher.Inside, GameMatcher.Dead, GameMatcher.Destroyed));
    readonly Group<GameEntity> aiming = game.GetGroup(aiming);

    protected abstract Vector2? GetEndPoint(GameEntity entity);

    public void Execute()
    {
        foreach (var unit in strides.Others(onMap).Within(aiming))
        {
            if (GetEndPoint(unit) is { } point)
            {
                if (!unit.hasMoveEndPoint || unit.moveEndPoint.Value != point) unit.ReplaceMoveEndPoint(point);
            }
            else if (unit.hasMoveEndPoint) unit.RemoveMoveEndPoint();
        }
    }
}

public sealed class CalculateEndPointToEndPointSystem(GameContext game, Strides strides)
    : ACalculateEndPointSystem(game, strides, GameMatcher.AllOf(GameMatcher.Speed, GameMatcher.EndPoint))
{
    protected override Vector2? GetEndPoint(GameEntity entity) => entity.endPoint.Value;
}

/// <summary>Not in use: no unit has MovingToTile.</summary>
public sealed class CalculateEndPointToTileSystem(GameContext game, Strides strides, IMap map)
    : ACalculateEndPointSystem(game, strides, GameMatcher.AllOf(GameMatcher.Speed, GameMatcher.Target, GameMatcher.MovingToTile))
{
    protected override Vector2? GetEndPoint(GameEntity entity) =>
        map.GetEntityWithUid(entity.target.Uid) is { IsEmpty: false } tile ? tile.tilePosition : null;
}

/// <summary>
/// Sends a unit to the border of the building, or beside the unit, that is its target. Two units that move to each other meet half-way. For
/// the last steps one of them waits, or they would keep missing each other.
/// </summary>
public sealed class CalculateEndPointToGameEntitySystem(GameContext game, Strides strides, IUnitUtils units,
    IBorderPointFindService borders, IAllowForMovingService moving, IMoveService ways)
    : ACalculateEndPointSystem(game, strides, GameMatcher.AllOf(GameMatcher.Speed, GameMatcher.Target, GameMatcher.MovingToGameEntity))
{
    const float MeetingDistanceSqr = 1.1f, LastStepsSqr = 9;

    static readonly Vector2Short[] diagonals = [new(1, 1), new(-1, 1), new(-1, -1), new(1, -1)];
    static readonly Vector2Short[] neighbours = [new(0, 1), new(-1, 0), new(0, -1), new(1, 0)];

    protected override Vector2? GetEndPoint(GameEntity unit)
    {
        if (!units.GetAliveTargetEntity(unit, out var target) || !target.hasMapPosition) return null;
        if (target.isBuilding) return GetBorder(unit, target);
        if (!target.hasTarget || target.target.Uid != unit.uid.Value) return Approach(unit, target);
        if (target.isMovingToGameEntity && (int)target.uid.Value < (int)unit.uid.Value
            && Vector2.DistanceSquared(target.position.Value, unit.position.Value) < LastStepsSqr)
            return null;
        if (target is { hasMoveEndPoint: true, hasPath: true, path.Path.Count: > 0 } && unit is { hasPath: true, path.Path.Count: > 0 })
        {
            Vector2 meeting = MoveUtils.ToPoint(target.path.Path[^1]), own = MoveUtils.ToPoint(unit.path.Path[^1]);
            if (Vector2.DistanceSquared(meeting, unit.mapPosition.Value) <= MeetingDistanceSqr) return null;
            if (Vector2.DistanceSquared(meeting, own) <= MeetingDistanceSqr) return own;
        }
        return Approach(unit, target);
    }

    // A border point once chosen is kept, or the unit would turn round again and again between two sides of a lake. If no way leads to the
    // building, the nearest border point is taken: the path to it ends at the shore, where the unit gives up
    Vector2 GetBorder(GameEntity unit, GameEntity building)
    {
        if (unit.hasMoveEndPoint)
        {
            var chosen = unit.moveEndPoint.Value.ToVector2Short();
            if (borders.FindBorderPoint(chosen, building) == chosen) return chosen;
        }
        return borders.TryFindBorderPoint(unit, building, out var border) && ways.CanReach(unit, border) ? border
            : borders.FindBorderPoint(unit.mapPosition.Value, building);
    }

    Vector2? Approach(GameEntity unit, GameEntity target)
    {
        Vector2Short from = unit.mapPosition.Value, to = target.mapPosition.Value;
        if (from == to) return null;
        var direction = Vector2.Normalize((Vector2)(from - to)).ToVector2Short();
        int index = Array.IndexOf(direction.x != 0 && direction.y != 0 ? diagonals : neighbours, direction);
        if (index < 0) return null;
        int step = to.x < from.x ? 1 : 3;
        for (int i = 0; i < neighbours.Length; i++, index = (index + step) % neighbours.Length)
            if (moving.CanMove(unit.objectType.Value, to + neighbours[index])) return to + neighbours[index];
        // No tile beside the target is open. The path to the target itself ends as near to it as possible
        return to;
    }
}

/// <summary>
/// Finds a path for every unit that moves to another tile. The unit keeps it until ground or walls on it change, or until it ends before
/// the target: then the path is searched again.
/// </summary>
public sealed class CalculatePathSystem(GameContext game, Strides strides, IPathFinder finder, IUnitSettingsDatabase settings,
    IMovingLayersDatabase layers, IAllowForMovingService allowed, ILandFinder lands, SettlementContext settlements,
    ISettlementGridService grids)
    : IExecuteSystem, IResetable
{
    const int LongestPath = 32, Stroll = 10;

    readonly Group<GameEntity> moving = game.GetGroup(GameMatcher.AllOf(GameMatcher.MoveEndPoint, GameMatcher.Unit, GameMatcher.Speed));
    readonly List<GameEntity> asking = [], waiting = [];
    PathRequest[] requests = new PathRequest[64];

    public void Reset() => waiting.Clear();

    public void Execute()
    {
        asking.Clear();
        // Units that had to wait in the last frame come first, or some would wait for ever
        foreach (var entity in waiting)
            if (moving.ContainsEntity(entity)) Ask(entity);
        foreach (var entity in strides.Others(moving)) Ask(entity);
        finder.Find(requests, asking.Count);
        waiting.Clear();
        for (int i = 0; i < asking.Count; i++)
        {
            if (requests[i].MustWait) Wait(asking[i]);
            else LeaveStart(requests[i].Path);
        }
    }

    void Ask(GameEntity entity)
    {
        Vector2Short start = entity.position.Value.ToVector2Short(), target = entity.moveEndPoint.Value.ToVector2Short();
        if (!entity.hasPath) entity.AddPath(MoveUtils.Unknown, MoveUtils.Unknown, []);
        var path = entity.path;
        if (path.StartPosition == start && path.TargetPosition == target) return;
        var moveType = settings.Get(entity.objectType.Value).MoveType;
        bool leadsOn = path.TargetPosition == target && LeadsOn(path.Path, start, target, moveType);
        path.StartPosition = start;
        path.TargetPosition = target;
        if (leadsOn)
        {
            LeaveStart(path.Path);
            return;
        }
        if (asking.Count == requests.Length) Array.Resize(ref requests, asking.Count * 2);
        requests[asking.Count] = new()
        {
            Start = start, Target = target, Way = layers.Get(moveType), Capacity = LongestPath, Path = path.Path,
            IsFar = IsFar(entity, start, target) && lands.HasWay(moveType, start, target),
        };
        asking.Add(entity);
    }

    // A unit that waits for its new path goes on along the old one. If it has been put elsewhere since, the old path could lead through
    // walls, and is cleared
    void Wait(GameEntity entity)
    {
        waiting.Add(entity);
        var path = entity.path;
        var here = path.StartPosition;
        if (path.Path is [.., var next] && Math.Abs(next.x - here.x) + Math.Abs(next.y - here.y) > 1) path.Path.Clear();
        path.StartPosition = path.TargetPosition = MoveUtils.Unknown;
    }

    // Raiders, and settlers on their way to the store or home, need even a long way around a bay. Other units can choose a nearer target
    bool IsFar(GameEntity entity, Vector2Short start, Vector2Short target) => entity.hasSettlement
        && (entity is { hasAction: true, action.Value: EActionType.SettlementEat or EActionType.DeliverResource }
            || (start - target).sqrMagnitude > Stroll * Stroll
            && (entity.IsRaider()
                || settlements.GetEntityWithUid(entity.settlement.Uid) is { hasGrid: true } home
                && grids.IsInside(home.grid, target) && !grids.IsInside(home.grid, start)));

    bool LeadsOn(List<Int2> path, Vector2Short start, Vector2Short target, EMoveType moveType)
    {
        if (path.Count < (start == target ? 1 : 2) || path[^1] != new Int2(start.x, start.y)) return false;
        foreach (var tile in path)
            if (!allowed.CanMove(moveType, new Vector2Short(tile.x, tile.y))) return false;
        return true;
    }

    // Removes the start tile: a unit can go on to the next tile from any point of its tile, without returning to the middle first
    static void LeaveStart(List<Int2> path)
    {
        if (path.Count > 1) path.RemoveAt(path.Count - 1);
    }
}

/// <summary>
/// Moves every unit along its path, as far as its speed takes it in a frame, and turns it in that direction. If the next tile has been
/// closed meanwhile, the unit stops and a new path is searched.
/// </summary>
public sealed class MoveUnitSystem(GameContext game, Strides strides, ITimeProvider time, IAllowForMovingService allowed) : IExecuteSystem
{
    readonly Group<GameEntity> moving = game.GetGroup(GameMatcher.AllOf(GameMatcher.MoveEndPoint, GameMatcher.Path, GameMatcher.Speed));

    public void Execute()
    {
        strides.GoOn();
        foreach (var entity in strides.Others(moving)) Move(entity);
    }

    void Move(GameEntity entity)
    {
        var path = entity.path.Path;
        // A unit that waits for its path goes on looking in the same direction
        if (path.Count == 0 && entity.path.TargetPosition == MoveUtils.Unknown) return;
        Vector2 position = entity.position.Value, direction = Vector2.Zero;
        float reachSqr = MoveUtils.ReachSqr(entity.speed.Value, time);
        while (path.Count > 0)
        {
            var next = MoveUtils.ToPoint(path[^1]);
            direction = next - position;
            var tile = next.ToVector2Short();
            if (tile != position.ToVector2Short() && !allowed.CanMove(entity.objectType.Value, tile))
            {
                path.Clear();
                entity.path.StartPosition = MoveUtils.Unknown;
                break;
            }
            float lengthSqr = direction.LengthSquared();
            if (lengthSqr > reachSqr)
            {
                position = MoveUtils.Step(position, direction, reachSqr);
                break;
            }
            // Not exact: the square of the distance that is left would be less, so round a corner a unit goes a little farther than its
            // speed allows. It stays so, since an exact one would make all units slower
            reachSqr -= lengthSqr;
            position = next;
            path.RemoveAt(path.Count - 1);
        }
        if (position != entity.position.Value) entity.ReplacePosition(position);
        var look = MoveUtils.GetLookDirection(direction);
        if (look != entity.look.Value && !IsStepAside(path, entity.look.Value)) entity.ReplaceLook(look);
        strides.TryBegin(entity, look);
    }

    // A single step aside does not turn the unit, or it would turn at every tile of a diagonal path
    static bool IsStepAside(List<Int2> path, ELookDirection look) =>
        path.Count > 1 && MoveUtils.GetLookDirection(MoveUtils.ToPoint(path[^2]) - MoveUtils.ToPoint(path[^1])) == look;
}

public static class MoveUtils
{
    /// <summary>The start or target of a path that has to be searched again.</summary>
    internal static readonly Vector2Short Unknown = -Vector2Short.one;

    internal static Vector2 ToPoint(Int2 tile) => new(tile.x, tile.y);

    /// <summary>The square of the way that a unit goes in this frame.</summary>
    internal static float ReachSqr(float speed, ITimeProvider time)
    {
        float reach = speed * time.DeltaTime;
        return reach * reach;
    }

    internal static Vector2 Step(Vector2 position, Vector2 direction, float reachSqr) =>
        position + Vector2.Normalize(direction) * MathF.Sqrt(reachSqr);

    public static ELookDirection GetLookDirection(Vector2 direction)
    {
        float x = Math.Abs(direction.X), y = Math.Abs(direction.Y);
        return x > y ? direction.X > 0 ? ELookDirection.Right : ELookDirection.Left
            : y > x && direction.Y > 0 ? ELookDirection.Up : ELookDirection.Down;
    }
}

public sealed class UnitUpdateMapPositionSystem(GameContext game, IUnitStateService states)
    : ReactiveSystem<GameEntity>(game, GameMatcher.MapPosition)
{
    protected override bool Filter(GameEntity entity) => entity is { isUnit: true, hasMapPosition: true, isDestroyed: false };

    protected override void Execute(GameEntity entity) => states.TileChange(entity, entity.mapPosition.Value);
}
