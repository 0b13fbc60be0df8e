/*
 * Plays the tutorial as a player would and tries to disturb it with stray touches, drags,
 * restarts, errors and missing things. FollowTheHand is the main driver: it presses where the hand
 * points until a named step or the end is reached, and tests step in between two such calls.
 * StepName tells the current step and is null when no step runs. Input goes through the real
 * pointer path in Touch, Click and Drag, so blocked controls stay blocked. RunGame in the middle
 * of a test is a restart, after which views and entities are fetched again.
 */
using Loom.Frames;
using Loom.Input;
using Loom.Trees.Steps;
using Loom.Ui;
using Tilewake.Messages;
using Tilewake.Presentation;
using Tilewake.Services;
using Tilewake.Tutorial;
using Tilewake.Ui.Framework;
using Tilewake.Ui.Screens;

namespace Tilewake.Scenarios;

/// <summary>The tutorial for new players, in which only the control that the hand points at can be pressed.</summary>
public sealed class TutorialTest : AGameTest
{
    protected override bool EnableTutorial => true;
    protected override void SubstituteResources() => Mock.MapWithSize(64, ETileType.GroundPlain);

    /// <summary>
    /// Null when there is no step, which the tests take as the end of the tutorial.
    /// </summary>
    string? StepName => Get<TutorialContext>().stepEntity?.stepName.Name;
    /// <summary>
    /// The tests compare the whole sequence, so the order counts: a window on top comes before
    /// GAME_HUD.
    /// </summary>
    IEnumerable<string> OpenWindows => Get<IWindowsController>().Windows.Select(window => window.Name);
    FingersView Fingers => Get<FingersView>();

    void WaitForStep(string? name) => WaitFor("Step " + name, () => StepName == name, 5);

    void Skip(int count)
    {
        for (int i = 0; i < count; i++)
        {
            Wait(0.5f);
            Press("[TutorialBackgroundView] Button - Background");
        }
    }

    /// <summary>Touches with a real pointer, which the tutorial may block.</summary>
    void Touch(UiNode node)
    {
        SkipFrames(2);
        // Aims at the centre of the node, converted to screen coordinates. The node must be part
        // of a tree, because Root is used without a check.
        Click(node.Root!.ToScreen(node.Rect.center), 0.1f);
    }

    ToolItemView Tool(EToolType type) => Get<ToolPanelView>().ToolPooledCollection.First(item => item.ToolType == type);

    [Fact]
    public void Tutorial_Test()
    {
        RunGame();
        AssertUiViewActive<TutorialView>(2);
        Skip(1);
        ClickOnToolView(EToolType.Human);
        UseTool(MapCenter);
        ClickOnToolCategoryTab(EToolCategory.NaturePhenomena);
        ClickOnToolView(EToolType.PlantSeeds);
        UseTool(MapCenter);
    }

    /// <summary>Where the hand points, or the middle of the screen.</summary>
    Vector2 Hand
    {
        get
        {
            // The finger that points down wins if both are visible. With no finger, the middle of
            // the screen is used, and a press there also closes messages.
            FingerView? hand =
                Fingers.DownFinger.IsVisible ? Fingers.DownFinger : Fingers.UpRightFinger.IsVisible ? Fingers.UpRightFinger : null;
            return hand is null ? CenterScreen : Get<UiRoot>().ToScreen(hand.PivotPoint);
        }
    }

    /// <summary>Presses whatever the hand points at, and closes messages, until this step or the end.</summary>
    /// <param name="before">What the player does before each press.</param>
    void FollowTheHand(string? until = null, Action? before = null)
    {
        // Presses nothing if the step is already reached. Without until, the loop runs until
        // StepName is null. The limit of 100 presses turns an endless loop into a failure that
        // names the step.
        for (int i = 0; StepName != until; i++)
        {
            Assert.True(i < 100, "The player is caught in the step " + StepName);
            before?.Invoke();
            Click(Hand, 0.1f);
            Wait(0.4f);
        }
        // At the end every window of the tour has to be closed.
        if (until is null) Assert.Equal([WindowNames.GAME_HUD], OpenWindows);
    }

