using Tilewake.Frame;

namespace Tilewake.Services;

/// <param name="Url">Without one the game does not speak of the page.</param>
/// <param name="Key">Under which its visits are counted.</param>
public sealed record SocialPage(string Url, string Key);

public interface ISocialPagesDatabase
{
    SocialPage Discord { get; }
    SocialPage Twitter { get; }
}

/// <summary>What whoever publishes the game fills in. It offers nothing that has no address.</summary>
/// <param name="StoreType">Where players get the game: its page there takes the reviews.</param>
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
