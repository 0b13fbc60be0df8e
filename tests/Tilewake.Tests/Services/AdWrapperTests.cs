/*
 * Puts a hand-driven ad network behind the wrappers of the game: the tests send its states through
 * subjects and compare what it was asked to do and what the caller heard. Time passes only when
 * Run steps the frame loop, so pauses and time limits need no real waiting. AdVideoWrapper must be
 * initialized before Ready fires, because a Subject keeps nothing for those who subscribe later.
 * The last tests put AdService and the installer on top of the same network.
 */
using Autofac;
using Loom.Frames;
using Loom.Signals;
using R3;
using Tilewake.Messages;
using Tilewake.Services;
using Tilewake.Ui.Framework;
using Tilewake.Ui.Screens;

namespace Tilewake.Tests.Services;

public sealed class AdWrapperTests
{
    /// <summary>
    /// Asked keeps the requests in their order. IsLoaded stays false, so the wrapper can learn of a
    /// loaded video only from the states.
    /// </summary>
    sealed class Network : AAdManager, IAdVideoManager
    {
        public readonly Subject<EAdVideoState> States = new();
        public readonly Subject<Unit> Ready = new();
        public readonly List<string> Asked = [];

        public bool IsLoaded => false;
        Observable<Unit> IAdManagerBase.OnInitialized => Ready;
        public Observable<EAdVideoState> OnStateChanged => States;
        void IAdManagerBase.Initialize() { }
        public void Preload() => Asked.Add("load");
        public void Show() => Asked.Add("show");
    }

    /// <summary>
    /// xUnit creates the class anew for each test, so the loop, the network and both lists start
    /// fresh.
    /// </summary>
    readonly FrameLoop loop = new();
    readonly FrameProviders frames;
    readonly Network network = new();
    readonly AdVideoWrapper video;
    readonly List<string> heard = [];

    public AdWrapperTests()
    {
        frames = new(loop);
        video = new(frames, network);
    }

    /// <summary>
    /// Notes each reward, and then how the request ended: "over" for success, otherwise the message
    /// of the error. Disposing the result cancels the request.
    /// </summary>
    IDisposable Watch() => video.PreloadAndShowVideo().Subscribe(_ => heard.Add("reward"),
        result => heard.Add(result.IsSuccess ? "over" : result.Exception.Message));

    void Send(params ReadOnlySpan<EAdVideoState> states)
    {
        foreach (var state in states) network.States.OnNext(state);
    }

    /// <summary>
    /// Steps the loop once for each frame of the given time; a broken part of a frame counts as a
    /// whole one.
    /// </summary>
    void Run(float seconds)
    {
        for (int i = 0; i < seconds * Clock.FramesPerSecond; i++) loop.Step();
    }

    [Fact]
    public void A_video_that_is_requested_too_early_plays_as_soon_as_it_is_loaded()
    {
        video.Initialize();
        using var first = Watch();
        // The network is not ready yet, so the request waits in the wrapper and nothing is asked.
        Assert.Empty(network.Asked);
        network.Ready.OnNext(default);
        // A second request while the first one waits ends at once without a reward, and disposing
        // it leaves the first one alone.
        using (Watch()) Assert.Equal(["over"], heard);
        // Loaded starts the waiting video, Complete brings the reward, and Close ends the request
        // and loads the next video.
        Send(EAdVideoState.Loaded, EAdVideoState.Open, EAdVideoState.Complete, EAdVideoState.Close);
        Assert.Equal(["over", "reward", "over"], heard);
        Assert.Equal(["load", "show", "load"], network.Asked);
    }

    [Fact]
    public void After_a_cancelled_request_the_video_is_kept_for_the_next_one()
    {
        video.Initialize();
        network.Ready.OnNext(default);
        // The caller leaves while the video is loading, so Loaded finds nobody waiting and must
        // not show it.
        Watch().Dispose();
        Send(EAdVideoState.Loaded);
        Assert.Equal((true, 1), (video.IsVideoLoaded, network.Asked.Count));
        // The kept video is shown without another load; only its failure to open asks for a new
        // one.
        using var next = Watch();
        Send(EAdVideoState.OpenFail);
        Assert.Equal(["[AdVideoWrapper] Open fail"], heard);
        Assert.Equal(["load", "show", "load"], network.Asked);
    }

