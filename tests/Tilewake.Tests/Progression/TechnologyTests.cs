/*
 * Plays through the technology tree in a running game: GameFixture starts it, a test marks
 * technologies as learned through ITechnologiesState or presses buttons, and then reads services,
 * views and coins. The loops ask GetTechnologyToLearn for the next technology until it gives null
 * or the era has changed; learning the last one of an era is what moves state.Era on. Screens
 * follow only while frames run, so Run stands between an action and a look at what moves. The last
 * test needs no game and reads a small table of its own.
 */
using Loom.Ui;
using Tilewake.Messages;
using Tilewake.Ui.Screens;

namespace Tilewake.Tests.Progression;

public sealed class TechnologyTests
{
    /// <summary>
    /// The ids must match the rows of the game's technology table, where shelter is learned first
    /// and drums open after it.
    /// </summary>
    static readonly TechnologyId shelter = new(1), storage = new(2), drums = new(3), elders = new(8);

    /// <summary>
    /// The same check runs twice: in the game that learned the technologies, and in a new game that
    /// has only the folder to know them from.
    /// </summary>
    [Fact]
    public void What_is_learned_counts_at_once_and_after_the_next_start()
    {
        string folder = Directory.CreateTempSubdirectory("tilewake").FullName;
        try
        {
            // This block disposes the first game before the second one opens the same folder.
            using (var first = new GameFixture(folder: folder).Enter())
            {
                var technologies = first.Get<ITechnologyService>();
                var state = first.Get<ITechnologiesState>();
                Assert.Equal(ETechnologyState.Closed, technologies.GetTechnologyState(EEraType.Prehistoric, drums));
                Assert.Equal(shelter, technologies.GetTechnologyToLearn());
                // Drums are closed before this call and opened after it, so learning shelter alone
                // must change the state of its successor at once.
                state.SetLearned(shelter);
                Assert.Equal(ETechnologyState.Opened, technologies.GetTechnologyState(EEraType.Prehistoric, drums));
                state.SetLearned(drums);
                check(first);
                first.Run(2);
            }
            // Nothing is learned in this game, so the check can hold only through what the first
            // one stored.
            using var second = new GameFixture(folder: folder).Enter();
            check(second);
        }
        finally { Directory.Delete(folder, recursive: true); }

        // Each pair has one thing that is unlocked and one that is not: level 0 against level 1 of
        // the hut, Accelerating against Blessing. A game that unlocks everything would fail here,
        // just like one that unlocks nothing.
        static void check(GameFixture game)
        {
            Assert.True(game.Get<IAvailableBuildingManager>().IsUpgradeAvailable(EObjectType.HumanHut, 0));
            Assert.False(game.Get<IAvailableBuildingManager>().IsUpgradeAvailable(EObjectType.HumanHut, 1));
            Assert.Equal(ELockType.None, game.Get<IToolLockService>().GetLockType(EToolType.Accelerating));
            Assert.Equal(ELockType.Technology, game.Get<IToolLockService>().GetLockType(EToolType.Blessing));
        }
    }

    /// <summary>
    /// Enum.GetValues gives the eras by their numbers, so the order of the enum has to be the order
    /// of play.
    /// </summary>
    [Fact]
    public void Each_era_can_be_learned_to_its_end_and_the_next_begins()
    {
        using var fixture = new GameFixture().Enter();
        var technologies = fixture.Get<ITechnologyService>();
        var state = fixture.Get<ITechnologiesState>();
        var eras = fixture.Get<IEraService>();
        foreach (var era in Enum.GetValues<EEraType>())
        {
            // This list is taken before the era is learned and then filled up with the
            // technologies of the era, so it says what must be known at the end of this round.
            var known = technologies.GetLearnedTechnologies();
            fixture.Get<ITechnologyDatabase>().GetEraTechnologies(era, known);
            // Nothing here sets the era. From the second round on, it is right only if learning
            // the last technology of the round before has moved it on.
            Assert.Equal(era, state.Era.Value);
            while (state.Era.Value == era && technologies.GetTechnologyToLearn() is { } next) state.SetLearned(next);
            // Sets are compared, as the order of learning may differ from the order in the table.
            Assert.Equal(known.ToHashSet(), technologies.GetLearnedTechnologies().ToHashSet());
        }
        Assert.Equal(ETechnologyState.Learned, eras.GetEraState(EEraType.Medieval));
        // After all eras every tool is unlocked
        Assert.All(Enum.GetValues<EToolType>(), tool => Assert.Equal(ELockType.None, fixture.Get<IToolLockService>().GetLockType(tool)));
    }

