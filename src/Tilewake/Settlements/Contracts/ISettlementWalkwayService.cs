namespace Tilewake.Settlements;

/// <summary>Keeps in mind which tiles of the planned roads are paved.</summary>
public interface ISettlementWalkwayService
{
    void ReleaseWalkwayCell(SettlementEntity settlement, Vector2Short position);
    void CompleteWalkwayCell(SettlementEntity settlement, Vector2Short position);
    bool HasPlannedPosition(SettlementEntity settlement, Vector2Short position);
    void ConfigureWalkwayComponent(WalkwaysComponent walkways);
    void RemoveWalkwaysByBuilding(SettlementEntity settlement, GameEntity building);
}
