using System.Text.Json;
using Loom.Drawing;
using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Loom.Raylib;

/// <summary>
/// Paints the ground on the graphics card. Two passes paint the visible piece of world into a picture at art resolution (first which kind
/// owns each pixel, then its colour); the picture goes to the screen by the whole zoom step. Only new strips, changed tiles and the moving
/// sea are painted again. Tile rows count from the north here, as rows of pictures do.
/// </summary>
sealed unsafe class GroundPainter : IGround
{
    const int Rim = 8;                        // pass 2 looks up to 8 pixels around
    const int Slack = 32;                     // picture pixels around the view: scrolling less than this paints nothing
    const int Chunk = 16;                     // tiles; changes are collected by chunk
    const int Bands = 4;                      // the sea moves in one band of the picture after the other
    const byte Whole = 200, Spot = 230, Quiet = 255;        // all sand; a small spot; nothing but its own kind around
    const int DepthReach = 4;                 // the far sea's depth is a mean over 9 x 9 tiles

    // How high the bed of each kind of sea lies, and of the same sea when it is dry; all land lies higher
    static readonly Dictionary<string, int> beds = new()
    {
        ["deep-ocean"] = 0, ["dry-deep-ocean"] = 0, ["ocean"] = 5, ["dry-ocean"] = 5, ["shallow-water"] = 9, ["dry-shallow-water"] = 9,
    };
    const int Land = 12;

    readonly int[] floors;                    // by kind
    readonly int sand, meadow, wood;          // kinds whose border is smoother than the tiles
    readonly int rock, snowyRock;             // kinds that carry mountains
    readonly byte[] kinds, extras;            // kind; mark + 8 for a shadow + 16 * cover in the far view
    readonly bool[] changed;                  // by chunk
    readonly List<int> changedChunks = [];
    readonly List<PixelBox> stale = [];       // pieces of the picture to paint again
    readonly byte[] upload;                   // room for the largest block of texels
    readonly int chunksWide;
    readonly Texture2D tiles, ground, far, noise;
    readonly PaintPass nearVote, nearPaint, farVote, farPaint;
    readonly TileCover cover;
    readonly Mountains mountains;
    RenderTexture2D votes, picture, spareVotes, sparePicture;
    PixelBox painted;                         // the painted piece of world, in picture pixels; right only inside its rim
    float scale;                              // picture pixels a tile
    double waveTime;
    int band;
    bool isRockChanged;

    public GroundPainter(int width, int height, string folder)
    {
        (Width, Height) = (width, height);
        using var list = JsonDocument.Parse(File.ReadAllBytes(Path.Combine(folder, "ground.json")));
        string?[] names = [.. list.RootElement.EnumerateArray().Select(name => name.GetString())];
        floors = [.. names.Select(name => beds.GetValueOrDefault(name!, Land))];
        (sand, meadow, wood) = (Array.IndexOf(names, "sand"), Array.IndexOf(names, "meadow"), Array.IndexOf(names, "forest-floor"));
        rock = Array.IndexOf(names, "rock");
        snowyRock = Array.IndexOf(names, "snow-on-rock");
        (kinds, extras) = (new byte[width * height], new byte[width * height]);
        chunksWide = (width + Chunk - 1) / Chunk;
        changed = new bool[chunksWide * ((height + Chunk - 1) / Chunk)];
        upload = new byte[width * height * 4];
        tiles = Textures.New(width, height);
        Upload(new PixelBox(0, 0, width, height));
        ground = LoadTexture(Path.Combine(folder, "ground.png"));
        far = LoadTexture(Path.Combine(folder, "far.png"));
        noise = LoadTexture(Path.Combine(folder, "noise.png"));
        SetTextureFilter(noise, TextureFilter.Bilinear);    // whole texels are fetched all the same
        mountains = new Mountains(width, height, (x, row) => IsRock(KindAt(x, row)));

        string read(string name) => File.ReadAllText(Path.Combine(folder, name));
        string common = read("palette.glsl") + read("kinds.glsl"), withMountains = common + read("mountains.glsl");
        PaintPass load(string name) => new(name, withMountains + read(name + ".fs"), ground, far, noise, tiles, mountains.Texture);
        nearVote = load("near-vote");
        nearPaint = load("near-paint");
        farVote = load("far-vote");
        farPaint = load("far-paint");
        cover = new TileCover(width, height, common + read("cover.fs"), noise);
    }

