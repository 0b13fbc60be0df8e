using Tilewake.Frame;
using Tilewake.Settlements;

namespace Tilewake.Living;

/// <summary>Finds points to which a unit can wander, and tells whether it can reach a point.</summary>
public interface IMoveService
{
    bool TryFindPointForWander(GameEntity entity, int radius, out Vector2Short point);

    /// <summary>A point farther away; the distances are in tiles.</summary>
    bool TryFindPointForWander(GameEntity entity, int minDistance, int maxDistance, out Vector2Short point);

    /// <summary>Whether any way leads there, however long.</summary>
    bool CanReach(GameEntity entity, Vector2Short point);

    /// <summary>Finds any place on the ground of a settlement that the unit can reach.</summary>
    bool TryFindPointInside(GameEntity entity, GridComponent grid, out Vector2Short point);
}

public sealed class MoveService(IRandomProvider random, IAllowForMovingService moving, ILandFinder lands, IUnitSettingsDatabase units,
    ISettlementGridService grids)
    : IMoveService
{
    const int Tries = 10;

    public bool TryFindPointForWander(GameEntity entity, int radius, out Vector2Short point)
    {
        for (int i = 0; i < Tries; i++)
            if (IsOpen(entity, new(random.Range(-radius, radius), random.Range(-radius, radius)), out point)) return true;
        point = Vector2Short.zero;
        return false;
    }

    public bool TryFindPointForWander(GameEntity entity, int minDistance, int maxDistance, out Vector2Short point)
    {
        for (int i = 0; i < Tries; i++)
        {
            var direction = new Vector2(random.Range(-1f, 1f), random.Range(-1f, 1f)) * random.Range(minDistance, maxDistance);
            if (IsOpen(entity, new((int)direction.X, (int)direction.Y), out point)) return true;
        }
        point = Vector2Short.zero;
        return false;
    }

    bool IsOpen(GameEntity entity, Vector2Short offset, out Vector2Short point)
    {
        point = entity.mapPosition.Value + offset;
        return moving.CanMove(entity.objectType.Value, point);
    }

    public bool CanReach(GameEntity entity, Vector2Short point) =>
        lands.HasWay(units.Get(entity.objectType.Value).MoveType, entity.mapPosition.Value, point);

    public bool TryFindPointInside(GameEntity entity, GridComponent grid, out Vector2Short point)
    {
        for (int i = 0; i < Tries; i++)
        {
            if (grids.GetRandomPoint(grid) is not { } found || !CanReach(entity, found)) continue;
            point = found;
            return true;
        }
        // All these random points may lie in water, so look at each tile of the settlement
        foreach (var zone in grid.Value)
            foreach (var tile in zone.SettlementArea)
            {
                if (!CanReach(entity, tile)) continue;
                point = tile;
                return true;
            }
        point = Vector2Short.zero;
        return false;
    }
}
