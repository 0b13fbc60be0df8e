/*
 * Tests the energy bubbles that appear over units, from the daily limit to the clicks that collect
 * them. The constructor replaces the settings before a game is entered, and most tests then enter
 * a meadow of sheep, show one bubble worth 7 and feed pointer events to the host frame by frame.
 * What happened is read from the energy balance, from the use of a tool and from the camera. Much
 * of it is about clicks that arrive just after a bubble has moved or vanished, and must reach
 * neither the land nor the wrong bubble.
 */
using Loom.Input;
using Loom.Signals;
using Loom.Ui;
using Tilewake.Presentation;
using Tilewake.Services;
using Tilewake.Ui.Framework;
using Tilewake.Ui.Screens;

namespace Tilewake.Tests.Progression;

public sealed class DailyEnergyTests : IDisposable
{
    /// <summary>
    /// The number of bubbles that a day allows, the same in each era.
    /// </summary>
    const int Limit = 5;

    // A new bubble appears every second and stays
    public DailyEnergyTests() => ResourceSubstitute.ReplaceSubstitute<IDailyEnergyDatabase>(
        new DailyEnergyTable([.. Enum.GetValues<EEraType>().Select(era => new DailyEnergySettings(era, 3, 3, 1, 1, 1000, 1000, Limit))]));

    public void Dispose() => ResourceSubstitute.Clear();

    static DailyEnergyEntity[] Bubbles(GameFixture game) => [.. game.Get<DailyEnergyContext>().GetGroup(DailyEnergyMatcher.Bubble)];

    /// <summary>A small meadow with some sheep.</summary>
    static GameFixture Enter()
    {
        Mock.MapWithSize(40, ETileType.Plain);
        var fixture = new GameFixture().Enter();
        // One sheep more than the limit, so that a lack of owners is never what keeps the number
        // of bubbles down.
        for (int i = 0; i <= Limit; i++) fixture.Get<GameContext>().CreateUnit(EObjectType.Sheep, new(10 + 3 * i, 20), level: 0);
        fixture.Run(2);
        return fixture;
    }

    static GameEntity[] Units(GameFixture game)
    {
        using var units = game.Get<IUnitUtils>().GetUnitsOnMap();
        // Copies the units, because the list is disposed on return.
        return [.. units.List];
    }

    [Fact]
    public void A_day_has_only_so_much_energy()
    {
        using var fixture = Enter();
        fixture.Get<IDailyEnergyState>().Collected.Value = 2;
        fixture.Run(frames: 10 * 30);
        // Ten seconds would be enough for ten bubbles, but two of the five are already collected,
        // so three may appear. Each must have an owner of its own.
        Assert.Equal(Limit - 2, Bubbles(fixture).Length);
        Assert.Equal(Limit - 2, Bubbles(fixture).Select(b => b.owner.Uid).Distinct().Count());
    }

    [Fact]
    public void Bubbles_are_only_promised_while_the_day_has_some_left()
    {
        using var fixture = new GameFixture().Enter();
        // The text is chosen when the window opens, so the signal is fired anew after each change
        // of the number.
        string told(int collected)
        {
            fixture.Get<IDailyEnergyState>().Collected.Value = collected;
            fixture.Get<SignalBus>().Fire(new SignalOpenBuyMoreEnergyWindow(20));
            return fixture.Get<BuyMoreEnergyView>().DescriptionText.Text;
        }
        var texts = fixture.Get<ILocalizationProvider>();
        // With four of five collected there is still one to come, with five there is none before
        // tomorrow.
        Assert.Equal(texts.Find("text.buy_energy.description"), told(Limit - 1));
        Assert.Equal(texts.Find("text.buy_energy.tomorrow"), told(Limit));
    }

