namespace Tilewake.World;

public interface IRemoveFromMapService
{
    void RemoveFromMap(List<GameEntity> entities);
    void RemoveFromMap(GameEntity entity);
}

/// <summary>
/// Takes things off the map: their way, their tiles, their entry in the index, and the sight of them. The entity itself goes on living.
/// </summary>
public sealed class RemoveFromMapService(GameContext game, IPlacedOnTileService placed, IObjectsOnMapService objects, IVisionService vision)
    : IRemoveFromMapService
{
    readonly Group<GameEntity> observers = game.GetGroup(GameMatcher.AllOf(GameMatcher.Vision).NoneOf(GameMatcher.Destroyed));

    public void RemoveFromMap(List<GameEntity> entities)
    {
        foreach (var observer in observers) vision.RemoveVisibleEntities(observer, entities);
        foreach (var entity in entities)
        {
            if (!entity.hasMapPosition) continue;
            entity.StopMove();
            if (entity.hasVision) vision.RemoveRequest(entity);
            placed.ReleaseTilesSafe(entity);
            objects.Remove(entity.mapPosition.Value, entity);
            entity.RemoveMapPosition();
            if (entity.hasPosition) entity.RemovePosition();
        }
    }

    public void RemoveFromMap(GameEntity entity)
    {
        using var one = ListPool<GameEntity>.Instance.Obtain();
        one.List.Add(entity);
        RemoveFromMap(one.List);
    }
}
