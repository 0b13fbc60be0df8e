/*
 * Starts the game on a damaged copy of its assets and checks what it says about the damage. The
 * constructor copies the real files into a temporary folder, Change edits the text of one table
 * there, and Fault starts the game and returns the message of the exception. xUnit makes a new
 * instance for each test and each row of a theory, so every case begins with intact tables, and
 * Dispose deletes the copy.
 */
using Loom.Frames;
using Tilewake.Presentation;
using Tilewake.Ui.Framework;

namespace Tilewake.Tests.Frame;

/// <summary>The messages at the start when a table has an error.</summary>
public sealed class TableFileTests : IDisposable
{
    static readonly string own = Path.Combine(AppContext.BaseDirectory, "assets");

    readonly string folder = Directory.CreateTempSubdirectory("tilewake").FullName;

    /// <summary>
    /// Lies inside the data folder, so deleting that folder removes the copied assets too.
    /// </summary>
    string Assets => Path.Combine(folder, "assets");

    public TableFileTests()
    {
        // Only files directly in these five folders are copied, not those in subfolders. A table
        // that comes to need another kind of asset at the start needs its folder here.
        foreach (string room in (ReadOnlySpan<string>)["tables", "sprites", "brushes", "texts", "shaders"])
        {
            Directory.CreateDirectory(Path.Combine(Assets, room));
            foreach (string file in Directory.GetFiles(Path.Combine(own, room)))
                File.Copy(file, Path.Combine(Assets, room, Path.GetFileName(file)));
        }
    }

    public void Dispose() => Directory.Delete(folder, recursive: true);

    void Change(string table, string from, string to)
    {
        string file = Path.Combine(Assets, "tables", table + ".json"), text = File.ReadAllText(file);
        // Without this check, a table whose wording or spacing has changed would stay intact, and
        // the test would fail later for a misleading reason. Note that Replace changes every
        // occurrence, not just the first.
        Assert.Contains(from, text);
        File.WriteAllText(file, text.Replace(from, to));
    }

    string Fault()
    {
        var options = new GameOptions(folder, 1) { AssetsFolder = Assets };
        // The constructor of Game must throw already, without a call of Start, and with exactly
        // this type of exception.
        string fault = Assert.Throws<InvalidDataException>(() => new Game(new HeadlessHost(), options)).Message;
        // The data folder must be unlocked again, so a second start finds the same error
        Assert.Throws<InvalidDataException>(() => new Game(new HeadlessHost(), options));
        return fault;
    }

    /// <summary>
    /// Each row gives the table, the text to replace, its replacement and a part of the expected
    /// message. The path goes as deep as the fault allows: without health it ends at the row,
    /// $.plants[2], while the misspelt heath is named itself. Limits are tried at their edge, as
    /// with the threshold of 5, which must be above 5.
    /// </summary>
    [Theory]
    [InlineData("plants", "\"type\": \"Cactus\"", "\"type\": \"Cactos\"", "plants.json: $.plants[1].type in line 4: ")]
    [InlineData("plants", "\"health\": 60, ", "", "plants.json: $.plants[2] in line 5: ")]
    [InlineData("plants", "\"health\": 60", "\"heath\": 60", "plants.json: $.plants[2].heath in line 5: ")]
    [InlineData("plants", "\"palm\"", "\"plam\"", "plants.json: Palm.looks: there is no sprite plam")]
    [InlineData("terrain", "\"type\": \"Ice\"", "\"type\": \"Acid\"", "there is no row for Ice: add one after that of ShallowWater")]
    [InlineData("terrain", "Walkway\", \"FireResistant\"", "Walkway\", \"FireDistribute\"", "Sand.fire: is missing, so it would")]
    [InlineData("terrain", "Threshold\": 16", "Threshold\": 5", "Plain.fire.fireDistributionThreshold: must be above 5, which a fire")]
    [InlineData("effects", "\"tick\": 2, ", "", "effects.json: Plague.variables: needs tick")]
    [InlineData("effects", "\"damage\": 4}", "\"damage\": \"4\"}", "effects.json: LavaBurning.variables: damage must be Single, not")]
    [InlineData("effects", "\"Madness\", \"isFlag\": true", "\"Madness\"", "effects.json: Madness: has no class: write one")]
    [InlineData("effects", "{\"type\": \"Plague\"", "{\"type\": \"Plague\", \"isFlag\": true", "PlagueEffectImpl would never run")]
    [InlineData("settlement-bot", "\"HumanBarrack\"}", "\"HumanBarrack\", \"most\": 2}", "settlement-bot.json: needs: HumanBarrack: a set")]
    [InlineData("sounds", "\"HumanArcher\": \"Arrow\", ", "", "sounds.json: attacks: there is none for the weapon of HumanArcher")]
    [InlineData("films", "\"who\": \"wolf\"", "\"who\": \"fox\"", "films.json: film.wolf: there is no actor fox in the cast")]
    [InlineData("store", "\"rewardValue\": 60,", "\"rewardValue\": 0,", "store.json: productRewards: CoinsPack1: needs a reward")]
    [InlineData("technologies", "[2, 3, 4]", "[99]", "technologies.json: technologies: Shelter: has a child that is not of its era")]
    [InlineData("publishing", "\"url\": \"\"", "\"url\": \"file:///game\"", "publishing.json: invitation.url: needs a web address or none")]
    public void A_fault_is_told_with_its_file_row_and_field(string table, string from, string to, string expected)
    {
        Change(table, from, to);
        Assert.Contains(expected, Fault());
    }

    /// <summary>The assets of this test have no sounds at all.</summary>
    [Fact]
    public void A_sound_whose_file_is_missing_is_silence_and_a_line_in_the_log()
    {
        var host = new HeadlessHost();
        // Made before the game, so that it catches lines from the start on, and disposed after it,
        // as usings end in reverse order.
        using var log = new LogLines();
        using var game = new Game(host, new GameOptions(folder, 1) { AssetsFolder = Assets });
        game.Start();
        // Played twice, yet the line may appear just once in the log.
        for (int i = 0; i < 2; i++) game.Resolve<IMainAudioEngine>().Event(new(EAudioAction.Play, AudioPack.ERROR, EEventType.OneShot));
        Assert.Empty(host.Played);
        Assert.Single(log.Lines, "[Sounds] No audio clip: \"Error\"");
    }

    [Fact]
    public void All_faults_are_told_at_once()
    {
        // The first two tables are no longer valid JSON, while plants can be read and fails only
        // when its sprite is looked up. Unreadable tables must not keep the others from being
        // checked.
        Change("camera", "{", "");
        Change("generation", "{", "[");
        Change("plants", "\"palm\"", "\"plam\"");
        string fault = Fault();
        Assert.All(["camera.json", "generation.json", "plants.json"], file => Assert.Contains(file, fault));
    }
}
