/*
 * Gives the content of a paid pack to the player. PurchaseReleaseService turns the product's name
 * into an EProductId and hands it to the first handler whose store category lists that id, and the
 * handler adds the reward to the coins or the energy. The player is marked as paying only after
 * that, so a false result means that nothing was given and the caller may try again.
 */
using Serilog;
using Tilewake.Messages;
using Tilewake.Persistence;

namespace Tilewake.Progression;

/// <summary>Releases one kind of pack: gives its content to the player.</summary>
public interface IPurchaseReleaseHandler
{
    bool CanRelease(EProductId productId);
    void Release(EProductId productId);
}

public abstract class APurchaseReleaseHandler(IStoreDatabase store, EStoreCategory category) : IPurchaseReleaseHandler
{
    /// <summary>
    /// The store table decides which handler fits: moving a pack to another category changes the
    /// balance it adds to.
    /// </summary>
    public bool CanRelease(EProductId productId) => store.GetCategory(category).ProductIds.Contains(productId);
    public abstract void Release(EProductId productId);
}

public sealed class CoinsPurchaseHandler(IStoreDatabase store, IProductRewardDatabase rewards, IBalanceState balance)
    : APurchaseReleaseHandler(store, EStoreCategory.Coins)
{
    public override void Release(EProductId productId)
    {
        // GetReward throws for an id without a reward row, before the balance is touched.
        balance.Coins.AddForce(rewards.GetReward(productId).RewardValue);
        AnalyticsEvents.CoinGet(EPlaceType.Purchase, productId.ToString());
    }
}

public sealed class EnergyPurchaseHandler(IStoreDatabase store, IProductRewardDatabase rewards, IBalanceState balance)
    : APurchaseReleaseHandler(store, EStoreCategory.Energy)
{
    public override void Release(EProductId productId) => balance.Energy.Value += rewards.GetReward(productId).RewardValue;
}

public interface IPurchaseReleaseService
{
    /// <returns>Whether the player has received the product.</returns>
    bool Release(string productId, Product product);
}

public sealed class PurchaseReleaseService(IEnumerable<IPurchaseReleaseHandler> handlers, IPayingUserService payingUser)
    : IPurchaseReleaseService
{
    public bool Release(string productId, Product product)
    {
        Enum.TryParse(productId, out EProductId id);
        if (handlers.FirstOrDefault(h => h.CanRelease(id)) is not { } handler)
        {
            Log.Error("[PurchaseReleaseService] Cannot release product: {Product}", productId);
            return false;
        }
        // The handler goes first: if it throws, the player isn't marked as paying and no purchase
        // is reported.
        handler.Release(id);
        payingUser.SetUserPaying();
        AnalyticsEvents.Purchase(product.Id);
        return true;
    }
}

public interface IPayingUserService
{
    void SetUserPaying();
}

/// <summary>Remembers that the player has bought something.</summary>
public sealed class PayingUserService(IPlayerPrefsManager preferences) : IPayingUserService
{
    const string SAVE_KEY = "PayingUser";

    public void SetUserPaying()
    {
        // The key's presence is the mark, not its value, so later purchases end here and the event
        // isn't sent again.
        if (preferences.HasKey(SAVE_KEY)) return;
        preferences.SetInt(SAVE_KEY, 1);
        preferences.Save();
        Analytics.Event("paying.user");
    }
}
