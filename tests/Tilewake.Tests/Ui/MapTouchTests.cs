/*
 * Plays pointer events to a running game and checks whether they use the tool, move the map or do
 * neither. The constructor enters a world and selects the rock tool. Touch adds one event per
 * frame to the input and counts the entities that ask to use or stop the tool; Take measures how
 * far the map has slipped from the pointer. Tests that need the wheel, the other list of drags or
 * a press that brings the window to the front fill the input themselves.
 */
using Loom.Drawing;
using Loom.Input;
using Loom.Ui;
using Tilewake.Presentation;
using Tilewake.Ui.Framework;
using Tilewake.Ui.Screens;

namespace Tilewake.Tests.Ui;

/// <summary>How the map reacts to the events of a pointer.</summary>
public sealed class MapTouchTests : IDisposable
{
    // A point that no panel covers
    static readonly Vector2 start = new(800, 500);

    readonly GameFixture fixture = new GameFixture().Enter();
    /// <summary>
    /// Touch reads these counts after each frame and adds them up, so an entity that outlived its
    /// frame would be counted twice.
    /// </summary>
    readonly Group<InputEntity> uses, stops;

    public MapTouchTests()
    {
        var input = fixture.Get<InputContext>();
        uses = input.GetGroup(InputMatcher.UseTool);
        stops = input.GetGroup(InputMatcher.StopUseTool);
        var tools = fixture.Get<IToolService>();
        tools.SelectToolCategory(EToolCategory.Landscape);
        tools.SetTool(EToolType.Rock);
        fixture.Run(2);
    }

    public void Dispose() => fixture.Dispose();

    /// <returns>How often the tool was used and how often it was stopped.</returns>
    (int Uses, int Stops) Touch(params ReadOnlySpan<(PointerPhase Phase, Vector2 Way)> events)
    {
        int used = 0, stopped = 0;
        foreach (var (phase, way) in events)
        {
            // The way is measured from start and not from the event before. One frame per event
            // keeps the game from seeing several movements at once.
            fixture.Host.Input.Pointers.Add(new(0, start + way, phase));
            fixture.Run(1);
            used += uses.count;
            stopped += stops.count;
        }
        return (used, stopped);
    }

    (int Uses, int Stops) Tap() => Touch((PointerPhase.Began, default), (PointerPhase.Ended, default));

    /// <returns>Remembers the map point under the pointer. The function returns how far that point is from the pointer after it has
    /// moved.</returns>
    Func<Vector2, float> Take()
    {
        // The map point is fixed now, but the returned function asks the camera anew at each call.
        // So call Take before the press; the function can then be used after several gestures.
        var camera = fixture.Get<ISceneCamera>();
        var taken = camera.ScreenToWorldPoint(start);
        return way => Vector2.Distance(camera.WorldToScreenPoint(taken), start + way);
    }

    /// <summary>
    /// The numbers give 40 movements and a release of 1 each, 41 in all, then 330, and at last a
    /// single way of -200 that arrives with the release alone. A drag must not use the tool in any
    /// of them.
    /// </summary>
    [Theory]
    [InlineData(1, 40)]
    [InlineData(30, 10)]
    [InlineData(-200, 0)]
    public void The_point_that_was_taken_stays_under_the_pointer(int step, int steps)
    {
        var slipped = Take();
        var way = Vector2.Zero;
        List<(PointerPhase, Vector2)> drag = [(PointerPhase.Began, way)];
        for (int i = 0; i < steps; i++) drag.Add((PointerPhase.Moved, way += new Vector2(step, 0)));
        // The last movement arrives together with the release
        drag.Add((PointerPhase.Ended, way += new Vector2(step, 0)));
        Assert.Equal((0, 0), Touch([.. drag]));
        Assert.Equal(0, slipped(way), 0.01f);
    }

    [Fact]
    public void A_trembling_finger_uses_the_tool_once_and_leaves_the_map_where_it_is()
    {
        var slipped = Take();
        // Both places are less than 10 away from the press, the second about 9.4, which is still a
        // tap. The use comes in the frame of the release, and the map must not move at all.
        Touch((PointerPhase.Began, default), (PointerPhase.Moved, new(7, -2)), (PointerPhase.Moved, new(-5, 8)));
        Assert.Equal(1, Touch((PointerPhase.Ended, new(-5, 8))).Uses);
        Assert.Equal(0, slipped(default));
    }

