using Loom.Ui;
using R3;

namespace Tilewake.Ui.Screens;

public sealed class SettingWindow(SettingController controller) : WindowBase(WindowNames.SETTING, controller);

public sealed class SettingView : DialogView
{
    public SettingView(Skin skin) : base(skin, 220)
    {
        TextSound = Sheet.Add(new Label());
        SoundSlider = Sheet.Add(new Regulator(skin) { Size = Px(150, 13) });
        TextLanguageTitle = Sheet.Add(new Label());
        var row = Sheet.Add(new Row { Spacing = 6 * Art });
        PreviousLanguage = row.Add(new SignButton(skin, "arrow-left", "slot") { Size = new(24 * Art, 22 * Art) });
        var name = row.Add(new Picture(skin["field"]) { Size = new(100 * Art, 22 * Art) });
        TextLanguageSetting = name.Add(new Label());
        NextLanguage = row.Add(new SignButton(skin, "arrow-right", "slot") { Size = new(24 * Art, 22 * Art) });
    }

    [Localization("setting.title")] public Label Title => TitleText;
    [Localization("setting.sound")] public Label TextSound { get; }
    public Slider SoundSlider { get; }
    [Localization("setting.language")] public Label TextLanguageTitle { get; }
    [Localization("languages")] public Label TextLanguageSetting { get; }
    [AudioEvent] public Button PreviousLanguage { get; }
    [AudioEvent] public Button NextLanguage { get; }
}

/// <summary>Both settings are heard and seen at once, and kept when the window closes.</summary>
public sealed class SettingController(SettingView view, ClosableHandler closable, BackgroundClosableHandler backgroundClosable,
    IAudioService audio, ILanguageService language)
    : UiController<SettingView>(view), IInitializable
{
    public void Initialize()
    {
        closable.Initialize(View, EWindowLayer.Local);
        backgroundClosable.Initialize(View, EWindowLayer.Local);
        View.SoundSlider.Value = audio.Setting.MasterVolume;
        View.SoundSlider.OnValueChangedAsObservable().Subscribe(audio.SetMasterVolume);
        View.NextLanguage.OnClickAsObservable().Subscribe(_ => language.Next());
        View.PreviousLanguage.OnClickAsObservable().Subscribe(_ => language.Previous());
    }

    protected override void OnHide()
    {
        audio.Save();
        language.Save();
    }
}
