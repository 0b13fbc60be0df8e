/*
 * Checks on which launches a player is asked for a review, and when the web page takes the place
 * of the store's dialog. xUnit makes a new instance for each case, so prefs, host and signals are
 * shared within one case and fresh in the next. Launch stands for one start of the game: each call
 * builds a new service over the same prefs, which carry the counters from launch to launch. The
 * Google case steps a frame loop by hand, so no real time passes.
 */
using Loom.Frames;
using Loom.Signals;
using R3;
using Tilewake.Messages;
using Tilewake.Services;

namespace Tilewake.Tests.Services;

/// <summary>How often the game asks the player for a review or other favours.</summary>
public sealed class PromptTests
{
    const string Page = "https://example.org/game";

    readonly InMemoryPlayerPrefsManager prefs = new();
    readonly HeadlessHost host = new();
    readonly SignalBus signals = new SignalBus().Declare<SignalOpenRateUsWindow>();

    /// <summary>
    /// The page is passed in the third place, which the Amazon wrapper reads; the Google test below
    /// fills the first place instead.
    /// </summary>
    AppReviewService Launch(string page, int after, int attempts)
    {
        var service = new AppReviewService(new AmazonAppReviewWrapper(signals, host, new("", "", page, "")), prefs, new(after, attempts));
        service.Initialize();
        return service;
    }

    /// <summary>
    /// With after 3 and attempts 2, launches 3 and 6 ask, and then the attempts are used up.
    /// </summary>
    [Theory]
    [InlineData(Page, 3, 2, "..x..x....")]
    [InlineData(Page, 1, 3, "xxx.......")]
    [InlineData("", 1, 3, "..........")]
    public void A_review_is_asked_for_with_every_so_many_launches(string page, int after, int attempts, string expected)
    {
        string asked = string.Concat(Enumerable.Range(0, 10).Select(_ => Launch(page, after, attempts).NeedAppReview ? 'x' : '.'));
        Assert.Equal(expected, asked);
        // Without a page launches are not counted, so the first version with a page starts at 0
        if (page == "") Assert.Equal(0, prefs.GetInt("AppReview.Attempts.Counter", 0));
    }

    [Fact]
    public void Who_has_rated_is_never_asked_again()
    {
        Launch(Page, 1, 5).ReviewComplete();
        Assert.False(Launch(Page, 1, 5).NeedAppReview);
    }

    /// <summary>
    /// Plays the store: the information arrives after the given seconds of frame time, and null
    /// stands for a request that failed.
    /// </summary>
    sealed class Dialog(string? information, float time, bool opens, FrameProviders frames) : IReviewManager
    {
        public Observable<string?> RequestReviewFlow() =>
            Observable.Timer(TimeSpan.FromSeconds(time), frames.Timers).Select(_ => information);
        public Observable<bool> LaunchReviewFlow(string information) => Observable.Return(opens);
    }

    [Theory]
    [InlineData("ready", 1, true, false)]
    [InlineData("ready", 1, false, true)]
    [InlineData("ready", 9, true, true)]
    [InlineData(null, 1, true, true)]
    public void The_page_opens_where_the_stores_own_dialog_does_not(string? information, float time, bool opens, bool opensPage)
    {
        var loop = new FrameLoop();
        var frames = new FrameProviders(loop);
        var dialog = new Dialog(information, time, opens, frames);
        var wrapper = new GoogleAppReviewSDKGEqual21Wrapper(signals, host, new(Page, "", "", ""), dialog, frames);
        int answers = 0;
        using var request = wrapper.RequestReview().Subscribe(_ => answers++);
        // Ten seconds reach past the answer that comes after nine, so a late second answer would
        // be counted, too.
        for (int i = 0; i < 10 * Clock.FramesPerSecond; i++) loop.Step();
        Assert.Equal(1, answers);
        // Running the command at once plays a player who agrees. The subscription has to exist
        // before LaunchReview, because the pages are checked without another step of the loop.
        using var rating = signals.Subscribe<SignalOpenRateUsWindow>(signal => signal.RateUsCommand());
        wrapper.LaunchReview().Subscribe();
        Assert.Equal(opensPage ? [Page] : [], host.Pages);
    }

    [Theory]
    [InlineData(Page, true)]
    [InlineData("http://example.org", true)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("javascript:alert(1)", false)]
    [InlineData("--help", false)]
    public void Only_pages_of_the_web_are_opened(string address, bool isPage) => Assert.Equal(isPage, WebPage.IsAddress(address));
}
