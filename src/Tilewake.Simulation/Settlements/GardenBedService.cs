using Serilog;
using Tilewake.Frame;
using Tilewake.Living;
using Tilewake.World;

namespace Tilewake.Settlements;

public interface IGardenBedSettingsProvider
{
    /// <summary>The area that a bed keeps free and the one that it adds to its settlement, counted from its corner.</summary>
    BuildingZone GardenBedSettlementZones { get; }
    RectPoints GardenBedSize { get; }
}

public sealed class GardenBedSettingsProvider : IGardenBedSettingsProvider
{
    public BuildingZone GardenBedSettlementZones { get; } = new(new(-1, -1, 5, 7), new(-3, -3, 9, 11));
    public RectPoints GardenBedSize { get; } = new(0, 0, 3, 5);
}

public sealed class GardenBedSettlementService(IMapEntityHolder tiles, ITileLayersService layers, ISettlementWalkwayService walkways,
    ISettlementGridService grids, IGardenBedSettingsProvider settings, GameContext game, FieldFinder fields, PalisadeCorners corners,
    ISettlementService service, ICooldownService cooldowns)
    : IGardenBedSettlementService
{
    const string NoBeds = "[GardenBedSettlementService] No GardenBedComponent on settlement";

    // In seconds after its founding. A village that has no house by then has found no wood
    const float WaitForHouse = 120;

    // In seconds, from a vain search for the first bed to the next one. Such a search takes long: it looks at all ground around the village
    const float Pause = 10;

    // One delegate for all calls, since each plan makes one call for each settler
    Func<MapEntity, bool>? isToDig;

    static bool IsBed(MapEntity tile) => tile.tileType == ETileType.GardenBed;
    bool IsToDig(MapEntity tile) => !IsBed(tile) && fields.IsSoil(tile);
    static bool IsToPlant(MapEntity tile) => IsBed(tile) && !tile.hasPlacedOnTile;

    // Tiles outside the map are skipped, since a saved bed may come from a larger map
    int Count(RectPoints zone, Func<MapEntity, bool> condition)
    {
        int count = 0;
        foreach (var position in zone)
            if (tiles.GetEntityOrEmpty(position) is { IsEmpty: false } tile && condition(tile)) count++;
        return count;
    }

    public void ClearSingleTile(SettlementEntity settlement, Vector2Short tile)
    {
        if (settlement.hasGardenBed && FindGardenBedByPoint(settlement, tile) is { } bed) bed.IsCompleted = false;
    }

    public bool IsValidTile(SettlementEntity settlement, Vector2Short tile) =>
        tiles.GetEntityOrEmpty(tile) is { IsEmpty: false, hasFire: false } found
        && fields.IsSoil(found) && !walkways.HasPlannedPosition(settlement, tile);

    public bool NeedGardenBed(SettlementEntity settlement) => GetCount(settlement) < settlement.population.Value;

    public bool TryGetPosition(SettlementEntity settlement, out Vector2Short position)
    {
        foreach (var bed in settlement.gardenBed.Value)
        {
            if (bed.IsCompleted) continue;
            // This tile is returned even if it has been dug since the last call. The next call then returns the next one
            position = bed.Zone[bed.CurrentIndex];
            bed.IsCompleted = Count(bed.Zone, isToDig ??= IsToDig) == 0;
            if (bed.IsCompleted || Advance(settlement, bed)) return true;
        }
        position = Vector2Short.zero;
        if (settlement.buildings.Value > 0 || HasWaitedForHouse(settlement)) LayNext(settlement);
        return false;
    }

    // A village without wood for a house may lay its first field after some time, and lives on it until trees have grown
    static bool HasWaitedForHouse(SettlementEntity settlement) =>
        settlement.age.Value.TotalDays * AddWorldAgeSystem.SecondsPerDay >= WaitForHouse;

    void LayNext(SettlementEntity settlement)
    {
        if (!settlement.hasGrid) settlement.AddGrid([]);
        bool isLaid = grids.TryGetRandomPointForBuilding(settlement.grid, settings.GardenBedSize, out var corner)
            && TryLay(settlement, corner);
        if (isLaid || settlement.gardenBed.Value.Count > 0 || cooldowns.HasCooldown(settlement.uid.Value, ECooldownType.Farming)) return;
        if (!TryLayFirst(settlement)) cooldowns.AddCooldown(settlement.uid.Value, ECooldownType.Farming, Pause);
    }

    /// <summary>
    /// There may be no room near the houses, for example on a beach: then the first bed may be farther away. On a small island it may lie
    /// on ground that a house keeps free, or the whole village would starve.
    /// </summary>
    bool TryLayFirst(SettlementEntity settlement)
    {
        bool suits(RectPoints zone) => IsForBed(settlement, zone);
        var starts = StartsOf(settlement);
        var found = fields.FindNearest(starts, zone => grids.CanBuildInSettlement(settlement.grid, zone) && suits(zone))
            ?? fields.FindNearest(starts, suits);
        if (found is { } zone) Lay(settlement, zone);
        return found is not null;
    }

    List<Vector2Short> StartsOf(SettlementEntity settlement)
    {
        if (settlement.grid.Value.Count > 0) return settlement.grid.Value.ConvertAll(zone => zone.Position);
        return [.. game.GetEntitiesWithSettlement(settlement.uid.Value).Where(member => member.hasMapPosition)
            .Select(member => member.mapPosition.Value)];
    }

    /// <returns>False when no worker can reach a tile that is still to be dug.</returns>
    bool Advance(SettlementEntity settlement, GardenBedArea bed)
    {
        int count = bed.Zone.Points;
        for (int i = 0; i < count; i++)
        {
            int index = (bed.CurrentIndex + i) % count;
            if (tiles.GetEntityOrEmpty(bed.Zone[index]) is not { IsEmpty: false } tile || !IsToDig(tile)
                || !service.CanReach(settlement.uid.Value, bed.Zone[index])) continue;
            bed.CurrentIndex = index;
            return true;
        }
        return false;
    }

    bool TryLay(SettlementEntity settlement, Vector2Short corner)
    {
        var zone = RectPoints.Moved(settings.GardenBedSize, corner);
        if (Count(zone, fields.IsSoil) < zone.Points || !IsForBed(settlement, zone)) return false;
        Lay(settlement, zone);
        return true;
    }

    bool IsForBed(SettlementEntity settlement, RectPoints zone) => service.CanReach(settlement.uid.Value, zone.min)
        && !walkways.HasPlannedPosition(settlement, zone) && !corners.GetKeptTiles(settlement.uid.Value).Exists(zone.Contains);

    void Lay(SettlementEntity settlement, RectPoints zone)
    {
        grids.AddBuildingToGrid(settlement.grid, settings.GardenBedSettlementZones, zone.min);
        settlement.ReplaceArea(grids.GetArea(settlement.grid));
        settlement.gardenBed.Value.Add(new() { Zone = zone });
    }

    public bool TryCreateGardenBed(SettlementEntity settlement, Vector2Short position) =>
        settlement is { hasGrid: true, hasGardenBed: true } && FindGardenBedByPoint(settlement, position) is null
            && TryLay(settlement, position);

    public GardenBedArea? FindGardenBedByPoint(SettlementEntity settlement, Vector2Short point) =>
        settlement.gardenBed.Value.Find(bed => bed.Zone.Contains(point));

    public bool RemoveArea(SettlementEntity settlement, GardenBedArea bed)
    {
        if (!settlement.gardenBed.Value.Remove(bed)) return false;
        if (!settlement.hasGrid) return true;
        grids.RemoveBuildingFromGrid(settlement.grid, bed.Zone.min);
        settlement.ReplaceArea(grids.GetArea(settlement.grid));
        return true;
    }

    public bool IsCorrupted(SettlementEntity settlement, GardenBedArea bed) =>
        Count(bed.Zone, tile => IsBed(tile) || layers.AllowForGardenBed(tile.tileType)) == 0;

    public int GetCount(SettlementEntity settlement)
    {
        if (!settlement.hasGardenBed) throw new InvalidOperationException(NoBeds);
        int count = 0;
        foreach (var bed in settlement.gardenBed.Value) count += Count(bed.Zone, IsBed);
        return count;
    }

    public void GetGardenBedsWith(SettlementEntity settlement, Func<MapEntity, bool> condition, List<MapEntity> found)
    {
        if (!settlement.hasGardenBed)
        {
            Log.Error(NoBeds);
            return;
        }
        foreach (var bed in settlement.gardenBed.Value) AddTiles(bed, condition, found);
    }

    void AddTiles(GardenBedArea bed, Func<MapEntity, bool> condition, List<MapEntity> found)
    {
        foreach (var position in bed.Zone)
            if (tiles.GetEntityOrEmpty(position) is { IsEmpty: false } tile && condition(tile)) found.Add(tile);
    }

    public void GetNotPlantedGardenBeds(SettlementEntity settlement, List<GardenBedArea> beds)
    {
        foreach (var bed in settlement.gardenBed.Value)
            if (GetMapEntitiesAvailableToPlantingCount(bed) > 0) beds.Add(bed);
    }

    public void GetMapEntitiesAvailableToPlanting(GardenBedArea bed, List<MapEntity> found) => AddTiles(bed, IsToPlant, found);
    public int GetMapEntitiesAvailableToPlantingCount(GardenBedArea bed) => Count(bed.Zone, IsToPlant);
}

