using Loom.Frames;
using R3;
using Serilog;

namespace Tilewake.Progression;

public enum EPurchaseStatus { Transaction = 0, Complete = 2, NotReleased = 3 }

public readonly record struct PurchaseStatusResponse(string ProductId, Product Product, EPurchaseStatus Reason);

/// <param name="ProductId">Empty if the store doesn't say which product it was.</param>
public readonly record struct PurchaseFailResponse(string ProductId, Product? Product, EPurchaseFailureReason Reason);

public interface IPurchaseService
{
    bool IsInitialized { get; }

    /// <summary>Whether the player has paid for a product and not received it yet.</summary>
    bool HasNotReleasedProducts { get; }

    /// <summary>Calls back with whether the store has opened; at once if it is open already.</summary>
    IDisposable SubscribeOnInitialized(Action<bool> callback);

    /// <summary>Calls back with a product whose purchase waits for the approval of another person.</summary>
    IDisposable SubscribeOnDeferredPurchase(Action<string> callback);
    IDisposable SubscribeOnPurchaseStatus(Action<PurchaseStatusResponse> callback);
    IDisposable SubscribeOnPurchaseFailure(Action<PurchaseFailResponse> callback);

    /// <summary>Tries again to release products that were paid for.</summary>
    void ReleaseNotReleasedProducts();

    /// <summary>Asks for purchases made on another machine. Stores without this feature never call back.</summary>
    void Restore(Action<bool> callback);
    Product? GetProductById(string productId);
    bool CanPurchase(string productId);

    /// <returns>False if the purchase can't start. There is no callback then.</returns>
    bool PurchaseProduct(string productId);

    /// <inheritdoc cref="PurchaseProduct(string)"/>
    bool PurchaseProduct(Product product);
}

/// <summary>
/// Runs a purchase: the store takes the price, then the game releases the pack. A pack that was paid for and can't be released is kept and
/// tried again. The store isn't that of a phone but <see cref="LocalStore"/>, which has the same interface.
/// </summary>
public sealed class EmulatorPurchaseService(ILoomPurchasingUtil purchasingUtil, IInAppDatabase catalogue, IPurchaseReleaseService releases,
    FrameProviders frames) : IPurchaseService, IStoreListener, IInitializable, IDisposable
{
    static readonly TimeSpan RetryTime = TimeSpan.FromSeconds(10);

    readonly Subject<bool> initialized = new();
    readonly Subject<string> deferred = new();
    readonly Subject<PurchaseStatusResponse> status = new();
    readonly Subject<PurchaseFailResponse> failures = new();
    readonly Dictionary<string, Product> notReleased = [];
    IDisposable retry = Disposable.Empty;
    IStoreController? store;
    IStoreExtension? extension;

    public bool IsInitialized => store is not null;
    public bool HasNotReleasedProducts => notReleased.Count > 0;

    public void Initialize()
    {
        foreach (var product in catalogue.Products)
            Log.Information("[EmulatorPurchaseService] Register product {Product}", product.StoreId);
        InitializeLoomPurchasing();
    }

    void InitializeLoomPurchasing() => purchasingUtil.Initialize(this, catalogue.Products);

    public void OnInitialized(IStoreController controller, IStoreExtension? extension)
    {
        Log.Information("[EmulatorPurchaseService] Initialized");
        store = controller;
        this.extension = extension;
        initialized.OnNext(true);
        extension?.SetDeferredPurchaseListener(product => deferred.OnNext(ProductIdOf(product)));
    }

    public void OnInitializeFailed(EInitializationFailureReason reason)
    {
        Log.Error("[EmulatorPurchaseService] Initialize failed: {Reason}", reason);
        initialized.OnNext(false);
        if (reason == EInitializationFailureReason.NoProductsAvailable) return;
        retry.Dispose();
        retry = Observable.Timer(RetryTime, frames.Timers).Subscribe(_ => InitializeLoomPurchasing());
    }

    public IDisposable SubscribeOnInitialized(Action<bool> callback)
    {
        if (IsInitialized) callback(true);
        return initialized.Subscribe(callback);
    }

    public IDisposable SubscribeOnDeferredPurchase(Action<string> callback) => deferred.Subscribe(callback);
    public IDisposable SubscribeOnPurchaseStatus(Action<PurchaseStatusResponse> callback) => status.Subscribe(callback);
    public IDisposable SubscribeOnPurchaseFailure(Action<PurchaseFailResponse> callback) => failures.Subscribe(callback);

    public void Restore(Action<bool> callback) => extension?.RestoreTransactions(callback);

    string ProductIdOf(Product? product) => catalogue.GetProductByStoreId(product?.Id ?? "")?.ProductId.ToString() ?? "";
    public Product? GetProductById(string productId) => catalogue.GetProduct(productId) is { } row ? store?.GetProduct(row.StoreId) : null;
    public bool CanPurchase(string productId) => GetProductById(productId) is { AvailableToPurchase: true, HasReceipt: false };

    public bool PurchaseProduct(string productId)
    {
        if (!IsInitialized) return Refuse("Not initialized", productId);
        return GetProductById(productId) is { } product ? PurchaseProduct(product) : Refuse("Product is not found", productId);
    }

    public bool PurchaseProduct(Product product)
    {
        string productId = ProductIdOf(product);
        if (productId == "") return Refuse("In app product not found", product.Id);
        if (store is null) return Refuse("Not initialized", productId);
        if (!product.AvailableToPurchase) return Refuse("Product is not available", productId);
        Log.Information("[EmulatorPurchaseService] PurchaseProduct: purchasing product asynchronously: '{Product}'", productId);
        status.OnNext(new(productId, product, EPurchaseStatus.Transaction));
        store.InitiatePurchase(product);
        return true;
    }

    static bool Refuse(string reason, string product)
    {
        Log.Information("[EmulatorPurchaseService] PurchaseProduct: FAIL. {Reason}, product: {Product}", reason, product);
        return false;
    }

    public void ProcessPurchase(Product product)
    {
        Log.Information("[EmulatorPurchaseService] Product: {Product}", product.Id);
        bool isReleased = Release(product);
        if (!isReleased) notReleased[product.TransactionId] = product;
        status.OnNext(new(ProductIdOf(product), product, isReleased ? EPurchaseStatus.Complete : EPurchaseStatus.NotReleased));
    }

    bool Release(Product product)
    {
        if (!releases.Release(ProductIdOf(product), product)) return false;
        store?.ConfirmPendingPurchase(product);
        return true;
    }

    public void ReleaseNotReleasedProducts()
    {
        foreach (var (transaction, product) in notReleased.ToArray())
            if (Release(product)) notReleased.Remove(transaction);
    }

    public void OnPurchaseFailed(Product? product, EPurchaseFailureReason reason)
    {
        if (product is null) Log.Error("[EmulatorPurchaseService] OnPurchaseFailed: FAIL. Product is not found");
        else
            Log.Information("[EmulatorPurchaseService] OnPurchaseFailed: Purchase fail '{Product}' reason: '{Reason}'", product.Id, reason);
        // The pack was released before, but the store has no confirmation of that yet
        if (product is not null && reason == EPurchaseFailureReason.DuplicateTransaction) store?.ConfirmPendingPurchase(product);
        failures.OnNext(new(ProductIdOf(product), product, reason));
    }

    public void Dispose()
    {
        retry.Dispose();
        initialized.Dispose();
        deferred.Dispose();
        status.Dispose();
        failures.Dispose();
    }
}
