using static Loom.PlaceNoise;

namespace Loom.Raylib.Ground;

/// <summary>A part of a mountain. Its place is in art pixels from the north-west corner of the map.</summary>
/// <param name="Form">A random number from 0 to 1, from which mountains.glsl derives how steep each of its sides is.</param>
/// <param name="IsOnSmallRock">Whether it stands on a small rock. Then it is white from the first snowy tile up to its tip.</param>
readonly record struct Summit(float X, float Y, float High, float Form, bool IsOnSmallRock = false)
{
    /// <summary>For a height of 1: half its width, and how far its foot reaches to the south. Both follow from mountains.glsl.</summary>
    public const float Wide = 0.95f, Foot = 0.34f;
}

/// <summary>
/// Says where mountains stand on the rock of a map: high ones in ranges that wind through the land, lower ones between them, and few
/// valleys. Crags cover small rocks. All depends on the place alone, so a mountain comes back when its rock does, and no two are equal.
/// </summary>
/// <param name="isRock">Whether a tile, its column and row given, can carry a mountain.</param>
sealed class MountainRanges(Func<int, int, bool> isRock)
{
    public const int Tile = 16;

    /// <summary>Each cell of the map has one mountain at most.</summary>
    public const int CellTiles = 4, Cell = CellTiles * Tile;

    /// <summary>The most summits that a mountain has.</summary>
    public const int Summits = 4;

    // Heights in art pixels. Rim is how much rock stays bare around a mountain
    const int Highest = 94, LeastInRange = 52, HighestBetween = 60, LeastBetween = 30, Least = 12, LeastWithShoulders = 28, Rim = 3;

    // Crags stand on small rocks, lower and fewer ones as foothills on larger rocks. Their foot may be cut off at the edge of the rock
    const int HighestCrag = 44, HighestFoothill = 26, Foothills = 2, LeastCrag = 8, Overhang = 7;

    // RocksAround counts the rocks among 49 tiles around a cell. With fewer than Small the cell lies on a small rock, with Wide or more on
    // a wide one
    const int Small = 14, Wide = 26;

    /// <summary>Fills in the mountain of a cell: first its main summit, then those beside it. Missing ones have no height.</summary>
    public void Raise(int cellX, int cellY, Span<Summit> summits)
    {
        summits.Clear();
        float high = Height(cellX, cellY);
        if (high > 0) RaiseMountain(cellX, cellY, high, summits);
        int rocks = RocksAround(cellX, cellY);
        if (summits[0].High < LeastWithShoulders)
        {
            if (rocks < Small) RaiseCrags(cellX, cellY, HighestCrag, summits);
            else if (rocks < Wide) RaiseCrags(cellX, cellY, HighestFoothill, summits[..Foothills]);
        }
        foreach (ref var summit in summits) summit = summit with { IsOnSmallRock = rocks < Small };
    }