    [Fact]
    public void A_bubble_is_burst_over_its_owner_and_not_from_afar()
    {
        using var fixture = Enter();
        var camera = fixture.Get<ISceneCamera>();
        var balance = fixture.Get<IBalanceState>();
        var views = fixture.Get<DailyEnergyView>().DailyEnergyViewCollection;
        var texts = fixture.Get<PopUpValueTextView>().PopUpValueTextViewCollection;
        // From here on only the bubble made by the test exists, and with the greatest possible
        // time it doesn't vanish by itself.
        fixture.Get<DailyEnergyContext>().isSpawnEnabled = false;
        var owner = Units(fixture)[0];
        fixture.Get<DailyEnergyContext>().CreateBubble(7, owner.uid.Value, float.MaxValue);
        // Two hundred tiles away the owner is far out of view, though its bubble still has a view
        // that can be pressed.
        camera.Position = owner.position.Value + new Vector2(200, 0);
        fixture.Run(2);
        var view = Assert.Single(views);
        // A click on the bubble doesn't reach the map, where it would use the tool
        var middle = view.Root!.ToScreen(view.BubbleButton.Rect.center);
        Assert.Equal(view.BubbleButton, fixture.Get<Pointers>().Raycast(middle)[0]);
        view.BubbleButton.Press();
        fixture.Run(2);
        Assert.Equal(0, balance.Energy.Value);

        camera.Position = owner.position.Value;
        fixture.Run(2);
        view.BubbleButton.Press();
        fixture.Run(2);
        Assert.Equal((7, 1), (balance.Energy.Value, fixture.Get<IDailyEnergyState>().Collected.Value));
        // The energy is saved before the number of collected bubbles. Otherwise it would be lost if the game is killed between the two
        DateTime written(string file) => File.GetLastWriteTimeUtc(Path.Combine(fixture.Folder, file));
        Assert.InRange(written("balance"), DateTime.MinValue, written("daily_energy"));
        Assert.Empty(Bubbles(fixture));
        // The view and the text with the value fade on their own, and both must be gone in the
        // end.
        Assert.True(fixture.Game.StepUntil(() => views.Count + texts.Count == 0, 4));
    }

    /// <summary>A bubble over a sheep, in its place or pale at the edge of the screen.</summary>
    static Button ShowBubble(GameFixture game, bool isPale = false)
    {
        // No bubble may appear by itself, or the first view might belong to another one.
        game.Get<DailyEnergyContext>().isSpawnEnabled = false;
        var owner = Units(game)[0];
        game.Get<DailyEnergyContext>().CreateBubble(7, owner.uid.Value, float.MaxValue);
        // A hundred tiles off, the owner is out of sight and the bubble stays pale at the edge.
        // The frames that follow let it appear and take its place.
        game.Get<ISceneCamera>().Position = owner.position.Value + new Vector2(isPale ? 100 : 0, 0);
        game.Run(15);
        return game.Get<DailyEnergyView>().DailyEnergyViewCollection.First().BubbleButton;
    }

    /// <summary>Takes a tool for the land.</summary>
    /// <returns>Tells whether it was used since.</returns>
    static Func<bool> TakeTool(GameFixture game)
    {
        game.Get<IToolService>().SelectToolCategory(EToolCategory.Landscape);
        game.Get<IToolService>().SetTool(EToolType.Rock);
        bool isUsed = false;
        // The flag is set by the first use and never reset, so a test needs a new tool and fixture
        // to ask again.
        game.Get<InputContext>().Watch(InputComponentsLookup.UseTool, (_, _, _) => isUsed = true);
        return () => isUsed;
    }

    // What a click does is seen a frame later
    static void Click(GameFixture game, Vector2 place)
    {
        game.Click(place);
        game.Run(1);
    }

