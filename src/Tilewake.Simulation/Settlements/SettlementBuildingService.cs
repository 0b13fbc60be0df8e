/*
 * Decides whether and where a settlement may build, tells which sites still need work, and keeps
 * grid, area and roads in step as buildings come and go. Buildings are looked up anew in the game
 * context on each call, so the answers follow the current state. Abandoned sites count neither as
 * work nor against the limit of unique types. AddBuilding leaves the building count alone, since
 * AddBuildingCounterSystem raises it, but RemoveBuilding lowers it itself.
 */
namespace Tilewake.Settlements;

public sealed class SettlementBuildingService(IBuildingService buildings, ISettlementService service, ISettlementGridService grids,
    ISettlementWalkwayService walkways, GameContext game, SettlementContext settlements, DefaultBuildingFindPlaceStrategy defaultPlace,
    EmptySettlementBuildingFindPlaceStrategy firstPlace, IEnumerable<IBuildingFindPlaceStrategy> specialPlaces) : ISettlementBuildingService
{
    readonly IBuildingFindPlaceStrategy[] specialPlaces = [.. specialPlaces];

    IEnumerable<GameEntity> BuildingsOf(Uid settlement) => game.GetEntitiesWithSettlement(settlement).Where(entity => entity.isBuilding);
    /// <summary>
    /// Progress is what remains: at 0, or without the component, a building is finished.
    /// </summary>
    static bool IsUnfinished(GameEntity building) => building is { hasProgress: true, progress.Value: > 0 };
    bool IsForConstruction(GameEntity building) => IsUnfinished(building) && !IsAbandoned(building);

    public bool IsAbandoned(GameEntity building)
    {
        // A finished building is never abandoned, even if nobody can reach it.
        if (!IsUnfinished(building)) return false;
        // No unit can stand on a wall, so the tiles around the building count
        foreach (var side in ConstantValues.DistributionDirections)
            if (service.CanReach(building.settlement.Uid, building.mapPosition.Value + side)) return false;
        return true;
    }

    // An unfinished building that no worker can reach any more does not count, or a village could never have another main hut
    public bool CanBuild(Uid settlement, EObjectType type) => !buildings.IsUnique(type) || !service.HasObjectByType(settlement, type)
        || BuildingsOf(settlement).Where(b => b.objectType.Value == type).All(IsAbandoned);

    /// <summary>
    /// Appends without clearing the list, and includes unfinished and abandoned buildings.
    /// </summary>
    public void GetBuildings(Uid settlement, EObjectType type, List<GameEntity> found) =>
        found.AddRange(BuildingsOf(settlement).Where(b => b.objectType.Value == type));
    public List<GameEntity> GetBuildingsForConstruction(Uid settlement) => [.. BuildingsOf(settlement).Where(IsForConstruction)];

    /// <summary>
    /// Counts by the same test as GetBuildingsForConstruction, but without making a list.
    /// </summary>
    public int GetNotCompletedBuildingCount(Uid settlement)
    {
        int count = 0;
        foreach (var member in game.GetEntitiesWithSettlement(settlement))
            if (member.isBuilding && IsForConstruction(member)) count++;
        return count;
    }

    public Vector2Short? GetPositionForBuilding(Uid settlement, EObjectType type, Vector2Short builderPosition)
    {
        // A settlement that has lost all buildings begins anew near the builder, even if garden beds are left of it
        var home = settlements.GetEntityWithUid(settlement);
        // With 0 buildings and two beds the grid still has zones, yet the first strategy is used.
        // It also gets a null home if the settlement doesn't exist.
        if (home is not { hasGrid: true, buildings.Value: > 0, grid.Value.Count: > 0 })
            return firstPlace.TryFind(home, type, builderPosition);
        foreach (var place in specialPlaces)
            if (place.Type == type) return place.TryFind(home);
        return defaultPlace.TryFind(home, type);
    }

    public void AddBuilding(SettlementEntity settlement, GameEntity building)
    {
        grids.AddBuildingToGrid(settlement.grid, building.objectType.Value, building.mapPosition.Value);
        // The area is computed from the grid, so it must follow the change above.
        settlement.ReplaceArea(grids.GetArea(settlement.grid));
    }

    public void RemoveBuilding(SettlementEntity settlement, GameEntity building)
    {
        if (settlement.hasGrid)
        {
            // The position is floored to a tile, which has to be the one under which AddBuilding
            // entered the zone.
            grids.RemoveBuildingFromGrid(settlement.grid, building.position.Value.FloorToVector2Short());
            settlement.ReplaceArea(grids.GetArea(settlement.grid));
        }
        // Lowered even without a grid, since the counter was raised without asking for one.
        settlement.ReplaceBuildings(settlement.buildings.Value - 1);
        walkways.RemoveWalkwaysByBuilding(settlement, building);
    }
}
