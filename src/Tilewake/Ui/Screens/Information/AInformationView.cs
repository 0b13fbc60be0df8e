using Loom.Ui;

namespace Tilewake.Ui.Screens;

/// <summary>A sheet of figures, each with its name on the left and its value on the right.</summary>
public abstract class AInformationView(Skin skin) : DialogView(skin, 250)
{
    const float Width = 222, Gap = 18, LineHeight = 14;

    protected Grid AddFigures() => Sheet.Add(new Grid { Cell = Px((Width - Gap) / 2, LineHeight), Spacing = Px(Gap, 2), Columns = 2 });

    protected void AddRule() => Sheet.Add(new Picture(skin["line"]) { Size = Px(Width, 2) });

    /// <summary>A figure on a line of its own, for long values.</summary>
    public static (Label Name, Label Value) AddWideFigure(UiNode parent) =>
        AddFigure(parent.Add(new UiNode { Size = Px(Width, LineHeight) }));

    protected static (Label Name, Label Value) AddFigure(UiNode place) =>
        (place.Add(new Label { Anchor = Anchor.Left, Color = Skin.Wood }), place.Add(new Label { Anchor = Anchor.Right }));
}