    [Fact]
    public void Each_failure_in_a_row_doubles_the_pause()
    {
        video.Initialize();
        network.Ready.OnNext(default);
        using var caller = Watch();
        // Looks 0.2 seconds before and after the end of the pause. For a pause of 2 there must be
        // no new request at 1.8 seconds and exactly one at 2.2.
        void fail(float pause)
        {
            int asked = network.Asked.Count;
            Send(EAdVideoState.Fail);
            Run(pause - 0.2f);
            Assert.Equal(asked, network.Asked.Count);
            Run(0.4f);
            Assert.Equal(asked + 1, network.Asked.Count);
        }
        fail(1);
        fail(2);
        fail(4);
        // A video that did load ends the row of failures, so the next pause is 1 again and not 8.
        Send(EAdVideoState.Loaded, EAdVideoState.Close);
        fail(1);
        Assert.Equal("[AdVideoWrapper] Fail load", heard[0]);
    }

    /// <summary>The player waits only some seconds for a video to load and to open, but the video itself may be longer.</summary>
    [Theory]
    [InlineData(1, 1, "reward")]
    [InlineData(6, 3, "reward")]
    [InlineData(6, 30, "error")]
    [InlineData(30, 1, "error")]
    public void The_player_waits_some_seconds_for_a_video_and_sees_it_to_its_end(float loading, float opening, string expected)
    {
        var signals = new SignalBus().Declare<SignalAdError>().Declare<SignalOpenWaitingWindow>(optional: true)
            .Declare<SignalOpenErrorWindow>().Declare<SignalCloseThisWindow>(EWindowLayer.Local, optional: true);
        signals.Subscribe<SignalOpenErrorWindow>(_ => heard.Add("error"));
        using var ads = new AdService(new AdWrapper(signals, new(), new(frames), video), new EmulatorNetworkService(), signals, frames);
        video.Initialize();
        network.Ready.OnNext(default);
        ads.ShowVideo(() => heard.Add("reward"));
        Run(loading);
        Send(EAdVideoState.Loaded);
        Run(opening);
        Send(EAdVideoState.Open);
        // These 40 seconds are longer than the waits of 30 that end in an error above, so the
        // limit must stop counting once the video is open.
        Run(40);
        Send(EAdVideoState.Complete, EAdVideoState.Close);
        Run(10);
        // Exactly one entry may stand here: a video that comes after the error must not bring a
        // reward as well.
        Assert.Equal([expected], heard);
    }

    /// <summary>
    /// Belongs to two stores and registers one network under all of its interfaces, so requests and
    /// states meet in the same object.
    /// </summary>
    sealed class OwnNetwork(IBuildSetting setting, Network network) : AAdStoreInstaller(EStoreType.Amazon | EStoreType.Huawei, setting)
    {
        protected override void Load(ContainerBuilder builder) => builder.RegisterInstance(network).AsImplementedInterfaces();
    }

    /// <summary>
    /// Huawei is one of the stores of OwnNetwork, so its network gets the request. The editor is
    /// not, so the emulated ads take over and the network hears nothing.
    /// </summary>
    [Theory]
    [InlineData(EStoreType.Huawei, "load")]
    [InlineData(EStoreType.Editor, "")]
    public void A_store_with_a_network_of_its_own_brings_it(EStoreType store, string asked)
    {
        var builder = new ContainerBuilder();
        builder.RegisterInstance(frames);
        builder.RegisterInstance(new SignalBus().Declare<SignalAdError>());
        builder.RegisterInstance<ITheatre>(new Theatre());
        builder.RegisterInstance<IEmulatorAdSettings>(new FilmTable(new(true, 0, 0, true, true), new(true, 0, 0, true, true), []));
        builder.RegisterModule(new AdInstaller(new OwnNetwork(new BuildSetting(EBuildType.Release, store), network)));
        using var container = builder.Build();
        var ads = container.Resolve<IAdWrapper>();
        ((IInitializable)ads).Initialize();
        ads.PreloadInterstitial();
        network.Ready.OnNext(default);
        Run(1);
        Assert.Equal(asked, string.Join(' ', network.Asked));
        // Emulated ads are loaded by now, while the network was asked but has never sent Loaded.
        Assert.Equal(asked == "", ads.IsVideoLoaded);
        Assert.Equal(asked == "", ads.IsInterstitialLoaded);
    }

    /// <summary>
    /// Ends each film at once with success, so nothing has to be drawn or waited for.
    /// </summary>
    sealed class Theatre : ITheatre
    {
        public bool IsPlaying => false;
        public void Play(Action<bool> over) => over(true);
    }
}
