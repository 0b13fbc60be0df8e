using Tilewake.Frame;
using Tilewake.World;

namespace Tilewake.Settlements;

/// <summary>Keeps a mask for each tile that tells whether a bridge or a wall stands there, while buildings come and go.</summary>
public sealed class BuildingTileService : IBuildingTileService, IResetable, IDisposable
{
    readonly IBuildingParametersDatabase parameters;
    readonly Group<GameEntity> buildings;
    int width;

    public BuildingTileService(GameContext game, IBuildingParametersDatabase parameters)
    {
        this.parameters = parameters;
        buildings = game.GetGroup(GameMatcher.AllOf(GameMatcher.Building, GameMatcher.ObjectType, GameMatcher.MapPosition));
        buildings.OnEntityAdded += OnAdded;
        buildings.OnEntityRemoved += OnRemoved;
    }

    public long[] BuildingLayerMasks { get; private set; } = [];
    public List<Vector2Short> Changed { get; } = [];

    public void Initialize(int width, int height)
    {
        this.width = width;
        BuildingLayerMasks = new long[width * height];
        foreach (var building in buildings) Add(building);
    }

    public long GetBuildingLayerMask(Vector2Short position) => BuildingLayerMasks[position.x + position.y * width];

    void OnAdded(Group<GameEntity> group, GameEntity building, int index, IComponent component) => Add(building);

    void Add(GameEntity building) => Set(building.objectType.Value, building.mapPosition.Value,
        parameters.GetBuildingLayerMask(building.objectType.Value));

    void OnRemoved(Group<GameEntity> group, GameEntity building, int index, IComponent component)
    {
        var type = component is ObjectTypeComponent gone ? gone.Value : building.objectType.Value;
        Set(type, component is MapPositionComponent place ? place.Value : building.mapPosition.Value, 0);
    }

    void Set(EObjectType type, Vector2Short tile, long mask)
    {
        // While no world is loaded there is no map
        if (BuildingLayerMasks.Length == 0 || !type.IsBuildingTile()) return;
        BuildingLayerMasks[tile.x + tile.y * width] = mask;
        Changed.Add(tile);
    }

    public void Reset()
    {
        BuildingLayerMasks = [];
        Changed.Clear();
    }

    // The context of the group lives longer than this service, and would go on calling it
    public void Dispose()
    {
        buildings.OnEntityAdded -= OnAdded;
        buildings.OnEntityRemoved -= OnRemoved;
    }
}
