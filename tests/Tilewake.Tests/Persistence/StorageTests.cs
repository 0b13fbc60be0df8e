/*
 * Checks what happens to worlds and to the player's profile when files are damaged, missing, held
 * by another program, written by a newer game or refused by the disk. Each test works in a
 * temporary folder of its own. The lower tests use LooseFiles: a DataFile loads with a function
 * that accepts or rejects the bytes, its saves are handed to a writer, and Flush waits until they
 * are done before the folder is compared with an expected text. The higher tests start a
 * GameFixture on the same folder, collect the messages of SignalOpenErrorWindow and recognise
 * worlds by their size. Substitutes such as the size of new maps are static, so they are set
 * before the game starts and cleared afterwards.
 */
using System.Diagnostics;
using Loom.Signals;
using Serilog;
using Tilewake.Messages;
using static Tilewake.Tests.Persistence.WorldFileTests;

namespace Tilewake.Tests.Persistence;

/// <summary>Errors of disks, and other programs that use the player's files.</summary>
public sealed class StorageTests : IDisposable
{
    const string Auto = AutoSaveGameStateDaoFactory.WORLD_FILE_NAME;

    /// <summary>
    /// xUnit makes a new instance for each test and each row of a theory, so no case finds files of
    /// another.
    /// </summary>
    readonly string folder = Directory.CreateTempSubdirectory("tilewake").FullName;

    /// <summary>
    /// Runs after the test has disposed its fixtures and released held files; a file that is still
    /// open would make the deletion fail on Windows.
    /// </summary>
    public void Dispose() => Directory.Delete(folder, recursive: true);

    string this[string name] => Path.Combine(folder, name);

    /// <summary>Opens a file as another program would do that lets nobody else use it.</summary>
    FileStream Hold(string name) => new(this[name], FileMode.Open, FileAccess.ReadWrite, FileShare.None);

    /// <summary>
    /// Brings a message key into the form in which the signal carries it, so the tests name keys
    /// and don't depend on a translated text.
    /// </summary>
    static string TextOf(string message) => StringUtils.ToLocalizationPattern(message);

    [Theory]
    [InlineData(false, false, "main", EFound.Whole)]
    [InlineData(true, false, "backup", EFound.BackupOfClosed)]
    [InlineData(true, true, null, EFound.Closed)]
    public void A_file_that_another_program_holds_is_neither_missing_nor_damaged(bool isHeld, bool isBackupHeld, string? read, EFound found)
    {
        // Held files differ from damaged ones in the result: with one held the backup is read,
        // with both held nothing is read and the result is Closed.
        File.WriteAllText(this["file"], "main");
        File.WriteAllText(this["file.bak"], "backup");
        using var files = new LooseFiles(folder);
        var file = files.Files.Get("file");
        using (isHeld ? Hold("file") : null)
        using (isBackupHeld ? Hold("file.bak") : null)
            Assert.Equal((read, found), file.Load(System.Text.Encoding.UTF8.GetString));
        // Both files are free again here, and loading must have left them as they were.
        Assert.Equal(("main", "backup"), (File.ReadAllText(this["file"]), File.ReadAllText(this["file.bak"])));

        // With Closed the content of the files is unknown to the game, so both saves must be
        // dropped, although the files could be written by now. In the other rows the second save
        // shows that saving goes on as usual.
        for (int i = 0; i < 2; i++) file.Keep("new"u8.ToArray());
        files.Writer.Flush();
        Assert.Equal(found == EFound.Closed ? "main" : "new", File.ReadAllText(this["file"]));
        if (found == EFound.Closed) Assert.Equal("backup", File.ReadAllText(this["file.bak"]));
    }

    [Fact]
    public void A_file_that_is_held_for_a_moment_is_waited_for()
    {
        File.WriteAllText(this["file"], "main");
        // Held is the time until the other side let go of the file, and is measured because a
        // sleep of 300 ms may take much longer. A run above 1.5 seconds is repeated instead of
        // being judged.
        var (read, held) = ReadWhileHeld();
        // On a busy machine the test may release the file only after the game has given up, which proves nothing
        while (held > TimeSpan.FromSeconds(1.5)) (read, held) = ReadWhileHeld();
        Assert.Equal(("main", EFound.Whole), read);
    }

    ((string?, EFound) Read, TimeSpan Held) ReadWhileHeld()
    {
        using var files = new LooseFiles(folder);
        var hold = Hold("file");
        var watch = Stopwatch.StartNew();
        var holding = Task.Run(() =>
        {
            Thread.Sleep(300);
            hold.Dispose();
            return watch.Elapsed;
        });
        // A tuple is evaluated from left to right: Load starts while the file is still held, and
        // Result then waits for the task. So the file is free when the method returns, and a
        // repeated run can open it again.
        return (files.Files.Get("file").Load(System.Text.Encoding.UTF8.GetString), holding.Result);
    }

    /// <summary>In these tests a file is valid if it begins with "+", and of a newer game if it begins with "^".</summary>
    static string Whole(byte[] bytes) => bytes switch
    {
        [(byte)'+', ..] => System.Text.Encoding.UTF8.GetString(bytes),
        [(byte)'^', ..] => throw new NewerFileException("Not yet"),
        _ => throw new InvalidDataException("Not whole"),
    };

    /// <summary>
    /// Null leaves the file missing, which is another case than a file without content.
    /// </summary>
    void Write(string? main, string? backup)
    {
        if (main is not null) File.WriteAllText(this["file"], main);
        if (backup is not null) File.WriteAllText(this["file.bak"], backup);
    }

    /// <summary>
    /// Lists names and contents in order, for example "file ?, file.bak + old". Folders are not
    /// listed, which the tests with a folder in the place of a file rely on.
    /// </summary>
    string State => string.Join(", ", Directory.GetFiles(folder).Order().Select(f => $"{Path.GetFileName(f)} {File.ReadAllText(f)}"));

    // Other files are the played world and those of the profile
    const EBackup Slot = EBackup.ForDamaged, Other = EBackup.ForMissing;

