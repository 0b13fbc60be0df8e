/*
 * Checks how AppVersionService treats a data folder left by another version, and how versions and
 * old world bytes are read. xUnit creates a new instance per test case, so the cases share no
 * folder, and Dispose removes it. StartAfter stores a version in the preferences and calls Start,
 * which builds the service with its update handlers; the tests then compare the folder's contents
 * through Files. The other tests need no files in that folder.
 */
namespace Tilewake.Tests.Persistence;

public sealed class VersionTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("tilewake").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    string this[string name] => Path.Combine(folder, name);

    /// <summary>
    /// Forward slashes and sorting make the list comparable with the expected text on any platform.
    /// The preferences and their backup are left out.
    /// </summary>
    string[] Files => [.. Directory.GetFiles(folder, "*", SearchOption.AllDirectories)
        .Select(f => Path.GetRelativePath(folder, f).Replace('\\', '/')).Where(f => !f.StartsWith("preferences")).Order()];

    void StartAfter(string stored)
    {
        using var files = new LooseFiles(folder);
        var preferences = new PersistancePlayerPrefsManager(files.Files);
        preferences.SetString("AppVersion", stored);
        preferences.SetString("GameState.Slot.0", "1.4.0");
        Start(preferences, files.Files);
    }

    void Start(IPlayerPrefsManager preferences, DataFiles files)
    {
        var options = new GameOptions(folder, 1) { Version = "1.5.0" };
        // Constructing the service is what runs the update, so the instance is dropped. The
        // handlers are passed newest first.
        _ = new AppVersionService(options, preferences, files,
            [new UpdateHandlerTo_1_4_1(options, preferences), new UpdateHandlerTo_1_4_0(options), new UpdateHandlerTo_1_3_0(options)]);
    }

    /// <summary>
    /// No stored version or the current one changes nothing. From 1.4.0, wdf0 becomes the auto save
    /// and wdf3 stays; from 1.2.0 or an unreadable version, the numbered worlds and the preview go
    /// to "old".
    /// </summary>
    [Theory]
    [InlineData("", "auto_wdf,preview0,wdf0,wdf3")]
    [InlineData("1.2.0", "auto_wdf,old/preview0,old/wdf0,old/wdf3")]
    [InlineData("1.4.0", "auto_wdf,auto_wdf.newer,old/preview0,wdf3")]
    [InlineData("1.5.0", "auto_wdf,preview0,wdf0,wdf3")]
    [InlineData("what?", "auto_wdf,old/preview0,old/wdf0,old/wdf3")]
    public void An_update_keeps_the_files_of_older_games(string stored, string files)
    {
        // Each file contains its own name, so its text still tells where it came from after a
        // move.
        foreach (string name in (string[])["auto_wdf", "preview0", "wdf0", "wdf3"]) File.WriteAllText(this[name], name);
        StartAfter(stored);
        Assert.Equal(files.Split(','), Files);

        using var loose = new LooseFiles(folder);
        IPlayerPrefsManager preferences = new PersistancePlayerPrefsManager(loose.Files);
        Assert.Equal("1.5.0", preferences.GetString("AppVersion"));
        bool isMoved = stored == "1.4.0";
        Assert.Equal(isMoved ? "wdf0" : "auto_wdf", File.ReadAllText(this["auto_wdf"]));
        Assert.Equal(isMoved ? "1.4.0" : "", preferences.GetString("GameState.Slot.Auto"));
    }

    [Fact]
    public void An_update_does_not_run_again_on_new_worlds_because_another_program_held_the_preferences()
    {
        foreach (string name in (string[])["preferences", "preferences.bak"]) File.WriteAllText(this[name], """{"AppVersion":"1.2.0"}""");
        File.WriteAllText(this["wdf3"], "old");
        void start()
        {
            using var files = new LooseFiles(folder);
            Start(new PersistancePlayerPrefsManager(files.Files), files.Files);
        }
        // The open stream denies access to the preferences while the first start moves the old
        // wdf3. Later starts must then leave the new wdf3 alone.
        using (new FileStream(this["preferences"], FileMode.Open, FileAccess.Read, FileShare.None)) start();
        foreach (string name in (string[])["auto_wdf", "wdf0", "wdf3"]) File.WriteAllText(this[name], name);
        for (int i = 0; i < 2; i++) start();
        Assert.Equal(["auto_wdf", "old/wdf3", "wdf0", "wdf3"], Files);
        Assert.Equal("auto_wdf", File.ReadAllText(this["auto_wdf"]));
    }

    [Fact]
    public void A_step_that_fails_does_not_keep_the_game_from_starting()
    {
        // A file with the name of the folder makes creating that folder fail
        File.WriteAllText(this["old"], "");
        File.WriteAllText(this["wdf0"], "world");
        StartAfter("1.2.0");
        // The world may keep its name or have become the auto save; it only must not be lost.
        Assert.True(File.Exists(this["wdf0"]) || File.Exists(this["auto_wdf"]));
    }

    [Fact]
    public void Versions_are_read_and_compared_by_number()
    {
        // Missing parts count as 0 and a fourth part is ignored.
        Assert.Equal([new(1, 4, 0), new(1, 0, 0), new(1, 4, 1)], new[] { "1.4", "1", "1.4.1.7" }.Select(Version.FromString));
        Assert.True(new Version(1, 10, 0) > new Version(1, 9, 9) && new Version(1, 3, 0) < new Version(2, 0, 0));
        Assert.Equal("version 1.x.0 has wrong format", Assert.Throws<ArgumentException>(() => Version.FromString("1.x.0")).Message);
    }

    /// <summary>
    /// Appends its minor number, so the resulting bytes show which steps ran and in what order.
    /// </summary>
    sealed class Mark(int minor) : AGameStateDaoMigrator
    {
        public override Version Version => new(1, minor, 0);
        public override byte[] Migrate(byte[] bytes) => [.. bytes, (byte)minor];
    }

    [Theory]
    [InlineData("1.2.0", new byte[] { 3, 4 })]
    [InlineData("1.3.0", new byte[] { 4 })]
    [InlineData("1.4.0", new byte[0])]
    public void Old_bytes_go_through_all_newer_steps_in_order(string version, byte[] steps)
    {
        byte[] bytes = [];
        // The steps are passed in the wrong order on purpose: from 1.2.0 the result must still be
        // 3, 4. A step equal to the stored version does not run.
        var migration = new GameStateDaoMigration([new Mark(4), new Mark(3)]);
        Assert.Equal(steps.Length > 0, migration.Migrate(Version.FromString(version), ref bytes));
        Assert.Equal(steps, bytes);
    }

    [Fact]
    public void The_layouts_of_old_worlds_copy_them_byte_by_byte()
    {
        var layout = GameStateLayouts.GameStateByteData_v_1_5_0;
        byte[] bytes = KeptFolderTests.World;
        var reader = new ByteReader(bytes);
        var writer = new ByteWriter();
        layout.Transfer(writer, reader);
        Assert.Equal(bytes, writer.ToArray());
        // Skip has to pass over exactly the bytes that Transfer copied, so nothing may be left.
        reader.SeekZero();
        layout.Skip(reader);
        Assert.Equal(0, reader.Left);
    }
}