    [Fact]
    public void A_slow_drag_begins_without_a_jump_of_the_map()
    {
        var camera = fixture.Get<ISceneCamera>();
        Touch((PointerPhase.Began, default));
        float farthest = 0;
        for (int x = 1; x <= 30; x++)
        {
            var before = camera.Position;
            Touch((PointerPhase.Moved, new(x, 0)));
            // The distance in tiles times the pixels per tile gives pixels. The pointer moves one
            // pixel per frame, so a map that caught up at once with the way before the drag began
            // would jump.
            farthest = Math.Max(farthest, Vector2.Distance(before, camera.Position) * camera.PixelsPerTile);
        }
        // At least 1 shows that the map has moved at all, at most 7 that it did not jump.
        Assert.InRange(farthest, 1, 7);
    }

    [Fact]
    public void A_quick_drag_does_not_leave_the_map_behind()
    {
        var slipped = Take();
        Touch((PointerPhase.Began, default));
        for (int x = 100; x <= 400; x += 100) Touch((PointerPhase.Moved, new(x, 0)));
        // After four frames of 100 pixels each the map may lag by up to 10 pixels, for here no
        // release follows that would close the gap.
        Assert.InRange(slipped(new(400, 0)), 0, 10);
    }

    [Fact]
    public void A_press_that_is_broken_off_uses_nothing_and_ends_what_it_began()
    {
        Assert.Equal((0, 0), Touch((PointerPhase.Began, default), (PointerPhase.Canceled, default)));

        var slipped = Take();
        // The place of a cancelled event must not count: the map stays where the movement to 50
        // has put it, although the cancel says 500.
        Touch((PointerPhase.Began, default), (PointerPhase.Moved, new(50, 0)), (PointerPhase.Canceled, new(500, 0)));
        Assert.Equal(0, slipped(new(50, 0)), 0.01f);
        Assert.False(fixture.Get<ICameraService>().IsProcessMove);

        fixture.Get<IBrushService>().IsDrawModeActive = true;
        var (used, stopped) = Touch((PointerPhase.Began, default), (PointerPhase.Moved, new(50, 0)));
        Assert.Equal((true, 0), (used > 0, stopped));
        // In draw mode the cancel ends the stroke with one stop, and the tool is not used on the
        // way to 500.
        Assert.Equal((0, 1), Touch((PointerPhase.Canceled, new(500, 0))));
    }

    [Fact]
    public void A_window_that_opens_under_a_finger_ends_its_stroke()
    {
        fixture.Get<IBrushService>().IsDrawModeActive = true;
        Touch((PointerPhase.Began, default));
        // The window opens between two events of the same finger. The stroke must stop once,
        // further movements must not use the tool, and the release must not stop it again.
        fixture.Get<SettingButtonView>().SlotMachineButton.Press();
        Assert.Equal((0, 1), Touch((PointerPhase.Moved, new(50, 0)), (PointerPhase.Moved, new(90, 0)), (PointerPhase.Ended, new(90, 0))));
    }

