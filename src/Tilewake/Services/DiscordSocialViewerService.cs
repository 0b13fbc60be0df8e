using Loom.Signals;
using Tilewake.Persistence;
using Tilewake.Ui.Framework;
using Tilewake.Ui.Screens;

namespace Tilewake.Services;

/// <param name="Url">The page on which players join the group. If it is empty, nobody is invited.</param>
/// <param name="ReviewAfterLaunchCount">Launches from one invitation to the next.</param>
/// <param name="ReviewAttemptsCount">The most invitations ever.</param>
public sealed record DiscordSocialViewerSettings(string Url, int ReviewAfterLaunchCount, int ReviewAttemptsCount);

public interface ISocialViewerService
{
    /// <summary>The player has followed the invitation, and isn't invited again.</summary>
    void SetTransitionCompleted();
}

/// <summary>Invites the player to join the group of players, after a number of launches.</summary>
[ExecutionOrder(6000)]
public sealed class DiscordSocialViewerService(IPlayerPrefsManager prefs, DiscordSocialViewerSettings settings, IAppReviewService review,
    SignalBus signalBus) : ISocialViewerService, IInitializable
{
    static readonly PromptKeys keys = new("Discord.IsCompleted", "Discord.Shower.Counter", "Discord.AfterLaunch.Counter");

    public void Initialize()
    {
        // At one launch the player is asked for a review or invited, but not both
        if (settings.Url != "" && !review.NeedAppReview && keys.IsDue(prefs, settings.ReviewAfterLaunchCount, settings.ReviewAttemptsCount))
            signalBus.OpenWindow<InviteToDiscordWindow>(EWindowLayer.Local);
    }

    public void SetTransitionCompleted() => keys.Complete(prefs);
}