    /// <summary>
    /// In the first row "?" can't be read, so the backup is used; saving then moves "?" to
    /// file.damaged and leaves the backup alone. With two unusable files the backup is moved first
    /// and gets the plain name, the main file gets ".2". The two kinds part where the main file is
    /// missing: for a slot that means it was removed and its backup is ignored, for other files the
    /// backup is read.
    /// </summary>
    [Theory]
    [InlineData(Slot, "?", "+ old", "+ old", EFound.BackupOfDamaged, "file + next, file.bak + old, file.damaged ?")]
    [InlineData(Slot, "?", null, null, EFound.Damaged, "file + next, file.damaged ?")]
    [InlineData(Slot, "?", "!", null, EFound.Damaged, "file + next, file.damaged !, file.damaged.2 ?")]
    [InlineData(Slot, "^", "+ old", "+ old", EFound.BackupOfNewer, "file + next, file.bak + old, file.newer ^")]
    [InlineData(Slot, "^", "^ old", null, EFound.Newer, "file + next, file.newer ^, file.newer.bak ^ old")]
    [InlineData(Slot, "?", "^ old", null, EFound.Newer, "file + next, file.damaged ?, file.newer ^ old")]
    [InlineData(Slot, "^", "?", null, EFound.Newer, "file + next, file.damaged ?, file.newer ^")]
    [InlineData(Slot, "+ last", "+ old", "+ last", EFound.Whole, "file + next, file.bak + last")]
    [InlineData(Slot, null, "+ removed", null, EFound.Nothing, "file + next")]
    [InlineData(Other, "?", "+ old", "+ old", EFound.BackupOfDamaged, "file + next, file.bak + old, file.damaged ?")]
    [InlineData(Other, "?", "!", null, EFound.Damaged, "file + next, file.damaged !, file.damaged.2 ?")]
    [InlineData(Other, "+ last", null, "+ last", EFound.Whole, "file + next, file.bak + last")]
    [InlineData(Other, null, "+ old", "+ old", EFound.BackupOfMissing, "file + next, file.bak + old")]
    [InlineData(Other, null, "!", null, EFound.Damaged, "file + next, file.damaged !")]
    [InlineData(Other, null, null, null, EFound.Nothing, "file + next")]
    public void Loading_changes_no_files_and_saving_keeps_usable_backups(EBackup kind, string? main, string? backup, string? read,
        EFound found, string after)
    {
        Write(main, backup);
        string before = State;
        using var files = new LooseFiles(folder);
        var file = files.Files.Get("file", kind);
        // Exists must be true for files that can't be read as well, as long as there is something
        // to lose.
        Assert.Equal(found != EFound.Nothing, file.Exists());
        // Loaded twice, since the first call must not move or repair anything that would give the
        // second another result.
        for (int i = 0; i < 2; i++) Assert.Equal((read, found), file.Load(Whole));
        Assert.Equal(before, State);
        file.Keep("+ next"u8.ToArray());
        files.Writer.Flush();
        Assert.Equal(after, State);

        // Saving over a file that was never loaded ends in the same way, but the main thread doesn't wait for its content
        foreach (string path in Directory.GetFiles(folder)) File.Delete(path);
        Write(main, backup);
        using var others = new LooseFiles(folder);
        // The check throws when it is called on the thread of the test. The file would then count
        // as damaged, and for a whole file the result would differ from what Load found.
        int thread = Environment.CurrentManagedThreadId;
        (Exception?, EFound)? replaced = null;
        others.Files.Get("file", kind).SaveOver("+ next"u8.ToArray(),
            bytes => Environment.CurrentManagedThreadId != thread ? Whole(bytes) : throw new InvalidDataException("The main thread waits"),
            (fault, old) => replaced = (fault, old));
        others.Writer.Flush();
        // The callback gets no fault and the same result that Load gave for these files, so a save
        // without loading tells as much about the old content.
        Assert.Equal((null, found), replaced);
        Assert.Equal(after, State);
    }

    /// <summary>
    /// For a slot a whole backup may stay, because without its main file it isn't read. For other
    /// files it must go, or it would be taken for the file. Unusable files are moved aside instead
    /// of deleted.
    /// </summary>
    [Theory]
    [InlineData(Slot, "+ last", "+ old", "file.bak + old")]
    [InlineData(Slot, "?", "+ old", "file.bak + old, file.damaged ?")]
    [InlineData(Slot, "^", "^ old", "file.newer ^, file.newer.bak ^ old")]
    [InlineData(Slot, "^", "+ old", "file.bak + old, file.newer ^")]
    [InlineData(Other, "+ last", "+ old", "")]
    [InlineData(Other, null, "+ old", "")]
    [InlineData(Other, "?", "!", "file.damaged !, file.damaged.2 ?")]
    public void A_removed_file_does_not_come_back(EBackup kind, string? main, string? backup, string after)
    {
        Write(main, backup);
        using var files = new LooseFiles(folder);
        var file = files.Files.Get("file", kind);
        file.Load(Whole);
        file.Remove();
        Assert.Equal(after, State);
        using var next = new LooseFiles(folder);
        // Asks the object that did the removal and a new one on the same folder, which knows
        // nothing but the files, as after a restart.
        foreach (var removed in (DataFile[])[file, next.Files.Get("file", kind)])
            Assert.Equal((false, (null, EFound.Nothing)), (removed.Exists(), removed.Load(Whole)));
    }

    [Theory]
    [InlineData(Slot, "+ last", "file + next")]
    [InlineData(Slot, "?", "file + next, file.damaged ?")]
    [InlineData(Slot, null, "file + next")]
    [InlineData(Other, "+ last", "file + next")]
    public void A_backup_that_another_program_holds_stops_no_save(EBackup kind, string? main, string after)
    {
        // A folder in its place can't be replaced or deleted either, on any system
        Directory.CreateDirectory(this["file.bak"]);
        Write(main, null);
        using var files = new LooseFiles(folder);
        var file = files.Files.Get("file", kind);
        file.Load(Whole);
        file.Release();
        // Assert.Null receives the fault of the save, so the save has to succeed although no
        // backup could be made.
        file.Save("+ next"u8.ToArray(), Assert.Null);
        files.Writer.Flush();
        Assert.Equal(after, State);
        Assert.True(Directory.Exists(this["file.bak"]));

        Directory.Delete(this["file.bak"]);
        file.Save("+ later"u8.ToArray(), Assert.Null);
        files.Writer.Flush();
        // As soon as the place is free, the next save makes a backup again, here of "+ next". Just
        // the beginning is compared because a row may also have left file.damaged.
        Assert.StartsWith("file + later, file.bak + next", State);
    }