    /// <summary>Fails if the camera moves in a frame in which a press could have reached the map.</summary>
    void WatchCamera()
    {
        // Camera and loop belong to the running game, so this is called after RunGame.
        var camera = Get<ISceneCamera>();
        var start = camera.Position;
        bool isFree = false;
        // The position is noted in the input phase and compared at the end of the same frame.
        // Movement counts only if the map view was the topmost hit at the middle of the screen;
        // while something covers it, the camera may move.
        Get<FrameLoop>().Add(FramePhase.Input, () =>
        {
            start = camera.Position;
            isFree = Get<Pointers>().Raycast(CenterScreen) is [DrawView, ..];
        }, 1);
        Get<FrameLoop>().Add(FramePhase.EndOfFrame, () =>
            Assert.False(isFree && camera.Position != start, "The camera moves under the player's hand in the step " + StepName));
    }

    [Fact]
    public void The_hand_leads_from_an_empty_world_to_the_first_technology()
    {
        RunGame();
        WatchCamera();
        FollowTheHand();
        Assert.NotNull(Get<FirstHuman>().Find());
        // One technology is bought and all energy is spent.
        Assert.Equal((1, 0), (Get<ITechnologiesState>().Learned.Count(), Get<IBalanceState>().Energy.Value));
        Assert.True(Get<DailyEnergyContext>().isSpawnEnabled);
        // The Pig tool can't be chosen during the tour, so this shows that the block is gone.
        Touch(Tool(EToolType.Pig));
        Assert.True(Tool(EToolType.Pig).IsOn);
        // The finished tutorial must not start again.
        RunGame();
        SkipFrames(30);
        Assert.Equal([WindowNames.GAME_HUD], OpenWindows);
    }

    /// <param name="events">Input.Pointers is for the left button, Input.Drags for the right one, which may come all in one frame.</param>
    void Drag(List<PointerState> events, Vector2 from, Vector2 way)
    {
        // With a way of (300, 0), the pointer is at 0, 150, 300 and again 300 from the start,
        // where it is released.
        foreach (var (part, phase) in (ReadOnlySpan<(float, PointerPhase)>)
            [(0, PointerPhase.Began), (0.5f, PointerPhase.Moved), (1, PointerPhase.Moved), (1, PointerPhase.Ended)])
        {
            events.Add(new(0, from + way * part, phase));
            // Compares references: events of the left button are spread over frames, while those
            // of the right one pile up and arrive together.
            if (events == Host.Input.Pointers) SkipFrames(1);
        }
        SkipFrames(1);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(-1)]
    public void Neither_the_wheel_nor_drags_lead_off_the_tour(int turn)
    {
        RunGame();
        // Turns the wheel in each frame, so also between two steps of the tutorial
        Get<FrameLoop>().Add(FramePhase.Input, () => Host.Input.Turn(Hand, turn), -1);
        FollowTheHand(before: () =>
        {
            // Tries all four directions with both buttons before each press of the hand.
            foreach (var way in (Vector2[])[new(0, 300), new(0, -300), new(300, 0), new(-300, 0)])
            {
                Drag(Host.Input.Pointers, Hand, way);
                Drag(Host.Input.Drags, Hand, way);
            }
        });
        Assert.Single(Get<ITechnologiesState>().Learned);
        // The list of technologies must still show the first era, so neither wheel nor drags have
        // scrolled it away.
        Assert.Equal(EEraType.Prehistoric, Get<TechnologiesView>().TechnologiesScrollView.VisibleEraObservable.CurrentValue);
    }

    /// <summary>A control can get out of view in many ways, for example when the window becomes smaller.</summary>
    [Fact]
    public void What_the_hand_points_at_comes_back_into_view()
    {
        RunGame();
        FollowTheHand(until: "choose_human_tool");
        // Opens another tab, which hides the human tool, so the hand has to lead back to it first.
        Press("[ToolPanelView] Button - DestroyTabItemView");
        FollowTheHand(until: "press_architecture_technology");
        var pages = Get<TechnologiesView>().TechnologiesScrollView;
        // Scrolls away from the technology that the hand points at. Within a second the tutorial
        // has to bring back both the era and the scroll position.
        pages.SetEraVisible(EEraType.Medieval, isAnimated: false);
        Wait(1);
        Assert.Equal((EEraType.Prehistoric, 0f), (pages.VisibleEraObservable.CurrentValue, pages.Scroll.Y));
        // If the control is missing for some seconds, the tutorial waits for it
        pages.IsActive = false;
        Wait(5);
        pages.IsActive = true;
        FollowTheHand();
        Assert.Single(Get<ITechnologiesState>().Learned);
    }

