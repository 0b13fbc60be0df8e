/*
 * Draws the particles and the sky flash of a headless game into a small canvas and measures them,
 * then does the same with the camera's shake and the distances between village colours. Most tests
 * call Open, which fixes the camera on one tile, then play an effect, run single frames and
 * measure around a place. Light and Fire differ only in what a pixel is worth, and both go through
 * Mean. Time is counted in frames, 30 to a second.
 */
using Loom.Drawing;
using Tilewake.Outside;
using Tilewake.Presentation;
using Tilewake.Tools;

namespace Tilewake.Tests.Presentation;

/// <summary>How often light may flash, how far the picture may shake, and how different the colours of villages must be.</summary>
public sealed class EyesTests : IDisposable
{
    const float Near = 6;
    static readonly Vector2Short middle = new(15, 15);

    public void Dispose() => ResourceSubstitute.Clear();

    /// <summary>
    /// The map is mocked before the fixture is built, and the camera is set before the first frame
    /// runs. The caller owns the fixture and disposes it.
    /// </summary>
    static GameFixture Open(float size)
    {
        Mock.MapWithSize(32, ETileType.GroundPlain);
        var fixture = new GameFixture().Enter();
        fixture.Get<ISceneCamera>().Position = middle;
        fixture.Get<ISceneCamera>().Size = size;
        return fixture;
    }

    /// <summary>
    /// Squaring green makes dim light count little: 0.5 is worth 0.25, while 1 stays 1.
    /// </summary>
    static float Light(GameFixture fixture, Vector2 place) => Mean(fixture, place, color => MathF.Pow(color.g, 2));

    // The share of pixels that are white, yellow, orange or red. Smoke doesn't count
    static float Fire(GameFixture fixture, Vector2 place) => Mean(fixture, place, color => color.g > 0.85f || color.r > 0.35f + color.b ? 1 : 0);

    // The mean of a square of 2 x 2 tiles, from 0 to 1
    static float Mean(GameFixture fixture, Vector2 place, Func<Color, float> worth)
    {
        // 32 pixels cover 2 tiles only while IGround.ArtPixels is 16.
        const int size = 32;
        var picture = new PixelCanvas(size, size);
        // The place lands in the centre of the canvas at (16, 16). The sky flash is drawn
        // afterwards, over the particles, so that its light is measured too.
        fixture.Get<WorldParticles>().Draw(picture, p => (p - place) * IGround.ArtPixels + new Vector2(size / 2), 1,
            fixture.Get<ITimeProvider>().Time);
        fixture.Get<SkyFlash>().Draw(picture);
        return Enumerable.Range(0, size * size).Average(i => worth(picture[i % size, i / size]));
    }

    /// <summary>
    /// An effect is played every few frames for 120 frames, or 4 seconds, taking the listed effects
    /// in turn. The test counts the turns of the brightness, so one flash makes two: one up and one
    /// down.
    /// </summary>
    [Theory]
    [InlineData(Near, 2, EParticleEffectType.Lightning)]
    [InlineData(Near, 10, EParticleEffectType.Lightning)]
    [InlineData(Near, 4, EParticleEffectType.NapalmExplosion)]
    [InlineData(SceneCamera.StartSize, 4, EParticleEffectType.GrenadeExplosion)]
    [InlineData(Near, 3, EParticleEffectType.GrenadeExplosion, EParticleEffectType.Lightning, EParticleEffectType.MeteoriteExplosion)]
    public void Light_flashes_at_most_three_times_a_second_at_the_same_place(float size, int frames, params EParticleEffectType[] effects)
    {
        const float change = 0.1f;
        using var fixture = Open(size);
        var turns = new List<int>();
        float last = 0;
        for (int i = 0; i < 120; i++)
        {
            if (i % frames == 0) fixture.Get<IParticleEffectService>().Play(effects[i / frames % effects.Length], middle);
            fixture.Run(1);
            float light = Light(fixture, middle);
            // Turns alternate between up and down, so an odd count means that light is rising.
            // Until the next turn, last keeps the peak while rising and the trough while falling.
            // After a peak of 0.5, a value of 0.45 is skipped, and 0.38 is a turn because it is
            // below 0.4.
            bool isUp = turns.Count % 2 == 1;
            if (isUp ? light < last - change : light > last + change) turns.Add(i);
            else if (isUp ? light < last : light > last) continue;
            last = light;
        }
        // Looks back 30 frames from each turn. Six turns are three flashes, and the lower limit of
        // 2 fails a run in which nothing flashes.
        Assert.InRange(turns.Max(end => turns.Count(turn => turn <= end && turn > end - 30)), 2, 6);
    }

    [Theory]
    [InlineData(Near, EParticleEffectType.GrenadeExplosion, 0)]
    [InlineData(Near, EParticleEffectType.BombExplosion, 1)]
    [InlineData(SceneCamera.StartSize, EParticleEffectType.GrenadeExplosion, 8)]
    [InlineData(SceneCamera.StartSize, EParticleEffectType.NapalmExplosion, 3)]
    [InlineData(SceneCamera.StartSize, EParticleEffectType.MeteoriteExplosion, 0)]
    public void Each_of_many_quick_explosions_shows_its_fire(float size, EParticleEffectType explosion, float apart)
    {
        using var fixture = Open(size);
        for (int i = 0; i < 12; i++)
        {
            // With 3 tiles between them the places are -6, -3, 0, 3 and 6 tiles from the middle,
            // then they repeat. With 0, all twelve explosions share one spot.
            var place = middle + new Vector2((i % 5 - 2) * apart, 0);
            fixture.Get<IParticleEffectService>().Play(explosion, place);
            for (int frame = 0; frame < 4; frame++)
            {
                fixture.Run(1);
                Assert.InRange(Fire(fixture, place), 0.5f, 1);
            }
        }
    }

