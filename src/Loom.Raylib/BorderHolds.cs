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

    // How far straight borders wind, and how soon they stop where they slope
    const float Wave = 0.25f, Slope = 6, Level = 1.2f;
    // Small patches would vanish on slopes. Where less than this share of the land around is theirs, they hold fast
    const float Small = 0.46f, Fast = 3.5f;
    const float Inside = 0.95f;                 // who holds more has only its own ground around
    const float Blunt = 0.3f;                   // so much of its hold a tile keeps at a corner, which becomes round
    const float Made = 0.15f;                   // what people have made holds more, or a road would break where it goes aslant
    const float Weakest = 0.04f, Strongest = 1.6f;
    // How much of a vote the tiles beside and across from a tile have at the rim of its middle, with some room for the noise of the shader
    const float Beside = 0.16f, Across = 0.022f, Soft = 0.0001f;

    const int Period = 64;                      // tiles after which the waves repeat
    static readonly float[] waves = MakeWaves();

    readonly int width, height, stride;
    readonly bool[] isWild;                     // by land and by kind
    // Land and kind of each tile, with a rim of sea, which is 0 for both, and the kinds for which the holds were found
    readonly byte[] lands, kinds, known;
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
        kinds = new byte[lands.Length];
        known = new byte[lands.Length];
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

    public void Set(int x, int row, byte land, byte kind)
    {
        int tile = x + Rim + (row + Rim) * stride;
        lands[tile] = land;
        kinds[tile] = kind;
    }

    /// <summary>Finds the holds around some tiles anew if the land of one has changed.</summary>
    public void Update(Box changed)
    {
        bool isChanged = false;
        for (int y = changed.Top; y < changed.Bottom; y++)
        {
            int row = changed.Left + Rim + (y + Rim) * stride;
            ReadOnlySpan<byte> now = kinds.AsSpan(row, changed.Width);
            isChanged |= !now.SequenceEqual(known.AsSpan(row, changed.Width));
            now.CopyTo(known.AsSpan(row));
        }
        if (isChanged) Find(changed.Grow(Reach).Clip(new Box(0, 0, width, height)));
    }

    void Find(Box box)
    {
        for (int top = box.Top; top < box.Bottom; top += Band) FindBand(box with { Top = top, Bottom = Math.Min(top + Band, box.Bottom) });
    }

    void FindBand(Box box)
    {
        Begin(box.Grow(Rim));
        // Borders between lands come last, so that what grows on a land hardly changes them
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
                if (own[x + y * wide] < Inside) bent[x + y * wide] = Bend(grounds, x, y);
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

    // Lets straight borders wind and cuts corners round, but small patches hold fast
    float Bend(byte[] grounds, int x, int y)
    {
        int i = x + y * wide, tile = IndexOf(x, y);
        float across = MathF.Abs(east[i] * own[i + 1] - east[i - 1] * own[i - 1]);
        float down = MathF.Abs(south[i] * own[i + wide] - south[i - wide] * own[i - wide]);
        float slope = MathF.Min(across, down) / (MathF.Max(across, down) + 0.01f);
        float wave = isWild[grounds[tile]] ? Wave * Math.Clamp(Level - Slope * slope, 0, 1) * WaveAt(x + left, y + top, grounds[tile]) : 0;
        float hold = Math.Max(own[i] + wave, Fast * (Small - (own[i] + 1) / 2)) + (isWild[grounds[tile]] ? 0 : Made);
        return Math.Clamp(IsCorner(grounds, tile) ? hold * Blunt : hold, Weakest, Strongest);
    }

    // Whether two tiles beside this one belong to others, and lie in a corner of its own ground
    bool IsCorner(byte[] grounds, int tile)
    {
        bool isOwn(int x, int y) => grounds[tile + x + y * stride] == grounds[tile];
        bool isAt(int x, int y) => !isOwn(x, 0) && !isOwn(0, y) && (isOwn(-x, y) || isOwn(x, -y));
        return isAt(-1, -1) || isAt(1, -1) || isAt(-1, 1) || isAt(1, 1);
    }

    // Gives a tile at least the hold with which its middle shows its own land, whatever the tiles around hold
    float Secure(int x, int y)
    {
        int i = x + y * wide, tile = IndexOf(x, y);
        float foe(int across, int down) => kinds[tile + across + down * stride] == kinds[tile] ? 0 : bent[i + across + down * wide];
        float west = foe(-1, 0), east = foe(1, 0), north = foe(0, -1), south = foe(0, 1);
        float least = Math.Max(
            Math.Max(Beside * (north + west) + Across * foe(-1, -1), Beside * (north + east) + Across * foe(1, -1)),
            Math.Max(Beside * (south + west) + Across * foe(-1, 1), Beside * (south + east) + Across * foe(1, 1)));
        float more = bent[i] - least;
        return Math.Min(Strongest, least + (more + MathF.Sqrt(more * more + Soft)) / 2);         // a hard limit would draw straight lines
    }
}
