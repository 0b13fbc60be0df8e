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

    /// <summary>So many summits a mountain has at most.</summary>
    public const int Summits = 4;

    const int Highest = 86, Rim = 3, Least = 12, LeastWithShoulders = 28;

    /// <summary>Fills in the mountain of a cell: first its main summit, then those beside it. Missing ones have no height.</summary>
    public void Raise(int cellX, int cellY, Span<Summit> summits)
    {
        summits.Clear();
        float chance(int what) => Chance(cellX, cellY, what);
        float high = Height(cellX, cellY);
        if (high == 0) return;
        // Where its first place is too narrow, a mountain takes the one that has the most room
        Summit middle = default;
        for (int i = 0; i < 8 && middle.High < high; i++)
        {
            float x = (cellX + 0.1f + 0.8f * chance(20 + i)) * Cell, y = (cellY + 0.05f + 0.9f * chance(30 + i)) * Cell;
            var other = Fit(new(x, y, high, chance(4)));
            if (other.High > middle.High) middle = other;
        }
        summits[0] = middle;
        if (middle.High < LeastWithShoulders) return;

        Summit beside(int what, float east, float south, float part) =>
            Fit(new(middle.X + middle.High * east, middle.Y + middle.High * south, middle.High * part, chance(what)));
        // A shoulder in the west, one in the east, and a spur in front
        summits[1] = beside(5, -0.4f - 0.3f * chance(6), 0.2f * chance(7) - 0.1f, 0.4f + 0.35f * chance(8));
        summits[2] = beside(9, 0.35f + 0.35f * chance(10), 0.2f * chance(11) - 0.1f, 0.4f + 0.35f * chance(12));
        summits[3] = beside(13, 0.5f * chance(14) - 0.25f, 0.1f + 0.14f * chance(15), 0.25f + 0.25f * chance(16));
    }

    // How high a mountain should be; 0 for none
    float Height(int cellX, int cellY)
    {
        float luck = Chance(cellX, cellY, 2), part = Chance(cellX, cellY, 3);
        // No mountain hides the next one in the north
        bool isFirst = !IsLuckier(cellX, cellY - 1, luck) && !IsLuckier(cellX, cellY + 1, luck);
        // Small rocks are all mountain, wide ones have calm slopes
        if (isFirst && (IsRange(cellX + 0.5f, cellY + 0.5f) || !IsWide(cellX, cellY))) return 50 + (Highest - 50) * part;
        return luck < 0.06f ? 36 + 40 * part : luck < 0.15f ? 15 + 13 * part : 0;
    }

    bool IsLuckier(int cellX, int cellY, float luck) => Chance(cellX, cellY, 2) > luck && isRock(Middle(cellX), Middle(cellY));

    // Looks at some tiles around, so that a single one hardly ever moves a mountain far away
    bool IsWide(int cellX, int cellY)
    {
        const int side = 3, step = 4, least = 26;
        int count = 0;
        for (int y = -side; y <= side; y++)
            for (int x = -side; x <= side; x++)
                if (isRock(Middle(cellX) + x * step, Middle(cellY) + y * step)) count++;
        return count >= least;
    }

    static int Middle(int cell) => cell * CellTiles + CellTiles / 2;

    // Ranges follow the lines on which smooth noise has its middle value
    static bool IsRange(float x, float y)
    {
        float bend = Smooth(x / 4, y / 4, 31) - 0.5f;
        return Math.Abs(Smooth(x / 8.5f + bend, y / 6 - bend, 32) - 0.5f) < 0.075f;
    }

    // Lowers a summit until its picture lies on rock alone; if nothing is left of it, it has no height
    Summit Fit(Summit summit)
    {
        var (x, y, high, _) = summit;
        if (high < Least || !isRock(Floor(x), Floor(y))) return default;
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
        return high < Least ? default : summit with { High = high };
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

    // From 0 to 1, the same for a place in every world; each purpose has a number of its own
    static float Chance(int x, int y, int what)
    {
        uint hash = (uint)x * 0x27d4eb2d ^ (uint)y * 0x165667b1 ^ (uint)(what + 1) * 0x9e3779b1;
        hash = (hash ^ hash >> 15) * 0x85ebca6b;
        hash = (hash ^ hash >> 13) * 0xc2b2ae35;
        return (hash >> 8) / (float)(1 << 24);
    }
}
