/*
 * Sells a product through the platform's shop and reports the course of the sale on two streams.
 * PurchaseProduct announces the transaction and asks the shop, which answers through one of two
 * callbacks. Payment leads to OnPaid, which releases the pack and publishes the result; a refusal
 * goes to the failure stream. Packs that were paid for but not released wait in a list in memory
 * until ReleaseNotReleasedProducts succeeds with them.
 */
using R3;
using Serilog;

namespace Tilewake.Progression;

public enum EPurchaseStatus { Transaction = 0, Complete = 2, NotReleased = 3 }

public readonly record struct PurchaseStatusResponse(string ProductId, Product Product, EPurchaseStatus Reason);

public readonly record struct PurchaseFailResponse(string ProductId, Product Product, EPurchaseFailureReason Reason);

public interface IPurchaseService
{
    bool HasNotReleasedProducts { get; }
    IDisposable SubscribeOnPurchaseStatus(Action<PurchaseStatusResponse> callback);
    IDisposable SubscribeOnPurchaseFailure(Action<PurchaseFailResponse> callback);

    /// <summary>Tries again to hand out what was paid for.</summary>
    void ReleaseNotReleasedProducts();
    Product? GetProductById(string productId);

    /// <returns>False, without any other answer, when it cannot be sold at all.</returns>
    bool PurchaseProduct(Product product);
}

/// <summary>Sees a purchase through: the shop takes the price, the game hands out the pack. What was paid for is never forgotten.</summary>
public sealed class PurchaseService(IPlatformShop shop, IInAppDatabase catalogue, IPurchaseReleaseService releases)
    : IPurchaseService, IDisposable
{
    readonly Subject<PurchaseStatusResponse> status = new();
    readonly Subject<PurchaseFailResponse> failures = new();
    /// <summary>
    /// Holds one entry for each payment, so the same product may stand here twice.
    /// </summary>
    readonly List<(string ProductId, Product Product)> notReleased = [];

    public bool HasNotReleasedProducts => notReleased.Count > 0;

    public IDisposable SubscribeOnPurchaseStatus(Action<PurchaseStatusResponse> callback) => status.Subscribe(callback);
    public IDisposable SubscribeOnPurchaseFailure(Action<PurchaseFailResponse> callback) => failures.Subscribe(callback);
    /// <summary>
    /// Null if either the catalogue or the shop doesn't know the product. The catalogue translates
    /// the game's id into the StoreId that the shop uses.
    /// </summary>
    public Product? GetProductById(string productId) => catalogue.GetProduct(productId) is { } row ? shop.GetProduct(row.StoreId) : null;

    public bool PurchaseProduct(Product product)
    {
        if (catalogue.GetProductByStoreId(product.Id) is not { } row)
        {
            Log.Information("[PurchaseService] PurchaseProduct: FAIL. In app product not found, product: {Product}", product.Id);
            return false;
        }
        string productId = row.ProductId.ToString();
        // Published before the shop is asked, so that subscribers see Transaction ahead of the
        // result even if a shop answers at once.
        status.OnNext(new(productId, product, EPurchaseStatus.Transaction));
        shop.InitiatePurchase(product, paid => OnPaid(productId, paid), (refused, reason) =>
        {
            Log.Information("[PurchaseService] OnPurchaseFailed: Purchase fail '{Product}' reason: '{Reason}'", refused.Id, reason);
            failures.OnNext(new(productId, refused, reason));
        });
        // True means only that the shop was asked. Whether the player paid comes later, on the
        // streams.
        return true;
    }

    void OnPaid(string productId, Product product)
    {
        bool isReleased = releases.Release(productId, product);
        // Kept before the status goes out, so a subscriber that gets NotReleased already finds
        // HasNotReleasedProducts true.
        if (!isReleased) notReleased.Add((productId, product));
        status.OnNext(new(productId, product, isReleased ? EPurchaseStatus.Complete : EPurchaseStatus.NotReleased));
    }

    /// <summary>
    /// The test itself does the releasing: true removes the entry, false leaves it for the next
    /// call. No status is published here.
    /// </summary>
    public void ReleaseNotReleasedProducts() => notReleased.RemoveAll(p => releases.Release(p.ProductId, p.Product));

    public void Dispose()
    {
        status.Dispose();
        failures.Dispose();
    }
}
