/*
 * Checks the small files of a player: what is written and when, and what the game makes of values
 * it can't use. Most tests work on a temporary folder, put files into it or play a little, and
 * close the fixture, since closing writes what is still unsaved. They then read the files or open
 * a second game on the same folder. The last test feeds broken bytes straight to newly made states
 * instead.
 */
using Loom.Frames;
using Loom.Signals;
using R3;
using Tilewake.Presentation;
using Tilewake.Services;
using Tilewake.Ui.Framework;
using Tilewake.Ui.Screens;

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
            // Frames alone write nothing: the file appears only after something in it has changed.
            Assert.False(File.Exists(Path.Combine(folder, "technologies")));
            var profile = first.Get<IProfileState>();
            for (int i = 0; i < 10; i++) profile.Balance.Coins.AddForce(5);
            profile.Balance.Energy.Value = 7;
            // Sets the era while the learned technology is still being reported. A change made
            // inside the report of another one has to reach the file too.
            profile.Technologies.LearnedObservable.Subscribe(_ => profile.Technologies.Era.Value = EEraType.Primal);
            profile.Technologies.SetLearned((TechnologyId)12);
            // Learning it again adds no second entry, as the files below show.
            profile.Technologies.SetLearned((TechnologyId)12);
            profile.UnlockTool.Add(EToolType.Meteorite, 30);
            // The later time replaces the earlier one: 60 is saved, not 90.
            profile.UnlockTool.Add(EToolType.Meteorite, 60);
            var slots = first.Get<IUnlockedWorldSlotsState>();
            Assert.Equal([1, 2], [slots.IncrementWatched(2), slots.IncrementWatched(2)]);
        }
        // No frame ran after the changes, so closing the game has written them. Ten times 5 coins
        // make the 50 points.
        Assert.Equal("""{"points":50,"energy":7,"technologies":[{"value":12}]}""", File.ReadAllText(Path.Combine(folder, "balance")));
        Assert.Equal("""{"era":1,"technologies":[{"value":12}]}""", File.ReadAllText(Path.Combine(folder, "technologies")));
        Assert.Equal("""{"slots":[{"slotId":2,"watched":2}]}""", File.ReadAllText(Path.Combine(folder, "unlocked_world_slots")));
        Assert.EndsWith("""remainingTimeS":{"value":60}}]}""", File.ReadAllText(Path.Combine(folder, "unlocked_tools")));

        // One bad value is replaced by its default, and a damaged file by its backup
        File.WriteAllText(Path.Combine(folder, "balance"), """{"points":-4,"energy":7}""");
        // An object that is never closed can't be parsed at all, unlike the file above, in which
        // only one value is wrong.
        File.WriteAllText(Path.Combine(folder, "slot_machine"), "{");
        using (var second = new GameFixture(folder: folder).Enter())
        {
            var profile = second.Get<IProfileState>();
            Assert.Equal((0, 7), (profile.Balance.Coins.Value, profile.Balance.Energy.Value));
            // The balance written above has no list of technologies, so this one must come from
            // the file of the technologies.
            Assert.True(profile.Technologies.IsLearned((TechnologyId)12));
            Assert.Equal(60, profile.UnlockTool.GetUnlockEndTimeS(EToolType.Meteorite)!.CurrentValue);
            Assert.Equal(0, second.Get<ISlotMachineState>().SpinsWin.Value);
        }
        // The damaged file is set aside under this name rather than lost.
        Assert.True(File.Exists(Path.Combine(folder, "slot_machine.damaged")));
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Settings_that_cannot_be_used_are_those_of_a_new_player()
    {
        string folder = Directory.CreateTempSubdirectory("tilewake").FullName;
        File.WriteAllText(Path.Combine(folder, "audio_settings"), """{"masterVolume":7}""");
        File.WriteAllText(Path.Combine(folder, "language_settings"), """{"language":99}""");
        using (var fixture = new GameFixture(folder: folder))
        {
            // A volume of 7 isn't cut to the nearest valid one but replaced by the default. The
            // settings are there without Enter, as the fixture alone reads them.
            Assert.Equal(fixture.Get<IAudioSettingDatabase>().DefaultMasterVolume, fixture.Get<IAudioService>().Setting.MasterVolume);
            var language = fixture.Get<PlayerSettings>().Of<LanguageSettingsDto>().Value.Language;
            Assert.Contains(language, fixture.Get<ILocalizationProvider>().AvailableLanguages);
        }
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Settings_of_an_open_window_are_saved_when_the_game_ends()
    {
        string folder = Directory.CreateTempSubdirectory("tilewake").FullName;
        // Reads the file at each call, so it can be compared before and after the game has closed.
        string spins() => File.ReadAllText(Path.Combine(folder, "slot_machine"));
        using (var fixture = new GameFixture(folder: folder).Enter())
        {
            fixture.Get<SignalBus>().OpenWindow<SettingWindow>(EWindowLayer.Local);
            // The window stays open until the game closes, so nothing but the closing can save
            // this value.
            fixture.Get<SettingView>().SoundSlider.Value = 0.25f;
            fixture.Run(2);
        }
        Assert.Equal("""{"masterVolume":0.25}""", File.ReadAllText(Path.Combine(folder, "audio_settings")));
        using (var fixture = new GameFixture(folder: folder).Enter())
        {
            fixture.Get<SignalBus>().OpenWindow<SlotMachineWindow>(EWindowLayer.Local);
            for (int i = 0; i < 3; i++) fixture.Get<IReelsChangingService>().SpinCounterUpdate();
            fixture.Run(2);
            // The three spins aren't in the file yet while the window is open. They must be there
            // once the game has closed.
            Assert.StartsWith("""{"spinsWin":0,"spinsMegaWin":0""", spins());
        }
        Assert.StartsWith("""{"spinsWin":3,"spinsMegaWin":3""", spins());
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// The day is that of the file, counted from today. Energy collected yesterday no longer
    /// counts, that of today does. A date 400 days ahead keeps its 7 for today only.
    /// </summary>
    [Theory]
    [InlineData(-1, 0)]
    [InlineData(0, 7)]
    [InlineData(400, 7)]
    public void A_clock_that_was_ahead_costs_no_energy_of_the_days_until_then(int day, int collected)
    {
        string folder = Directory.CreateTempSubdirectory("tilewake").FullName;
        long ticks = DateTime.Today.ToUniversalTime().AddDays(day).Ticks;
        File.WriteAllText(Path.Combine(folder, "daily_energy"), $$"""{"dateTimeTicks":{{ticks}},"collected":7}""");
        var today = new Mock.DateTimeProvider();
        ResourceSubstitute.ReplaceSubstitute<IDateTimeProvider>(today);
        // The first start is today and the second, after the offset is set, tomorrow. For the date
        // 400 days ahead, the 0 of the second start shows that the file was brought back to the
        // present, or the 7 would block the player until then.
        foreach (int expected in (int[])[collected, 0])
        {
            using (var fixture = new GameFixture(folder: folder).Enter())
                Assert.Equal(expected, fixture.Get<IDailyEnergyState>().Collected.Value);
            today.Offset = TimeSpan.FromDays(1);
        }
        // The substitute is static and had to serve both starts. Left in place, it would reach the
        // tests that follow.
        ResourceSubstitute.Clear();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// The reels of the first two cases are valid by themselves but don't lead on from this state.
    /// In the third, one more spin on int.MaxValue would overflow.
    /// </summary>
    [Theory]
    [InlineData(0, EReelGroupType.Small, EReelGroupType.SpinJackpot)]
    [InlineData(0, EReelGroupType.Tutorial1, EReelGroupType.Tutorial1)]
    [InlineData(int.MaxValue, EReelGroupType.Small, EReelGroupType.Default)]
    public void Damaged_values_of_the_slot_machine_lead_back_to_normal_reels(int spins, EReelGroupType current, EReelGroupType previous)
    {
        string folder = Directory.CreateTempSubdirectory("tilewake").FullName;
        File.WriteAllText(Path.Combine(folder, "slot_machine"),
            $$"""{"spinsWin":{{spins}},"spinsMegaWin":0,"previousReelsType":{{(int)previous}},"currentReelsType":{{(int)current}}}""");
        using (var fixture = new GameFixture(folder: folder).Enter())
        {
            var plan = fixture.Get<IReelsChangingService>();
            var state = fixture.Get<ISlotMachineState>();
            // Four spins are the time the plan gets to find its way back to the default reels.
            for (int i = 0; i < 4; i++) plan.SpinCounterUpdate();
            plan.SaveState();
            Assert.Equal(EReelGroupType.Default, state.CurrentReelsType.Value);
        }
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Whatever_lies_in_the_small_files_the_game_goes_on()
    {
        // One game lends its services to the whole test. The states are made anew for each read,
        // because those of the game have long loaded their files.
        using var fixture = new GameFixture().Enter();
        var crashes = fixture.Get<ICrashChecker>();
        var loop = fixture.Get<FrameLoop>();
        var options = fixture.Get<GameOptions>();
        var balance = fixture.Get<IBalanceState>();
        var all = fixture.Get<DataFiles>();
        void technologies()
        {
            // Cleared so that a list left by an earlier read can't stand in for what this file
            // contains.
            balance.Technologies = null;
            _ = new TechnologiesState(fixture.Get<IDao<TechnologiesVo>>(), balance, crashes, loop);
        }
        void slotMachine() => new SlotMachineState(fixture.Get<IDao<SlotMachineStateVo>>(), crashes, loop).Dispose();
        void unlockedTools() => _ = new UnlockToolState(fixture.Get<IDao<UnlockedToolsVo>>(), crashes, loop);
        void unlockedSlots() => _ = new UnlockedWorldSlotsState(fixture.Get<IDao<UnlockedWorldSlotsVo>>(), crashes, loop);
        void preferences() => _ = new AppVersionService(options, new PersistancePlayerPrefsManager(all), all, []);
        var map = fixture.Get<IMap>();
        var colors = fixture.Get<ITilePreviewColorDatabase>();
        void preview() => new WorldPreviewService(map, colors, all).HasPreview(1);

        // Puts the bytes in place and lets the reader load them. Nothing is asserted, as an
        // exception is the failure.
        void read(string name, byte[] bytes, Action reader)
        {
            File.WriteAllBytes(Path.Combine(fixture.Folder, name), bytes);
            reader();
            // Waits for pending writes, which could otherwise bring the file back after it was
            // deleted. The pattern below also takes files whose names only begin with this one,
            // such as a damaged copy, so the next round starts clean.
            fixture.Get<FileWriter>().Flush();
            foreach (string file in Directory.GetFiles(fixture.Folder, name + "*")) File.Delete(file);
        }

        // These three parse well but hold null where a list, an item or a text belongs, which
        // flipped bits would hardly ever produce.
        read("unlocked_tools", """{"tools":null}"""u8.ToArray(), unlockedTools);
        read("unlocked_world_slots", """{"slots":[null]}"""u8.ToArray(), unlockedSlots);
        read("preferences", """{"AppVersion":null}"""u8.ToArray(), preferences);

        var files = new (string Name, byte[] Whole, Action Reader)[]
        {
            ("technologies", """{"era":1,"technologies":[{"value":12},{"value":3}]}"""u8.ToArray(), technologies),
            ("slot_machine", """{"spinsWin":1,"spinsMegaWin":22,"previousReelsType":0,"currentReelsType":9}"""u8.ToArray(), slotMachine),
            ("unlocked_tools", """{"tools":[{"toolType":4,"remainingTimeS":{"value":60}}]}"""u8.ToArray(), unlockedTools),
            ("unlocked_world_slots", """{"slots":[{"slotId":2,"watched":2}]}"""u8.ToArray(), unlockedSlots),
            ("preferences", """{"AppVersion":"1.5.0","GameState.Slot.Auto":"1.4.1"}"""u8.ToArray(), preferences),
            ("preview1", [4, 0, 0, 0, 4, 0, 0, 0, 16, 0, 0, 0, .. new byte[16]], preview),
        };
        var random = new Random(6);
        // Takes the files in turn: 500 rounds give each of the six 83 or 84 tries. With the fixed
        // seed, the same number of rounds damages the same bytes.
        for (int i = WorldFileTests.Wanted("TILEWAKE_DAMAGED_FILES", 500); i > 0; i--)
        {
            var (name, whole, reader) = files[i % files.Length];
            // About a quarter are cut short, possibly to nothing. The others are copied, since the
            // flips below would otherwise pile up in the sample that later rounds use.
            byte[] bytes = random.Next(4) == 0 ? whole[..random.Next(whole.Length)] : [.. whole];
            // Flips one to three bits. The check of the length is needed for files cut to nothing,
            // which have no byte to change.
            for (int n = random.Next(1, 4); n > 0 && bytes.Length > 0; n--) bytes[random.Next(bytes.Length)] ^= (byte)(1 << random.Next(8));
            read(name, bytes, reader);
        }
    }
}
