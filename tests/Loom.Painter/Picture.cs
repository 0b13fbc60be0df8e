using System.Numerics;
using Loom.Drawing;
using Loom.Frames;
using Loom.Raylib;
using Raylib_cs;

/// <summary>What a window shows of some ground after the sea has moved everywhere.</summary>
sealed class Picture
{
    readonly int width;

    public Picture(RaylibHost host, IGround ground, Vector2 center, float pixelsPerTile)
    {
        var loop = new FrameLoop();
        double time = 0;
        loop.AddDrawing((canvas, _) =>
        {
            ground.Draw(canvas, center, pixelsPerTile, time += 0.1);
            Pixels = Read();
        });
        for (int i = 0; i < 2; i++) host.Show(loop, 0);
        width = host.ScreenSize.x;
    }

    /// <summary>Four bytes each, row by row from the north.</summary>
    public byte[] Pixels { get; private set; } = [];

    /// <summary>How red a pixel is.</summary>
    public byte this[int x, int y] => Pixels[(x + y * width) * 4];

    public (byte Red, byte Blue) RedAndBlue(int x, int y) => (this[x, y], Pixels[(x + y * width) * 4 + 2]);

    static unsafe byte[] Read()
    {
        Rlgl.DrawRenderBatchActive();
        var image = Raylib.LoadImageFromScreen();
        byte[] pixels = new Span<byte>(image.Data, image.Width * image.Height * 4).ToArray();
        Raylib.UnloadImage(image);
        return pixels;
    }
}
