using Tilewake.Outside;

namespace Tilewake.World;

/// <summary>
/// Every change of the land goes through here, so that its state, the record of the frame's changes and the picture agree.
/// </summary>
public interface IMapService
{
    /// <summary>Tells the view what a tile looks like now, and where shadows begin or end because of it.</summary>
    void ConfigureTile(MapEntity tile);

    /// <summary>Also removes the fire and the burns from the tile, even when the type stays the same.</summary>
    void UpdateTileType(MapEntity tile, ETileType type);
    void UpdateTileType(Vector2Short position, ETileType type);

    /// <summary>Counts as a change even when the type stays.</summary>
    void UpdateTileTypeForce(MapEntity tile, ETileType type);
    void UpdateTileTypeForce(Vector2Short position, ETileType type);

    /// <summary>Destroys the building or plant on the tile.</summary>
    void ClearPlacedOnTile(MapEntity tile);

    void RemoveFire(MapEntity tile);
    void RemoveBurnt(MapEntity tile);

    /// <summary>Takes the tile one layer down and leaves it burning.</summary>
    void BurnTile(MapEntity tile);

    /// <summary>Raises the land by this many layers, or lowers it when the number is negative.</summary>
    void ChangeTileLevel(MapEntity tile, int depth);
}

public sealed class MapService(IMapEntityHolder map, ITileMapView view, ITileLayersService layers, IDestroyingVisualizeService destroying,
    ITileDatabaseProvider tiles, GameContext game) : IMapService
{
    public void ConfigureTile(MapEntity tile)
    {
        view.SetTile(tile.tilePosition, tiles.GetTile(tile.tileType, tile.spriteIndex));
        SetShadow(tile);
        SetShadow(map.GetEntityOrEmpty(tile.tilePosition + Vector2Short.up));
    }

    // Land throws a shadow where it ends in the south above water, ice or an empty basin
    void SetShadow(MapEntity tile)
    {
        if (tile.IsEmpty) return;
        var below = map.GetEntityOrEmpty(tile.tilePosition + Vector2Short.down);
        view.SetShadow(tile.tilePosition,
            !below.IsEmpty && layers.IsUnderShadowLayer(below.tileType) && !layers.IsUnderShadowLayer(tile.tileType));
    }

    public void UpdateTileType(Vector2Short position, ETileType type) => UpdateTileType(map.GetEntity(position), type);
    public void UpdateTileTypeForce(Vector2Short position, ETileType type) => UpdateTileTypeForce(map.GetEntity(position), type);

    public void UpdateTileType(MapEntity tile, ETileType type)
    {
        RemoveFire(tile);
        RemoveBurnt(tile);
        if (tile.tileType != type) Change(tile, type);
    }

    public void UpdateTileTypeForce(MapEntity tile, ETileType type)
    {
        UpdateTileType(tile, type);
        tile.ReplaceTileType(type);
    }

    void Change(MapEntity tile, ETileType type)
    {
        tile.ReplaceTileType(type);
        tile.ReplaceSpriteIndex(tiles.GetRandomTileIndex(type));
        ConfigureTile(tile);
    }

    public void ClearPlacedOnTile(MapEntity tile)
    {
        if (tile.hasPlacedOnTile && game.GetEntityWithUid(tile.placedOnTile) is { } entity) destroying.Destroy(entity);
    }

    public void RemoveFire(MapEntity tile) => tile.RemoveFire();
    public void RemoveBurnt(MapEntity tile) => tile.RemoveBurnt();

    public void BurnTile(MapEntity tile)
    {
        var lower = tile.tileType;
        if (layers.TryGetBottomLayer(ref lower, 1)) Change(tile, lower);
    }

    public void ChangeTileLevel(MapEntity tile, int depth)
    {
        var type = tile.tileType;
        if (depth < 0 ? layers.TryGetBottomLayer(ref type, -depth) : depth > 0 && layers.TryGetUpperLayer(ref type, depth))
            UpdateTileType(tile, type);
    }
}
