using Tilewake.Frame;

namespace Tilewake.Progression;

public enum EStoreCategory { Coins, Energy }

/// <summary>The currency of a price. Nothing costs money.</summary>
public enum EPriceType { Coins, Energy }

/// <param name="StoreId">The platform store's name for the product.</param>
public sealed record InAppProduct(EProductId ProductId, string StoreId, int Price, EPriceType PriceType);

/// <param name="RewardValue">Coins or energy that the player gets.</param>
/// <param name="BonusValue">The part of the reward that is shown as a bonus. It isn't added to the reward.</param>
public sealed record ProductReward(EProductId ProductId, int RewardValue, int BonusValue);

/// <param name="MainNumberColor">The color of the amounts on its packs.</param>
/// <param name="ShadowNumberColor">The color of their shadows.</param>
/// <param name="ProductIds">In the order in which they are shown.</param>
public sealed record StoreCategory(EStoreCategory Category, string MainNumberColor, string ShadowNumberColor, EProductId[] ProductIds);

public interface IStoreDatabase
{
    StoreCategory GetCategory(EStoreCategory category);
}

public interface IProductRewardDatabase
{
    ProductReward GetReward(EProductId productId);
}

/// <summary>The products that the platform's store sells.</summary>
public interface IInAppDatabase
{
    IReadOnlyList<InAppProduct> Products { get; }
    InAppProduct? GetProduct(string productId);
    InAppProduct? GetProductByStoreId(string storeId);
}

public sealed record StoreTable(StoreCategory[] Categories, ProductReward[] ProductRewards, InAppProduct[] Products)
    : IStoreDatabase, IProductRewardDatabase, IInAppDatabase, ITable
{
    IReadOnlyList<InAppProduct> IInAppDatabase.Products => Products;

    public StoreCategory GetCategory(EStoreCategory category) => Array.Find(Categories, c => c.Category == category)
        ?? throw new KeyNotFoundException($"[StoreDatabase] No category {category}");

    public ProductReward GetReward(EProductId productId) => Array.Find(ProductRewards, p => p.ProductId == productId)
        ?? throw new KeyNotFoundException($"[ProductRewardDatabase] No product reward {productId}");

    public InAppProduct? GetProduct(string productId) => Array.Find(Products, p => p.ProductId.ToString() == productId);
    public InAppProduct? GetProductByStoreId(string storeId) => Array.Find(Products, p => p.StoreId == storeId);

    public void Check(TableCheck check)
    {
        check.Rows(Categories, c => c.Category);
        check.Rows(ProductRewards, p => p.ProductId);
        check.Rows(Products, p => p.ProductId);
        foreach (var product in Products) check.That(product.Price > 0, $"products: {product.ProductId}", "needs a price");
        foreach (var reward in ProductRewards)
        {
            string place = $"productRewards: {reward.ProductId}";
            // The store shows large numbers in thousands: any other number would be shown wrong
            check.That(reward.RewardValue > 0 && (reward.RewardValue < 1000 || reward.RewardValue % 1000 == 0), place,
                "needs a reward, a large one in whole thousands");
            // A pack without a category could be paid for, but never released
            check.That(Categories.Any(c => c.ProductIds.Contains(reward.ProductId)), place, "must be in a category");
            check.Sign($"store/{reward.ProductId}", place);
            check.Text("product.name." + reward.ProductId, place);
        }
    }
}
