using Serilog;
using Tilewake.World;

namespace Tilewake.Settlements;

public sealed class SettlementWalkwayService(IMapEntityHolder tiles, ITileLayersService layers, IBuildingParametersDatabase buildings,
    GameContext game, PalisadeCorners corners) : ISettlementWalkwayService
{
    const int Longest = 40;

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
        {
            int cell = CellOf(walkway, position);
            if (cell >= 0) walkway.SetCompleted(cell, true);
        }
    }

    public bool HasPlannedPosition(SettlementEntity settlement, Vector2Short position)
    {
        foreach (var walkway in settlement.walkways.Value)
            if (CellOf(walkway, position) >= 0) return true;
        return false;
    }

    public bool HasPlannedPosition(SettlementEntity settlement, RectPoints area)
    {
        foreach (var walkway in settlement.walkways.Value)
            foreach (var cell in walkway.PlannedWalkwayCells)
                if (area.Contains(cell)) return true;
        return false;
    }

    public int GetNextCell(Walkway walkway)
    {
        for (int i = 0; i < walkway.PlannedWalkwayCells.Length; i++)
            if (!walkway.IsCompleted(i) && tiles.GetEntityOrEmpty(walkway.PlannedWalkwayCells[i]) is { IsEmpty: false } tile
                && layers.IsAllowForWalkway(tile.tileType)) return i;
        return -1;
    }

    public void ConfigureWalkwayComponent(WalkwaysComponent walkways)
    {
        foreach (var walkway in walkways.Value) Configure(walkway);
    }

    void Configure(Walkway walkway)
    {
        for (int i = 0; i < walkway.PlannedWalkwayCells.Length; i++)
            walkway.SetCompleted(i, tiles.GetEntityOrEmpty(walkway.PlannedWalkwayCells[i]) is { IsEmpty: false, tileType: ETileType.Road });
    }

    public void PlanWalkway(SettlementEntity settlement, GameEntity building, GameEntity mainHut)
    {
        var way = FindWay(settlement, DoorOf(settlement, building), DoorOf(settlement, mainHut));
        var walkway = new Walkway(way, building.uid.Value, mainHut.uid.Value);
        Configure(walkway);
        settlement.walkways.Value.Add(walkway);
    }

    // The tile in front of the building, or at another side when the front is blocked
    Vector2Short DoorOf(SettlementEntity settlement, GameEntity building)
    {
        var area = RectPoints.Moved(buildings.GetPlacementArea(building.objectType.Value), building.mapPosition.Value);
        var front = new Vector2Short(area.x + area.width / 2, area.y - 1);
        ReadOnlySpan<Vector2Short> sides = [front, new(area.x - 1, area.y), new(area.xMax + 1, area.y), new(front.x, area.yMax + 1)];
        foreach (var side in sides)
            if (IsFree(settlement, side)) return side;
        return front;
    }

    bool IsFree(SettlementEntity settlement, Vector2Short position) =>
        tiles.GetEntityOrEmpty(position) is { IsEmpty: false } tile && layers.IsAllowForWalkway(tile.tileType)
        && !SettlementUtils.IsGardenBedArea(settlement.gardenBed, position)
        && !(tile.hasPlacedOnTile && game.GetEntityWithUid(tile.placedOnTile) is { isBuilding: true });

    Vector2Short[] FindWay(SettlementEntity settlement, Vector2Short start, Vector2Short end)
    {
        var steps = CountSteps(settlement, start, end);
        if (!steps.TryGetValue(start, out int left)) return [];
        var way = new Vector2Short[left + 1];
        var tile = start;
        var direction = Vector2Short.down;
        for (int i = 0; i < left; i++)
        {
            way[i] = tile;
            int next = steps[tile] - 1;
            bool isNearer(Vector2Short direction) => steps.GetValueOrDefault(tile + direction, int.MaxValue) == next;
            // Go straight on if that also leads nearer
            if (!isNearer(direction)) direction = Array.Find(ConstantValues.DistributionDirections, isNearer);
            tile += direction;
        }
        way[left] = tile;
        return way;
    }

    /// <summary>
    /// Counts the steps to the end or to the nearest road, tile by tile from there until the start is reached (breadth first).
    /// </summary>
    Dictionary<Vector2Short, int> CountSteps(SettlementEntity settlement, Vector2Short start, Vector2Short end)
    {
        var steps = new Dictionary<Vector2Short, int> { [end] = 0 };
        var kept = corners.GetKeptTiles(settlement.uid.Value);
        foreach (var walkway in settlement.walkways.Value)
            foreach (var cell in walkway.PlannedWalkwayCells) steps[cell] = 0;
        var border = new Queue<Vector2Short>(steps.Keys);
        while (!steps.ContainsKey(start) && border.TryDequeue(out var tile))
            foreach (var direction in ConstantValues.DistributionDirections)
                if (steps[tile] < Longest && IsFree(settlement, tile + direction) && !kept.Contains(tile + direction)
                    && steps.TryAdd(tile + direction, steps[tile] + 1)) border.Enqueue(tile + direction);
        return steps;
    }

    public void RemoveWalkwaysByBuilding(SettlementEntity settlement, GameEntity building)
    {
        if (!building.isBuilding)
            Log.Error("[SettlementWalkwayService] Entity {Uid} is not building", building.uid.Value);
        else if (settlement.hasWalkways)
            settlement.walkways.Value.RemoveAll(w => w.StartPointUid == building.uid.Value || w.EndPointUid == building.uid.Value);
    }
}

/// <summary>A road that is torn up or flooded is to be paved again.</summary>
public sealed class UpdateWalkwaySystem(IMap map, ISettlementWalkwayService walkways, SettlementContext settlements) : IExecuteSystem
{
    readonly Group<SettlementEntity> all = settlements.GetGroup(SettlementMatcher.Walkways);

    public void Execute()
    {
        if (all.count == 0) return;
        var changed = map.TileTypes.Replaced;
        foreach (var tile in changed.Keys)
        {
            if (changed[tile].Last != ETileType.Road || map.TileTypes.Get(tile) == ETileType.Road) continue;
            foreach (var settlement in all) walkways.ReleaseWalkwayCell(settlement, tile);
        }
    }
}
