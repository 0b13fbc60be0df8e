namespace Loom.Ui;

/// <summary>A wooden button with a text on it, as wide as the text needs.</summary>
public class TextButton : Button
{
    /// <param name="look">"button", "button-good" or "button-bad".</param>
    public TextButton(Skin skin, string look = "button") : base(skin.States(look))
    {
        var color = look switch { "button-good" => Skin.Ink, "button-bad" => Color.white, _ => Skin.Paper };
        Label = Add(new Label { Color = color, Align = Align.Center });
    }

    public Label Label { get; }

    public override Vector2 Measure(float room = float.PositiveInfinity)
    {
        // A text of several lines makes the button higher
        var text = Label.Measure((OwnSize.X > 0 ? OwnSize.X : room) - Px(12));
        return Vector2.Max(OwnSize, text + Px(20, 10));
    }
}

public class SignButton : Button
{
    public SignButton(Skin skin, string sign, string look = "tab") : base(skin.States(look)) => Add(new Picture(skin[sign]));
}

/// <summary>A place for one thing that can be chosen.</summary>
public class Slot(Skin skin) : Toggle(skin.States("slot"));

/// <summary>A bar that shows a value but can't be pulled.</summary>
/// <param name="color">None for green, or "red" or "yellow".</param>
public class ProgressBar(Skin skin, string? color = null) : Slider(skin["bar"], skin[color is null ? "bar-fill" : "bar-fill-" + color]);

/// <summary>A bar with a knob to pull.</summary>
public class Regulator(Skin skin) : Slider(skin["bar"], skin["bar-fill"], skin.States("knob"));

/// <summary>
/// A window of paper in a wooden frame, with its title on a board over the upper edge and a button to close it. What is added stands one
/// below the other. On a low screen those parts shrink that can also grow.
/// </summary>
public class Sheet : Column
{
    // Height of the screen that a sheet leaves free. It stands in the middle, so half of this is above it: enough for the board with its
    // title
    const float Surroundings = 20 * Art;

    /// <param name="width">In art pixels.</param>
    public Sheet(Skin skin, float width) : base(skin["window"])
    {
        Size = Px(width, 0);
        Padding = new(Px(14), Px(14), Px(14), Px(20));
        Spacing = Px(9);
        Catches = true;
        var board = Add(new Panel(skin["title"])
        {
            InLayout = false, Anchor = Anchor.Top with { Pivot = new(0.5f) }, Position = Px(0, -2), Padding = (Px(30), Px(5)),
            Catches = true,
        });
        Title = board.Add(new Label { Color = Skin.Paper, Align = Align.Center });
        // On the corner of the frame, where it covers nothing of the content
        CloseButton = Add(new SignButton(skin, "close")
        {
            InLayout = false, Anchor = Anchor.TopRight, Position = Px(5, 5), Size = Px(19, 19),
        });
    }

    public Label Title { get; }
    public SignButton CloseButton { get; }

    public override Vector2 Measure(float room = float.PositiveInfinity)
    {
        var wish = base.Measure(room);
        return Root is { } root ? wish with { Y = Math.Min(wish.Y, root.Rect.height - Surroundings) } : wish;
    }
}