    [Theory]
    [InlineData("?", "file + next, file.damaged ?")]
    [InlineData("^", "file + next, file.newer ^")]
    public void A_file_that_could_not_be_read_is_kept_even_if_its_removal_fails(string main, string after)
    {
        Write(main, "+ old");
        using var files = new LooseFiles(folder);
        var file = files.Files.Get("file", Other);
        // The value comes from the backup, so the main file is known to be unusable but still lies
        // in its place. This is the file that must not be lost.
        Assert.Equal("+ old", file.Load(Whole).Value);
        // Remove begins with the backup. A folder in its place can't be deleted, like a file that another program holds
        File.Delete(this["file.bak"]);
        Directory.CreateDirectory(this["file.bak"]);
        file.Remove();
        // The removal stopped at the backup, and the main file is still there. Saving must move it
        // aside before it writes, as if nobody had tried to remove it.
        file.Save("+ next"u8.ToArray(), Assert.Null);
        files.Writer.Flush();
        Assert.Equal(after, State);
    }

    /// <summary>
    /// True means exit code 0. A program that doesn't exist makes Process.Start throw, so callers
    /// have to make sure that they run on Linux.
    /// </summary>
    static bool Run(string program, string arguments)
    {
        using var process = Process.Start(new ProcessStartInfo(program, arguments) { RedirectStandardError = true })!;
        process.WaitForExit();
        return process.ExitCode == 0;
    }

    /// <summary>
    /// 256 KB are filled quickly and still have room for the small files of FillDisk. MakeImage
    /// puts an image of 4 MB on such a disk; truncate reserves no space for it, so the file system
    /// inside believes in space that its host doesn't have.
    /// </summary>
    static bool MakeDisk(string place) => Run("mount", "-t tmpfs -o size=256k tmpfs " + place);

    /// <summary>Makes a small disk and on it the image of a larger one, which is mounted there as the folder "inner".</summary>
    static bool MakeImage(string place) => MakeDisk(place) && Run("sh",
        $"-c \"cd {place} && mkdir inner && truncate -s 4M image && mkfs.ext2 -q image && mount -o loop image inner\"");

    /// <summary>Mounting a disk needs administrator rights and fails in some containers.</summary>
    static bool CanMake(Func<string, bool> make)
    {
        if (!IsLinux) return false;
        string place = Directory.CreateTempSubdirectory("tilewake").FullName;
        bool isMade = make(place);
        // Runs even if make failed, because MakeImage may have mounted its first disk before a
        // later step went wrong. The folder must be empty afterwards, as Directory.Delete without
        // recursion throws otherwise.
        Run("umount", "-R " + place);
        Directory.Delete(place);
        return isMade;
    }

    /// <summary>
    /// xUnit finds this property by its name in SkipUnless and needs it to be public and static.
    /// </summary>
    public static bool CanMakeDisk => CanMake(MakeDisk);
    public static bool CanMakeImage => CanMake(MakeImage);

    [Fact(Skip = "A small disk cannot be made here", SkipUnless = nameof(CanMakeDisk))]
    public void What_a_full_disk_refuses_is_written_as_soon_as_there_is_space() => FillDisk(MakeDisk, folder);

    /// <summary>The image takes all bytes, and only when they are flushed it turns out that they have no place.</summary>
    [Fact(Skip = "A disk image cannot be made here", SkipUnless = nameof(CanMakeImage))]
    public void What_a_disk_image_cannot_keep_is_written_as_soon_as_its_host_has_space() => FillDisk(MakeImage, this["inner"]);

    /// <summary>
    /// The disk is mounted at folder, while the game's files lie in place: the same folder for a
    /// plain disk, or the image inside it. Filling and freeing happen on the outer disk in both
    /// cases.
    /// </summary>
    void FillDisk(Func<string, bool> make, string place)
    {
        Assert.True(make(folder));
        try
        {
            using var files = new LooseFiles(place);
            var file = files.Files.Get("file");
            file.Keep("old"u8.ToArray());
            files.Writer.Flush();
            // Copies zeros until the disk is full. The command ends with an error, which is
            // expected and ignored.
            Run("cp", "/dev/zero " + this["stuff"]);
            // Three saves of 10240, 10241 and 10242 bytes fail one after the other. Their lengths
            // tell later which of them was written.
            for (int i = 0; i < 3; i++)
            {
                // The bytes are ones, since lost bytes are read as zeros
                file.Keep(Enumerable.Repeat((byte)1, (10 << 10) + i).ToArray());
                files.Writer.Flush();
            }
            Assert.Equal("old", File.ReadAllText(Path.Combine(place, "file")));
            // A failed write must leave neither a temporary file nor a backup, which would take up
            // space on the full disk.
            Assert.Equal(["file"], Directory.GetFiles(place, "file*").Select(Path.GetFileName));
            File.Delete(this["stuff"]);
            // Nothing is saved anew here: the writer still has the bytes it couldn't write, and
            // Retry makes it try them again. The length of 10242 shows that the newest of the
            // three was kept.
            files.Writer.Retry();
            files.Writer.Flush();
            Assert.Equal((10 << 10) + 2, new FileInfo(Path.Combine(place, "file")).Length);
        }
        finally { Run("umount", "-R " + folder); }
    }

    [Fact]
    public void A_disk_that_takes_long_to_fail_is_given_up()
    {
        using var files = new LooseFiles(folder);
        int tries = 0;
        Exception? told = null;
        files.Writer.Run(this["file"], _ =>
        {
            // The first five tries would take 1.1 seconds each. Two of them last 2.2 seconds, and
            // the writer has to give up then, so it must go by the time that has passed and not
            // just by a number of tries.
            Thread.Sleep(tries++ < 5 ? 1100 : 0);
            throw new IOException("The disk is dying");
        }, fault => told = fault);
        files.Writer.Flush();
        Assert.Equal((true, 2), (told is not null, tries));
    }

    public static bool IsLinux => OperatingSystem.IsLinux();

