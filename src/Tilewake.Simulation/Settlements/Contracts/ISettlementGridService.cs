namespace Tilewake.Settlements;

/// <summary>The ground of a settlement: the zones around its buildings and beds.</summary>
public interface ISettlementGridService
{
    BuildingZone AddBuildingToGrid(GridComponent grid, EObjectType type, Vector2Short position);

    /// <param name="zone">Its areas are counted from the position.</param>
    BuildingZone AddBuildingToGrid(GridComponent grid, BuildingZone zone, Vector2Short position);

    void RemoveBuildingFromGrid(GridComponent grid, Vector2Short position);
    bool IsInside(GridComponent grid, Vector2Short position);
    int GetArea(GridComponent grid);
    float GetClosestSqrDistance(GridComponent grid, Vector2Short position);
    bool TryGetRandomPointForBuilding(GridComponent grid, EObjectType type, out Vector2Short position);

    /// <param name="area">Counted from the position that is to be found.</param>
    bool TryGetRandomPointForBuilding(GridComponent grid, RectPoints area, out Vector2Short position);

    Vector2Short? GetRandomPoint(GridComponent grid);
    bool CanBuildInSettlement(GridComponent grid, EObjectType type, Vector2Short position);

    /// <summary>Whether an area is free of what buildings and beds keep for themselves; their outermost tiles may be shared.</summary>
    bool CanBuildInSettlement(GridComponent grid, RectPoints area);
}
