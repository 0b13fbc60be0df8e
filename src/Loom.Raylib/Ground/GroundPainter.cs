using System.Runtime.InteropServices;
using Loom.Drawing;
using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Loom.Raylib.Ground;

/// <summary>
/// Paints the ground on the graphics card. Two passes paint the visible piece of world into a picture at art resolution (first which kind
/// owns each pixel, then its colour); the picture then goes to the screen, enlarged by a whole number in the near view. Only new strips,
/// changed tiles and the moving sea are painted again (dirty rectangles), and each piece by the cheapest shader that knows all that is seen
/// there. Tile rows count from the north here, as rows of pictures do.
/// </summary>
sealed class GroundPainter : IGround
{
    const int Rim = 8;                        // pass 2 looks up to 8 pixels around
    const int Slack = 32;                     // picture pixels around the view: scrolling less than this paints nothing
    const int TileReach = 2;                  // a texel counts up to so many tiles away: plants of the far view reach out of their tile
    const int Chunk = 16;                     // tiles; changes are collected by chunk
    const int Beyond = 10_000;                // tiles; more than any view shows outside the world
    const int Bands = 4;                      // the sea moves in one band of the picture after the other
    const int Piece = 32;                     // least width of the pieces for which the cheapest shader is chosen, in picture pixels
    const int Block = 4;                      // without a graphics card, blocks of 4 x 4 pixels are painted; pieces that cut them cost more

    // The sorts of ground that have shaders of their own
    const Contents OpenSea = Contents.Sea | Contents.Borders | Contents.Night;
    const Contents CalmLand = Contents.Land | Contents.Plants | Contents.Snow | Contents.Rare;
    const Contents Lowland = Contents.Sea | Contents.Land | Contents.Borders | Contents.Plants;
    const Contents Highland = Lowland | Contents.Snow | Contents.Mountains;
    static readonly Contents[] nearSorts = [OpenSea | Contents.Plants, CalmLand, Lowland, Highland, Contents.All];
    static readonly Contents[] farSorts = [OpenSea, Lowland, Highland, Contents.All];

    readonly Box[] changed;                   // by chunk: the tiles that have changed
    readonly List<int> changedChunks = [];
    readonly List<Box> stale = [];            // pieces of the picture to paint again
    readonly int chunksWide;
    readonly TileTexels tiles;
    readonly Texture2D ground, far, noise;
    readonly PaintPass nearVote, nearPaint, farVote, farPaint;
    readonly TracePainter traces;
    readonly Mountains mountains;
    readonly Func<Box, Rectangle> place;      // kept, since a new delegate for each picture would be garbage
    RenderTexture2D votes, picture, spareVotes, sparePicture;
    Box painted;                              // the painted piece of world, in picture pixels; correct only inside its rim
    float scale;                              // picture pixels per tile
    double waveTime;
    int band;
    bool isRockChanged;

    public GroundPainter(int width, int height, string folder)
    {
        Width = width;
        Height = height;
        place = Place;
        tiles = new TileTexels(width, height, GroundKind.Read(folder));
        chunksWide = (width + Chunk - 1) / Chunk;
        changed = new Box[chunksWide * ((height + Chunk - 1) / Chunk)];
        ground = LoadTexture(Path.Combine(folder, "ground.png"));
        far = LoadTexture(Path.Combine(folder, "far.png"));
        noise = LoadTexture(Path.Combine(folder, "noise.png"));
        SetTextureFilter(noise, TextureFilter.Bilinear);    // for texture() in shaders; texelFetch() ignores it
        mountains = new Mountains(width, height, tiles.IsRock);

        string read(string name) => File.ReadAllText(Path.Combine(folder, name));
        string common = read("palette.glsl") + read("kinds.glsl"), withMountains = common + Mountains.Constants + read("mountains.glsl");
        (string, Texture2D)[] textures =
        [
            ("ground", ground), ("far", far), ("noise", noise), ("map", tiles.Texture), ("summits", mountains.Texture),
        ];
        PaintPass load(string name, Contents[] sorts) => new(name, withMountains + read(name + ".fs"), sorts, textures);
        withMountains += read("vote.glsl");
        nearVote = load("near-vote", nearSorts);
        nearPaint = load("near-paint", nearSorts);
        withMountains += read("far-plants.glsl");
        farVote = load("far-vote", farSorts);
        farPaint = load("far-paint", farSorts);
        traces = new TracePainter(width, height, PaintShader.Constants(Contents.All) + common + read("trace.fs"), noise);
    }

