using Tilewake.Frame;

namespace Tilewake.Settlements;

/// <summary>Where walls close a way and piers open one.</summary>
public interface IBuildingTileService
{
    /// <summary>A mask of building layers for each tile of the map.</summary>
    long[] BuildingLayerMasks { get; }

    void Initialize(int width, int height);
    long GetBuildingLayerMask(Vector2Short position);
}

/// <summary>Follows the buildings that cover a single tile, from the moment in which they stand on the map.</summary>
public sealed class BuildingTileService : IBuildingTileService, IResetable
{
    readonly IBuildingParametersDatabase parameters;
    readonly Group<GameEntity> buildings;
    int width;

    public BuildingTileService(GameContext game, IBuildingParametersDatabase parameters)
    {
        this.parameters = parameters;
        buildings = game.GetGroup(GameMatcher.AllOf(GameMatcher.Building, GameMatcher.ObjectType, GameMatcher.MapPosition));
        buildings.OnEntityAdded += (_, building, _, _) => Set(building, building.mapPosition.Value, GetMask(building));
        buildings.OnEntityRemoved += (_, building, _, component) =>
            Set(building, component is MapPositionComponent { Value: var tile } ? tile : building.mapPosition.Value, 0);
    }

    public long[] BuildingLayerMasks { get; private set; } = [];

    public void Initialize(int width, int height)
    {
        this.width = width;
        BuildingLayerMasks = new long[width * height];
        foreach (var building in buildings) Set(building, building.mapPosition.Value, GetMask(building));
    }

    public long GetBuildingLayerMask(Vector2Short position) => BuildingLayerMasks[position.x + position.y * width];

    long GetMask(GameEntity building) => parameters.GetBuildingLayerMask(building.objectType.Value);

    void Set(GameEntity building, Vector2Short tile, long mask)
    {
        // Between two worlds there is no map
        if (BuildingLayerMasks.Length > 0 && building.objectType.Value.IsBuildingTile()) BuildingLayerMasks[tile.x + tile.y * width] = mask;
    }

    public void Reset() => BuildingLayerMasks = [];
}
