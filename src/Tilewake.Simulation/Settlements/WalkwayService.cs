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
        var walkway = new Walkway(FindWay(settlement, SidesOf(building), SidesOf(mainHut)), building.uid.Value, mainHut.uid.Value);
        Configure(walkway);
        settlement.walkways.Value.Add(walkway);
    }

    // The tiles beside the building, first the one in the middle of its front
    List<Vector2Short> SidesOf(GameEntity building)
    {
        var area = RectPoints.Moved(buildings.GetPlacementArea(building.objectType.Value), building.mapPosition.Value);
        List<Vector2Short> sides = [new(area.x + area.width / 2, area.y - 1)];
        for (int x = area.x; x <= area.xMax; x++) sides.AddRange([new(x, area.y - 1), new(x, area.yMax + 1)]);
        for (int y = area.y; y <= area.yMax; y++) sides.AddRange([new(area.x - 1, y), new(area.xMax + 1, y)]);
        return sides;
    }

    bool IsFree(SettlementEntity settlement, Vector2Short position) =>
        tiles.GetEntityOrEmpty(position) is { IsEmpty: false } tile && layers.IsAllowForWalkway(tile.tileType)
        && !SettlementUtils.IsGardenBedArea(settlement.gardenBed, position)
        && !(tile.hasPlacedOnTile && game.GetEntityWithUid(tile.placedOnTile) is { isBuilding: true });

    Vector2Short[] FindWay(SettlementEntity settlement, List<Vector2Short> starts, List<Vector2Short> ends)
    {
        // Mines and quarries often stand in the middle of rock. This saves the search for them
        if (!starts.Exists(start => IsFree(settlement, start))) return [];
        var steps = CountSteps(settlement, starts, ends);
        var tile = starts[0];
        // If no way leads to the front of the building, the road goes to the side that is nearest to the end
        if (!steps.ContainsKey(tile)) tile = starts.MinBy(start => steps.GetValueOrDefault(start, int.MaxValue));
        if (!steps.TryGetValue(tile, out int left)) return [];
        var way = new Vector2Short[left + 1];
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
    /// Counts the steps to the first end or to the nearest road, tile by tile from there until the first start is reached (breadth first).
    /// The other ends count only if none of the starts is reached, for example since water shuts off the first end.
    /// </summary>
    Dictionary<Vector2Short, int> CountSteps(SettlementEntity settlement, List<Vector2Short> starts, List<Vector2Short> ends)
    {
        var steps = new Dictionary<Vector2Short, int>();
        var border = new Queue<Vector2Short>();
        var kept = corners.GetKeptTiles(settlement.uid.Value);
        foreach (var walkway in settlement.walkways.Value)
            foreach (var cell in walkway.PlannedWalkwayCells) add(cell, 0);
        reach(ends[0], 0);
        spread();
        if (starts.Exists(steps.ContainsKey)) return steps;
        foreach (var end in ends) reach(end, 0);
        spread();
        return steps;

        void add(Vector2Short tile, int count)
        {
            if (steps.TryAdd(tile, count)) border.Enqueue(tile);
        }

        void reach(Vector2Short tile, int count)
        {
            if (IsFree(settlement, tile) && !kept.Contains(tile)) add(tile, count);
        }

        void spread()
        {
            while (!steps.ContainsKey(starts[0]) && border.TryDequeue(out var tile))
                if (steps[tile] < Longest)
                    foreach (var direction in ConstantValues.DistributionDirections) reach(tile + direction, steps[tile] + 1);
        }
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
