/*
 * Keeps a table of texts for each offered language and answers lookups by key from them. The
 * current language lives in one ReactiveProperty, which starts from the system's locale;
 * SetLanguage, NextLanguage and PreviousLanguage all change it through the CurrentLanguage setter,
 * which ignores a language without a table. LanguageService ties that property to the player's
 * setting in both directions, so a stored choice takes effect only once its Initialize has run.
 */
using System.Text.Json;
using R3;
using Serilog;
using Tilewake.Persistence;

namespace Tilewake.Services;

public interface ILocalizationProvider
{
    IReadOnlyList<ELanguage> AvailableLanguages { get; }
    ELanguage CurrentLanguage { get; set; }

    /// <summary>Fires when the language has changed.</summary>
    Observable<ELanguage> OnLanguageChanged { get; }

    void SetLanguage(int index);
    void NextLanguage();
    void PreviousLanguage();

    /// <summary>The text of a key in the current language, else in English, else in any other, else the key.</summary>
    string Find(string key);

    bool Find(string key, out string text);
}

/// <summary>All texts that the player reads, a file for each language. English has all of them.</summary>
public sealed class LocalizationProvider : ILocalizationProvider, IDisposable
{
    readonly LocalizationData data;
    readonly Dictionary<ELanguage, Dictionary<string, string>> texts;
    /// <summary>
    /// Keys that were already logged, so that a text that is looked up again and again is reported
    /// once.
    /// </summary>
    readonly HashSet<string> missing = [];
    readonly ReactiveProperty<ELanguage> current;

    public LocalizationProvider(Assets assets)
    {
        // An unreadable languages.json stops the construction, while Read turns a broken text file
        // into an empty table.
        byte[] languages = File.ReadAllBytes(assets.Path("tables", "languages.json"));
        data = JsonSerializer.Deserialize(languages, LanguagesJson.Default.LocalizationData)!;
        texts = data.Languages.ToDictionary(language => language, language => Read(assets.Path("texts", language.ToCode() + ".json")));
        current = new(data.FindSubstitution(LanguageExtensions.FromLocale(SystemLanguage.Find())));
    }

    // If a file can't be read, its language shows the texts of another one
    static Dictionary<string, string> Read(string file)
    {
        // A file that holds just null gives an empty table too. The language keeps its entry in
        // texts, so it can still be chosen.
        try { return JsonSerializer.Deserialize(File.ReadAllBytes(file), ProfileJson.Default.DictionaryStringString) ?? []; }
        catch (Exception e) when (e is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Warning(e, "[LocalizationProvider] The texts in {File} cannot be read", Path.GetFileName(file));
            return [];
        }
    }

    public IReadOnlyList<ELanguage> AvailableLanguages => data.Languages;
    /// <summary>
    /// A ReactiveProperty sends its present value to each new subscriber at once. Skip(1) drops
    /// that one, so subscribers hear only of later changes.
    /// </summary>
    public Observable<ELanguage> OnLanguageChanged => current.Skip(1);

    public ELanguage CurrentLanguage
    {
        get => current.Value;
        set
        {
            if (!texts.ContainsKey(value)) Log.Information("[LocalizationProvider] The language {Language} is not offered", value);
            else current.Value = value;
        }
    }

    public void SetLanguage(int index) => CurrentLanguage = data.Languages[index];
    public void NextLanguage() => Step(1);
    public void PreviousLanguage() => Step(-1);

    /// <summary>
    /// Adding the length keeps the sum from going below zero, so both ends wrap: with three
    /// languages, a step back from 0 gives (0 - 1 + 3) % 3 = 2.
    /// </summary>
    void Step(int way) =>
        SetLanguage((Array.IndexOf(data.Languages, CurrentLanguage) + way + data.Languages.Length) % data.Languages.Length);

    public string Find(string key)
    {
        if (Find(key, out string text)) return text;
        if (missing.Add(key)) Log.Information("[LocalizationProvider]  Can't get translate {Key}", key);
        return key;
    }

    public bool Find(string key, out string text)
    {
        // The indexer throws for a language without an entry, so English must be among the offered
        // ones.
        if (texts[CurrentLanguage].TryGetValue(key, out string? found) || texts[ELanguage.English].TryGetValue(key, out found)
            || texts.Values.FirstOrDefault(other => other.ContainsKey(key))?.TryGetValue(key, out found) == true)
        {
            text = found;
            return true;
        }
        text = "";
        return false;
    }

    public void Dispose() => current.Dispose();
}

public interface ILanguageService
{
    void Next();
    void Previous();
    void Save();
}

/// <summary>Remembers the language that the player chose.</summary>
public sealed class LanguageService(ILocalizationProvider provider, PlayerSettings settings) : ILanguageService, IInitializable, IDisposable
{
    readonly ReactiveProperty<LanguageSettingsDto> setting = settings.Of<LanguageSettingsDto>();
    IDisposable subscriptions = Disposable.Empty;

    public void Initialize()
    {
        // The order matters. The first subscription hands the stored language to the provider at
        // once; only then is CurrentLanguage read for Prepend, so if the stored one was refused,
        // the setting takes over what the provider really uses. The two don't chase each other,
        // because a ReactiveProperty stays silent when it is given an equal value.
        subscriptions = Disposable.Combine(
            setting.Subscribe(now => provider.CurrentLanguage = now.Language),
            provider.OnLanguageChanged.Prepend(provider.CurrentLanguage).Subscribe(language =>
                setting.Value = setting.Value with { Language = language }));
        Save();
    }

    public void Next() => provider.NextLanguage();
    public void Previous() => provider.PreviousLanguage();
    public void Save() => settings.Save<LanguageSettingsDto>();
    public void Dispose() => subscriptions.Dispose();
}
