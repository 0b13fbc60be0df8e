/*
 * Works out which tiles a building covers, tests whether it may stand there, and puts it on the
 * map. Testing and creating are separate: CanPlace looks at the tiles through a filter, while
 * TryCreateBuilding clears away what it finds on them.
 */
using Tilewake.Frame;
using Tilewake.World;

namespace Tilewake.Settlements;

public sealed class BuildingPlacementService(GameContext game, IPlacedOnTileService placed, IPlacementService placement,
    IDestroyingVisualizeService destroying, IRandomProvider random, IMapMath math, IBuildingParametersDatabase parameters,
    IBuildingService buildings, PlacementBuilder builder) : IBuildingPlacementService
{
    static readonly Brush BuildingBrush = new(7, 7, true);

    readonly PlacementBuilder byDefault = builder.IsSuitable().IsFreeWithPlantIgnore();

    /// <summary>
    /// The area is counted from the building's tile: one that begins at (-1, 0), placed on (10, 5),
    /// begins at (9, 5).
    /// </summary>
    public RectPoints GetRect(Vector2Short tilePosition, EObjectType type, int level) =>
        RectPoints.Moved(parameters.GetPlacementArea(type), tilePosition);

    public GameEntity? TryCreateBuilding(EObjectType type, Vector2Short tilePosition, bool isCompleted, int level)
    {
        var rect = GetRect(tilePosition, type, level);
        if (!math.InsideMapRect(rect) || !placement.IsSuitableArea(type, rect)) return null;
        var building = game.CreateBuilding(type, tilePosition);
        buildings.InitializeBuilding(building, level, isCompleted);
        // The objects are gathered into a pooled list first, so destroying them can't disturb the
        // search.
        using var inTheWay = ListPool<Uid>.Instance.Obtain();
        placed.GetPlacedObjects(rect, inTheWay.List);
        foreach (var uid in inTheWay.List)
            if (game.GetEntityWithUid(uid) is { } other) destroying.Destroy(other);
        // Earlier holders must let go of the tiles before the new building can take them.
        placed.ReleaseTilesSafe(rect);
        placed.TryRetainTiles(rect, building.uid.Value);
        return building;
    }

    public Vector2Short GetRandomBuildingPosition(Vector2Short builderPosition)
    {
        using var around = ListPool<Vector2Short>.Instance.Obtain();
        math.GetTilePositions(builderPosition, BuildingBrush, around.List);
        // Without any tile around, the builder's own position is the answer, so callers must still
        // test the place.
        return around.List.Count > 0 ? around.List[random.Range(around.List.Count)] : builderPosition;
    }

    public bool CanPlaceDefault(EObjectType type, Vector2Short position) => CanPlace(byDefault, type, position);
    public bool CanPlace(PlacementBuilder builder, EObjectType type, Vector2Short position) =>
        placed.IsCorrectPlace(GetRect(position, type, 0), builder.GetFilter(type));
}
