using System.Net.NetworkInformation;
using Loom.Frames;
using Loom.Signals;
using R3;
using Tilewake.Messages;
using Tilewake.Ui.Framework;
using Tilewake.Ui.Screens;

namespace Tilewake.Services;

public interface INetworkService
{
    bool IsInternetReachable { get; }
}

public sealed class NetworkService : INetworkService
{
    public bool IsInternetReachable => NetworkInterface.GetIsNetworkAvailable();
}

/// <summary>Without a store, the game shows theatre plays of its own instead of ads, and these need no network.</summary>
public sealed class EmulatorNetworkService : INetworkService
{
    public bool IsInternetReachable => true;
}

public interface IAdService
{
    /// <summary>Shows a video, or tells the player why there is none.</summary>
    /// <param name="onComplete">Called only if the player has watched the video to its end.</param>
    void ShowVideo(Action onComplete);
}

public sealed class AdService(IAdWrapper adWrapper, INetworkService network, SignalBus signalBus, FrameProviders frames)
    : IAdService, IDisposable
{
    const int Patience = 7;

    static readonly string Title = StringUtils.ToLocalizationPattern("text.error"),
        Message = StringUtils.ToLocalizationPattern("error.message.no_ads"), Wait = StringUtils.ToLocalizationPattern("text.wait");

    CompositeDisposable request = [];

    public void ShowVideo(Action onComplete)
    {
        if (!network.IsInternetReachable)
        {
            signalBus.OpenWindow<RequiredInternetWindow>(EWindowLayer.Local);
            return;
        }
        signalBus.Fire(new SignalOpenWaitingWindow(Wait));
        var running = request = [];
        void end(bool isWell)
        {
            running.Dispose();
            signalBus.CloseWindow<WaitingWindow>(EWindowLayer.Local);
            if (!isWell) signalBus.Fire(new SignalOpenErrorWindow(Title, Message));
        }
        // An open video has no time limit. A loaded one is about to open, and gets the same time once more
        bool isOpening = false;
        running.Add(Observable.Interval(TimeSpan.FromSeconds(Patience), frames.Timers).Where(_ => !adWrapper.IsVideoOpen).Subscribe(_ =>
        {
            if (isOpening || !adWrapper.IsVideoLoaded) end(false);
            isOpening = true;
        }));
        running.Add(adWrapper.PreloadAndShowVideo().Subscribe(_ => onComplete(), result => end(result.IsSuccess)));
    }

    public void Dispose() => request.Dispose();
}
