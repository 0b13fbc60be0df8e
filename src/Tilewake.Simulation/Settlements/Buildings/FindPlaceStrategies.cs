using Tilewake.World;

namespace Tilewake.Settlements;

/// <summary>Finds the place for one special type of building.</summary>
public interface IBuildingFindPlaceStrategy
{
    EObjectType Type { get; }
    Vector2Short? TryFind(SettlementEntity settlement);
}

/// <summary>Anywhere on the ground of the settlement, but not on its roads.</summary>
public sealed class DefaultBuildingFindPlaceStrategy(ISettlementGridService grids, IBuildingPlacementService placement,
    ISettlementWalkwayService roads, PalisadeCorners corners)
{
    const int Tries = 5;

    public Vector2Short? TryFind(SettlementEntity settlement, EObjectType type)
    {
        var kept = corners.GetKeptTiles(settlement.uid.Value);
        for (int i = 0; i < Tries; i++)
        {
            if (!grids.TryGetRandomPointForBuilding(settlement.grid, type, out var point)) continue;
            if (!placement.CanPlaceDefault(type, point)) continue;
            var area = placement.GetRect(point, type, 0);
            if (!roads.HasPlannedPosition(settlement, area) && !kept.Exists(area.Contains)) return point;
        }
        return null;
    }
}

/// <summary>
/// The first building stands near its builder. On a small island it leaves room for a field, from which the village will live.
/// </summary>
public sealed class EmptySettlementBuildingFindPlaceStrategy(IBuildingPlacementService placement, FieldFinder fields)
{
    const int Tries = 5;

    public Vector2Short? TryFind(SettlementEntity? settlement, EObjectType type, Vector2Short builderPosition)
    {
        var beds = settlement is { hasGardenBed: true } ? settlement.gardenBed.Value : [];
        for (int i = 0; i < Tries; i++)
        {
            var place = placement.GetRandomBuildingPosition(builderPosition);
            if (!placement.CanPlaceDefault(type, place)) continue;
            var area = placement.GetRect(place, type, 0);
            if (beds.Count > 0 ? !beds.Exists(bed => bed.Zone.Overlaps(area)) : LeavesRoomForField(area, builderPosition)) return place;
        }
        return null;
    }

    // Where there is no room for a field anyway, such as on a beach, the building may stand anywhere
    bool LeavesRoomForField(RectPoints area, Vector2Short from) => fields.FindNearest([from], field => !field.Overlaps(area)) is not null
        || fields.FindNearest([from], static _ => true) is null;
}

/// <summary>A pier grows from its shipyard into the water. Tiles that are missing before its end come first.</summary>
public sealed class PierFindPlaceStrategy(IShipyardService shipyards, GameContext game, IBuildingPlacementService placement)
    : IBuildingFindPlaceStrategy
{
    public EObjectType Type => EObjectType.WoodenPier;

    public Vector2Short? TryFind(SettlementEntity settlement)
    {
        foreach (var shipyard in game.GetEntitiesWithSettlement(settlement.uid.Value))
            if (shipyards.GetNextPier(shipyard.uid.Value) is { } next && placement.CanPlaceDefault(Type, next)) return next;
        return null;
    }
}

/// <summary>Towers keep away from the main hut and from each other, to watch on all sides.</summary>
public sealed class TowerFindPlaceStrategy(DefaultBuildingFindPlaceStrategy anywhere, ISettlementBuildingGroupCache buildings)
    : IBuildingFindPlaceStrategy
{
    const int Choices = 6;

    public EObjectType Type => EObjectType.HumanArcherTower;

    public Vector2Short? TryFind(SettlementEntity settlement)
    {
        Vector2Short? best = null;
        int farthest = -1;
        for (int i = 0; i < Choices; i++)
        {
            if (anywhere.TryFind(settlement, Type) is not { } place) continue;
            int distance = int.MaxValue;
            foreach (var building in buildings.GetBuildings(settlement.uid.Value))
                if (building.objectType.Value is EObjectType.HumanArcherTower or EObjectType.HumanMainHut)
                    distance = Math.Min(distance, (building.mapPosition.Value - place).sqrMagnitude);
            if (distance <= farthest) continue;
            best = place;
            farthest = distance;
        }
        return best;
    }
}