    public int Width { get; }
    public int Height { get; }

    bool Near => scale >= IGround.ArtPixels;

    // Seconds between two looks of the sea; from far away it hardly moves
    double WaveStep => Near ? 0.1 : 0.4;

    public void Set(int x, int y, TileLook look)
    {
        int row = Height - 1 - y, i = row * Width + x;
        byte extra = (byte)(look.Mark | (look.ShadowTile ? 8 : 0) | look.Cover << 4);
        if (kinds[i] == look.Kind && extras[i] == extra) return;
        isRockChanged |= IsRock(kinds[i]) != IsRock(look.Kind);
        (kinds[i], extras[i]) = (look.Kind, extra);
        int chunk = x / Chunk + row / Chunk * chunksWide;
        if (changed[chunk]) return;
        changed[chunk] = true;
        changedChunks.Add(chunk);
    }

    public void Trace(int x, int y, TileTrace trace) => cover.Set(x, Height - 1 - y, trace);

    public void Draw(ICanvas canvas, Vector2 center, float pixelsPerTile, double time)
    {
        float newScale = pixelsPerTile >= IGround.ArtPixels ? IGround.ArtPixels : Math.Max(1f, pixelsPerTile);
        // Below 1 pixel a tile the picture is shrunk
        float zoom = pixelsPerTile >= IGround.ArtPixels ? (int)(pixelsPerTile / IGround.ArtPixels) : pixelsPerTile / newScale;
        int screenWidth = canvas.Size.x, screenHeight = canvas.Size.y;
        double centerX = center.X + 0.5, centerY = Height - 0.5 - center.Y;         // the centre of a tile is its whole number
        double viewX = centerX * newScale - screenWidth / zoom / 2, viewY = centerY * newScale - screenHeight / zoom / 2;
        int x = (int)Math.Floor(viewX), y = (int)Math.Floor(viewY);
        var view = new PixelBox(x, y, x + (int)Math.Ceiling(screenWidth / zoom) + 1, y + (int)Math.Ceiling(screenHeight / zoom) + 1);
        Refresh(view, newScale, time);

        SetTextureFilter(picture.Texture, zoom < 1 ? TextureFilter.Bilinear : TextureFilter.Point);
        // Whole screen pixels, so that the picture glides without wobbling
        float fromX = (float)Math.Floor((viewX - painted.Left) * zoom + 0.5) / zoom;
        float fromY = (float)Math.Floor((viewY - painted.Top) * zoom + 0.5) / zoom;
        Rlgl.DrawRenderBatchActive();
        Rlgl.DisableColorBlend();
        DrawTexturePro(picture.Texture, new(fromX, fromY, screenWidth / zoom, screenHeight / zoom), new(0, 0, screenWidth, screenHeight),
            Vector2.Zero, 0, Raylib_cs.Color.White);
        Rlgl.DrawRenderBatchActive();
        Rlgl.EnableColorBlend();
        cover.Draw(viewX / newScale, viewY / newScale, newScale * zoom, screenWidth, screenHeight, time);
        ((RaylibCanvas)canvas).Resume();
    }

    void Refresh(PixelBox view, float newScale, double time)
    {
        var wanted = view.Grow(Slack + Rim);
        bool anew = newScale != scale || wanted.Width != painted.Width || wanted.Height != painted.Height;
        scale = newScale;
        anew |= RefreshTiles(!anew, time);
        if (anew)
        {
            painted = wanted;
            MakeRoom();
            Paint(painted, time);
        }
        else if (!painted.Grow(-Rim).Holds(view)) Scroll(wanted, time);
        else if (time - waveTime >= WaveStep / Bands || time < waveTime)
        {
            int step = painted.Height / Bands + 1, top = painted.Top + band * step;
            Colour(new PixelBox(painted.Left, top, painted.Right, top + step).Clip(painted.Grow(-Rim)), fresh: false, time);
            (waveTime, band) = (Math.Clamp(waveTime + WaveStep / Bands, time - WaveStep, time), (band + 1) % Bands);
        }
    }

