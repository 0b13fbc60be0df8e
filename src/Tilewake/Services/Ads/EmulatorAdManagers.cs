using Loom.Frames;
using R3;
using Serilog;
using Tilewake.Ui.Screens;

namespace Tilewake.Services;

/// <summary>How the replacement for ads behaves. Everything that can happen to a real ad can be tried out.</summary>
/// <param name="IsLoaded">Whether loading ends well.</param>
/// <param name="PreloadTime">In seconds.</param>
/// <param name="OpenTime">In seconds.</param>
/// <param name="IsOpen">Whether it appears.</param>
/// <param name="IsComplete">Whether it counts as seen at its end.</param>
public sealed record EmulatorAdSettings(bool IsLoaded, float PreloadTime, float OpenTime, bool IsOpen, bool IsComplete);

public interface IEmulatorAdSettings
{
    EmulatorAdSettings Video { get; }
    EmulatorAdSettings Interstitial { get; }
}

/// <summary>The desktop version has no ad network. It shows a play of the travelling theatre instead of an ad.</summary>
public sealed class EmulatorAdManager(EmulatorAdBannerManager banner, EmulatorAdInterstitialManager interstitial,
    EmulatorAdVideoManager video) : AAdManager(banner, interstitial, video);

public sealed class EmulatorAdBannerManager : IAdBannerManager
{
    public void ShowBanner() => Log.Information("[EmulatorAdBannerManager] Show banner");
    public void HideBanner() => Log.Information("[EmulatorAdBannerManager] Hide banner");
}

public sealed class EmulatorAdVideoManager(IEmulatorAdSettings settings, FrameProviders frames, ITheatre theatre)
    : EmulatorAdManagerBase(settings.Video, frames, theatre), IAdVideoManager
{
    public Observable<EAdVideoState> OnStateChanged => States;
}

/// <summary>The same play, but without a reward.</summary>
public sealed class EmulatorAdInterstitialManager(IEmulatorAdSettings settings, FrameProviders frames, ITheatre theatre)
    : EmulatorAdManagerBase(settings.Interstitial, frames, theatre), IAdInterstitialManager
{
    public Observable<EAdInterstitialState> OnStateChanged =>
        States.Where(state => state != EAdVideoState.Complete).Select(state => (EAdInterstitialState)state);
}

public abstract class EmulatorAdManagerBase(EmulatorAdSettings settings, FrameProviders frames, ITheatre theatre) : IAdManagerBase
{
    readonly Subject<Unit> initialized = new();

    protected Subject<EAdVideoState> States { get; } = new();
    public bool IsLoaded { get; private set; }
    public Observable<Unit> OnInitialized => initialized;

    public void Initialize() => Observable.NextFrame(frames.Update).Subscribe(_ => initialized.OnNext(default));

    public void Preload() => After(settings.PreloadTime, () =>
    {
        IsLoaded = true;
        States.OnNext(settings.IsLoaded ? EAdVideoState.Loaded : EAdVideoState.Fail);
    });

    public void Show() => After(settings.OpenTime, () =>
    {
        IsLoaded = false;
        States.OnNext(settings.IsOpen ? EAdVideoState.Open : EAdVideoState.OpenFail);
        if (settings.IsOpen) theatre.Play(Over);
    });

    void Over(bool wasSeen)
    {
        if (wasSeen && settings.IsComplete) States.OnNext(EAdVideoState.Complete);
        States.OnNext(EAdVideoState.Close);
    }

    void After(float seconds, Action action) => Observable.Timer(TimeSpan.FromSeconds(seconds), frames.Timers).Subscribe(_ => action());
}
