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
    const float LeastDifference = 60 * Art, Step = 36 * Art;

    protected DialogView(Skin skin, float width) : base(skin, width) => BackgroundCloseButton = Shade.Add(new Button { Margin = 0 });

    [AudioEvent] public Button BackgroundCloseButton { get; }

    // Over a sheet of nearly the same width this one would look like a second frame round it, so it lies lower and further right
    protected override void ArrangeChildren()
    {
        base.ArrangeChildren();
        if (SheetBeneath() is not { Rect: var beneath } || Math.Abs(beneath.width - Sheet.Rect.width) >= LeastDifference) return;
        var size = Sheet.Rect.size;
        float top = Math.Max(beneath.yMax - Step, Rect.position.Y + Px(8) + size.Y);
        Sheet.Arrange(new(new(beneath.xMax + Step - size.X, top - size.Y), size));
    }

    Sheet? SheetBeneath() => Parent?.Children.TakeWhile(view => view != this).Where(view => view.IsActive)
        .SelectMany(view => view.Children).OfType<Sheet>().LastOrDefault();
}
