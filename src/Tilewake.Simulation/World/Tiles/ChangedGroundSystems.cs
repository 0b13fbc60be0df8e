/*
 * Two reactions to the tiles whose type was replaced, both of which read map.TileTypes.Replaced
 * and so must run while it still holds the changes. One clears away objects that the new ground
 * cannot bear, the other passes the change on to units.
 */
using Loom.Frames;
using Tilewake.Frame;
using Tilewake.Living;

namespace Tilewake.World;

/// <summary>What stands on ground that changed into something it cannot stand on is destroyed.</summary>
public sealed class DestroyObjectsOnTileSystem(IMap map, IMapEntityHolder tiles, GameContext game, ITileLayersService layers,
    IDestroyingVisualizeService destroying) : ICleanupSystem
{
    public void Cleanup()
    {
        foreach (var position in map.TileTypes.Replaced.Keys)
        {
            var tile = tiles.GetEntity(position);
            if (!tile.hasPlacedOnTile) continue;
            // The tile keeps only a uid. When no entity answers to it any more, the link is stale
            // and is dropped instead.
            if (game.GetEntityWithUid(tile.placedOnTile) is not { } entity) tile.RemovePlacedOnTile();
            else if (!layers.CanExist(entity.objectType.Value, tile.tileType)) destroying.Destroy(entity);
        }
    }
}

/// <summary>Tells units that the ground under them is another one.</summary>
public sealed class UnitSwimmingChangeTileSystem(FrameProviders frames, IMap map, IObjectsOnMapService objects, IUnitStateService units)
    : AActiveAfterFrameExecuteSystem(frames)
{
    readonly List<GameEntity> here = [];

    protected override void Execute()
    {
        foreach (var position in map.TileTypes.Replaced.Keys)
        {
            // The list is reused for all tiles, so it is emptied to keep units of the previous
            // tile from being told again.
            here.Clear();
            objects.Get(position, here);
            foreach (var entity in here)
                if (entity.isUnit) units.TileChange(entity, position);
        }
    }
}
