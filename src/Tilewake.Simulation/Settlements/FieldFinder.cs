using Tilewake.Living;
using Tilewake.World;

namespace Tilewake.Settlements;

/// <summary>Finds room for a field near people or houses.</summary>
public sealed class FieldFinder(IMapEntityHolder tiles, ITileLayersService layers, GameContext game, IAllowForMovingService moving,
    IGardenBedSettingsProvider settings)
{
    const int LongestWay = 20;

    readonly HashSet<Vector2Short> seen = [];
    readonly Queue<(Vector2Short Start, Vector2Short Tile)> border = new();

    // Ground under a building doesn't count, even if another settlement owns it: digging there would destroy the building
    public bool IsSoil(MapEntity tile) => layers.AllowForGardenBed(tile.tileType)
        && !(tile.hasPlacedOnTile && game.GetEntityWithUid(tile.placedOnTile) is { isBuilding: true });

    bool IsSoil(RectPoints area)
    {
        foreach (var position in area)
            if (tiles.GetEntityOrEmpty(position) is not { IsEmpty: false } tile || !IsSoil(tile)) return false;
        return true;
    }

    /// <summary>Searches tile by tile (breadth first) over ground where people can walk, so that they can reach the field.</summary>
    /// <param name="suits">Gets areas of soil in the size of a field.</param>
    public RectPoints? FindNearest(IEnumerable<Vector2Short> starts, Func<RectPoints, bool> suits)
    {
        seen.Clear();
        border.Clear();
        foreach (var start in starts) border.Enqueue((start, start));
        while (border.TryDequeue(out var next))
        {
            var (start, tile) = next;
            if (layers.AllowForGardenBed(tiles.GetEntity(tile).tileType) && FindOver(tile, suits) is { } found) return found;
            foreach (var direction in ConstantValues.DistributionDirections)
            {
                var neighbour = tile + direction;
                if ((neighbour - start).sqrMagnitude <= LongestWay * LongestWay && seen.Add(neighbour)
                    && moving.CanMove(EObjectType.Human, neighbour)) border.Enqueue((start, neighbour));
            }
        }
        return null;
    }

    RectPoints? FindOver(Vector2Short tile, Func<RectPoints, bool> suits)
    {
        foreach (var part in settings.GardenBedSize)
        {
            var area = RectPoints.Moved(settings.GardenBedSize, tile - part);
            if (IsSoil(area) && suits(area)) return area;
        }
        return null;
    }
}
