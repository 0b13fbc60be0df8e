namespace Tilewake.World;

/// <summary>Finds what stands on a tile or near it without asking everything in the world.</summary>
public interface IObjectsOnMapService
{
    void Initialize(int width, int height);
    void Add(Vector2Short position, GameEntity entity);

    /// <summary>Appends what stands exactly on a tile.</summary>
    void Get(Vector2Short position, List<GameEntity> buffer);

    /// <summary>Appends all in the cells that an area touches, both corners included; some stand a little outside.</summary>
    void Get(Vector2Short start, Vector2Short end, List<GameEntity> buffer);

    bool Remove(Vector2Short position, GameEntity entity);
}

public sealed class ObjectsOnMapService : IObjectsOnMapService
{
    QuadGrid<GameEntity> grid = new(0, 0);

    public void Initialize(int width, int height) => grid = new(width, height);
    public void Add(Vector2Short position, GameEntity entity) => grid.Add(position, entity);
    public void Get(Vector2Short position, List<GameEntity> buffer) => grid.Get(position, buffer);
    public void Get(Vector2Short start, Vector2Short end, List<GameEntity> buffer) => grid.Get(start, end, buffer);
    public bool Remove(Vector2Short position, GameEntity entity) => grid.Remove(position, entity);
}
