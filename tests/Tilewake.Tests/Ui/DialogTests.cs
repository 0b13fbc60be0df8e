using Loom.Input;
using Loom.Ui;
using Tilewake.Ui.Framework;
using Tilewake.Ui.Screens;

namespace Tilewake.Tests.Ui;

public sealed class DialogTests
{
    [Fact]
    public void A_click_on_the_title_does_not_close_the_window()
    {
        using var fixture = new GameFixture().Enter();
        var view = fixture.Get<SettingView>();
        fixture.Get<Loom.Signals.SignalBus>().OpenWindow<SettingWindow>(EWindowLayer.Local);
        fixture.Run(20);
        var board = view.TitleText.Parent!.Rect;
        click(new(board.center.X, board.yMax - UiNode.Art));
        Assert.True(view.IsShow);
        click(new(board.center.X, board.yMax + UiNode.Art));
        Assert.False(view.IsShow);

        void click(Vector2 point)
        {
            foreach (var phase in (ReadOnlySpan<PointerPhase>)[PointerPhase.Began, PointerPhase.Ended])
            {
                fixture.Host.Input.Pointers.Add(new(0, view.Root!.ToScreen(point), default, phase));
                fixture.Run(1);
            }
        }
    }
}
