using System.Numerics;

namespace Loom.Raylib.Ground;

/// <summary>
/// Finds how strongly tiles must hold their ground (see <see cref="BorderHolds"/>) for borders to look natural: steps of tiles become
/// slopes, patches are round and as large as their tiles, straight borders wind. Yet each tile shows its own kind in its middle.
/// </summary>
/// <param name="lands">The land of each tile of the map, with a rim around it.</param>
/// <param name="kinds">The kind of each tile in the same way: grass and bare soil are two kinds on one land.</param>
/// <param name="stride">The distance from one row of these arrays to the next.</param>
/// <param name="isWild">
/// Whether a kind or land is natural. What people have made has borders that don't wind. A land has the number of one of its kinds, so one
/// array serves for both.
/// </param>
/// <param name="isRock">By kind: whether it carries mountains.</param>
sealed class BorderShapes(byte[] lands, byte[] kinds, int stride, bool[] isWild, bool[] isRock)
{
    /// <summary>How many tiles around a piece count for its holds.</summary>
    public const int Rim = Rounds + 2;

    const int Rounds = 6;                       // of blurring: the more, the longer the slopes that steps become

    // How far level borders wind. A border that rises or falls more than one tile in five doesn't
    const float Wave = 0.25f, Level = 1.2f, Slope = 6;
    // Most of the ground around a small patch is of another kind, so its tiles would hold theirs only weakly, and the patch would shrink.
    // So where the share of its own kind around a tile is below Small, the tile holds at least Fast times what is missing to Small
    const float Small = 0.52f, Fast = 3f;
    const float Blunt = 0.3f;                   // the part of its hold that a tile keeps at a corner, which becomes round
    const float Made = 0.15f;                   // what people have made holds more, or a road that goes aslant would break
    const float Inside = 0.95f;                 // a tile that owns more of the ground around it lies at no border
    const float Weakest = 0.04f, Strongest = 1.6f;
    // The tiles around a pixel vote for its kind of ground (see vote.glsl), and a tile must win everywhere in its middle, a small square.
    // Beside and Across say how much a tile beside it, or diagonally across, counts at a corner of this square, compared with the tile
    // itself and with some room for noise. Soft rounds off the maximum in Secure
    const float Beside = 0.16f, Across = 0.022f, Soft = 0.0001f;

    const int Period = 64;                      // tiles after which the waves repeat
    static readonly float[] waves = MakeWaves();

    int left, top, wide, high;                  // the piece, with its rim
    float[] own = [], blurred = [], bent = [], east = [], south = [];

    static float[] MakeWaves()
    {
        float[] made = new float[Period * Period];
        for (int i = 0; i < made.Length; i++)
        {
            int x = i % Period, y = i / Period;
            float sine(int along, int across, float start) => MathF.Sin((x * along + y * across) * MathF.Tau / Period + start);
            float bend(int one, int other, int start) => 1.5f * sine(one, other, start) + 1.1f * sine(-other, one + 1, start + 1);
            made[i] = 0.7f * (sine(11, 1, bend(2, 3, 1)) + sine(-1, 12, bend(3, -2, 3)))
                + 0.3f * (sine(21, 3, 2 * sine(3, 1, 0)) + sine(-2, 22, 2 * sine(1, -4, 0)));
        }
        return made;
    }

    // Each kind has waves of its own: if two that meet had the same, their border would stay straight
    static float WaveAt(int x, int y, int ground) => waves[(x + ground * 23 & Period - 1) + (y + ground * 41 & Period - 1) * Period];

    int IndexOf(int x, int y) => x + left + Rim + (y + top + Rim) * stride;

    /// <summary>Writes the holds of some tiles, from 0 to 255, into the array of a map with this width.</summary>
    public void Find(Box piece, byte[] holds, int width)
    {
        Begin(piece.Grow(Rim));
        // Borders between lands come last, so that they keep their shape when grass grows on a land
        Bend(kinds);
        Bend(lands);
        for (int y = Rim; y < high - Rim; y++)
            for (int x = Rim; x < wide - Rim; x++)
                holds[x + left + (y + top) * width] = (byte)(byte.MaxValue / Strongest * Secure(x, y));
    }

    void Begin(Box piece)
    {
        (left, top, wide, high) = (piece.Left, piece.Top, piece.Width, piece.Height);
        int size = wide * high;
        if (own.Length < size)
            (own, blurred, bent, east, south) = (new float[size], new float[size], new float[size], new float[size], new float[size]);
        bent.AsSpan(0, size).Fill(1);
    }

