using Loom.Ui;
using Tilewake.Ui.Framework;
using Tilewake.Ui.Screens;

namespace Tilewake.Tests.Progression;

public sealed class StoreTests
{
    [Theory]
    [InlineData(EProductId.EnergyPack1, 300, 0, 0, 20)]
    [InlineData(EProductId.EnergyPack1, 299, 0, 299, 0)]
    [InlineData(EProductId.CoinsPack1, 5, 12, 65, 2)]
    [InlineData(EProductId.CoinsPack1, 5, 9, 5, 9)]
    public void A_pack_costs_what_it_says_or_nothing(EProductId pack, int coins, int energy, int coinsAfter, int energyAfter)
    {
        using var fixture = new GameFixture().Enter();
        var (root, balance) = (fixture.Get<UiRoot>(), fixture.Get<IBalanceState>());
        balance.Coins.Set(coins);
        balance.Energy.Value = energy;
        Assert.True(root.Press("[CoinIndicatorView] Button - Store"));
        fixture.Run(1);
        Assert.True(root.Press("[StoreView] Button - " + pack));
        fixture.Run(30);
        Assert.Equal((coins, energy), (balance.Coins.Value, balance.Energy.Value));
        Assert.True(root.Press("[BuySmallProductConfirmationView] Button - Buy"));
        fixture.Run(30);
        Assert.Equal((coinsAfter, energyAfter), (balance.Coins.Value, balance.Energy.Value));
        // The player is told, and is back in the store
        Assert.False(fixture.Get<PurchaseProcessView>().IsShow);
        Assert.Equal(WindowNames.STORE, fixture.Get<IWindowState>().CurrentWindowName);
        Assert.True(fixture.Get<ErrorView>().IsShow);
    }

    [Fact]
    public void Who_has_no_energy_left_is_led_to_it()
    {
        using var fixture = new GameFixture().Enter();
        var root = fixture.Get<UiRoot>();
        foreach (string button in (string[])["[MenuView] Button - SlotMachine", "[SlotsView] Button - Spin",
            "[BuyMoreEnergyView] Button - Buy"])
        {
            Assert.True(root.Press(button), button);
            fixture.Run(2);
        }
        Assert.True(fixture.Get<StoreView>().IsShow);
        Assert.True(root.Press("[StoreView] Button - Close"));
        fixture.Run(1);
        Assert.Equal(WindowNames.SLOT_MACHINE, fixture.Get<IWindowState>().CurrentWindowName);
        Assert.True(root.Press("[SlotsView] Button - Close"));
    }

    /// <summary>What was paid for and found no taker waits until it does.</summary>
    [Fact]
    public void What_is_paid_for_is_not_lost()
    {
        var (catalogue, release) = (new Catalogue(), new Release());
        using var service = new PurchaseService(catalogue, catalogue, release);
        var seen = new List<EPurchaseStatus>();
        using var subscription = service.SubscribeOnPurchaseStatus(status => seen.Add(status.Reason));
        Assert.True(service.PurchaseProduct(service.GetProductById("CoinsPack1")!));
        Assert.Equal([EPurchaseStatus.Transaction, EPurchaseStatus.NotReleased], seen);
        release.IsOpen = true;
        service.ReleaseNotReleasedProducts();
        Assert.False(service.HasNotReleasedProducts);
        Assert.False(service.PurchaseProduct(new Product("unknown", "1", EPriceType.Coins)));
    }

    sealed class Catalogue : IInAppDatabase, IPlatformShop
    {
        static readonly ProductReward row = new(EProductId.CoinsPack1, 1, 0, "coins", 1, EPriceType.Energy);

        public IReadOnlyList<ProductReward> Products => [row];
        public ProductReward? GetProduct(string productId) => row;
        public ProductReward? GetProductByStoreId(string storeId) => storeId == row.StoreId ? row : null;
        Product? IPlatformShop.GetProduct(string storeId) => new(storeId, "1", EPriceType.Energy);
        public void InitiatePurchase(Product product, Action<Product> paid, Action<Product, EPurchaseFailureReason> failed) =>
            paid(product);
    }

    sealed class Release : IPurchaseReleaseService
    {
        public bool IsOpen { get; set; }
        bool IPurchaseReleaseService.Release(string productId, Product product) => IsOpen;
    }
}
