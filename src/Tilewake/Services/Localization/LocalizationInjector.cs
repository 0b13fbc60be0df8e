using Loom.Ui;
using R3;
using Serilog;

namespace Tilewake.Services;

/// <summary>
/// The label shows the text of a key, in whatever language the player reads. A dynamic one fills that text with values that
/// are put on it as a pattern.
/// </summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class LocalizationAttribute(string key, bool dynamic = false) : Attribute
{
    public string Key => key;
    public bool Dynamic => dynamic;
}

/// <summary>
/// Patterns carry keys and values through code that does not know the language: "#" and the parts, with "|" between them.
/// </summary>
public static class StringUtils
{
    public static string ToLocalizationPattern(params ReadOnlySpan<string> parts) => "#" + string.Join('|', parts);
    public static bool IsLocalizationPattern(string text) => text.StartsWith('#');
    public static string[] ValuesFromLocalizationPattern(string pattern) => pattern[1..].Split('|', StringSplitOptions.RemoveEmptyEntries);
}

/// <summary>Puts texts on the labels of all views, and again when the language changes.</summary>
public sealed class LocalizationInjector : IViewHook, IDisposable
{
    readonly ILocalizationProvider provider;
    readonly List<(Label Label, LocalizationAttribute Attribute)> labels = [];
    readonly ConditionalWeakTable<Label, string> patterns = [];
    readonly IDisposable subscription;

    public LocalizationInjector(ILocalizationProvider provider)
    {
        this.provider = provider;
        subscription = provider.OnLanguageChanged.Subscribe(_ => labels.ForEach(l => Localize(l.Label, l.Attribute)));
    }

    public void Hook(object control, Attribute attribute)
    {
        if (control is not Label label || attribute is not LocalizationAttribute localization) return;
        labels.Add((label, localization));
        label.Disposed += () => labels.RemoveAll(l => l.Label == label);
        if (localization.Dynamic) label.TextChanged += () => Localize(label, localization);
        Localize(label, localization);
    }

    void Localize(Label label, LocalizationAttribute attribute)
    {
        string text = provider.Find(attribute.Key);
        if (attribute.Dynamic)
        {
            if (StringUtils.IsLocalizationPattern(label.Text)) patterns.AddOrUpdate(label, label.Text);
            if (!patterns.TryGetValue(label, out string? pattern)) return;
            var values = StringUtils.ValuesFromLocalizationPattern(pattern);
            for (int i = 0; i < values.Length; i++)
                if (provider.Find(values[i], out string value)) values[i] = value;
            try { text = string.Format(text, values); }
            catch (FormatException)
            {
                Log.Information("[LocalizationInjector] The text of {Key} does not fit its {Count} values", attribute.Key, values.Length);
            }
        }
        label.Text = text;
    }

    public void Dispose() => subscription.Dispose();
}