    [Fact(Skip = "Only Linux has a file that takes all bytes and keeps none", SkipUnless = nameof(IsLinux))]
    public void A_file_that_was_written_only_in_part_does_not_take_the_place_of_the_old_one()
    {
        File.WriteAllText(this["file"], "old");
        // What is written through this link vanishes without an error, and the length afterwards
        // is 0. WriteAllBytes has to notice that before it replaces the old file.
        File.CreateSymbolicLink(this["file.tmp"], "/dev/null");
        Assert.Throws<IOException>(() => FileUtils.WriteAllBytes(this["file"], "new"u8, () => this["file.bak"]));
        Assert.Equal("old", File.ReadAllText(this["file"]));
        // Neither the temporary name nor a backup is left after the failure.
        Assert.Equal([this["file"]], Directory.GetFiles(folder));
    }

    /// <summary>Makes archer towers fail: a world that contains one can be read, but doesn't start.</summary>
    internal sealed class NoTowers : ICombatDatabase
    {
        /// <summary>
        /// Depends on the type alone: the level is ignored, and other buildings and units share one
        /// set of values.
        /// </summary>
        public CombatLevelSettings Get(EObjectType type, int level) => type == EObjectType.HumanArcherTower
            ? throw new NotSupportedException("No towers") : new(EAttackType.Melee, 1, 1, 100, 5);
    }

    /// <summary>
    /// Implements the interface a second time, so that a call through IMapGeneratorProvider throws
    /// while the base class serves the other members.
    /// </summary>
    sealed class NoLand() : Mock.MapGeneratorProvider(32, 32, ETileType.Plain), IMapGeneratorProvider
    {
        ETileType[] IMapGeneratorProvider.GenerateMap() => throw new NotSupportedException("No land");
    }

    /// <summary>Writes a world that tests recognise by its size; new worlds have the size 32.</summary>
    void WriteWorld(string name, int size, bool isBroken = false)
    {
        var state = Full(size);
        // The bytes stay valid, so reading succeeds. The world fails later, when the game asks
        // NoTowers for the values of the tower.
        if (isBroken) state.Buildings[0].ObjectType = EObjectType.HumanArcherTower;
        File.WriteAllBytes(this[name], BytesOf(state));
    }

    /// <summary>
    /// Reads each world file in the folder, also backups and those moved aside, and writes its
    /// width unless mark picks another value. It throws if one of them can't be read, so it fits
    /// tests in which the files are whole.
    /// </summary>
    string Worlds(Func<GameState, int?>? mark = null) => string.Join(", ", Directory.GetFiles(folder, "*wdf*").Order().Select(file =>
        $"{Path.GetFileName(file)} {(mark ?? (s => s.MapState.Width))(GameStateByteConverter.FromBytes(File.ReadAllBytes(file)))}"));

    static int SizeOf(GameFixture fixture) => fixture.Get<IMap>().RectPoints.width;

    /// <summary>
    /// The main world of size 16 is broken in each row; null means that there is no backup. A
    /// backup of size 24 that starts takes its place, otherwise a new world of size 32 does. In the
    /// last row not even a new world can be made, and then the files must stay where they are.
    /// </summary>
    [Theory]
    [InlineData(false, false, "world.damaged", "auto_wdf 24, auto_wdf.bak 24, auto_wdf.damaged 16")]
    [InlineData(null, false, "world.unreadable", "auto_wdf 32, auto_wdf.damaged 16")]
    [InlineData(true, false, "world.unreadable", "auto_wdf 32, auto_wdf.damaged 24, auto_wdf.damaged.2 16")]
    [InlineData(true, true, "start.failed", "auto_wdf 16, auto_wdf.bak 24")]
    public void A_world_that_does_not_start_gives_way_and_no_file_moves_before_another_runs(bool? isBackupBroken, bool isNoneMade,
        string told, string after)
    {
        WriteWorld(Auto, 16, isBroken: true);
        if (isBackupBroken is { } broken) WriteWorld(Auto + ".bak", 24, broken);
        ResourceSubstitute.ReplaceSubstitute<ICombatDatabase>(new NoTowers());
        if (isNoneMade) ResourceSubstitute.ReplaceSubstitute<IMapGeneratorProvider>(new NoLand());
        else Mock.MapWithSize(32, ETileType.Plain);
        string before = Worlds();
        var messages = new List<SignalOpenErrorWindow>();
        using (var fixture = new GameFixture(folder: folder))
        {
            fixture.Get<SignalBus>().Subscribe<SignalOpenErrorWindow>(messages.Add);
            fixture.Game.StepUntil(() => fixture.Game.IsReady, 5);
            fixture.ExpectError();
            // The game has chosen its world by now, but the files are still those from before the
            // start. The move is checked after the fixture was disposed.
            Assert.Equal(before, Worlds());
        }
        ResourceSubstitute.Clear();
        Assert.Equal(TextOf("message." + told), Assert.Single(messages).Message);
        Assert.Equal(after, Worlds());
    }

    /// <summary>
    /// With the main file held the backup of size 24 is played; with both held it is a new world of
    /// size 32.
    /// </summary>
    [Theory]
    [InlineData(false, 24)]
    [InlineData(true, 32)]
    public void A_world_whose_file_is_held_at_the_start_is_there_again_at_the_next(bool isBackupHeld, int size)
    {
        Mock.MapWithSize(32, ETileType.Plain);
        WriteWorld(Auto, 16);
        WriteWorld(Auto + ".bak", 24);
        using (var fixture = new GameFixture(folder: folder))
        {
            var messages = new List<SignalOpenErrorWindow>();
            fixture.Get<SignalBus>().Subscribe<SignalOpenErrorWindow>(messages.Add);
            // Held until the game is ready and free from then on, so the game could overwrite the
            // files if it didn't remember that it failed to read them.
            using (Hold(Auto))
            using (isBackupHeld ? Hold(Auto + ".bak") : null) fixture.Game.StepUntil(() => fixture.Game.IsReady, 5);
            Assert.Equal(size, SizeOf(fixture));
            Assert.Equal(TextOf(isBackupHeld ? "message.world.closed" : "message.world.older"), Assert.Single(messages).Message);
            if (isBackupHeld)
            {
                // A new world must not overwrite the backup either
                fixture.Get<IProgressService>().CreateNewWorld(() => { });
                fixture.Run(5);
                Assert.Equal(2, messages.Count);
            }
            // Runs for 12 seconds of game time without asking for a save, so that what the game
            // saves by itself is covered too.
            fixture.Run(12 * Loom.Frames.Clock.FramesPerSecond);
        }
        ResourceSubstitute.Clear();
        // With both files unread neither may change. With one held, the world from the backup was
        // played and saved, and the player was told that it is older.
        Assert.Equal(isBackupHeld ? "auto_wdf 16, auto_wdf.bak 24" : "auto_wdf 24, auto_wdf.bak 24", Worlds());
    }

