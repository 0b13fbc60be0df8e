using Tilewake.World;

namespace Tilewake.Settlements;

/// <summary>The one way in which buildings come into the world.</summary>
public interface IBuildingPlacementService
{
    /// <returns>Nothing when the ground does not suit.</returns>
    GameEntity? TryCreateBuilding(EObjectType type, Vector2Short tilePosition, bool isCompleted, int level);

    Vector2Short GetRandomBuildingPosition(Vector2Short builderPosition);
    RectPoints GetRect(Vector2Short tilePosition, EObjectType type, int level);
    bool CanPlaceDefault(EObjectType type, Vector2Short position);
    bool CanPlace(PlacementBuilder builder, EObjectType type, Vector2Short position);
}

/// <summary>What must be true of every tile under a new building; asked in the order in which it was said.</summary>
public sealed class PlacementBuilder(ITileLayersService layers, GameContext game)
{
    readonly List<Func<MapEntity, EObjectType, bool>> checks = [];
    readonly Dictionary<EObjectType, Func<MapEntity, bool>> filters = [];

    public PlacementBuilder IsSuitable() => And((tile, type) => layers.CanPlace(type, tile.tileType));
    public PlacementBuilder IsFree() => And((tile, _) => !tile.hasPlacedOnTile);

    /// <summary>Plants give way.</summary>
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
