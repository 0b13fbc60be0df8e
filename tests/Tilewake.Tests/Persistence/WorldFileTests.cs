/*
 * Tests that worlds survive being turned into bytes, loaded into a game, written to files,
 * damaged, and interrupted by errors or a kill. Full builds a state in memory and BytesOf writes
 * it without a game, while Load and Save take bytes through the running game of a GameFixture, so
 * the results can be compared. Tests of a second start give two fixtures the same folder, one
 * after the other, and delete that folder themselves. Substitutes for the map are set before the
 * fixture is created, because it needs them at its start, and cleared later so that they don't
 * reach other tests.
 */
using System.Diagnostics;
using System.Runtime.InteropServices;
using Loom.Signals;
using Serilog;
using Tilewake.Messages;

namespace Tilewake.Tests.Persistence;

public sealed class WorldFileTests
{
    const string AutoSave = AutoSaveGameStateDaoFactory.WORLD_FILE_NAME;

    internal static byte[] BytesOf(IByteConvertable record)
    {
        var writer = new ByteWriter();
        writer.Write(record);
        return writer.ToArray();
    }

    /// <summary>A state with values in all parts of the map and two things of every kind.</summary>
    internal static GameState Full(int size = 8)
    {
        // Tiles take the uids from 1 to size * size, and uid() counts on from there. With size 8
        // the tiles have 1 to 64, the first settlement gets 65 and its leader 66, and the last
        // building gets 76.
        int tiles = size * size, next = tiles;
        Uid uid() => (Uid)(++next);
        var state = new GameState();
        var map = state.MapState;
        (map.Width, map.Height) = (size, size);
        map.Uids = [.. Enumerable.Range(1, tiles).Select(i => (Uid)i)];
        // The types run through the values 0 to 24 and then start over, so a map of 64 tiles has
        // all 25 of them.
        map.TileTypes = [.. Enumerable.Range(0, tiles).Select(i => (ETileType)(i % 25))];
        map.SpriteIndexes = new int[tiles];
        map.NotSleeps = new int[Bits.GetArrayLength(tiles)];
        // Sets bits 0, 1 and 3 of the first number. The array is packed, so it is shorter than the
        // arrays with one entry per tile.
        map.NotSleeps[0] = 0b1011;
        map.Burnts = new([30, 100], [new(1, 1), new(2, 1)]);
        map.Fires = new([55], [new(2, 1)]);
        map.Timeouts = new([4.5f], [new(3, 3)]);
        state.WorldState.Deaths = 3;
        state.WorldState.Age = 400;
        for (int i = 0; i < 2; i++)
        {
            // Both uids are drawn before the records are made, because the settlement names its
            // leader and the unit names its settlement. The small uids 1, 2 and 3 used below
            // belong to tiles.
            var home = uid();
            var settler = uid();
            state.Settlements.Add(new()
            {
                Uid = home, Name = "Łódź", Leader = settler, CenterPosition = new(2, 3), Born = 4, Deaths = 1, Age = 100,
                MaterialIndex = 2, Race = ERaceType.Human,
                Walkways = [new() { PlannedWalkwayCells = [new(1, 1), new(1, 2)], StartPointUid = (Uid)1, EndPointUid = (Uid)2 }],
                GardenBed = [new() { Zone = new(1, 2, 3, 2), IsCompleted = true, CurrentIndex = 4 }],
            });
            state.Effects.Add(new() { Uid = uid(), Owner = settler, EffectType = EEffectType.Plague, NextTick = 0.5f });
            state.Items.Add(new() { Uid = uid(), Owner = settler, ItemType = EItemType.Wood, Amount = 12 });
            state.Plants.Add(new() { Uid = uid(), ObjectType = EObjectType.Tree, Position = new(i, 4), SpriteIndex = 1, Level = 0 });
            state.Units.Add(new()
            {
                Uid = settler, ObjectType = EObjectType.Human, Position = new(2.5f, 4), Health = 80, Hunger = 20, Settlement = home,
                Level = 1, Name = "Ada", Defence = 2, Accuracy = 0.5f, Dodge = 0.25f, Kills = 1, Age = 7300, Experience = 10, Friends = 2,
                SpriteIndex = 0, Owner = (Uid)3,
            });
            state.Buildings.Add(new()
            {
                Uid = uid(), ObjectType = EObjectType.HumanHut, Settlement = home, Level = 0, Health = 200, Progress = 0,
                Position = new(5, 5),
            });
        }
        // This has to follow the loop, which hands out the uids. The first list of cells belongs
        // to the plant at (0, 4), the second to the building at (5, 5), which covers two cells.
        map.PlacedOnTile = new([state.Plants[0].Uid, state.Buildings[0].Uid], [[new(0, 4)], [new(5, 5), new(6, 5)]]);
        return state;
    }