    [Fact]
    public void A_played_world_goes_on_from_its_backup_if_its_file_vanishes_but_not_after_a_new_world()
    {
        Mock.MapWithSize(32, ETileType.Plain);
        // There is a backup but no main file. For the played world this counts as a lost file,
        // unlike for a slot, so the world of size 16 must come back.
        WriteWorld(Auto + ".bak", 16);
        string copy = Directory.CreateDirectory(this["copy"]).FullName;
        var told = Play(starts: 1, fixture =>
        {
            Assert.Equal(16, SizeOf(fixture));
            var progress = fixture.Get<IProgressService>();
            progress.SaveProgress();
            fixture.Run(1);
            Assert.Equal("auto_wdf 16, auto_wdf.bak 16", Worlds());

            Mock.MapWithSize(32, ETileType.Plain);
            // From here on the old world must not return: a start on the copied files has to find
            // the new world or nothing, but not the backup of size 16.
            progress.CreateNewWorld(() => { });
            fixture.Run(1);
            // What the next start would find if the game were killed now
            foreach (string file in Directory.GetFiles(folder, Auto + "*")) File.Copy(file, Path.Combine(copy, Path.GetFileName(file)));
        });
        Assert.Empty(told);
        // Play has cleared the substitutes at its end, so the map size must be set again before
        // another game starts.
        Mock.MapWithSize(32, ETileType.Plain);
        using (var next = new GameFixture(folder: copy).Enter()) Assert.Equal(32, SizeOf(next));
        ResourceSubstitute.Clear();
    }

    [Fact]
    public void An_error_protects_the_world_in_which_it_happened_and_no_other()
    {
        Mock.MapWithSize(32, ETileType.Plain);
        using var fixture = new GameFixture(folder: folder).Enter();
        // Errors written to this log reach the same sink that the game watches, so the test can
        // report an error without causing one.
        using var log = new LoggerConfiguration().WriteTo.Sink(CrashChecker.Sink).CreateLogger();
        var progress = fixture.Get<IProgressService>();
        var world = fixture.Get<WorldContext>();
        var fault = new InvalidOperationException("Nobody expected this");
        // Returns the first file in the list, which is auto_wdf and not its backup, with the
        // number of deaths in it. The number shows whether the save reached the disk.
        string save(int deaths)
        {
            world.infoEntity!.ReplaceDeaths(deaths);
            progress.SaveProgress();
            fixture.Run(1);
            return Worlds(state => state.WorldState.Deaths).Split(',')[0];
        }
        Assert.Equal("auto_wdf 1", save(1));
        log.Error(fault, "[StorageTests] An error");
        // After the error the world on disk stays at 1, although 2 was to be saved: a state that
        // may be spoilt doesn't replace a good one. A new world lifts this until the next error.
        Assert.Equal("auto_wdf 1", save(2));
        progress.CreateNewWorld(() => { });
        fixture.Run(3);
        Assert.Equal("auto_wdf 3", save(3));
        log.Error(fault, "[StorageTests] An error");
        Assert.Equal("auto_wdf 3", save(4));
        ResourceSubstitute.Clear();
    }

    [Fact]
    public void A_deleted_world_does_not_come_back_in_place_of_the_next_one()
    {
        Mock.MapWithSize(32, ETileType.Plain);
        using var fixture = new GameFixture(folder: folder).Enter();
        ResourceSubstitute.Clear();
        var worlds = fixture.Get<ISaveOrLoadWorldService>();
        void save()
        {
            worlds.SaveProgress(1, Assert.True);
            fixture.Run(1);
        }
        // Saved twice, so that the slot has a backup besides its main file when it is removed.
        for (int i = 0; i < 2; i++) save();
        worlds.RemoveProgress(1);
        save();
        // An empty file can't be read, so loading turns to the backup. If the backup of the
        // removed world were still there, it would be loaded in place of the new one.
        File.WriteAllBytes(this["wdf1"], []);
        Assert.False(worlds.LoadProgress(1));
    }

    [Fact]
    public void A_slot_whose_files_are_held_keeps_its_world_until_the_player_replaces_it()
    {
        Mock.MapWithSize(32, ETileType.Plain);
        WriteWorld("wdf1", 16);
        WriteWorld("wdf1.bak", 24);
        using var fixture = new GameFixture(folder: folder).Enter();
        ResourceSubstitute.Clear();
        var messages = new List<SignalOpenErrorWindow>();
        fixture.Get<SignalBus>().Subscribe<SignalOpenErrorWindow>(messages.Add);
        var worlds = fixture.Get<ISaveOrLoadWorldService>();
        using (Hold("wdf1"))
        using (Hold("wdf1.bak")) Assert.False(worlds.LoadProgress(1));
        // The failed attempt leaves the running world of size 32 in play.
        Assert.Equal((TextOf("message.slot.closed"), 32), (Assert.Single(messages).Message, SizeOf(fixture)));
        // This save is the player's own decision, so it goes through although the slot couldn't be
        // read before. The world of size 16 becomes the backup and takes the place of the one of
        // size 24.
        worlds.SaveProgress(1, Assert.True);
        fixture.Run(1);
        Assert.Equal("wdf1 32, wdf1.bak 16", Worlds());
    }

    /// <summary>A world with a kind that only a newer game has.</summary>
    static byte[] Newer(int size) => Changed(state => state.Effects[0].EffectType = (EEffectType)99, size);

    /// <summary>A world in a layout that only a newer game has. Nothing but the stored version tells it from a damaged one.</summary>
    static byte[] NewerLayout(int size) => [.. BytesOf(Full(size)), 0];

