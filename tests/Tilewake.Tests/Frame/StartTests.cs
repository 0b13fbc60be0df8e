/*
 * Starts whole games through GameFixture and checks what holds from start to end: the order of
 * systems, pause and reset, a failed load, waiting messages, the lock on the data folder, the
 * memory that ended games leave, and the notice for a game that is already running. Tests with a
 * fixture set up their map or substitute first, then advance the game by frames and read its state
 * from the services. Dispose clears the substitutes, which are registered statically and would
 * otherwise reach the next test.
 */
using Loom.Frames;
using Loom.Signals;
using Tilewake.Debugging;
using Tilewake.Messages;
using Tilewake.Services;
using Tilewake.Ui.Framework;
using Tilewake.Ui.Screens;

namespace Tilewake.Tests.Frame;

public sealed class StartTests : IDisposable
{
    public void Dispose() => ResourceSubstitute.Clear();

    [Fact]
    public void The_game_starts_runs_and_stands_still_when_it_is_paused()
    {
        Mock.MapWithSize(32);
        using var fixture = new GameFixture().Enter();
        // Looks up the info entity on each call, so it gives the present age and not that of the
        // first call.
        var age = () => fixture.Get<WorldContext>().infoEntity!.age.Value.TotalDays;
        fixture.Run(6 * 30);
        int before = age();
        Assert.True(before > 0);
        fixture.Get<IBootstrap>().Pause(true);
        fixture.Run(6 * 30);
        Assert.Equal(before, age());
    }

    [Fact]
    public void Systems_run_in_their_order_then_change_events_then_cleaners()
    {
        Mock.MapWithSize(32);
        using var fixture = new GameFixture().Enter();
        string[] contexts = ["Input", "Settlement", "Game", "DailyEnergy", "Item", "Effect", "World", "Tutorial"];
        var events = contexts.Select(name => name + "EventSystems");
        // .NET names a generic type with one parameter this way. The type argument doesn't show,
        // so the six cleaners look alike.
        var cleaners = Enumerable.Repeat("DestroyedCleaner`1", 6);
        Assert.Equal([.. EcsGameSystems.Order.Where(type => !type.IsDefined(typeof(DebugSystemAttribute), false)).Select(type => type.Name),
            .. events, .. cleaners],
            fixture.Get<IEnumerable<ISystem>>().Select(system => system.GetType().Name));
    }

    [Fact]
    public void A_reset_gives_a_new_world_in_the_same_game()
    {
        Mock.MapWithSize(32);
        using var fixture = new GameFixture().Enter();
        var before = fixture.Get<IMap>().TileTypes.GetState();
        fixture.Run(30);
        fixture.Get<IBootstrap>().Reset();
        fixture.Run(3);
        Assert.NotEqual(before, fixture.Get<IMap>().TileTypes.GetState());
        // Three frames are enough to start the new world but too few for its first day to pass.
        Assert.Equal(0, fixture.Get<WorldContext>().infoEntity!.age.Value.TotalDays);
    }

    sealed class NoGenerator : IMapGeneratorProvider
    {
        /// <summary>
        /// Throws on creation, so the members below only satisfy the interface.
        /// </summary>
        public NoGenerator() => throw new InvalidOperationException("no generator");

        public int Width => 0;
        public int Height => 0;
        public ETileType[] Map => [];
        public void ConfigureMap(ISeedProvider seedProvider, int width, int height) { }
        public ETileType[] GenerateMap() => [];
        public uint NextSeed() => 0;
        public void Clear() { }
    }

    [Fact]
    public void A_game_that_cannot_be_loaded_says_so_and_quits()
    {
        ResourceSubstitute.AddSubstitute<IMapGeneratorProvider, NoGenerator>();
        using var fixture = new GameFixture();
        var windows = fixture.Get<IWindowsController>();
        Assert.True(fixture.Game.StepUntil(() => windows.Windows.FirstOrDefault() is ErrorWindow));
        fixture.Run(5);
        Assert.Equal(fixture.Get<ILocalizationProvider>().Find("message.loading.failed"), fixture.Get<ErrorView>().MessageText.Text);
        Assert.Null(fixture.Game.Scene);
        // The game waits for the player: after five more frames with the message it has neither a
        // scene nor quit.
        Assert.False(fixture.Host.HasQuit);
        fixture.Get<ErrorView>().OkButton.Press();
        fixture.Run(3);
        Assert.True(fixture.Host.HasQuit);
        fixture.ExpectError();
    }

