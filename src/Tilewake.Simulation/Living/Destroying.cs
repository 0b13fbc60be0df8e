using Tilewake.Frame;
using Tilewake.World;

namespace Tilewake.Living;

public sealed class DestroyingVisualizeService(ITimeProvider timeProvider) : IDestroyingVisualizeService
{
    public void Destroy(GameEntity entity)
    {
        if (entity.isDestroyed || entity.hasDestroyAfterTime) return;
        entity.AddDestroyAfterTime(timeProvider.Time + ConstantValues.Animations.DESTROY_ANIMATION_TIME);
        entity.ReplaceCurrentAnimation(AnimationKeys.DESTROY_ANIMATION);
    }
}

/// <summary>Destroys buildings and plants that have no health left.</summary>
public sealed class LowBuildingOrPlantHealthSystem(GameContext game, IDestroyingVisualizeService destroying)
    : ReactiveSystem<GameEntity>(game, GameMatcher.Health)
{
    protected override bool Filter(GameEntity entity) =>
        entity is { hasHealth: true, isDestroyed: false, hasDestroyAfterTime: false } && (entity.isBuilding || entity.isPlant);

    protected override void Execute(GameEntity entity)
    {
        if (entity.health.Value < 1) destroying.Destroy(entity);
    }
}

/// <summary>Removes the target of all units whose target was destroyed.</summary>
public sealed class TargetCleaner(GameContext game) : ReactiveSystem<GameEntity>(game, GameMatcher.Destroyed)
{
    protected override bool Filter(GameEntity entity) => entity is { isDestroyed: true, hasUid: true };

    protected override void Execute(GameEntity entity)
    {
        foreach (var other in game.PeekEntitiesWithTarget(entity.uid.Value).ToArray()) other.RemoveTarget();
    }
}

/// <summary>Frees the tiles of destroyed plants and buildings, even if they have no map position yet.</summary>
public sealed class ReleaseTilesSystem(GameContext game, IPlacedOnTileService placed)
    : ReactiveSystem<GameEntity>(game, GameMatcher.Destroyed)
{
    protected override bool Filter(GameEntity entity) => entity.isDestroyed && (entity.isPlant || entity.isBuilding);

    protected override void Execute(GameEntity entity) => placed.ReleaseTilesSafe(entity);
}

/// <summary>Unlinks the view of an entity that is no longer shown, so that the view returns to its object pool.</summary>
public sealed class RemoveLinkSystem(GameContext game) : ReactiveSystem<GameEntity>(game, GameMatcher.Instantiated, GroupEvent.Removed)
{
    protected override bool Filter(GameEntity entity) => entity is { isInstantiated: false, hasLink: true, isDestroyed: false };

    protected override void Execute(GameEntity entity)
    {
        entity.link.Value.Unlink();
        entity.RemoveLink();
    }
}

/// <summary>Takes destroyed entities off the map, then removes them from the context.</summary>
public sealed class GameEntityCleanupSystem(GameContext game, IRemoveFromMapService removing, ICooldownService cooldowns, IMap map)
    : ICleanupSystem, IDisposeSystem
{
    readonly Group<GameEntity> destroyed = game.GetGroup(GameMatcher.Destroyed), linked = game.GetGroup(GameMatcher.Link);

    public void Cleanup()
    {
        if (destroyed.count == 0) return;
        using var gone = ListPool<GameEntity>.Instance.Obtain();
        destroyed.GetEntities(gone.List);
        foreach (var entity in gone.List)
            if (entity is { isBuilding: true, hasMapPosition: true } && entity.objectType.Value.IsBuildingFloorTile())
                ShowGround(entity.mapPosition.Value);
        removing.RemoveFromMap(gone.List);
        foreach (var entity in gone.List)
        {
            if (entity.hasLink) entity.link.Value.Unlink();
            if (entity.hasUid) cooldowns.ClearEntityCooldowns(entity.uid.Value);
            game.DestroyEntity(entity);
        }
    }

    // Marks the tile as changed, because units that stood on the pier now stand on the ground below it
    void ShowGround(Vector2Short tile) => map.TileTypes.Replace(tile, map.TileTypes.Get(tile));

    /// <summary>Unlinks all views when the world is closed.</summary>
    public void Dispose()
    {
        foreach (var entity in linked) entity.link.Value.Unlink();
    }
}
