/*
 * Tests buying, from the buttons of the store window down to the messages of the platform's store.
 * The first tests press through the windows and compare coins and energy before and after. The
 * others put the nested Store in place of the purchasing utility before the fixture starts the
 * game, then play the platform themselves by calling the listener that the game has handed over.
 * That substitute is not part of the fixture, so Dispose removes it.
 */
using Tilewake.Ui.Framework;
using Tilewake.Ui.Screens;

namespace Tilewake.Tests.Progression;

public sealed class StoreTests : IDisposable
{
    [Theory]
    [InlineData(EProductId.EnergyPack1, 300, 0, 0, 20)]
    [InlineData(EProductId.EnergyPack1, 299, 0, 299, 0)]
    [InlineData(EProductId.CoinsPack1, 5, 12, 65, 2)]
    [InlineData(EProductId.CoinsPack1, 5, 9, 5, 9)]
    public void A_pack_costs_what_it_says_or_nothing(EProductId pack, int coins, int energy, int coinsAfter, int energyAfter)
    {
        using var fixture = new GameFixture().Enter();
        var balance = fixture.Get<IBalanceState>();
        // EnergyPack1 gives 20 energy for 300 coins, and 299 coins buy nothing. CoinsPack1 gives
        // 60 coins for 10 energy, so 5 and 12 become 65 and 2, while 9 energy leaves both as they
        // were.
        balance.Coins.Set(coins);
        balance.Energy.Value = energy;
        Assert.True(fixture.Press("[CoinIndicatorView] Button - Store"));
        fixture.Run(1);
        Assert.True(fixture.Press("[StoreView] Button - " + pack));
        fixture.Run(30);
        // Choosing a pack only opens the confirmation. Nothing may be taken before Buy is pressed,
        // since the player can still back out.
        Assert.Equal((coins, energy), (balance.Coins.Value, balance.Energy.Value));
        Assert.True(fixture.Press("[BuySmallProductConfirmationView] Button - Buy"));
        fixture.Run(30);
        Assert.Equal((coinsAfter, energyAfter), (balance.Coins.Value, balance.Energy.Value));
        // A message shows the result, and the store is open again
        Assert.False(fixture.Get<PurchaseProcessView>().IsShow);
        Assert.Equal(WindowNames.STORE, fixture.Get<IWindowState>().CurrentWindowName);
        Assert.True(fixture.Get<ErrorView>().IsShow);
    }

    [Fact]
    public void Who_has_no_energy_left_is_led_to_it()
    {
        using var fixture = new GameFixture().Enter();
        // No energy is set, so Spin opens the offer, and its Buy button leads on to the store.
        // Closing the store must then lead back to the machine and not to the offer.
        foreach (string button in (string[])["[MenuView] Button - SlotMachine", "[SlotsView] Button - Spin",
            "[BuyMoreEnergyView] Button - Buy"])
        {
            Assert.True(fixture.Press(button), button);
            fixture.Run(2);
        }
        Assert.True(fixture.Get<StoreView>().IsShow);
        Assert.True(fixture.Press("[StoreView] Button - Close"));
        fixture.Run(1);
        Assert.Equal(WindowNames.SLOT_MACHINE, fixture.Get<IWindowState>().CurrentWindowName);
        Assert.True(fixture.Press("[SlotsView] Button - Close"));
    }

