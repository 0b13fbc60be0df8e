using Loom.Ui;
using Tilewake.Ui.Screens;

namespace Tilewake.Tests.Ui;

public sealed class MenuTests
{
    [Fact]
    public void The_menu_closes_on_a_tap_elsewhere_unless_it_is_to_outlast_one()
    {
        using var fixture = new GameFixture().Enter();
        var (menu, pointers) = (fixture.Get<IMenuPanelHandler>(), fixture.Get<Pointers>());
        menu.Enable = true;
        menu.DisableSingleAutoHide();
        tapElsewhere();
        Assert.True(menu.Enable);

        pointers.Select(menu.View);
        tapElsewhere();
        Assert.Equal((false, false), (menu.Enable, menu.View.MainPanelView.IsActive));

        // What opens and closes within a frame is not left behind, unseen
        (menu.Enable, menu.Enable) = (true, false);
        fixture.Run(1);
        Assert.False(menu.View.MainPanelView.IsActive);

        void tapElsewhere()
        {
            pointers.Select(null);
            fixture.Run(30);
        }
    }
}
