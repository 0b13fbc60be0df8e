/*
 * Plays the tool panel as a user would: tests press buttons or move a simulated mouse, run some
 * frames and then read the state of the views. The hint for the hovered tool, the brush panel, the
 * coin text and the locks are checked for visibility and for not covering each other. The
 * simulated mouse takes effect through Host.Input, so a position needs HasMouse as well, and
 * frames must run before the hint is read.
 */
using Loom.Ui;
using Tilewake.Ui.Screens;

namespace Tilewake.Tests.Ui;

public sealed class ToolPanelTests
{
    [Fact]
    public void The_tool_under_the_pointer_is_named_and_nothing_that_is_open_closes()
    {
        using var fixture = new GameFixture().Enter();
        var view = fixture.Get<ToolPanelView>();
        var menu = fixture.Get<IMenuPanelHandler>();
        // The menu is opened first, so that the last value of the tuple below shows whether
        // hovering closes it.
        menu.Enable = true;
        foreach (var (tool, name) in ((EToolType, string)[])[(EToolType.Pig, "Pig"), (EToolType.Blessing, "Blessing")])
        {
            var item = view.ToolPooledCollection.Single(item => item.ToolType == tool);
            // Rect is in the coordinates of the UI root, while the mouse is in those of the
            // screen, so the point is converted.
            fixture.Host.Input.Mouse = item.Root!.ToScreen(item.Rect.center);
            fixture.Host.Input.HasMouse = true;
            fixture.Run(20);
            Assert.Equal((true, name, true), (view.ToolHint.IsVisible, view.ToolHint.Text.Text, menu.Enable));
        }
        fixture.Host.Input.HasMouse = false;
        fixture.Run(20);
        Assert.False(view.ToolHint.IsVisible);
    }

    [Fact]
    public void The_brush_does_not_cover_the_name_of_the_tool_beside_it()
    {
        using var fixture = new GameFixture().Enter();
        var view = fixture.Get<ToolPanelView>();
        view.LandscapeTab.Press();
        fixture.Run(60);
        // The leftmost tool is the one nearest to the brush panel, so its hint is the likeliest to
        // be covered.
        var item = view.ToolPooledCollection.MinBy(item => item.Rect.x)!;
        fixture.Host.Input.Mouse = item.Root!.ToScreen(item.Rect.center);
        fixture.Host.Input.HasMouse = true;
        fixture.Run(20);
        Assert.True(view.ToolHint.IsVisible);
        Assert.InRange(view.ToolHint.Rect.x, fixture.Get<BrushButtonView>().BrushSelectView.BrushPanelRect.Rect.xMax, float.MaxValue);
    }

    [Fact]
    public void In_the_smallest_window_coins_and_title_of_the_brushes_do_not_cover_each_other()
    {
        using var fixture = new GameFixture().Enter();
        fixture.Host.ScreenSize = new(800, 520);
        fixture.Get<ToolPanelView>().LandscapeTab.Press();
        fixture.Run(5);
        fixture.Get<ToolPanelView>().ToolPooledCollection.Single(item => item.ToolType == EToolType.Sand).Press();
        fixture.Get<BrushButtonView>().BrushButton.Press();
        fixture.Run(20);
        // Probes the start, the centre and a point one unit inside the far corner, since position
        // plus size is already the edge. The first node hit must be the parent of the text;
        // another node in front of it fails the test.
        foreach (var text in (UiNode[])[fixture.Get<CoinIndicatorView>().CoinText, fixture.Get<BrushButtonView>().TitleText])
            foreach (var place in (Vector2[])[text.Rect.position, text.Rect.center, text.Rect.position + text.Rect.size - Vector2.One])
                Assert.Same(text.Parent, fixture.Get<Pointers>().Raycast(text.Root!.ToScreen(place))[0]);
    }

    [Fact]
    public void A_tool_that_is_opened_behind_a_window_can_be_taken_at_once_and_loses_its_lock_in_sight()
    {
        using var fixture = new GameFixture().Enter();
        var item = fixture.Get<ToolPanelView>().ToolPooledCollection.Single(item => item.ToolType == EToolType.Blessing);
        Assert.Equal((true, true), (item.UnlockButton.IsActive, item.HasLock));
        fixture.Get<SettingButtonView>().TechnologiesButton.Press();
        // Unlocked while the technologies window is open: the button goes at once, but the lock
        // has to stay until that window is closed.
        fixture.Get<IToolLockService>().UnlockByTechnology(EToolType.Blessing);
        fixture.Run(60);
        Assert.Equal((false, true), (item.UnlockButton.IsActive, item.HasLock));
        fixture.Get<TechnologiesView>().CloseButton.Press();
        fixture.Run(60);
        Assert.False(item.HasLock);
    }
}