    void RaiseMountain(int cellX, int cellY, float high, Span<Summit> summits)
    {
        float chance(int what) => Chance(cellX, cellY, what);
        // If its first place is too narrow, the mountain takes the one of eight that has the most room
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

    // Small rocks without a mountain are covered by crags: first the highest that has room, then those that cover what is left
    void RaiseCrags(int cellX, int cellY, float high, Span<Summit> crags)
    {
        crags.Clear();
        for (int i = 0; i < crags.Length; i++)
        {
            Summit best = default;
            for (int row = cellY * CellTiles; row < (cellY + 1) * CellTiles; row++)
                for (int column = cellX * CellTiles; column < (cellX + 1) * CellTiles; column++)
                {
                    if (!isRock(column, row) || IsCovered(column, row, crags[..i])) continue;
                    var crag = Crag(column, row, high);
                    if (crag.High > best.High) best = crag;
                }
            if (best.High == 0) return;
            crags[i] = best;
        }
    }

    // A crag stands in the middle of the rocks of its row, so that its foot is as wide as they are
    Summit Crag(int column, int row, float high)
    {
        int left = column, right = column + 1;
        while (left > column - CellTiles / 2 && isRock(left - 1, row)) left--;
        while (right < column + CellTiles / 2 && isRock(right, row)) right++;
        float x = (left + right) * Tile / 2 + 6 * Chance(column, row, 41) - 3;
        float y = (row + 1) * Tile - 1 - 2 * Chance(column, row, 42);
        high *= 0.7f + 0.3f * Chance(column, row, 43);
        return Fit(new(x, y, high, Chance(column, row, 44)), isCrag: true);
    }

    static bool IsCovered(int column, int row, ReadOnlySpan<Summit> summits)
    {
        foreach (var summit in summits)
            if (HighestBeside(summit, column, row, Tile / 2) < summit.High) return true;
        return false;
    }

    // How high a mountain should be; 0 for none
    static float Height(int cellX, int cellY)
    {
        float luck = Chance(cellX, cellY, 3), range = RangeAt(cellX + 0.5f, cellY + 0.5f);
        return range > 0 ? float.Lerp(LeastInRange, Highest, 0.75f * range + 0.25f * luck)
            : IsValley(cellX, cellY) ? 0 : float.Lerp(LeastBetween, HighestBetween, luck);
    }

    // Ranges follow the lines on which smooth noise has its middle value (ridged noise): 1 on their crest, 0 beside them
    static float RangeAt(float x, float y)
    {
        float bend = Smooth(x / 4, y / 4, 31) - 0.5f;
        return Math.Clamp(1.2f - 8 * Math.Abs(Smooth(x / 4.4f + bend, y / 3.6f - bend, 32) - 0.5f), 0, 1);
    }

    // Whether a cell between the ranges has no mountain. This is never so for two cells beside each other
    static bool IsValley(int cellX, int cellY)
    {
        float own = Chance(cellX, cellY, 2);
        return own < Chance(cellX - 1, cellY, 2) && own < Chance(cellX + 1, cellY, 2)
            && own < Chance(cellX, cellY - 1, 2) && own < Chance(cellX, cellY + 1, 2);
    }

    // Only every fourth tile counts, 49 in all. So when a single tile changes, distant mountains hardly ever do
    int RocksAround(int cellX, int cellY)
    {
        const int side = 3, step = 4;
        int count = 0;
        for (int y = -side; y <= side; y++)
            for (int x = -side; x <= side; x++)
                if (isRock(Middle(cellX) + x * step, Middle(cellY) + y * step)) count++;
        return count;
    }

    static int Middle(int cell) => cell * CellTiles + CellTiles / 2;

    // Lowers a summit until its picture lies on rock alone, except for the foot of a crag; if nothing is left of it, it has no height
    Summit Fit(Summit summit, bool isCrag = false)
    {
        var (x, y, high, _, _) = summit;
        int least = isCrag ? LeastCrag : Least, overhang = isCrag ? Overhang : 0, rim = isCrag ? 0 : Rim;
        if (high < least || !isRock(Floor(x), Floor(y))) return default;
        int left = Floor(x - high * Summit.Wide), right = Floor(x + high * Summit.Wide);
        int top = Floor(y - high), bottom = Floor(y + high * Summit.Foot);
        for (int row = top; row <= bottom; row++)
            for (int column = left; column <= right && high >= least; column++)
                if (!isRock(column, row)) high = Math.Min(high, HighestBeside(summit, column, row, overhang) - rim);
        return high < least ? default : summit with { High = high };
    }

    // How high a summit can be if its picture may cover only "overhang" pixels of a tile at its side or in the south
    static float HighestBeside(Summit summit, int column, int row, int overhang)
    {
        float aside = Math.Abs((column + 0.5f) * Tile - summit.X) - Tile / 2;
        float north = summit.Y - (row + 1) * Tile, south = row * Tile - summit.Y;
        aside = aside > 0 ? aside + overhang : 0;
        south = south > 0 ? south + overhang : 0;
        return aside / Summit.Wide + Math.Max(0, north) + south / Summit.Foot;
    }

    static int Floor(float pixel) => (int)MathF.Floor(pixel / Tile);
}
