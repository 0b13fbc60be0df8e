using R3;

namespace Tilewake.Services;

public enum ERequestReviewStatus { Success, ExternalError }

public enum ELaunchReviewStatus { Success, ExternalError }

public interface IAppReviewService
{
    /// <summary>Whether the player is to be asked for a review in this run.</summary>
    bool NeedAppReview { get; }

    Observable<ERequestReviewStatus> RequestReview();
    Observable<ELaunchReviewStatus> LaunchReview();
}

/// <summary>The desktop has no store that could ask for a review.</summary>
public sealed class EmptyAppReviewService : IAppReviewService
{
    public bool NeedAppReview => false;
    public Observable<ERequestReviewStatus> RequestReview() => Observable.Return(ERequestReviewStatus.ExternalError);
    public Observable<ELaunchReviewStatus> LaunchReview() => Observable.Return(ELaunchReviewStatus.ExternalError);
}