    public int Width { get; }
    public int Height { get; }

    bool IsNear => scale >= IGround.ArtPixels;
    PaintPass Vote => IsNear ? nearVote : farVote;
    PaintPass Colour => IsNear ? nearPaint : farPaint;

    // Seconds until the whole sea has moved on; in the far view it hardly moves
    double WaveStep => IsNear ? 0.1 : 0.4;

    public void Set(int x, int y, TileLook look)
    {
        int row = Height - 1 - y;
        bool wasRock = tiles.IsRock(x, row);
        if (!tiles.Set(x, row, look)) return;
        isRockChanged |= tiles.IsRock(x, row) != wasRock;
        int chunk = x / Chunk + row / Chunk * chunksWide;
        if (changed[chunk].IsEmpty) changedChunks.Add(chunk);
        changed[chunk] = changed[chunk].Join(new(x, row, x + 1, row + 1));
    }

    public void Trace(int x, int y, TileTrace trace) => traces.Set(x, Height - 1 - y, trace);

    public void Draw(ICanvas canvas, Vector2 center, float pixelsPerTile, double time)
    {
        float newScale = pixelsPerTile >= IGround.ArtPixels ? IGround.ArtPixels : Math.Max(1f, pixelsPerTile);
        // Below 1 pixel per tile the picture is shrunk
        float zoom = pixelsPerTile >= IGround.ArtPixels ? (int)(pixelsPerTile / IGround.ArtPixels) : pixelsPerTile / newScale;
        int screenWidth = canvas.Size.x, screenHeight = canvas.Size.y;
        double centerX = center.X + 0.5, centerY = Height - 0.5 - center.Y;         // the centre of tile (x, y) is the point (x, y)
        double viewX = centerX * newScale - screenWidth / zoom / 2, viewY = centerY * newScale - screenHeight / zoom / 2;
        int x = (int)Math.Floor(viewX), y = (int)Math.Floor(viewY);
        var view = new Box(x, y, x + (int)Math.Ceiling(screenWidth / zoom) + 1, y + (int)Math.Ceiling(screenHeight / zoom) + 1);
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
        traces.Draw(viewX / newScale, viewY / newScale, newScale * zoom, screenWidth, screenHeight, time);
        ((RaylibCanvas)canvas).Resume();
    }

    void Refresh(Box view, float newScale, double time)
    {
        int west = ToBlock(view.Left - Slack - Rim), north = ToBlock(view.Top - Slack - Rim), more = 2 * (Slack + Rim + Block);
        var wanted = new Box(west, north, west + ToBlock(view.Width + more), north + ToBlock(view.Height + more));
        bool anew = newScale != scale || wanted.Width != painted.Width || wanted.Height != painted.Height;
        scale = newScale;
        anew |= RefreshTiles(!anew, time);
        if (anew)
        {
            painted = wanted;
            MakeRoom();
            Paint([painted], time);
        }
        else if (!painted.Grow(-Rim).Holds(view)) Scroll(wanted, time);
        else if (time - waveTime >= WaveStep / Bands || time < waveTime)
        {
            int step = painted.Height / Bands + 1, top = painted.Top + band * step;
            var box = new Box(painted.Left, top, painted.Right, top + step).Clip(painted.Grow(-Rim));
            Split(box, Colour, Contents.Sea | Contents.Rare);       // water and lava move
            Run(Colour, picture, votes.Texture, fresh: false, time);
            waveTime = Math.Clamp(waveTime + WaveStep / Bands, time - WaveStep, time);
            band = (band + 1) % Bands;
        }
    }

    // The first pixel of the block in which this one lies
    static int ToBlock(int pixel) => pixel & -Block;

