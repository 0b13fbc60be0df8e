/*
 * Turns a changed position into a tile on the map and keeps the tile index in ObjectsOnMapService
 * in step with it. Both systems may add the same entity on the same tile; the grid ignores the
 * second add.
 */
namespace Tilewake.World;

/// <summary>Adds an entity to ObjectsOnMapService as soon as it has a map position.</summary>
public sealed class InitializeMapPositionSystem(GameContext game, IObjectsOnMapService objects)
    : ReactiveSystem<GameEntity>(game, GameMatcher.MapPosition)
{
    protected override bool Filter(GameEntity entity) => entity.hasMapPosition && !entity.isDestroyed;

    protected override void Execute(GameEntity entity) => objects.Add(entity.mapPosition.Value, entity);
}

/// <summary>Updates the map position of an entity when its position changes.</summary>
public sealed class UpdateMapPositionSystem(GameContext game, IObjectsOnMapService objects, IMapEntityHolder tiles, IVisionService vision)
    : ReactiveSystem<GameEntity>(game, GameMatcher.Position)
{
    protected override bool Filter(GameEntity entity) => entity.hasPosition && !entity.isDestroyed;

    protected override void Execute(GameEntity entity)
    {
        var tile = RectPoints.Clamp(tiles.MapRect, entity.position.Value.ToVector2Short());
        if (entity.hasMapPosition)
        {
            if (entity.mapPosition.Value == tile) return;
            // Must come before the new tile is stored, as the grid searches only the cell of the
            // tile it is given. Without it, a step from (1, 1) to (2, 1) stays in one cell, where
            // Add would keep the old entry.
            objects.Remove(entity.mapPosition.Value, entity);
        }
        entity.ReplaceMapPosition(tile);
        if (entity.hasVision) vision.RequestUpdate(entity);
        objects.Add(tile, entity);
    }
}
