using Loom.Drawing;
using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Loom.Raylib;

/// <summary>
/// What the ground's shaders read of each tile: its kind, its extras, how high the ground around it lies, which makes the sea deep or
/// shallow, and its share of sand. Rows count from the north.
/// </summary>
sealed unsafe class TileTexels : IDisposable
{
    /// <summary>The depth of the sea is a mean over 7 x 7 tiles.</summary>
    public const int DepthReach = 3;

    const byte Whole = 200, Spot = 230, Quiet = 255;        // all sand; a small spot; nothing but its own kind around
    const int Land = 12, Plant = 7 << 4, Snowing = 128, Around = (2 * DepthReach + 1) * (2 * DepthReach + 1);

    // How high the bed of each kind of sea lies, and of the same sea when it is dry; all land lies higher
    static readonly Dictionary<string, int> beds = new()
    {
        ["deep-ocean"] = 0, ["dry-deep-ocean"] = 0, ["ocean"] = 5, ["dry-ocean"] = 5, ["shallow-water"] = 9, ["dry-shallow-water"] = 9,
    };

    readonly int width, height;
    readonly int[] floors;                    // by kind
    readonly int sand, meadow, wood;          // kinds whose border is smoother than the tiles
    readonly int rock, snowyRock;             // kinds that carry mountains
    readonly Contents[] kindContents;         // by kind
    readonly byte[] kinds, extras;            // extras: mark + 8 for a shadow + 16 * cover in the far view,
                                              // + 128 if the mark is how much snow lies there
    readonly Contents[] contents;             // of each tile and those around it
    readonly byte[] upload;                   // room for the largest block of texels

    /// <param name="names">Those of the kinds of ground, in the order of their numbers.</param>
    public TileTexels(int width, int height, string[] names)
    {
        this.width = width;
        this.height = height;
        floors = [.. names.Select(name => beds.GetValueOrDefault(name, Land))];
        sand = Array.IndexOf(names, "sand");
        meadow = Array.IndexOf(names, "meadow");
        wood = Array.IndexOf(names, "forest-floor");
        rock = Array.IndexOf(names, "rock");
        snowyRock = Array.IndexOf(names, "snow-on-rock");
        kindContents = [.. names.Select(ContentsOfKind)];
        kinds = new byte[width * height];
        extras = new byte[width * height];
        contents = new Contents[width * height];
        upload = new byte[width * height * 4];
        Texture = Textures.New(width, height);
        Upload(new Box(0, 0, width, height));
    }

    public Texture2D Texture { get; }

    /// <summary>Changes a tile, and says whether anything of it is new.</summary>
    public bool Set(int x, int row, TileLook look)
    {
        int i = row * width + x;
        int mark = look.Snow > 0 ? Snowing | look.Snow : look.Mark;
        byte extra = (byte)(mark | (look.ShadowTile ? 8 : 0) | look.Cover << 4);
        if (kinds[i] == look.Kind && extras[i] == extra) return false;
        kinds[i] = look.Kind;
        extras[i] = extra;
        return true;
    }

    /// <summary>Whether the tile can carry a mountain.</summary>
    public bool IsRock(int x, int row)
    {
        int kind = KindAt(x, row);
        return kind == rock || kind == snowyRock;
    }

    /// <summary>How high the ground of the tile lies, as far as it counts for the depth of the sea around.</summary>
    public int BedOf(int x, int row) => floors[KindAt(x, row)];

    static Contents ContentsOfKind(string name) => name switch
    {
        "deep-ocean" or "ocean" or "shallow-water" => Contents.Sea,
        "acid" or "red-lava" or "orange-lava" or "yellow-lava" or "ice" => Contents.Land | Contents.Rare,
        _ when name.StartsWith("dry-", StringComparison.Ordinal) => Contents.Land | Contents.Rare,
        _ when name.StartsWith("snow-", StringComparison.Ordinal) => Contents.Land | Contents.Snow,
        _ => Contents.Land,
    };