/// <summary>
/// Palisades stand at the corners of the main hut, then on both sides of watch towers, but never on planned roads or beds.
/// </summary>
public sealed class WallFindPlaceStrategy(GameContext game, IBuildingPlacementService placement, ISettlementWalkwayService roads,
    PalisadeCorners corners) : IBuildingFindPlaceStrategy
{
    static readonly Vector2Short[] besideTower = [new(1, 0), new(-1, 0), new(2, 0), new(-2, 0)];

    public EObjectType Type => EObjectType.WoodenWall;

    public Vector2Short? TryFind(SettlementEntity settlement)
    {
        Vector2Short? second = null;
        foreach (var building in game.GetEntitiesWithSettlement(settlement.uid.Value))
        {
            if (building is not { isBuilding: true, hasMapPosition: true }) continue;
            if (building.objectType.Value == EObjectType.HumanMainHut && corners.FindNext(building, isFree) is { } next) return next;
            if (second is not null || building.objectType.Value != EObjectType.HumanArcherTower) continue;
            foreach (var place in besideTower)
                if (isFree(building.mapPosition.Value + place)) second ??= building.mapPosition.Value + place;
        }
        return second;

        bool isFree(Vector2Short tile) => placement.CanPlaceDefault(Type, tile) && !roads.HasPlannedPosition(settlement, tile)
            && !(settlement.hasGardenBed && SettlementUtils.IsGardenBedArea(settlement.gardenBed, tile));
    }
}

/// <summary>
/// A shipyard stands on land, beside a straight piece of shore, or where the pier of an earlier one still lies, and only at water on which
/// boats can sail. The ground of a settlement may reach over narrow water, so the workers must also have a way to the place.
/// </summary>
public sealed class ShipyardFindPlaceStrategy(ISettlementGridService grids, IMapEntityHolder tiles, ITileLayersService layers,
    IBuildingPlacementService placement, IBuildingParametersDatabase parameters, IShipyardService shipyards, ISettlementService service)
    : IBuildingFindPlaceStrategy
{
    const int WATER_SEARCHING_SIZE = 12, Shore = 3;

    // For each land tile the number of its sides that are water; -1 for all other tiles
    readonly int[] _waterNeighboursArray = new int[WATER_SEARCHING_SIZE * WATER_SEARCHING_SIZE];

    public EObjectType Type => EObjectType.Shipyard;

    public Vector2Short? TryFind(SettlementEntity settlement)
    {
        foreach (var place in shipyards.GetPlacesAtPier(settlement.uid.Value))
            if (CanBuild(settlement, place)) return place;
        if (grids.GetRandomPoint(settlement.grid) is not { } center) return null;
        var square = new RectPoints(center - new Vector2Short(6, 6), WATER_SEARCHING_SIZE, WATER_SEARCHING_SIZE);
        if (!square.IsInside(tiles.MapRect) || !Survey(square)) return null;
        // The shifts lead from the last tile of a straight piece of shore to the position of a shipyard whose edge lies on this shore
        var area = parameters.GetPlacementArea(Type);
        int first = 1 - Shore - area.y;
        return FindShore(settlement, square, isRow: true, [new(-area.xMax, -area.yMax), new(-area.xMax, -area.y)])
            ?? FindShore(settlement, square, isRow: false, [new(-area.xMax, first), new(-area.x, first)]);
    }

    bool CanBuild(SettlementEntity settlement, Vector2Short position) =>
        placement.CanPlaceDefault(Type, position) && grids.CanBuildInSettlement(settlement.grid, Type, position)
        && service.CanReach(settlement.uid.Value, position) && shipyards.HasHarbour(settlement.uid.Value, position);

    bool Survey(RectPoints square)
    {
        bool isWater(Vector2Short tile) => square.Contains(tile) && layers.IsWaterLayer(tiles.GetEntity(tile).tileType);
        bool hasWater = false;
        for (int i = 0; i < square.Points; i++)
        {
            var tile = square[i];
            hasWater |= isWater(tile);
            bool isLand = !isWater(tile) && layers.IsLandLayer(tiles.GetEntity(tile).tileType);
            _waterNeighboursArray[i] = isLand ? 0 : -1;
            foreach (var direction in ConstantValues.DistributionDirections)
                if (isLand && isWater(tile + direction)) _waterNeighboursArray[i]++;
        }
        return hasWater;
    }

    Vector2Short? FindShore(SettlementEntity settlement, RectPoints square, bool isRow, Vector2Short[] shifts)
    {
        for (int line = 1; line < WATER_SEARCHING_SIZE - 2; line++)
        {
            int run = 0;
            for (int along = 1; along < WATER_SEARCHING_SIZE - 2; along++)
            {
                int column = isRow ? along : line, row = isRow ? line : along;
                run = _waterNeighboursArray[column + row * WATER_SEARCHING_SIZE] == 1 ? run + 1 : 0;
                if (run < Shore) continue;
                foreach (var shift in shifts)
                {
                    var position = square.min + new Vector2Short(column, row) + shift;
                    if (CanBuild(settlement, position)) return position;
                }
            }
        }
        return null;
    }
}
