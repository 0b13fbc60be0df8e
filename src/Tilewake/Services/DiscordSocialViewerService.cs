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
public sealed class DiscordSocialViewerService(IPlayerPrefsManager prefs, DiscordSocialViewerSettings settings, IAppReviewService review,
    SignalBus signalBus) : ISocialViewerService, IInitializable
{
    static readonly PromptKeys keys = new("Discord.IsCompleted", "Discord.Shower.Counter", "Discord.AfterLaunch.Counter");

    bool isDue;

    // At one launch the player is asked for a review or invited, but not both
    public void Initialize() => isDue = settings.Url != "" && !review.NeedAppReview
        && keys.CountLaunch(prefs, settings.ReviewAfterLaunchCount, settings.ReviewAttemptsCount);

    public void InviteIfDue()
    {
        if (!isDue) return;
        isDue = false;
        keys.CountAttempt(prefs);
        signalBus.OpenWindow<InviteToDiscordWindow>(EWindowLayer.Local);
    }

    public void SetTransitionCompleted() => keys.Complete(prefs);
}

/// <summary>The invitation waits for the end of the tutorial, which lets nobody touch other windows than its own.</summary>
public sealed class InvitationSystem(TutorialContext tutorial, DiscordSocialViewerService invitation) : IExecuteSystem
{
    public void Execute()
    {
        if (tutorial.stepEntity is null) invitation.InviteIfDue();
    }
}
