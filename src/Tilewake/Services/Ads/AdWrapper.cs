using Loom.Frames;
using Loom.Signals;
using R3;
using Serilog;

namespace Tilewake.Services;

public interface IAdBannerWrapper
{
    bool IsBannerActive { get; }
    void ShowBanner();
    void HideBanner();
}

/// <summary>
/// The methods that show an ad return an observable without values. It completes when the ad is closed, or at once if it can't be shown; an
/// error fails it.
/// </summary>
public interface IAdInterstitialWrapper
{
    bool IsInterstitialLoaded { get; }
    void PreloadInterstitial();
    Observable<Unit> PreloadAndShowInterstitial();
    Observable<Unit> ShowInterstitial();
}

/// <summary>
/// The methods that show a video return an observable. It has a value only if the player has earned the reward, and then completes; an
/// error fails it.
/// </summary>
public interface IAdVideoWrapper
{
    bool IsVideoLoaded { get; }

    /// <summary>The player is watching it.</summary>
    bool IsVideoOpen { get; }

    void PreloadVideo();
    Observable<Unit> PreloadAndShowVideo();
    Observable<Unit> ShowVideo();
}

public interface IAdWrapper : IAdBannerWrapper, IAdInterstitialWrapper, IAdVideoWrapper;

public sealed class AdBannerWrapper(IAdBannerManager? manager = null) : IAdBannerWrapper
{
    public bool IsBannerActive { get; private set; }

    public void ShowBanner()
    {
        if (IsBannerActive) return;
        IsBannerActive = true;
        manager?.ShowBanner();
    }

    public void HideBanner()
    {
        if (!IsBannerActive) return;
        manager?.HideBanner();
        IsBannerActive = false;
    }
}

public sealed class AdVideoWrapper(FrameProviders frames, IAdVideoManager? manager = null)
    : AAdFormatWrapper(manager, manager?.OnStateChanged, frames), IAdVideoWrapper
{
    public bool IsVideoLoaded => IsLoaded;
    public bool IsVideoOpen => IsOpen;
    public void PreloadVideo() => Preload();
    public Observable<Unit> PreloadAndShowVideo() => PreloadAndShow();
    public Observable<Unit> ShowVideo() => Show();

    protected override void Report(string message) => Log.Information("[AdVideoWrapper] {Message:l}", message);
}

/// <summary>The ad is shown even if the caller doesn't subscribe.</summary>
public sealed class AdInterstitialWrapper(FrameProviders frames, IAdInterstitialManager? manager = null)
    : AAdFormatWrapper(manager, manager?.OnStateChanged.Select(ToVideoState), frames), IAdInterstitialWrapper
{
    public bool IsInterstitialLoaded => IsLoaded;
    public void PreloadInterstitial() => Preload();
    public Observable<Unit> PreloadAndShowInterstitial() => AtOnce(PreloadAndShow());
    public Observable<Unit> ShowInterstitial() => AtOnce(Show());

    static EAdVideoState ToVideoState(EAdInterstitialState state) =>
        Enum.IsDefined(state) ? (EAdVideoState)state : throw new ArgumentOutOfRangeException(nameof(state), state, null);

    static Subject<Unit> AtOnce(Observable<Unit> show)
    {
        var told = new Subject<Unit>();
        show.Subscribe(told.AsObserver());
        return told;
    }
}

/// <summary>All ad formats in one class.</summary>
public sealed class AdWrapper(SignalBus signalBus, AdBannerWrapper banner, AdInterstitialWrapper interstitial, AdVideoWrapper video,
    IAdManager? manager = null) : IAdWrapper, IInitializable
{
    public bool IsBannerActive => banner.IsBannerActive;
    public void ShowBanner() => banner.ShowBanner();
    public void HideBanner() => banner.HideBanner();

    public bool IsInterstitialLoaded => interstitial.IsInterstitialLoaded;
    public void PreloadInterstitial() => interstitial.PreloadInterstitial();
    public Observable<Unit> PreloadAndShowInterstitial() => interstitial.PreloadAndShowInterstitial();
    public Observable<Unit> ShowInterstitial() => interstitial.ShowInterstitial();

    public bool IsVideoLoaded => video.IsVideoLoaded;
    public bool IsVideoOpen => video.IsVideoOpen;
    public void PreloadVideo() => video.PreloadVideo();
    public Observable<Unit> PreloadAndShowVideo() => video.PreloadAndShowVideo();
    public Observable<Unit> ShowVideo() => video.ShowVideo();

    public void Initialize()
    {
        manager?.OnError.Take(1).Subscribe(error =>
        {
            Log.Error("[AdWrapper] {Error}", error);
            signalBus.Fire(new SignalAdError(error));
        });
        manager?.OnInitialized.Take(1).Subscribe(_ =>
        {
            interstitial.Initialize();
            video.Initialize();
        });
        manager?.Initialize();
        // PreloadVideo waits until the ad network is ready
        video.PreloadVideo();
    }
}
