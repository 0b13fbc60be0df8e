using Loom.Drawing;
using Loom.Ui;
using Tilewake.Frame;
using Tilewake.World;

namespace Tilewake.Presentation;

/// <param name="Speed">Tiles per second.</param>
/// <param name="NCoefficient">The larger, the fewer clouds there are.</param>
public sealed record CloudSettings(float Speed, float NCoefficient);

public interface ICloudDatabase
{
    CloudSettings Clouds { get; }
}

/// <summary>Clouds that drift eastwards over the map and a wide rim around it, each with its shadow on the ground.</summary>
public sealed class CloudSystem(ITimeProvider timeProvider, ICloudDatabase database, IMap map, Assets assets)
    : IInitializeSystem, IExecuteSystem, IResetable
{
    const float SAFE_DISTANCE = 96, ShadowDrop = 5, Crowded = 0.16f;

    static readonly Color white = Color.white.WithAlpha(0.85f), shade = Skin.Ink.WithAlpha(0.16f);

    readonly record struct Cloud(Sprite Sprite, Sprite Small, Vector2 From, float Born);

    readonly List<Cloud> clouds = [];
    Sprite[] sprites = [], small = [];
    RandomGenerator random = new(5);
    float lastSpawnTime, spawnTime;         // game time at which the next cloud comes, and the seconds between two
    int maxCloud;

    public void Initialize()
    {
        sprites = assets.World.Variants("cloud");
        small = assets.Far.Variants("cloud");
        float width = map.Rect.width, height = map.Rect.height;
        spawnTime = database.Clouds.NCoefficient / (height + 2 * SAFE_DISTANCE);
        maxCloud = (int)MathF.Ceiling((width + 2 * SAFE_DISTANCE) / database.Clouds.Speed / spawnTime);
        // Starts with clouds all over the map, as if they had been drifting for a long time
        for (int i = 0; i < maxCloud; i++) Spawn(float.Lerp(width + SAFE_DISTANCE, -SAFE_DISTANCE, (float)i / maxCloud));
        lastSpawnTime = timeProvider.Time + spawnTime;
    }

    void Spawn(float x) =>
        clouds.Add(new(sprites[random.NextInt(0, sprites.Length)], small[random.NextInt(0, small.Length)],
            new(x, random.NextFloat() * (map.Rect.height + 2 * SAFE_DISTANCE) - SAFE_DISTANCE), timeProvider.Time));

    public void Execute()
    {
        if (timeProvider.Time <= lastSpawnTime) return;
        lastSpawnTime = timeProvider.Time + spawnTime;
        Spawn(-SAFE_DISTANCE);
        if (clouds.Count > maxCloud) clouds.RemoveAt(0);
    }

    Vector2 PlaceOf(in Cloud cloud) => cloud.From + new Vector2((timeProvider.Time - cloud.Born) * database.Clouds.Speed, 0);

    /// <param name="scale">Screen pixels per art pixel.</param>
    public void Draw(ICanvas canvas, Func<Vector2, Vector2> toScreen, float scale)
    {
        // When the camera is very far away, clouds would cover the whole map, so only some are drawn, always the same ones
        float share = Math.Max(1, MathF.Pow(Crowded / scale, 2));
        drawAll(ShadowDrop, shade);
        // Up close clouds would hide what happens: they get transparent, and at last only their shadows are drawn
        float strength = scale < 2 ? 1 : scale < 3 ? 0.5f : 0;
        if (strength > 0) drawAll(0, white.WithAlpha(white.a * strength));

        void drawAll(float drop, Color color)
        {
            foreach (var cloud in clouds)
                if (Math.Abs(cloud.From.Y) * IGround.ArtPixels % share < 1)
                    Draw(canvas, cloud, toScreen(PlaceOf(cloud) - new Vector2(0, drop)), scale, color);
        }
    }

    static void Draw(ICanvas canvas, Cloud cloud, Vector2 center, float scale, Color color)
    {
        // In the far view a cloud has a small sprite of its own, which doesn't shrink any further
        var (look, step) = scale >= 1 ? (cloud.Sprite, scale) : (cloud.Small, 1);
        var size = (Vector2)look.Size * step;
        var place = new Rect(MathF.Round(center.X - size.X / 2), MathF.Round(center.Y - size.Y / 2), size.X, size.Y);
        if (place.Overlaps(new(0, 0, canvas.Size.x, canvas.Size.y))) canvas.Draw(look, place, color);
    }

    public void Reset() => clouds.Clear();
}