    [Theory]
    [InlineData(-38, 0)]
    [InlineData(0, 32)]
    public void The_first_bubble_is_collected_by_its_tail_and_by_a_click_that_slips(int above, int slip)
    {
        RunGame();
        FollowTheHand(until: "press_on_energy");
        WaitFor("The hand at the bubble", () => Fingers.DownFinger.IsVisible, 5);
        Wait(0.5f);
        var bubble = Get<FirstHuman>().FindBubble()!;
        // The first case presses 38 below the centre and doesn't slip; the second presses the
        // centre and slides 32 sideways before the release.
        var place = bubble.Root!.ToScreen(bubble.Rect.center) + new Vector2(0, above);
        foreach (var (way, phase) in (ReadOnlySpan<(int, PointerPhase)>)
            [(0, PointerPhase.Began), (slip, PointerPhase.Moved), (slip, PointerPhase.Ended)])
        {
            Host.Input.Pointers.Add(new(0, place + new Vector2(way, 0), phase));
            SkipFrames(2);
        }
        // The bubble gives all its 3 energy in both cases, which is enough for the three spins of
        // the tour.
        Assert.Equal(3, Get<IBalanceState>().Energy.Value);
    }

    /// <summary>The button sinks while it is held, so a press on its upper edge ends beside it.</summary>
    [Fact]
    public void A_spin_counts_even_if_the_press_ends_beside_the_button()
    {
        RunGame();
        FollowTheHand(until: "press_spin");
        for (int spin = 0; spin < 3; spin++)
        {
            WaitFor("The hand at the button", () => Fingers.DownFinger.IsVisible, 5);
            var button = Get<SlotsView>().SpinButton;
            // Presses one unit inside the upper edge and holds, so the button sinks away from
            // under the pointer before the release.
            Click(button.Root!.ToScreen(new(button.Rect.center.X, button.Rect.yMax - 1)), 1);
        }
        FollowTheHand();
        Assert.Single(Get<ITechnologiesState>().Learned);
    }

    [Fact]
    public void After_an_error_in_a_step_the_game_goes_on_without_the_tutorial()
    {
        RunGame();
        FollowTheHand(until: "press_spin");
        // The running tree is disposed before it is replaced, so the old step can't go on beside
        // the failing one.
        var step = Get<TutorialContext>().stepEntity!;
        ((IDisposable)step.stepBehaviour.Tree).Dispose();
        step.ReplaceStepBehaviour(new StepTree(new Do(() => throw new InvalidOperationException("A step that fails"))));
        SkipFrames(1);
        ExpectError();
        // The tour holds back the daily energy, so an error has to release it as well as the
        // controls.
        Assert.True(Get<DailyEnergyContext>().isSpawnEnabled);
        // The window that the step was using stays open, and the player must be able to close it
        // himself.
        Assert.Equal([WindowNames.SLOT_MACHINE, WindowNames.GAME_HUD], OpenWindows);
        Touch(Get<SlotsView>().CloseButton);
        Assert.Equal([WindowNames.GAME_HUD], OpenWindows);
    }

    [Fact]
    public void Nothing_but_what_is_shown_can_be_touched()
    {
        RunGame();
        WaitForStep("hello");
        // During the first message a touch anywhere only turns the page: the step moves on, but
        // the Pig tool isn't chosen. The second touch, in the next step, does nothing at all.
        Touch(Tool(EToolType.Pig));
        WaitForStep("choose_human_tool");
        Touch(Tool(EToolType.Pig));
        Assert.False(Tool(EToolType.Pig).IsOn);
        // An error window that opens during the tutorial can be read and closed
        Get<Loom.Signals.SignalBus>().Fire(ErrorTexts.Damaged);
        Touch(Get<ErrorView>().OkButton);
        Assert.False(Get<ErrorView>().IsShow);
        Touch(Tool(EToolType.Human));
        WaitForStep("draw_human_click");
    }

