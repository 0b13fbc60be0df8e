using Tilewake.World;

namespace Tilewake.Settlements;

/// <summary>Checks places for buildings and creates buildings there.</summary>
public interface IBuildingPlacementService
{
    /// <returns>Null when the ground is not suitable.</returns>
    GameEntity? TryCreateBuilding(EObjectType type, Vector2Short tilePosition, bool isCompleted, int level);

    Vector2Short GetRandomBuildingPosition(Vector2Short builderPosition);

    /// <param name="level">Changes nothing: a building has the same area at all levels.</param>
    RectPoints GetRect(Vector2Short tilePosition, EObjectType type, int level);

    bool CanPlaceDefault(EObjectType type, Vector2Short position);
    bool CanPlace(PlacementBuilder builder, EObjectType type, Vector2Short position);
}

/// <summary>The conditions for every tile under a new building, checked in the order in which they were added.</summary>
public sealed class PlacementBuilder(ITileLayersService layers, GameContext game)
{
    readonly List<Func<MapEntity, EObjectType, bool>> checks = [];
    readonly Dictionary<EObjectType, Func<MapEntity, bool>> filters = [];

    public PlacementBuilder IsSuitable() => And((tile, type) => layers.CanPlace(type, tile.tileType));
    public PlacementBuilder IsFree() => And((tile, _) => !tile.hasPlacedOnTile);

    /// <summary>Like IsFree, but plants don't count.</summary>
    public PlacementBuilder IsFreeWithPlantIgnore() =>
        And((tile, _) => !tile.hasPlacedOnTile || game.GetEntityWithUid(tile.placedOnTile) is null or { isPlant: true });

    PlacementBuilder And(Func<MapEntity, EObjectType, bool> check)
    {
        checks.Add(check);
        return this;
    }

    public Func<MapEntity, bool> GetFilter(EObjectType type)
    {
        if (!filters.TryGetValue(type, out var filter)) filters.Add(type, filter = tile => Accepts(tile, type));
        return filter;
    }

    bool Accepts(MapEntity tile, EObjectType type)
    {
        foreach (var check in checks)
            if (!check(tile, type)) return false;
        return true;
    }
}
