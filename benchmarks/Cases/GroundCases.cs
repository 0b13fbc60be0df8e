using System.Numerics;
using Loom.Drawing;
using Loom.Frames;
using Loom.Raylib;

namespace Benchmarks.Cases;

/// <summary>The whole of a large map in a real window, with a moving sea. The baseline is a small map that fills the same window.</summary>
sealed class GroundPicture() : Case("ground: a map of 1024 x 1024 fills the screen", 33)
{
    readonly List<IGround> grounds = [];
    RaylibHost? host;
    Action drawLarge = () => { }, drawSmall = () => { };

    public override double RatioLimit => 1.6;

    public override void SetUp()
    {
        host = new RaylibHost("Tilewake: measuring", 1280, 720) { PicturesPerSecond = 0 };
        drawLarge = Drawing(1024);
        drawSmall = Drawing(64);
    }

    // A round island in the sea
    Action Drawing(int size)
    {
        var ground = host!.CreateGround(size, size, Path.Combine(AppContext.BaseDirectory, "assets", "shaders"));
        grounds.Add(ground);
        var center = new Vector2(size / 2);
        for (int y = 0; y < size; y++)
            for (int x = 0; x < size; x++) ground.Set(x, y, new(Vector2.Distance(new(x, y), center) < size / 3f ? (byte)13 : (byte)2));
        var loop = new FrameLoop();
        int pictures = 0;
        loop.AddDrawing((canvas, _) => ground.Draw(canvas, center, (float)canvas.Size.y / size, pictures++ / 60.0));
        return () => host.Show(loop, 0);
    }

    public override void Run() => drawLarge();
    public override Action Baseline => drawSmall;

    public override void CleanUp()
    {
        foreach (var ground in grounds) ground.Dispose();
        host!.Dispose();
    }
}
