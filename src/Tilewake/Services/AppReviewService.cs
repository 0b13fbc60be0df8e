using R3;
using Serilog;
using Tilewake.Persistence;

namespace Tilewake.Services;

public enum ERequestReviewStatus { Success, ExternalError }

public enum ELaunchReviewStatus { Success, ExternalError }

public interface IAppReviewService
{
    /// <summary>Whether the player is to be asked for a review in this run.</summary>
    bool NeedAppReview { get; }

    Observable<ERequestReviewStatus> RequestReview();
    Observable<ELaunchReviewStatus> LaunchReview();

    /// <summary>The player has gone to rate the game, and isn't asked again.</summary>
    void ReviewComplete();
}

/// <summary>Asks for a review after a number of launches, until the player has agreed or was asked often enough.</summary>
public sealed class AppReviewService(IAppReviewPlatformWrapper platform, IPlayerPrefsManager prefs, AppReviewService.Settings settings)
    : IAppReviewService, IInitializable
{
    /// <param name="ReviewAfterLaunchCount">Launches from one question to the next.</param>
    /// <param name="ReviewAttemptsCount">The most questions ever.</param>
    public sealed record Settings(int ReviewAfterLaunchCount, int ReviewAttemptsCount);

    static readonly PromptKeys keys = new("AppReview.Completed", "AppReview.Attempts.Counter", "AppReview.Luanch.Counter");

    public bool NeedAppReview { get; private set; }

    public void Initialize()
    {
        NeedAppReview =
            platform.IsCanReviewApp && keys.CountLaunch(prefs, settings.ReviewAfterLaunchCount, settings.ReviewAttemptsCount);
        if (NeedAppReview) keys.CountAttempt(prefs);
    }

    public Observable<ERequestReviewStatus> RequestReview() =>
        platform.RequestReview().Do(status => Log.Information("[AppReviewService] RequestReview: {Status}", status));

    public Observable<ELaunchReviewStatus> LaunchReview() =>
        platform.LaunchReview().Do(status => Log.Information("[AppReviewService] LaunchReview: {Status}", status));

    public void ReviewComplete() => keys.Complete(prefs);
}

/// <summary>
/// The preferences that hold whether the player has agreed to a question, how often it was asked, and the launches since then.
/// </summary>
sealed record PromptKeys(string Completed, string Attempts, string Launches)
{
    /// <returns>Whether the player must be asked in this run.</returns>
    public bool CountLaunch(IPlayerPrefsManager prefs, int launchesBetween, int mostAttempts)
    {
        if (prefs.HasKey(Completed) || prefs.GetInt(Attempts) >= mostAttempts) return false;
        int launches = prefs.GetInt(Launches) + 1;
        prefs.SetInt(Launches, launches);
        prefs.Save();
        return launches >= launchesBetween;
    }

    /// <summary>The player is asked now. From here on launches are counted anew.</summary>
    public void CountAttempt(IPlayerPrefsManager prefs)
    {
        prefs.SetInt(Launches, 0);
        prefs.SetInt(Attempts, prefs.GetInt(Attempts) + 1);
        prefs.Save();
    }

    public void Complete(IPlayerPrefsManager prefs)
    {
        prefs.SetInt(Completed, 1);
        prefs.Save();
    }
}
