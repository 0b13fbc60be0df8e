/*
 * Keeps for each observer the rectangle of tiles it sees and finds the objects in it.
 * UpdateVisionSystem queues some units in each frame and then calls Update, which works off the
 * whole queue, including requests from elsewhere. See and SeesAny read the stored area, while
 * SeeFar works out its own.
 */
using Tilewake.Frame;
using Tilewake.World;

namespace Tilewake.Living;

public sealed class VisionService(IObjectsOnMapService objects, IMapMath math, ITimeProvider time) : IVisionService, IResetable
{
    const float Resignation = 20;

    readonly HashQueue<GameEntity> waiting = new();

    public void RequestUpdate(GameEntity entity) => waiting.Enqueue(entity);
    public void RemoveRequest(GameEntity entity) => waiting.Remove(entity);

    public void Update()
    {
        while (waiting.Count > 0) Look(waiting.Dequeue());
    }

    void Look(GameEntity entity)
    {
        // An entity that lost its position or vision while waiting is passed over.
        if (entity.hasMapPosition && entity.hasVision) entity.vision.Value.Area = GetArea(entity, entity.rangeView.Value);
    }

    /// <summary>
    /// Side 5 at x = 10 starts at 8 and covers 8 to 12. An even side reaches one tile further down:
    /// 4 covers 8 to 11.
    /// </summary>
    RectPoints GetArea(GameEntity entity, int side)
    {
        var corner = entity.mapPosition.Value - new Vector2Short(side / 2, side / 2);
        return math.GetExecutionRect(new(corner.x, corner.y, side, side));
    }

    public void See(GameEntity observer, EVisibleObjectGroup group, List<GameEntity> seen) =>
        See(observer, group, observer.vision.Value.Area, seen);

    public void SeeFar(GameEntity observer, EVisibleObjectGroup group, int distance, List<GameEntity> seen) =>
        See(observer, group, GetArea(observer, 2 * distance + 1), seen);

    /// <summary>
    /// Adds to the list without clearing it, so the caller must pass an empty one or want both
    /// results together.
    /// </summary>
    void See(GameEntity observer, EVisibleObjectGroup group, RectPoints area, List<GameEntity> seen)
    {
        if (area.IsEmpty()) return;
        foreach (var entity in objects.GetNear(group, area.min, area.max))
            if (CanSee(observer, entity)) seen.Add(entity);
    }

    public bool SeesAny(GameEntity observer, EVisibleObjectGroup group, Func<GameEntity, GameEntity, bool> condition)
    {
        var area = observer.vision.Value.Area;
        if (area.IsEmpty()) return false;
        foreach (var entity in objects.GetNear(group, area.min, area.max))
            if (CanSee(observer, entity) && condition(observer, entity)) return true;
        return false;
    }

    bool CanSee(GameEntity observer, GameEntity entity) =>
        !ReferenceEquals(entity, observer) && !entity.isSafe && !HasGivenUp(observer.vision.Value, entity);

    bool HasGivenUp(VisionContext vision, GameEntity entity)
    {
        // Goes backwards, since RemoveAt shifts the entries behind it. Asking therefore also
        // clears out expired entries.
        for (int i = vision.GivenUp.Count - 1; i >= 0; i--)
        {
            if (vision.GivenUp[i].Time <= time.Time) vision.GivenUp.RemoveAt(i);
            else if (vision.GivenUp[i].Uid == entity.uid.Value) return true;
        }
        return false;
    }

    /// <summary>
    /// Given up at time 100, an entity is ignored until 120. A repeated call adds a second entry,
    /// and the later one counts.
    /// </summary>
    public void GiveUp(GameEntity observer, GameEntity entity) =>
        observer.vision.Value.GivenUp.Add((entity.uid.Value, time.Time + Resignation));

    public void Reset() => waiting.Clear();
}

/// <summary>
/// Updates the area that a unit sees every 30 frames, since its range may have changed: in each frame for a thirtieth of the units
/// (time slicing). When a unit comes to another tile, its area is updated, too.
/// </summary>
public sealed class UpdateVisionSystem(GameContext game, IVisionService vision) : IExecuteSystem, IResetable
{
    const int Turns = 30;

    readonly Group<GameEntity> seeing = game.GetGroup(GameMatcher.AllOf(GameMatcher.Unit, GameMatcher.Vision)
        .NoneOf(GameMatcher.Inside, GameMatcher.Dead, GameMatcher.Destroyed));
    int turn;

    public void Execute()
    {
        turn = (turn + 1) % Turns;
        int i = turn;
        foreach (var unit in seeing)
            if (i++ % Turns == 0) vision.RequestUpdate(unit);
        // Comes after the requests, so that they are met in the same frame.
        vision.Update();
    }

    public void Reset() => turn = 0;
}
