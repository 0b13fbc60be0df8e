/*
 * Starts the game on save files written into a temporary folder and draws the window before each
 * frame, so that drawing also meets a world that is replacing another. Burning makes the bytes of
 * a world with a fire and a burnt mark on each cell, and Watch alternates drawing and running. The
 * mocked map and the substitutes are set outside the fixture, so each test sets them up before it
 * creates one, and Dispose clears the substitutes.
 */
using static Tilewake.Tests.Persistence.WorldFileTests;

namespace Tilewake.Tests.Persistence;

/// <summary>The frames between reading a world and its start, in which the window is drawn as in any other.</summary>
public sealed class WorldStartTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("tilewake").FullName;

    public WorldStartTests() => Mock.MapWithSize(32, ETileType.Plain);

    public void Dispose()
    {
        ResourceSubstitute.Clear();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>A world that burns everywhere.</summary>
    static byte[] Burning(int size, bool isBroken = false)
    {
        var state = Full(size);
        if (isBroken) state.Buildings[0].ObjectType = EObjectType.HumanArcherTower;
        // Goes row by row: with size 16, i = 17 gives (1, 1) and the last, i = 255, gives (15,
        // 15).
        Vector2Short[] all = [.. Enumerable.Range(0, size * size).Select(i => new Vector2Short(i % size, i / size))];
        state.MapState.Fires = new([.. all.Select(_ => 55)], all);
        state.MapState.Burnts = new([.. all.Select(_ => 30)], all);
        return BytesOf(state);
    }

    static void Watch(GameFixture fixture, int frames)
    {
        for (int i = 0; i < frames; i++)
        {
            // Drawing comes first, so that the state left by the previous step is seen before the
            // loop can change it again.
            fixture.Host.Look(fixture.Game.Loop);
            fixture.Run(1);
        }
    }

    [Fact]
    public void A_burning_world_that_is_rescued_from_its_backup_logs_no_further_error()
    {
        File.WriteAllBytes(Path.Combine(folder, "auto_wdf"), Burning(16, isBroken: true));
        File.WriteAllBytes(Path.Combine(folder, "auto_wdf.bak"), Burning(24));
        ResourceSubstitute.ReplaceSubstitute<ICombatDatabase>(new StorageTests.NoTowers());
        using var fixture = new GameFixture(folder: folder);
        // That the first world does not start is logged as an error. After any further one the game would not save the second
        using var log = new LogLines();
        Watch(fixture, 60);
        // The width tells which world runs: 16 is the broken one, 24 its backup and 32 the mocked
        // map.
        Assert.Equal(24, fixture.Get<IMap>().RectPoints.width);
        Assert.DoesNotContain(log.Lines, line => line.StartsWith("[FrameLoop]", StringComparison.Ordinal));
    }

    [Fact]
    public void Burning_worlds_replace_each_other_while_the_window_is_drawn()
    {
        File.WriteAllBytes(Path.Combine(folder, "auto_wdf"), Burning(16));
        File.WriteAllBytes(Path.Combine(folder, "wdf1"), Burning(64));
        using var fixture = new GameFixture(folder: folder);
        Watch(fixture, 60);
        Assert.True(fixture.Get<ISaveOrLoadWorldService>().LoadProgress(1));
        Watch(fixture, 5);
        fixture.Get<IProgressService>().CreateNewWorld(() => { });
        Watch(fixture, 5);
    }
}