    [Fact]
    public void A_world_of_a_newer_game_is_kept_and_comes_back_when_that_game_is_played_again()
    {
        Mock.MapWithSize(32, ETileType.Plain);
        List<string> told = [];
        void play(Action<GameFixture> act)
        {
            using var fixture = new GameFixture(folder: folder);
            fixture.Get<SignalBus>().Subscribe<SignalOpenErrorWindow>(message => told.Add(message.Message));
            fixture.Game.StepUntil(() => fixture.Game.IsReady, 5);
            Assert.Equal(32, SizeOf(fixture));
            act(fixture);
        }
        // This world was moved aside already when the player went back to this version an earlier time
        File.WriteAllBytes(this[Auto + ".newer"], Newer(8));
        File.WriteAllBytes(this[Auto], Newer(16));
        File.WriteAllBytes(this[Auto + ".bak"], Newer(24));
        File.WriteAllBytes(this["wdf1"], Newer(16));
        File.WriteAllBytes(this["wdf2"], Newer(16));
        play(fixture =>
        {
            var worlds = fixture.Get<ISaveOrLoadWorldService>();
            for (int slot = 1; slot <= 2; slot++) Assert.False(worlds.LoadProgress(slot));
            worlds.SaveProgress(1, Assert.True);
            // Removing is the player's wish, so nothing of wdf2 is kept, whereas saving over slot
            // 1 moves its world aside.
            worlds.RemoveProgress(2);
        });
        // The first three messages come from the start and from the two failed loads, the last one
        // from saving over slot 1.
        Assert.Equal([.. Enumerable.Repeat(TextOf("message.world.newer"), 3), TextOf("message.slot.newer")], told);
        // The name auto_wdf.newer was taken, so the world got the number 2, and its backup went
        // along under the same number. Ordinal order keeps the list independent of the language of
        // the machine.
        Assert.Equal(["auto_wdf", "auto_wdf.newer", "auto_wdf.newer.2", "auto_wdf.newer.2.bak", "wdf1", "wdf1.newer"],
            Directory.GetFiles(folder, "*wdf*").Select(Path.GetFileName).Order(StringComparer.Ordinal));

        // The newer game can read the worlds that were moved aside. Two slots are free, so the third world waits
        told.Clear();
        foreach (string name in new[] { ".newer", ".newer.2", ".newer.3" }) File.WriteAllBytes(this[Auto + name], BytesOf(Full(16)));
        play(fixture => Assert.True(fixture.Get<IWorldPreviewService>().HasPreview(0)));
        ResourceSubstitute.Clear();
        Assert.Equal([TextOf("message.world.newer.returned"), TextOf("message.world.newer.waits")], told);
        Assert.All(["wdf0", "wdf2"],
            name => Assert.Equal(16, GameStateByteConverter.FromBytes(File.ReadAllBytes(this[name])).MapState.Width));
        // What is left is the readable world that found no free slot and wdf1.newer, which this
        // version still can't read.
        Assert.Equal(2, Directory.GetFiles(folder, "*.newer*").Length);
    }

    [Theory]
    [InlineData("99.0.0", "wdf1.newer-99.0.0")]
    [InlineData("1.4.0", "wdf1.newer")]
    public void A_world_of_a_newer_game_outlives_saves_into_its_slot_also_if_nobody_tried_to_load_it(string version, string kept)
    {
        Mock.MapWithSize(32, ETileType.Plain);
        File.WriteAllText(this["preferences"], $$"""{"GameState.Slot.1":"{{version}}"}""");
        // In the first row the layout is unknown, so the stored version is what tells a newer
        // world from a damaged one, and it goes into the name of the kept file. In the second row
        // the stored version is old, but the unknown kind inside the file shows that it is newer.
        byte[] world = version == "99.0.0" ? NewerLayout(16) : Newer(16);
        File.WriteAllBytes(this["wdf1"], world);
        using var fixture = new GameFixture(folder: folder).Enter();
        ResourceSubstitute.Clear();
        var messages = new List<SignalOpenErrorWindow>();
        fixture.Get<SignalBus>().Subscribe<SignalOpenErrorWindow>(messages.Add);
        // The second save matters: a world that was kept merely as the backup would be pushed out
        // by it. There must be one message for both saves.
        for (int i = 0; i < 2; i++)
        {
            fixture.Get<ISaveOrLoadWorldService>().SaveProgress(1, Assert.True);
            fixture.Run(1);
        }
        Assert.Equal(world, File.ReadAllBytes(this[kept]));
        Assert.Equal(TextOf("message.slot.newer"), Assert.Single(messages).Message);
    }

    sealed class Running : IAppVersionService
    {
        /// <summary>
        /// Equal to the version of AddsLastByte. A stored 1.4.0 thus calls for the migration, 1.5.0
        /// doesn't, and 99.0.0 claims a newer game.
        /// </summary>
        public Version GetVersion() => new(1, 5, 0);
    }

    /// <summary>Worlds from before 1.5.0 lack the last byte. One that has it is misread, and then seems to need a newer game.</summary>
    sealed class AddsLastByte(int newLength) : AGameStateDaoMigrator
    {
        public override Version Version => new(1, 5, 0);
        public override byte[] Migrate(byte[] bytes) =>
            bytes.Length < newLength ? [.. bytes, 0] : throw new NewerFileException("There is no such kind");
    }

    [Theory]
    [InlineData("")]
    [InlineData("1.4.0")]
    [InlineData("1.5.0")]
    [InlineData("99.0.0")]
    public void A_world_is_read_in_any_layout_whatever_version_is_stored(string stored)
    {
        byte[] today = BytesOf(Full());
        // Takes today's layout and one that lacks the last byte, each with a stored version that
        // may be wrong. If the reading that the version suggests fails, another has to be tried.
        foreach (byte[] bytes in (byte[][])[today, today[..^1]])
        {
            File.WriteAllBytes(this["wdf1"], bytes);
            using var files = new LooseFiles(folder);
            var preferences = new InMemoryPlayerPrefsManager();
            preferences.SetString("GameState.Slot.1", stored);
            var migration = new GameStateDaoMigration([new AddsLastByte(today.Length)]);
            var slot = new GameStateDaoFactory(files.Files, migration, preferences, new Running()).Create(1);
            Assert.Equal(EFound.Whole, slot.Load().Found);
            slot.Accept();
            files.Writer.Flush();
            // After Accept the file must be in today's layout, whether it was stored whole or one
            // byte short.
            Assert.Equal(today, File.ReadAllBytes(this["wdf1"]));
        }
    }