    /// <summary>A store that opens late, completes payments later and remembers what was bought.</summary>
    [Fact]
    public void What_is_paid_for_is_not_lost()
    {
        var store = new Store();
        // Has to come before the fixture, so that the game starts with this store.
        ResourceSubstitute.ReplaceSubstitute<ILoomPurchasingUtil>(store);
        using var fixture = new GameFixture().Enter();
        var service = fixture.Get<IPurchaseService>();
        var tiles = fixture.Get<StoreView>().SmallCategories[1].ProductCollection;
        var seen = new List<string>();
        using var subscriptions = R3.Disposable.Combine(
            service.SubscribeOnInitialized(isReady => seen.Add($"{isReady}")),
            service.SubscribeOnDeferredPurchase(product => seen.Add($"{product} waits")),
            service.SubscribeOnPurchaseStatus(status => seen.Add($"{status.Reason}")),
            service.SubscribeOnPurchaseFailure(failure => seen.Add($"{failure.ProductId} {failure.Reason}")));
        // Clears the list after comparing, so each check covers just what was reported since the
        // last one, in order.
        void check(params string[] expected)
        {
            Assert.Equal(expected, seen);
            seen.Clear();
        }

        Assert.Equal((false, 0), (service.PurchaseProduct("CoinsPack1"), tiles.Count));
        store.Listener.OnInitializeFailed(EInitializationFailureReason.PurchasingUnavailable);
        store.IsOpen = true;
        // No test code starts the second attempt: the service asks again by itself, and the store,
        // now open, answers with OnInitialized.
        Assert.True(fixture.Game.StepUntil(() => service.IsInitialized, 12));
        Assert.Equal(6, tiles.Count);
        check("False", "True");

        Assert.True(service.CanPurchase("CoinsPack1") && service.PurchaseProduct("CoinsPack1"));
        Assert.False(service.CanPurchase("CoinsPack7") || service.PurchaseProduct("CoinsPack7"));
        store.Defer(store.Product);
        store.Listener.OnPurchaseFailed(store.Product, EPurchaseFailureReason.DuplicateTransaction);
        check("Transaction", "CoinsPack1 waits", "CoinsPack1 DuplicateTransaction");
        Assert.Equal(1, store.Confirmed);

        // For a product that the game doesn't know there is no reward, but its receipt is kept
        store.Listener.ProcessPurchase(store.Product with { Id = "coins_of_tomorrow" });
        service.ReleaseNotReleasedProducts();
        // The store has still confirmed only one purchase. The unknown one stays open and is kept
        // for a later release.
        Assert.Equal((true, 1), (service.HasNotReleasedProducts, store.Confirmed));
        service.Restore(isDone => seen.Add($"restored {isDone}"));
        check("NotReleased", "Complete", "restored True");
        fixture.ExpectError();
        // The restored pack brings the second confirmation, but the coins are the 60 of a single
        // CoinsPack1.
        Assert.Equal((2, 60), (store.Confirmed, fixture.Get<IBalanceState>().Coins.Value));
    }

    [Fact]
    public void A_purchase_stops_waiting_though_a_window_was_closed_beneath_it()
    {
        var store = new Store { IsOpen = true };
        ResourceSubstitute.ReplaceSubstitute<ILoomPurchasingUtil>(store);
        using var fixture = new GameFixture().Enter();
        var signals = fixture.Get<Loom.Signals.SignalBus>();
        var waiting = fixture.Get<PurchaseProcessView>();
        signals.OpenWindow<StoreWindow>(EWindowLayer.Local);
        signals.Fire(new SignalOpenPurchaseProcessWindow(fixture.Get<IPurchaseService>().GetProductById("CoinsPack1")!));
        signals.CloseWindow<StoreWindow>(EWindowLayer.Local);
        Assert.True(waiting.IsShow);
        // The waiting window was opened above the store window, which is gone by now. The failure
        // must still reach it, or it would stay on the screen.
        store.Listener.OnPurchaseFailed(store.Product, EPurchaseFailureReason.UserCancelled);
        Assert.False(waiting.IsShow);
    }

    /// <summary>
    /// A store played by hand: InitiatePurchase does nothing, and the test reports the outcome
    /// through Listener or Defer when it wants to. Both are null until the game has called
    /// Initialize and SetDeferredPurchaseListener, so the fixture must be created first.
    /// </summary>
    sealed class Store : ILoomPurchasingUtil, IStoreController, IStoreExtension
    {
        public readonly Product Product = new("coins_1", "Coins", "Some coins", "1", 1, EPriceType.Energy);
        public bool IsOpen;
        public int Confirmed;
        public IStoreListener Listener = null!;
        public Action<Product> Defer = null!;

        public void Initialize(IStoreListener listener, IReadOnlyList<InAppProduct> products)
        {
            Listener = listener;
            if (IsOpen) listener.OnInitialized(this, this);
        }

        /// <summary>
        /// Knows every id, because it copies its one product under the id that was asked for.
        /// </summary>
        public Product? GetProduct(string storeId) => Product with { Id = storeId };
        public void InitiatePurchase(Product product) { }
        public void ConfirmPendingPurchase(Product product) => Confirmed++;
        public void SetDeferredPurchaseListener(Action<Product> callback) => Defer = callback;

        public void RestoreTransactions(Action<bool> callback)
        {
            // The purchase is handed over before the callback, so Complete is reported ahead of
            // the end of the restoring.
            Listener.ProcessPurchase(Product);
            callback(true);
        }
    }

    /// <summary>
    /// xUnit calls this after each test. Without it a later test could start its game with the
    /// store of this one.
    /// </summary>
    public void Dispose() => ResourceSubstitute.Clear();
}