    [Theory]
    [InlineData(18, true)]
    [InlineData(8, false)]
    public void An_explosion_without_a_flash_swells_unless_it_stands_on_hot_fire(float apart, bool swells)
    {
        using var fixture = Open(SceneCamera.StartSize);
        // The rim lies on the side away from the first explosion, so the fire measured there is
        // that of the second.
        Vector2 second = middle + new Vector2(apart, 0), rim = second + new Vector2(6, 0);
        fixture.Get<IParticleEffectService>().Play(EParticleEffectType.BombExplosion, middle);
        fixture.Run(3);
        fixture.Get<IParticleEffectService>().Play(EParticleEffectType.BombExplosion, second);
        fixture.Run(1);
        float first = Fire(fixture, rim);
        fixture.Run(7);
        float later = Fire(fixture, rim);
        Assert.InRange(later, 0.4f, 1);
        // More than twice the fire after 8 frames than after 1 counts as swelling. Both cases must
        // end with fire on at least 0.4 of the square.
        Assert.Equal(swells, later > 2 * first);
    }

    [Theory]
    [InlineData(8, 18, 24, 36)]
    [InlineData(3, 5, 8, 23)]
    public void Nothing_flashes_beside_a_flash_for_a_while(float radius, float near, float far, int frames)
    {
        using var fixture = Open(SceneCamera.StartSize);
        var limit = fixture.Get<FlashLimit>();
        Vector2 beside = middle + new Vector2(near, 0), elsewhere = middle + new Vector2(far, 0);
        // Only Add counts as a flash, not asking
        for (int i = 0; i < 3; i++) Assert.True(limit.Allows(middle, radius));
        limit.Add(middle, radius);
        Assert.True(limit.Allows(elsewhere, radius));
        // Brackets the end of the ban: with 36, the place beside is still refused after 34 frames
        // and allowed after 38.
        fixture.Run(frames - 2);
        Assert.False(limit.Allows(beside, radius));
        fixture.Run(4);
        Assert.True(limit.Allows(beside, radius));
    }

    [Theory]
    [InlineData(Near), InlineData(SceneCamera.StartSize)]
    public void The_picture_shakes_slowly_and_not_far(float size)
    {
        using var fixture = Open(size);
        var camera = fixture.Get<ISceneCamera>();
        fixture.Get<ToolStrategies>()[EToolType.Earthquake].Use(middle);
        var shakes = new List<float>();
        for (int i = 0; i < 45; i++)
        {
            fixture.Run(1);
            shakes.Add(camera.Shake.X * camera.PixelsPerTile);
        }
        // Shake is turned from tiles into screen pixels above. It must reach 3 pixels to be seen,
        // and on a screen 1080 high it may not pass 9.
        Assert.InRange(shakes.Max(MathF.Abs), 3, fixture.Host.ScreenSize.y / 120f);
        // A negative product of two neighbouring frames means that the picture crossed its resting
        // place. This limits the speed of the shaking, not its width.
        Assert.InRange(shakes.Zip(shakes.Skip(1)).Count(pair => pair.First * pair.Second < 0), 2, 8);
        Assert.Equal(0, shakes[^1]);
    }

    // Colours as they are seen without the cones for red (protanopia) or for green (deuteranopia), by Machado and others (2009)
    [Theory]
    [InlineData(0.152f, 1.053f, -0.205f, 0.115f, 0.786f, 0.099f, -0.004f, -0.048f, 1.052f)]
    [InlineData(0.367f, 0.861f, -0.228f, 0.280f, 0.673f, 0.047f, -0.012f, 0.043f, 0.969f)]
    public void Red_green_blind_players_tell_villages_apart(params float[] eye)
    {
        using var fixture = new GameFixture().Enter();
        var seen = fixture.Get<ISettlementColorsDatabase>().GetColors().Select(See).ToList();
        for (int i = 0; i < seen.Count; i++)
            for (int j = 0; j < i; j++) Assert.True(Vector3.Distance(seen[i], seen[j]) > 10, $"Colours {j} and {i} look the same");

        // CIELAB, a colour space where equal distances look equally far apart (CIE 1976)
        Vector3 See(Color color)
        {
            float r = Linear(color.r), g = Linear(color.g), b = Linear(color.b);
            // Eye holds a 3 x 3 matrix row by row, and i is where a row starts. The clamp is
            // needed because of negative factors: pure blue would give a red of -0.205.
            float row(int i) => Math.Clamp(eye[i] * r + eye[i + 1] * g + eye[i + 2] * b, 0, 1);
            (r, g, b) = (row(0), row(3), row(6));
            float x = MathF.Cbrt((0.412f * r + 0.358f * g + 0.180f * b) / 0.950f), y = MathF.Cbrt(0.213f * r + 0.715f * g + 0.072f * b),
                z = MathF.Cbrt((0.019f * r + 0.119f * g + 0.950f * b) / 1.089f);
            // Lightness lacks its usual -16, which cancels out in a distance.
            return new(116 * y, 500 * (x - y), 200 * (y - z));
        }

        // Undoes the sRGB curve, since the matrices work on linear light: 0.5 becomes about 0.21,
        // and 1 stays 1.
        static float Linear(float value) => MathF.Pow((value + 0.055f) / 1.055f, 2.4f);
    }
}