    /// <summary>What can be seen on some tiles or one tile around them, except for mountains.</summary>
    public Contents ContentsOf(Box box)
    {
        var inside = box.Clip(new Box(0, 0, width, height));
        var all = inside == box ? Contents.None : Contents.Sea | Contents.Borders | Contents.Night;
        if (inside.IsEmpty) return all;
        for (int y = inside.Top; y < inside.Bottom; y++)
            foreach (var own in contents.AsSpan(y * width + inside.Left, inside.Width)) all |= own;
        return all;
    }

    int KindAt(int x, int y) => x < 0 || y < 0 || x >= width || y >= height ? 0 : kinds[y * width + x];

    int ExtrasAt(int x, int y) => x < 0 || y < 0 || x >= width || y >= height ? 0 : extras[y * width + x];

    bool IsGrass(int kind) => kind == meadow || kind == wood;

    /// <summary>Tells the graphics card about some tiles.</summary>
    public void Upload(Box box)
    {
        box = box.Clip(new Box(0, 0, width, height));
        // Each column keeps the sum of its floors, and the columns around a tile together say how high the ground lies there
        Span<int> columns = stackalloc int[box.Width + 2 * DepthReach];
        columns.Clear();
        int left = box.Left - DepthReach, next = 0;
        for (int y = box.Top - DepthReach; y < box.Top + DepthReach; y++) AddFloors(columns, left, y, 1);
        for (int y = box.Top; y < box.Bottom; y++)
        {
            AddFloors(columns, left, y + DepthReach, 1);
            int high = 0;
            foreach (int floor in columns[..(2 * DepthReach)]) high += floor;
            for (int x = box.Left; x < box.Right; x++)
            {
                high += columns[x - left + DepthReach];
                Write(upload.AsSpan(next, 4), x, y, high);
                next += 4;
                high -= columns[x - box.Left];
            }
            AddFloors(columns, left, y - DepthReach, -1);
        }
        fixed (byte* data = upload) UpdateTextureRec(Texture, new Rectangle(box.Left, box.Top, box.Width, box.Height), data);
    }

    void AddFloors(Span<int> columns, int left, int y, int times)
    {
        for (int i = 0; i < columns.Length; i++) columns[i] += times * floors[KindAt(left + i, y)];
    }

    void Write(Span<byte> texel, int x, int y, int high)
    {
        int kind = kinds[y * width + x];
        bool isQuiet = true;
        var seen = Contents.None;
        for (int b = y - 1; b <= y + 1; b++)
            for (int a = x - 1; a <= x + 1; a++)
            {
                int near = KindAt(a, b), extra = ExtrasAt(a, b);
                isQuiet &= near == kind && extra < Snowing;
                seen |= kindContents[near];
                if ((extra & Plant) != 0) seen |= Contents.Plants;
                if (extra >= Snowing) seen |= Contents.Snow;
            }
        texel[0] = (byte)kind;
        texel[1] = extras[y * width + x];
        texel[2] = (byte)(high * 255 / (Around * Land));
        texel[3] = isQuiet && kind != sand && !IsGrass(kind) ? Quiet : ShareOfSand(x, y, kind, isQuiet);
        contents[y * width + x] = texel[3] == Quiet ? seen : seen | Contents.Borders;
    }

    // Of the sand and grass of 5 x 5 tiles, where the tile itself counts half; the smallest spots stay what they are
    byte ShareOfSand(int x, int y, int kind, bool isQuiet)
    {
        int sandy = 0, grass = 0;
        for (int b = y - 2; b <= y + 2; b++)
            for (int a = x - 2; a <= x + 2; a++)
            {
                int near = KindAt(a, b);
                if (near == sand) sandy++;
                else if (IsGrass(near)) grass++;
            }
        if (isQuiet && (sandy == 0 || grass == 0)) return Quiet;
        float around = sandy == 0 ? 0 : (float)sandy / (sandy + grass);
        if (kind == sand && around < 0.3f || IsGrass(kind) && around > 0.7f) return Spot;
        return (byte)(Whole * (kind == sand ? (1 + around) / 2 : IsGrass(kind) ? around / 2 : around));
    }

    public void Dispose() => UnloadTexture(Texture);
}