    void Bend(byte[] grounds)
    {
        Compare(grounds);
        // How much of the ground around a tile is its own, from -1 for none to 1 for all. So it is 0 where a smooth border would lie
        own.AsSpan(0, wide * high).Fill(1);
        for (int round = 0; round < Rounds; round++)
        {
            Blur(own, blurred, east, 1);
            Blur(blurred, own, south, wide);
        }
        for (int y = 1; y < high - 1; y++)
            for (int x = 1; x < wide - 1; x++)
            {
                // Inside rock only the snow on it has a border, and Bend(kinds) has bent that already
                bool isBent = grounds == lands && IsInsideRock(IndexOf(x, y));
                if (own[x + y * wide] < Inside && !isBent) bent[x + y * wide] = HoldAt(grounds, x, y);
            }
    }

    // Says of each tile whether those in the east and in the south have the same ground: 1 or -1
    void Compare(byte[] grounds)
    {
        for (int y = 0; y < high; y++)
            for (int x = 0; x < wide; x++)
            {
                int tile = IndexOf(x, y);
                east[x + y * wide] = x < wide - 1 && grounds[tile] == grounds[tile + 1] ? 1 : -1;
                south[x + y * wide] = y < high - 1 && grounds[tile] == grounds[tile + stride] ? 1 : -1;
            }
    }

    // A binomial blur in one direction: adds to each tile half of the one before and of the one behind it, or takes it away if that has
    // other ground. At the rim of the piece this gives nonsense, which comes one tile nearer in each round
    void Blur(float[] from, float[] to, float[] isSame, int step)
    {
        int i = step, end = wide * high - step;
        for (; i <= end - Vector<float>.Count; i += Vector<float>.Count)
        {
            Vector<float> at(float[] numbers, int place) => new(numbers, place);
            var sum = at(from, i) * 2 + at(isSame, i) * at(from, i + step) + at(isSame, i - step) * at(from, i - step);
            (sum * 0.25f).CopyTo(to, i);
        }
        for (; i < end; i++) to[i] = (from[i] * 2 + isSame[i] * from[i + step] + isSame[i - step] * from[i - step]) / 4;
    }

    float HoldAt(byte[] grounds, int x, int y)
    {
        int i = x + y * wide, tile = IndexOf(x, y), ground = grounds[tile];
        float share = (own[i] + 1) / 2, wave = isWild[ground] ? Wave * LevelAt(i) * WaveAt(x + left, y + top, ground) : 0;
        float hold = Math.Max(own[i] + wave, Fast * (Small - share)) + (isWild[ground] ? 0 : Made);
        return Math.Clamp(IsCorner(grounds, tile) ? hold * Blunt : hold, Weakest, Strongest);
    }

    // 1 where the border runs straight from west to east or from north to south, 0 where it goes aslant
    float LevelAt(int i)
    {
        float across = MathF.Abs(east[i] * own[i + 1] - east[i - 1] * own[i - 1]);
        float down = MathF.Abs(south[i] * own[i + wide] - south[i - wide] * own[i - wide]);
        return Math.Clamp(Level - Slope * MathF.Min(across, down) / (MathF.Max(across, down) + 0.01f), 0, 1);
    }

    // Whether the tile is a corner in the steps of a slanting border: two sides that meet have other ground, and beside one of them the
    // tile's own ground goes on diagonally
    bool IsCorner(byte[] grounds, int tile)
    {
        bool isOwn(int x, int y) => grounds[tile + x + y * stride] == grounds[tile];
        bool isAt(int x, int y) => !isOwn(x, 0) && !isOwn(0, y) && (isOwn(-x, y) || isOwn(x, -y));
        return isAt(-1, -1) || isAt(1, -1) || isAt(-1, 1) || isAt(1, 1);
    }

    // Whether this tile and all around it are rock, bare or under snow
    bool IsInsideRock(int tile)
    {
        for (int row = tile - stride; row <= tile + stride; row += stride)
            if (!isRock[kinds[row - 1]] || !isRock[kinds[row]] || !isRock[kinds[row + 1]]) return false;
        return true;
    }

    // Gives a tile at least the hold with which its middle shows its own kind, whatever the tiles around hold
    float Secure(int x, int y)
    {
        int i = x + y * wide, tile = IndexOf(x, y);
        // At the edge of rock, snow on it doesn't count, or mountains there would change their shape when it comes or goes
        bool isEdgeOfRock = isRock[kinds[tile]] && !IsInsideRock(tile);
        float foe(int across, int down)
        {
            int other = kinds[tile + across + down * stride];
            return other == kinds[tile] || isEdgeOfRock && isRock[other] ? 0 : bent[i + across + down * wide];
        }
        float west = foe(-1, 0), east = foe(1, 0), north = foe(0, -1), south = foe(0, 1);
        float least = Math.Max(
            Math.Max(Beside * (north + west) + Across * foe(-1, -1), Beside * (north + east) + Across * foe(1, -1)),
            Math.Max(Beside * (south + west) + Across * foe(-1, 1), Beside * (south + east) + Across * foe(1, 1)));
        float more = bent[i] - least;
        // A smooth maximum of bent[i] and least: Math.Max would draw straight lines
        return Math.Min(Strongest, least + (more + MathF.Sqrt(more * more + Soft)) / 2);
    }
}
