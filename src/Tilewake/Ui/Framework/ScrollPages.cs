using Loom.Motion;
using Loom.Ui;

namespace Tilewake.Ui.Framework;

/// <param name="ElementsOnPage">How many stand side by side.</param>
/// <param name="Spacing">How far they stand apart, so that a page is full.</param>
public readonly record struct PageContent(int ElementsOnPage, float Spacing);

public static class PagesUtils
{
    public static PageContent CalculatePages(float viewport, float element, float minSpacing)
    {
        int count = Math.Max(1, (int)((viewport + minSpacing) / (element + minSpacing)));
        return new(count, count == 1 ? 0 : (viewport - count * element) / (count - 1));
    }
}

/// <summary>Moves its content by whole pages: a drag ends on the nearest one, a flick turns one, and so does a step of the wheel.</summary>
public sealed class ScrollPages : ScrollArea
{
    const float GlideTime = 0.25f, FlickTime = 0.33f;

    readonly Tweens tweens;
    readonly FrameLoop loop;
    Tween glide;
    int pageOnDragStart;
    double dragStart;

    public ScrollPages(UiNode content, Tweens tweens, FrameLoop loop) : base(content)
    {
        (this.tweens, this.loop, Horizontal, Vertical) = (tweens, loop, true, false);
        BeganDrag += () =>
        {
            glide.Kill();
            (pageOnDragStart, dragStart) = (CurrentPageIndex, loop.Clock.UnscaledTime);
        };
        EndedDrag += OnEndDrag;
    }

    /// <summary>Between the last element of a page and the first of the next.</summary>
    public float PageSpacing { get; set; }

    float PageWidth => Rect.width + PageSpacing;

    public int Pages => Math.Max(1, (int)MathF.Round((Content.Rect.width + PageSpacing) / Math.Max(1, PageWidth)));
    public int CurrentPageIndex => Math.Clamp((int)MathF.Round(Scroll.X / Math.Max(1, PageWidth)), 0, Pages - 1);

    public void ChangePage(int page)
    {
        if (page < 0 || page >= Pages) return;
        glide.Kill();
        glide = tweens.To(Scroll.X, page * PageWidth, GlideTime, x => Scroll = Scroll with { X = x });
    }

    public void ResetScroll()
    {
        glide.Kill();
        Scroll = Vector2.Zero;
    }

    void OnEndDrag(Vector2 way)
    {
        bool isFlick = loop.Clock.UnscaledTime - dragStart < FlickTime && Math.Abs(way.X) > Rect.width / 8;
        ChangePage(isFlick ? Math.Clamp(pageOnDragStart - Math.Sign(way.X), 0, Pages - 1) : CurrentPageIndex);
    }

    public override void OnScroll(Vector2 position, float steps) => ChangePage(CurrentPageIndex - Math.Sign(steps));
}
