namespace Tilewake.Progression;

public enum EStoreCategory { Coins, Energy }

/// <summary>What the shop of this machine takes for a pack. It never asks for money.</summary>
public enum EPriceType { Coins, Energy }

/// <param name="RewardValue">Coins or energy that the player gets.</param>
/// <param name="BonusValue">The part of them that is a present; it is only shown.</param>
/// <param name="StoreId">How the shop of the platform calls it.</param>
public sealed record ProductReward(EProductId ProductId, int RewardValue, int BonusValue, string StoreId, int Price, EPriceType PriceType);

/// <param name="ProductIds">In the order in which they are shown.</param>
public sealed record StoreCategory(EStoreCategory Category, EProductId[] ProductIds);

public interface IStoreDatabase
{
    StoreCategory GetCategory(EStoreCategory category);
}

public interface IProductRewardDatabase
{
    ProductReward GetReward(EProductId productId);
}

/// <summary>The catalogue of the shop.</summary>
public interface IInAppDatabase
{
    ProductReward? GetProduct(string productId);
    ProductReward? GetProductByStoreId(string storeId);
    IReadOnlyList<ProductReward> Products { get; }
}

public sealed record StoreTable(StoreCategory[] Categories, ProductReward[] Products)
    : IStoreDatabase, IProductRewardDatabase, IInAppDatabase, ITable
{
    IReadOnlyList<ProductReward> IInAppDatabase.Products => Products;

    public StoreCategory GetCategory(EStoreCategory category) => Array.Find(Categories, c => c.Category == category)
        ?? throw new KeyNotFoundException($"[StoreDatabase] No category {category}");

    public ProductReward GetReward(EProductId productId) => Array.Find(Products, p => p.ProductId == productId)
        ?? throw new KeyNotFoundException($"[ProductRewardDatabase] No product reward {productId}");

    public ProductReward? GetProduct(string productId) => Array.Find(Products, p => p.ProductId.ToString() == productId);
    public ProductReward? GetProductByStoreId(string storeId) => Array.Find(Products, p => p.StoreId == storeId);

    public void Check(TableCheck check)
    {
        check.Rows(Categories, c => c.Category);
        check.Rows(Products, p => p.ProductId);
        foreach (var product in Products)
        {
            check.That(product is { RewardValue: > 0, Price: > 0 }, $"products: {product.ProductId}", "needs a reward and a price");
            // Else somebody could pay for it and get nothing
            bool isOffered = Categories.Any(c => c.ProductIds.Contains(product.ProductId));
            check.That(isOffered, $"products: {product.ProductId}", "lies in no category");
            check.Sign($"store/{product.ProductId}", $"products: {product.ProductId}");
        }
    }
}