    [Fact]
    public void Records_lie_in_the_file_byte_by_byte_as_they_always_did()
    {
        // Numbers lie with their low byte first, and an optional one has a byte in front that
        // tells whether it is there: 01 07000000 is the owner 7. In the world state below, a
        // single 00 stands for a missing value and 01 0A000000 for the age 10. The item type takes
        // only two bytes.
        static T read<T>(string bytes) where T : IByteConvertable, new() => new ByteReader(Convert.FromHexString(bytes)).Read<T>();
        Assert.Equal(new ItemState { Uid = (Uid)5, Owner = (Uid)7, ItemType = EItemType.Fish, Amount = 10 },
            read<ItemState>("05000000" + "0107000000" + "0300" + "0A000000"));
        Assert.Equal(new WorldState { Age = 10 }, read<WorldState>("00" + "010A000000"));
        var small = new GameState();
        var land = small.MapState;
        (land.Width, land.Height, land.Uids, land.TileTypes) = (2, 2, new Uid[4], new ETileType[4]);
        (land.NotSleeps, land.SpriteIndexes) = (new int[1], new int[4]);
        // The lists of things are empty here, so the length changes as soon as a field is added to
        // or dropped from the fixed part of a world.
        Assert.Equal(122, BytesOf(small).Length);
    }

