namespace Tilewake.World;

/// <summary>Files a thing under its tile as soon as it has one.</summary>
public sealed class InitializeMapPositionSystem(GameContext game, IObjectsOnMapService objects) : ReactiveSystem<GameEntity>(game)
{
    protected override Collector<GameEntity> GetTrigger(Context<GameEntity> context) => context.CreateCollector(GameMatcher.MapPosition);
    protected override bool Filter(GameEntity entity) => entity.hasMapPosition && !entity.isDestroyed;

    protected override void Execute(List<GameEntity> entities)
    {
        foreach (var entity in entities) objects.Add(entity.mapPosition.Value, entity);
    }
}

/// <summary>Keeps the tile of a thing in step with its position.</summary>
public sealed class UpdateMapPositionSystem(GameContext game, IObjectsOnMapService objects, IMapEntityHolder tiles, IVisionService vision)
    : ReactiveSystem<GameEntity>(game)
{
    protected override Collector<GameEntity> GetTrigger(Context<GameEntity> context) => context.CreateCollector(GameMatcher.Position);
    protected override bool Filter(GameEntity entity) => entity.hasPosition && !entity.isDestroyed;

    protected override void Execute(List<GameEntity> entities)
    {
        foreach (var entity in entities)
        {
            var tile = RectPoints.Clamp(tiles.MapRect, entity.position.Value.ToVector2Short());
            if (entity.hasMapPosition)
            {
                if (entity.mapPosition.Value == tile) continue;
                objects.Remove(entity.mapPosition.Value, entity);
            }
            entity.ReplaceMapPosition(tile);
            if (entity.hasVision) vision.RequestUpdate(entity);
            objects.Add(tile, entity);
        }
    }
}
