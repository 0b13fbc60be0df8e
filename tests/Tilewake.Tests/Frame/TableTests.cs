/*
 * Tests the checks between tables without starting a game. Change writes an altered copy of an
 * asset into a temporary folder, and ChangedAssets lets Tables find that copy in place of the real
 * file. Each test reads the tables it wants compared and then calls Check, which throws one
 * exception with all faults, one to a line. The messages are compared in full, so a change to
 * their wording or to the real tables can show up here.
 */
using Tilewake.Services;

namespace Tilewake.Tests.Frame;

public sealed class TableTests : IDisposable
{
    /// <summary>The game's assets, with some files replaced by those in another folder.</summary>
    sealed class ChangedAssets(Assets assets, string folder) : IAssets
    {
        public string Path(params ReadOnlySpan<string> parts)
        {
            // The full name is needed because this method hides the class Path.
            string own = System.IO.Path.Combine([folder, .. parts]);
            return File.Exists(own) ? own : assets.Path(parts);
        }

        /// <summary>
        /// Questions about sprites, signs and costumes go to the real assets, so files in the
        /// folder do not change these answers.
        /// </summary>
        public bool HasSprite(string name) => assets.HasSprite(name);
        public bool HasFarSprite(string name) => assets.HasFarSprite(name);
        public IReadOnlyList<string> GroundLooks => assets.GroundLooks;
        public bool HasSign(string name) => assets.HasSign(name);
        public bool HasCostume(string name) => assets.HasCostume(name);
    }

    readonly string folder = Directory.CreateTempSubdirectory("tilewake").FullName;
    readonly Assets assets = new(Path.Combine(AppContext.BaseDirectory, "assets"));

    public void Dispose()
    {
        assets.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    void Change(string kind, string file, string from, string to)
    {
        // Reads the real file and not an earlier copy, so a second change to the same file would
        // undo the first. Put all changes to one file into one call.
        string text = File.ReadAllText(assets.Path(kind, file)), changed = text.Replace(from, to);
        // Makes sure that the text was found, as a test on unchanged tables would prove nothing.
        Assert.NotEqual(text, changed);
        Directory.CreateDirectory(Path.Combine(folder, kind));
        File.WriteAllText(Path.Combine(folder, kind, file), changed);
    }

    [Fact]
    public void All_faults_between_tables_are_reported_together_with_advice()
    {
        const string sheep = "\"objectType\": \"Sheep\", ", levels = "\"levels\": [";
        // One edit, two faults: Sheep loses its weapon entry and gets an additional level in
        // front, which makes 2 against the 1 in units.json.
        Change("tables", "combat.json", sheep + "\"weapon\": \"None\", " + levels,
            sheep + levels + "{\"type\": \"None\", \"distanceSqr\": 1, \"damage\": 1, \"health\": 1, \"rangeView\": 1}, ");
        Change("tables", "sounds.json", "{\"name\": \"Sheep\"", "{\"name\": \"Unicorn\"");
        // Takes Sheep out of what another animal eats. The fault is reported for minds.json, which
        // is itself unchanged, because its brain for Sheep now has no hunter.
        Change("tables", "units.json", "\"Pig\", \"Sheep\", ", "\"Pig\", ");
        // The row keeps tree/16 as its sprite but no longer lists it in looks.
        Change("tables", "plants.json", "\"sprite\": \"tree/16\", \"looks\": [\"tree/16\", ", "\"sprite\": \"tree/16\", \"looks\": [");
        // Renaming a key gives two faults: the old one is missing in German, and the new one is
        // unknown in English.
        Change("texts", "de.json", "\"tool.name.Sheep\"", "\"tool.name.Unicorn\"");
        var tables = new Tables(new ChangedAssets(assets, folder));
        tables.Read("units", TableJson.Default.UnitTable);
        tables.Read("combat", TableJson.Default.CombatTable);
        tables.Read("minds", TableJson.Default.MindTable);
        tables.Read("plants", TableJson.Default.PlantTable);
        tables.Read("sounds", GameTableJson.Default.AudioTable);
        tables.Read("languages", LanguagesJson.Default.LocalizationData);
        string faults = Assert.Throws<InvalidDataException>(tables.Check).Message;
        // Five edits lead to these seven faults. Their order counts too, and the prefix [Tables]
        // stands only before the first.
        string[] expected =
        [
            "[Tables] assets/tables/combat.json: Sheep.weapon: units need None, Blade or Bow, and nothing else has a weapon",
            "assets/tables/combat.json: Sheep.levels: are 2, but Sheep has 1 in assets/tables/units.json: give each level its row"
                + " in both",
            "assets/tables/minds.json: brains.Sheep: no animal hunts it: add Sheep to consumes of those that do in"
                + " assets/tables/units.json",
            "assets/tables/plants.json: far: from afar nobody sees tree/16: add it to looks of a row, or add a row and run dotnet run"
                + " --project tools/Artwork -- ground",
            "assets/tables/sounds.json: soundPacks: there is none named Sheep: add a row with its clips",
            "assets/tables/languages.json: languages: German: assets/texts/de.json lacks tool.name.Sheep: translate it there",
            "assets/tables/languages.json: languages: German: assets/texts/de.json has tool.name.Unicorn, which en.json lacks: add it"
                + " there, or take it out here",
        ];
        // Assert.Equal would shorten the text in its message, and a new fault could not be read there
        Assert.True(expected.SequenceEqual(faults.Split('\n')), faults);
    }

    [Fact]
    public void The_levels_of_a_volcano_are_compared_with_those_of_buildings()
    {
        const string levels = "\"objectType\": \"Volcano\", \"levels\": [";
        // The additional level makes 2 in combat.json against 1 in buildings.json. The message
        // must name that table, not units.json.
        Change("tables", "combat.json", levels,
            levels + "{\"type\": \"None\", \"distanceSqr\": 0, \"damage\": 0, \"health\": 1, \"rangeView\": 5}, ");
        var tables = new Tables(new ChangedAssets(assets, folder));
        tables.Read("buildings", TableJson.Default.BuildingTable);
        tables.Read("combat", TableJson.Default.CombatTable);
        Assert.Equal("[Tables] assets/tables/combat.json: Volcano.levels: are 2, but Volcano has 1 in assets/tables/buildings.json: give each"
            + " level its row in both", Assert.Throws<InvalidDataException>(tables.Check).Message);
    }

    [Fact]
    public void What_no_unit_can_eat_is_a_fault()
    {
        // The speed in the text picks out the row of Sheep. Of the four new foods, Bush and Cactus
        // pass; Palm fails for having no Wheat in startItems, and FishPlace for being neither
        // plant nor unit.
        Change("tables", "units.json", "[\"Bush\", \"Wheat\"], \"levels\": [{\"speed\": 1.1,",
            "[\"Bush\", \"Cactus\", \"Palm\", \"FishPlace\"], \"levels\": [{\"speed\": 1.1,");
        var tables = new Tables(new ChangedAssets(assets, folder));
        tables.Read("units", TableJson.Default.UnitTable);
        tables.Read("items", TableJson.Default.ItemTable);
        Assert.Equal("[Tables] assets/tables/units.json: Sheep.consumes: names Palm, which has no Wheat to eat: take it out, or add Wheat to"
            + " its row in startItems of assets/tables/items.json\n"
            + "assets/tables/units.json: Sheep.consumes: names FishPlace, but only plants and units can be eaten: take it out",
            Assert.Throws<InvalidDataException>(tables.Check).Message);
    }
}
