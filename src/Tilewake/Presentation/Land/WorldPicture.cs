using Loom.Drawing;
using Loom.Frames;
using R3;
using Tilewake.Frame;
using Tilewake.World;

namespace Tilewake.Presentation;

/// <summary>
/// Draws the world: the ground, then shadows, then all things from north to south (the painter's algorithm). In the far view small stamps
/// stand for units and buildings.
/// </summary>
public sealed class WorldPicture(FrameLoop loop, Assets assets, TileMapView ground, IMap map, SceneCamera camera, SpriteField sprites,
    WorldSigns signs, IWorldOverlay overlay, ITimeProvider timeProvider, WorldParticles particles, LaserRayView laser,
    CloudSystem clouds, Flames flames, SkyFlash sky, IBootstrap bootstrap)
    : IInitializable, IDisposable
{
    const int TilesPerBoulder = 28;
    const int Rim = 2;                      // tiles around the picture whose boulders and flames reach into it

    readonly Sprite[] boulders = assets.World.Variants("boulder"), snowyBoulders = assets.World.Variants("boulder-snow");
    readonly Func<Vector2, Vector2> toScreen = camera.SeenToScreenPoint, toArtPixel = camera.SeenToArtPixel;
    IDisposable hook = Disposable.Empty;

    public void Initialize() => hook = loop.AddDrawing(Draw);

    void Draw(ICanvas canvas, float blend)
    {
        if (!ground.IsPainted) return;
        camera.Blend(blend, canvas.Size);
        ground.Ground.Draw(canvas, camera.SeenPosition, camera.PixelsPerTile, timeProvider.UnscaledTime);
        // Until the next world has started, only the ground of the last one is shown
        if (!bootstrap.HasStarted) return;
        if (camera.IsNear) AddTiles();
        else flames.AddFar(camera.SeenArea);
        // Units outside the picture are not followed. After a jump of the camera they are shown where they are, not on the way there
        sprites.Draw(canvas, camera.SeenPosition, camera.PixelsPerTile, camera.HasJumped ? 1 : blend);
        float scale = camera.PixelsPerTile / IGround.ArtPixels, time = timeProvider.Time + blend * timeProvider.DeltaTime;
        particles.Draw(canvas, toArtPixel, scale, time);
        laser.Draw(canvas, toArtPixel, scale, time);
        clouds.Draw(canvas, toScreen, scale);
        sky.Draw(canvas);
        overlay.Draw(canvas);
        signs.Draw(canvas, toScreen);
    }

    // Boulders are no entities: their places are computed from the tiles
    void AddTiles()
    {
        var seen = camera.SeenArea;
        var area = RectPoints.IntersectUnsafe(map.RectPoints,
            new((int)seen.x - Rim, (int)seen.y - Rim, (int)seen.width + 2 * Rim + 1, (int)seen.height + 2 * Rim + 1));
        flames.Add(area);
        foreach (var tile in area)
        {
            var type = map.TileTypes.Get(tile);
            if (type is not (ETileType.Hill or ETileType.SnowHill) || map.PlacedOnTile.Has(tile)) continue;
            uint choice = tile.Chance();
            if (choice % TilesPerBoulder != 0) continue;
            var stones = type == ETileType.Hill ? boulders : snowyBoulders;
            var stone = stones[choice / 64 % stones.Length];
            // The boulder is drawn behind the units that stand north of it, which it would hide
            sprites.AddOnce(tile, stone, shadow: Shadow.Round, depth: stone.Size.y);
        }
    }

    public void Dispose() => hook.Dispose();
}