    [Fact]
    public void Who_has_bought_a_technology_has_taken_the_tour()
    {
        RunGame();
        WaitForStep("hello");
        // A player who has only seen the greeting starts from the beginning again.
        RunGame();
        WaitForStep("hello");
        // A learned technology alone is enough to skip the tutorial, though none of its steps was
        // completed.
        Get<ITechnologiesState>().SetLearned(new(1));
        RunGame();
        SkipFrames(5);
        Assert.Null(StepName);
    }

    /// <summary>
    /// The tutorial keeps the first human from moving, so he can neither eat nor flee, and the player may be away for hours.
    /// </summary>
    [Fact]
    public void A_pause_in_the_tour_costs_the_first_human_nothing()
    {
        RunGame();
        FollowTheHand(until: "intro_energy");
        var human = Get<FirstHuman>().Find()!;
        // Combines a direct hit of 5 with two effects that hurt over time, so both ways of losing
        // health are tried.
        void hurt()
        {
            Get<IDamageService>().Damage(human, 5);
            foreach (var harm in (EEffectType[])[EEffectType.Burning, EEffectType.Plague])
                Get<IEffectService>().AddEffect(human.uid.Value, harm);
        }
        // The lowest useful hunger makes any loss visible, and before keeps it together with the
        // health from before the harm.
        human.ReplaceHunger(1);
        var before = (1, human.health.Value);
        hurt();
        Wait(60);
        Assert.Equal(before, (human.hunger.Value, human.health.Value));
        // After a restart the first human waits again
        RunGame();
        human = Get<FirstHuman>().Find()!;
        Wait(60);
        Assert.Equal("hello", StepName);
        Assert.Equal(before, (human.hunger.Value, human.health.Value));
        // He is fed to the full, because he can starve again once the tour is over.
        human.ReplaceHunger(human.maxHunger.Value);
        FollowTheHand();
        hurt();
        // No frame passes after hurt, so only the direct hit of 5 counts and the two effects
        // haven't worked yet. This also shows that his protection has ended.
        Assert.Equal(before.Item2 - 5, human.health.Value);
    }

    [Fact]
    public void The_first_human_is_put_down_where_the_player_sees_him_and_only_once()
    {
        RunGame();
        Skip(1);
        WaitForStep("choose_human_tool");
        Touch(Tool(EToolType.Human));
        WaitForStep("draw_human_click");
        Wait(1);
        // These controls lie over the map. A touch of one of them must not put the human down
        // behind it, where the player wouldn't see him.
        UiNode[] covers = [Tool(EToolType.Human), Tool(EToolType.Pig), Get<SettingButtonView>().SlotMachineButton];
        foreach (var cover in covers) Touch(cover);
        Wait(1);
        Assert.Null(Get<FirstHuman>().Find());
        FollowTheHand(until: "intro_energy");
        RunGame();
        WaitForStep("hello");
        Touch(Get<TutorialBackgroundView>());
        // The human from before the restart is still there, so the steps for placing one are left
        // out.
        WaitForStep("intro_energy");
        FollowTheHand();
        Assert.Single(Get<GameContext>().GetEntities(), unit => unit is { isUnit: true, objectType.Value: EObjectType.Human });
    }

    [Fact]
    public void The_map_stays_under_the_hand_whatever_wheel_and_drags_do()
    {
        RunGame();
        FollowTheHand(until: "draw_human_click");
        Wait(1);
        WatchCamera();
        Vector2 place = new(300, 500), way = new(200, 0);
        Host.Input.Turn(place, 2);
        // Neither the wheel nor a drag with the right button may place the human.
        Drag(Host.Input.Drags, place, way);
        Assert.Null(Get<FirstHuman>().Find());
        // Since the map can't be dragged, any press of it counts
        Drag(Host.Input.Pointers, place, way);
        WaitForStep("intro_energy");
    }

    [Fact]
    public void Who_taps_the_sea_is_shown_land_for_the_first_human()
    {
        RunGame();
        WatchCamera();
        FollowTheHand(until: "draw_human_click");
        Wait(1);
        // Floods columns 0 to 49 over the full height of 64: i / 64 is the column, so 3199 gives
        // (49, 63). Columns below 45 become deep ocean and the other five shallow water, which
        // leaves land from column 50 on.
        for (int i = 0; i < 64 * 50; i++)
            Get<IMapService>().UpdateTileType(new Vector2Short(i / 64, i % 64), i / 64 < 45 ? ETileType.DeepOcean : ETileType.ShallowWater);
        FollowTheHand(until: "intro_energy");
        // Tiles have their centres at whole numbers, so column 50 begins at 49.5.
        Assert.InRange(Get<FirstHuman>().Find()!.position.Value.X, 49.5f, 64);
    }

