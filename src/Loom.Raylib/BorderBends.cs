using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Loom.Raylib;

/// <summary>
/// How far the borders of wild land are bent on each tile. Generated land often has a border that is straight over many tiles, and the noise
/// of the shaders is too fine to hide that. These bends are wide, and the same near and far. Coasts, roads, fields and bare soil, on which
/// people build, follow their tiles, and so does the edge of rock, since mountains stand up to it. Rows count from the north.
/// </summary>
sealed unsafe class BorderBends : IDisposable
{
    /// <summary>How far away a tile can change the bends of others, in tiles.</summary>
    public const int Reach = 2;

    const int Period = 64;                      // tiles after which the bends repeat
    const byte Straight = 128, Most = 127;

    enum Land : byte { Fixed, Grass, Sand, Hill, Rock }

    static readonly (sbyte East, sbyte South)[] waves = MakeWaves();

    readonly int width, height;
    readonly Land[] kindLands;                  // by kind
    readonly (Land Land, byte Kind)[] tiles;    // with a rim of fixed ones around the map
    readonly byte[] upload;                     // room for the largest block of texels

    /// <param name="names">Those of the kinds of ground, in the order of their numbers.</param>
    public BorderBends(int width, int height, string[] names)
    {
        this.width = width;
        this.height = height;
        kindLands = [.. names.Select(LandOf)];
        tiles = new (Land, byte)[(width + 2 * Reach) * (height + 2 * Reach)];
        upload = new byte[width * height * 4];
        Texture = Textures.New(width, height, new Raylib_cs.Color(Straight, Straight, (byte)0, (byte)0));
        SetTextureFilter(Texture, TextureFilter.Bilinear);
        SetTextureWrap(Texture, TextureWrap.Clamp);
    }

    public Texture2D Texture { get; }

    // Snow doesn't change the land, or borders would jump when it falls
    static Land LandOf(string name) => name switch
    {
        "meadow" or "forest-floor" or "snow-on-soil" => Land.Grass,
        "sand" or "snow-on-sand" => Land.Sand,
        "hill" or "snow-on-hill" => Land.Hill,
        "rock" or "snow-on-rock" => Land.Rock,
        _ => Land.Fixed,
    };

    static (sbyte, sbyte)[] MakeWaves()
    {
        // A border from west to east is bent to the north and south, in waves of about ten tiles
        static float wave(float along, float across)
        {
            float sine(int alongs, int acrosses, float start) =>
                MathF.Sin((along * alongs + across * acrosses) * MathF.Tau / Period + start);
            return 0.8f * sine(6, 0, 1.2f * sine(3, 2, 1) + 0.8f * sine(-2, 4, 2)) + 0.2f * sine(17, 6, 0);
        }
        var made = new (sbyte, sbyte)[Period * Period];
        for (int i = 0; i < made.Length; i++)
        {
            int x = i % Period, y = i / Period;
            made[i] = ((sbyte)(Most * wave(y, x)), (sbyte)(Most * wave(x, y + Period / 3)));
        }
        return made;
    }

    int IndexOf(int x, int row) => x + Reach + (row + Reach) * (width + 2 * Reach);

    public void Set(int x, int row, byte kind, bool isSnowing)
    {
        var land = kindLands[kind];
        tiles[IndexOf(x, row)] = (land == Land.Fixed && isSnowing ? Land.Grass : land, kind);
    }

    /// <summary>Tells the graphics card about some tiles.</summary>
    public void Upload(Box box)
    {
        box = box.Clip(new Box(0, 0, width, height));
        int next = 0;
        for (int y = box.Top; y < box.Bottom; y++)
            for (int x = box.Left; x < box.Right; x++)
            {
                var (east, south) = waves[x % Period + y % Period * Period];
                int free = FreedomOf(IndexOf(x, y));
                upload[next] = (byte)(Straight + free * east / 8);
                upload[next + 1] = (byte)(Straight + free * south / 8);
                next += 4;
            }
        fixed (byte* data = upload) UpdateTextureRec(Texture, new Rectangle(box.Left, box.Top, box.Width, box.Height), data);
    }

    // From 0, where borders follow the tiles, to 8
    int FreedomOf(int tile)
    {
        var (own, kind) = tiles[tile];
        if (own == Land.Fixed) return 0;
        int free = 8, alike = 0, stride = width + 2 * Reach;
        for (int b = -Reach; b <= Reach; b++)
            for (int a = -Reach; a <= Reach; a++)
            {
                var (other, otherKind) = tiles[tile + a + b * stride];
                if (otherKind == kind) alike++;
                if (other == own) continue;
                bool isBeside = a is >= -1 and <= 1 && b is >= -1 and <= 1, isFixed = other is Land.Fixed or Land.Rock || own == Land.Rock;
                // A tree at the edge of a wood must not seem to stand on a hill
                free = Math.Min(free, isFixed ? isBeside ? 0 : 4 : isBeside ? 3 : 6);
            }
        // The smallest patches stay where they are
        return alike <= 4 ? 0 : alike <= 8 ? free / 2 : free;
    }

    public void Dispose() => UnloadTexture(Texture);
}
