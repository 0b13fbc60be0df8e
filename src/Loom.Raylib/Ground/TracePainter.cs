/*
 * Keeps one packed trace for each tile and draws the traces over the ground with a shader, chunk
 * by chunk. Set only changes arrays in memory and marks the chunk; Draw sends marked chunks in or
 * beside the view to the texture, then draws a rectangle for each visible chunk that has traces in
 * or next to it. The counts by chunk let it skip bare ground without looking at tiles. Dispose
 * ends the use of the texture and shader made here.
 */
using Loom.Drawing;
using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Loom.Raylib.Ground;

/// <summary>
/// Paints the traces that lie over tiles for a while, such as soot and fire. Only chunks with traces in or beside them are drawn.
/// </summary>
sealed unsafe class TracePainter : IDisposable
{
    const int Chunk = 8;

    readonly int width, height, chunksWide, chunksHigh;
    /// <summary>
    /// By tile, row after row from the north; 0 means no trace.
    /// </summary>
    readonly uint[] traces;
    readonly int[] counts;                    // by chunk: how many tiles have a trace
    /// <summary>
    /// By chunk: the texture is behind the array. Set raises it and only Upload lowers it, so a
    /// chunk far from the view stays marked until it comes near.
    /// </summary>
    readonly bool[] changed;
    readonly Texture2D texture, noise;
    readonly Shader shader;
    readonly int noisePlace, viewPlace, heightPlace, timePlace;
    readonly float[] view = new float[4];
    readonly uint[] block = new uint[Chunk * Chunk];

    public TracePainter(int width, int height, string code, Texture2D noise)
    {
        this.width = width;
        this.height = height;
        this.noise = noise;
        traces = new uint[width * height];
        // Rounds up, so a partial chunk at the border counts: 20 tiles give (20 + 7) / 8 = 3
        // chunks.
        chunksWide = (width + Chunk - 1) / Chunk;
        chunksHigh = (height + Chunk - 1) / Chunk;
        counts = new int[chunksWide * chunksHigh];
        changed = new bool[counts.Length];
        texture = Textures.New(width, height);
        shader = Shaders.Load("trace", code);
        noisePlace = GetShaderLocation(shader, "noise");
        viewPlace = GetShaderLocation(shader, "view");
        heightPlace = GetShaderLocation(shader, "screenHeight");
        timePlace = GetShaderLocation(shader, "time");
    }

    public void Set(int x, int row, TileTrace trace)
    {
        uint packed = (uint)(trace.Soot | trace.Fire << 8 | trace.Rain << 16 | trace.Light << 24);
        ref uint old = ref traces[row * width + x];
        if (old == packed) return;
        // With 3 chunks a row, tile (17, 9) falls into chunk 2 + 1 * 3 = 5.
        int chunk = x / Chunk + row / Chunk * chunksWide;
        // Only a step from or to 0 moves the count; a trace that merely changes leaves it alone.
        if (old == 0) counts[chunk]++;
        if (packed == 0) counts[chunk]--;
        old = packed;
        changed[chunk] = true;
    }

    /// <param name="left">The map column at the left edge of the screen, in tiles from the west border; rows count from the north.</param>
    public void Draw(double left, double top, float pixelsPerTile, int screenWidth, int screenHeight, double time)
    {
        // Rounded as the ground is, so that both lie on the same art pixels
        double size = Chunk * pixelsPerTile, x = Math.Floor(left * pixelsPerTile + 0.5), y = Math.Floor(top * pixelsPerTile + 0.5);
        // Floor, as a bare cast would put pixels just west or north of the map into chunk 0
        // instead of -1.
        int place(double pixel) => (int)Math.Floor(pixel / size);
        var seen = new Box(place(x), place(y), place(x + screenWidth) + 1, place(y + screenHeight) + 1);
        var map = new Box(0, 0, chunksWide, chunksHigh);
        // One chunk more on each side, since a border reaching into view comes from tiles that
        // must be uploaded too.
        var near = seen.Grow(1).Clip(map);
        bool isBare = true;
        for (int cy = near.Top; cy < near.Bottom; cy++)
            for (int cx = near.Left; cx < near.Right; cx++)
            {
                int chunk = cx + cy * chunksWide;
                if (changed[chunk]) Upload(cx, cy);
                isBare &= counts[chunk] == 0;
            }
        if (isBare) return;

        view[0] = (float)x;
        view[1] = (float)y;
        view[2] = pixelsPerTile;
        view[3] = Math.Max(1, (int)(pixelsPerTile / IGround.ArtPixels));
        SetShaderValue(shader, viewPlace, view, ShaderUniformDataType.Vec4);
        SetShaderValue(shader, heightPlace, (float)screenHeight, ShaderUniformDataType.Float);
        // Starts over each hour, as a float loses fine steps when the number grows large.
        SetShaderValue(shader, timePlace, (float)(time % 3600), ShaderUniformDataType.Float);
        BeginShaderMode(shader);
        // Has to follow BeginShaderMode: a flush of the batch forgets extra textures.
        SetShaderValueTexture(shader, noisePlace, noise);
        seen = seen.Clip(map);
        for (int cy = seen.Top; cy < seen.Bottom; cy++)
            for (int cx = seen.Left; cx < seen.Right; cx++)
            {
                if (!HasTraces(cx, cy)) continue;
                // Both edges are rounded by the same formula, so a chunk ends exactly where the
                // next begins, without gap or overlap.
                float x0 = (float)Math.Floor(cx * size - x), y0 = (float)Math.Floor(cy * size - y);
                float x1 = (float)Math.Floor((cx + 1) * size - x), y1 = (float)Math.Floor((cy + 1) * size - y);
                DrawTexturePro(texture, new(0, 0, 1, 1), new(x0, y0, x1 - x0, y1 - y0), Vector2.Zero, 0, Raylib_cs.Color.White);
            }
        EndShaderMode();
    }

    // The ragged border of a trace can reach into the next chunk
    bool HasTraces(int cx, int cy)
    {
        for (int y = Math.Max(0, cy - 1); y <= Math.Min(chunksHigh - 1, cy + 1); y++)
            for (int x = Math.Max(0, cx - 1); x <= Math.Min(chunksWide - 1, cx + 1); x++)
                if (counts[x + y * chunksWide] > 0) return true;
        return false;
    }

    void Upload(int cx, int cy)
    {
        // Chunks at the east and south border may be smaller: at width 20 the third is 20 - 16 = 4
        // tiles wide.
        int w = Math.Min(Chunk, width - cx * Chunk), h = Math.Min(Chunk, height - cy * Chunk);
        // Rows are packed w apart, not Chunk apart, because the upload expects them without gaps.
        for (int y = 0; y < h; y++) traces.AsSpan((cy * Chunk + y) * width + cx * Chunk, w).CopyTo(block.AsSpan(y * w));
        fixed (uint* data = block) UpdateTextureRec(texture, new(cx * Chunk, cy * Chunk, w, h), data);
        changed[cx + cy * chunksWide] = false;
    }

    public void Dispose()
    {
        // The noise texture was handed in and is not unloaded here.
        UnloadTexture(texture);
        UnloadShader(shader);
    }
}
