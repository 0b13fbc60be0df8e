/*
 * Keeps one packed colour per tile in main memory and mirrors it in a texture with one texel per
 * tile. Set touches only the arrays and marks the tile's chunk as changed; Draw later uploads the
 * marked chunks in or near the view and draws one rectangle for each that has covered tiles. A
 * chunk out of view stays marked until Draw reaches it. The constructor, Draw and Dispose call the
 * graphics library, so they need its open window.
 */
using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Loom.Raylib;

/// <summary>Colours that lie over single tiles (burnt soil, glow, blink), with the same ragged borders as the ground. Only chunks that have any are drawn.</summary>
sealed unsafe class TileCover : IDisposable
{
    const int Chunk = 16;

    readonly int width, height, chunksWide;
    /// <summary>
    /// Row by row from the north; 0 means no cover.
    /// </summary>
    readonly uint[] colors;
    readonly int[] counts;                    // covered tiles by chunk
    readonly bool[] changed;
    readonly Texture2D texture, noise;
    readonly Shader shader;
    readonly int noisePlace, viewPlace, heightPlace;
    readonly float[] view = new float[4];
    readonly uint[] block = new uint[Chunk * Chunk];

    public TileCover(int width, int height, string code, Texture2D noise)
    {
        (this.width, this.height, this.noise) = (width, height, noise);
        colors = new uint[width * height];
        // Rounded up, so that a rest gets its own chunk: 100 tiles make 7 chunks, the last 4 tiles
        // wide.
        chunksWide = (width + Chunk - 1) / Chunk;
        counts = new int[chunksWide * ((height + Chunk - 1) / Chunk)];
        changed = new bool[counts.Length];
        texture = GroundPainter.NewTexture(width, height);
        shader = LoadShaderFromMemory(null, "#version 330\n" + code);
        (noisePlace, viewPlace, heightPlace) = (GetShaderLocation(shader, "noise"), GetShaderLocation(shader, "view"), GetShaderLocation(shader, "screenHeight"));
    }

    /// <summary>
    /// The tile must lie on the map: x = width would already be the first tile of the next row.
    /// </summary>
    public void Set(int x, int row, Color color)
    {
        static uint part(float f, int shift) => (uint)(Math.Clamp(f, 0, 1) * 255 + 0.5f) << shift;
        // Without alpha the other channels are dropped, so that every invisible colour becomes the
        // 0 that counts as uncovered.
        uint packed = color.a <= 0 ? 0 : part(color.r, 0) | part(color.g, 8) | part(color.b, 16) | part(color.a, 24);
        ref uint old = ref colors[row * width + x];
        if (old == packed) return;
        int chunk = x / Chunk + row / Chunk * chunksWide;
        // Old and new differ here, so at most one of the two counts changes; a mere change of
        // colour leaves both alone.
        if (old == 0) counts[chunk]++;
        if (packed == 0) counts[chunk]--;
        old = packed;
        changed[chunk] = true;
    }

    /// <param name="left">The map column at the left edge of the screen, in tiles from the west border; rows count from the north.</param>
    public void Draw(double left, double top, float pixelsPerTile, int screenWidth, int screenHeight)
    {
        // One chunk more on each side, as margins reach into the view from chunks beyond it.
        int firstX = Math.Max(0, (int)(left / Chunk) - 1), firstY = Math.Max(0, (int)(top / Chunk) - 1);
        int lastX = Math.Min(chunksWide - 1, (int)((left + screenWidth / pixelsPerTile) / Chunk) + 1);
        int lastY = Math.Min(counts.Length / chunksWide - 1, (int)((top + screenHeight / pixelsPerTile) / Chunk) + 1);
        bool begun = false;
        for (int cy = firstY; cy <= lastY; cy++)
            for (int cx = firstX; cx <= lastX; cx++)
            {
                int chunk = cx + cy * chunksWide;
                // Comes before the count is tested, so that a chunk that has just lost its last
                // colour is cleared in the texture too.
                if (changed[chunk]) Upload(cx, cy);
                if (counts[chunk] == 0) continue;
                if (!begun) Begin(left, top, pixelsPerTile, screenHeight);
                begun = true;
                // A little beyond its tiles, for the ragged border
                float margin = 0.35f * pixelsPerTile, size = Chunk * pixelsPerTile;
                float x = (float)(cx * size - left * pixelsPerTile), y = (float)(cy * size - top * pixelsPerTile);
                // Chunk numbers travel as colour bytes, so they may reach 255, which is 4096 tiles
                // a side.
                DrawTexturePro(texture, new Rectangle(0, 0, 1, 1), Snap(x - margin, y - margin, x + size + margin, y + size + margin), Vector2.Zero, 0,
                    new Raylib_cs.Color(cx, cy, 0, 255));       // tells the shader which chunk it may draw
            }
        if (begun) EndShaderMode();
    }

    /// <summary>
    /// Rounds the edges, not the size: 1.6 to 4.2 becomes 1 to 4.
    /// </summary>
    static Rectangle Snap(float x0, float y0, float x1, float y1) => new(MathF.Floor(x0), MathF.Floor(y0), MathF.Floor(x1) - MathF.Floor(x0), MathF.Floor(y1) - MathF.Floor(y0));

    void Begin(double left, double top, float pixelsPerTile, int screenHeight)
    {
        // Rounded as the ground is, so that both lie on the same art pixels
        view[0] = (float)Math.Floor(left * pixelsPerTile + 0.5);
        view[1] = (float)Math.Floor(top * pixelsPerTile + 0.5);
        view[2] = pixelsPerTile;
        // A whole number of at least 1: 40 pixels per tile give 2.
        view[3] = Math.Max(1, (int)(pixelsPerTile / 16));
        SetShaderValue(shader, viewPlace, view, ShaderUniformDataType.Vec4);
        SetShaderValue(shader, heightPlace, (float)screenHeight, ShaderUniformDataType.Float);
        BeginShaderMode(shader);
        // Only after BeginShaderMode, since switching shaders flushes the batch and forgets
        // textures bound before.
        SetShaderValueTexture(shader, noisePlace, noise);
    }

    void Upload(int cx, int cy)
    {
        int w = Math.Min(Chunk, width - cx * Chunk), h = Math.Min(Chunk, height - cy * Chunk);
        // Packs the rows without gaps, w apart, as UpdateTextureRec reads them.
        for (int y = 0; y < h; y++) colors.AsSpan((cy * Chunk + y) * width + cx * Chunk, w).CopyTo(block.AsSpan(y * w));
        fixed (uint* data = block) UpdateTextureRec(texture, new Rectangle(cx * Chunk, cy * Chunk, w, h), data);
        changed[cx + cy * chunksWide] = false;
    }

    public void Dispose()
    {
        // The noise stays loaded, as it came from the caller.
        UnloadTexture(texture);
        UnloadShader(shader);
    }
}