    [Theory]
    [InlineData("intro_energy")]
    [InlineData("intro_slot_machine")]
    [InlineData("intro_technology")]
    public void Who_starts_again_in_the_middle_of_the_tour_gets_nothing_twice(string left)
    {
        RunGame();
        FollowTheHand(until: left);
        RunGame();
        FollowTheHand(until: "intro_technology");
        // The sum is the same wherever the player left, so no reward is lost or given again.
        Assert.Equal((25, 0), (Get<IBalanceState>().Coins.Value, Get<IBalanceState>().Energy.Value));
        FollowTheHand();
        Assert.Single(Get<ITechnologiesState>().Learned);
    }

    /// <summary>Starts the game with no other file than "balance", and plays the tutorial to its end.</summary>
    void GoOnWith(string balance)
    {
        // The folder is read from the running game, so RunGame must have been called before. The
        // file is written after the clearing and before the start, so that the game finds nothing
        // else.
        string folder = Get<GameOptions>().DataFolder;
        ClearPersistence();
        File.WriteAllText(Path.Combine(folder, "balance"), balance);
        RunGame();
        FollowTheHand();
    }

    /// <summary>The game may be killed after any write of a file.</summary>
    [Fact]
    public void Whenever_the_game_is_killed_the_tour_gives_the_same_in_all()
    {
        RunGame();
        string folder = Get<GameOptions>().DataFolder, balance = Path.Combine(folder, "balance"), done = Path.Combine(folder, "tutorial");
        var saved = new List<string>();
        Get<FrameLoop>().Add(FramePhase.EndOfFrame, () =>
        {
            // Flushing in each frame brings pending writes to disk, so each state that a killed
            // game could leave is seen. Only contents not seen before are kept, in the order in
            // which they appeared.
            Get<FileWriter>().Flush();
            string now = File.ReadAllText(balance);
            if (saved.Contains(now)) return;
            saved.Add(now);
            // The technology is saved before the tutorial counts as done
            if (File.Exists(done)) Assert.InRange(File.GetLastWriteTimeUtc(balance), DateTime.MinValue, File.GetLastWriteTimeUtc(done));
        }, 1);
        FollowTheHand();
        // The file "balance" has changed at the start, with the energy, after each of three spins, and with the technology
        Assert.Equal(6, saved.Count);
        foreach (string state in saved)
        {
            // Each state is played on without the tutorial's own file, so the game has to tell
            // from the balance alone what was already given. Of the 25 coins, 5 are left after the
            // technology.
            GoOnWith(state);
            Assert.Equal((1, 5, 0), (Get<ITechnologiesState>().Learned.Count(), Get<IBalanceState>().Coins.Value,
                Get<IBalanceState>().Energy.Value));
        }
    }

    /// <summary>Older versions gave energy and coins again after a restart.</summary>
    [Theory]
    [InlineData("""{"points":5,"energy":3}""")]
    [InlineData("""{"points":15,"energy":2}""")]
    [InlineData("""{"points":20,"energy":1}""")]
    [InlineData("""{"points":45,"energy":0}""")]
    public void The_tour_also_goes_on_from_what_older_versions_have_given(string balance)
    {
        RunGame();
        GoOnWith(balance);
        Assert.Equal((1, 0), (Get<ITechnologiesState>().Learned.Count(), Get<IBalanceState>().Energy.Value));
    }

    [Fact]
    public void Whoever_goes_on_tapping_when_the_technologies_are_closed_still_reads_the_last_page()
    {
        RunGame();
        FollowTheHand(until: "close_technology");
        Touch(Get<TechnologiesView>().CloseButton);
        // Two quick clicks come right after the closing and must not turn the page that has just
        // appeared. After a short wait, a click counts.
        for (int i = 0; i < 2; i++) Click(CenterScreen, 0.1f);
        Assert.True(Get<TutorialView>().IsShow);
        Wait(0.2f);
        Click(CenterScreen, 0.1f);
        Assert.Equal([WindowNames.GAME_HUD], OpenWindows);
    }

