/*
 * Puts plants on tiles and limits how densely they spread. TrySpreadPlant checks the tile, asks
 * PlantGroupsService about crowding and then goes through PlacePlant, which creates the entity and
 * notes its uid on the tile. PlantGroupsService is not told by PlantService: it listens to the
 * entity group of plants and keeps their positions per spread group and map cell.
 * TryExecuteStrategy only vets the tile and leaves the choice of plant to the strategy.
 */
namespace Tilewake.Living;

public interface IPlantService
{
    /// <summary>Plants where the group is not too crowded.</summary>
    bool TrySpreadPlant(EObjectType plantType, Vector2Short position, [NotNullWhen(true)] out GameEntity? plant);

    /// <summary>Plants on any free tile that suits, however crowded.</summary>
    bool PlacePlant(EObjectType plantType, Vector2Short position, [NotNullWhen(true)] out GameEntity? plant);

    bool IsMature(GameEntity entity);

    /// <summary>Lets a group choose a plant for a tile that lies on the map and neither burns nor is burnt.</summary>
    bool TryExecuteStrategy(ISpreadStrategy strategy, Vector2Short position, [NotNullWhen(true)] out GameEntity? plant);
}

public sealed class PlantService(GameContext game, IPlacementService placement, IMapEntityHolder tiles, IPlantsParametersDatabase plants,
    IPlantsSpreadDatabase spreads, IPlantGroupsService groups, IPlacedOnTileService placed) : IPlantService
{
    public bool TrySpreadPlant(EObjectType plantType, Vector2Short position, [NotNullWhen(true)] out GameEntity? plant)
    {
        plant = null;
        if (!CanStand(plantType, position)) return false;
        var spread = spreads.Get(plants.Get(plantType).SpreadType);
        // Density is the number of plants within PlantingsArea at which spreading stops: with 3,
        // two neighbours still allow a plant and a third forbids it.
        return !groups.IsCrowded(spread.SpreadType, position, spread.PlantingsArea, spread.Density)
            && PlacePlant(plantType, position, out plant);
    }

    /// <summary>
    /// The var pattern matches whatever comes and only names the tile for the two checks after it.
    /// The map's edge is not checked here.
    /// </summary>
    bool CanStand(EObjectType plantType, Vector2Short position) =>
        tiles.GetEntity(position) is var tile && placement.IsTileSuitable(plantType, tile.tileType) && placed.IsMapPlaceFree(tile);

    public bool PlacePlant(EObjectType plantType, Vector2Short position, [NotNullWhen(true)] out GameEntity? plant)
    {
        plant = null;
        if (!CanStand(plantType, position)) return false;
        plant = game.CreatePlant(plantType, position);
        tiles.GetEntity(position).AddPlacedOnTile(plant.uid.Value);
        return true;
    }

    /// <summary>
    /// False for null as well, since the pattern needs an entity.
    /// </summary>
    public bool IsMature(GameEntity entity) => entity is { isPlant: true, isGrowing: false };

    public bool TryExecuteStrategy(ISpreadStrategy strategy, Vector2Short position, [NotNullWhen(true)] out GameEntity? plant)
    {
        plant = null;
        return tiles.GetEntityOrEmpty(position) is { IsEmpty: false, hasFire: false, hasBurnt: false } tile
            && strategy.TryPlant(tile, out plant);
    }
}

/// <summary>Tells how crowded a group of plants stands, from cells of the map instead of all plants.</summary>
public interface IPlantGroupsService
{
    /// <summary>Whether so many plants of the group stand within a distance, that distance included.</summary>
    bool IsCrowded(ESpreadType group, Vector2Short position, float distance, int count);
}

/// <summary>
/// Counts only plants that enter the group after the constructor has subscribed, so it must exist
/// before the first plant is made.
/// </summary>
public sealed class PlantGroupsService : IPlantGroupsService, IDisposable
{
    const int CellSize = 4;

    /// <summary>
    /// Each plant adds its own position, so two on one tile count twice.
    /// </summary>
    readonly Dictionary<(ESpreadType, int, int), List<Vector2Short>> cells = [];
    readonly Group<GameEntity> plants;
    readonly IPlantsParametersDatabase parameters;

    public PlantGroupsService(GameContext game, IPlantsParametersDatabase parameters)
    {
        this.parameters = parameters;
        plants = game.GetGroup(GameMatcher.AllOf(GameMatcher.Plant, GameMatcher.MapPosition));
        plants.OnEntityAdded += Add;
        plants.OnEntityRemoved += Remove;
    }

    static (ESpreadType, int, int) Key(ESpreadType group, Vector2Short tile) => (group, tile.x / CellSize, tile.y / CellSize);

    /// <summary>
    /// The cell depends on the object type, so a plant must still have its type when it leaves the
    /// group.
    /// </summary>
    List<Vector2Short> Cell(GameEntity plant, Vector2Short tile)
    {
        var key = Key(parameters.Get(plant.objectType.Value).SpreadType, tile);
        if (!cells.TryGetValue(key, out var cell)) cells.Add(key, cell = []);
        return cell;
    }

    /// <summary>
    /// CreatePlant sets type and map position before isPlant, so both are there when a new plant
    /// enters the group.
    /// </summary>
    void Add(Group<GameEntity> group, GameEntity entity, int index, IComponent component) =>
        Cell(entity, entity.mapPosition.Value).Add(entity.mapPosition.Value);

    void Remove(Group<GameEntity> group, GameEntity entity, int index, IComponent component)
    {
        // If the map position is what left, the component carries the value to look up; if the
        // plant flag left, the entity still has its position.
        var position = component is MapPositionComponent left ? left.Value : entity.mapPosition.Value;
        Cell(entity, position).Remove(position);
    }

    /// <summary>
    /// Counts down to zero and stops at the plant that reaches it. With distance 2.5 around (5, 5),
    /// tiles 3 to 7 are in reach, so cells 0 and 1 are read both ways; a plant 2 and 1 tiles off
    /// counts (5 &lt;= 6.25), one 2 and 2 off does not (8).
    /// </summary>
    public bool IsCrowded(ESpreadType group, Vector2Short position, float distance, int count)
    {
        // A limit of zero is reached even where nothing grows; the loop alone would need one plant
        // to notice.
        if (count <= 0) return true;
        int reach = (int)distance;
        // The lower edge is clamped to the map; beyond the upper edge there are no keys, and such
        // cells are skipped.
        for (int y = Math.Max(0, position.y - reach) / CellSize; y <= (position.y + reach) / CellSize; y++)
            for (int x = Math.Max(0, position.x - reach) / CellSize; x <= (position.x + reach) / CellSize; x++)
            {
                if (!cells.TryGetValue((group, x, y), out var cell)) continue;
                foreach (var plant in cell)
                    if ((plant - position).sqrMagnitude <= distance * distance && --count <= 0) return true;
            }
        return false;
    }

    public void Dispose()
    {
        // The group would otherwise keep calling this service, and keep it alive, after its end.
        plants.OnEntityAdded -= Add;
        plants.OnEntityRemoved -= Remove;
    }
}
