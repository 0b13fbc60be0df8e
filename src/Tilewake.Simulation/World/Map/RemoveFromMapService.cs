namespace Tilewake.World;

public interface IRemoveFromMapService
{
    void RemoveFromMap(List<GameEntity> entities);
    void RemoveFromMap(GameEntity entity);
}

/// <summary>
/// Takes entities off the map: stops them, frees their tiles and removes them from ObjectsOnMapService. The entity itself still exists.
/// </summary>
public sealed class RemoveFromMapService(IPlacedOnTileService placed, IObjectsOnMapService objects, IVisionService vision)
    : IRemoveFromMapService
{
    public void RemoveFromMap(List<GameEntity> entities)
    {
        foreach (var entity in entities) RemoveFromMap(entity);
    }

    public void RemoveFromMap(GameEntity entity)
    {
        if (!entity.hasMapPosition) return;
        entity.StopMove();
        if (entity.hasVision) vision.RemoveRequest(entity);
        placed.ReleaseTilesSafe(entity);
        objects.Remove(entity.mapPosition.Value, entity);
        entity.RemoveMapPosition();
        if (entity.hasPosition) entity.RemovePosition();
    }
}
