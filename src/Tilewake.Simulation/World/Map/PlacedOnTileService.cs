namespace Tilewake.World;

/// <summary>Keeps which building or plant stands on which tiles.</summary>
public interface IPlacedOnTileService
{
    /// <summary>Frees the tiles that this entity holds.</summary>
    void ReleaseTilesSafe(GameEntity entity);

    /// <summary>Frees the part of an area that lies on the map, whatever stands there.</summary>
    void ReleaseTilesSafe(RectPoints rect);

    /// <summary>Claims an area that lies wholly on the map.</summary>
    bool TryRetainTiles(RectPoints rect, Uid uid);

    /// <summary>Appends what stands on each claimed tile. Something that covers several tiles is appended several times.</summary>
    void GetPlacedObjects(RectPoints rect, List<Uid> outputList);

    bool TryGetFirstStaticObject(RectPoints rect, out Uid uid);
    bool IsMapPlaceFree(MapEntity tile);
    bool IsCorrectPlace(RectPoints rect, Func<MapEntity, bool> filter);
}

public sealed class PlacedOnTileService(IMap map, IMapEntityHolder tiles, IMapMath math) : IPlacedOnTileService
{
    // Column by column, from the lowest x on
    void Walk(RectPoints rect, List<MapEntity> output)
    {
        for (int x = rect.x; x <= rect.xMax; x++)
            for (int y = rect.y; y <= rect.yMax; y++) output.Add(tiles.GetEntity(x, y));
    }

    public void ReleaseTilesSafe(GameEntity entity)
    {
        if (!entity.hasUid || !entity.isBuilding && !entity.isPlant) return;
        foreach (var tile in map.PlacedOnTile.GetByValue(entity.uid.Value)) map.PlacedOnTile.Remove(tile);
    }

    public void ReleaseTilesSafe(RectPoints rect)
    {
        using var area = ListPool<MapEntity>.Instance.Obtain();
        Walk(math.GetExecutionRect(rect), area.List);
        foreach (var tile in area.List) tile.RemovePlacedOnTile();
    }

    public bool TryRetainTiles(RectPoints rect, Uid uid)
    {
        if (!math.InsideMapRect(rect)) return false;
        using var area = ListPool<MapEntity>.Instance.Obtain();
        Walk(rect, area.List);
        foreach (var tile in area.List) tile.AddPlacedOnTile(uid);
        return true;
    }

    public void GetPlacedObjects(RectPoints rect, List<Uid> outputList)
    {
        using var area = ListPool<MapEntity>.Instance.Obtain();
        Walk(math.GetExecutionRect(rect), area.List);
        foreach (var tile in area.List)
            if (tile.hasPlacedOnTile) outputList.Add(tile.placedOnTile);
    }

    public bool TryGetFirstStaticObject(RectPoints rect, out Uid uid)
    {
        using var found = ListPool<Uid>.Instance.Obtain();
        GetPlacedObjects(rect, found.List);
        uid = found.List.Count > 0 ? found.List[0] : Uid.Empty;
        return found.List.Count > 0;
    }

    public bool IsMapPlaceFree(MapEntity tile) => !tile.hasPlacedOnTile;

    public bool IsCorrectPlace(RectPoints rect, Func<MapEntity, bool> filter)
    {
        if (!math.InsideMapRect(rect)) return false;
        using var area = ListPool<MapEntity>.Instance.Obtain();
        Walk(rect, area.List);
        return area.List.TrueForAll(tile => filter(tile));
    }
}
