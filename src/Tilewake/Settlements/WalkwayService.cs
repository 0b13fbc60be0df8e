/*
 * Keeps a mark on each planned walkway cell that tells whether it is paved.
 * ConfigureWalkwayComponent sets all marks of a component from the map, and other methods change
 * single cells or drop walkways. UpdateWalkwaySystem goes through the replaced tiles and releases
 * those whose Last type is a road and whose present type allows a walkway.
 */
using Serilog;

namespace Tilewake.Settlements;

public sealed class SettlementWalkwayService(IMapEntityHolder tiles) : ISettlementWalkwayService
{
    /// <summary>
    /// The index is also the number of the cell's completion mark; it is negative if the cell isn't
    /// planned here.
    /// </summary>
    static int CellOf(Walkway walkway, Vector2Short position) => Array.IndexOf(walkway.PlannedWalkwayCells, position);

    public void ReleaseWalkwayCell(SettlementEntity settlement, Vector2Short position)
    {
        foreach (var walkway in settlement.walkways.Value)
        {
            int cell = CellOf(walkway, position);
            if (cell < 0 || !walkway.IsCompleted(cell)) continue;
            walkway.SetCompleted(cell, false);
            return;
        }
    }

    public void CompleteWalkwayCell(SettlementEntity settlement, Vector2Short position)
    {
        foreach (var walkway in settlement.walkways.Value)
            if (CellOf(walkway, position) is >= 0 and var cell) walkway.SetCompleted(cell, true);
    }

    public bool HasPlannedPosition(SettlementEntity settlement, Vector2Short position)
    {
        foreach (var walkway in settlement.walkways.Value)
            if (CellOf(walkway, position) >= 0) return true;
        return false;
    }

    public void ConfigureWalkwayComponent(WalkwaysComponent walkways)
    {
        // Marks are overwritten both ways: a cell without an entity, or with another tile type
        // than road, becomes unpaved.
        foreach (var walkway in walkways.Value)
            for (int i = 0; i < walkway.PlannedWalkwayCells.Length; i++)
                walkway.SetCompleted(i,
                    tiles.GetEntityOrEmpty(walkway.PlannedWalkwayCells[i]) is { IsEmpty: false, tileType: ETileType.Road });
    }

    public void RemoveWalkwaysByBuilding(SettlementEntity settlement, GameEntity building)
    {
        // For anything but a building it only logs an error and removes nothing.
        if (!building.isBuilding) Log.Error("[{Service}] Entity {Uid} is not building", nameof(SettlementWalkwayService),
            building.uid.Value);
        else if (settlement.hasWalkways)
            settlement.walkways.Value.RemoveAll(w => w.StartPointUid == building.uid.Value || w.EndPointUid == building.uid.Value);
    }
}

/// <summary>A road that is torn up is to be paved again.</summary>
public sealed class UpdateWalkwaySystem(IMap map, ISettlementWalkwayService walkways, ITileLayersService layers,
    SettlementContext settlements) : IExecuteSystem
{
    /// <summary>
    /// The service reads the walkways of a settlement without checking that it has them, so only
    /// settlements from this group may be passed on.
    /// </summary>
    readonly Group<SettlementEntity> all = settlements.GetGroup(SettlementMatcher.Walkways);

    public void Execute()
    {
        if (all.count == 0) return;
        var changed = map.TileTypes.Replaced;
        foreach (var tile in changed.Keys)
        {
            if (changed[tile].Last != ETileType.Road || !layers.IsAllowForWalkway(map.TileTypes.Get(tile))) continue;
            foreach (var settlement in all) walkways.ReleaseWalkwayCell(settlement, tile);
        }
    }
}
