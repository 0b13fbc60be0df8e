using Tilewake.Ui.Framework;

namespace Tilewake.Tests.Frame;

public class StartTests
{
    [Fact]
    public void The_loading_screen_gives_way_to_the_game()
    {
        using var fixture = new GameFixture();
        var game = fixture.Game;
        Assert.True(game.StepUntil(() => game.Resolve<IWindowState>().CurrentWindowName == "Loading", 1));
        Assert.Null(game.Scene);
        fixture.Enter();
        Assert.NotNull(game.Scene);
    }

    [Fact]
    public void Every_system_stands_in_the_order()
    {
        var known = SystemOrder.All.ToHashSet();
        Assert.Equal(known.Count, SystemOrder.All.Count());
        Assert.DoesNotContain(EcsInstaller.Systems.Keys, name => !known.Contains(name));
    }
}