    [Fact]
    public void A_press_that_closes_a_panel_is_no_touch_of_the_map()
    {
        foreach (var panel in (IEnablablePanel[])[fixture.Get<IMenuPanelHandler>(), fixture.Get<BrushButtonsPanelAnimation>()])
        {
            panel.Enable = true;
            fixture.Run(20);
            Assert.Equal(0, Tap().Uses);
            fixture.Run(1);
            // A tuple is evaluated from left to right, so Enable is read before the second tap.
            // That shows that the first tap closed the panel, and the second one then reaches the
            // map.
            Assert.Equal((false, 1), (panel.Enable, Tap().Uses));
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_press_that_returns_the_window_or_closes_a_menu_touches_the_map_only_when_it_drags(bool returns)
    {
        var input = fixture.Host.Input;
        var camera = fixture.Get<ISceneCamera>();
        Vector2 way = new(90, 0);
        // Collects over all the pulls and is not cleared in between, so the check for an empty
        // list covers the earlier pulls too.
        List<Vector2> used = [];

        var slipped = Take();
        pull(input.Pointers, default);
        Assert.Equal((0, 0), (used.Count, slipped(default)));
        pull(input.Pointers, way);
        Assert.Equal((0, 0), (used.Count, MathF.Round(slipped(way), 2)));
        // The drag before has moved the map, so the point must be taken anew before the same way
        // is tried through Drags.
        slipped = Take();
        pull(input.Drags, way);
        Assert.Equal(0, slipped(way), 0.01f);

        fixture.Get<IBrushService>().IsDrawModeActive = true;
        pull(input.Pointers, default);
        Assert.Empty(used);
        // The stroke leaves out the tile of the press itself
        var tile = camera.ScreenToWorldPoint(start).RoundVector2Short();
        pull(input.Pointers, way);
        Assert.NotEmpty(used);
        // The stroke goes to the right, so its leftmost tile must be the right neighbour of the
        // pressed one.
        Assert.Equal(1, used.Min(point => camera.ScreenToWorldPoint(point).RoundVector2Short().x) - tile.x);

        void pull(List<PointerState> events, Vector2 way)
        {
            // With returns the menu is closed and the press brings the window to the front;
            // without it the menu is open and the press closes it. The frames after this let the
            // menu settle before the press.
            fixture.Get<IMenuPanelHandler>().Enable = !returns;
            fixture.Run(15);
            foreach (var phase in (ReadOnlySpan<PointerPhase>)[PointerPhase.Began, PointerPhase.Moved, PointerPhase.Ended])
            {
                bool isPress = phase == PointerPhase.Began;
                // The press is at start, while the movement and the release are both at the end of
                // the way. Just the press brings the window to the front.
                events.Add(new(0, isPress ? start : start + way, phase) { BringsToFront = isPress && returns });
                fixture.Run(1);
                used.AddRange(uses.GetEntities().Select(use => use.useTool.ScreenPosition));
            }
        }
    }

    [Fact]
    public void A_press_that_brings_the_window_to_the_front_is_for_the_interface_too()
    {
        var root = fixture.Get<UiRoot>();
        var tab = root.ToScreen(root.Find<UiNode>("[ToolPanelView] Button - UnitTabItemView")!.Rect.center);
        foreach (var phase in (ReadOnlySpan<PointerPhase>)[PointerPhase.Began, PointerPhase.Ended])
        {
            fixture.Host.Input.Pointers.Add(new(0, tab, phase) { BringsToFront = true });
            fixture.Run(1);
        }
        Assert.Equal(EToolCategory.Unit, fixture.Get<IToolService>().CurrentToolCategory);
    }

    [Theory]
    [InlineData(25)]
    [InlineData(128)]
    public void A_fast_stroke_uses_the_tool_once_on_each_tile_of_its_way(float cameraSize)
    {
        var camera = fixture.Get<ISceneCamera>();
        camera.Size = cameraSize;
        fixture.Get<InputContext>().ReplaceBrush(ConstantValues.BrushName.CIRCLE, 0);
        fixture.Get<IBrushService>().IsDrawModeActive = true;
        Touch((PointerPhase.Began, default));
        var before = tileAt(start);
        // Both ways count from start, so the second stroke runs 1000 to the right and 260 down.
        // Both are wider than high, which gives one tile per column.
        foreach (var way in (Vector2[])[new(-700, 170), new(300, -90)])
        {
            Touch((PointerPhase.Moved, way));
            var tiles = uses.GetEntities().Select(use => tileAt(use.useTool.ScreenPosition)).OrderBy(tile => tile.x).ToList();
            // The tiles are sorted by x. The tile where the stroke began belongs at the left end
            // when it goes right and at the right end when it goes left.
            if (way.X > 0) tiles.Insert(0, before);
            else tiles.Add(before);
            // A difference of 0 in x would be a tile used twice or a second one in its column, and
            // 2 would be a gap.
            Assert.All(tiles.Zip(tiles.Skip(1)), pair =>
                Assert.Equal((1, true), (pair.Second.x - pair.First.x, Math.Abs(pair.Second.y - pair.First.y) <= 1)));
            before = tileAt(start + way);
        }

        Vector2Short tileAt(Vector2 screen) => camera.ScreenToWorldPoint(screen).RoundVector2Short();
    }

    [Theory]
    [InlineData(128, 6)]
    [InlineData(128, 30)]
    [InlineData(6, -7)]
    public void Steps_of_the_wheel_in_one_frame_lead_as_far_as_in_many(float cameraSize, int steps)
    {
        var camera = fixture.Get<ISceneCamera>();
        var place = camera.Position;
        // For -7 this compares seven frames of one step back with one frame of seven. Size and
        // position must be exactly equal.
        Assert.Equal(turn(Math.Abs(steps), Math.Sign(steps)), turn(1, steps));

        (float, Vector2) turn(int frames, float steps)
        {
            // Both runs must begin with the same size and place, or the second would go on from
            // where the first ended.
            camera.Size = cameraSize;
            camera.Position = place;
            for (int i = 0; i < frames; i++)
            {
                fixture.Host.Input.Turn(start, steps);
                fixture.Run(1);
            }
            return (camera.Size, camera.Position);
        }
    }

    /// <summary>
    /// The frame is given as least x, least y, greatest x, greatest y, and is empty where none is
    /// drawn. The circle at 100 reaches from 94 to 105, so at 260 it would reach from 254 to 265
    /// and is cut at 255, the last tile. The sheep takes one tile, whatever the brush is.
    /// </summary>
    [Theory]
    [InlineData(EToolType.Rock, "circle", 3, 100, 100, 94, 94, 105, 105)]
    [InlineData(EToolType.Rock, "rect", 3, -9, 250, 0, 234, 6, 255)]
    [InlineData(EToolType.Rock, "circle", 3, 260, 100, 254, 94, 255, 105)]
    [InlineData(EToolType.Rock, "circle", 3, -5, -5)]       // only an empty corner of the brush lies on the map
    [InlineData(EToolType.Rock, "rect", 3, 300, 100)]
    [InlineData(EToolType.Sheep, "rect", 3, 255, 0, 255, 0, 255, 0)]
    [InlineData(EToolType.Sheep, "rect", 3, 256, 0)]
    public void The_frame_of_the_brush_ends_where_the_world_ends(EToolType tool, string brush, int size, int x, int y, params int[] frame)
    {
        var camera = fixture.Get<ISceneCamera>();
        fixture.Get<InputContext>().ReplaceBrush(brush, size);
        fixture.Get<IToolService>().SetTool(tool);
        // Brings the tile x, y under start, where the mouse is put next.
        camera.Translate(camera.ScreenToWorldPoint(start) - new Vector2(x, y));
        fixture.Host.Input.HasMouse = true;
        fixture.Host.Input.Mouse = start;
        fixture.Run(1);
        var picture = new PixelCanvas(fixture.Host.ScreenSize.x, fixture.Host.ScreenSize.y);
        fixture.Get<IWorldOverlay>().Draw(picture);

        var frameColor = Color.FromBytes(0xff, 0xfd, 0xf0);
        var tiles = new List<Vector2Short>();
        // Finds the frame by its colour on a canvas that holds nothing but the overlay. Half a
        // pixel is added to look up the middle of the pixel, not its corner, which could round to
        // the neighbouring tile.
        foreach (var pixel in new RectPoints(0, 0, picture.Size.x, picture.Size.y))
            if (picture[pixel.x, pixel.y] == frameColor)
                tiles.Add(camera.ScreenToWorldPoint((Vector2)pixel + new Vector2(0.5f)).RoundVector2Short());
        // Min and Max throw on an empty list, so no frame becomes an empty array.
        int[] corners = tiles.Count == 0 ? [] : [tiles.Min(t => t.x), tiles.Min(t => t.y), tiles.Max(t => t.x), tiles.Max(t => t.y)];
        Assert.Equal(frame, corners);
    }

    [Fact]
    public void The_right_button_moves_the_map_only_where_nothing_lies_over_it()
    {
        var slipped = Take();
        pull();
        Assert.Equal(0, slipped(new(90, 0)), 0.01f);

        fixture.Get<SettingButtonView>().SlotMachineButton.Press();
        fixture.Run(1);
        pull();
        // The point is not taken again. The map must still be where the first pull left it, and a
        // second movement would show as a distance of 90.
        Assert.Equal(0, slipped(new(90, 0)), 0.01f);

        void pull()
        {
            for (int x = 0; x <= 90; x += 30)
            {
                var phase = x switch { 0 => PointerPhase.Began, 90 => PointerPhase.Ended, _ => PointerPhase.Moved };
                fixture.Host.Input.Drags.Add(new(0, start + new Vector2(x, 0), phase));
                fixture.Run(1);
            }
        }
    }
}
