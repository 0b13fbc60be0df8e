using Loom.Ui;
using R3;
using Tilewake.Messages;

namespace Tilewake.Services;

public enum TextCase { None, Lowwer, Upper }

/// <summary>A label that looks up its text by itself, for labels that aren't members of a view.</summary>
public sealed class UiTextLocalization : Label
{
    readonly ILocalizationProvider provider;
    readonly TextCase textCase;

    public UiTextLocalization(ILocalizationProvider provider, string key, TextCase textCase = TextCase.None)
    {
        this.provider = provider;
        this.textCase = textCase;
        Key = key;
        provider.OnLanguageChanged.Subscribe(_ => Refresh()).AddTo(this);
    }

    public string Key
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    }

    void Refresh()
    {
        string text = provider.Find(Key);
        Text = textCase switch
        {
            TextCase.Upper => text.ToUpperInvariant(),
            TextCase.Lowwer => text.ToLowerInvariant(),
            _ => text,
        };
    }
}

/// <summary>A label whose text in assets/texts is chosen while the game runs, by its key.</summary>
public sealed class DynamicLocalizableTextView : Label
{
    public void SetKey(string key) => Text = StringUtils.ToLocalizationPattern(key);
}
