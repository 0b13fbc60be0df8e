/*
 * Checks how the game finds its texts: which language replaces a missing one, how a system locale
 * is read, and how labels follow a change of language. LocalizationProvider holds the current
 * language and the texts; UiReflectionManager finds the marked labels of a view, and
 * LocalizationInjector fills them from the provider. The injector must be initialized before a
 * view is reflected, as the tests with views do.
 */
using Loom.Ui;
using Tilewake.Messages;
using Tilewake.Services;
using Tilewake.Ui.Framework;

namespace Tilewake.Tests.Services;

public sealed class LocalizationTests : IDisposable
{
    /// <summary>
    /// Reads the real assets beside the tests, so the keys used below must exist in the texts of
    /// the game. Each test gets its own provider and may change the language freely.
    /// </summary>
    readonly LocalizationProvider provider = new(new Assets(Path.Combine(AppContext.BaseDirectory, "assets")));

    public void Dispose() => provider.Dispose();

    [Theory]
    [InlineData(ELanguage.German, ELanguage.German)]
    [InlineData(ELanguage.Belarusian, ELanguage.Russian)]
    [InlineData(ELanguage.Japanese, ELanguage.English)]
    [InlineData(ELanguage.Danish, ELanguage.English)]
    [InlineData(ELanguage.Unknown, ELanguage.English)]
    public void A_missing_language_is_replaced_by_one_that_the_player_may_know(ELanguage own, ELanguage given)
    {
        // The replacements for Danish lead in a circle
        var data = new LocalizationData([ELanguage.English, ELanguage.German, ELanguage.Russian],
        [
            new([ELanguage.Ukrainian, ELanguage.Belarusian], ELanguage.Russian), new([ELanguage.Danish], ELanguage.Dutch),
            new([ELanguage.Dutch], ELanguage.Danish),
        ]);
        // An available language stays as it is. Belarusian leads to Russian, Japanese has no
        // replacement, and Danish leads to Dutch and back to Danish; the search must notice the
        // circle and end with English.
        Assert.Equal(given, data.FindSubstitution(own));
    }

    /// <summary>
    /// Only the code before the first "-", "_", "." or ":" counts, so a list such as "uk:ru:en"
    /// gives its first language. Codes that stand for no language of the game, such as "C", and an
    /// empty locale give Unknown.
    /// </summary>
    [Theory]
    [InlineData("de", ELanguage.German)]
    [InlineData("de-AT", ELanguage.German)]
    [InlineData("pt_BR.UTF-8", ELanguage.Portuguese)]
    [InlineData("uk:ru:en", ELanguage.Ukrainian)]
    [InlineData("fil-PH", ELanguage.Unknown)]
    [InlineData("C.UTF-8", ELanguage.Unknown)]
    [InlineData("", ELanguage.Unknown)]
    public void Every_system_writes_its_language_in_its_own_way(string locale, ELanguage language) =>
        Assert.Equal(language, LanguageExtensions.FromLocale(locale));