    [Fact]
    public void A_migrated_backup_does_not_replace_a_world_that_could_not_be_opened()
    {
        byte[] today = BytesOf(Full()), older = today[..^1];
        File.WriteAllBytes(this["wdf1"], today);
        File.WriteAllBytes(this["wdf1.bak"], older);
        using var files = new LooseFiles(folder);
        var migration = new GameStateDaoMigration([new AddsLastByte(today.Length)]);
        var slot = new GameStateDaoFactory(files.Files, migration, new InMemoryPlayerPrefsManager(), new Running()).Create(1);
        // The main file is held, so the older backup is read and migrated. Accepting it would
        // normally write the result, but here that would overwrite a world that is merely out of
        // reach for the moment.
        using (Hold("wdf1")) Assert.Equal(EFound.BackupOfClosed, slot.Load().Found);
        slot.Accept();
        files.Writer.Flush();
        Assert.Equal(today, File.ReadAllBytes(this["wdf1"]));
        Assert.Equal(older, File.ReadAllBytes(this["wdf1.bak"]));
    }

    /// <summary>Starts the game several times.</summary>
    /// <returns>What the player was told.</returns>
    List<string> Play(int starts, Action<GameFixture>? act = null)
    {
        List<string> told = [];
        for (int start = 0; start < starts; start++)
        {
            using var fixture = new GameFixture(folder: folder);
            // Subscribed before the first step, so that messages of the start itself are caught.
            fixture.Get<SignalBus>().Subscribe<SignalOpenErrorWindow>(message => told.Add(message.Message));
            fixture.Game.StepUntil(() => fixture.Game.IsReady, 5);
            act?.Invoke(fixture);
        }
        // Later calls start without substitutes unless the test sets them again.
        ResourceSubstitute.Clear();
        return told;
    }

    static byte[] Changed(Action<GameState> change, int size = 16)
    {
        var state = Full(size);
        change(state);
        return BytesOf(state);
    }

    [Fact]
    public void A_world_with_a_kind_that_only_a_newer_game_has_is_not_damaged()
    {
        // GetValues is sorted, so one more than the last entry is a kind that this version doesn't
        // know. For object types the test needs the values just below Chicken, HumanMainHut and
        // Volcano to be unknown.
        Action<GameState>[] changes =
        [
            world => world.MapState.TileTypes[0] = Enum.GetValues<ETileType>()[^1] + 1,
            world => world.Settlements[0].Race = Enum.GetValues<ERaceType>()[^1] + 1,
            world => world.Effects[0].EffectType = Enum.GetValues<EEffectType>()[^1] + 1,
            world => world.Items[0].ItemType = Enum.GetValues<EItemType>()[^1] + 1,
            world => world.Plants[0].ObjectType = EObjectType.Chicken - 1,
            world => world.Units[0].ObjectType = EObjectType.HumanMainHut - 1,
            world => world.Buildings[0].ObjectType = EObjectType.Volcano - 1,
        ];
        Assert.All(changes, change =>
        {
            Assert.Throws<NewerFileException>(() => GameStateByteConverter.FromBytes(Changed(change)));
            // Joins a second change to the first, so that the world has an unknown kind and a
            // negative amount. The amount can't come from a newer game either, so damage must win
            // over newer.
            change += world => world.Items[1].Amount = -1;
            Assert.Throws<InvalidDataException>(() => GameStateByteConverter.FromBytes(Changed(change)));
        });
    }

    /// <summary>
    /// The newer game was killed before it wrote its version into the preferences, and then the disk was full: nothing but the world itself
    /// tells what it is.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("""{"GameState.Slot.Auto":"1.4.0","GameState.Newer":"1.4.0"}""")]
    public void A_world_of_a_newer_game_outlives_every_start_of_the_older_one_whatever_the_preferences_say(string preferences)
    {
        Mock.MapWithSize(32, ETileType.Plain);
        if (preferences != "") File.WriteAllText(this["preferences"], preferences);
        byte[] world = Newer(16);
        File.WriteAllBytes(this[Auto], world);
        // A folder with the name of the temporary file makes writing fail
        string wall = Directory.CreateDirectory(this[Auto + FileUtils.Temporary]).FullName;
        var told = Play(starts: 3, fixture =>
        {
            fixture.Get<IProgressService>().CreateNewWorld(() => { });
            fixture.Run(5);
        });
        Assert.Equal(TextOf("message.world.newer"), told[0]);
        // The later starts find the newer world already moved aside and can't save their own. They
        // must not touch the kept one while they fail.
        Assert.All(told.Skip(1), message => Assert.Equal(TextOf("message.save.failed"), message));
        Assert.Equal(world, File.ReadAllBytes(this[Auto + ".newer"]));
    }

    [Theory]
    [InlineData("auto_wdf.newer.damaged")]
    [InlineData("wdf1.newer-1.4.0.damaged.2")]
    [InlineData("auto_wdf.newer-1.4.0.2")]
    public void A_world_that_an_older_game_took_for_damaged_comes_back(string name)
    {
        Mock.MapWithSize(32, ETileType.Plain);
        File.WriteAllText(this["preferences"], """{"GameState.Newer":"99.0.0"}""");
        File.WriteAllBytes(this[name], BytesOf(Full(16)));
        Assert.Equal([TextOf("message.world.newer.returned")], Play(starts: 2));
        // The world of size 16 went into slot 0. The played world is a new one, which has a backup
        // after two starts, and the second start tells nothing more.
        Assert.Equal("auto_wdf 32, auto_wdf.bak 32, wdf0 16", Worlds());
    }

    [Fact]
    public void A_world_that_waits_for_its_game_and_is_held_waits_for_a_later_start()
    {
        Mock.MapWithSize(32, ETileType.Plain);
        WriteWorld(Auto + ".newer", 24);
        WriteWorld(Auto + ".newer.bak", 16);
        // The waiting world has a readable backup of size 16, but it must not be used while the
        // main file is just held. The start says nothing and leaves both for later.
        using (Hold(Auto + ".newer")) Assert.Empty(Play(starts: 1));
        Assert.False(File.Exists(this["wdf0"]));
        Assert.Equal([TextOf("message.world.newer.returned")], Play(starts: 1));
        Assert.Equal(24, GameStateByteConverter.FromBytes(File.ReadAllBytes(this["wdf0"])).MapState.Width);
    }

