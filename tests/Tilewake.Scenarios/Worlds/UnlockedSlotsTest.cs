/*
 * Checks how slots for worlds are unlocked by watching plays to the end, and how the player is
 * told when none can be shown. `OpenWorlds` leads to the slots, `Watch` runs one play, and
 * `WaitForWindow` waits for the window that follows. `RunGame` is called again inside a test to
 * act as a restart, after which the locks must come from what was kept.
 */
using Tilewake.Services;
using Tilewake.Ui.Framework;
using Tilewake.Ui.Screens;

namespace Tilewake.Scenarios;

/// <summary>Slots for worlds are unlocked by watching plays.</summary>
public sealed class UnlockedSlotsTest : AGameTest
{
    protected override void SubstituteResources() => Mock.MapWithSize(32);

    /// <summary>
    /// Looked up on each use, so after another `RunGame` it belongs to the new game.
    /// </summary>
    IWorldSlotsService Slots => Get<IWorldSlotsService>();

    /// <summary>
    /// The window's name may already match while the play still runs, so both conditions are needed
    /// before a button is pressed.
    /// </summary>
    void WaitForWindow(string name, float seconds) =>
        WaitFor(name, () => Get<IWindowState>().CurrentWindowName == name && !Get<ITheatre>().IsPlaying, seconds);

    void OpenWorlds()
    {
        Press("[MenuView] Button - Menu");
        Press("[MenuView] Button - Worlds");
    }

    void Watch(bool toTheEnd)
    {
        Press("[UnlockWorldSlotByAdsView] Button - View");
        WaitFor("The curtain rises", () => Get<ITheatre>().IsPlaying, 3);
        // The world must stand still during a play: the clock is read once the curtain is up and
        // must show exactly the same time after the wait.
        double worldTime = Game.Loop.Clock.Time;
        Wait(4);
        Assert.Equal(worldTime, Game.Loop.Clock.Time);
        // Either waits for the play to finish by itself or closes it early, which must not count
        // as watched.
        if (toTheEnd) WaitFor("The curtain falls", () => !Get<ITheatre>().IsPlaying, 12);
        else Get<TheatreView>().CloseButton.Press();
        SkipFrames(2);
    }

    [Fact]
    public void Who_watches_plays_to_the_end_gets_a_place_for_a_world()
    {
        RunGame();
        OpenWorlds();
        // Whichever locked slot the player chooses, it is the first one that gets unlocked
        Press("[SelectWorldView] Button - WorldItem5");
        Watch(toTheEnd: false);
        // Slot 3 is the first locked one, and the play that was broken off adds nothing to its
        // count.
        Assert.Equal(0, Slots.WatchedFor(3));
        WaitForWindow(WindowNames.UNLOCK_WORLD_SLOT_BY_ADS, 1);
        Watch(toTheEnd: true);
        WaitForWindow(WindowNames.SELECT_WORLD, 1);

        Press("[SelectWorldView] Button - WorldItem3");
        Press("[SaveLoadView] Button - Save");
        WaitFor("World saved", () => Get<ISaveOrLoadWorldService>().HasProgress(3), 10);
        WaitForWindow(WindowNames.SAVE_LOAD_WORLD, 5);
        Get<SaveLoadView>().CloseButton.Press();

        Press("[SelectWorldView] Button - WorldItem4");
        Watch(toTheEnd: true);
        WaitForWindow(WindowNames.UNLOCK_WORLD_SLOT_BY_ADS, 1);
        // Slot 3 opened after a single play, but slot 4 needs two, so one play leaves it locked
        // with a count of 1.
        Assert.Equal((1, 2, true), (Slots.WatchedFor(4), Slots.NeedWatchedFor(4), Slots.IsSlotLocked(4)));

        RunGame();
        // After the restart slots 0 to 3 are open. Slot 4 is still locked in spite of its one
        // play, and so is slot 5.
        Assert.Equal([false, false, false, false, true, true], Enumerable.Range(0, 6).Select(Slots.IsSlotLocked));
    }

    /// <summary>
    /// Older versions had no locked slots, so a slot that holds a world counts as unlocked, even after that world is removed.
    /// </summary>
    [Fact]
    public void A_place_that_holds_a_world_stays_open_for_good()
    {
        RunGame();
        bool isSaved = false;
        Get<ISaveOrLoadWorldService>().SaveProgress(5, done => isSaved = done);
        WaitFor("World saved", () => isSaved, 5);
        // Starts once with the world still in slot 5. The world is removed only after that, so at
        // the last start the open slot cannot be explained by its content.
        RunGame();
        Get<ISaveOrLoadWorldService>().RemoveProgress(5);
        SkipFrames(5);
        RunGame();
        // The range covers slots 3, 4 and 5. Slot 5 is open while the two before it stay locked,
        // so holding a world opens that slot alone.
        Assert.Equal([true, true, false], Enumerable.Range(3, 3).Select(Slots.IsSlotLocked));
    }

    sealed class Offline : INetworkService
    {
        public bool IsInternetReachable => false;
    }

    sealed record Ads(EmulatorAdSettings Video) : IEmulatorAdSettings
    {
        public EmulatorAdSettings Interstitial => Video;
    }

    /// <summary>
    /// The three cases are no connection, an ad that fails to load, and one that needs 60 seconds.
    /// The wait below lasts 8, so in the last case the error must appear long before loading could
    /// end.
    /// </summary>
    [Theory]
    [InlineData(true, true, 0.5f, WindowNames.REQUIRED_INTERNET), InlineData(false, false, 0.5f, WindowNames.ERROR)]
    [InlineData(false, true, 60, WindowNames.ERROR)]
    public void Who_cannot_watch_is_told_why(bool isOffline, bool isLoaded, float loadingTime, string window)
    {
        if (isOffline) ResourceSubstitute.ReplaceSubstitute<INetworkService, Offline>();
        ResourceSubstitute.ReplaceSubstitute<IEmulatorAdSettings>(new Ads(new(isLoaded, loadingTime, 0.1f, true, true)));
        RunGame();
        OpenWorlds();
        Press("[SelectWorldView] Button - WorldItem3");
        Press("[UnlockWorldSlotByAdsView] Button - View");
        // Any name other than `ERROR` is taken as the internet window, so a case with a third
        // window needs its own branch here.
        bool isOpen(string name) => name == WindowNames.ERROR ? Get<ErrorView>().IsShow : Get<RequiredInternetView>().IsShow;
        WaitFor(window, () => isOpen(window), 8);
        SkipFrames(2);
        // The waiting view must not stay behind the message, and a failed attempt must not count
        // as a watched play.
        Assert.False(Get<WaitingView>().IsShow);
        Assert.Equal(0, Slots.WatchedFor(3));
    }
}
