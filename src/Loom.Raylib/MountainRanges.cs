namespace Loom.Raylib;

/// <summary>A part of a mountain. Its place is in art pixels from the north-west corner of the map.</summary>
/// <param name="Form">From 0 to 1: how its faces lie.</param>
readonly record struct Summit(float X, float Y, float High, float Form)
{
    /// <summary>For a height of 1: half its width, and how far its foot reaches to the south.</summary>
    public const float Wide = 0.95f, Foot = 0.34f;
}

/// <summary>
/// Says where mountains stand on the rock of a map: a few large ones in ranges that wind through the land, and calm slopes with a peak or a
/// crag here and there. It depends on the place alone, so a mountain comes back when its rock does, and no two are equal.
/// </summary>
/// <param name="isRock">Whether a tile, its column and row given, can carry a mountain.</param>
sealed class MountainRanges(Func<int, int, bool> isRock)
{
    public const int Tile = 16;

    /// <summary>Each cell of the map has one mountain at most.</summary>
    public const int CellTiles = 4, Cell = CellTiles * Tile;

    /// <summary>No summit is higher, and none is farther away from the middle of its mountain.</summary>
    public const int Highest = 86, Aside = 60;

    const int Rim = 3, Least = 12, LeastWithShoulders = 28;

    /// <summary>Adds the summits of the mountain of a cell, if it has one.</summary>
    public void Raise(int cellX, int cellY, List<Summit> summits)
    {
        float chance(int what) => Chance(cellX, cellY, what);
        float x = (cellX + 0.2f + 0.6f * chance(0)) * Cell, y = (cellY + 0.15f + 0.7f * chance(1)) * Cell;
        var room = Measure(x, cellY, y);
        // On a narrow strip a mountain stands so far south that its picture has room in the north
        if (room.IsStrip) y = (room.Top + room.Height * 0.72f) * Tile;
        float high = Height(cellX, cellY, room, chance(2), chance(3));
        var middle = new Summit(x, y, high, chance(4));
        if (Floor(y) / CellTiles != cellY || !TryFit(ref middle)) return;
        summits.Add(middle);
        if (middle.High < LeastWithShoulders) return;

        void add(int what, float x, float y, float high)
        {
            var beside = new Summit(middle.X + middle.High * x, middle.Y + middle.High * y, middle.High * high, chance(what));
            if (TryFit(ref beside)) summits.Add(beside);
        }
        // A shoulder in the west, one in the east, and a spur in front
        add(5, -0.4f - 0.3f * chance(6), 0.2f * chance(7) - 0.1f, 0.4f + 0.35f * chance(8));
        add(9, 0.35f + 0.35f * chance(10), 0.2f * chance(11) - 0.1f, 0.4f + 0.35f * chance(12));
        add(13, 0.5f * chance(14) - 0.25f, 0.1f + 0.14f * chance(15), 0.25f + 0.25f * chance(16));
    }

    // How far the rock around a point reaches from its northern to its southern border, and from west to east
    readonly record struct Room(int Top, int Height, int Width)
    {
        public bool IsStrip => Height < 8;
        public bool IsSmall => Height < 14 || Width < 18;
    }

    Room Measure(float x, int cellY, float y)
    {
        const int far = 9;
        int column = Floor(x), row = Floor(y);
        for (int i = 0; i < CellTiles && !isRock(column, row); i++) row = cellY * CellTiles + i;
        int top = row, bottom = row, left = column, right = column;
        while (row - top < far && isRock(column, top - 1)) top--;
        while (bottom - row < far && isRock(column, bottom + 1)) bottom++;
        while (column - left < far && isRock(left - 1, row)) left--;
        while (right - column < far && isRock(right + 1, row)) right++;
        return new(top, bottom - top + 1, right - left + 1);
    }

    static float Height(int cellX, int cellY, Room room, float luck, float part)
    {
        float large = 50 + (Highest - 50) * part;
        if (room.IsStrip) return luck < 0.3f ? 0 : large;
        // In a range no mountain hides the next one in the north
        bool isFirst = luck >= Chance(cellX, cellY - 1, 2) && luck >= Chance(cellX, cellY + 1, 2);
        if (isFirst && (room.IsSmall || IsRange(cellX + 0.5f, cellY + 0.5f))) return large;
        return luck < 0.1f ? 36 + 40 * part : luck < 0.2f ? 15 + 13 * part : 0;
    }

    // Ranges follow the lines on which smooth noise has its middle value
    static bool IsRange(float x, float y)
    {
        float bend = Smooth(x / 3.1f, y / 3.1f, 31) - 0.5f;
        return Math.Abs(Smooth(x / 7.3f + bend, y / 5.2f - bend, 32) - 0.5f) < 0.06f;
    }

    // Lowers a summit until its picture lies on rock alone; false if nothing is left of it
    bool TryFit(ref Summit summit)
    {
        var (x, y, high, _) = summit;
        int left = Floor(x - high * Summit.Wide), right = Floor(x + high * Summit.Wide);
        int top = Floor(y - high), bottom = Floor(y + high * Summit.Foot);
        for (int row = top; row <= bottom; row++)
            for (int column = left; column <= right && high >= Least; column++)
            {
                if (isRock(column, row)) continue;
                float aside = Math.Max(0, Math.Abs((column + 0.5f) * Tile - x) - Tile / 2);
                float north = Math.Max(0, y - (row + 1) * Tile), south = Math.Max(0, row * Tile - y);
                high = Math.Min(high, aside / Summit.Wide + north + south / Summit.Foot - Rim);
            }
        summit = summit with { High = high };
        return high >= Least;
    }

    static int Floor(float pixel) => (int)MathF.Floor(pixel / Tile);

    static float Smooth(float x, float y, int what)
    {
        int i = (int)MathF.Floor(x), j = (int)MathF.Floor(y);
        float f = x - i, g = y - j, u = f * f * (3 - 2 * f), v = g * g * (3 - 2 * g);
        float north = float.Lerp(Chance(i, j, what), Chance(i + 1, j, what), u);
        float south = float.Lerp(Chance(i, j + 1, what), Chance(i + 1, j + 1, what), u);
        return float.Lerp(north, south, v);
    }

    // From 0 to 1, the same for a place and a purpose in every world
    static float Chance(int x, int y, int what)
    {
        uint hash = (uint)x * 0x27d4eb2d ^ (uint)y * 0x165667b1 ^ (uint)(what + 1) * 0x9e3779b1;
        hash = (hash ^ hash >> 15) * 0x85ebca6b;
        hash = (hash ^ hash >> 13) * 0xc2b2ae35;
        return (hash >> 8) / (float)(1 << 24);
    }
}