    /// <summary>For a while, worlds had a mark at the start, and behind each village the day of its last raid.</summary>
    [Fact]
    public void A_marked_world_has_everything_but_its_last_raids()
    {
        byte[] marked = File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "Persistence", "Marked", "wdf0"));
        const int mark = 4, lastRaid = 5;
        // The file has two villages, so 4 + 2 * 5 = 14 bytes have to go.
        Assert.Equal(marked.Length - mark - 2 * lastRaid, GameStateByteConverter.WithoutMark(marked).Length);
        using var fixture = new GameFixture().Enter();
        var world = GameStateByteConverter.FromBytes(KeptFolderTests.Migrate(fixture, marked));
        Assert.Equal(["Birchton", "Birchworth"], world.Settlements.Select(village => village.Name));
        Assert.Equal((21, 110, 167, 3), (world.Units.Count, world.Plants.Count, world.Items.Count, world.Buildings.Count));
    }

    [Fact]
    public void Goods_that_older_versions_saved_in_two_records_become_one_stock()
    {
        var state = Full();
        // The copy has the same owner and item type as the first record and differs only in uid
        // and amount. Reading adds it to the first, 12 + 5 = 17, while the stock of the other
        // owner stays at 12.
        state.Items.Add(state.Items[0] with { Uid = (Uid)9000, Amount = 5 });
        Assert.Equal([17, 12], GameStateByteConverter.FromBytes(BytesOf(state)).Items.Select(item => item.Amount));
    }

    [Fact]
    public void A_world_with_everything_in_it_comes_back_as_the_same_bytes()
    {
        byte[] bytes = BytesOf(Full());
        // Comparing bytes covers all that is written, so a value that is written but lost in
        // reading shows up here.
        Assert.Equal(bytes, BytesOf(GameStateByteConverter.FromBytes(bytes)));
    }

    /// <summary>A world without buildings, in which one tile still refers to a thing that doesn't exist.</summary>
    static GameState Habitable(int size = 8)
    {
        var state = Full(size);
        state.Buildings.Clear();
        // Full hands out uids up to size * size + 12, which is 76 for size 8 and 268 for size 16,
        // so 4000 refers to nothing.
        state.MapState.PlacedOnTile = new([state.Plants[0].Uid, (Uid)4000], [[new(0, 4)], [new(5, 5)]]);
        return state;
    }

    internal static byte[] Save(GameFixture fixture)
    {
        // Writes the running world to memory only; no file of the fixture is touched.
        var writer = new ByteWriter();
        fixture.Get<IAccess<GameState>>().WriteState(writer);
        return writer.ToArray();
    }

    internal static byte[] Load(GameFixture fixture, byte[] bytes)
    {
        // The old world is cleared before the bytes are read. If FromBytes throws, the fixture is
        // therefore left without the old world, and a caller that catches the exception must load
        // another one before it goes on. On success, the result is saved before any frame runs, so
        // it shows just what loading built.
        fixture.Get<WorldExchange>().Clear();
        fixture.Get<IAccess<GameState>>().ReadState(GameStateByteConverter.FromBytes(bytes));
        return Save(fixture);
    }

    [Fact]
    public void The_game_builds_a_world_with_everything_in_it_and_saves_the_same_bytes()
    {
        using var fixture = new GameFixture().Enter();
        byte[] first = Load(fixture, BytesOf(Full()));
        Assert.Equal(BytesOf(Full()), first);
        // Loading a second time shows that clearing leaves nothing of the first world behind.
        Assert.Equal(first, Load(fixture, first));

        var state = Habitable();
        Load(fixture, BytesOf(state));
        fixture.Run(2);
        Assert.Equal(2, fixture.Get<GameContext>().GetEntities().Count(e => e is { isPlant: true, hasSprite: true }));
        // The reference to the missing thing is removed
        Assert.False(fixture.Get<IMapEntityHolder>().GetEntity(5, 5).hasPlacedOnTile);
        // The generator must have moved past the loaded uids, or a new thing would get the uid of
        // an existing one. The last plant has 75.
        Assert.True((int)UidGenerator.Next() > (int)state.Plants[^1].Uid);
    }

    [Fact]
    public void The_next_start_goes_on_with_an_equal_world()
    {
        string folder = Directory.CreateTempSubdirectory("tilewake").FullName;
        Mock.MapWithSize(32);
        GameState played;
        using (var fixture = new GameFixture(folder: folder).Enter())
        {
            fixture.Run(90);
            // Pausing keeps the world as it is between this snapshot and the end of the fixture.
            // The test saves nothing to the folder itself, so the next start relies on what the
            // game writes on its own.
            fixture.Get<IBootstrap>().Pause(true);
            played = GameStateByteConverter.FromBytes(Save(fixture));
        }
        ResourceSubstitute.Clear();
        // The world must not change during the second that loading takes
        using (var fixture = new GameFixture(folder: folder))
        {
            // The scene is checked first, so the world is only asked for once there is a scene.
            // Enter follows after the comparison, because the world could change by then.
            Assert.True(fixture.Game.StepUntil(() => fixture.Game.Scene is not null && fixture.Get<WorldContext>().isLoaded));
            Assert.Equal(played, GameStateByteConverter.FromBytes(Save(fixture)));
            fixture.Enter();
        }
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Everybody_lives_on_after_the_next_start()
    {
        string folder = Directory.CreateTempSubdirectory("tilewake").FullName;
        Mock.MapWithSize(32, ETileType.Plain);
        // Describes each unit in one line of text. The lines are sorted because the order of the
        // entities may differ after loading.
        static string[] people(GameFixture fixture) => [.. fixture.Get<GameContext>().GetEntities().Where(e => e.isUnit)
            .Select(e => $"{e.uid.Value} {e.name.Value} {e.health.Value}/{e.maxHealth.Value} {e.damage.Value} {e.speed.Value} {e.isDead}")
            .Order()];
        string[] before;
        int deaths;
        using (var fixture = new GameFixture(folder: folder).Enter())
        {
            var units = fixture.Get<IUnitService>();
            var effects = fixture.Get<IEffectService>();
            var types = Enum.GetValues<EObjectType>().Where(ObjectParametersDatabase.IsUnit).ToArray();
            // Places one unit of each type on a grid with six columns, five tiles apart: number 7
            // stands at (2 + 1 * 5, 2 + 1 * 5) = (7, 7).
            for (int i = 0; i < types.Length; i++) units.Spawn(types[i], new(2 + i % 6 * 5, 2 + i / 6 * 5), 0);
            fixture.Run(2);
            var all = fixture.Get<GameContext>().GetEntities().Where(e => e.isUnit).ToArray();
            Assert.Equal(types.Length, all.Length);
            // Zip ends with the shorter list, so only the first three units get an effect.
            foreach (var (unit, effect) in all.Zip([EEffectType.Blessing, EEffectType.Cursing, EEffectType.Accelerating]))
                effects.AddEffect(unit.uid.Value, effect);
            all[^1].ReplaceHealth(0);
            fixture.Run(2);
            // The health is set to the maximum that holds while the effect is active, so the
            // comparison includes a unit at its upper limit.
            all[0].ReplaceHealth(all[0].maxHealth.Value);
            before = people(fixture);
            deaths = fixture.Get<WorldContext>().infoEntity!.deaths.Value;
            // With no deaths, the comparison after the next start would also hold if the count had
            // been lost.
            Assert.NotEqual(0, deaths);
        }
        ResourceSubstitute.Clear();
        using (var fixture = new GameFixture(folder: folder).Enter())
        {
            fixture.Run(2);
            Assert.Equal(before, people(fixture));
            Assert.Equal(deaths, fixture.Get<WorldContext>().infoEntity!.deaths.Value);
            // Nothing is compared after these frames; the loaded units just have to get through
            // them without an error.
            fixture.Run(300);
        }
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void A_save_keeps_hidden_units_and_leaves_out_what_is_being_destroyed()
    {
        using var fixture = new GameFixture().Enter();
        Load(fixture, BytesOf(Full()));
        var game = fixture.Get<GameContext>();
        var worker = game.GetEntities().First(e => e.isUnit);
        var house = game.GetEntities().First(e => e.isBuilding);
        // Puts the worker into the house by hand: it has no position of its own, so the save has
        // to use that of the house.
        worker.RemovePosition();
        worker.isInstantiated = false;
        worker.AddInside(house.uid.Value);
        game.GetEntities().First(e => e.isPlant).AddDestroyAfterTime(1);
        var saved = GameStateByteConverter.FromBytes(Save(fixture));
        Assert.Equal(house.position.Value, saved.Units.Single(u => u.Uid == worker.uid.Value).Position);
        // Of the two plants, the one that waits for its destruction is missing, while the hidden
        // worker is still counted.
        Assert.Equal((2, 2, 1), (saved.Units.Count, saved.Buildings.Count, saved.Plants.Count));

        // References to things that are being destroyed are removed from the save
        house.AddDestroyAfterTime(1);
        fixture.Get<SettlementContext>().GetEntityWithUid(worker.settlement.Uid)!.isDestroyed = true;
        worker.AddDestroyAfterTime(1);
        saved = GameStateByteConverter.FromBytes(Save(fixture));
        // One of two is left of each kind. The effect goes too, because its owner was the worker
        // that is being destroyed.
        Assert.Equal((1, 1, 1, 1), (saved.Settlements.Count, saved.Units.Count, saved.Buildings.Count, saved.Effects.Count));
        Load(fixture, BytesOf(Habitable()));
    }

    /// <summary>The number of damaged files to test: a small one, or more if the environment variable says so.</summary>
    internal static int Wanted(string name, int usual) =>
        int.TryParse(Environment.GetEnvironmentVariable(name), out int count) ? count : usual;

    [Fact]
    public void Damaged_files_are_refused_or_whole_and_never_cost_much_memory()
    {
        byte[] whole = BytesOf(Full(32));
        // Returns the bytes that reading allocates on this thread and reports whether the world
        // was read. Only the two exceptions for a refused file are caught, so any other one fails
        // the test.
        long allocated(byte[] bytes, out bool isRead)
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            try
            {
                GameStateByteConverter.FromBytes(bytes);
                isRead = true;
            }
            catch (Exception e) when (e is InvalidDataException or NewerFileException) { isRead = false; }
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }
        // The first call is not counted, because things that are set up only once would raise the
        // measured cost and with it the limit.
        allocated(whole, out _);
        long limit = 2 * allocated(whole, out bool isWhole) + 20_000;
        Assert.True(isWhole);

        // The fixed seed gives the same damaged files in each run, so the number in a failure
        // message leads back to the same file.
        var random = new Random(4);
        int refused = 0, count = Wanted("TILEWAKE_DAMAGED_FILES", 500);
        for (int i = 0; i < count; i++)
        {
            byte[] bytes = [.. whole];
            // There are four kinds of damage in turn: a file that is cut off, one to five flipped
            // bits, a large number written over four bytes, and random bytes from some place to
            // the end.
            switch (i % 4)
            {
                case 0: bytes = bytes[..random.Next(bytes.Length)]; break;
                case 1:
                    for (int n = random.Next(1, 6); n > 0; n--) bytes[random.Next(bytes.Length)] ^= (byte)(1 << random.Next(8));
                    break;
                // The number lies between 4095 (shifted by 19) and 2147483647 (not shifted). Where
                // it hits a length, a reader that trusts it would allocate far more than the file
                // can hold. The start is chosen so that four bytes fit.
                case 2: BitConverter.TryWriteBytes(bytes.AsSpan(random.Next(bytes.Length - 4)), int.MaxValue >> random.Next(20)); break;
                default: random.NextBytes(bytes.AsSpan(random.Next(bytes.Length))); break;
            }
            long cost = allocated(bytes, out bool isRead);
            if (!isRead) refused++;
            Assert.True(cost <= limit, $"File {i} cost {cost} bytes, a whole one {limit / 2}");
        }
        // If few files were refused, the damage would hardly have tested the checks.
        Assert.True(refused > count / 2, $"Only {refused} of {count} damaged files were refused");
    }

    [Fact]
    public void The_game_can_live_in_every_damaged_world_that_is_not_refused()
    {
        using var fixture = new GameFixture().Enter();
        byte[] whole = BytesOf(Full());
        var random = new Random(5);
        int lived = 0, count = Wanted("TILEWAKE_DAMAGED_FILES", 500);
        for (int i = 0; i < count; i++)
        {
            byte[] bytes = [.. whole];
            for (int n = random.Next(1, 4); n > 0; n--) bytes[random.Next(bytes.Length)] ^= (byte)(1 << random.Next(8));
            // A refused file leaves an empty world behind, so no frames are run and the next file
            // is loaded over it.
            try { Load(fixture, bytes); }
            catch (Exception e) when (e is InvalidDataException or NewerFileException) { continue; }
            fixture.Run(10);
            lived++;
        }
        // Guards against a test that passes because nearly all files were refused: of 500 worlds,
        // at least 51 must have been loaded and run.
        Assert.True(lived > count / 10, $"Only {lived} of {count} worlds were tried");
    }

    [Fact]
    public void A_slot_shows_the_copy_that_took_the_place_of_its_damaged_world()
    {
        using var fixture = new GameFixture().Enter();
        var worlds = fixture.Get<ISaveOrLoadWorldService>();
        // The same slot is saved twice, so the world of size 8 becomes the older copy behind the
        // one of size 16. Flush makes sure that the first file is written before the second
        // replaces it.
        foreach (int size in (int[])[8, 16])
        {
            Load(fixture, BytesOf(Habitable(size)));
            fixture.Run(2);
            worlds.SaveProgress(1, Assert.True);
            fixture.Get<FileWriter>().Flush();
        }
        // An empty file can't be read as a world, so loading has to fall back to the older copy.
        // The preview must then show its width of 8, not 16.
        File.WriteAllBytes(Path.Combine(fixture.Folder, "wdf1"), []);
        Assert.True(worlds.LoadProgress(1));
        fixture.Run(2);
        Assert.Equal(8, fixture.Get<IWorldPreviewService>().GetPreview(1)!.Width);
        fixture.Run(1);
    }

    /// <summary>
    /// Builds the world it is given and then throws, but only the first time. The second call has
    /// to succeed, because it brings the previous world back.
    /// </summary>
    sealed class FailsOnce(IAccess<GameState> access) : IAccess<GameState>
    {
        bool hasFailed;

        public void WriteState(ByteWriter writer) => access.WriteState(writer);

        public void ReadState(GameState state)
        {
            access.ReadState(state);
            if (hasFailed) return;
            hasFailed = true;
            throw new InvalidOperationException("Half of the world is there");
        }
    }

    [Fact]
    public void A_world_that_cannot_be_built_leaves_the_running_one()
    {
        Mock.MapWithSize(32);
        using var fixture = new GameFixture().Enter();
        ResourceSubstitute.Clear();
        var (land, plants) = LandOf(fixture);
        // This world has 8 by 8 tiles and the running one 32 by 32, so if parts of it stayed, the
        // comparison of the land would show it.
        fixture.Get<GameStateDaoFactory>().Create(1).Save(BytesOf(Full()), Assert.True);

        var access = new FailsOnce(fixture.Get<IAccess<GameState>>());
        var files = fixture.Get<GameStateDaoFactory>();
        var signalBus = fixture.Get<SignalBus>();
        // The exchange and the service are built by hand so that they use the failing access; the
        // rest comes from the running game.
        var exchange = new WorldExchange(access, new(fixture.Get<IBootstrap>), signalBus, fixture.Get<ICrashChecker>(),
            fixture.Get<WorldContext>());
        exchange.Settle();
        Assert.False(new SaveOrLoadWorldService(files, fixture.Get<IWorldPreviewService>(), exchange, signalBus).LoadProgress(1));
        Assert.Equal((land, plants), LandOf(fixture));
        fixture.Run(3);
    }

    /// <summary>
    /// The tile types become a text, so two results can be compared by value with a single Equal.
    /// </summary>
    static (string Land, int Plants) LandOf(GameFixture fixture) =>
        (Convert.ToHexString(MemoryMarshal.AsBytes<ETileType>(fixture.Get<IMap>().TileTypes.ValueArray)),
            fixture.Get<GameContext>().GetEntities().Count(e => e.isPlant));

    /// <summary>Generates one world; every further one fails.</summary>
    sealed class Barren : Mock.MapGeneratorProvider, IMapGeneratorProvider
    {
        bool isDone;

        public Barren() : base(32, 32, ETileType.Plain) { }

        /// <summary>
        /// Calls through the interface end up here, because the class names the interface again.
        /// The inner GenerateMap() is the one of the base class, so the method does not call
        /// itself.
        /// </summary>
        ETileType[] IMapGeneratorProvider.GenerateMap()
        {
            if (isDone) throw new InvalidOperationException("No further land");
            isDone = true;
            return GenerateMap();
        }
    }

    [Fact]
    public void A_new_world_that_does_not_start_gives_way_to_the_one_before_it()
    {
        Mock.MapWithSize(32);
        ResourceSubstitute.ReplaceSubstitute<IMapGeneratorProvider>(new Barren());
        using var fixture = new GameFixture().Enter();
        ResourceSubstitute.Clear();
        var before = LandOf(fixture);
        var told = new List<SignalOpenErrorWindow>();
        using var subscription = fixture.Get<SignalBus>().Subscribe<SignalOpenErrorWindow>(told.Add);
        // The start of the fixture has used up the only map, so generating this world throws and
        // the game has to return to the one before.
        fixture.Get<IProgressService>().CreateNewWorld(() => { });
        fixture.Run(5);
        fixture.ExpectError();
        Assert.Equal(before, LandOf(fixture));
        Assert.Single(told);
        // Saving must still work after the failed attempt.
        fixture.Get<IProgressService>().SaveProgress();
        fixture.Run(1);
        Assert.True(fixture.Get<IProgressService>().HasProgress());
    }

    [Fact]
    public void Closing_before_a_new_world_stands_leaves_the_next_start_a_new_one()
    {
        string folder = Directory.CreateTempSubdirectory("tilewake").FullName;
        Mock.MapWithSize(32);
        using (var fixture = new GameFixture(folder: folder).Enter())
        {
            fixture.Get<IProgressService>().SaveProgress();
            // The fixture ends without another frame, so the new world is never finished. The
            // saved old one must not come back either, which is why no auto save may be left in
            // the folder.
            fixture.Get<IProgressService>().CreateNewWorld(() => { });
        }
        Assert.False(File.Exists(Path.Combine(folder, AutoSave)));
        // A start and an orderly end are enough to produce an auto save again.
        new GameFixture(2, folder).Enter().Dispose();
        Assert.True(File.Exists(Path.Combine(folder, AutoSave)));
        ResourceSubstitute.Clear();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void A_save_that_fails_is_told_and_the_next_one_is_tried()
    {
        Mock.MapWithSize(32);
        using var fixture = new GameFixture().Enter();
        ResourceSubstitute.Clear();
        var progress = fixture.Get<IProgressService>();
        var worlds = fixture.Get<ISaveOrLoadWorldService>();
        string auto = Path.Combine(fixture.Folder, AutoSave), slot = Path.Combine(fixture.Folder, "wdf2");
        // A folder with the name of the temporary file makes writing fail
        string[] walls = [auto + FileUtils.Temporary, slot + FileUtils.Temporary,
            Path.Combine(fixture.Folder, "preferences" + FileUtils.Temporary)];
        foreach (string wall in walls) Directory.CreateDirectory(wall);
        var results = new List<bool>();
        progress.SaveProgress();
        // Two saves of one slot are requested before a frame runs, and each must report its own
        // failure.
        worlds.SaveProgress(2, results.Add);
        worlds.SaveProgress(2, results.Add);
        fixture.Run(1);
        Assert.False(progress.IsKept);
        Assert.False(File.Exists(auto) || File.Exists(slot) || fixture.Get<IWorldPreviewService>().HasPreview(2));

        // Writing the preferences still fails, but that must not make the save of the world fail
        foreach (string wall in walls[..2]) Directory.Delete(wall);
        progress.SaveProgress();
        worlds.SaveProgress(2, results.Add);
        fixture.Run(1);
        Assert.Equal((true, false), (progress.IsKept, progress.IsSaveInProgress));
        // The two failures come from the saves made while the folders were in the way, the success
        // from the one after their removal.
        Assert.Equal([false, false, true], results);
        Assert.True(File.Exists(auto) && File.Exists(slot) && fixture.Get<IWorldPreviewService>().HasPreview(2));
        // The last obstacle goes before the fixture is disposed at the end of the method.
        Directory.Delete(walls[2]);
    }

    [Fact]
    public void After_an_error_the_auto_save_stops_the_player_is_told_and_can_still_use_a_slot()
    {
        Mock.MapWithSize(32);
        using var fixture = new GameFixture().Enter();
        ResourceSubstitute.Clear();
        var told = new List<SignalOpenErrorWindow>();
        using var subscription = fixture.Get<SignalBus>().Subscribe<SignalOpenErrorWindow>(told.Add);
        // Errors reach the game through this log sink, so logging one is enough to make the game
        // count as faulty without breaking anything in it.
        using (var log = new LoggerConfiguration().WriteTo.Sink(CrashChecker.Sink).CreateLogger())
            log.Error(new InvalidOperationException("Nobody expected this"), "[WorldFileTests] An error");
        fixture.Get<IProgressService>().SaveProgress();
        fixture.Run(2);
        Assert.False(File.Exists(Path.Combine(fixture.Folder, AutoSave)));
        // Single also makes sure that the player is told only once.
        Assert.Equal(StringUtils.ToLocalizationPattern("message.autosave.stopped"), Assert.Single(told).Message);
        bool isSaved = false;
        fixture.Get<ISaveOrLoadWorldService>().SaveProgress(2, result => isSaved = result);
        fixture.Run(1);
        Assert.True(isSaved);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(50)]
    [InlineData(100)]
    public void When_the_game_ends_the_backup_stays_two_seconds_older_than_the_world(int framesSinceAutoSave)
    {
        string folder = Directory.CreateTempSubdirectory("tilewake").FullName;
        using (var fixture = new GameFixture(folder: folder).Enter())
        {
            var progress = fixture.Get<IProgressService>();
            int frame = 0;
            // Waits for two auto saves from their start to their end, so there is a world and an
            // older copy before the game closes.
            for (int saves = 0; saves < 2; saves++)
            {
                while (!progress.IsSaveInProgress) run(1);
                while (progress.IsSaveInProgress) run(1);
            }
            run(framesSinceAutoSave);
            fixture.Host.Closing!();
            Assert.True(fixture.Host.HasQuit);

            // Each save tells its frame in the world's deaths
            void run(int frames)
            {
                while (frames-- > 0)
                {
                    // The running number goes up before each frame, so the deaths in a file tell
                    // in which frame it was saved.
                    fixture.Get<WorldContext>().infoEntity!.ReplaceDeaths(++frame);
                    fixture.Run(1);
                }
            }
        }
        int frameOf(string file) => GameStateByteConverter.FromBytes(File.ReadAllBytes(Path.Combine(folder, file))).WorldState.Deaths!.Value;
        // The difference is the age of the backup in frames. It must stay within the range even
        // with 0 frames since the last auto save, when the save at closing follows directly on
        // another one.
        Assert.InRange(frameOf(AutoSave) - frameOf(AutoSave + FileUtils.Backup), 60, 300);
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void A_game_that_ends_before_its_first_save_leaves_no_second_copy_as_a_backup()
    {
        string folder = Directory.CreateTempSubdirectory("tilewake").FullName;
        using (var fixture = new GameFixture(folder: folder).Enter()) fixture.Host.Closing!();
        // The pattern would also find a backup or a temporary file, so the world must be the only
        // one.
        Assert.Equal([Path.Combine(folder, AutoSave)], Directory.GetFiles(folder, AutoSave + "*"));
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void A_killed_game_finds_its_last_finished_save_again()
    {
        // Several games run side by side, because most of the time is needed for their starts
        const int games = 4;
        // The number of kills is divided without a remainder: the usual 20 give 5 for each game.
        // Each game has its own folder, and its number is the seed for its pauses.
        Parallel.For(0, games, game => KillAgainAndAgain(Wanted("TILEWAKE_KILLS", 20) / games, new Random(game)));
    }

    /// <summary>
    /// Starts the program, kills it at a random moment and checks the file, again and again in one
    /// folder. The program prints the number of each finished save, and the same number stands in
    /// the deaths of the saved world.
    /// </summary>
    static void KillAgainAndAgain(int kills, Random random)
    {
        string folder = Directory.CreateTempSubdirectory("tilewake").FullName;
        var call = OtherProgram.Call("Tilewake.Survivor", folder);
        int found = 0;
        for (; kills > 0; kills--)
        {
            using var process = Process.Start(call)!;
            int first = 0, told = 0;
            process.OutputDataReceived += (_, line) =>
            {
                // Lines that are not numbers are skipped, as is the null that marks the end of the
                // output. The first number is set before told, so once told is above 0, first is
                // valid as well.
                if (!int.TryParse(line.Data, out int number)) return;
                if (first == 0) first = number;
                told = number;
            };
            process.BeginOutputReadLine();
            try
            {
                // On a busy machine the start alone can take long
                SpinWait.SpinUntil(() => told > 0 || process.HasExited, TimeSpan.FromMinutes(10));
                Assert.True(told > 0, process.HasExited ? $"The program ended with {process.ExitCode}" : "The program does not save");
                // The program must go on from the save found after the last kill. In the first
                // round found is 0, so the first save has to be number 1.
                Assert.True(first == found + 1, $"The game went on from save {first - 1}, not from save {found}");
                // A pause of up to 59 milliseconds lets the kill hit different moments of a save.
                Thread.Sleep(random.Next(60));
            }
            finally { process.Kill(); }
            // Without a time limit, this also waits until the redirected output has been handled,
            // so told has its last value afterwards.
            process.WaitForExit();

            found = GameStateByteConverter.FromBytes(File.ReadAllBytes(Path.Combine(folder, AutoSave))).WorldState.Deaths ?? 0;
            // The file may be newer than the last number told, if the kill came between the save
            // and its message. An older one would mean that a finished save was lost.
            Assert.True(found >= told, $"Save {told} was finished, but save {found} was found");
        }
        Directory.Delete(folder, recursive: true);
    }
}
