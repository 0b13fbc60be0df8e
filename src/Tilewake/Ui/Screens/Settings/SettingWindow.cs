using Loom.Ui;
using R3;
using Tilewake.Persistence;
using Tilewake.Presentation;
using Tilewake.Services;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

public sealed class SettingWindow(SettingController controller) : WindowBase(WindowNames.SETTING, controller);

public sealed class SettingView : DialogView
{
    readonly Skin skin;
    readonly PlayerSettings settings;
    readonly ILocalizationProvider texts;
    readonly IUiReflectionManager reflection;
    readonly List<string> faults = [];

    public SettingView(Skin skin, PlayerSettings settings, ILocalizationProvider texts, IUiReflectionManager reflection) : base(skin, 220)
    {
        this.skin = skin;
        this.settings = settings;
        this.texts = texts;
        this.reflection = reflection;
        SoundSlider = AddSlider<AudioSettingDto>("speaker", "setting.sound",
            audio => audio.MasterVolume, (audio, volume) => audio with { MasterVolume = volume });
        AddChoice<LanguageSettingsDto, ELanguage>("language", "setting.language", texts.AvailableLanguages, _ => "languages",
            language => language.Language, (language, chosen) => language with { Language = chosen });
        if (faults.Count > 0) throw new InvalidDataException("[SettingView] " + string.Join('\n', faults));
    }

    [Localization("setting.title")] public Label Title => TitleText;
    public Slider SoundSlider { get; }

    /// <summary>A line with a slider for a number from 0 to 1.</summary>
    /// <param name="sign">The sprite beside the slider.</param>
    /// <param name="title">The key of the text above the slider.</param>
    Slider AddSlider<T>(string sign, string title, Func<T, float> get, Func<T, float, T> set) where T : class, ISettings
    {
        var record = settings.Of<T>();
        var slider = AddLine(sign, title).Add(new Regulator(skin) { Size = Px(156, 13) });
        record.Subscribe(now => slider.Value = get(now)).AddTo(this);
        slider.OnValueChangedAsObservable().Subscribe(value => record.Value = set(record.Value, value));
        return slider;
    }

    /// <summary>A line in which the player steps through values. After the last one comes the first.</summary>
    /// <param name="text">Returns the key of a value's text.</param>
    void AddChoice<T, TValue>(string sign, string title, IReadOnlyList<TValue> values, Func<TValue, string> text, Func<T, TValue> get,
        Func<T, TValue, T> set) where T : class, ISettings
    {
        foreach (var value in values) CheckText(text(value));
        var record = settings.Of<T>();
        var choice = AddLine(sign, title).Add(new ChoiceView(skin, new(texts, text(get(record.Value)))));
        reflection.Reflect(choice);
        record.Subscribe(now => choice.Text.Key = text(get(now))).AddTo(this);
        choice.PreviousButton.OnClickAsObservable().Subscribe(_ => step(-1));
        choice.NextButton.OnClickAsObservable().Subscribe(_ => step(1));

        void step(int way)
        {
            int at = values.TakeWhile(value => !Equals(value, get(record.Value))).Count();
            record.Value = set(record.Value, values[(at + way + values.Count) % values.Count]);
        }
    }

    Row AddLine(string sign, string title)
    {
        CheckText(title);
        bool hasSign = skin.Atlas.Has(sign);
        if (!hasSign)
            faults.Add($"There is no sprite {sign}: draw it in tools/Artwork/Display and run"
                + " dotnet run --project tools/Artwork -- display");
        Sheet.Add(new UiTextLocalization(texts, title));
        var row = Sheet.Add(new Row { Spacing = Px(6) });
        row.Add(new UiNode { Size = Px(24, 19) }).Add(new Picture(hasSign ? skin[sign] : null));
        return row;
    }

    // If no texts could be loaded at all, this isn't an error: the game then shows keys and can still be played
    void CheckText(string key)
    {
        if (!texts.Find(key, out _) && texts.Find("setting.title", out _))
            faults.Add($"There is no text {key}: add it to assets/texts/en.json and to the other languages");
    }
}

/// <summary>A value between two buttons that lead to the previous and to the next one.</summary>
public sealed class ChoiceView : Row
{
    public ChoiceView(Skin skin, UiTextLocalization text)
    {
        Spacing = Px(6);
        PreviousButton = Add(new SignButton(skin, "arrow-left", "slot") { Size = Px(24, 22) });
        Text = Add(new Picture(skin["field"]) { Size = Px(96, 22) }).Add(text);
        NextButton = Add(new SignButton(skin, "arrow-right", "slot") { Size = Px(24, 22) });
    }

    [AudioEvent] public Button PreviousButton { get; }
    public UiTextLocalization Text { get; }
    [AudioEvent] public Button NextButton { get; }
}

/// <summary>Changes take effect at once, and are saved when the window closes.</summary>
public sealed class SettingController(SettingView view, DialogHandler dialog, PlayerSettings settings)
    : UiController<SettingView>(view), IInitializable
{
    public void Initialize()
    {
        dialog.Initialize(View, EWindowLayer.Local);
    }

    protected override void OnHide() => settings.SaveAll();

    /// <summary>Saves the settings too if the game ends while the window is open.</summary>
    public override void Dispose()
    {
        if (IsActive) OnHide();
        base.Dispose();
    }
}