    // Uploads changed tiles and paints them again; true if that is so much that everything should be painted
    bool RefreshTiles(bool paint, double time)
    {
        if (changedChunks.Count == 0) return false;
        stale.Clear();
        bool most = changedChunks.Count * Chunk * Chunk * 4 > Width * Height;
        if (most) Update(new Box(0, 0, Width, Height));
        foreach (int chunk in changedChunks)
        {
            stale.Add(Seen(most ? changed[chunk].Grow(TileTexels.Reach) : Update(changed[chunk])));
            changed[chunk] = default;
        }
        changedChunks.Clear();
        isRockChanged = false;

        stale.RemoveAll(box => box.IsEmpty);
        bool everything = stale.Sum(box => box.Area) * 2 > painted.Area;
        if (paint && !everything) Paint(CollectionsMarshal.AsSpan(stale), time);
        return everything;
    }

    // Returns the tiles whose texels have changed, and those on which mountains may show the snow of a changed one
    Box Update(Box box)
    {
        if (isRockChanged) stale.Add(Pixels(mountains.Update(box)));
        var texels = tiles.Update(box);
        // Whether the tip of a mountain is white also depends on the snow on the tile north of it
        return texels.IsEmpty || !mountains.AreSeen(box.Grow(1)) ? texels : texels.Join(Mountains.ShowingSnowOf(box));
    }

    // The pixels on which changed texels can be seen. In the near view the sea beyond the rim of the world is as deep as at the rim,
    // however far away
    Box Seen(Box texels)
    {
        if (texels.IsEmpty) return default;
        var seen = texels.Grow(IsNear ? 1 : TileReach);
        return Pixels(new Box(seen.Left <= 0 ? -Beyond : seen.Left, seen.Top <= 0 ? -Beyond : seen.Top,
            seen.Right >= Width ? Width + Beyond : seen.Right, seen.Bottom >= Height ? Height + Beyond : seen.Bottom));
    }

    Box Pixels(Box tiles)
    {
        int pixel(int tile) => (int)Math.Floor(tile * scale);
        // The second pass reads up to Rim pixels around each pixel
        return new Box(pixel(tiles.Left), pixel(tiles.Top), pixel(tiles.Right) + 1, pixel(tiles.Bottom) + 1).Grow(Rim).Clip(painted);
    }

    void MakeRoom()
    {
        bool isFirst = picture.Id == 0;
        int w = Math.Max(painted.Width, picture.Texture.Width), h = Math.Max(painted.Height, picture.Texture.Height);
        if (w == picture.Texture.Width && h == picture.Texture.Height) return;
        UnloadPictures();
        votes = LoadRenderTexture(w, h);
        picture = LoadRenderTexture(w, h);
        spareVotes = LoadRenderTexture(w, h);
        sparePicture = LoadRenderTexture(w, h);
        if (isFirst) UseShaders();
    }

    // Warms up the shaders: a driver may compile one only when it first paints something. Without this, the game would stop for a moment
    // when the player first sees the far view or a mountain
    void UseShaders()
    {
        var corner = new Box(painted.Left, painted.Top, painted.Left + 3 * Rim, painted.Top + 3 * Rim);
        foreach (var (vote, colour) in (ReadOnlySpan<(PaintPass, PaintPass)>)[(nearVote, nearPaint), (farVote, farPaint)])
        {
            vote.AddToAll(corner);
            colour.AddToAll(corner.Grow(-Rim));
            Run(vote, votes, tiles.Texture, fresh: true, time: 0);
            Run(colour, picture, votes.Texture, fresh: true, time: 0);
        }
    }

    // Takes over what is painted already and paints only the new strips
    void Scroll(Box wanted, double time)
    {
        var old = painted;
        var kept = old.Clip(wanted);
        painted = wanted;
        if (kept.IsEmpty)
        {
            Paint([wanted], time);
            return;
        }
        (votes, spareVotes) = (spareVotes, votes);
        (picture, sparePicture) = (sparePicture, picture);
        Keep(spareVotes, votes, kept, old);
        Keep(sparePicture, picture, kept, old);
        kept = kept.Grow(-Rim);
        Paint(
        [
            wanted with { Bottom = kept.Top }, wanted with { Top = kept.Bottom },
            new Box(wanted.Left, kept.Top, kept.Left, kept.Bottom), new Box(kept.Right, kept.Top, wanted.Right, kept.Bottom),
        ], time);
    }

