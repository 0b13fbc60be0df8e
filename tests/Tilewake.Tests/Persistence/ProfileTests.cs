using Loom.Frames;
using R3;

namespace Tilewake.Tests.Persistence;

public class ProfileTests
{
    [Fact]
    public void The_profile_is_there_again_after_the_last_frame()
    {
        string folder = Directory.CreateTempSubdirectory("tilewake").FullName;
        using (var first = new GameFixture(folder: folder).Enter())
        {
            first.Run(2);
            Assert.False(File.Exists(Path.Combine(folder, "technologies")));
            var (balance, technologies) = (first.Get<IBalanceState>(), first.Get<ITechnologiesState>());
            for (int i = 0; i < 10; i++) balance.Coins.AddForce(5);
            balance.Energy.Value = 7;
            technologies.LearnedObservable.Subscribe(_ => technologies.Era.Value = EEraType.Primal);
            technologies.SetLearned((TechnologyId)12);
            technologies.SetLearned((TechnologyId)12);
        }
        Assert.Equal("""{"points":50,"energy":7}""", File.ReadAllText(Path.Combine(folder, "balance")));
        Assert.Equal("""{"era":1,"technologies":[{"value":12}]}""", File.ReadAllText(Path.Combine(folder, "technologies")));

        // One bad value costs itself only, a bad file falls back to the one before it
        File.WriteAllText(Path.Combine(folder, "balance"), """{"points":-4,"energy":7}""");
        File.WriteAllText(Path.Combine(folder, "slot_machine"), "{");
        using (var second = new GameFixture(folder: folder).Enter())
        {
            var balance = second.Get<IBalanceState>();
            Assert.Equal((0, 7), (balance.Coins.Value, balance.Energy.Value));
            Assert.True(second.Get<ITechnologiesState>().IsLearned((TechnologyId)12));
            Assert.Equal(0, second.Get<ISlotMachineState>().SpinsWin.Value);
        }
        Assert.True(File.Exists(Path.Combine(folder, "slot_machine.damaged")));
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Whatever_lies_in_the_small_files_the_game_goes_on()
    {
        using var fixture = new GameFixture().Enter();
        var (crashes, loop, options) = (fixture.Get<ICrashChecker>(), fixture.Get<FrameLoop>(), fixture.Get<GameOptions>());
        void technologies() => _ = new TechnologiesState(fixture.Get<IDao<TechnologiesVo>>(), crashes, loop);
        void slotMachine() => new SlotMachineState(fixture.Get<IDao<SlotMachineStateVo>>(), crashes, loop).Dispose();
        void preferences() => _ = new AppVersionService(options, new PersistancePlayerPrefsManager(options), []);
        var (map, colors, writer) = (fixture.Get<IMap>(), fixture.Get<ITilePreviewColorDatabase>(), fixture.Get<FileWriter>());
        void preview() => new WorldPreviewService(map, colors, options, writer).HasPreview(1);

        void read(string name, byte[] bytes, Action reader)
        {
            File.WriteAllBytes(Path.Combine(fixture.Folder, name), bytes);
            reader();
            foreach (string file in Directory.GetFiles(fixture.Folder, name + "*")) File.Delete(file);
        }

        read("technologies", """{"technologies":null}"""u8.ToArray(), technologies);
        read("preferences", """{"AppVersion":null}"""u8.ToArray(), preferences);

        var files = new (string Name, byte[] Whole, Action Reader)[]
        {
            ("technologies", """{"era":1,"technologies":[{"value":12},{"value":3}]}"""u8.ToArray(), technologies),
            ("slot_machine", """{"spinsWin":1,"spinsMegaWin":22,"previousReelsType":0,"currentReelsType":9}"""u8.ToArray(), slotMachine),
            ("preferences", """{"AppVersion":"1.5.0","GameState.Slot.Auto":"1.4.1"}"""u8.ToArray(), preferences),
            ("preview1", [4, 0, 0, 0, 4, 0, 0, 0, 16, 0, 0, 0, .. new byte[16]], preview),
        };
        var random = new Random(6);
        for (int i = WorldFileTests.Wanted("TILEWAKE_DAMAGED_FILES", 500); i > 0; i--)
        {
            var (name, whole, reader) = files[i % files.Length];
            byte[] bytes = random.Next(4) == 0 ? whole[..random.Next(whole.Length)] : [.. whole];
            for (int n = random.Next(1, 4); n > 0 && bytes.Length > 0; n--) bytes[random.Next(bytes.Length)] ^= (byte)(1 << random.Next(8));
            read(name, bytes, reader);
        }
    }
}
