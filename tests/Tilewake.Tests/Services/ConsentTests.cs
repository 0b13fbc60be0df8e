/*
 * Drives SdkConsentDialogService with a network whose events and answers the tests give by hand.
 * The constructor brings the service to the point where the network is initialized and the first
 * dialog is loading. Each test then fires the events in a chosen order, steps the frame loop where
 * the service waits for it, and compares what was told.
 */
using Loom.Frames;
using R3;
using Tilewake.Services;

namespace Tilewake.Tests.Services;

public sealed class ConsentTests
{
    /// <summary>
    /// Only counts the calls to load and show; loading, failing and closing happen when a test
    /// fires the subject. A dialog is due as long as the status is Unknown, its value at the start.
    /// </summary>
    sealed class Network : IConsentSdk
    {
        public readonly Subject<Unit> Initialized = new(), Loaded = new(), Dismissed = new();
        public readonly Subject<string> Failed = new();
        public int Loads, Shows;

        public bool IsInitialized => false;
        public Observable<Unit> OnInitialized => Initialized;
        public bool ShouldShowConsentDialog => CurrentConsentStatus == EConsentStatus.Unknown;
        public EConsentStatus CurrentConsentStatus { get; set; }
        public bool IsConsentDialogReady { get; set; }
        public void LoadConsentDialog() => Loads++;
        public Observable<Unit> OnConsentDialogLoaded => Loaded;
        public Observable<string> OnConsentDialogFailed => Failed;
        public void ShowConsentDialog() => Shows++;
        public Observable<Unit> OnConsentDialogDismissed => Dismissed;
    }

    readonly FrameLoop loop = new();
    readonly Network network = new();
    readonly SdkConsentDialogService service;
    readonly List<string> told = [];

    public ConsentTests()
    {
        service = new(network, new FrameProviders(loop));
        // Subscribed before Initialize, so that no failure of the first load is missed.
        service.OnConsentLoadFailed.Subscribe(reason => told.Add(reason));
        service.Initialize();
        network.Initialized.OnNext(default);
    }

    [Theory]
    [InlineData(EConsentStatus.Consented, "given")]
    [InlineData(EConsentStatus.Denied, "refused")]
    public void The_dialog_is_ready_before_the_game_asks_for_it(EConsentStatus answer, string expected)
    {
        Assert.Equal(1, network.Loads);
        service.LoadDialog().Take(1).Subscribe(_ => told.Add("loaded"));
        // The dialog is already loading since the start, so this request joins it instead of
        // starting a second load.
        Assert.Equal(1, network.Loads);
        network.Loaded.OnNext(default);
        service.ShowDialog().Take(1).Subscribe(isGiven => told.Add(isGiven ? "given" : "refused"));
        // The status is still Unknown when the dialog closes. A service that read it right here
        // would miss the answer, so it has to wait for a later frame.
        network.Dismissed.OnNext(default);
        // The network stores the answer only after its dialog was closed
        network.CurrentConsentStatus = answer;
        loop.Step();
        loop.Step();
        Assert.Equal(["loaded", expected], told);
    }

    [Fact]
    public void A_dialog_that_failed_is_loaded_again_and_who_has_answered_sees_none()
    {
        // After a failure no load is running, so LoadDialog must start another one, the second in
        // all.
        network.Failed.OnNext("offline");
        service.LoadDialog().Take(1).Subscribe(_ => told.Add("loaded"));
        Assert.Equal(2, network.Loads);
        network.CurrentConsentStatus = EConsentStatus.Consented;
        // The network never fires Loaded in this test. The subscriber above still hears "loaded",
        // since no dialog is needed once an answer is known.
        service.LoadDialog();
        service.ShowDialog().Take(1).Subscribe(isGiven => told.Add(isGiven ? "given" : "refused"));
        loop.Step();
        loop.Step();
        Assert.Equal(["offline", "loaded", "given"], told);
        // ShowDialog gives the stored answer without opening anything.
        Assert.Equal(0, network.Shows);
    }
}