    /// <summary>
    /// The era can be worked out from the learned technologies, so losing it alone must not throw
    /// the player back.
    /// </summary>
    [Fact]
    public void Without_the_file_of_the_era_the_player_goes_on_where_he_was()
    {
        using var fixture = new GameFixture().Enter();
        var technologies = fixture.Get<ITechnologyService>();
        var state = fixture.Get<ITechnologiesState>();
        while (state.Era.Value < EEraType.EMedieval) state.SetLearned(technologies.GetTechnologyToLearn()!.Value);
        // Only the era falls back to the first one; the learned technologies stay, as after a
        // start that finds no stored era.
        state.Era.Value = EEraType.Prehistoric;
        // The service is fetched by its class to run its start again, which has to find EMedieval
        // from the technologies alone.
        fixture.Get<EraService>().Initialize();
        Assert.Equal(EEraType.EMedieval, state.Era.Value);
    }

    [Fact]
    public void A_completed_era_is_celebrated_once_and_holds_up_no_click()
    {
        using var fixture = new GameFixture().Enter();
        var state = fixture.Get<ITechnologiesState>();
        var technologies = fixture.Get<ITechnologyService>();
        var view = fixture.Get<TechnologiesView>();
        // Collects the eras in the order of their signals; a second signal for one era would make
        // the list too long for the comparison at the end.
        var completed = new List<EEraType>();
        fixture.Get<Loom.Signals.SignalBus>().Subscribe<SignalEraCompleted>(signal => completed.Add(signal.Era));
        var items = view.TechnologiesScrollView.Pages[0].TechnologyItemViewList;
        // The window is opened before the era ends, so that its items are on the screen when the
        // celebration begins.
        fixture.Press("[MenuView] Button - Technologies");
        fixture.Run(1);
        while (state.Era.Value == EEraType.Prehistoric && technologies.GetTechnologyToLearn() is { } next) state.SetLearned(next);
        fixture.Run(3);
        // An item larger than 1 shows that the celebration is still running, which the next two
        // presses need: they must work in the middle of it.
        Assert.Contains(items, item => item.Scale > 1);
        Assert.True(fixture.Press("[EraHintPopUpView] Button - Era"));
        // The button of the hint has turned the page from Prehistoric to the era after it.
        Assert.Equal(EEraType.Primal, view.TechnologiesScrollView.VisibleEraObservable.CurrentValue);
        Assert.True(fixture.Press("[TechnologiesView] Button - Close"));
        // The window is closed by now, but the celebration must still come to its end and leave
        // each item at exactly its normal size.
        fixture.Run(100);
        Assert.All(items, item => Assert.Equal(1, item.Scale));

        // Nothing comes after the last era, but it is completed like the others
        view.TechnologiesScrollView.SetEraVisible(EEraType.Medieval, isAnimated: false);
        while (technologies.GetTechnologyToLearn() is { } next) state.SetLearned(next);
        Assert.Equal(Enum.GetValues<EEraType>(), completed);
        // The button leads to the next era, so the page of the last one has none.
        Assert.False(view.EraHintPopUpView.EraButton.IsActive);
    }

    /// <summary>
    /// Compares what the hint shows for different pages and eras of the player. The three values
    /// are the button, the hint text and the notice that more is coming soon.
    /// </summary>
    [Fact]
    public void Who_lives_in_the_last_era_is_promised_no_next_one()
    {
        using var fixture = new GameFixture().Enter();
        var technologies = fixture.Get<ITechnologyService>();
        var state = fixture.Get<ITechnologiesState>();
        var view = fixture.Get<TechnologiesView>();
        var parts = view.EraHintPopUpView;
        fixture.Press("[MenuView] Button - Technologies");
        // Stops at the first technology of the given era. Null names no era, so the loop then ends
        // only when nothing is left to learn.
        void learnUntil(EEraType? era)
        {
            while (state.Era.Value != era && technologies.GetTechnologyToLearn() is { } next) state.SetLearned(next);
        }
        (bool HasButton, bool HasHint, bool IsEnd) turnTo(EEraType page)
        {
            // The page turns with its animation, and the frames after it let the old hint fade out
            // before the values are read.
            view.TechnologiesScrollView.SetEraVisible(page, isAnimated: true);
            fixture.Run(30);
            // The hint is hidden through the opacity of its parent, so IsActive of the text alone
            // would not tell whether it can be seen.
            return (parts.EraButton.IsActive, parts.HintText.Parent!.Opacity > 0, parts.ComingSoonText.IsActive);
        }

        learnUntil(EEraType.EMedieval);
        Assert.Equal((true, true, false), turnTo(EEraType.Medieval));
        // The player now lives in the last era: the page before it still points onward, while its
        // own page shows neither a hint nor the notice, as there is still something to learn.
        learnUntil(EEraType.Medieval);
        Assert.Equal((true, true, false), turnTo(EEraType.EMedieval));
        // The hint of the page before ends, too
        Assert.Equal((false, false, false), turnTo(EEraType.Medieval));
        // With the last era completed, its page shows the notice and nothing else.
        learnUntil(null);
        Assert.Equal((true, true, false), turnTo(EEraType.EMedieval));
        Assert.Equal((false, false, true), turnTo(EEraType.Medieval));
    }

