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
            walkway.SetCompleted(i, IsRoad(walkway.PlannedWalkwayCells[i]));
    }

    bool IsRoad(Vector2Short position) => tiles.GetEntityOrEmpty(position) is { IsEmpty: false, tileType: ETileType.Road };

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
        area.AddBeside(sides);
        return sides;
    }

    bool IsFree(SettlementEntity settlement, Vector2Short position) =>
        tiles.GetEntityOrEmpty(position) is { IsEmpty: false } tile && layers.IsAllowForWalkway(tile.tileType)
        && !SettlementUtils.IsGardenBedArea(settlement.gardenBed, position)
        && !(tile.hasPlacedOnTile && game.GetEntityWithUid(tile.placedOnTile) is { isBuilding: true });

    Vector2Short[] FindWay(SettlementEntity settlement, List<Vector2Short> starts, List<Vector2Short> ends)
    {
        starts.RemoveAll(start => !IsFree(settlement, start));
        // Mines and quarries often stand in the middle of rock
        if (starts.Count == 0) return [];
        var steps = CountSteps(settlement, starts, ends);
        var tile = starts[0];
        // If no way leads to the front of the building, the road goes to the nearest side
        if (!steps.ContainsKey(tile)) tile = starts.MinBy(start => steps.GetValueOrDefault(start, int.MaxValue));
        if (!steps.TryGetValue(tile, out int left)) return [];
        var road = new Vector2Short[left + 1];
        var direction = Vector2Short.down;
        for (int i = 0; i < left; i++)
        {
            road[i] = tile;
            int next = steps[tile] - 1;
            var nearer = ConstantValues.DistributionDirections.Where(way => steps.GetValueOrDefault(tile + way, int.MaxValue) == next);
            // What is paved already comes first, so that a road which was cut stays the same up to that place. Then comes straight on
            direction = nearer.MaxBy(way => (IsRoad(tile + way) ? 2 : 0) + (way == direction ? 1 : 0));
            tile += direction;
        }
        road[left] = tile;
        return road;
    }

    /// <summary>
    /// Counts the steps to the first end or to the nearest road that leads to one of the ends, tile by tile from there (breadth first).
    /// This stops when the first tile in the list of starts is reached. If none of them is reached, for example since water shuts off the
    /// first end, the search goes on from the other ends.
    /// </summary>
    Dictionary<Vector2Short, int> CountSteps(SettlementEntity settlement, List<Vector2Short> starts, List<Vector2Short> ends)
    {
        var steps = new Dictionary<Vector2Short, int>();
        var border = new Queue<Vector2Short>();
        var kept = corners.GetKeptTiles(settlement.uid.Value);
        foreach (var cell in FindJoinedRoads(settlement, ends)) add(cell, 0);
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
            if (!steps.ContainsKey(tile) && IsFree(settlement, tile) && !kept.Contains(tile)) add(tile, count);
        }

        void spread()
        {
            while (!steps.ContainsKey(starts[0]) && border.TryDequeue(out var tile))
                if (steps[tile] < Longest)
                    foreach (var direction in ConstantValues.DistributionDirections) reach(tile + direction, steps[tile] + 1);
        }
    }

    /// <summary>Finds all tiles of roads that lead to one of the ends, also where they are planned but not paved yet (flood fill).</summary>
    HashSet<Vector2Short> FindJoinedRoads(SettlementEntity settlement, List<Vector2Short> ends)
    {
        var planned = new HashSet<Vector2Short>();
        foreach (var walkway in settlement.walkways.Value) planned.UnionWith(walkway.PlannedWalkwayCells);
        var joined = new HashSet<Vector2Short>();
        var border = new Queue<Vector2Short>();
        foreach (var end in ends) visit(end);
        while (border.TryDequeue(out var tile))
            foreach (var direction in ConstantValues.DistributionDirections) visit(tile + direction);
        return joined;

        void visit(Vector2Short tile)
        {
            bool isOpen = IsRoad(tile) || planned.Contains(tile) && layers.IsAllowForWalkway(tiles.GetEntity(tile).tileType);
            if (isOpen && joined.Add(tile)) border.Enqueue(tile);
        }
    }

    public void RemoveLostWalkways(SettlementEntity settlement, GameEntity mainHut)
    {
        var joined = FindJoinedRoads(settlement, SidesOf(mainHut));
        settlement.walkways.Value.RemoveAll(walkway => walkway.PlannedWalkwayCells is not [var first, ..] || !joined.Contains(first));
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
