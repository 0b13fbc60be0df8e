using Autofac;
using Autofac.Core;
using Loom.Input;
using Loom.Ui;
using Tilewake.Ui.Framework;
using Tilewake.Ui.Screens;

namespace Tilewake.Tests.Ui;

public sealed class DialogTests
{
    [Fact]
    public void Every_window_can_open()
    {
        using var fixture = new GameFixture().Enter();
        var forgotten = typeof(Game).Assembly.GetTypes().Where(type => type is { IsAbstract: false } && type.IsAssignableTo(typeof(IWindow))
            && !CanCreate(type)).Select(type => type.Name);
        Assert.True(!forgotten.Any(), "Add builder.BindWindow<Window, Controller, View> to ScreensInstaller for "
            + string.Join(", ", forgotten));

        bool CanCreate(Type window)
        {
            try { return fixture.Get<ILifetimeScope>().ResolveOptional(window) is not null; }
            catch (DependencyResolutionException) { return false; }
        }
    }

    [Fact]
    public void A_click_on_the_title_does_not_close_the_window()
    {
        using var fixture = new GameFixture().Enter();
        var view = fixture.Get<SettingView>();
        fixture.Get<Loom.Signals.SignalBus>().OpenWindow<SettingWindow>(EWindowLayer.Local);
        fixture.Run(20);
        var board = view.TitleText.Parent!.Rect;
        Click(fixture, view, new(board.center.X, board.yMax - UiNode.Art));
        Assert.True(view.IsShow);
        Click(fixture, view, new(board.center.X, board.yMax + UiNode.Art));
        Assert.False(view.IsShow);
    }

    [Theory, InlineData(EProductId.EnergyPack1), InlineData(EProductId.EnergyPack5)]
    public void A_double_click_neither_answers_the_question_that_it_opens_nor_closes_it(EProductId pack)
    {
        using var fixture = new GameFixture().Enter();
        var store = fixture.Get<StoreView>();
        var coins = fixture.Get<IBalanceState>().Coins;
        coins.Set(100_000);
        fixture.Get<Loom.Signals.SignalBus>().OpenWindow<StoreWindow>(EWindowLayer.Local);
        fixture.Run(20);
        var tile = store.Find<Button>("[StoreView] Button - " + pack)!.Rect.center;
        Click(fixture, store, tile);
        fixture.Run(3);
        Click(fixture, store, tile);
        fixture.Run(20);
        Assert.Equal((true, 100_000), (fixture.Get<BuySmallProductConfirmationView>().IsShow, coins.Value));
        fixture.Get<BuySmallProductConfirmationView>().BuyButton.Press();
        fixture.Run(60);
        Assert.True(coins.Value < 100_000);
    }

    static void Click(GameFixture fixture, UiNode view, Vector2 point)
    {
        foreach (var phase in (ReadOnlySpan<PointerPhase>)[PointerPhase.Began, PointerPhase.Ended])
        {
            fixture.Host.Input.Pointers.Add(new(0, view.Root!.ToScreen(point), phase));
            fixture.Run(1);
        }
    }
}
