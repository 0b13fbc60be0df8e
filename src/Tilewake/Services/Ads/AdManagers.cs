using R3;

namespace Tilewake.Services;

/// <summary>What happens to a rewarded video. <see cref="Complete"/>: it was seen to its end.</summary>
public enum EAdVideoState { None, Fail, Loaded, OpenFail, Open, Close, Complete }

/// <summary>The states of an ad between two screens, with the same numbers as <see cref="EAdVideoState"/>.</summary>
public enum EAdInterstitialState { None, Fail, Loaded, OpenFail, Open, Close }

public interface IAdManagerBase
{
    bool IsLoaded { get; }
    Observable<Unit> OnInitialized { get; }
    void Initialize();
    void Preload();
    void Show();
}

public interface IAdVideoManager : IAdManagerBase
{
    Observable<EAdVideoState> OnStateChanged { get; }
}

public interface IAdInterstitialManager : IAdManagerBase
{
    Observable<EAdInterstitialState> OnStateChanged { get; }
}

public interface IAdBannerManager
{
    void ShowBanner();
    void HideBanner();
}

/// <summary>An ad network. A format that it doesn't have is null.</summary>
public interface IAdManager
{
    IAdBannerManager? Banner { get; }
    IAdInterstitialManager? Interstitial { get; }
    IAdVideoManager? Video { get; }
    Observable<Unit> OnInitialized { get; }
    Observable<string> OnError { get; }
    void Initialize();
}

/// <summary>A network that is ready as soon as it is initialized.</summary>
public abstract class AAdManager(IAdBannerManager? banner = null, IAdInterstitialManager? interstitial = null,
    IAdVideoManager? video = null) : IAdManager
{
    public IAdBannerManager? Banner => banner;
    public IAdInterstitialManager? Interstitial => interstitial;
    public IAdVideoManager? Video => video;

    protected Subject<Unit> InitializedCommand { get; } = new();
    protected Subject<string> ErrorCommand { get; } = new();
    public Observable<Unit> OnInitialized => InitializedCommand;
    public Observable<string> OnError => ErrorCommand;

    public virtual void Initialize() => InitializedCommand.OnNext(default);
}

/// <summary>The network of ads has a fault. Nothing subscribes to this: AdWrapper logs the fault.</summary>
public readonly record struct SignalAdError(string Error);
