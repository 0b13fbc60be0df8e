using System.Globalization;
using R3;
using Serilog;

namespace Tilewake.Services;

/// <summary>The languages that the game knows of, by the numbers under which settings hold them.</summary>
public enum ELanguage
{
    English = 10, French = 14, German = 15, Polish = 27, Portuguese = 28, Russian = 30, Spanish = 34, Ukrainian = 38,
}

public interface ILocalizationProvider
{
    IReadOnlyList<ELanguage> AvailableLanguages { get; }
    ELanguage CurrentLanguage { get; set; }

    /// <summary>Tells each real change.</summary>
    Observable<ELanguage> OnLanguageChanged { get; }

    void NextLanguage();
    void PreviousLanguage();

    /// <summary>The text of a key in the current language, else in English, else the key.</summary>
    string Find(string key);

    bool Find(string key, out string text);
}

/// <summary>All texts that the player reads, a file for each language. English has all of them.</summary>
public sealed class LocalizationProvider : ILocalizationProvider, IDisposable
{
    static readonly (ELanguage Language, string Code)[] languages =
    [
        (ELanguage.English, "en"), (ELanguage.German, "de"), (ELanguage.French, "fr"), (ELanguage.Spanish, "es"),
        (ELanguage.Portuguese, "pt"), (ELanguage.Polish, "pl"),
        (ELanguage.Russian, "ru"), (ELanguage.Ukrainian, "uk"),
    ];

    // Who finds his own language missing may know a neighbour's
    static readonly (ELanguage Language, string Code)[] substitutions =
        [(ELanguage.Russian, "be"), (ELanguage.Russian, "kk"), (ELanguage.Spanish, "ca"), (ELanguage.Spanish, "gl")];

    readonly Dictionary<ELanguage, Dictionary<string, string>> texts;
    readonly HashSet<string> missing = [];
    readonly ReactiveProperty<ELanguage> current;

    public LocalizationProvider(Assets assets)
    {
        texts = languages.ToDictionary(l => l.Language,
            l => JsonSerializer.Deserialize(File.ReadAllBytes(assets.Path("texts", l.Code + ".json")),
                ProfileJson.Default.DictionaryStringString)!);
        current = new(OfSystem());
    }

    public IReadOnlyList<ELanguage> AvailableLanguages { get; } = [.. languages.Select(l => l.Language)];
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

    static ELanguage OfSystem()
    {
        string code = Environment.GetEnvironmentVariable("LANG") is { Length: >= 2 } lang ? lang[..2]
            : CultureInfo.CurrentUICulture.TwoLetterISOLanguageName;
        return languages.Concat(substitutions).FirstOrDefault(l => l.Code == code, languages[0]).Language;
    }

    public void NextLanguage() => Step(1);
    public void PreviousLanguage() => Step(-1);

    void Step(int way)
    {
        int at = Array.FindIndex(languages, l => l.Language == CurrentLanguage);
        CurrentLanguage = languages[(at + way + languages.Length) % languages.Length].Language;
    }

    public string Find(string key)
    {
        if (Find(key, out string text)) return text;
        if (missing.Add(key)) Log.Information("[LocalizationProvider]  Can't get translate {Key}", key);
        return key;
    }

    public bool Find(string key, out string text)
    {
        if (texts[CurrentLanguage].TryGetValue(key, out string? found) || texts[ELanguage.English].TryGetValue(key, out found))
        {
            text = found;
            return true;
        }
        text = "";
        return false;
    }

    public void Dispose() => current.Dispose();
}

public sealed record LanguageSettingsDto(ELanguage Language);

public interface ILanguageService
{
    void Next();
    void Previous();
    void Save();
}

/// <summary>Remembers the language that the player chose.</summary>
public sealed class LanguageService(ILocalizationProvider provider, GameOptions options) : ILanguageService, IInitializable
{
    readonly LanguageSettingsDao dao = new(options);

    public void Initialize()
    {
        provider.CurrentLanguage = dao.Load(new(provider.CurrentLanguage)).Language;
        Save();
    }

    public void Next() => provider.NextLanguage();
    public void Previous() => provider.PreviousLanguage();
    public void Save() => dao.Save(new(provider.CurrentLanguage));
}
