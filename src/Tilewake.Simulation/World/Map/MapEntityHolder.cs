namespace Tilewake.World;

/// <summary>Finds tiles by position, in a rectangle, or in one of the sets that the map keeps.</summary>
public interface IMapEntityHolder
{
    RectPoints MapRect { get; }
    MapEntity[] Entities { get; }
    void Initialize(int width, int height);
    MapEntity GetEntity(Vector2Short position);
    MapEntity GetEntity(int x, int y);

    /// <summary><see cref="MapEntity.Empty"/> off the map.</summary>
    MapEntity GetEntityOrEmpty(Vector2Short position);

    /// <summary>
    /// The tiles of a set that the map keeps, such as the awake ones. They are copied, so that the caller may change the set.
    /// </summary>
    ListPool<MapEntity>.IReusable GetEntities(Func<IMap, IReadOnlyCollection<Vector2Short>> collector);

    /// <summary>Appends all tiles of a rectangle that lies on the map.</summary>
    void GetEntitiesByRect(RectPoints rect, List<MapEntity> list);

    void Clear();
}

public sealed class MapEntityHolder(IMap map) : IMapEntityHolder
{
    int width, height;
    MapEntity[]? entities = [];

    public RectPoints MapRect { get; private set; }

    /// <summary>Created at the first use, since a large world can do without it.</summary>
    public MapEntity[] Entities => entities ??= [.. Enumerable.Range(0, width * height).Select(i => GetEntity(i % width, i / width))];

    public void Initialize(int width, int height)
    {
        Map.CheckSize(width, height, nameof(MapEntityHolder));
        (this.width, this.height) = (width, height);
        entities = null;
        MapRect = map.RectPoints;
    }

    public MapEntity GetEntity(Vector2Short position) => new(position, map);
    public MapEntity GetEntity(int x, int y) => new(new Vector2Short(x, y), map);

    public MapEntity GetEntityOrEmpty(Vector2Short position) =>
        (uint)position.x < (uint)width && (uint)position.y < (uint)height ? new(position, map) : MapEntity.Empty;

    public ListPool<MapEntity>.IReusable GetEntities(Func<IMap, IReadOnlyCollection<Vector2Short>> collector)
    {
        var found = ListPool<MapEntity>.Instance.Obtain();
        var tiles = collector(map);
        if (tiles is TileSet set)
            foreach (var tile in set.Span) found.List.Add(new(tile, map));
        else
            foreach (var tile in tiles) found.List.Add(new(tile, map));
        return found;
    }

    public void GetEntitiesByRect(RectPoints rect, List<MapEntity> list)
    {
        foreach (var tile in rect) list.Add(GetEntity(tile));
    }

    public void Clear() => entities = [];
}
