using System.Numerics;

namespace Loom.Raylib;

/// <summary>
/// How strongly each tile holds its ground: where two lands meet, their border lies nearer to the weaker tile. So steps of tiles become
/// slopes, circles round, and straight borders wind, though each tile shows its own land in its middle. Rows count from the north.
/// </summary>
sealed class BorderHolds
{
    /// <summary>How far away a changed tile changes the holds of others. Farther away it would move borders by a quarter of a pixel.</summary>
    public const int Reach = 3;

    const int Rounds = 6;                       // the more, the longer the slopes that steps become
    const int Rim = Rounds + 2;                 // tiles around a piece that are looked at
    const int Band = 64;                        // so many rows are found at once, so that the largest map needs little memory
    const byte Stale = 128;                     // marks a tile whose land has changed
    const byte Sea = 0;                         // lies around the map

    // How far straight borders wind, and how soon they stop where they slope
    const float Wave = 0.25f, Slope = 6, Level = 1.2f;
    // Small patches would vanish on slopes. Where less than this share of the land around is theirs, they hold fast
    const float Small = 0.46f, Fast = 3.5f;
    const float Weakest = 0.04f, Strongest = 1.6f;
    // How much of a vote the tiles beside and across from a tile have at the rim of its middle, with some room for the noise of the shader
    const float Beside = 0.14f, Across = 0.015f, Soft = 0.0001f;

    const int Period = 64;                      // tiles after which the waves repeat
    static readonly float[] waves = MakeWaves();

    readonly int width, height, stride;
    readonly bool[] isWild;                     // by land
    readonly byte[] lands;                      // with a rim around the map
    readonly byte[] holds;
    // Of the piece of the map that is looked at
    float[] own = [], blurred = [], bent = [], east = [], south = [];
    int left, top, wide, high;

    public BorderHolds(int width, int height, bool[] isWild)
    {
        this.width = width;
        this.height = height;
        this.isWild = isWild;
        stride = width + 2 * Rim;
        lands = new byte[stride * (height + 2 * Rim)];
        holds = new byte[width * height];
        Find(new Box(0, 0, width, height));
    }

    public byte this[int x, int row] => holds[x + row * width];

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

    // Lands that meet have other waves, or their borders would stay straight
    static float WaveAt(int x, int y, int land) =>
        waves[(x + land * 23 & Period - 1) + (y + land * 41 & Period - 1) * Period];

    public void Set(int x, int row, byte land)
    {
        ref byte old = ref lands[x + Rim + (row + Rim) * stride];
        if ((old & ~Stale) != land) old = (byte)(land | Stale);
    }

    /// <summary>Finds the holds around some tiles anew if the land of any has changed, and returns the tiles that may have others now.</summary>
    public Box Update(Box changed)
    {
        bool isStale = false;
        for (int y = changed.Top; y < changed.Bottom; y++)
            foreach (ref byte land in lands.AsSpan(changed.Left + Rim + (y + Rim) * stride, changed.Width))
            {
                isStale |= land >= Stale;
                land &= Stale - 1;
            }
        if (!isStale) return changed;
        var around = changed.Grow(Reach).Clip(new Box(0, 0, width, height));
        Find(around);
        return around;
    }

    void Find(Box box)
    {
        for (int top = box.Top; top < box.Bottom; top += Band) FindBand(box with { Top = top, Bottom = Math.Min(top + Band, box.Bottom) });
    }

    void FindBand(Box box)
    {
        Begin(box.Grow(Rim));
        // How much of the land around a tile is its own, from -1 for none to 1 for all. So it is 0 where a smooth border would lie
        for (int round = 0; round < Rounds; round++)
        {
            Blur(own, blurred, east, 1);
            Blur(blurred, own, south, wide);
        }
        for (int y = 1; y < high - 1; y++)
            for (int x = 1; x < wide - 1; x++) bent[x + y * wide] = Bend(x, y);
        for (int y = Rim; y < high - Rim; y++)
            for (int x = Rim; x < wide - Rim; x++)
                holds[x + left + (y + top) * width] = (byte)(byte.MaxValue / Strongest * Secure(x, y));
    }

    // Says of each tile whether those in the east and in the south belong to the same land: 1 or -1
    void Begin(Box piece)
    {
        (left, top, wide, high) = (piece.Left, piece.Top, piece.Width, piece.Height);
        if (own.Length < wide * high)
            (own, blurred, bent, east, south) = (new float[wide * high], new float[wide * high], new float[wide * high],
                new float[wide * high], new float[wide * high]);
        own.AsSpan(0, wide * high).Fill(1);
        for (int y = 0; y < high; y++)
            for (int x = 0; x < wide; x++)
            {
                int tile = IndexOf(x, y);
                east[x + y * wide] = x < wide - 1 && lands[tile] == lands[tile + 1] ? 1 : -1;
                south[x + y * wide] = y < high - 1 && lands[tile] == lands[tile + stride] ? 1 : -1;
            }
    }

    // Adds to each tile half of the one before and of the one behind it, or takes it away if that belongs to another land. At the rim of the
    // piece this gives nonsense, which comes one tile nearer in each round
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

    int IndexOf(int x, int y) => x + left + Rim + (y + top + Rim) * stride;

    // Lets straight borders wind, and small patches hold fast
    float Bend(int x, int y)
    {
        int i = x + y * wide, land = lands[IndexOf(x, y)];
        float across = MathF.Abs(east[i] * own[i + 1] - east[i - 1] * own[i - 1]);
        float down = MathF.Abs(south[i] * own[i + wide] - south[i - wide] * own[i - wide]);
        float slope = MathF.Min(across, down) / (MathF.Max(across, down) + 0.01f);
        float wave = isWild[land] ? Wave * Math.Clamp(Level - Slope * slope, 0, 1) * WaveAt(x + left, y + top, land) : 0;
        return Math.Clamp(Math.Max(own[i] + wave, Fast * (Small - (own[i] + 1) / 2)), Weakest, Strongest);
    }

    // Gives a tile at least the hold with which its middle shows its own land, whatever the tiles around hold
    float Secure(int x, int y)
    {
        int i = x + y * wide, tile = IndexOf(x, y);
        float foe(int across, int down) => lands[tile + across + down * stride] == lands[tile] ? 0 : bent[i + across + down * wide];
        float west = foe(-1, 0), east = foe(1, 0), north = foe(0, -1), south = foe(0, 1);
        float least = Math.Max(
            Math.Max(Beside * (north + west) + Across * foe(-1, -1), Beside * (north + east) + Across * foe(1, -1)),
            Math.Max(Beside * (south + west) + Across * foe(-1, 1), Beside * (south + east) + Across * foe(1, 1)));
        float more = bent[i] - least;
        return Math.Min(Strongest, least + (more + MathF.Sqrt(more * more + Soft)) / 2);         // a hard limit would draw straight lines
    }
}