    /// <summary>
    /// Learns the whole tree step by step and looks at the prices before each step, so that each
    /// technology is seen while it is open, together with its neighbours at that time.
    /// </summary>
    [Fact]
    public void In_the_smallest_window_nothing_covers_or_cuts_a_price()
    {
        using var fixture = new GameFixture().Enter();
        fixture.Host.ScreenSize = new(800, 520);
        var technologies = fixture.Get<ITechnologyService>();
        var state = fixture.Get<ITechnologiesState>();
        var pages = fixture.Get<TechnologiesView>().TechnologiesScrollView;
        fixture.Press("[MenuView] Button - Technologies");
        for (; technologies.GetTechnologyToLearn() is { } next; state.SetLearned(next))
        {
            // The page of the current era is shown without animation, so one frame is enough to
            // lay it out before rectangles are read.
            pages.SetEraVisible(state.Era.Value, isAnimated: false);
            fixture.Run(1);
            var items = pages.Pages[(int)state.Era.Value].TechnologyItemViewList.Where(item => item.IsActive).ToList();
            foreach (var item in items.Where(item => item.Data.State == ETechnologyState.Opened))
            {
                // Single demands that an item has exactly one Row among its children, the one with
                // the price; a second Row would make this line throw.
                var price = item.Children.OfType<Row>().Single().Rect;
                string place = $"{state.Era.Value}, {item.Data.Position}";
                // The common part equals the price only if the price lies wholly inside the pages.
                // If 10 of its 60 units stuck out, the common part would be 50 wide and differ.
                Assert.True(pages.Rect.Intersect(price) == price, $"{place}: the price is cut off");
                // Looks only at the siblings after the item in the list, the ones that can lie
                // over it; Skip(1) leaves out the item itself.
                var later = item.Parent!.Children.SkipWhile(other => other != item).Skip(1);
                Assert.False(later.Any(other => other.IsActive && other.Rect.Overlaps(price)), $"{place}: the price is covered");
            }
        }
    }

    [Fact]
    public void A_technology_is_bought_once_for_its_price()
    {
        using var fixture = new GameFixture().Enter();
        var coins = fixture.Get<IBalanceState>().Coins;
        var state = fixture.Get<ITechnologiesState>();
        // Fails with the name of the button if it can't be pressed, then runs on so that the
        // window it opens is there for the next press.
        void press(string button)
        {
            Assert.True(fixture.Press(button), button);
            fixture.Run(1);
        }
        // The sum is chosen for both purchases: shelter costs 20 and leaves 34, which is one coin
        // short of the 35 for storage.
        coins.AddForce(54);
        press("[MenuView] Button - Technologies");
        // The third place of the first page holds the technology that is learned first
        var tree = fixture.Get<TechnologiesView>().TechnologiesScrollView.Pages[0];
        tree.TechnologyItemViewList[2].Press();
        press("[BuyTechnologyView] Button - Buy");
        Assert.Equal((34, true), (coins.Value, state.IsLearned(shelter)));
        // A second press must find no button, or the technology would be paid for twice.
        Assert.False(fixture.Press("[BuyTechnologyView] Button - Buy"));

        tree.GetTechnologyView(new(0, 0)).Press();
        press("[BuyTechnologyView] Button - Buy");
        Assert.Equal((34, false), (coins.Value, state.IsLearned(storage)));
        // The purchase took nothing and taught nothing; instead, the other window names the
        // missing coin, 35 - 34 = 1.
        Assert.Equal("1", fixture.Get<BuyMoreCoinsView>().Amount.Text);

        // This technology can't be bought yet
        fixture.Get<Loom.Signals.SignalBus>().Fire(new SignalOpenBuyTechnologyWindow(EEraType.Prehistoric, elders));
        // The signal opens the window past the tree, so the window itself has to refuse a
        // technology whose turn has not come.
        Assert.False(fixture.Press("[BuyTechnologyView] Button - Buy"));
    }

    /// <summary>
    /// The children lead from 1 to 2, from 2 to 3 and from 3 back to 1, so a walk through them
    /// would never end.
    /// </summary>
    [Fact]
    public void A_tree_that_bites_its_tail_is_refused()
    {
        TechnologySettings row(int id, params int[] children) => new(id, "Loop", EEraType.Primal, 1, [0, 0], [], children);
        var table = new TechnologyTable([row(1, 2), row(2, 3), row(3, 1)]);
        // The table is built outside of Assert.Throws: the constructor accepts the loop, and only
        // Get, which reads the tree of an era, refuses it.
        Assert.Contains("Infinite loop", Assert.Throws<InvalidDataException>(() => table.Get(ERaceType.Human, EEraType.Primal)).Message);
    }
}
