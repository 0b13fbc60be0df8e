using Loom.Drawing;

namespace Tilewake.Presentation;

/// <summary>A ray from above that comes down on a point and follows it.</summary>
public sealed class LaserRayView(Assets assets, TileTraces traces)
{
    const int Sparks = 9;

    readonly Sprite[] ray = assets.World.Variants("laser-ray"), tips = assets.World.Variants("laser-tip"),
        glow = assets.World.Variants("laser-glow"), light = assets.World.Variants("laser-light"), sparks = assets.World.Variants("spark");

    public bool IsShown { get; set; }
    public Vector2 Position { get; set; }

    /// <summary>Tiles between the ground and the lower end of the ray.</summary>
    public float Height { get; set; }

    /// <summary>Of the ray, but not of the light and the sparks where it hits the ground.</summary>
    public float Opacity { get; set; } = 1;

    /// <summary>Lets a tile that the ray has melted or burnt glow for a moment.</summary>
    public void Scorch(Vector2Short tile) => traces.Scorch(tile);

    public void Draw(ICanvas canvas, Func<Vector2, Vector2> toScreen, float scale, float time)
    {
        if (!IsShown) return;
        int frame = (int)(time / 0.06f) % ray.Length;
        var foot = toScreen(Position + new Vector2(0, Height));
        if (Height <= 0) WorldParticles.Draw(canvas, light[frame / 2 % light.Length], foot, scale);
        var size = (Vector2)ray[frame].Size * scale;
        for (float y = foot.Y; y < canvas.Size.y; y += size.Y)
            canvas.Draw(ray[frame], new(foot.X - ray[frame].Pivot.X * scale, y, size.X, size.Y), Color.white.WithAlpha(Opacity));
        if (Height > 0)
        {
            var tip = tips[frame];
            var tipSize = (Vector2)tip.Size * scale;
            var place = new Rect(foot.X - tip.Pivot.X * scale, foot.Y - tipSize.Y, tipSize.X, tipSize.Y);
            canvas.Draw(tip, place, Color.white.WithAlpha(Opacity));
            return;
        }
        WorldParticles.Draw(canvas, glow[frame % glow.Length], foot, scale);
        // Each spark flies in an arc of its own, again and again
        for (int i = 0; i < Sparks; i++)
        {
            float flights = time * 2.2f + i * 0.37f, age = flights % 1, angle = i * 2.4f + MathF.Floor(flights);
            var way = new Vector2(MathF.Cos(angle) * 34 * age, 44 * age - 56 * age * age + MathF.Sin(angle) * 8 * age);
            WorldParticles.Draw(canvas, sparks[i % sparks.Length], foot + Vector2.Round(way) * scale, scale);
        }
    }
}
