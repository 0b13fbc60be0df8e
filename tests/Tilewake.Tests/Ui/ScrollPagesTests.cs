/*
 * Checks how many elements a page holds and how the tool panel moves between its pages. The first
 * test calls the calculation alone, the second makes the screen so small that the tools need two
 * pages and then turns them by button, drag and Reveal. Frames are run after each step, because
 * the scroll must have come to rest before it is compared.
 */
using Loom.Input;
using Loom.Ui;
using R3;
using Tilewake.Ui.Framework;
using Tilewake.Ui.Screens;

namespace Tilewake.Tests.Ui;

public sealed class ScrollPagesTests
{
    /// <summary>
    /// Three elements of 30 with two gaps of 10 need 110, but the viewport must be larger than
    /// that: 110 still gives two, with 110 - 60 = 50 between them, and 111 gives three with 21 / 2
    /// = 10.5. One element is the least, even if it does not fit, and it has no gap.
    /// </summary>
    [Theory]
    [InlineData(100, 30, 10, 2, 40)]
    [InlineData(110, 30, 10, 2, 50)]
    [InlineData(111, 30, 10, 3, 10.5f)]
    [InlineData(30, 30, 10, 1, 0)]
    [InlineData(20, 30, 10, 1, 0)]
    public void A_page_holds_what_fits_and_its_gaps_share_the_rest(float viewport, float element, float minSpacing, int count,
        float spacing) =>
        Assert.Equal(new PageContent(count, spacing),
            PagesUtils.CalculatePages(new(0, viewport), new(0, element), minSpacing, EScrollDirection.Vertical));

    [Fact]
    public void Tools_that_do_not_fit_are_on_pages_of_their_own()
    {
        using var fixture = new GameFixture().Enter();
        fixture.Host.ScreenSize = new(560, 480);
        fixture.Run(5);
        var pages = fixture.Get<ToolPanelView>().ToolScrollPages;
        var told = new List<int>();
        using var subscription = pages.PageChange.Subscribe(told.Add);
        // Two pages are one viewport and one gap apart, so the scroll at rest is the index times
        // this.
        float page = pages.ViewportSize.X + pages.Spacing;
        Assert.Equal((true, false), (pages.NextButton!.IsActive, pages.PrevButton!.IsActive));

        pages.NextButton.Press();
        fixture.Run(30);
        Assert.Equal((1, page), (pages.CurrentPageIndex(), pages.Scroll.X));

        // A short quick drag turns one page; a slow drag of the same length turns none
        drag(frames: 2);
        Assert.Equal((0, 0), (pages.CurrentPageIndex(), pages.Scroll.X));
        Assert.False(pages.PrevButton.IsActive);
        pages.NextButton.Press();
        fixture.Run(30);
        drag(frames: 40);
        Assert.Equal((1, page), (pages.CurrentPageIndex(), pages.Scroll.X));
        // The event counts pages from 1, the index from 0. The last 2 comes from the slow drag,
        // which falls back to its own page and still reports it.
        Assert.Equal([2, 1, 2, 2], told);

        var tools = pages.Content.Children;
        // The last tool turns to page 1 and the second one back to page 0. The first is then
        // already in view, so nothing may move.
        foreach (var (tool, index) in (ReadOnlySpan<(UiNode, int)>)[(tools[^1], 1), (tools[1], 0), (tools[0], 0)])
        {
            pages.Reveal(tool);
            fixture.Run(30);
            Assert.Equal((index, index * page), (pages.CurrentPageIndex(), pages.Scroll.X));
        }

        void drag(int frames)
        {
            var from = pages.Root!.ToScreen(pages.Rect.center);
            touch(from, PointerPhase.Began);
            // The way is 110 to the right whatever the number of frames, so with 2 frames it goes
            // 55 at a time and with 40 just 2.75. Speed is the one difference between the drags.
            for (int i = 1; i <= frames; i++) touch(from + new Vector2(110f * i / frames, 0), PointerPhase.Moved);
            touch(from + new Vector2(110, 0), PointerPhase.Ended);
            fixture.Run(30);
        }

        void touch(Vector2 place, PointerPhase phase)
        {
            fixture.Host.Input.Pointers.Add(new(0, place, phase));
            fixture.Run(1);
        }
    }
}
