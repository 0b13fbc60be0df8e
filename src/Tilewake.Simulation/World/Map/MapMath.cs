using Serilog;
using Tilewake.Outside;

namespace Tilewake.World;

/// <summary>Finds the tiles under a brush, the part of an area that lies on the map, and the nearest tile.</summary>
public interface IMapMath
{
    /// <summary>Appends the tiles under a brush that is put down at a point, row by row from the lowest.</summary>
    void GetTilePositions(Vector2 position, Brush brush, ICollection<Vector2Short> tilePositions);
    void GetTilePositions(Vector2Short worldPoint, Brush brush, ICollection<Vector2Short> tilePositions);
    void GetTilePositions(Vector2 position, string name, int size, ICollection<Vector2Short> tilePositions);

    /// <summary>Where the brush lies on the map, also beyond its edges.</summary>
    RectPoints LocalToWorldRect(Vector2Short worldPoint, Brush brush);

    bool InsideMapRect(RectPoints worldRect);

    /// <summary>The part of the rectangle that lies on the map.</summary>
    RectPoints GetExecutionRect(RectPoints worldRect);

    /// <summary>The nearest tile that passes the filter; of equally near ones the first.</summary>
    MapEntity FindClosest(Vector2Short position, IReadOnlyList<Vector2Short> positions, Func<MapEntity, bool> filter);
    MapEntity FindClosest(Vector2Short position, IReadOnlyList<MapEntity> tiles, Func<MapEntity, bool>? filter = null);
    MapEntity FindClosest(Vector2Short position, string brushName, int brushSize, Func<MapEntity, bool> filter);

    /// <summary>The brush as it is (0), mirrored in x (1), in both (2) or in y (3).</summary>
    void GetTilePositionsWithRotate(Vector2Short worldPoint, Brush brush, ICollection<Vector2Short> tilePositions, int rotationSteps);
}

public sealed class MapMath(IMapEntityHolder tiles, IBrushDatabase brushes, IBrushService brushService) : IMapMath
{
    public void GetTilePositions(Vector2 position, Brush brush, ICollection<Vector2Short> tilePositions) =>
        GetTilePositions(position.RoundVector2Short(), brush, tilePositions);

    public void GetTilePositions(Vector2 position, string name, int size, ICollection<Vector2Short> tilePositions) =>
        GetTilePositions(position, brushes.GetBrush(name, size), tilePositions);

    public void GetTilePositions(Vector2Short worldPoint, Brush brush, ICollection<Vector2Short> tilePositions) =>
        Cover(worldPoint, brush, tilePositions, 0);

    public RectPoints LocalToWorldRect(Vector2Short worldPoint, Brush brush) => brushService.GetBrushWorldRect(worldPoint, brush);
    public bool InsideMapRect(RectPoints worldRect) => worldRect.IsInside(tiles.MapRect);
    public RectPoints GetExecutionRect(RectPoints worldRect) => RectPoints.IntersectUnsafe(worldRect, tiles.MapRect);

    public MapEntity FindClosest(Vector2Short position, IReadOnlyList<Vector2Short> positions, Func<MapEntity, bool> filter)
    {
        using var onMap = ListPool<MapEntity>.Instance.Obtain();
        foreach (var place in positions)
            if (tiles.GetEntityOrEmpty(place) is { IsEmpty: false } tile) onMap.List.Add(tile);
        return FindClosest(position, onMap.List, filter);
    }

    public MapEntity FindClosest(Vector2Short position, IReadOnlyList<MapEntity> tiles, Func<MapEntity, bool>? filter)
    {
        int best = int.MaxValue;
        var closest = MapEntity.Empty;
        for (int i = 0; i < tiles.Count; i++)
        {
            int distance = (tiles[i].tilePosition - position).sqrMagnitude;
            if (distance >= best || filter?.Invoke(tiles[i]) == false) continue;
            best = distance;
            closest = tiles[i];
        }
        return closest;
    }

    public MapEntity FindClosest(Vector2Short position, string brushName, int brushSize, Func<MapEntity, bool> filter)
    {
        using var area = ListPool<Vector2Short>.Instance.Obtain();
        GetTilePositions((Vector2)position, brushName, brushSize, area.List);
        return FindClosest(position, area.List, filter);
    }

    public void GetTilePositionsWithRotate(Vector2Short worldPoint, Brush brush, ICollection<Vector2Short> tilePositions, int rotationSteps)
    {
        if (GetExecutionRect(LocalToWorldRect(worldPoint, brush)).IsEmpty()) return;
        int steps = Math.Abs(rotationSteps % 4);
        Log.Information("[MapMath] {Steps}", steps);
        Cover(worldPoint, brush, tilePositions, steps);
    }

    void Cover(Vector2Short worldPoint, Brush brush, ICollection<Vector2Short> tilePositions, int steps)
    {
        var world = LocalToWorldRect(worldPoint, brush);
        var part = GetExecutionRect(world);
        for (int y = part.y; y <= part.yMax; y++)
            for (int x = part.x; x <= part.xMax; x++)
            {
                // Mirrored within the part on the map, so that the cell always lies in the brush
                int fromX = steps is 1 or 2 ? part.xMax - (x - part.x) : x, fromY = steps is 2 or 3 ? part.yMax - (y - part.y) : y;
                if (brush.IsFilled(fromX - world.x, fromY - world.y)) tilePositions.Add(new(x, y));
            }
    }
}
