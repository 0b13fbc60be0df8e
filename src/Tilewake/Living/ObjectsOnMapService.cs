/*
 * Sorts entities into square cells of 4 by 4 tiles, so that a query reads a few short lists.
 * Initialize must run before anything else, and running it again drops all entries. Entries don't
 * follow an entity that moves: the caller must remove it with its old position and add it with the
 * new one.
 */
namespace Tilewake.Living;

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
    const int CellSize = 4;

    readonly record struct Entry(Vector2Short Position, GameEntity Entity);

    List<Entry>?[] cells = [];
    int cellsWide;

    public void Initialize(int width, int height)
    {
        // Rounds up so that a partly filled cell at the edge exists: a width of 10 gives 13 / 4 =
        // 3 cells.
        cellsWide = (width + CellSize - 1) / CellSize;
        cells = new List<Entry>?[cellsWide * ((height + CellSize - 1) / CellSize)];
    }

    /// <summary>
    /// Returns a reference so that Add can put a new list into the array. With 3 cells per row,
    /// tile (9, 5) lies in cell 2 + 1 * 3 = 5.
    /// </summary>
    ref List<Entry>? Cell(Vector2Short position) => ref cells[position.x / CellSize + position.y / CellSize * cellsWide];

    public void Add(Vector2Short position, GameEntity entity)
    {
        var cell = Cell(position) ??= [];
        // An entity stands in a cell once at most; adding it there again keeps the first position.
        if (Find(cell, entity) < 0) cell.Add(new(position, entity));
    }

    static int Find(List<Entry> cell, GameEntity entity)
    {
        for (int i = 0; i < cell.Count; i++)
            if (ReferenceEquals(cell[i].Entity, entity)) return i;
        return -1;
    }

    public void Get(Vector2Short position, List<GameEntity> buffer)
    {
        if (Cell(position) is not { } cell) return;
        foreach (var entry in cell)
            if (entry.Position == position) buffer.Add(entry.Entity);
    }

    /// <summary>
    /// Both corners must lie on the map. From (3, 3) to (4, 4) four cells are read, which cover
    /// tiles 0 to 7 both ways.
    /// </summary>
    public void Get(Vector2Short start, Vector2Short end, List<GameEntity> buffer)
    {
        for (int y = start.y / CellSize; y <= end.y / CellSize; y++)
            for (int x = start.x / CellSize; x <= end.x / CellSize; x++)
                if (cells[x + y * cellsWide] is { } cell)
                    foreach (var entry in cell) buffer.Add(entry.Entity);
    }

    public bool Remove(Vector2Short position, GameEntity entity)
    {
        // The entity is found by reference, so the position only has to lie in the same cell as
        // the stored one.
        if (Cell(position) is not { } cell || Find(cell, entity) is not (>= 0 and var at)) return false;
        cell.RemoveAt(at);
        return true;
    }
}