    /// <summary>
    /// Two bubbles that overlap move to the left while a hand is on its way to the left one, so that it clicks where now only the other one
    /// is. That one is collected, then the one that was there, and then neither takes the click. When they are far away, both stay.
    /// </summary>
    [Theory]
    [InlineData(24, 8, 7, 12, 12)]
    [InlineData(24, 20, 7, 7, 7)]
    [InlineData(150, 8, 0)]
    public void A_bubble_can_be_clicked_where_it_just_was_unless_another_one_is_there(int pixels, int frames, params int[] energy)
    {
        using var fixture = Enter();
        var camera = fixture.Get<ISceneCamera>();
        var context = fixture.Get<DailyEnergyContext>();
        context.isSpawnEnabled = false;
        // The right bubble is worth 7 and the left one 5, so the sum tells which was collected: 7
        // is the right one alone, 12 is both.
        foreach (var (x, amount) in (ReadOnlySpan<(int, int)>)[(21, 7), (20, 5)])
        {
            var sheep = fixture.Get<GameContext>().CreateUnit(EObjectType.Sheep, new(x, 10), level: 0);
            fixture.Run(1);
            // The sheep must stand still, as the test places its clicks to the pixel.
            sheep.brain.Value.SetStop(true);
            context.CreateBubble(amount, sheep.uid.Value, float.MaxValue);
        }
        camera.Size = 10;
        camera.Position = new(20, 10);
        fixture.Run(30);
        // Views are in the order of creation, so index 1 is the bubble over the sheep at x = 20.
        var left = fixture.Get<DailyEnergyView>().DailyEnergyViewCollection[1].BubbleButton;
        // Twenty pixels right of its middle is still on the left bubble now, but after it moved 24
        // pixels it is 44 pixels off.
        var place = left.Root!.ToScreen(left.Rect.center) + new Vector2(20, 0);
        camera.Position += new Vector2(pixels / camera.PixelsPerTile, 0);
        // After 8 frames the left bubble still takes a click at its old place, after 20 frames it
        // no longer does, and the sum stays at 7.
        fixture.Run(frames);
        foreach (int sum in energy)
        {
            Click(fixture, place);
            Assert.Equal(sum, fixture.Get<IBalanceState>().Energy.Value);
        }
    }

    [Fact]
    public void A_click_where_a_bubble_was_before_it_turned_pale_does_nothing()
    {
        using var fixture = Enter();
        var isUsed = TakeTool(fixture);
        var bubble = ShowBubble(fixture);
        var place = Vector2.Zero;
        // Moves the view in small steps until the bubble can't be clicked any more. The place is
        // taken before each step, so it ends up as the last one where the bubble was still bright.
        while (bubble.IsInteractable)
        {
            place = bubble.Root!.ToScreen(bubble.Rect.center) + new Vector2(23, 0);
            fixture.Get<ISceneCamera>().Position += new Vector2(0.3f, 0);
            fixture.Run(1);
        }
        // Makes sure that the bubble itself is no longer under the pointer, so the click is judged
        // by where it was.
        Assert.NotEqual(bubble, fixture.Get<Pointers>().Raycast(place)[0]);
        Click(fixture, place);
        Assert.Equal((false, 0), (isUsed(), fixture.Get<IBalanceState>().Energy.Value));
    }