    [Fact]
    public void The_last_page_waits_until_only_the_map_is_there()
    {
        RunGame();
        FollowTheHand(until: "close_technology");
        var signals = Get<Loom.Signals.SignalBus>();
        signals.Fire(ErrorTexts.Damaged);
        // Pressed directly and not by pointer, because the error window lies over it.
        Get<TechnologiesView>().CloseButton.Press();
        WaitForStep("end");
        // The store opens before the error window is closed, so there is no moment in which only
        // the map is there. The step is already "end", but its page has to wait.
        signals.OpenWindow<StoreWindow>(EWindowLayer.Local);
        Get<ErrorView>().OkButton.Press();
        Wait(2);
        Assert.Equal([WindowNames.STORE, WindowNames.GAME_HUD], OpenWindows);
        signals.BackWindow(EWindowLayer.Local);
        // An open menu also holds the page back, and the second press closes the menu again.
        Press("[MenuView] Button - Menu");
        Wait(2);
        Assert.False(Get<TutorialView>().IsShow);
        Press("[MenuView] Button - Menu");
        AssertUiViewActive<TutorialView>(1);
        FollowTheHand();
    }

    [Fact]
    public void An_invitation_waits_for_the_end_of_the_tour()
    {
        ResourceSubstitute.ReplaceSubstitute(new DiscordSocialViewerSettings("https://example.org", 1, 1));
        RunGame();
        FollowTheHand(until: "choose_human_tool");
        // The invitation wasn't shown yet, so it is still due after a restart
        RunGame();
        FollowTheHand(until: "end");
        // The invitation must not cover the last page; it comes only after the click that closes
        // it.
        Assert.False(Get<InviteToDiscordView>().IsShow);
        Wait(0.6f);
        Click(CenterScreen, 0.1f);
        AssertUiViewActive<InviteToDiscordView>(1);
        // The second half of a double click doesn't accept the invitation
        Touch(Get<InviteToDiscordView>().TransitionToDiscordButton);
        Assert.True(Get<InviteToDiscordView>().IsShow);
        Touch(Get<InviteToDiscordView>().CloseButton);
        Assert.Equal([WindowNames.GAME_HUD], OpenWindows);
        // Once shown and closed, the invitation doesn't come back after a restart.
        RunGame();
        Wait(1);
        Assert.Equal([WindowNames.GAME_HUD], OpenWindows);
    }

    [Fact]
    public void Without_his_human_the_player_still_comes_to_the_end()
    {
        RunGame();
        Skip(1);
        ClickOnToolView(EToolType.Human);
        Wait(1);
        UseTool(MapCenter);
        WaitForStep("intro_energy");
        // Without the human there is no bubble, so no energy is collected either.
        Get<FirstHuman>().Find()!.isDestroyed = true;
        // Without energy the player wins no coins, and the tutorial leaves out the steps about them
        var told = new List<string>();
        var message = Get<TextTutorialView>().MessageText;
        // Records each text as it appears, because a message could come and go between two presses
        // of the hand.
        message.TextChanged += () => told.Add(message.Text);
        FollowTheHand();
        Assert.DoesNotContain(Get<Tilewake.Services.ILocalizationProvider>().Find("tutorial.message.intro_technology"), told);
        Assert.Empty(Get<ITechnologiesState>().Learned);
    }

    [Fact]
    public void A_new_world_in_the_middle_of_the_tour_begins_it_again()
    {
        RunGame();
        Skip(1);
        WaitForStep("choose_human_tool");
        SkipFrames(10);
        Get<WorldExchange>().MakeNew(() => { });
        WaitForStep("hello");
        SkipFrames(10);
        // The hand of the dropped step must be gone, or it would point at a tool while the
        // greeting is shown.
        Assert.False(Fingers.DownFinger.IsVisible);
        Assert.Equal([WindowNames.TUTORIAL, WindowNames.TUTORIAL_BACKGROUND, WindowNames.GAME_HUD], OpenWindows);
        Touch(Get<TutorialBackgroundView>());
        WaitForStep("choose_human_tool");
    }
}
