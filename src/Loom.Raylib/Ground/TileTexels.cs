using Loom.Drawing;
using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Loom.Raylib.Ground;

/// <summary>
/// What the ground's shaders read of each tile: its kind, its extras, how high the ground around it lies, which makes the sea deep or
/// shallow, and how strongly it holds its borders. Rows count from the north.
/// </summary>
sealed unsafe class TileTexels : IDisposable
{
    /// <summary>How far away a tile can change the texels of others.</summary>
    public const int Reach = BorderHolds.Reach;

    // The depth of the sea is a mean over 7 x 7 tiles
    const int Wide = 3, Around = (2 * Wide + 1) * (2 * Wide + 1);
    const int Plant = 15 << 4;

    readonly int width, height;
    readonly GroundKind[] looks;              // by kind
    readonly Contents[] kindContents;         // by kind
    readonly byte[] kinds, extras;            // extras: mark + 8 for a shadow + 16 * cover in the far view
    readonly Contents[] contents;             // of each tile and those around it
    readonly uint[] texels;                   // as the graphics card has them
    readonly uint[] upload;                   // room for the largest block of them
    readonly BorderHolds holds;

    public TileTexels(int width, int height, GroundKind[] looks)
    {
        this.width = width;
        this.height = height;
        this.looks = looks;
        kindContents = [.. looks.Select(look => ContentsOf(look.Sort))];
        kinds = new byte[width * height];
        extras = new byte[width * height];
        contents = new Contents[width * height];
        texels = new uint[width * height];
        upload = new uint[width * height];
        holds = new BorderHolds(width, height, [.. looks.Select(look => look.IsWild)], [.. looks.Select(look => look.HasMountains)]);
        Texture = Textures.New(width, height);
        Upload(new Box(0, 0, width, height));
    }

    public Texture2D Texture { get; }

    /// <summary>Changes a tile, and says whether anything of it is new.</summary>
    public bool Set(int x, int row, TileLook look)
    {
        int i = row * width + x;
        byte extra = (byte)(look.Mark | (look.ShadowTile ? 8 : 0) | look.Cover << 4);
        if (kinds[i] == look.Kind && extras[i] == extra) return false;
        kinds[i] = look.Kind;
        extras[i] = extra;
        holds.Set(x, row, looks[look.Kind].Land, look.Kind);
        return true;
    }

    /// <summary>Whether the tile can carry a mountain.</summary>
    public bool IsRock(int x, int row) => looks[KindAt(x, row)].HasMountains;

    /// <summary>How high the ground of the tile lies, as far as it counts for the depth of the sea around.</summary>
    public int BedOf(int x, int row) => looks[KindAt(x, row)].Bed;

    static Contents ContentsOf(GroundSort sort) => sort switch
    {
        GroundSort.Sea => Contents.Sea,
        GroundSort.Soil or GroundSort.Grass => Contents.Land,
        GroundSort.Snow => Contents.Land | Contents.Snow,
        _ => Contents.Land | Contents.Rare,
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

    /// <summary>
    /// Tells the graphics card about some changed tiles and about those around, and returns the box of all whose texels have changed.
    /// </summary>
    public Box Update(Box changed) => Upload(changed.Grow(Wide).Join(holds.Update(changed)));

    Box Upload(Box box)
    {
        box = box.Clip(new Box(0, 0, width, height));
        Box seen = default;
        // How deep the sea is follows from how high the ground lies on average in the 7 x 7 tiles around (a box blur). So that not all 49
        // must be added up for each tile, "columns" has the sum of 7 tiles for each column, and "high" the sum of 7 columns. A step to the
        // next tile only adds what comes into the square and takes away what leaves it
        Span<int> columns = stackalloc int[box.Width + 2 * Wide];
        columns.Clear();
        int left = box.Left - Wide, next = 0;
        for (int y = box.Top - Wide; y < box.Top + Wide; y++) AddBeds(columns, left, y, 1);
        for (int y = box.Top; y < box.Bottom; y++)
        {
            AddBeds(columns, left, y + Wide, 1);
            int high = 0;
            foreach (int column in columns[..(2 * Wide)]) high += column;
            for (int x = box.Left; x < box.Right; x++)
            {
                high += columns[x - left + Wide];
                uint texel = upload[next++] = Find(x, y, high);
                if (texel != texels[x + y * width]) seen = seen.Join(new Box(x, y, x + 1, y + 1));
                texels[x + y * width] = texel;
                high -= columns[x - box.Left];
            }
            AddBeds(columns, left, y - Wide, -1);
        }
        fixed (uint* data = upload) UpdateTextureRec(Texture, new Rectangle(box.Left, box.Top, box.Width, box.Height), data);
        return seen;
    }

    void AddBeds(Span<int> columns, int left, int y, int times)
    {
        for (int i = 0; i < columns.Length; i++) columns[i] += times * BedOf(left + i, y);
    }

    uint Find(int x, int y, int high)
    {
        int kind = kinds[y * width + x];
        var seen = Contents.None;
        bool isInsideRock = true;
        for (int b = y - 1; b <= y + 1; b++)
            for (int a = x - 1; a <= x + 1; a++)
            {
                int near = KindAt(a, b);
                seen |= kindContents[near];
                isInsideRock &= looks[near].HasMountains;
                if (near != kind) seen |= Contents.Borders;
                if ((ExtrasAt(a, b) & Plant) != 0) seen |= Contents.Plants;
            }
        contents[y * width + x] = seen;
        int depth = high * 255 / (Around * GroundKind.Shore);
        // On rock the last bit of the depth says whether the tile lies at the edge of the rock, for vote.glsl. One bit can't be seen in the
        // sea beside it
        if (looks[kind].HasMountains) depth = depth & ~1 | (isInsideRock ? 0 : 1);
        return (uint)(kind | extras[y * width + x] << 8 | depth << 16 | holds[x, y] << 24);
    }

    public void Dispose() => UnloadTexture(Texture);
}
