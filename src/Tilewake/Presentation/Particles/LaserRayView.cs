using Loom.Drawing;

namespace Tilewake.Presentation;

/// <summary>A ray from above that comes down on a point and follows it.</summary>
public sealed class LaserRayView(Assets assets)
{
    readonly Sprite[] ray = assets.World.Variants("laser-ray"), glow = assets.World.Variants("laser-glow");

    public bool IsShown { get; set; }
    public Vector2 Position { get; set; }

    /// <summary>Tiles that its foot still hangs over the ground.</summary>
    public float Height { get; set; }

    public void Draw(ICanvas canvas, Func<Vector2, Vector2> toScreen, float scale, float time)
    {
        if (!IsShown) return;
        int frame = (int)(time / 0.06f) % ray.Length;
        var foot = toScreen(Position + new Vector2(0, Height));
        var size = (Vector2)ray[frame].Size * scale;
        for (float y = foot.Y; y < canvas.Size.y; y += size.Y)
            canvas.Draw(ray[frame], new(MathF.Round(foot.X - size.X / 2), MathF.Round(y), size.X, size.Y), Color.white);
        if (Height <= 0) WorldParticles.Draw(canvas, glow[frame % glow.Length], foot, scale);
    }
}
