/*
 * Checks that a data folder kept from version 1.5.0 still loads without loss. Reflection turns
 * loaded records into lines of facts such as "name = value", and HoldsAll looks for the facts of
 * the kept lists among them. The world is checked twice, once as decoded and once after the game
 * has loaded and saved it again. The profile is read through its daos and then by a whole game,
 * both on a copy of the folder, because a running game writes to its files.
 */
using System.Collections;
using System.Globalization;
using System.Runtime.CompilerServices;
using Loom.Signals;
using Tilewake.Messages;

namespace Tilewake.Tests.Persistence;

/// <summary>
/// The data folder of a player of version 1.5.0. Its files must never be changed, and every later version must load everything in them.
/// What that is stands in world.txt and profile.txt.
/// </summary>
public sealed class KeptFolderTests
{
    static readonly string kept = Path.Combine(AppContext.BaseDirectory, "Persistence", "Kept", "1.5.0");

    /// <summary>
    /// Read anew at each access, so a caller may change the bytes it gets.
    /// </summary>
    internal static byte[] World => File.ReadAllBytes(Path.Combine(kept, "auto_wdf"));

    /// <summary>Brings a world of version 1.5.0 to the layout of today.</summary>
    internal static byte[] Migrate(GameFixture fixture, byte[] world)
    {
        // The mark has to go first, since the migration and FromBytes are given the bytes without
        // it.
        world = GameStateByteConverter.WithoutMark(world);
        Version kept = new(1, 5, 0);
        if (fixture.Get<IGameStateDaoMigration>().Migrate(kept, ref world))
            Assert.True(fixture.Get<IAppVersionService>().GetVersion() > kept,
                "Worlds have a new layout, so the game needs a higher version in Directory.Build.props. Otherwise older games take them "
                + "for damaged.");
        return world;
    }

    // Uids stand before each record already, sprites may be removed later, and times go on after loading
    static readonly string[] ignored = ["Uid", "Uids", "SpriteIndex", "SpriteIndexes", "Timeouts", "NextTick"];

    /// <summary>
    /// The string case must stand before IEnumerable, or a text would be listed character by
    /// character. Null becomes an empty text, which FactsOf leaves out. Floats are rounded to two
    /// places, so smaller differences don't count as a loss.
    /// </summary>
    static string Show(object? value) => value switch
    {
        string text => text,
        float number => number.ToString("0.##", CultureInfo.InvariantCulture),
        Vector2 place => string.Create(CultureInfo.InvariantCulture, $"({place.X:0.##}, {place.Y:0.##})"),
        IEnumerable items => string.Join(' ', Count(items.Cast<object>().Select(Show))),
        _ => string.Create(CultureInfo.InvariantCulture, $"{value}"),
    };

    // Joins equal neighbours, of which a map has many
    static IEnumerable<string> Count(IEnumerable<string> items)
    {
        // The empty text appended to the items ends the last run, as a run is only returned when a
        // different item follows. Plain, Plain, Ocean gives "2*Plain" when Ocean comes and "Ocean"
        // when the empty text comes. The count of 0 keeps the start from returning a run that
        // doesn't exist.
        string last = "";
        int count = 0;
        foreach (string item in items.Append(""))
        {
            if (item != last && count > 0) yield return count == 1 ? last : $"{count}*{last}";
            count = item == last ? count + 1 : 1;
            last = item;
        }
    }

    // Values have a ToString of their own and are written as one text. A record may get more fields later, so each field is written alone
    static bool IsRecord(object? value)
    {
        // Lists are handled by FactsOf itself, which looks at their first item.
        if (value is null or IEnumerable) return false;
        // A record is a class that keeps the ToString of object, or a type whose ToString the
        // compiler wrote. Enums and numbers fall out, because theirs is declared elsewhere.
        var text = value.GetType().GetMethod("ToString", [])!;
        return text.DeclaringType == typeof(object) || Attribute.IsDefined(text, typeof(CompilerGeneratedAttribute));
    }

    /// <summary>
    /// Goes down into nested records and lists of records and puts the way there before the name:
    /// field B in the second item of list A becomes "A.1.B = 5". Null and empty lists give no fact,
    /// so a field added later doesn't matter while it is empty.
    /// </summary>
    static IEnumerable<string> FactsOf(object record, string path = "") =>
        from field in record.GetType().GetProperties()
        where !ignored.Contains(field.Name)
        let value = field.GetValue(record)
        from fact in IsRecord(value) ? FactsOf(value, $"{path}{field.Name}.")
            : value is IList { Count: > 0 } list && IsRecord(list[0])
            ? list.Cast<object>().SelectMany((item, i) => FactsOf(item, $"{path}{field.Name}.{i}."))
            : Show(value) is { Length: > 0 } text ? [$"{path}{field.Name} = {text}"] : []
        select fact;

    /// <summary>Everything that a world contains, one line per record.</summary>
    static IEnumerable<string> Describe(GameState world) =>
        from part in typeof(GameState).GetProperties()
        let value = part.GetValue(world)
        from record in value is IList list ? list.Cast<object>() : [value]
        select $"{part.Name} {(int?)(record as IUidProperty)?.Uid} | {string.Join(" | ", FactsOf(record))}";