    // Uploads changed chunks and paints them again; true if that is so much that everything should be painted
    bool RefreshTiles(bool paint, double time)
    {
        if (changedChunks.Count == 0) return false;
        stale.Clear();
        bool most = changedChunks.Count * Chunk * Chunk * 4 > Width * Height;
        if (most) Refresh(new PixelBox(0, 0, Width, Height));
        foreach (int chunk in changedChunks)
        {
            if (!most) Refresh(ChunkBox(chunk));
            stale.Add(Seen(chunk));
            changed[chunk] = false;
        }
        changedChunks.Clear();
        isRockChanged = false;

        stale.RemoveAll(box => box.IsEmpty);
        bool everything = stale.Count > 12 || stale.Sum(box => box.Area) * 2 > painted.Area;
        if (paint && !everything)
            foreach (var box in stale) Paint(box, time);
        return everything;
    }

    void Refresh(PixelBox box)
    {
        Upload(box.Grow(DepthReach));
        if (isRockChanged) stale.Add(Pixels(mountains.Update(box)));
    }

    PixelBox ChunkBox(int chunk)
    {
        int x = chunk % chunksWide * Chunk, y = chunk / chunksWide * Chunk;
        return new(x, y, x + Chunk, y + Chunk);
    }

    // The pixels on which a chunk can be seen
    PixelBox Seen(int chunk) => Pixels(ChunkBox(chunk).Grow(Near ? 2 : DepthReach + 2));

    PixelBox Pixels(PixelBox tiles)
    {
        int pixel(int tile) => (int)(tile * scale);
        return new PixelBox(pixel(tiles.Left), pixel(tiles.Top), pixel(tiles.Right) + 1, pixel(tiles.Bottom) + 1).Clip(painted);
    }

    int KindAt(int x, int y) => x < 0 || y < 0 || x >= Width || y >= Height ? 0 : kinds[y * Width + x];

    bool IsRock(int kind) => kind == rock || kind == snowyRock;
    bool IsGrass(int kind) => kind == meadow || kind == wood;

    // Of the sand and grass of 5 x 5 tiles, where the tile itself counts half; the smallest spots stay what they are
    byte ShareOfSand(int x, int y, int kind, bool quiet)
    {
        int sandy = 0, grass = 0;
        for (int b = y - 2; b <= y + 2; b++)
            for (int a = x - 2; a <= x + 2; a++)
            {
                int near = KindAt(a, b);
                if (near == sand) sandy++;
                else if (IsGrass(near)) grass++;
            }
        if (quiet && (sandy == 0 || grass == 0)) return Quiet;
        float around = sandy == 0 ? 0 : (float)sandy / (sandy + grass);
        if (kind == sand && around < 0.3f || IsGrass(kind) && around > 0.7f) return Spot;
        return (byte)(Whole * (kind == sand ? (1 + around) / 2 : IsGrass(kind) ? around / 2 : around));
    }

    // Texel of a tile: kind, extras, mean depth, share of sand
    void Upload(PixelBox box)
    {
        var (x0, y0, x1, y1) = box.Clip(new PixelBox(0, 0, Width, Height));
        Span<int> columns = stackalloc int[x1 - x0 + 2 * DepthReach];       // sums of 9 depths, one a column
        columns.Clear();
        for (int c = 0; c < columns.Length; c++)
            for (int y = -DepthReach; y < DepthReach; y++) columns[c] += floors[KindAt(x0 + c - DepthReach, y0 + y)];
        for (int y = y0, o = 0; y < y1; y++)
        {
            for (int c = 0; c < columns.Length; c++) columns[c] += floors[KindAt(x0 + c - DepthReach, y + DepthReach)];
            int sum = 0;
            for (int c = 0; c < 2 * DepthReach; c++) sum += columns[c];
            for (int x = x0; x < x1; x++, o += 4)
            {
                int kind = kinds[y * Width + x];
                bool quiet = true;
                for (int b = -1; b <= 1; b++)
                    for (int a = -1; a <= 1; a++) quiet &= KindAt(x + a, y + b) == kind;
                sum += columns[x - x0 + 2 * DepthReach];
                upload[o] = (byte)kind;
                upload[o + 1] = extras[y * Width + x];
                upload[o + 2] = (byte)(sum * 255 / (81 * Land));
                upload[o + 3] = quiet && kind != sand && !IsGrass(kind) ? Quiet : ShareOfSand(x, y, kind, quiet);
                sum -= columns[x - x0];
            }
            for (int c = 0; c < columns.Length; c++) columns[c] -= floors[KindAt(x0 + c - DepthReach, y - DepthReach)];
        }
        fixed (byte* data = upload) UpdateTextureRec(tiles, new Rectangle(x0, y0, x1 - x0, y1 - y0), data);
    }

