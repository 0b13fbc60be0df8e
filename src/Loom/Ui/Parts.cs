using Loom.Drawing;
using R3;

namespace Loom.Ui;

/// <summary>A wooden button with a text on it, as wide as the text needs.</summary>
public class TextButton : Button
{
    public TextButton(Skin skin, string patch = "button") : base(skin[patch], skin["button-pressed"])
    {
        Label = Add(new Label { Position = new(0, Art), Color = patch == "button" ? Skin.Paper : Skin.Ink, Align = Align.Center });
    }

    public Label Label { get; }

    public override Vector2 Measure(float room = float.PositiveInfinity)
    {
        // A text of several lines makes it higher
        var text = Label.Measure((OwnSize.X > 0 ? OwnSize.X : room) - 12 * Art);
        return Vector2.Max(OwnSize, new(text.X + 20 * Art, text.Y + 10 * Art));
    }
}

/// <summary>A button with a sign on it.</summary>
public class SignButton : Button
{
    public SignButton(Skin skin, string sign, string patch = "tab") : base(skin[patch]) => Sign = Add(new Picture(skin[sign]));

    public Picture Sign { get; }
}

/// <summary>A place for one thing that can be chosen.</summary>
public class Slot(Skin skin) : Toggle(skin["slot"], skin["slot-on"]);

/// <summary>A tab that stands on a panel: wood with light text, and paper while it is open.</summary>
public class Tab : Toggle
{
    public Tab(Skin skin, string text = "") : base(skin["tab"], skin["tab-on"])
    {
        Label = Add(new Label(text) { Color = Skin.Paper });
        OnValueChangedAsObservable().Subscribe(isOn => Label.Color = isOn ? Skin.Ink : Skin.Paper);
    }

    public Label Label { get; }

    public override Vector2 Measure(float room = float.PositiveInfinity) => Vector2.Max(OwnSize, Label.Measure(room) + Px(14, 10));
}

/// <summary>A box to tick.</summary>
public class CheckBox : Toggle
{
    public CheckBox(Skin skin) : base(skin["field"])
    {
        Size = Px(18, 18);
        var sign = Add(new Picture(skin["check"]) { IsActive = false });
        OnValueChangedAsObservable().Subscribe(isOn => sign.IsActive = isOn);
    }
}

public class ProgressBar(Skin skin) : Slider(skin["bar"], skin["bar-fill"]);

/// <summary>A sheet in a wooden frame with a title and a button to close it; what is added stands one below the other.</summary>
public class Sheet : Column
{
    /// <param name="width">In art pixels.</param>
    public Sheet(Skin skin, float width) : base(skin["panel"])
    {
        (Size, Padding, Spacing, Catches) = (Px(width, 0), Px(12), Px(9), true);
        Title = Add(new Label { Size = Px(width - 60, 0), Align = Align.Center });
        CloseButton = Add(new SignButton(skin, "close", "slot") { InLayout = false, Anchor = Anchor.TopRight, Position = Px(-7, -7), Size = Px(18, 18) });
    }

    public Label Title { get; }
    public SignButton CloseButton { get; }
}
