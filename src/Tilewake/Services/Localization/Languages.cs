using System.Text.Json;
using System.Text.Json.Serialization;
using Tilewake.Frame;
using Tilewake.Persistence;

namespace Tilewake.Services;

public static class LanguageExtensions
{
    // In the order of ELanguage
    static readonly string[] codes = ("af ar eu be bg ca zh cs da nl en et fo fi fr de el he hu is id it ja ko lv lt nb pl pt ro ru sh sk "
        + "sl es sv th tr uk vi zh-hans zh-hant").Split(' ');

    /// <summary>"de" for German: the name of its file.</summary>
    public static string ToCode(this ELanguage language) => codes[(int)language];

    /// <summary>German for "de", "de-AT" and "de_DE.UTF-8".</summary>
    public static ELanguage FromLocale(string name)
    {
        int at = Array.IndexOf(codes, name.Split('-', '_', '.', ':', '@')[0].ToLowerInvariant());
        return at >= 0 ? (ELanguage)at : ELanguage.Unknown;
    }
}

/// <summary>A player who wants one of these languages gets the substitution if the game doesn't offer his.</summary>
public sealed record LanguageGroup(ELanguage[] Desire, ELanguage Substitution);

/// <param name="Languages">The languages that the game offers, in the order of the settings window. Each has its file of texts.</param>
public sealed record LocalizationData(ELanguage[] Languages, LanguageGroup[] Groups) : ITable
{
    const int LongestChain = 10;

    /// <summary>
    /// The language itself if the game offers it, else the substitution of its group, or the substitution of that one and so on, else
    /// English.
    /// </summary>
    public ELanguage FindSubstitution(ELanguage desire)
    {
        for (int i = 0; i <= LongestChain; i++)
        {
            if (Languages.Contains(desire)) return desire;
            desire = Array.Find(Groups, group => group.Desire.Contains(desire))?.Substitution ?? ELanguage.English;
        }
        return ELanguage.English;
    }

    public void Check(TableCheck check)
    {
        check.That(Languages.Contains(ELanguage.English), "languages", "English has to be offered: it has all texts");
        foreach (var language in Languages) check.Language(language.ToCode(), $"languages: {language}");
    }
}

[JsonSourceGenerationOptions(
    PropertyNamingPolicy = JsonKnownNamingPolicy.CamelCase, UseStringEnumConverter = true,
    UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
    ReadCommentHandling = JsonCommentHandling.Skip, RespectRequiredConstructorParameters = true, RespectNullableAnnotations = true)]
[JsonSerializable(typeof(LocalizationData))]
sealed partial class LanguagesJson : JsonSerializerContext;
