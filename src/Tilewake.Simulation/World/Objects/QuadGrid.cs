namespace Tilewake.World;

/// <summary>
/// Stores things by tile, in cells of a few tiles each (a uniform grid, not a quadtree), so that what is near a tile is found without a
/// search through all.
/// </summary>
public sealed class QuadGrid<T>(int width, int height) where T : class
{
    const int MIN_CELL_SIZE = 4;

    readonly record struct Entry(Vector2Short Position, T Value);

    readonly int cellCountX = CellCount(width);
    readonly List<Entry>?[] cells = new List<Entry>?[CellCount(width) * CellCount(height)];

    static int CellCount(int length) => (length + MIN_CELL_SIZE - 1) / MIN_CELL_SIZE;

    int GetIndex(Vector2Short position) => position.x / MIN_CELL_SIZE + position.y / MIN_CELL_SIZE * cellCountX;

    static int Find(List<Entry> cell, T value)
    {
        for (int i = 0; i < cell.Count; i++)
            if (ReferenceEquals(cell[i].Value, value)) return i;
        return -1;
    }

    /// <summary>Does nothing when the cell holds the value already.</summary>
    public void Add(Vector2Short position, T value)
    {
        var cell = cells[GetIndex(position)] ??= [];
        if (Find(cell, value) < 0) cell.Add(new(position, value));
    }

    public bool Remove(Vector2Short position, T value)
    {
        if (cells[GetIndex(position)] is not { } cell) return false;
        int at = Find(cell, value);
        if (at < 0) return false;
        cell.RemoveAt(at);
        return true;
    }

    /// <summary>Appends what stands exactly on a tile.</summary>
    public void Get(Vector2Short position, List<T> result)
    {
        if (cells[GetIndex(position)] is not { } cell) return;
        foreach (var entry in cell)
            if (entry.Position == position) result.Add(entry.Value);
    }

    /// <summary>
    /// All things in the cells that an area touches, both corners included, for a <c>foreach</c>. Some stand a little outside the area.
    /// </summary>
    public Near GetNear(Vector2Short start, Vector2Short end) => new(this, start, end);

    public struct Near
    {
        readonly QuadGrid<T> grid;
        readonly int firstX, lastX, lastY;
        int x, y, at;
        List<Entry>? cell;

        internal Near(QuadGrid<T> grid, Vector2Short start, Vector2Short end)
        {
            this.grid = grid;
            firstX = start.x / MIN_CELL_SIZE;
            lastX = end.x / MIN_CELL_SIZE;
            lastY = end.y / MIN_CELL_SIZE;
            x = firstX - 1;
            y = start.y / MIN_CELL_SIZE;
        }

        public T Current { get; private set; } = null!;
        public readonly Near GetEnumerator() => this;

        public bool MoveNext()
        {
            while (cell is null || at >= cell.Count)
            {
                if (++x > lastX) (x, y) = (firstX, y + 1);
                if (y > lastY) return false;
                cell = grid.cells[x + y * grid.cellCountX];
                at = 0;
            }
            Current = cell[at++].Value;
            return true;
        }
    }
}
