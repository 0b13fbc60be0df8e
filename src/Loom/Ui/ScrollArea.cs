namespace Loom.Ui;

/// <summary>A window on a content that may be larger. It is moved by dragging and by the wheel, and hands both on to who listens.</summary>
public class ScrollArea : UiNode, IDragHandler, IScrollHandler
{
    public ScrollArea(UiNode content)
    {
        (Content, Clips, Catches) = (content, true, true);
        Add(content);
    }

    public UiNode Content { get; }
    public bool Horizontal { get; init; }
    public bool Vertical { get; init; } = true;

    /// <summary>How far the content is moved, in units: 0 shows its upper left corner.</summary>
    public Vector2 Scroll { get; set => Change(ref field, value); }

    public event Action? BeganDrag;
    public event Action<Vector2>? EndedDrag;

    public Vector2 Overhang => Vector2.Max(Vector2.Zero, Content.Rect.size - Rect.size);

    public void OnBeginDrag(in PointerEvent pointer) => BeganDrag?.Invoke();

    public void OnDrag(in PointerEvent pointer)
    {
        if (Root is not { } root) return;
        var delta = root.ToUnits(pointer.Delta);
        Scroll = Limit(Scroll + new Vector2(Horizontal ? -delta.X : 0, Vertical ? delta.Y : 0));
    }

    public void OnEndDrag(in PointerEvent pointer) => EndedDrag?.Invoke(pointer.Position - pointer.Start);

    public virtual void OnScroll(Vector2 position, float steps)
    {
        float way = -steps * 24 * Art;
        Scroll = Limit(Scroll + (Vertical ? new Vector2(0, way) : new Vector2(way, 0)));
    }

    public Vector2 Limit(Vector2 scroll) => Vector2.Clamp(scroll, Vector2.Zero, Overhang);

    protected override void ArrangeChildren()
    {
        var size = Content.Measure();
        if (!Horizontal) size.X = Rect.width;
        Content.Arrange(new(0, 0, size.X, size.Y), new(Rect.x - Scroll.X, Rect.yMax - size.Y + Scroll.Y));
        foreach (var child in Children)
            if (child != Content) child.ArrangeInside(Rect);
    }
}
