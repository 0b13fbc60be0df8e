using Loom.Frames;
using Loom.Signals;
using R3;
using Serilog;
using Tilewake.Messages;

namespace Tilewake.Services;

/// <summary>How players review the game in one store.</summary>
public interface IAppReviewPlatformWrapper
{
    bool IsCanReviewApp { get; }
    Observable<ERequestReviewStatus> RequestReview();
    Observable<ELaunchReviewStatus> LaunchReview();
}

/// <summary>The game's pages in the stores; empty where it has none.</summary>
public sealed record ReviewLinks(string GooglePlay, string Huawei, string Amazon, string Samsung);

/// <summary>For stores without reviews.</summary>
public sealed class EmptyAppReviewWrapper : IAppReviewPlatformWrapper
{
    public bool IsCanReviewApp => false;
    public Observable<ERequestReviewStatus> RequestReview() => Observable.Return(ERequestReviewStatus.ExternalError);
    public Observable<ELaunchReviewStatus> LaunchReview() => Observable.Return(ELaunchReviewStatus.ExternalError);
}

/// <summary>Asks the player, and opens the game's page in the store after a yes.</summary>
public abstract class AOpenUrlReviewWrapper(SignalBus signalBus, IHost host, string page) : IAppReviewPlatformWrapper
{
    public bool IsCanReviewApp => page != "";
    public virtual Observable<ERequestReviewStatus> RequestReview() => Observable.Return(ERequestReviewStatus.Success);

    public Observable<ELaunchReviewStatus> LaunchReview() => Observable.Defer(() =>
    {
        signalBus.Fire(new SignalOpenRateUsWindow(OnRateUs));
        return Observable.Return(ELaunchReviewStatus.Success);
    });

    protected virtual void OnRateUs() => host.OpenPage(page);
}

public sealed class GoogleAppReviewSDKLess21Wrapper(SignalBus signalBus, IHost host, ReviewLinks links)
    : AOpenUrlReviewWrapper(signalBus, host, links.GooglePlay);

public sealed class AmazonAppReviewWrapper(SignalBus signalBus, IHost host, ReviewLinks links)
    : AOpenUrlReviewWrapper(signalBus, host, links.Amazon);

public sealed class HuaweiAppReviewWrapper(SignalBus signalBus, IHost host, ReviewLinks links)
    : AOpenUrlReviewWrapper(signalBus, host, links.Huawei);

public sealed class SamsungAppReviewWrapper(SignalBus signalBus, IHost host, ReviewLinks links)
    : AOpenUrlReviewWrapper(signalBus, host, links.Samsung);

/// <summary>A store's own dialog for reviews, where a system has one.</summary>
public interface IReviewManager
{
    /// <summary>The text with which the dialog must be opened; null after an error.</summary>
    Observable<string?> RequestReviewFlow();

    /// <summary>Whether the dialog could be shown.</summary>
    Observable<bool> LaunchReviewFlow(string information);
}

/// <summary>Opens the store's own dialog for reviews. If it isn't ready in time, or fails, the game's page is opened.</summary>
public sealed class GoogleAppReviewSDKGEqual21Wrapper(SignalBus signalBus, IHost host, ReviewLinks links, IReviewManager manager,
    FrameProviders frames) : AOpenUrlReviewWrapper(signalBus, host, links.GooglePlay)
{
    const int Patience = 8;

    string? information;

    public override Observable<ERequestReviewStatus> RequestReview() =>
        manager.RequestReviewFlow().Merge(Observable.Timer(TimeSpan.FromSeconds(Patience), frames.Timers).Select(_ => (string?)null))
            .Take(1).Select(answer =>
            {
                information = answer;
                return ERequestReviewStatus.Success;
            });

    protected override void OnRateUs()
    {
        Log.Information("[GoogleAppReviewSDKGEqual21Wrapper] OnRateUs _loadNativeReviewFiled: {HasFailed}", information is null);
        if (information is null) base.OnRateUs();
        else manager.LaunchReviewFlow(information).Take(1).Where(isShown => !isShown).Subscribe(_ => base.OnRateUs());
    }
}
