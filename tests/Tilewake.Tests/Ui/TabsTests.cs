/*
 * Enters a game through GameFixture, finds the tab row in the UI tree and checks its layout. One
 * test presses the fourth tab and follows the tab rectangles, the moving selection and the chosen
 * tool through several window sizes. The other goes through tabs and languages and looks for
 * arrows that overlap a label or an icon. The checks come after Run, because the UI gets frames
 * there to react to a press or a new size.
 */
using Loom.Ui;
using Tilewake.Services;
using Tilewake.Ui.Framework;

namespace Tilewake.Tests.Ui;

public sealed class TabsTests
{
    [Fact]
    public void The_tabs_fill_their_row_and_stay_where_they_are_when_one_opens()
    {
        using var fixture = new GameFixture().Enter();
        var tabs = fixture.Get<UiRoot>().Descendants().OfType<HorizontalTabs>().Single();
        fixture.Run(30);
        // Five tabs share the row equally. A sixth would break this line, the 0.2f further down
        // and the arrow count in the other test.
        float share = tabs.Rect.width / 5;
        Rect[] places = [.. tabs.Elements.Select(tab => tab.Rect)];
        Assert.All(tabs.Elements, tab => Assert.Equal(share, tab.Width, 0.1f));

        // The tabs themselves stay in place; only the selection and the signs move
        tabs.Elements[3].Press();
        // One frame after the press the selection must still be off the tab by more than
        // UiNode.Art, and 60 frames later it must have arrived. Together the two checks show that
        // it slides and does not jump.
        fixture.Run(1);
        Assert.NotEqual(tabs.Elements[3].Rect.center.X, tabs.Selection.center.X, UiNode.Art);
        Assert.Equal(places, tabs.Elements.Select(tab => tab.Rect));
        fixture.Run(60);
        Assert.Equal(places, tabs.Elements.Select(tab => tab.Rect));
        Assert.Equal(tabs.Elements[3].Rect.center.X, tabs.Selection.center.X, UiNode.Art);

        // In a larger window all art pixels of the sign still have the same size
        fixture.Host.ScreenSize = new(1920, 1080);
        fixture.Run(2);
        Assert.Equal(4f / 3, tabs.Elements[3].Children.OfType<GlowingPicture>().Single().Scale, 0.001f);

        // Another window size changes the widths, but not the selected tab or tool
        var tools = fixture.Get<Tilewake.Ui.Screens.ToolPanelView>().ToolPooledCollection;
        // The tool and the draw mode are set before the resize, so that a new layout that resets
        // them is noticed.
        tools.Single(item => item.ToolType == EToolType.Grenade).Press();
        fixture.Get<IBrushService>().IsDrawModeActive = true;
        float wide = tabs.Rect.width;
        fixture.Host.ScreenSize = new(700, 720);
        fixture.Run(2);
        Assert.True(tabs.Rect.width < wide);
        Assert.Equal((3, EToolType.Grenade, true),
            (tabs.Selected, fixture.Get<IToolService>().CurrentTool, fixture.Get<IBrushService>().IsDrawModeActive));
        Assert.Equal(EToolType.Grenade, tools.Single(item => item.IsOn).ToolType);
        Assert.Equal(tabs.Rect.width * 0.2f, tabs.Elements[3].Width, 0.1f);
    }

    /// <summary>The smallest window, the usual one, and one in which larger art pixels leave less room.</summary>
    [Theory]
    [InlineData(800, 520), InlineData(1280, 720), InlineData(1280, 1440)]
    public void Arrows_stand_beside_the_chosen_tab_in_every_language(int width, int height)
    {
        using var fixture = new GameFixture().Enter();
        fixture.Host.ScreenSize = new(width, height);
        var languages = fixture.Get<ILocalizationProvider>();
        HudTabElement[] tabs = [.. fixture.Get<UiRoot>().Descendants().OfType<HudTabElement>()];
        foreach (var language in languages.AvailableLanguages)
        {
            languages.CurrentLanguage = language;
            foreach (var (i, tab) in tabs.Index())
            {
                tab.Press();
                fixture.Run(30);
                Lines[] arrows = [.. tab.Children.OfType<Lines>().Where(arrow => arrow.IsVisible)];
                // Tabs 0 and 4 are the ends of the row and have a neighbour on one side only,
                // hence one arrow instead of two.
                Assert.Equal(i is 0 or 4 ? 1 : 2, arrows.Length);
                var icon = tab.Children.OfType<GlowingPicture>().Single();
                foreach (var arrow in arrows)
                    Assert.False(arrow.Rect.Overlaps(tab.Label.Rect) || arrow.Rect.Overlaps(icon.Rect), $"{language}: {tab.Label.Text}");
            }
        }
    }
}
