using Tilewake.Frame;
using Tilewake.Settlements;

namespace Tilewake.Living;

/// <summary>Finds somewhere to stroll to, and tells where one can get at all.</summary>
public interface IMoveService
{
    bool TryFindPointForWander(GameEntity entity, int radius, out Vector2Short point);

    /// <summary>Farther away, about so many tiles.</summary>
    bool TryFindPointForWander(GameEntity entity, int minDistance, int maxDistance, out Vector2Short point);

    /// <summary>Whether any way leads there, however long.</summary>
    bool CanReach(GameEntity entity, Vector2Short point);

    /// <summary>Any place on the ground of a settlement to which a way leads.</summary>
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
            if (grids.GetRandomPoint(grid) is { } found && CanReach(entity, point = found)) return true;
        // Most of the ground may be water
        foreach (var zone in grid.Value)
            for (int i = 0; i < zone.SettlementArea.Points; i++)
                if (CanReach(entity, point = zone.SettlementArea[i])) return true;
        point = Vector2Short.zero;
        return false;
    }
}