    [Theory]
    [InlineData("its owner is gone", 0)]
    [InlineData("its time is up", 0)]
    [InlineData("on its tail", 7)]
    [InlineData("beside its tail", 0, true)]
    [InlineData("slips from its edge", 7)]
    [InlineData("after a step of the wheel", 7)]
    [InlineData("after three steps of the wheel over it", 7)]
    [InlineData("twice", 7)]
    [InlineData("twice after it slipped", 7)]
    [InlineData("twice while it walks on", 7)]
    [InlineData("twice with a pause", 7, true)]
    [InlineData("then one on the unit under it", 7, true)]
    public void Only_clicks_that_are_not_meant_for_a_bubble_use_the_tool(string click, int energy, bool usesTool = false)
    {
        // Each case prepares the bubble and the place in the switch, then the same click of two
        // frames follows for all of them. The first number is the energy afterwards, and usesTool
        // tells whether a click came through to the land.
        using var fixture = Enter();
        var isUsed = TakeTool(fixture);
        var button = ShowBubble(fixture);
        var bubble = Bubbles(fixture).Single();
        // Where it stands without its slow swing
        var place = button.Root!.ToScreen(button.Parent!.PivotPoint + UiNode.Px(0, 24));
        var slip = Vector2.Zero;
        switch (click)
        {
            case "its owner is gone": fixture.Get<GameContext>().GetEntityWithUid(bubble.owner.Uid)!.isDestroyed = true; break;
            case "its time is up": bubble.ReplaceDestroyAfterTime(0); break;
            case "on its tail": place.Y -= 38; break;
            case "beside its tail": place += new Vector2(20, -42); break;
            case "slips from its edge":
                // Pressed 26 pixels right of the middle and released 32 pixels farther on, so the
                // press begins on the bubble and ends off it.
                place.X += 26;
                slip.X = 32;
                break;
            case "after a step of the wheel": zoom(1); break;
            case "after three steps of the wheel over it": zoom(3); break;
            case "twice":
                Click(fixture, place);
                // With the eight frames below, the second click comes 20 frames after the first
                // and is still swallowed. In the case with a pause it comes after 38 and uses the
                // tool.
                fixture.Run(12);
                break;
            case "twice after it slipped":
                place.X += 16;
                fixture.Host.Input.Pointers.Add(new(0, place, PointerPhase.Began));
                fixture.Run(2);
                place.X += 32;
                fixture.Host.Input.Pointers.Add(new(0, place, PointerPhase.Ended));
                fixture.Run(12);
                // The second click is five pixels from where the first one was released, not from
                // where it began.
                place.X += 5;
                break;
            case "then one on the unit under it":
                Click(fixture, place);
                // Far enough below the collected bubble to mean the unit, so even a quick second
                // click reaches the land.
                place.Y -= 46;
                break;
            case "twice while it walks on":
                // The bubble walks 24 pixels to the left, the first click still hits its old
                // place, and the second lands 26 pixels right of that.
                fixture.Get<ISceneCamera>().Position += new Vector2(24 / fixture.Get<ISceneCamera>().PixelsPerTile, 0);
                fixture.Run(6);
                Click(fixture, place);
                place.X += 26;
                break;
            case "twice with a pause":
                Click(fixture, place);
                fixture.Run(30);
                break;
        }
        // Time for the change to be seen before the click. A bubble that vanished now must still
        // keep the click from the land.
        fixture.Run(8);
        fixture.Host.Input.Pointers.Add(new(0, place, PointerPhase.Began));
        fixture.Run(2);
        fixture.Host.Input.Pointers.Add(new(0, place + slip, PointerPhase.Ended));
        fixture.Run(3);
        Assert.Equal((energy, usesTool), (fixture.Get<IBalanceState>().Energy.Value, isUsed()));

        // Remembers where the bubble is before the wheel turns and leaves the place there, so that
        // the click after the switch aims at where it was.
        void zoom(int steps)
        {
            fixture.Get<ISceneCamera>().Size = 25;
            fixture.Run(20);
            place = button.Root!.ToScreen(button.Rect.center);
            for (int i = 0; i < steps; i++)
            {
                // One step doubles the size of the tiles here, so the bubble moves farther than it is wide
                fixture.Host.Input.Turn(place + new Vector2(steps == 1 ? 40 : 0, 0), 1);
                fixture.Run(2);
            }
            // The bubble must have moved more than 60 pixels, or the click would simply hit it.
            Assert.NotInRange(Vector2.Distance(place, button.Root!.ToScreen(button.Rect.center)), 0, 60);
        }
    }

