/*
 * Draws the game into a PixelCanvas and checks single pixels of it. The tests with a game
 * substitute the map and the clouds first, then make the fixture, set the camera, run some frames
 * and call Look. The soot test needs no game: it drives TileTraces directly and reads what arrives
 * at the view.
 */
using Loom.Drawing;
using Tilewake.Presentation;

namespace Tilewake.Tests.World;

public sealed class PictureTests : IDisposable
{
    public void Dispose() => ResourceSubstitute.Clear();

    // Without a graphics card no ground is drawn, so every coloured pixel in the middle belongs to a thing
    static int Middle(GameFixture fixture)
    {
        PixelCanvas picture = fixture.Host.Look(fixture.Game.Loop);
        int painted = 0;
        // The box is 140 pixels wide and 110 high, so the count can reach 15,400 at most.
        for (int y = 330; y < 440; y++)
            for (int x = 570; x < 710; x++)
                if (picture[x, y].a > 0) painted++;
        return painted;
    }

    // No clouds, because they would cover the things
    sealed record ClearSky(CloudSettings Clouds) : ICloudDatabase;

    [Fact]
    public void Units_are_visible_up_close_and_from_far_away()
    {
        // Ground without plants
        Mock.MapWithSize(32, ETileType.GroundPlain);
        ResourceSubstitute.ReplaceSubstitute<ICloudDatabase>(new ClearSky(new(1, 1_000_000)));
        using var fixture = new GameFixture().Enter();
        var camera = fixture.Get<ISceneCamera>();
        // The camera looks at the point where the bear will land, so that it appears in the box
        // that Middle counts.
        camera.Position = new(16);
        camera.Size = 7;
        fixture.Run(2);
        // Counted before the bear is there, so that the close view can be judged by the difference
        // alone.
        int empty = Middle(fixture);
        fixture.Get<IUnitService>().Spawn(EObjectType.Bear, new(16), 0);
        // Waits until the dust of its landing is gone
        fixture.Run(45);
        Assert.InRange(Middle(fixture) - empty, 300, 3000);
        camera.Size = 60;
        fixture.Run(2);
        // From here on nothing is subtracted, so anything else painted in the box would count as
        // well.
        Assert.InRange(Middle(fixture), 30, 54);
        camera.Size = 120;
        fixture.Run(2);
        // Twice the Size shrinks the bear in width and height, so the limits are about 0.3 of
        // those before.
        Assert.InRange(Middle(fixture), 9, 16);
    }

    [Theory]
    [InlineData(EObjectType.WoodenPier, ETileType.ShallowWater), InlineData(EObjectType.WoodenWall, ETileType.GroundPlain)]
    public void Piers_and_palisades_have_no_slits_at_any_turn_of_the_wheel(EObjectType type, ETileType ground)
    {
        const int from = 10, to = 22;
        Mock.MapWithSize(32, ground);
        ResourceSubstitute.ReplaceSubstitute<ICloudDatabase>(new ClearSky(new(1, 1_000_000)));
        using var fixture = new GameFixture().Enter();
        // Both arms reach 6 tiles to each side of (16, 16). For i = 16 they name the same tile,
        // and the set drops the second, so nothing is built twice: 25 tiles in all.
        var placement = fixture.Get<IBuildingPlacementService>();
        // Piers or walls in the shape of a cross
        for (int i = from; i <= to; i++)
            foreach (var tile in new HashSet<Vector2Short> { new(i, 16), new(16, i) })
                placement.TryCreateBuilding(type, tile, isCompleted: true, level: 0);
        var camera = fixture.Get<ISceneCamera>();
        camera.Position = new(16);
        // Zooms out until only the stamps of the far view are left, which have gaps between them
        for (camera.Size = 26; camera.PixelsPerTile > 4.3f; camera.Size += 1.3f)
        {
            fixture.Run(1);
            PixelCanvas picture = fixture.Host.Look(fixture.Game.Loop);
            var middle = (Vector2)picture.Size / 2;
            // Six tiles in pixels. At 10 pixels a tile the loop below checks 60 pixels to each
            // side of the middle, along the row and the column at once, and each must be fully
            // opaque.
            int reach = (int)((to - from) / 2 * camera.PixelsPerTile);
            for (int i = -reach; i <= reach; i++)
                Assert.True(picture[(int)middle.X + i, (int)middle.Y].a == 1 && picture[(int)middle.X, (int)middle.Y + i].a == 1,
                    $"A slit {i} pixels from the middle, with {camera.PixelsPerTile} pixels a tile");
        }
    }

    [Fact]
    public void Lightning_comes_down_from_the_upper_edge_of_the_picture()
    {
        Mock.MapWithSize(32, ETileType.GroundPlain);
        ResourceSubstitute.ReplaceSubstitute<ICloudDatabase>(new ClearSky(new(1, 1_000_000)));
        using var fixture = new GameFixture().Enter();
        var camera = fixture.Get<ISceneCamera>();
        camera.Position = new(16);
        camera.Size = 60;
        // The first lightning also lights up the sky, so the test looks at the second one
        for (int i = 0; i < 2; i++)
        {
            fixture.Run(10);
            fixture.Host.Look(fixture.Game.Loop);
            fixture.Get<IParticleEffectService>().Play(EParticleEffectType.Lightning, new(16, 12));
        }
        // No frame runs after the second Play, so the lightning must reach the edge from its very
        // start.
        PixelCanvas picture = fixture.Host.Look(fixture.Game.Loop);
        // Range takes a start and a count, so these are rows 340 to 719 and columns 600 to 679.
        // One row whose 80 pixels are all clear is enough to fail.
        Assert.DoesNotContain(Enumerable.Range(340, 380), y => Enumerable.Range(600, 80).All(x => picture[x, y].a == 0));
    }

    sealed class Shown : ITraceView
    {
        /// <summary>
        /// Starts at 0, so an expected 0 holds whether SetTrace brought a 0 or was not called yet.
        /// </summary>
        public int Soot;
        public void SetTrace(Vector2Short position, TileTrace trace) => Soot = trace.Soot;
    }

    [Theory]
    [InlineData(200, 200)]
    [InlineData(40, 0)]
    public void The_soot_of_a_blast_is_there_at_once_and_that_of_a_fire_grows(byte soot, int atOnce)
    {
        var shown = new Shown();
        var traces = new TileTraces(shown);
        traces.Initialize(4, 4);
        traces.SetSoot(new(1, 1), soot);
        Assert.Equal(atOnce, shown.Soot);
        // One call is enough to bring the weaker soot from 0 to its full 40.
        traces.Execute();
        Assert.Equal(soot, shown.Soot);
    }
}
