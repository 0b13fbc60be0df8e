using Tilewake.Frame;
using Tilewake.Settlements;

namespace Tilewake.Living;

/// <summary>
/// Finds where to stand to reach something. The parameter <c>level</c> changes nothing, since a building has the same area at all levels.
/// </summary>
public interface IBorderPointFindService
{
    /// <summary>The point on the builder's side of a building's area, whether he can stand there or not.</summary>
    Vector2Short FindBorderPoint(Vector2Short builderPosition, Vector2Short buildingPosition, EObjectType buildingType, int level);
    Vector2Short FindBorderPoint(Vector2Short builderPosition, GameEntity target);

    /// <summary>
    /// A point beside the area that a building has or would have, where the builder can stand. If he can reach any such point, the result
    /// is one that he can reach.
    /// </summary>
    bool TryFindBorderPoint(GameEntity builder, Vector2Short buildingPosition, EObjectType buildingType, int level,
        out Vector2Short result);
    bool TryFindBorderPoint(GameEntity builder, GameEntity target, out Vector2Short result);
    bool TryFindBorderPointForSingleTileObject(GameEntity builder, Vector2Short targetPosition, out Vector2Short result);
}

public sealed class BorderPointFindService(IBuildingParametersDatabase buildings, IRandomProvider random, IMoveService moving,
    IAllowForMovingService allowed) : IBorderPointFindService
{
    RectPoints AreaOf(Vector2Short position, EObjectType type) => RectPoints.Moved(buildings.GetPlacementArea(type), position);

    public Vector2Short FindBorderPoint(Vector2Short builderPosition, Vector2Short buildingPosition, EObjectType buildingType, int level) =>
        Preferred(builderPosition, AreaOf(buildingPosition, buildingType));

    static Vector2Short Preferred(Vector2Short builder, RectPoints area) =>
        RectPoints.Clamp(new(area.x - 1, area.y - 1, area.width + 2, area.height + 2), builder);

    public Vector2Short FindBorderPoint(Vector2Short builderPosition, GameEntity target) => target.isBuilding
        ? FindBorderPoint(builderPosition, target.mapPosition.Value, target.objectType.Value, 0)
        : Beside(builderPosition, target.mapPosition.Value);

    // The tile beside the target, on the builder's side: left or right of it, unless the builder is at least twice as far above or below it
    static Vector2Short Beside(Vector2Short builder, Vector2Short target)
    {
        int x = target.x - builder.x, y = target.y - builder.y;
        bool isUpright = x == 0 || y != 0 && Math.Abs(y / x) >= 2;
        return isUpright ? target - new Vector2Short(0, Math.Sign(y)) : target - new Vector2Short(Math.Sign(x), 0);
    }

    public bool TryFindBorderPoint(GameEntity builder, Vector2Short buildingPosition, EObjectType buildingType, int level,
        out Vector2Short result)
    {
        var area = AreaOf(buildingPosition, buildingType);
        result = Preferred(builder.mapPosition.Value, area);
        using var beside = ListPool<Vector2Short>.Instance.Obtain();
        area.AddBeside(beside.List);
        return TryChoose(builder, ref result, beside.List);
    }

    public bool TryFindBorderPoint(GameEntity builder, GameEntity target, out Vector2Short result) => target.isBuilding
        ? TryFindBorderPoint(builder, target.mapPosition.Value, target.objectType.Value, 0, out result)
        : TryFindBorderPointForSingleTileObject(builder, target.mapPosition.Value, out result);

    public bool TryFindBorderPointForSingleTileObject(GameEntity builder, Vector2Short targetPosition, out Vector2Short result)
    {
        result = Beside(builder.mapPosition.Value, targetPosition);
        using var beside = ListPool<Vector2Short>.Instance.Obtain();
        foreach (var offset in ConstantValues.DistributionDirections) beside.List.Add(targetPosition + offset);
        return TryChoose(builder, ref result, beside.List);
    }

    // If the builder can reach none of the candidates, one where he could stand is chosen, and he goes towards it as far as he can
    bool TryChoose(GameEntity builder, ref Vector2Short preferred, List<Vector2Short> candidates) =>
        TryChoose(builder, ref preferred, candidates, mustReach: true) || TryChoose(builder, ref preferred, candidates, mustReach: false);

    bool TryChoose(GameEntity builder, ref Vector2Short preferred, List<Vector2Short> candidates, bool mustReach)
    {
        bool suits(Vector2Short tile) => mustReach ? moving.CanReach(builder, tile) : allowed.CanMove(builder.objectType.Value, tile);
        if (suits(preferred)) return true;
        int open = 0;
        for (int i = 0; i < candidates.Count; i++)
            if (suits(candidates[i])) candidates[open++] = candidates[i];
        if (open == 0) return false;
        preferred = candidates[random.Range(open)];
        return true;
    }
}
