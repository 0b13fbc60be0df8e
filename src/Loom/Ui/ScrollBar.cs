/*
 * Turns presses and drags on a thumb into the scroll progress of an area. Take writes only to the
 * area; the thumb moves when ArrangeChildren reads that progress back at the next layout. The area
 * arranges its content before this bar, because the thumb's length comes from the content's
 * rectangle.
 */
namespace Loom.Ui;

/// <summary>Shows which part of a content is seen, and moves it when it is pulled.</summary>
public sealed class ScrollBar : UiNode, IPointerHandler, IDragHandler, IHoverHandler
{
    public const float Width = 9 * Art;
    const float ShortestThumb = 14 * Art;

    readonly ScrollArea area;
    readonly Look look;
    readonly Picture thumb;
    bool isHovered, isPressed;
    /// <summary>
    /// Distance from the thumb's top edge down to the held point, set by a press and kept while
    /// dragging.
    /// </summary>
    float grip;

    internal ScrollBar(ScrollArea area, Skin skin)
    {
        this.area = area;
        look = skin.States("thumb");
        Catches = true;
        Add(new Picture(skin["scroll"]) { Margin = 0 });
        thumb = Add(new Picture(look.Normal));
    }

    public bool DragsAtOnce(in PointerEvent press) => true;

    /// <summary>How far the thumb can go.</summary>
    float Way => Math.Max(1, Rect.height - thumb.Rect.height);

    public void OnPointerDown(in PointerEvent pointer)
    {
        if (Root is not { } root) return;
        float y = root.ToUnits(pointer.Position).Y;
        // The thumb is held at the point that was pressed. After a press beside it, its middle comes to the pointer
        grip = y >= thumb.Rect.y && y < thumb.Rect.yMax ? thumb.Rect.yMax - y : thumb.Rect.height / 2;
        isPressed = true;
        (area as IScrollSnap)?.SetLerp(false);
        Take(pointer);
    }

    public void OnPointerUp(in PointerEvent pointer)
    {
        isPressed = false;
        (area as IScrollSnap)?.SetLerp(true);
        Show();
    }

    public void OnDrag(in PointerEvent pointer) => Take(pointer);

    public void OnHover(bool isOver)
    {
        isHovered = isOver;
        Show();
    }

    void Take(in PointerEvent pointer)
    {
        if (Root is not { } root) return;
        // Y grows upwards, so the way counts down from the bar's top. Results outside 0 to 1 are
        // limited in ScrollTo.
        area.Progress = new(area.Progress.X, (Rect.yMax - root.ToUnits(pointer.Position).Y - grip) / Way);
        Show();
    }

    void Show() => thumb.Sprite = look.At(isPressed, isHovered);

    protected override void ArrangeChildren()
    {
        Nodes[0].ArrangeInside(Rect);
        float seen = area.Rect.height / Math.Max(1, area.Content.Rect.height);
        // The lower bound shrinks with the bar, since Math.Clamp throws when it exceeds the upper
        // one. With bar and area 300 high and content 1200, the thumb is 75.
        float length = Math.Clamp(Rect.height * seen, Math.Min(ShortestThumb, Rect.height), Rect.height);
        float way = (Rect.height - length) * area.Progress.Y;
        thumb.Arrange(new(Rect.x, Rect.yMax - way - length, Rect.width, length));
    }
}