    [Theory]
    [InlineData("collected", true, true)]
    [InlineData("collected", false, false)]
    [InlineData("collected, menu open", true, false)]
    [InlineData("walks on", true, true)]
    [InlineData("stays", true, false)]
    public void A_press_that_rests_where_a_bubble_was_paints_in_draw_mode_only(string bubble, bool draws, bool paints)
    {
        using var fixture = Enter();
        var isUsed = TakeTool(fixture);
        fixture.Get<IBrushService>().IsDrawModeActive = draws;
        var button = ShowBubble(fixture);
        var place = button.Root!.ToScreen(button.Rect.center);
        // Matches both collected cases, with and without the menu, which is opened only afterwards
        // so that it can't disturb this click.
        if (bubble.StartsWith("collected")) Click(fixture, place);
        fixture.Get<IMenuPanelHandler>().Enable = bubble.EndsWith("menu open");
        for (int frame = 0; frame <= 30; frame++)
        {
            // One press of 30 frames that never moves. Only the bubble or the camera changes under
            // it.
            fixture.Host.Input.Pointers.Add(new(0, place, frame switch
            {
                0 => PointerPhase.Began,
                30 => PointerPhase.Ended,
                _ => PointerPhase.Moved
            }));
            // Moves the view a tenth of a tile each frame, three tiles in all, until the bubble
            // has left the resting pointer.
            if (bubble == "walks on") fixture.Get<ISceneCamera>().Position += new Vector2(0.1f, 0);
            fixture.Run(1);
            // A click is shorter
            if (frame == 10) Assert.False(isUsed());
        }
        fixture.Run(2);
        Assert.Equal(paints, isUsed());
    }

    [Fact]
    public void Quick_clicks_use_the_tool_again_soon_after_they_have_killed_the_owner_of_a_bubble()
    {
        using var fixture = Enter();
        var isUsed = TakeTool(fixture);
        var button = ShowBubble(fixture);
        var place = button.Root!.ToScreen(button.Rect.center);
        fixture.Get<GameContext>().GetEntityWithUid(Bubbles(fixture).Single().owner.Uid)!.isDestroyed = true;
        int clicks = 0;
        // The click that uses the tool is counted too. The limit of 20 only ends the loop if none
        // ever does.
        for (; !isUsed() && clicks < 20; clicks++)
        {
            fixture.Run(1);
            Click(fixture, place);
        }
        // One each 0.13 seconds
        Assert.InRange(clicks, 4, 6);
    }

    [Fact]
    public void A_long_press_on_a_bubble_that_vanishes_does_not_collect_the_next_one()
    {
        using var fixture = Enter();
        var button = ShowBubble(fixture);
        var place = button.Root!.ToScreen(button.Rect.center);
        fixture.Host.Input.Pointers.Add(new(0, place, PointerPhase.Began));
        fixture.Run(1);
        // The bubble runs out of time while the pointer is still down on it.
        Bubbles(fixture).Single().ReplaceDestroyAfterTime(0);
        fixture.Run(30);
        // The next bubble gets the very same button. That is why the old press could be taken for
        // a click on it.
        Assert.Equal(button, ShowBubble(fixture));
        fixture.Host.Input.Pointers.Add(new(0, place, PointerPhase.Ended));
        fixture.Run(3);
        Assert.Equal(0, fixture.Get<IBalanceState>().Energy.Value);
        // A new click does collect it, so the release was ignored only because its press belonged
        // to the bubble before.
        Click(fixture, button.Root!.ToScreen(button.Rect.center));
        Assert.Equal(7, fixture.Get<IBalanceState>().Energy.Value);
    }

    [Fact]
    public void The_wheel_zooms_over_a_bubble_as_beside_it()
    {
        using var fixture = Enter();
        var bubble = ShowBubble(fixture);
        float size = fixture.Get<ISceneCamera>().Size;
        var input = fixture.Host.Input;
        input.HasMouse = true;
        input.Mouse = bubble.Root!.ToScreen(bubble.Rect.center);
        input.Turn(input.Mouse, 1);
        fixture.Run(1);
        // Proves that the mouse is over the bubble, which must not keep the wheel from the map.
        Assert.Equal(bubble, fixture.Get<Pointers>().Hovered);
        Assert.InRange(fixture.Get<ISceneCamera>().Size, 0, size - 0.1f);
    }

