using Loom.Ui;
using Tilewake.Presentation;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

/// <summary>A sheet of paper in the middle of the screen. Behind it the world is darker, and a tap there can close it.</summary>
public abstract class DialogView : UiView, IClosableView, IBackgroundClosableView
{
    protected DialogView(Skin skin, float width)
    {
        BackgroundCloseButton = Add(new Button { Margin = 0 });
        BackgroundCloseButton.Add(new Picture { Margin = 0, Color = Skin.Ink.WithAlpha(0.45f) });
        Sheet = Add(new Sheet(skin, width));
    }

    public Sheet Sheet { get; }
    public Label TitleText => Sheet.Title;

    [AudioEvent] public Button CloseButton => Sheet.CloseButton;
    [AudioEvent] public Button BackgroundCloseButton { get; }
}
