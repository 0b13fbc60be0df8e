/*
 * Measures frames that are simulated and then drawn in a real window while a disaster goes on.
 * DisasterPicture opens the window and fixes the camera in SetUp. Its Prepare calls the subclass's
 * Begin before the first run and before every sixtieth one after it, so starting the disaster is
 * not measured. Run then steps the game and shows the result.
 */
using System.Numerics;
using Loom.Frames;
using Loom.Raylib;
using Tilewake.Entities;
using Tilewake.Outside;
using Tilewake.Presentation;
using Tilewake.World;

namespace Benchmarks.Cases;

/// <summary>A frame with its picture in a real window: a meadow, zoomed out as far as the near view goes.</summary>
abstract class DisasterPicture(string name) : GameCase(name, 33, 128, ETileType.Plain)
{
    const int FramesPerDisaster = 60;

    int frame;

    /// <summary>The auto save allocates from time to time.</summary>
    public override long ByteLimit => 10_000;

    protected ISceneCamera Camera { get; private set; } = null!;

    protected override IHost Open() => new RaylibHost("Tilewake: measuring", 1280, 720) { PicturesPerSecond = 0 };

    public override void SetUp()
    {
        base.SetUp();
        Camera = Game.Resolve<ISceneCamera>();
        Camera.Position = new(64, 64);
        Camera.Size = 22.5f;
    }

    protected abstract void Begin();

    public override void Prepare()
    {
        if (frame++ % FramesPerDisaster == 0) Begin();
    }

    public override void Run()
    {
        Game.Step();
        ((RaylibHost)Host).Show(Game.Loop, 0);
    }
}

sealed class FirePicture() : DisasterPicture("picture: all that the window shows burns")
{
    protected override void Begin()
    {
        var map = Game.Resolve<IMapService>();
        var tiles = Game.Resolve<IMapEntityHolder>();
        // Covers 84 columns and 48 rows around the camera at 64, 64, which is 4,032 tiles. Each is
        // set back to plain first, as an earlier round may have changed it.
        for (int y = 40; y < 88; y++)
            for (int x = 22; x < 106; x++)
            {
                var tile = tiles.GetEntity(x, y);
                map.UpdateTileType(tile, ETileType.Plain);
                tile.ReplaceFire(80);
            }
    }
}

sealed class BombPicture() : DisasterPicture("picture: twenty great bombs go off at once")
{
    protected override void Begin()
    {
        var particles = Game.Resolve<IParticleEffectService>();
        // Whole-number division gives five columns and four rows: i = 7 is offset by 2 * 14 - 28 =
        // 0 and 1 * 9 - 14 = -5.
        for (int i = 0; i < 20; i++)
            particles.Play(EParticleEffectType.BombExplosion, Camera.Position + new Vector2(i % 5 * 14 - 28, i / 5 * 9 - 14));
    }
}
