/*
 * Manages the ground of a settlement as a list of zones in its GridComponent, one for each
 * building or field added. A zone has two areas: SettlementArea decides what lies on the
 * settlement's ground, OccupiedArea what blocks new buildings. The service keeps no grid itself
 * and changes the one it is given. AddSettlementGridSystem supplies an empty grid when a
 * settlement gets a building.
 */
using Tilewake.Frame;

namespace Tilewake.Settlements;

public sealed class SettlementGridService(ISettlementGridSettingsDatabase settings, IBuildingParametersDatabase buildings,
    IRandomProvider random) : ISettlementGridService
{
    const int MAX_RANDOM_TRY_COUNT = 3;

    public BuildingZone AddBuildingToGrid(GridComponent grid, EObjectType type, Vector2Short position) =>
        AddBuildingToGrid(grid, settings.Get(type), position);

    /// <summary>
    /// The areas of the given zone are relative to the building and are moved to its position here.
    /// The position is stored too, since RemoveBuildingFromGrid finds the zone by it.
    /// </summary>
    public BuildingZone AddBuildingToGrid(GridComponent grid, BuildingZone zone, Vector2Short position)
    {
        var added = new BuildingZone(RectPoints.Moved(zone.OccupiedArea, position), RectPoints.Moved(zone.SettlementArea, position),
            position);
        grid.Value.Add(added);
        return added;
    }

    public void RemoveBuildingFromGrid(GridComponent grid, Vector2Short position) =>
        grid.Value.RemoveAll(zone => zone.Position == position);

    public bool IsInside(GridComponent grid, Vector2Short position)
    {
        foreach (var zone in grid.Value)
            if (zone.SettlementArea.Contains(position)) return true;
        return false;
    }

    /// <summary>
    /// Adds up the zones one by one, so ground that two of them share counts twice.
    /// </summary>
    public int GetArea(GridComponent grid)
    {
        int area = 0;
        foreach (var zone in grid.Value) area += zone.SettlementArea.Points;
        return area;
    }

    /// <summary>
    /// The distance is squared: a nearest point 3 tiles across and 4 up gives 25. Inside a zone it
    /// is 0, and an empty grid gives float.MaxValue.
    /// </summary>
    public float GetClosestSqrDistance(GridComponent grid, Vector2Short position)
    {
        float closest = float.MaxValue;
        foreach (var zone in grid.Value)
            closest = Math.Min(closest, Vector2.DistanceSquared(RectPoints.Clamp(zone.SettlementArea, position), position));
        return closest;
    }

    public bool TryGetRandomPointForBuilding(GridComponent grid, EObjectType type, out Vector2Short position) =>
        TryGetRandomPointForBuilding(grid, buildings.GetPlacementArea(type), out position);

    /// <summary>
    /// False means that a few random tries failed, not that there is no room. The position is then
    /// zero, which could also be a real tile, so callers must go by the result.
    /// </summary>
    public bool TryGetRandomPointForBuilding(GridComponent grid, RectPoints area, out Vector2Short position)
    {
        for (int i = 0; i < MAX_RANDOM_TRY_COUNT; i++)
        {
            if (GetRandomPoint(grid) is not { } point || !CanBuildInSettlement(grid, RectPoints.Moved(area, point))) continue;
            position = point;
            return true;
        }
        position = Vector2Short.zero;
        return false;
    }

    /// <summary>
    /// The zone is drawn first, each with the same chance whatever its size, so tiles of small
    /// zones come up more often. Null only for an empty grid.
    /// </summary>
    public Vector2Short? GetRandomPoint(GridComponent grid)
    {
        if (grid.Value.Count == 0) return null;
        var area = grid.Value[random.Range(grid.Value.Count)].SettlementArea;
        int x = random.Range(area.x, area.xMax + 1);
        return new(x, random.Range(area.y, area.yMax + 1));
    }

    // Piers and walls keep no area free and may stand close to houses
    public bool CanBuildInSettlement(GridComponent grid, EObjectType type, Vector2Short position) =>
        type.IsBuildingTile() || CanBuildInSettlement(grid, RectPoints.Moved(buildings.GetPlacementArea(type), position));

    public bool CanBuildInSettlement(GridComponent grid, RectPoints rect)
    {
        foreach (var zone in grid.Value)
        {
            var taken = zone.OccupiedArea;
            // The comparisons are strict, so areas may share an edge: if the taken one ends at
            // xMax 3 and the new one starts at x 3, 3 < 3 is false and they don't collide.
            if (taken.x < rect.xMax && rect.x < taken.xMax && taken.y < rect.yMax && rect.y < taken.yMax) return false;
        }
        return true;
    }
}

/// <summary>Creates the grid of a settlement with its first building.</summary>
public sealed class AddSettlementGridSystem(GameContext game, SettlementContext settlements)
    : ReactiveSystem<GameEntity>(game, GameMatcher.Building)
{
    protected override bool Filter(GameEntity entity) => entity is { isBuilding: true, hasSettlement: true, isDestroyed: false };

    protected override void Execute(GameEntity building)
    {
        if (settlements.GetEntityWithUid(building.settlement.Uid) is not { } settlement) return;
        // The first building sets the centre, and later ones leave it where it is.
        if (!settlement.hasCenterPosition) settlement.AddCenterPosition(building.position.Value.RoundVector2Short());
        // A village that has laid a field before its first building has a grid already
        if (!settlement.hasGrid) settlement.AddGrid([]);
    }
}
