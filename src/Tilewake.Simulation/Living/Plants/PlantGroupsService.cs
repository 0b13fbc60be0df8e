/*
 * Tells whether enough plants of one spread type already stand around a tile, without looking at
 * all plants of the map. The events of an entity group enter plants into one grid per spread type
 * and take them out, and IsCrowded reads only the part of a grid around the tile. Reset drops the
 * grids, and Add creates each again in the map's current size, so that size must be set before the
 * first plant is added.
 */
using Tilewake.Frame;
using Tilewake.World;

namespace Tilewake.Living;

public interface IPlantGroupsService
{
    /// <summary>Whether at least that many plants of the group stand within a distance, that distance included.</summary>
    bool IsCrowded(ESpreadType group, Vector2Short position, float distance, int count);
}

/// <summary>Keeps a grid of the plants of each group. A new plant is added at once.</summary>
public sealed class PlantGroupsService : IPlantGroupsService, IResetable, IDisposable
{
    readonly Dictionary<ESpreadType, QuadGrid<GameEntity>> grids = [];
    readonly Group<GameEntity> plants;
    readonly IPlantsParametersDatabase parameters;
    readonly IMap map;

    public PlantGroupsService(GameContext game, IPlantsParametersDatabase parameters, IMap map)
    {
        this.parameters = parameters;
        this.map = map;
        // The grids are filled only through these events, so the service has to exist before the
        // plants it should count.
        plants = game.GetGroup(GameMatcher.AllOf(GameMatcher.Plant, GameMatcher.MapPosition));
        plants.OnEntityAdded += Add;
        plants.OnEntityRemoved += Remove;
    }

    /// <summary>
    /// Add and Remove both find the grid through this, so a plant must keep its object type while
    /// it is in a grid.
    /// </summary>
    ESpreadType GroupOf(GameEntity plant) => parameters.Get(plant.objectType.Value).SpreadType;

    void Add(Group<GameEntity> group, GameEntity plant, int index, IComponent component)
    {
        if (!grids.TryGetValue(GroupOf(plant), out var grid))
            grids.Add(GroupOf(plant), grid = new(map.RectPoints.width, map.RectPoints.height));
        grid.Add(plant.mapPosition.Value, plant);
    }

    void Remove(Group<GameEntity> group, GameEntity plant, int index, IComponent component)
    {
        // If the position itself was taken away or replaced, the event carries the old one, which
        // is where the grid holds the plant.
        var position = component is MapPositionComponent left ? left.Value : plant.mapPosition.Value;
        if (grids.TryGetValue(GroupOf(plant), out var grid)) grid.Remove(position, plant);
    }

    public bool IsCrowded(ESpreadType group, Vector2Short position, float distance, int count)
    {
        // Without this, a group that has no grid yet would answer false even for a count of 0.
        if (count <= 0) return true;
        if (!grids.TryGetValue(group, out var grid)) return false;
        // Rounding down loses nothing, since plants stand on whole tiles: for 2.5 the square
        // reaches 2 tiles. The check below then drops its corners: (2, 1) counts with 5 <= 6.25,
        // (2, 2) doesn't with 8.
        var reach = new Vector2Short((int)distance, (int)distance);
        Vector2Short first = RectPoints.Clamp(map.RectPoints, position - reach), last = RectPoints.Clamp(map.RectPoints, position + reach);
        foreach (var plant in grid.GetNear(first, last))
            if ((plant.mapPosition.Value - position).sqrMagnitude <= distance * distance && --count <= 0) return true;
        return false;
    }

    /// <summary>The next world may have another size.</summary>
    public void Reset() => grids.Clear();

    public void Dispose()
    {
        plants.OnEntityAdded -= Add;
        plants.OnEntityRemoved -= Remove;
    }
}
