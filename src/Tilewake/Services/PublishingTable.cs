using Tilewake.Frame;

namespace Tilewake.Services;

/// <param name="Url">If it is empty, the game doesn't show the page.</param>
/// <param name="Key">The name under which visits are counted.</param>
public sealed record SocialPage(string Url, string Key);

public interface ISocialPagesDatabase
{
    SocialPage Discord { get; }
    SocialPage Twitter { get; }
}

/// <summary>The settings of the publisher. Pages without an address aren't shown to players.</summary>
/// <param name="StoreType">The store that sells the game and takes its reviews.</param>
public sealed record PublishingTable(EStoreType StoreType, ReviewLinks ReviewLinks, AppReviewService.Settings Review,
    DiscordSocialViewerSettings Invitation, SocialPage Discord, SocialPage Twitter,
    AnalyticSdkSettings Analytics) : ISocialPagesDatabase, ITable
{
    public void Check(TableCheck check)
    {
        check.That(Enum.IsDefined(StoreType), "storeType", "must be one store");
        foreach (var (place, address) in (ReadOnlySpan<(string, string)>)
        [
            ("reviewLinks.googlePlay", ReviewLinks.GooglePlay), ("reviewLinks.huawei", ReviewLinks.Huawei),
            ("reviewLinks.amazon", ReviewLinks.Amazon), ("reviewLinks.samsung", ReviewLinks.Samsung), ("invitation.url", Invitation.Url),
            ("discord.url", Discord.Url), ("twitter.url", Twitter.Url), ("analytics.url", Analytics.Url),
        ]) check.Address(address, place);
    }
}