    void MakeRoom()
    {
        int w = Math.Max(painted.Width, picture.Texture.Width), h = Math.Max(painted.Height, picture.Texture.Height);
        if (w == picture.Texture.Width && h == picture.Texture.Height) return;
        UnloadPictures();
        (votes, picture) = (LoadRenderTexture(w, h), LoadRenderTexture(w, h));
        (spareVotes, sparePicture) = (LoadRenderTexture(w, h), LoadRenderTexture(w, h));
    }

    // Takes over what is painted already and paints only the new strips
    void Scroll(PixelBox wanted, double time)
    {
        var old = painted;
        var kept = old.Clip(wanted);
        painted = wanted;
        if (kept.IsEmpty)
        {
            Paint(wanted, time);
            return;
        }
        (votes, spareVotes, picture, sparePicture) = (spareVotes, votes, sparePicture, picture);
        Keep(spareVotes, votes, kept, old);
        Keep(sparePicture, picture, kept, old);
        kept = kept.Grow(-Rim);
        Paint(wanted with { Bottom = kept.Top }, time);
        Paint(wanted with { Top = kept.Bottom }, time);
        Paint(new PixelBox(wanted.Left, kept.Top, kept.Left, kept.Bottom), time);
        Paint(new PixelBox(kept.Right, kept.Top, wanted.Right, kept.Bottom), time);
    }

    void Keep(RenderTexture2D from, RenderTexture2D to, PixelBox kept, PixelBox old)
    {
        SetTextureFilter(from.Texture, TextureFilter.Point);
        BeginTextureMode(to);
        Rlgl.DisableColorBlend();
        var source = new Rectangle(kept.Left - old.Left, kept.Top - old.Top, kept.Width, -kept.Height);
        DrawTexturePro(from.Texture, source, Place(kept), Vector2.Zero, 0, Raylib_cs.Color.White);
        Rlgl.DrawRenderBatchActive();
        Rlgl.EnableColorBlend();
        EndTextureMode();
    }

    // Both passes over a piece of the picture
    void Paint(PixelBox box, double time)
    {
        box = box.Clip(painted.Grow(-Rim));
        if (box.IsEmpty) return;
        Run(Near ? nearVote : farVote, votes, tiles, box.Grow(Rim), fresh: true, time);
        Colour(box, fresh: true, time);
    }

    void Colour(PixelBox box, bool fresh, double time)
    {
        if (!box.IsEmpty) Run(Near ? nearPaint : farPaint, picture, votes.Texture, box, fresh, time);
    }

    void Run(PaintPass pass, RenderTexture2D target, Texture2D source, PixelBox box, bool fresh, double time)
    {
        pass.Prepare(painted, Width, Height, scale, fresh, time);
        BeginTextureMode(target);                           // never cleared: what is not painted stays
        Rlgl.DisableColorBlend();
        pass.Draw(source, Place(box));
        Rlgl.EnableColorBlend();
        EndTextureMode();
    }

    // Row 0 of the pictures is the north, but render textures are counted from the other end
    Rectangle Place(PixelBox box) =>
        new(box.Left - painted.Left, picture.Texture.Height - (box.Bottom - painted.Top), box.Width, box.Height);

    void UnloadPictures()
    {
        if (picture.Id == 0) return;
        foreach (var old in (ReadOnlySpan<RenderTexture2D>)[votes, picture, spareVotes, sparePicture]) UnloadRenderTexture(old);
    }

    public void Dispose()
    {
        UnloadPictures();
        foreach (var texture in (ReadOnlySpan<Texture2D>)[tiles, ground, far, noise]) UnloadTexture(texture);
        foreach (var pass in (ReadOnlySpan<PaintPass>)[nearVote, nearPaint, farVote, farPaint]) pass.Dispose();
        cover.Dispose();
        mountains.Dispose();
    }
}
