using Loom.Frames;
using Loom.Motion;
using Loom.Ui;
using R3;

namespace Tilewake.Ui.Framework;

public enum EScrollDirection { Horizontal, Vertical }

/// <param name="ElementsOnPage">Number of elements on a page along the scroll direction.</param>
/// <param name="Spacing">The gap between elements that makes them fill the page exactly.</param>
public readonly record struct PageContent(int ElementsOnPage, float Spacing);

public static class PagesUtils
{
    /// <summary>Takes as many elements as fit with more than the least spacing. The gaps share the remaining room.</summary>
    public static PageContent CalculatePages(Vector2 viewport, Vector2 element, float minSpacing, EScrollDirection scrollDirection)
    {
        float length = viewport.Along(scrollDirection), one = element.Along(scrollDirection);
        int count = Math.Max(1, (int)MathF.Ceiling((length + minSpacing) / (one + minSpacing)) - 1);
        return new(count, count == 1 ? 0 : (length - count * one) / (count - 1));
    }

    public static float Along(this Vector2 size, EScrollDirection direction) => direction == EScrollDirection.Vertical ? size.Y : size.X;
}

/// <summary>
/// Scrolls by whole pages: a drag ends on the nearest page; a flick, a step of the wheel and the buttons turn one page.
/// </summary>
public sealed class ScrollPages : ScrollArea, IScrollSnap
{
    const float GlideTime = 0.25f, FastSwipeTime = 0.33f;
    const int FastSwipeThreshold = 100;     // screen pixels

    readonly Subject<int> pageChange = new();
    readonly Tweens tweens;
    readonly FrameLoop loop;
    readonly EScrollDirection direction;
    Tween glide;
    int currentPage, pageOnDragStart;
    double dragStart;

    /// <param name="skin">With a skin, a vertical area has a scroll bar.</param>
    public ScrollPages(UiNode content, Tweens tweens, FrameLoop loop, EScrollDirection direction = EScrollDirection.Horizontal,
        Skin? skin = null) : base(content, skin)
    {
        this.tweens = tweens;
        this.loop = loop;
        this.direction = direction;
        Horizontal = direction == EScrollDirection.Horizontal;
        Vertical = direction == EScrollDirection.Vertical;
        content.OnRectTransformChangeRectAsObservable().Select(rect => rect.size).DistinctUntilChanged()
            .Subscribe(_ => UpdateListItemPositions());
        pageChange.AddTo(this);
    }

    /// <summary>Whether it can be moved by dragging; the buttons and the wheel turn pages all the same.</summary>
    public bool CanDrag { get; set; } = true;

    /// <summary>Each button is visible only while there is a page in its direction.</summary>
    public Button? NextButton { get; init => (field = value)?.OnClickAsObservable().Subscribe(_ => NextScreen()); }
    public Button? PrevButton { get; init => (field = value)?.OnClickAsObservable().Subscribe(_ => PreviousScreen()); }

    /// <summary>The gap between the last element of a page and the first of the next.</summary>
    public float Spacing { get; set; }

    /// <summary>Raised with the number of the new page, counted from one.</summary>
    public Observable<int> PageChange => pageChange;

    public Observable<Rect> ViewportSizeChanged => OnRectTransformChangeRectAsObservable();
    public Vector2 ViewportSize => Rect.size;

    float PageLength => Math.Max(1, ViewportSize.Along(direction) + Spacing);

    public int Pages => Math.Max(1, (int)MathF.Round((Content.Rect.size.Along(direction) + Spacing) / PageLength));
    public int CurrentPageIndex() => Math.Clamp((int)MathF.Round(Scroll.Along(direction) / PageLength), 0, Pages - 1);

    Vector2 PositionOf(int page) => Horizontal ? new(page * PageLength, 0) : new(0, page * PageLength);

    public void ChangePage(int page)
    {
        if (page < 0 || page >= Pages) return;
        SetLerp(false);
        glide = tweens.To(Scroll, PositionOf(page), GlideTime, scroll => Scroll = scroll).SetUnscaled();
        PageChanged(page);
    }

    /// <summary>True glides to the nearest page, false stops gliding.</summary>
    public void SetLerp(bool value)
    {
        if (value) ChangePage(CurrentPageIndex());
        else glide.Kill();
    }

    public void ResetScroll() => ShowPage(0);

    void NextScreen() => ChangePage(currentPage + 1);
    void PreviousScreen() => ChangePage(currentPage - 1);

    // After a change of size there may be fewer pages
    void UpdateListItemPositions() => ShowPage(Math.Min(currentPage, Pages - 1));

    void ShowPage(int page)
    {
        SetLerp(false);
        Scroll = PositionOf(page);
        PageChanged(page);
    }

    void PageChanged(int index)
    {
        currentPage = index;
        if (NextButton is { } next) next.IsActive = index < Pages - 1;
        if (PrevButton is { } previous) previous.IsActive = index > 0;
        pageChange.OnNext(index + 1);
    }

    public override void Reveal(UiNode part)
    {
        int page = (int)((PlaceOf(part) + part.Rect.size / 2).Along(direction) / PageLength);
        if (page != currentPage) ChangePage(page);
    }

    public override bool TakesDrag(Vector2 way) => CanDrag && base.TakesDrag(way);

    public override void OnBeginDrag(in PointerEvent pointer)
    {
        base.OnBeginDrag(pointer);
        SetLerp(false);
        pageOnDragStart = CurrentPageIndex();
        dragStart = loop.Clock.UnscaledTime;
    }

    public override void OnEndDrag(in PointerEvent pointer)
    {
        base.OnEndDrag(pointer);
        var way = pointer.Position - pointer.Start;
        float swipe = Horizontal ? -way.X : way.Y;
        bool isFast = loop.Clock.UnscaledTime - dragStart < FastSwipeTime && Math.Abs(swipe) > FastSwipeThreshold;
        ChangePage(isFast ? Math.Clamp(pageOnDragStart + Math.Sign(swipe), 0, Pages - 1) : CurrentPageIndex());
    }

    public override void OnScroll(Vector2 position, float steps) => ChangePage(currentPage - Math.Sign(steps));
}
