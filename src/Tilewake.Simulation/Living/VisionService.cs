using Tilewake.Frame;
using Tilewake.Settlements;
using Tilewake.World;

namespace Tilewake.Living;

public sealed class VisionService(IMapEntityHolder tiles, IObjectsOnMapService objects, IMapMath math, ITimeProvider time)
    : IVisionService, IResetable
{
    const float Resignation = 20;

    readonly HashQueue<GameEntity> waiting = new();
    readonly List<GameEntity> near = [];

    public void RequestUpdate(GameEntity entity) => waiting.Enqueue(entity);
    public void RemoveRequest(GameEntity entity) => waiting.Remove(entity);

    public void RemoveVisibleEntities(GameEntity observer, List<GameEntity> entities)
    {
        foreach (var entity in entities)
            if (GroupOf(entity) is { } group) observer.vision.Value.GetGroupWithWriteAccess(group).Remove(entity);
    }

    public void GiveUp(GameEntity observer, GameEntity entity)
    {
        if (GroupOf(entity) is not { } group) return;
        observer.vision.Value.GivenUp.Add((entity.uid.Value, time.Time + Resignation));
        observer.vision.Value.GetGroupWithWriteAccess(group).Remove(entity);
    }

    bool HasGivenUp(VisionContext vision, GameEntity entity)
    {
        for (int i = vision.GivenUp.Count - 1; i >= 0; i--)
        {
            if (vision.GivenUp[i].Time <= time.Time) vision.GivenUp.RemoveAt(i);
            else if (vision.GivenUp[i].Uid == entity.uid.Value) return true;
        }
        return false;
    }

    static EVisibleObjectGroup? GroupOf(GameEntity entity) =>
        entity.isUnit ? EVisibleObjectGroup.Units : entity.isPlant ? EVisibleObjectGroup.Plants
        : entity.isBuilding ? EVisibleObjectGroup.Buildings : null;

    public void Update()
    {
        while (waiting.Count > 0) Look(waiting.Dequeue());
    }

    void Look(GameEntity entity)
    {
        if (!entity.hasMapPosition || !entity.hasVision) return;
        var vision = entity.vision.Value;
        vision.Clear();
        int side = entity.rangeView.Value;
        var corner = entity.mapPosition.Value - new Vector2Short(side / 2, side / 2);
        var seen = math.GetExecutionRect(new(corner.x, corner.y, side, side));
        if (seen.IsEmpty()) return;
        tiles.GetEntitiesByRect(seen, vision.VisibleTiles);
        near.Clear();
        objects.Get(seen.min, new(seen.xMax, seen.yMax), near);
        foreach (var other in near)
            if (!ReferenceEquals(other, entity) && GroupOf(other) is { } group && !HasGivenUp(vision, other))
                vision.GetGroupWithWriteAccess(group).Add(other);
    }

    public void Reset() => waiting.Clear();
}

/// <summary>Who moves looks around with every tile. Who stands does so once a second, or nobody would see what comes up to him.</summary>
public sealed class UpdateVisionSystem(GameContext game, IVisionService vision) : IExecuteSystem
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
        vision.Update();
    }
}

public interface IObjectRectService
{
    /// <summary>The room that a unit or building takes in the world.</summary>
    Rect GetEntityRect(GameEntity entity);
}

public sealed class ObjectRectService(IBuildingParametersDatabase buildings) : IObjectRectService
{
    public Rect GetEntityRect(GameEntity entity)
    {
        var area = entity.isUnit ? new RectPoints(0, 0, 1, 1)
            : entity.isBuilding ? buildings.GetPlacementArea(entity.objectType.Value) : default;
        if (area.IsEmpty()) return default;
        var corner = entity.position.Value + new Vector2(area.x - 0.5f, area.y - 0.5f);
        return new(corner.X, corner.Y, area.width, area.height);
    }
}