    [Theory]
    [InlineData("bright", 0, 0, "energy")]
    [InlineData("bright", 15, 10, "energy")]
    [InlineData("bright", 30, 30, "energy")]
    [InlineData("bright", 200, 0, "map")]
    [InlineData("bright", 200, 200, "map")]
    [InlineData("bright", 0, 200, "map")]
    [InlineData("walked on", 0, 0, "energy")]
    [InlineData("walked on", 200, 200, "map")]
    [InlineData("pale", 0, 0, "nothing")]
    [InlineData("pale", 200, 0, "map")]
    [InlineData("pale", 200, 200, "map")]
    [InlineData("pale, menu open", 0, 0, "nothing")]
    [InlineData("pale, menu open", 200, 200, "map")]
    [InlineData("just collected", 0, 0, "energy")]
    [InlineData("just collected", 15, 10, "energy")]
    [InlineData("just collected", 200, 200, "both")]
    [InlineData("long collected", 0, 0, "both")]
    public void A_click_belongs_to_the_bubble_and_a_drag_to_the_map(
        string bubble, float farthest, float end, string expected)
    {
        // Both modes must give the same result, each in a game of its own, as energy and tool use
        // would carry over.
        foreach (bool draws in (bool[])[false, true])
        {
            using var fixture = Enter();
            TakeTool(fixture);
            fixture.Get<IBrushService>().IsDrawModeActive = draws;
            var button = ShowBubble(fixture, bubble.StartsWith("pale"));
            fixture.Get<IMenuPanelHandler>().Enable = bubble.EndsWith("menu open");
            var start = button.Root!.ToScreen(button.Rect.center);
            if (bubble.EndsWith("collected"))
            {
                // Near its edge
                start.X += 28;
                Click(fixture, start);
                // The first click already brings the 7, so for these cases "energy" means that the
                // second press was swallowed and "both" that it reached the map. It is swallowed
                // after 18 frames but not after 30.
                fixture.Run(bubble == "just collected" ? 18 : 30);
            }
            if (bubble == "walked on")
            {
                fixture.Get<ISceneCamera>().Position += new Vector2(30 / fixture.Get<ISceneCamera>().PixelsPerTile, 0);
                fixture.Run(8);
            }
            // Remembered only after the view has been moved for the case, so that a later
            // difference comes from the drag alone.
            var camera = fixture.Get<ISceneCamera>().Position;
            var uses = fixture.Get<InputContext>().GetGroup(InputMatcher.UseTool);
            bool reachesMap = false;
            List<Vector2> used = [];
            // The pointer goes out to farthest and is released at end. 200 and 0 is a drag that
            // comes back and still belongs to the map, 15 and 10 is only an unsteady click.
            foreach (var (way, phase) in (ReadOnlySpan<(float, PointerPhase)>)
                [(0, PointerPhase.Began), (farthest, PointerPhase.Moved), (end, PointerPhase.Ended)])
            {
                fixture.Host.Input.Pointers.Add(new(0, start + new Vector2(way, 0), phase));
                fixture.Run(1);
                used.AddRange(uses.GetEntities().Select(use => use.useTool.ScreenPosition));
                // Outside draw mode a drag shows itself by the moved camera, in draw mode by the
                // use of the tool. It is enough that one of them happened in one frame.
                reachesMap |= used.Count > 0 || fixture.Get<ISceneCamera>().Position != camera;
            }
            // A stroke paints where it began, too
            if (draws && reachesMap && !bubble.EndsWith("menu open")) Assert.Contains(start, used);
            fixture.Run(2);
            bool isCollected = fixture.Get<IBalanceState>().Energy.Value == 7;
            Assert.Equal(expected, (isCollected, reachesMap) switch
            {
                (false, false) => "nothing",
                (true, false) => "energy",
                (false, true) => "map",
                _ => "both",
            });
        }
    }

