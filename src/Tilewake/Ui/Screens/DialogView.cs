using Loom.Ui;
using Tilewake.Presentation;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

/// <summary>A sheet of paper in the middle of the screen. Behind it the world is darker and can't be touched.</summary>
public abstract class SheetView : UiView, IClosableView
{
    protected SheetView(Skin skin, float width)
    {
        Shade = Add(new Picture { Margin = 0, Color = Skin.Ink.WithAlpha(0.45f), Catches = true });
        Sheet = Add(new Sheet(skin, width));
        CloseButton.Name = $"[{GetType().Name}] Button - Close";
    }

    protected Picture Shade { get; }
    public Sheet Sheet { get; }
    public Label TitleText => Sheet.Title;
    [AudioEvent] public Button CloseButton => Sheet.CloseButton;
}

/// <summary>A smaller sheet, which also closes by a tap beside it.</summary>
public abstract class DialogView : SheetView, IBackgroundClosableView
{
    const float Step = 36 * Art, LeastRoomBelow = 8 * Art;

    protected DialogView(Skin skin, float width) : base(skin, width) => BackgroundCloseButton = Shade.Add(new Button { Margin = 0 });

    [AudioEvent] public Button BackgroundCloseButton { get; }

    // It stands in the middle like all sheets, but its upper edge is lower than that of the sheet beneath, by at least a step: otherwise it
    // would look like a second frame round that one, or cover its title. Where the screen has no room for that, as for a message over two
    // dialogs in a small window, it is lower by less, or its buttons would lie below the screen
    protected override void ArrangeChildren()
    {
        base.ArrangeChildren();
        if (SheetBeneath() is not { Rect: var beneath }) return;
        var place = Sheet.Rect;
        float lower = Math.Min(place.y, beneath.yMax - Step - place.height);
        Sheet.Arrange(place with { y = Math.Max(lower, Rect.y + LeastRoomBelow) });
    }

    // Messages have a layer of their own, above that of most windows. A view that catches pointers itself, such as the theatre, fills the
    // screen and hides the sheets beneath
    Sheet? SheetBeneath() => (Root?.LayersBeneath.Append(Root).SelectMany(layer => layer.Children).TakeWhile(view => view != this)
        .LastOrDefault(view => view.IsActive && (view is SheetView || view.Catches)) as SheetView)?.Sheet;
}
