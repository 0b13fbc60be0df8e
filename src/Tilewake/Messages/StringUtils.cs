namespace Tilewake.Messages;

/// <summary>
/// Localization patterns carry keys and values to the label that translates them: "#" and the parts, with "|" between them.
/// </summary>
public static class StringUtils
{
    const string ALPHABET = "ABCDEFGHIJKLMOPQRSTUVWXYZabcdefjiklmnopqrstuvwxyz1234567890";

    public static string ToLocalizationPattern(params ReadOnlySpan<string> parts) => "#" + string.Join('|', parts);

    /// <summary>For a label with the key "age.years_months".</summary>
    public static string ToLocalizationPattern(AgeDate age) => ToLocalizationPattern($"{age.Years}", $"{age.Month}");

    public static bool IsLocalizationPattern(string text) => text.StartsWith('#');
    public static string[] ValuesFromLocalizationPattern(string pattern) => pattern[1..].Split('|', StringSplitOptions.RemoveEmptyEntries);
    public static string Random(int length) => System.Random.Shared.GetString(ALPHABET, length);
}