    [Fact]
    public void A_world_whose_backup_came_back_still_waits_for_its_game()
    {
        Mock.MapWithSize(32, ETileType.Plain);
        File.WriteAllBytes(this[Auto + ".newer"], Newer(24));
        File.WriteAllBytes(this[Auto + ".newer.bak"], BytesOf(Full(16)));
        // The backup can be read and goes into a slot, while its main file still needs the newer
        // game. One message in two starts shows that the world isn't returned again.
        Assert.Equal([TextOf("message.world.newer.returned")], Play(starts: 2));
        Assert.Equal(16, GameStateByteConverter.FromBytes(File.ReadAllBytes(this["wdf0"])).MapState.Width);
        Assert.Equal(Newer(24), File.ReadAllBytes(Directory.GetFiles(folder, "*.newer*").Single()));
    }

    [Fact]
    public void A_world_that_waited_for_its_game_and_is_damaged_is_told_once_and_kept()
    {
        Mock.MapWithSize(32, ETileType.Plain);
        File.WriteAllBytes(this[Auto + ".newer"], [1]);
        File.WriteAllBytes(this[Auto + ".newer.bak"], [2]);
        Assert.Equal([TextOf("message.world.newer.damaged")], Play(starts: 2));
        // Neither byte is a world, so both files are put aside as damaged. The bytes are sorted
        // because the names of the files don't matter here.
        Assert.Equal(new byte[] { 1, 2 }, Directory.GetFiles(folder, "*.damaged*").SelectMany(File.ReadAllBytes).Order());
    }

    // Tests of the player's profile

    [Theory]
    [InlineData(null, 0)]
    [InlineData("""{"points":4000,"energy":7}""", 4000)]
    public void Coins_that_are_held_at_the_start_are_there_again_at_the_next(string? backup, int meanwhile)
    {
        File.WriteAllText(this["balance"], """{"points":5000,"energy":7}""");
        if (backup is not null) File.WriteAllText(this["balance.bak"], backup);
        using (var fixture = new GameFixture(folder: folder))
        {
            var messages = new List<SignalOpenErrorWindow>();
            fixture.Get<SignalBus>().Subscribe<SignalOpenErrorWindow>(messages.Add);
            using (Hold("balance")) fixture.Game.StepUntil(() => fixture.Game.IsReady, 5);
            Assert.Equal(meanwhile, fixture.Get<IBalanceState>().Coins.Value);
            // Coins earned now belong to a balance that was not read from the main file. They must
            // not be saved, or the 5000 on disk would be replaced by 5 or 4005.
            fixture.Get<IBalanceState>().Coins.AddForce(5);
            fixture.Run(30);
            Assert.Equal(TextOf("message.files.closed"), Assert.Single(messages).Message);
        }
        using (var fixture = new GameFixture(folder: folder).Enter()) Assert.Equal(5000, fixture.Get<IBalanceState>().Coins.Value);
    }

    /// <summary>
    /// With no file at all this is a new player, and there is nothing to tell. A usable backup
    /// makes up for a missing or a broken file without a message. The loss is told if the main file
    /// is broken and the backup is empty or missing.
    /// </summary>
    [Theory]
    [InlineData(null, null, 0, false)]
    [InlineData(null, """{"points":4000,"energy":7}""", 4000, false)]
    [InlineData("{", """{"points":4000,"energy":7}""", 4000, false)]
    [InlineData("{", "", 0, true)]
    [InlineData("{", null, 0, true)]
    public void Coins_outlive_the_loss_of_their_file_and_the_loss_of_both_copies_is_told(string? main, string? backup, int coins,
        bool isTold)
    {
        if (main is not null) File.WriteAllText(this["balance"], main);
        if (backup is not null) File.WriteAllText(this["balance.bak"], backup);
        using var fixture = new GameFixture(folder: folder);
        var messages = new List<SignalOpenErrorWindow>();
        fixture.Get<SignalBus>().Subscribe<SignalOpenErrorWindow>(messages.Add);
        fixture.Game.StepUntil(() => fixture.Game.IsReady, 5);
        Assert.Equal(coins, fixture.Get<IBalanceState>().Coins.Value);
        Assert.Equal(isTold ? [TextOf("message.coins.lost")] : [], messages.Select(message => message.Message));
    }

    [Theory]
    [InlineData("balance")]
    [InlineData("technologies")]
    public void Whenever_the_game_ends_the_player_has_the_technology_or_its_price(string unwritten)
    {
        string copy = Directory.CreateDirectory(this["copy"]).FullName;
        using (var fixture = new GameFixture(folder: folder).Enter())
        {
            var profile = fixture.Get<IProfileState>();
            profile.Balance.Coins.AddForce(100);
            fixture.Run(2);
            // A folder with the name of the temporary file makes writing fail
            string wall = Directory.CreateDirectory(this[unwritten + FileUtils.Temporary]).FullName;
            profile.Balance.Coins.UseForce(30);
            profile.Technologies.SetLearned((TechnologyId)12);
            fixture.Run(5);
            // What the next start would find if the game were killed now
            foreach (string name in (string[])["balance", "technologies"])
                if (File.Exists(this[name])) File.Copy(this[name], Path.Combine(copy, name));
            // Freed before the fixture is disposed, so that the write which failed until now can
            // still succeed. That is why the real folder ends with 70 coins and the technology in
            // both rows.
            Directory.Delete(wall);
        }
        Assert.Equal((70, true), Owned(folder));
        // If the balance can't be written, the technology must not be on disk either, or it would
        // be free. If the technologies can't be written, the balance has to be enough to restore
        // the one that was paid for.
        Assert.Equal(unwritten == "balance" ? (100, false) : (70, true), Owned(copy));
    }

    /// <summary>
    /// Starts another game on the folder instead of reading the files, so what the start repairs is
    /// part of the result.
    /// </summary>
    static (int Coins, bool IsLearned) Owned(string folder)
    {
        using var fixture = new GameFixture(folder: folder).Enter();
        var profile = fixture.Get<IProfileState>();
        return (profile.Balance.Coins.Value, profile.Technologies.IsLearned((TechnologyId)12));
    }
}