    [Fact]
    public void A_language_without_readable_texts_borrows_those_of_another()
    {
        string whole = Path.Combine(AppContext.BaseDirectory, "assets"), damaged = Directory.CreateTempSubdirectory("assets").FullName;
        // The English texts are left out on purpose, as a damaged file takes their place; German
        // is the only language that can be read.
        string[] needed =
            ["sprites/font.json", "sprites/font.png", "sprites/ui.json", "sprites/ui.png", "tables/languages.json", "texts/de.json"];
        foreach (string file in needed)
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(damaged, file))!);
            File.Copy(Path.Combine(whole, file), Path.Combine(damaged, file));
        }
        // The text breaks off in the middle of a value, so the parser must fail on it.
        File.WriteAllText(Path.Combine(damaged, "texts", "en.json"), "{\"text.ok\": \"O");
        // Choosing the damaged language must not throw; its texts then come from the German file.
        using var borrowing = new LocalizationProvider(new Assets(damaged)) { CurrentLanguage = ELanguage.English };
        provider.CurrentLanguage = ELanguage.German;
        Assert.Equal(provider.Find("text.wait"), borrowing.Find("text.wait"));
        Directory.Delete(damaged, recursive: true);
    }

    /// <summary>
    /// Has one label of each kind: a fixed key, a dynamic one that gets its value at run time, and
    /// a private field, which the search for labels must find too.
    /// </summary>
    sealed class View : UiNode
    {
        [Localization("text.ok")] public Label Ok { get; } = new();
        [Localization("arg.one.dots", dynamic: true)] public Label Wait { get; } = new();
        [Localization("text.ok")] readonly Label hidden = new();
        public string Hidden => hidden.Text;
    }

    [Fact]
    public void Every_text_follows_the_language()
    {
        provider.CurrentLanguage = ELanguage.English;
        var views = new UiReflectionManager();
        var view = new View();
        using var injector = new LocalizationInjector(provider, views, [new UiTextAccessStrategy()]);
        injector.Initialize();
        views.Reflect(view);
        // Marks "text.wait" as a key and not as plain text, so the dynamic label translates it and
        // puts it into its own pattern. Both must change with the language.
        view.Wait.Text = StringUtils.ToLocalizationPattern("text.wait");
        using var loud = new UiTextLocalization(provider, "text.wait", TextCase.Upper);
        // Keeps the English texts as strings, to compare them after the way to German and back.
        var english = (view.Ok.Text, view.Wait.Text, loud.Text);
        provider.NextLanguage();
        Assert.Equal(ELanguage.German, provider.CurrentLanguage);
        string wait = provider.Find("text.wait");
        // The expected texts are built by hand from the provider: the wait text goes into {0} of
        // the pattern, and the loud one is in capitals.
        Assert.Equal((provider.Find("text.ok"), string.Format(provider.Find("arg.one.dots"), wait), wait.ToUpperInvariant()),
            (view.Ok.Text, view.Wait.Text, loud.Text));
        // Without this line the test would also pass if both languages had the same text.
        Assert.NotEqual(english.Item2, view.Wait.Text);
        Assert.Equal(view.Ok.Text, view.Hidden);
        provider.PreviousLanguage();
        Assert.Equal(english, (view.Ok.Text, view.Wait.Text, loud.Text));
        // English is the first language, so one step back from it goes round to the last.
        provider.PreviousLanguage();
        Assert.Equal(provider.AvailableLanguages[^1], provider.CurrentLanguage);
        // An unknown key comes back as its own text, and the other overload reports with false
        // that nothing was found.
        Assert.Equal(("no.such.key", false), (provider.Find("no.such.key"), provider.Find("no.such.key", out _)));
    }

    /// <summary>
    /// The pattern asks for a second value, {1}, but the label is given only one, on which
    /// string.Format would throw.
    /// </summary>
    sealed class Unfit : UiNode
    {
        // A key without a translation is shown as it is
        [Localization("{1} of {0}", dynamic: true)] public Label Part { get; } = new();
    }

    [Fact]
    public void A_text_that_wants_more_values_shows_as_it_is_and_is_told_of_once()
    {
        using var log = new LogLines();
        var views = new UiReflectionManager();
        var view = new Unfit();
        using var injector = new LocalizationInjector(provider, views, [new UiTextAccessStrategy()]);
        injector.Initialize();
        views.Reflect(view);
        // Two different values run into the same fault: both times the bare pattern is shown, but
        // only the first may write a line to the log.
        foreach (string value in (ReadOnlySpan<string>)["3", "4"])
        {
            view.Part.Text = StringUtils.ToLocalizationPattern(value);
            Assert.Equal("{1} of {0}", view.Part.Text);
        }
        Assert.Single(log.Lines, line => line.Contains("does not fit"));
    }
}