    [Fact]
    public void Messages_wait_for_each_other_and_stay_when_the_loading_screen_goes()
    {
        Mock.MapWithSize(32);
        using var fixture = new GameFixture();
        var windows = fixture.Get<IWindowsController>();
        var view = fixture.Get<ErrorView>();
        fixture.Run(3);
        // Both are sent while the game is still loading, so the closing of the loading screen must
        // not take them along.
        fixture.Get<SignalBus>().Fire(new SignalOpenErrorWindow("#text.error", "#first"));
        fixture.Get<SignalBus>().Fire(new SignalOpenErrorWindow("#text.error", "#second"));
        // Two messages are pending but only one window is open: the second waits until the first
        // is closed.
        Assert.True(fixture.Game.StepUntil(() => fixture.Game.Scene is not null && windows.Windows.Count == 1));
        fixture.Run(3);
        Assert.Equal((true, "first"), (view.IsShow, view.MessageText.Text));
        view.OkButton.Press();
        fixture.Run(3);
        Assert.Equal((true, "second"), (view.IsShow, view.MessageText.Text));
        view.OkButton.Press();
        fixture.Run(3);
        Assert.True(fixture.Game.IsReady);
    }

    [Fact]
    public void A_folder_that_is_in_use_is_told_from_one_that_cannot_be_written()
    {
        string folder = Directory.CreateTempSubdirectory("tilewake").FullName;
        using (new DataFolderLock(folder)) Assert.Throws<DataFolderInUseException>(() => new DataFolderLock(folder));
        // The first lock has left a file named "lock" in the folder. Nothing can be created below
        // a file, so this fails for another reason than a folder in use.
        Assert.Throws<DataFolderClosedException>(() => new DataFolderLock(Path.Combine(folder, "lock", "below a file")));
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Games_that_ended_leave_nothing_behind()
    {
        Mock.MapWithSize(32, ETileType.Plain);
        var ended = new List<WeakReference>();
        long first = 0;
        for (int i = 0; i < 100; i++)
        {
            Play(ended);
            // Measured only after some games, so that what is loaded once and kept doesn't count
            // as growth.
            if (i == 20) first = GC.GetTotalMemory(forceFullCollection: true);
        }
        long last = GC.GetTotalMemory(forceFullCollection: true);
        // The latest game may still be referenced by a list that the next game replaces
        int alive = ended.Count(game => game.IsAlive);
        Assert.True(alive <= 1, $"{alive} of 100 games are still held by a listener");
        Assert.True(last - first < 200_000, $"Memory grew by {(last - first) / 1024} KB in 80 starts");
    }

    /// <summary>
    /// Kept out of the caller, so that no local of this method stays on the caller's stack and
    /// holds the game during the collection.
    /// </summary>
    [System.Runtime.CompilerServices.MethodImpl(System.Runtime.CompilerServices.MethodImplOptions.NoInlining)]
    static void Play(List<WeakReference> ended)
    {
        using var fixture = new GameFixture().Enter();
        fixture.Run(3);
        // A WeakReference doesn't keep its target alive, so IsAlive tells whether something else
        // does.
        ended.Add(new(fixture.Get<Bootstrap>()));
    }

    /// <summary>The colours of a notice for a player with these settings. "own" stands for a language that isn't the system's.</summary>
    static int[] Notice(string? saved, string? backup = null)
    {
        var folder = Directory.CreateTempSubdirectory("tilewake");
        var options = new GameOptions(folder.FullName, 1);
        using var texts = new LocalizationProvider(new Assets(options.AssetsFolder));
        // Moves on from the system's language. The number of the new one then replaces "own" in
        // the saved text.
        texts.NextLanguage();
        foreach (var (name, text) in (ReadOnlySpan<(string, string?)>)[("language_settings", saved), ("language_settings.bak", backup)])
            if (text is not null) File.WriteAllText(Path.Combine(folder.FullName, name), text.Replace("own", $"{texts.CurrentLanguage:D}"));
        var files = () => folder.GetFiles().Select(file => (file.Name, file.Length, file.LastWriteTimeUtc)).ToHashSet();
        // Name, length and write time together reveal a file that was added, removed or rewritten.
        var before = files();
        var host = new HeadlessHost();
        var loop = new FrameLoop();
        _ = new Notice(host, loop, options, "message.already.running");
        loop.Step();
        var picture = host.Look(loop);
        // The notice must change no files: they belong to the game that is already running
        Assert.Equal(before, files());
        folder.Delete(recursive: true);
        // One hash for each pixel, row by row, so that two notices can be compared as arrays.
        return [.. Enumerable.Range(0, picture.Size.x * picture.Size.y)
            .Select(i => picture[i % picture.Size.x, i / picture.Size.x].GetHashCode())];
    }

    [Fact]
    public void A_notice_is_in_the_chosen_language_or_else_in_that_of_the_system()
    {
        const string Own = """{"language":own}""";
        int[] own = Notice(Own), system = Notice(null);
        Assert.NotEqual(system, own);
        Assert.Equal(own, Notice(null, backup: Own));
        // "{" is broken JSON, so the backup is read; without a backup the system's language is
        // used.
        Assert.Equal(own, Notice("{", backup: Own));
        Assert.Equal(system, Notice("{"));
        // Well-formed, but 99 counts as no language, so the system's is used.
        Assert.Equal(system, Notice("""{"language":99}"""));
    }
}
