using Loom.Motion;

namespace Loom.Ui;

/// <summary>A content that stops only at certain places.</summary>
public interface IScrollSnap
{
    int CurrentPageIndex();
    void ChangePage(int page);

    /// <summary>False leaves it where it is held; true lets it glide to the nearest place.</summary>
    void SetLerp(bool value);
}

/// <summary>
/// A window on a content that may be larger. It is moved by dragging and by the wheel; with tweens it glides on for a moment (inertia). A
/// drag across its direction belongs to what lies around it.
/// </summary>
public class ScrollArea : UiNode, IDragHandler, IScrollHandler
{
    const float GlideTime = 0.4f, WheelTime = 0.12f, WheelWay = 24 * Art, BarGap = 3 * Art;

    readonly ScrollBar? bar;
    Tween glide;
    Vector2 speed, aim;

    /// <param name="skin">With it there is a bar at the side as long as there is more than fits.</param>
    public ScrollArea(UiNode content, Skin? skin = null)
    {
        Content = content;
        Clips = true;
        Catches = true;
        Add(content).IsFree = true;
        if (skin is not null) bar = Add(new ScrollBar(this, skin));
    }

    public UiNode Content { get; }
    public bool Horizontal { get; init; }
    public bool Vertical { get; init; } = true;
    public Tweens? Tweens { get; init; }

    /// <summary>How far the content is moved, in units: 0 shows its upper left corner.</summary>
    public Vector2 Scroll { get; set => Change(ref field, value); }

    /// <summary>How far it is scrolled: 0 shows the beginning of the content, 1 its end.</summary>
    public Vector2 Progress
    {
        get => Scroll / Vector2.Max(Overhang, Vector2.One);
        set => ScrollTo(Overhang * value);
    }

    /// <summary>How much longer than the area the content is.</summary>
    public Vector2 Overhang => Vector2.Max(Vector2.Zero, Content.Rect.size - Rect.size);

    public Vector2 Limit(Vector2 scroll) => Vector2.Clamp(scroll, Vector2.Zero, Overhang);

    /// <param name="duration">0 jumps there; a glide needs tweens.</param>
    public void ScrollTo(Vector2 scroll, float duration = 0)
    {
        glide.Kill();
        aim = Limit(scroll);
        if (Tweens is null || duration <= 0) Scroll = aim;
        else glide = Tweens.To(this, static area => area.Scroll, static (area, value) => area.Scroll = value, aim, duration).SetUnscaled();
    }

    /// <summary>Brings a part of the content into view, if it isn't there.</summary>
    public virtual void Reveal(UiNode part)
    {
        var corner = PlaceOf(part);
        // If the part is larger than the area, its beginning shows
        var least = Vector2.Min(Vector2.Max(Scroll, corner + part.Rect.size - Rect.size), corner);
        if (least != Scroll) ScrollTo(least);
    }

    /// <summary>The way from the upper left corner of the content to that of a part.</summary>
    protected Vector2 PlaceOf(UiNode part) => new(part.Rect.x - Content.Rect.x, Content.Rect.yMax - part.Rect.yMax);

    public virtual bool TakesDrag(Vector2 way) => Horizontal == Vertical || Horizontal == Math.Abs(way.X) >= Math.Abs(way.Y);

    public virtual void OnBeginDrag(in PointerEvent pointer)
    {
        glide.Kill();
        speed = Vector2.Zero;
    }

    public virtual void OnDrag(in PointerEvent pointer)
    {
        if (Root is not { } root) return;
        var delta = root.ToUnits(pointer.Delta);
        var way = new Vector2(Horizontal ? -delta.X : 0, Vertical ? delta.Y : 0);
        speed = Vector2.Lerp(speed, way, 0.5f);
        Scroll = Limit(Scroll + way);
    }

    public virtual void OnEndDrag(in PointerEvent pointer)
    {
        // If the finger rested before it was lifted, the content does not glide on
        if (pointer.Delta == Vector2.Zero) speed /= 4;
        if (Tweens is not null && speed.Length() > Art) ScrollTo(Scroll + speed * 6, GlideTime);
    }

    public virtual void OnScroll(Vector2 position, float steps)
    {
        var from = glide.IsAlive ? aim : Scroll;
        ScrollTo(from + (Vertical ? new Vector2(0, -steps * WheelWay) : new Vector2(-steps * WheelWay, 0)), WheelTime);
    }

    protected override void ArrangeChildren()
    {
        float width = Rect.width;
        var size = Content.Measure(Horizontal ? float.PositiveInfinity : width);
        bool needsBar = bar is not null && Vertical && size.Y > Rect.height;
        if (needsBar)
        {
            width -= ScrollBar.Width + BarGap;
            size = Content.Measure(Horizontal ? float.PositiveInfinity : width);
        }
        if (!Horizontal) size.X = width;
        if (!Vertical) size.Y = Math.Max(size.Y, Rect.height);
        // Less content than before must not leave the area empty
        Scroll = Vector2.Clamp(Scroll, Vector2.Zero, Vector2.Max(Vector2.Zero, size - Rect.size));
        Content.Arrange(new(new(Rect.x - Scroll.X, Rect.yMax - size.Y + Scroll.Y), size));
        foreach (var child in Nodes)
            if (child != Content && child != bar) child.ArrangeInside(Rect);
        if (bar is null) return;
        bar.IsActive = needsBar;
        bar.Arrange(new(Rect.xMax - ScrollBar.Width, Rect.y, ScrollBar.Width, Rect.height));
    }
}
