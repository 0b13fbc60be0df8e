using Loom.Frames;
using Tilewake.Frame;
using Tilewake.World;

namespace Tilewake.Living;

/// <summary>Destroys plants and buildings that can't stand on the ground that is now under them.</summary>
public sealed class DestroyObjectsOnTileSystem(IMap map, IMapEntityHolder tiles, GameContext game, ITileLayersService layers,
    IDestroyingVisualizeService destroying) : ICleanupSystem
{
    public void Cleanup()
    {
        foreach (var position in map.TileTypes.Replaced.Keys)
        {
            var tile = tiles.GetEntity(position);
            if (!tile.hasPlacedOnTile) continue;
            if (game.GetEntityWithUid(tile.placedOnTile) is not { } entity) tile.RemovePlacedOnTile();
            else if (!layers.CanExist(entity.objectType.Value, tile.tileType)) destroying.Destroy(entity);
        }
    }
}

/// <summary>
/// Calls TileChange for all units on tiles whose ground has changed, or where a pier or a wall was built or broken. A unit whose pier
/// breaks above the deep sea drowns at once.
/// </summary>
public sealed class UnitSwimmingChangeTileSystem(FrameProviders frames, IMap map, IObjectsOnMapService objects, IUnitStateService units,
    IBuildingTileService buildings) : AActiveAfterFrameExecuteSystem(frames)
{
    readonly List<GameEntity> here = [];

    protected override void Execute()
    {
        foreach (var position in map.TileTypes.Replaced.Keys)
            foreach (var unit in UnitsOn(position)) units.TileChange(unit, position);
        foreach (var position in buildings.Changed)
            foreach (var unit in UnitsOn(position)) units.TileChange(unit, position);
        buildings.Changed.Clear();
    }

    List<GameEntity> UnitsOn(Vector2Short position)
    {
        here.Clear();
        objects.Get(position, here);
        here.RemoveAll(static entity => !entity.isUnit);
        return here;
    }
}
