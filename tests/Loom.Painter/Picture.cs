using System.Numerics;
using System.Runtime.InteropServices;
using Loom.Drawing;
using Loom.Frames;
using Loom.Raylib;
using Raylib_cs;

/// <summary>
/// The second of two pictures of some ground in a window. If there is time between the two, the sea has moved in it.
/// </summary>
sealed class Picture
{
    public Picture(RaylibHost host, IGround ground, Vector2 center, float pixelsPerTile, double timeStep = 0.1)
    {
        var loop = new FrameLoop();
        double time = 0;
        loop.AddDrawing((canvas, _) =>
        {
            ground.Draw(canvas, center, pixelsPerTile, time += timeStep);
            Pixels = Read();
        });
        for (int i = 0; i < 2; i++) host.Show(loop, 0);
    }

    /// <summary>What is seen at each pixel of a whole map. Rows count from the south, as those of the map.</summary>
    /// <param name="read">Turns the red and the blue part of a pixel into the number that is returned for it.</param>
    public static byte[,] OfMap(RaylibHost host, string shaders, byte[,] map, int size, Func<byte, byte, byte> read)
    {
        int width = map.GetLength(0), height = map.GetLength(1);
        using var ground = host.CreateGround(width, height, shaders);
        for (int x = 0; x < width; x++)
            for (int y = 0; y < height; y++) ground.Set(x, y, new(map[x, y]));
        byte[,] seen = new byte[width * size, height * size];
        var screen = host.ScreenSize;
        for (int left = 0; left < width * size; left += screen.x)
            for (int bottom = 0; bottom < height * size; bottom += screen.y)
            {
                // The south-west corner of the map has the place (-0.5, -0.5)
                var center = (new Vector2(left, bottom) + (Vector2)screen / 2) / size - new Vector2(0.5f);
                byte[] pixels = new Picture(host, ground, center, size).Pixels;
                for (int x = left; x < Math.Min(width * size, left + screen.x); x++)
                    for (int y = bottom; y < Math.Min(height * size, bottom + screen.y); y++)
                    {
                        int i = (x - left + (screen.y - 1 - (y - bottom)) * screen.x) * 4;
                        seen[x, y] = read(pixels[i], pixels[i + 2]);
                    }
            }
        return seen;
    }

    /// <summary>Red, green, blue and alpha of each pixel, row by row from the north.</summary>
    public byte[] Pixels { get; private set; } = [];

    public int CountOther(Picture other)
    {
        ReadOnlySpan<int> own = MemoryMarshal.Cast<byte, int>(Pixels), others = MemoryMarshal.Cast<byte, int>(other.Pixels);
        int count = 0;
        for (int i = 0; i < own.Length; i++)
            if (own[i] != others[i]) count++;
        return count;
    }

    static unsafe byte[] Read()
    {
        Rlgl.DrawRenderBatchActive();
        var image = Raylib.LoadImageFromScreen();
        byte[] pixels = new Span<byte>(image.Data, image.Width * image.Height * 4).ToArray();
        Raylib.UnloadImage(image);
        return pixels;
    }
}