    /// <summary>
    /// Puts the head of a line before each of its facts: "Units 5 | A = 1 | B = 2" becomes "Units
    /// 5: A = 1" and "Units 5: B = 2". As a set, the facts can be compared whatever their order in
    /// the line.
    /// </summary>
    static HashSet<string> Split(IEnumerable<string> lines) =>
        [.. lines.Select(line => line.Split(" | ")).SelectMany(parts => parts[1..].Select(fact => $"{parts[0]}: {fact}"))];

    /// <summary>
    /// Compares in one direction only: a kept fact that is missing now fails the test, while
    /// additional facts are fine. The loading comes as a function so that it runs inside the try,
    /// where data that can't be read is reported together with the advice in way.
    /// </summary>
    static void HoldsAll(string list, Func<IEnumerable<string>> load, string way)
    {
        string[] lost;
        try { lost = [.. Split(File.ReadLines(Path.Combine(kept, list))).Except(Split(load()))]; }
        catch (InvalidDataException e) { lost = [e.Message]; }
        Assert.True(lost.Length == 0, $"A player of version 1.5.0 would lose this:\n{string.Join('\n', lost.Take(10))}\n\n{way}");
    }

    [Fact]
    public void A_world_of_today_is_whole_in_every_later_game()
    {
        using var fixture = new GameFixture().Enter();
        byte[] world = Migrate(fixture, World);
        HoldsAll("world.txt", () => Describe(GameStateByteConverter.FromBytes(world)), """
            A saved field keeps its number and its type. What the game needs in another form is a new field behind the last one.
            That needs a migrator: see "A field in a save" in docs/recipes.md.
            A new kind (EObjectType, EItemType, EEffectType, ETileType ...) goes behind the last one of its enum.
            The kept files never change.
            """);
        // Load hands back what the game saves after loading, so this finds fields that are decoded
        // but not written again.
        HoldsAll("world.txt", () => Describe(GameStateByteConverter.FromBytes(WorldFileTests.Load(fixture, world))), """
            The game reads it well, but then saves something else. Look into src/Tilewake/Persistence/Accesses: MapStateAccess
            must write each field of MapState in the order of its number, GameStateAccess each list, and
            States/SavedComponents.cs has an access for each field of an entity.
            """);
        // The loaded world must also run on without an exception.
        fixture.Run(60);
    }

    [Fact]
    public void What_a_player_of_today_owns_is_his_in_every_later_game()
    {
        string folder = Directory.CreateTempSubdirectory("tilewake").FullName;
        foreach (string file in Directory.GetFiles(kept)) File.Copy(file, Path.Combine(folder, Path.GetFileName(file)));
        // Closed before the game below opens the same folder, so that two writers never work on it
        // at once.
        using (var loose = new LooseFiles(folder))
        {
            // The file name is only the head of the line, which has to match profile.txt. Which
            // file is read is up to the dao.
            static string line<T>(string file, IDao<T> dao, T none) => $"{file} | {string.Join(" | ", FactsOf(dao.Load(none)!))}";
            var files = loose.Files;
            HoldsAll("profile.txt", () =>
            [
                line("balance", new BalanceStateDao(files), new(0, 0)),
                line("daily_energy", new DailyEnergyStateDao(files), new(0, 0)),
                line("technologies", new TechnologiesStateDao(files), new(default, [])),
                line("slot_machine", new SlotMachineStateDao(files), new(0, 0, default, default)),
                line("unlocked_tools", new UnlockedToolsDao(files), new([])),
                line("unlocked_world_slots", new UnlockedWorldSlotsDao(files), new([])),
                line("audio_settings", new AudioSettingDao(files), new(0)),
                line("language_settings", new LanguageSettingsDao(files), new(default)),
                line("tutorial", new TutorialDao(files), new(default)),
            ], "A saved member of a record in ProfileRecords.cs keeps its name and type. One that is new has a default value.");
        }
        using (var fixture = new GameFixture(folder: folder))
        {
            var told = new List<SignalOpenErrorWindow>();
            // Subscribed before Enter, so that an error reported while the world is entered is
            // caught.
            fixture.Get<SignalBus>().Subscribe<SignalOpenErrorWindow>(told.Add);
            fixture.Enter();
            Assert.Empty(told);
            // The name comes from the world file and the coins from the profile, so both parts
            // have reached the same game.
            Assert.Equal(("Fernstead", 1234), (fixture.Get<SettlementContext>().GetEntityWithUid((Uid)1557)?.name.Value,
                fixture.Get<IBalanceState>().Coins.Value));
        }
        // A file that can't be read is set aside under a name with this mark. This is checked
        // after the game has closed, when it can't set aside any more.
        Assert.Empty(Directory.GetFiles(folder, "*" + FileUtils.Damaged + "*"));
        Directory.Delete(folder, recursive: true);
    }
}
