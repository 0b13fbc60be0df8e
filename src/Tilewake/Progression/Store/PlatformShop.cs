using R3;

namespace Tilewake.Progression;

/// <summary>What a shop tells of one of its goods.</summary>
/// <param name="Id">How the shop calls it.</param>
public sealed record Product(string Id, string LocalizedPriceString, EPriceType PriceType);

public enum EPurchaseFailureReason
{
    PurchasingUnavailable, ExistingPurchasePending, ProductUnavailable, SignatureInvalid, UserCancelled, PaymentDeclined,
    DuplicateTransaction, Unknown,
}

/// <summary>All that the game asks of the shop of a platform. It answers with what was paid, or why not.</summary>
public interface IPlatformShop
{
    Product? GetProduct(string storeId);
    void InitiatePurchase(Product product, Action<Product> paid, Action<Product, EPurchaseFailureReason> failed);
}

/// <summary>The shop of the desktop. It trades coins for energy and energy for coins; money is worth nothing here.</summary>
public sealed class LocalShop(IInAppDatabase catalogue, IBalanceState balance, FrameProviders frames) : IPlatformShop
{
    static readonly TimeSpan Counting = TimeSpan.FromSeconds(0.4);

    readonly Dictionary<string, Product> products =
        catalogue.Products.ToDictionary(p => p.StoreId, p => new Product(p.StoreId, p.Price.ToString(), p.PriceType));

    public Product? GetProduct(string storeId) => products.GetValueOrDefault(storeId);

    public void InitiatePurchase(Product product, Action<Product> paid, Action<Product, EPurchaseFailureReason> failed) =>
        Observable.Timer(Counting, frames.Timers).Subscribe(_ =>
        {
            if (Take(catalogue.GetProductByStoreId(product.Id)!)) paid(product);
            else failed(product, EPurchaseFailureReason.PaymentDeclined);
        });

    bool Take(ProductReward product)
    {
        if (product.PriceType == EPriceType.Coins) return balance.Coins.UseForce(product.Price);
        if (balance.Energy.Value < product.Price) return false;
        balance.Energy.Value -= product.Price;
        return true;
    }
}
