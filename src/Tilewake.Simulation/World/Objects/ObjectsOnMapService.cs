namespace Tilewake.World;

/// <summary>Finds what stands on a tile or near it without a search through all entities.</summary>
public interface IObjectsOnMapService
{
    void Initialize(int width, int height);
    void Add(Vector2Short position, GameEntity entity);

    /// <summary>Appends what stands exactly on a tile.</summary>
    void Get(Vector2Short position, List<GameEntity> buffer);

    /// <summary>
    /// All entities of a group in the grid cells that an area touches, both corners included, for a <c>foreach</c>. Some stand a little
    /// outside the area.
    /// </summary>
    QuadGrid<GameEntity>.Near GetNear(EVisibleObjectGroup group, Vector2Short start, Vector2Short end);

    bool Remove(Vector2Short position, GameEntity entity);
}

/// <summary>One grid for each group, so that a search for units does not pass plants.</summary>
public sealed class ObjectsOnMapService : IObjectsOnMapService
{
    // The last grid is for entities of no group
    readonly QuadGrid<GameEntity>[] grids = new QuadGrid<GameEntity>[VisionContext.ObjectsCount + 1];

    public void Initialize(int width, int height)
    {
        for (int i = 0; i < grids.Length; i++) grids[i] = new(width, height);
    }

    QuadGrid<GameEntity> GridOf(GameEntity entity) => grids[
        entity.isUnit ? (int)EVisibleObjectGroup.Units
        : entity.isPlant ? (int)EVisibleObjectGroup.Plants
        : entity.isBuilding ? (int)EVisibleObjectGroup.Buildings
        : VisionContext.ObjectsCount];

    public void Add(Vector2Short position, GameEntity entity) => GridOf(entity).Add(position, entity);
    public bool Remove(Vector2Short position, GameEntity entity) => GridOf(entity).Remove(position, entity);

    public void Get(Vector2Short position, List<GameEntity> buffer)
    {
        foreach (var grid in grids) grid.Get(position, buffer);
    }

    public QuadGrid<GameEntity>.Near GetNear(EVisibleObjectGroup group, Vector2Short start, Vector2Short end) =>
        grids[(int)group].GetNear(start, end);
}
