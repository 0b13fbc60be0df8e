namespace Tilewake.Settlements;

/// <summary>Plans the roads of settlements and keeps which of their tiles are paved.</summary>
public interface ISettlementWalkwayService
{
    void ReleaseWalkwayCell(SettlementEntity settlement, Vector2Short position);
    void CompleteWalkwayCell(SettlementEntity settlement, Vector2Short position);
    bool HasPlannedPosition(SettlementEntity settlement, Vector2Short position);
    bool HasPlannedPosition(SettlementEntity settlement, RectPoints area);

    /// <summary>Index of the first tile that is not paved and can be: no water, no rock. -1 when there is none.</summary>
    int GetNextCell(Walkway walkway);

    /// <summary>Updates which tiles count as paved from the ground as it is now.</summary>
    void ConfigureWalkwayComponent(WalkwaysComponent walkways);

    /// <summary>
    /// Plans a road from the front of a building to that of the main hut, or to the next road that leads there. If no way leads to one of
    /// these fronts, the road joins another side of that building. If there is no way at all, the road has no tiles.
    /// </summary>
    void PlanWalkway(SettlementEntity settlement, GameEntity building, GameEntity mainHut);

    /// <summary>
    /// Removes the roads that lead no longer to the main hut, for example since acid lies on one of their tiles, and those that never had a
    /// way. Then they can be planned again.
    /// </summary>
    void RemoveLostWalkways(SettlementEntity settlement, GameEntity mainHut);

    void RemoveWalkwaysByBuilding(SettlementEntity settlement, GameEntity building);
}
