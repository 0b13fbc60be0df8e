/*
 * Picks a random tile around an entity and asks IAllowForMovingService whether its object type can
 * go there. Both public methods only supply a way to draw an offset; TryFind adds it to the
 * entity's map position and gives up after ten refusals.
 */
namespace Tilewake.Living;

/// <summary>Finds somewhere to stroll to.</summary>
public interface IMoveService
{
    bool TryFindPointForWander(GameEntity entity, int radius, out Vector2Short point);

    /// <summary>Farther away, about so many tiles.</summary>
    bool TryFindPointForWander(GameEntity entity, int minDistance, int maxDistance, out Vector2Short point);
}

public sealed class MoveService(IRandomProvider random, IAllowForMovingService moving) : IMoveService
{
    const int Tries = 10;

    public bool TryFindPointForWander(GameEntity entity, int radius, out Vector2Short point) =>
        TryFind(entity, () => new Vector2Short(random.Range(-radius, radius), random.Range(-radius, radius)), out point);

    public bool TryFindPointForWander(GameEntity entity, int minDistance, int maxDistance, out Vector2Short point) => TryFind(entity, () =>
    {
        // The length varies with both draws, so minDistance is no lower bound: (0.5, -0.3) * 7 is
        // (3.5, -2.1), cut towards zero to (3, -2).
        var direction = new Vector2(random.Range(-1f, 1f), random.Range(-1f, 1f)) * random.Range(minDistance, maxDistance);
        return new Vector2Short((int)direction.X, (int)direction.Y);
    }, out point);

    bool TryFind(GameEntity entity, Func<Vector2Short> draw, out Vector2Short point)
    {
        for (int i = 0; i < Tries; i++)
        {
            // Nothing clamps the point to the map, so CanMove is asked about tiles beyond its edge
            // too.
            point = entity.mapPosition.Value + draw();
            if (moving.CanMove(entity.objectType.Value, point)) return true;
        }
        point = Vector2Short.zero;
        return false;
    }
}
