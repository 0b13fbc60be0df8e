using Tilewake.World;

namespace Tilewake.Settlements;

/// <summary>
/// The four corners of the palisade around a main hut. While a corner is begun but not complete, other buildings, beds and roads keep off
/// its tiles.
/// </summary>
public sealed class PalisadeCorners(GameContext game, IMap map)
{
    static readonly Vector2Short[][] corners =
    [
        [new(-3, -2), new(-2, -2), new(-3, -1)], [new(3, -2), new(2, -2), new(3, -1)],
        [new(-3, 3), new(-2, 3), new(-3, 2)], [new(3, 3), new(2, 3), new(3, 2)],
    ];

    /// <summary>The next tile for a wall: in the first corner whose open tiles are all free.</summary>
    public Vector2Short? FindNext(GameEntity hut, Func<Vector2Short, bool> isFree)
    {
        foreach (var corner in corners)
        {
            var open = OpenTiles(hut, corner);
            if (open.Count > 0 && open.TrueForAll(tile => isFree(tile))) return open[0];
        }
        return null;
    }

    /// <summary>The tiles that are still open in corners that are begun.</summary>
    public List<Vector2Short> GetKeptTiles(Uid settlement)
    {
        var kept = new List<Vector2Short>();
        foreach (var hut in game.GetEntitiesWithSettlement(settlement))
        {
            if (hut is not { isBuilding: true, hasMapPosition: true } || hut.objectType.Value != EObjectType.HumanMainHut) continue;
            foreach (var corner in corners)
            {
                var open = OpenTiles(hut, corner);
                if (open.Count < corner.Length) kept.AddRange(open);
            }
        }
        return kept;
    }

    List<Vector2Short> OpenTiles(GameEntity hut, Vector2Short[] corner)
    {
        var open = new List<Vector2Short>();
        foreach (var place in corner)
            if (!HasWall(hut.mapPosition.Value + place)) open.Add(hut.mapPosition.Value + place);
        return open;
    }

    bool HasWall(Vector2Short tile) => map.RectPoints.Contains(tile)
        && game.GetEntityWithUid(map.PlacedOnTile.Get(tile)) is { isBuilding: true } building
        && building.objectType.Value == EObjectType.WoodenWall;
}
