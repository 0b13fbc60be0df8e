using Loom.Ui;
using R3;
using Tilewake.Presentation;
using Tilewake.Services;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

public sealed class SettingWindow(SettingController controller) : WindowBase(WindowNames.SETTING, controller);

public sealed class SettingView : DialogView
{
    public SettingView(Skin skin) : base(skin, 220)
    {
        TextSound = Sheet.Add(new Label());
        SoundSlider = addRow("speaker").Add(new Regulator(skin) { Size = Px(156, 13) });
        TextLanguageTitle = Sheet.Add(new Label());
        var row = addRow("language");
        PreviousLanguage = row.Add(new SignButton(skin, "arrow-left", "slot") { Size = Px(24, 22) });
        var name = row.Add(new Picture(skin["field"]) { Size = Px(96, 22) });
        TextLanguageSetting = name.Add(new Label());
        NextLanguage = row.Add(new SignButton(skin, "arrow-right", "slot") { Size = Px(24, 22) });

        Row addRow(string sign)
        {
            var row = Sheet.Add(new Row { Spacing = Px(6) });
            row.Add(new UiNode { Size = Px(24, 19) }).Add(new Picture(skin[sign]));
            return row;
        }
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
public sealed class SettingController(SettingView view, IClosableHandler closable, IBackgroundClosableHandler backgroundClosable,
    IAudioService audio, ILanguageService language)
    : UiController<SettingView>(view), IInitializable, IDisposable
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

    /// <summary>The game may end while the window is open.</summary>
    public void Dispose()
    {
        if (IsActive) OnHide();
    }
}