    void Keep(RenderTexture2D from, RenderTexture2D to, Box kept, Box old)
    {
        SetTextureFilter(from.Texture, TextureFilter.Point);
        // The shader of the canvas would leave out transparent pixels, but in these pictures alpha says where mountains are
        EndShaderMode();
        BeginTextureMode(to);
        Rlgl.DisableColorBlend();
        var source = new Rectangle(kept.Left - old.Left, kept.Top - old.Top, kept.Width, -kept.Height);
        DrawTexturePro(from.Texture, source, Place(kept), Vector2.Zero, 0, Raylib_cs.Color.White);
        Rlgl.DrawRenderBatchActive();
        Rlgl.EnableColorBlend();
        EndTextureMode();
    }

    // Both passes over some pieces of the picture. Each takes all pieces at once, since a pass costs something even if it paints little
    void Paint(ReadOnlySpan<Box> boxes, double time)
    {
        foreach (var box in boxes)
        {
            var seen = box.Clip(painted.Grow(-Rim));
            if (seen.IsEmpty) continue;
            Split(seen.Grow(Rim), Vote, Contents.All);
            Split(seen, Colour, Contents.All);
        }
        Run(Vote, votes, tiles.Texture, fresh: true, time);
        Run(Colour, picture, votes.Texture, fresh: true, time);
    }

    void Run(PaintPass pass, RenderTexture2D target, Texture2D source, bool fresh, double time)
    {
        if (pass.IsEmpty) return;
        BeginTextureMode(target);                           // never cleared: what is not painted stays
        Rlgl.DisableColorBlend();
        pass.Prepare(painted, Width, Height, scale, fresh, time);
        pass.Draw(source, place);
        Rlgl.EnableColorBlend();
        EndTextureMode();
    }

    // Gives a pass all pieces of a box in which something wanted can be seen
    void Split(Box box, PaintPass pass, Contents wanted)
    {
        int tilesWide = 2;
        while (tilesWide * scale < Piece) tilesWide *= 2;
        // What a pixel shows depends on the tiles around it, and the second pass reads Rim pixels farther
        int reach = (int)Math.Ceiling(0.5f + Rim / scale);
        int pieceAt(int pixel) => (int)Math.Floor(pixel / (tilesWide * scale));
        int start(int piece) => ToBlock((int)Math.Floor(piece * tilesWide * scale));
        for (int y = pieceAt(box.Top); start(y) < box.Bottom; y++)
            for (int x = pieceAt(box.Left); start(x) < box.Right; x++)
            {
                var piece = new Box(start(x), start(y), start(x + 1), start(y + 1)).Clip(box);
                if (piece.IsEmpty) continue;
                var seen = new Box(x * tilesWide, y * tilesWide, (x + 1) * tilesWide, (y + 1) * tilesWide).Grow(reach);
                var contents = tiles.ContentsOf(seen);
                if (contents.HasFlag(Contents.Land) && mountains.AreSeen(seen)) contents |= Contents.Mountains;
                if ((contents & wanted) != 0) pass.Add(piece, contents);
            }
    }

    // Row 0 of the pictures is the north, but render textures are counted from the other end
    Rectangle Place(Box box) =>
        new(box.Left - painted.Left, picture.Texture.Height - (box.Bottom - painted.Top), box.Width, box.Height);

    void UnloadPictures()
    {
        if (picture.Id == 0) return;
        foreach (var old in (ReadOnlySpan<RenderTexture2D>)[votes, picture, spareVotes, sparePicture]) UnloadRenderTexture(old);
    }

    public void Dispose()
    {
        UnloadPictures();
        foreach (var texture in (ReadOnlySpan<Texture2D>)[ground, far, noise]) UnloadTexture(texture);
        foreach (var pass in (ReadOnlySpan<PaintPass>)[nearVote, nearPaint, farVote, farPaint]) pass.Dispose();
        traces.Dispose();
        mountains.Dispose();
        tiles.Dispose();
    }
}
