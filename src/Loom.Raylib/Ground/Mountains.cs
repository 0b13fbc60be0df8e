using Raylib_cs;
using static Loom.Raylib.Ground.MountainRanges;
using static Raylib_cs.Raylib;

namespace Loom.Raylib.Ground;

/// <summary>
/// Tells the shaders which summits can be seen in each cell of the map. They paint the mountains from these numbers, in the near view as in
/// the far one. Rows count from the north.
/// </summary>
sealed unsafe class Mountains : IDisposable
{
    const int Seen = 32;                        // summits that a cell can show
    const int Before = 96;                      // these summits lie up to so many art pixels north or west of the cell

    const int Ragged = 5;                       // art pixels by which noise moves the outlines

    // Cells that a mountain covers beside its own, and tiles around a changed one on which mountains may change
    const int West = 2, North = 2, South = 1, Reach = 4 * CellTiles;

    readonly int width, height;                 // in cells
    readonly MountainRanges ranges;
    readonly Summit[] mountains;                // by cell
    readonly uint[] texels;
    readonly bool[] areSeen;                    // by cell: read for each piece of each picture, so it lies close together in memory

    public Mountains(int tilesWide, int tilesHigh, Func<int, int, bool> isRock)
    {
        width = (tilesWide + CellTiles - 1) / CellTiles;
        height = (tilesHigh + CellTiles - 1) / CellTiles;
        ranges = new MountainRanges(isRock);
        mountains = new Summit[width * height * Summits];
        texels = new uint[width * height * Seen];
        areSeen = new bool[width * height];
        Texture = Textures.New(width * Seen, height);
    }

    /// <summary>The lines that tell mountains.glsl how the texture is read.</summary>
    public static string Constants => $"const int CELL_PIXELS = {Cell}, SEEN = {Seen}, BEFORE = {Before};\n";

    public Texture2D Texture { get; }

    Span<Summit> MountainOf(int x, int y) => mountains.AsSpan((x + y * width) * Summits, Summits);

    /// <summary>Raises the mountains on some tiles anew, and returns the tiles on which something else is seen now.</summary>
    public Box Update(Box tiles)
    {
        var cells = Cells(tiles.Grow(Reach));
        bool isChanged = false;
        Parallel.For(cells.Top, cells.Bottom, y =>
        {
            Span<Summit> raised = stackalloc Summit[Summits];
            for (int x = cells.Left; x < cells.Right; x++)
            {
                ranges.Raise(x, y, raised);
                if (raised.SequenceEqual(MountainOf(x, y))) continue;
                raised.CopyTo(MountainOf(x, y));
                isChanged = true;
            }
        });
        if (!isChanged) return default;
        var seen = new Box(cells.Left - West, cells.Top - North, cells.Right + West, cells.Bottom + South);
        seen = seen.Clip(new Box(0, 0, width, height));
        Parallel.For(seen.Top, seen.Bottom, y =>
        {
            for (int x = seen.Left; x < seen.Right; x++) List(x, y);
        });
        fixed (uint* data = &texels[seen.Top * width * Seen])
            UpdateTextureRec(Texture, new Rectangle(0, seen.Top, width * Seen, seen.Height), data);
        return new Box(seen.Left * CellTiles, seen.Top * CellTiles, seen.Right * CellTiles, seen.Bottom * CellTiles);
    }

    /// <summary>
    /// The tiles on which mountains may turn white or bare when snow comes or goes on some tiles. As mountains.glsl says, a tip looks for
    /// snow up to 4 tiles south of it and one tile north, and shows it on the whole width of its mountain.
    /// </summary>
    public static Box ShowingSnowOf(Box tiles) => new(tiles.Left - 5, tiles.Top - 4, tiles.Right + 5, tiles.Bottom + 3);

    /// <summary>Whether a mountain can be seen on some tiles.</summary>
    public bool AreSeen(Box tiles)
    {
        var cells = Cells(tiles);
        for (int y = cells.Top; y < cells.Bottom; y++)
            for (int x = cells.Left; x < cells.Right; x++)
                if (areSeen[x + y * width]) return true;
        return false;
    }

    Box Cells(Box tiles) =>
        new Box(tiles.Left / CellTiles, tiles.Top / CellTiles, tiles.Right / CellTiles + 1, tiles.Bottom / CellTiles + 1)
            .Clip(new Box(0, 0, width, height));

    // Writes which summits a cell shows, from south to north: if there are too many, the hindmost are left out
    void List(int cellX, int cellY)
    {
        var own = texels.AsSpan((cellX + cellY * width) * Seen, Seen);
        own.Clear();
        int count = 0, left = cellX * Cell, top = cellY * Cell;
        for (int y = Math.Min(height - 1, cellY + North); y >= Math.Max(0, cellY - South); y--)
            for (int x = Math.Max(0, cellX - West); x <= Math.Min(width - 1, cellX + West); x++)
                foreach (var summit in MountainOf(x, y))
                    if (count < Seen && IsIn(summit, left, top)) own[count++] = Pack(summit, left, top);
        areSeen[cellX + cellY * width] = count > 0;
    }

    static bool IsIn(Summit summit, int left, int top)
    {
        if (summit.High == 0 || summit.Y + summit.High * Summit.Foot + Ragged < top) return false;
        // Half the width of the mountain on the lowest row of the cell, where it is widest
        float aside = (summit.High - Math.Max(0, summit.Y - top - Cell)) * Summit.Wide + Ragged;
        return aside > 0 && summit.X + aside > left && summit.X - aside < left + Cell;
    }

    // No mountain is 128 pixels high, so the highest bit of its height is free
    static uint Pack(Summit summit, int left, int top) =>
        (uint)(summit.X - left + Before) | (uint)(summit.Y - top + Before) << 8 | (uint)summit.High << 16
        | (summit.IsOnSmallRock ? 1u << 23 : 0) | (uint)(summit.Form * 255) << 24;

    public void Dispose() => UnloadTexture(Texture);
}