/// <summary>Adds the beds of a loaded settlement to its grid again.</summary>
public sealed class ConfigureGardenBedAfterLoadSystem(SettlementContext settlements, ISettlementGridService grids,
    IGardenBedSettingsProvider settings) : ReactiveSystem<SettlementEntity>(settlements, SettlementMatcher.Grid)
{
    protected override bool Filter(SettlementEntity entity) =>
        entity is { isLoaded: true, hasGrid: true, hasGardenBed: true, isDestroyed: false };

    protected override void Execute(SettlementEntity settlement)
    {
        foreach (var bed in settlement.gardenBed.Value)
            grids.AddBuildingToGrid(settlement.grid, settings.GardenBedSettlementZones, bed.Zone.min);
    }
}

/// <summary>Removes beds that have no tile left that is dug or can be dug.</summary>
public sealed class GardenBedCorruptionSystem(SettlementContext settlements, IGardenBedSettlementService beds, ITimeProvider timeProvider)
    : IntervalExecuteSystem(timeProvider, 6.1f)
{
    readonly Group<SettlementEntity> all = settlements.GetGroup(SettlementMatcher
        .AllOf(SettlementMatcher.Uid, SettlementMatcher.GardenBed).NoneOf(SettlementMatcher.Destroyed));

    protected override void UpdateInterval()
    {
        foreach (var settlement in all)
            foreach (var bed in settlement.gardenBed.Value.ToArray())
                if (beds.IsCorrupted(settlement, bed)) beds.RemoveArea(settlement, bed);
    }
}

/// <summary>When a tile of a bed changes to other ground, the bed counts as incomplete again.</summary>
public sealed class UpdateGardenBedSystem(IMap map, SettlementContext settlements, IGardenBedSettlementService beds) : IExecuteSystem
{
    readonly Group<SettlementEntity> all =
        settlements.GetGroup(SettlementMatcher.AllOf(SettlementMatcher.Uid, SettlementMatcher.GardenBed));

    public void Execute()
    {
        if (all.count == 0) return;
        var changed = map.TileTypes.Replaced;
        foreach (var tile in changed.Keys)
            if (changed[tile].Last == ETileType.GardenBed)
                foreach (var settlement in all) beds.ClearSingleTile(settlement, tile);
    }
}
