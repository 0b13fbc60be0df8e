using Loom.Drawing;
using Loom.Ui;

namespace Tilewake.Ui.Screens;

/// <summary>A button with a text on it, as wide as the text needs.</summary>
public sealed class TextButton : Button
{
    public TextButton(Skin skin, string patch = "button") : base(skin[patch], skin["button-pressed"])
    {
        Label = Add(new Label { Position = new(0, Art), Color = patch == "button" ? Skin.Paper : Skin.Ink });
    }

    public Label Label { get; }

    public override Vector2 Measure() => Vector2.Max(Size, new(Label.Measure().X + 20 * Art, 22 * Art));
}

/// <summary>A button with a sign on it.</summary>
public sealed class SignButton : Button
{
    public SignButton(Skin skin, string sign, string patch = "tab") : base(skin[patch]) => Sign = Add(new Picture(skin[sign]));

    public Picture Sign { get; }
}

/// <summary>A sheet of paper in the middle of the screen. Behind it the world is darker, and a tap there can close it.</summary>
public abstract class DialogView : UiView, IClosableView, IBackgroundClosableView
{
    protected DialogView(Skin skin, float width)
    {
        BackgroundCloseButton = Add(new Button { Margin = 0 });
        BackgroundCloseButton.Add(new Picture { Margin = 0, Color = Skin.Ink.WithAlpha(0.45f) });
        Sheet = Add(new Column { Patch = skin["panel"], Size = new(width * Art, 0), Padding = 12 * Art, Spacing = 9 * Art });
        Sheet.Catches = true;
        TitleText = Sheet.Add(new Label { Size = new((width - 60) * Art, 0), Align = Align.Center });
        CloseButton = Sheet.Add(new SignButton(skin, "close", "slot") { InLayout = false, Anchor = Vector2.One, Position = new(-7 * Art, -7 * Art), Size = new(18 * Art, 18 * Art) });
    }

    public Column Sheet { get; }

    public Label TitleText { get; protected init; }

    [AudioEvent] public Button CloseButton { get; }
    [AudioEvent] public Button BackgroundCloseButton { get; }
}
