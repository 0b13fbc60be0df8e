/*
 * Compares the names that code and tables use with the assets that exist, on one game fixture per
 * test. The names come from reflection, enum values and tables rather than from a list kept here,
 * so a new tool, ware or text is checked without a change to these tests. Failure messages mostly
 * say which file to edit or which command to run.
 */
using System.Reflection;
using System.Text.Json;
using System.Text.RegularExpressions;
using Tilewake.Presentation;
using Tilewake.Services;
using Tilewake.Ui.Screens;

namespace Tilewake.Tests.Presentation;

/// <summary>Every sound, sprite and text that the game names exists.</summary>
public sealed class AssetTests : IDisposable
{
    readonly GameFixture fixture = new();

    Assets Assets => fixture.Get<Assets>();

    public void Dispose() => fixture.Dispose();

    /// <summary>
    /// Passes when names is empty. A lazy query is run twice, once for the check and once for the
    /// message, so it must give the same result each time.
    /// </summary>
    static void Needs(string advice, IEnumerable<string> names) => Assert.True(!names.Any(), $"{advice}: {string.Join(", ", names)}");

    [Fact]
    public void All_that_the_game_asks_for_and_every_creature_can_be_heard()
    {
        var table = (AudioTable)fixture.Get<IAudioPacksDatabase>();
        // GetRawConstantValue works on constants only, so a public field of AudioPack that is not
        // a const string makes this throw. Object types count from 200 up to 399, and OfType drops
        // the tools whose sound is null.
        var names = typeof(AudioPack).GetFields().Select(f => (string)f.GetRawConstantValue()!)
            .Concat(Enum.GetValues<EObjectType>().Where(t => (int)t is >= 200 and < 400).Select(t => t.ToString()))
            .Concat(Enum.GetValues<EToolType>().Select(t => fixture.Get<IToolsDatabase>().GetTool(t).Sound).OfType<string>());
        Needs("Add a row to soundPacks of assets/tables/sounds.json for", names.Where(name => table.Get(name) is null));
        string[] files = [.. Directory.GetFiles(Assets.Path("sounds")).Select(f => Path.GetFileNameWithoutExtension(f)!)];
        string[] clips = [.. table.SoundPacks.SelectMany(p => p.Clips)];
        // The two differences look in opposite directions: with clips a and b and files b and c,
        // this one names a as missing and the next one names c as unused.
        Needs("Write these sounds in tools/Artwork/Sounds and run dotnet run --project tools/Artwork -- sounds", clips.Except(files));
        Needs("Name these files of assets/sounds in a pack of assets/tables/sounds.json, or delete them", files.Except(clips));
        Assert.All(files, file => Assert.True(new Loom.Audio.Clip(file, Assets.Path("sounds", file + ".qoa")).Seconds > 0.1f));
    }

    [Fact]
    public void Every_tool_has_its_picture() =>
        Assert.All(Enum.GetValues<EToolType>(), tool => Assert.True(Assets.Skin.Atlas.Has("tool/" + Assets.NameOf(tool)), tool.ToString()));

    /// <summary>
    /// Enum values come in ascending order, so Skip(1) leaves out the lowest one, which needs no
    /// picture here.
    /// </summary>
    [Fact]
    public void Every_ware_has_its_picture() => Assert.All(Enum.GetValues<EItemType>().Skip(1), ware =>
        Assert.True(new ItemIconsDatabase(Assets.Skin).GetIcon(ware) is not null,
            $"Draw item-{Assets.NameOf(ware)} in tools/Artwork/Grids/signs.txt, and name it in tools/Artwork/Display/DisplaySheet.cs"));

    [Fact]
    public void Every_view_has_its_texts()
    {
        using var english = JsonDocument.Parse(File.ReadAllBytes(Assets.Path("texts", "en.json")));
        // DeclaredOnly lists a member at the type that declares it and not again at each subclass.
        // Static members are not searched.
        var members = typeof(Game).Assembly.GetTypes().SelectMany(type => type.GetMembers(BindingFlags.Instance | BindingFlags.Public
            | BindingFlags.NonPublic | BindingFlags.DeclaredOnly));
        string[] missing = [.. from member in members
                               from text in member.GetCustomAttributes<LocalizationAttribute>(false)
                               where !english.RootElement.TryGetProperty(text.Key, out _)
                               select $"{text.Key} of {member.DeclaringType!.Name}"];
        Assert.True(missing.Length == 0, $"Add to assets/texts, in each language: {string.Join(", ", missing)}");
    }

    [Fact]
    public void Every_letter_of_every_language_can_be_written()
    {
        foreach (string file in Directory.GetFiles(Assets.Path("texts"), "*.json"))
        {
            var texts = JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllBytes(file))!;
            // Comparing with an empty string makes a failure show the very letters that the font
            // lacks. Line breaks are exempt, as they are not drawn as letters.
            Assert.Equal("", string.Concat(texts.Values.SelectMany(t => t).Distinct().Where(c => c != '\n'
                && !Assets.Font.Has(c))));
        }
    }

    /// <summary>The font has real quotation marks and ellipses, so texts must use ’ instead of ' and … instead of three dots.</summary>
    [Fact]
    public void Every_language_has_each_text_with_its_values_and_the_right_signs()
    {
        Dictionary<string, string> read(string code) =>
            JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllBytes(Assets.Path("texts", code + ".json")))!;
        var english = read("en");
        // Goes through the languages the game offers, not the files in the folder, so an offered
        // language without a file fails in read.
        foreach (string code in fixture.Get<ILocalizationProvider>().AvailableLanguages.Select(language => language.ToCode()))
        {
            var texts = read(code);
            // The order of the keys counts too. This must come before the loop below, which looks
            // up each key in the English texts.
            Assert.Equal(english.Keys, texts.Keys);
            Assert.All(texts, text =>
            {
                // Sorted, so a translation may move its values: "{0} of {1}" matches "{1}: {0}",
                // but not a text that lacks {1} or has {0} twice.
                Assert.Equal(Regex.Matches(english[text.Key], @"\{\d\}").Select(m => m.Value).Order(),
                    Regex.Matches(text.Value, @"\{\d\}").Select(m => m.Value).Order());
                // French punctuation needs a non-breaking space before it, so that it never begins a line
                Assert.False(Regex.IsMatch(text.Value, code == "fr" ? @"'|\.\.\.| [?!:;]" : @"'|\.\.\."), $"{code}.json, {text.Key}: "
                    + "write ’ instead of ', … instead of three dots, and in French a non-breaking space before ? ! : ;");
            });
        }
    }
}