    [Fact]
    public void A_slow_drag_from_a_bubble_moves_the_map_smoothly_until_it_is_broken_off()
    {
        using var fixture = Enter();
        var button = ShowBubble(fixture);
        var camera = fixture.Get<ISceneCamera>();
        var start = button.Root!.ToScreen(button.Rect.center);
        var taken = camera.ScreenToWorldPoint(start);
        float farthest = 0;
        for (int x = 0; x <= 80; x += 2)
        {
            var before = camera.Position;
            fixture.Host.Input.Pointers.Add(new(0, start + new Vector2(x, 0), x == 0 ? PointerPhase.Began : PointerPhase.Moved));
            fixture.Run(1);
            // The greatest step that the map makes in one frame, in pixels.
            farthest = Math.Max(farthest, Vector2.Distance(before, camera.Position) * camera.PixelsPerTile);
        }
        // The hand moves two pixels a frame. The map waits until it is sure of a drag and then has
        // to catch up, but by no more than 11 pixels at once.
        Assert.InRange(farthest, 2, 11);
        // In the end the point of the world that was taken is under the hand again, to within a
        // pixel.
        Assert.Equal(80, camera.WorldToScreenPoint(taken).X - start.X, 1f);
        fixture.Host.Input.Pointers.Add(new(0, start, PointerPhase.Canceled));
        fixture.Run(1);
        Assert.Equal((false, false), (fixture.Get<ICameraService>().IsProcessMove, button.IsPressed));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_right_button_moves_the_map_from_a_bubble_too(bool isPale)
    {
        using var fixture = Enter();
        var button = ShowBubble(fixture);
        // Zooms in until no edge of the map stops the camera, also where the sheep is out of view
        var camera = fixture.Get<ISceneCamera>();
        camera.Size = 4;
        camera.Position = new(isPale ? 25 : 10, 20);
        fixture.Run(15);
        var start = button.Root!.ToScreen(button.Rect.center);
        // In both cases the bubble must be what lies under the pointer, but only the bright one
        // can be clicked.
        Assert.Equal((button, !isPale), (fixture.Get<Pointers>().Raycast(start)[0], button.IsInteractable));
        var taken = camera.ScreenToWorldPoint(start);
        Vector2 way = new(100, 50);
        fixture.Host.Input.Drags.AddRange(
            [new(0, start, PointerPhase.Began), new(0, start + way, PointerPhase.Moved), new(0, start + way, PointerPhase.Ended)]);
        fixture.Run(2);
        // The land follows the hand exactly, and the bubble isn't collected by it.
        Assert.Equal(0, Vector2.Distance(camera.WorldToScreenPoint(taken), start + way), 0.01f);
        Assert.Equal(0, fixture.Get<IBalanceState>().Energy.Value);
    }

    [Fact]
    public void A_bubble_goes_with_its_owner_and_with_the_world()
    {
        using var fixture = Enter();
        var views = fixture.Get<DailyEnergyView>().DailyEnergyViewCollection;
        Assert.True(fixture.Game.StepUntil(() => views.Count > 1));
        var uid = Bubbles(fixture)[0].owner.Uid;
        int count = seen();
        fixture.Get<GameContext>().GetEntityWithUid(uid)!.isDestroyed = true;
        // A new bubble within the next two frames would hide that one is gone.
        fixture.Get<DailyEnergyContext>().isSpawnEnabled = false;
        fixture.Run(2);
        Assert.Equal(count - 1, seen());

        // A bubble that is collected as the world ends leaves nothing that could take clicks, or end a bubble of the next world
        views.First(view => view.BubbleButton.IsInteractable && view.BubbleButton.IsVisible).BubbleButton.Press();
        fixture.Run(1);
        // The new world is made one frame after the press, while the collected bubble is still on
        // its way out.
        fixture.Get<IProgressService>().CreateNewWorld(() => { });
        fixture.Run(2);
        Assert.Empty(views);
        // The new world needs a unit of its own, as ShowBubble hangs the bubble over the first one
        // it finds.
        fixture.Get<GameContext>().CreateUnit(EObjectType.Sheep, new(20, 20), level: 0);
        fixture.Run(1);
        var bubble = ShowBubble(fixture);
        fixture.Run(30);
        // Thirty frames are enough for a leftover of the collected bubble to end this one, if
        // there were any.
        Assert.True(bubble.IsVisible);

        int seen() => views.Count(view => view.BubbleButton.IsVisible);
    }
}
