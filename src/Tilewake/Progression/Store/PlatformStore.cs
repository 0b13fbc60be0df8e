using Loom.Frames;
using R3;
using Tilewake.Messages;
using Tilewake.Persistence;

namespace Tilewake.Progression;

/// <summary>The store's data on one product.</summary>
/// <param name="Id">The store's name for the product.</param>
/// <param name="Price">In coins or energy.</param>
/// <param name="HasReceipt">Whether it was paid for and not released yet.</param>
public sealed record Product(string Id, string LocalizedTitle, string LocalizedDescription, string LocalizedPriceString,
    int Price, EPriceType PriceType, bool AvailableToPurchase = true, bool HasReceipt = false, string TransactionId = "");

public enum EPurchaseFailureReason
{
    PurchasingUnavailable, ExistingPurchasePending, ProductUnavailable, SignatureInvalid, UserCancelled, PaymentDeclined,
    DuplicateTransaction, Unknown,
}

public enum EInitializationFailureReason { PurchasingUnavailable, NoProductsAvailable, AppNotKnown }

/// <summary>Connects the game to the store of a platform.</summary>
public interface ILoomPurchasingUtil
{
    /// <summary>Opens the store with these products. It calls the listener, at once or later.</summary>
    void Initialize(IStoreListener listener, IReadOnlyList<InAppProduct> products);
}

public interface IStoreListener
{
    /// <param name="extension">Null for stores that have none.</param>
    void OnInitialized(IStoreController controller, IStoreExtension? extension = null);
    void OnInitializeFailed(EInitializationFailureReason reason);

    /// <summary>A product was paid for. The store repeats this call at the next start, until the purchase is confirmed.</summary>
    void ProcessPurchase(Product product);
    void OnPurchaseFailed(Product? product, EPurchaseFailureReason reason);
}

/// <summary>A store that is open.</summary>
public interface IStoreController
{
    Product? GetProduct(string storeId);
    void InitiatePurchase(Product product);

    /// <summary>Tells the store that the player has received the product.</summary>
    void ConfirmPendingPurchase(Product product);
}

public interface IStoreExtension
{
    /// <summary>The callback gets purchases that wait for the approval of another person.</summary>
    void SetDeferredPurchaseListener(Action<Product> callback);

    /// <summary>Releases again what the player bought on another machine.</summary>
    void RestoreTransactions(Action<bool> callback);
}

public static class Wealth
{
    public static bool CanPay(this IBalanceState balance, int price, EPriceType type) =>
        price <= (type == EPriceType.Energy ? balance.Energy.Value : balance.Coins.Value);
}

/// <summary>The store of the desktop version. It trades coins for energy and energy for coins, and takes no money.</summary>
public sealed class LocalStore(IProductRewardDatabase rewards, IBalanceState balance, FrameProviders frames)
    : ILoomPurchasingUtil, IStoreController
{
    static readonly TimeSpan Counting = TimeSpan.FromSeconds(0.4);

    readonly Dictionary<string, InAppProduct> catalogue = [];
    readonly HashSet<string> pending = [];
    IStoreListener? listener;
    int transactions;

    public void Initialize(IStoreListener listener, IReadOnlyList<InAppProduct> products)
    {
        this.listener = listener;
        foreach (var product in products) catalogue[product.StoreId] = product;
        listener.OnInitialized(this);
    }

    public Product? GetProduct(string storeId)
    {
        if (!catalogue.TryGetValue(storeId, out var row)) return null;
        string title = StringUtils.ToLocalizationPattern("product.name." + row.ProductId);
        string description = $"+{rewards.GetReward(row.ProductId).RewardValue}";
        return new(storeId, title, description, row.Price.ToString(), row.Price, row.PriceType, HasReceipt: pending.Contains(storeId));
    }

    public void InitiatePurchase(Product product)
    {
        if (!pending.Add(product.Id)) listener?.OnPurchaseFailed(product, EPurchaseFailureReason.ExistingPurchasePending);
        else Observable.Timer(Counting, frames.Timers).Subscribe(_ =>
        {
            if (Take(catalogue[product.Id])) listener?.ProcessPurchase(product with { TransactionId = $"{++transactions}" });
            else
            {
                pending.Remove(product.Id);
                listener?.OnPurchaseFailed(product, EPurchaseFailureReason.PaymentDeclined);
            }
        });
    }

    bool Take(InAppProduct product)
    {
        if (!balance.CanPay(product.Price, product.PriceType)) return false;
        if (product.PriceType == EPriceType.Coins) balance.Coins.UseForce(product.Price);
        else balance.Energy.Value -= product.Price;
        return true;
    }

    public void ConfirmPendingPurchase(Product product) => pending.Remove(product.Id);
}
