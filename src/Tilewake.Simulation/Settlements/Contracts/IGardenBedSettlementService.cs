using Tilewake.World;

namespace Tilewake.Settlements;

/// <summary>Where a settlement digs, plants and reaps.</summary>
public interface IGardenBedSettlementService
{
    void ClearSingleTile(SettlementEntity settlement, Vector2Short tile);
    bool IsValidTile(SettlementEntity settlement, Vector2Short tile);
    bool NeedGardenBed(SettlementEntity settlement);

    /// <summary>
    /// Goes on to the next tile to dig. When there is none, it marks out one more bed if it can, and still answers false: the tiles of that
    /// bed come from the next call on.
    /// </summary>
    bool TryGetPosition(SettlementEntity settlement, out Vector2Short position);

    void GetGardenBedsWith(SettlementEntity settlement, Func<MapEntity, bool> condition, List<MapEntity> tiles);
    void GetNotPlantedGardenBeds(SettlementEntity settlement, List<GardenBedArea> beds);
    void GetMapEntitiesAvailableToPlanting(GardenBedArea bed, List<MapEntity> tiles);
    int GetMapEntitiesAvailableToPlantingCount(GardenBedArea bed);

    /// <param name="settlement">Changes nothing: only the tiles of the bed are looked at.</param>
    bool IsCorrupted(SettlementEntity settlement, GardenBedArea bed);

    GardenBedArea? FindGardenBedByPoint(SettlementEntity settlement, Vector2Short point);
    bool RemoveArea(SettlementEntity settlement, GardenBedArea bed);
    int GetCount(SettlementEntity settlement);
    bool TryCreateGardenBed(SettlementEntity settlement, Vector2Short position);
}
