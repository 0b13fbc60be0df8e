/*
 * Checks in a running game that windows can be built, open in the right place and react to clicks
 * as they should. A test enters the game through GameFixture, opens windows with signals on the
 * local layer, runs some frames and then reads the views. Clicks go through the pointer input of
 * the fixture, so they hit whatever lies on top at that point; Press on a button skips that
 * search.
 */
using Autofac;
using Autofac.Core;
using Loom.Input;
using Loom.Ui;
using Tilewake.Messages;
using Tilewake.Ui.Framework;
using Tilewake.Ui.Screens;

namespace Tilewake.Tests.Ui;

public sealed class DialogTests
{
    [Fact]
    public void Every_window_can_open()
    {
        using var fixture = new GameFixture().Enter();
        // The query is lazy and runs anew for Any and for the message, so the fixture must still
        // be alive at the assertion.
        var forgotten = typeof(Game).Assembly.GetTypes().Where(type => type is { IsAbstract: false } && type.IsAssignableTo(typeof(IWindow))
            && !CanCreate(type)).Select(type => type.Name);
        Assert.True(!forgotten.Any(), "Add builder.BindWindow<Window, Controller, View> to ScreensInstaller for "
            + string.Join(", ", forgotten));

        // A window that is not registered gives null, and one whose own dependencies are missing
        // throws. Both count as forgotten.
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
        // The parent of the title is the board around it, and y grows upwards. One Art below its
        // upper edge still hits the board, one Art above it lies outside the window and closes it.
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
        // The second click comes three frames after the first and at the same place, where the
        // question now lies over the tile. Unchanged coins show that it did not buy, and the open
        // view shows that it did not cancel.
        Click(fixture, store, tile);
        fixture.Run(3);
        Click(fixture, store, tile);
        fixture.Run(20);
        Assert.Equal((true, 100_000), (fixture.Get<BuySmallProductConfirmationView>().IsShow, coins.Value));
        fixture.Get<BuySmallProductConfirmationView>().BuyButton.Press();
        fixture.Run(60);
        Assert.True(coins.Value < 100_000);
    }

    [Theory, InlineData(800, 520), InlineData(1366, 768), InlineData(2560, 1440)]
    public void A_question_stands_in_the_middle_of_the_window_beneath_but_lower_than_its_title(int width, int height)
    {
        using var fixture = new GameFixture().Enter();
        fixture.Host.ScreenSize = new(width, height);
        var signals = fixture.Get<Loom.Signals.SignalBus>();
        var message = fixture.Get<ErrorView>();
        void open<T>() where T : IWindow => signals.OpenWindow<T>(EWindowLayer.Local);
        void ask() => signals.Fire(new SignalOpenConfirmationWindow("Load", "Load this world?", null));
        void warn() => signals.Fire(new SignalOpenErrorWindow("Leave", "Do you want to leave?"));
        void learn() => signals.Fire(new SignalOpenBuyTechnologyWindow(EEraType.Prehistoric, new(1)));
        (Action Open, SheetView Beneath, Action Ask, SheetView Question)[] cases =
        [
            (open<CreateWorldWindow>, fixture.Get<CreateWorldView>(), ask, fixture.Get<ConfirmationView>()),
            (open<SaveLoadWindow>, fixture.Get<SaveLoadView>(), ask, fixture.Get<ConfirmationView>()),
            (open<StoreWindow>, fixture.Get<StoreView>(), ask, fixture.Get<ConfirmationView>()),
            (open<TechnologiesWindow>, fixture.Get<TechnologiesView>(), learn, fixture.Get<BuyTechnologyView>()),
            (learn, fixture.Get<BuyTechnologyView>(), open<BuyMoreCoinsWindow>, fixture.Get<BuyMoreCoinsView>()),
            (open<SlotMachineWindow>, fixture.Get<SlotsView>(), open<BuyMoreEnergyWindow>, fixture.Get<BuyMoreEnergyView>()),
            (open<SettingWindow>, fixture.Get<SettingView>(), warn, message),
        ];
        foreach (var (show, beneath, question, view) in cases)
        {
            // Goes back to the root window, so that the windows of the case before do not lie
            // beneath this one.
            signals.Fire(new SignalOpenRootWindow(), EWindowLayer.Local);
            show();
            question();
            // Both windows have a single frame to find their places, so a question that gets there
            // late fails.
            fixture.Run(1);
            string place = $"{view.GetType().Name} over {beneath.GetType().Name}: {view.Sheet.Rect} over {beneath.Sheet.Rect}";
            Assert.True(beneath.IsShow && view.IsShow, place);
            Assert.True(view.Sheet.Rect.center.X == beneath.Sheet.Rect.center.X, place);
            // The upper edge of the question's title board must be below the lower edge of the
            // other one, so that both titles can be read. The next check keeps the question above
            // the lower edge of the screen.
            Assert.True(view.TitleText.Parent!.Rect.yMax < beneath.TitleText.Parent!.Rect.y, place);
            Assert.True(view.Sheet.Rect.y > 0, place);
        }
        // A message stays open when the window beneath it closes, and is then in the middle of the screen
        signals.Fire(new SignalOpenRootWindow(), EWindowLayer.Local);
        fixture.Run(1);
        // The middle may be off by one Art, unlike the exact comparison of the centres above.
        Assert.Equal(message.Rect.center.Y, message.Sheet.Rect.center.Y, UiNode.Art);
    }

    /// <summary>
    /// Rects are in the units of the interface, the pointer is in those of the screen. The root of
    /// the view converts between them.
    /// </summary>
    static void Click(GameFixture fixture, UiNode view, Vector2 point) => fixture.Click(view.Root!.ToScreen(point));
}
