/*
 * Checks how touches, hovering and the wheel reach nodes, and what buttons, toggles, lists and
 * sliders make of them. The tests drive a Screen, whose points are layout units with the centre at
 * (960, 540), and Ear nodes write the events they receive into a shared log that Take returns and
 * empties. A press picks the node that the release goes to, but a view around it can take over a
 * drag. Rest keeps two clicks from counting as a double click.
 */
using Loom.Input;
using Loom.Ui;
using R3;

namespace Loom.Tests.Ui;

public sealed class PointerTests
{
    /// <summary>Logs all pointer events that it receives.</summary>
    sealed class Ear(List<string> log, string name) : UiNode, IPointerHandler, IDragHandler, ISelectHandler, IHoverHandler
    {
        void Write(string what) => log.Add($"{name} {what}");
        public void OnPointerDown(in PointerEvent pointer) => Write("down");
        public void OnPointerUp(in PointerEvent pointer) => Write("up");
        public void OnPointerClick(in PointerEvent pointer) => Write("click");
        public void OnBeginDrag(in PointerEvent pointer) => Write("begin");
        public void OnDrag(in PointerEvent pointer) => Write($"drag {pointer.Delta.X}");
        public void OnEndDrag(in PointerEvent pointer) => Write("end");
        public void OnSelect() => Write("select");
        public void OnDeselect() => Write("deselect");
        public void OnHover(bool isOver) => Write(isOver ? "hover" : "leave");
    }

    sealed class OnlyThese(params int[] ids) : IHitFilter
    {
        /// <summary>
        /// Removes hits in place, so what stays in the list is what the pointer can still reach.
        /// </summary>
        public void Prune(List<UiNode> hits) => hits.RemoveAll(hit => !ids.Contains(hit.Id));
    }

    readonly Screen screen = new();
    readonly List<string> log = [];

    Ear NewEar(string name, float size) => new(log, name) { Size = new(size, size), Catches = true };

    string[] Take()
    {
        string[] all = [.. log];
        log.Clear();
        return all;
    }

    [Fact]
    public void The_map_gets_what_nothing_above_it_catches()
    {
        var map = screen.Root.Add(NewEar("map", 900));
        var panel = screen.Root.Add(new Picture { Size = new(300, 300), Catches = true });
        var button = panel.Add(new Button { Size = new(102, 102) });
        button.OnClickAsObservable().Subscribe(_ => log.Add("pressed"));

        screen.Click(button);
        // Lies on the panel beside the button, which reaches 51 from the centre. The panel catches
        // the touch, so the map under it hears nothing.
        screen.Touch(new Vector2(960 - 120, 540), PointerPhase.Began);
        screen.Touch(new Vector2(960 - 120, 540), PointerPhase.Ended);
        Assert.Equal(["pressed"], Take());

        screen.Touch(new Vector2(600, 540), PointerPhase.Began);
        // 3 units are too few to begin a drag; the move to 630 begins it.
        screen.Touch(new Vector2(603, 540), PointerPhase.Moved);
        screen.Touch(new Vector2(630, 540), PointerPhase.Moved);
        screen.Touch(button, PointerPhase.Moved);
        screen.Touch(button, PointerPhase.Ended);
        // Deltas are in screen pixels, two for three units: from 603 to 630 is 18, from there to
        // the centre 220. The map keeps the drag above the panel, and the release after a drag is
        // no click.
        Assert.Equal(["map select", "map down", "map begin", "map drag 18", "map drag 220", "map up", "map end"], Take());

        // Lets touches pass through the panel and the button in it. The map is still selected, so
        // no new select is logged.
        panel.BlocksRaycasts = false;
        screen.Click(button);
        Assert.Equal(["map down", "map up", "map click"], Take());
    }

    [Fact]
    public void Higher_layers_come_first_and_a_filter_sees_the_hits_of_all()
    {
        var below = screen.Root.Add(NewEar("below", 200));
        var layer = screen.NewLayer(10);
        var cover = layer.Add(NewEar("cover", 400));
        layer.Layout(screen.Size);
        screen.Click(below);
        Assert.Equal(["cover select", "cover down", "cover up", "cover click"], Take());

        // The filter strikes out the cover, which lies in the higher layer, so the click gets
        // through to the lower one.
        screen.Pointers.Filters.Add(new OnlyThese(below.Id));
        screen.Rest();
        screen.Click(below);
        Assert.Equal(["cover deselect", "below select", "below down", "below up", "below click"], Take());

        screen.Pointers.RemoveLayer(layer);
        // Allows only a node that can no longer be hit, so the click lands on nothing and takes
        // the selection away.
        screen.Pointers.Filters[0] = new OnlyThese(cover.Id);
        screen.Rest();
        screen.Click(below);
        Assert.Equal(["below deselect"], Take());
    }

    [Fact]
    public void A_double_click_that_closes_a_window_does_nothing_to_the_map_under_it()
    {
        screen.Root.Add(NewEar("map", 900));
        var window = screen.Root.Add(new Button { Size = new(300, 300) });
        window.OnClickAsObservable().Subscribe(_ => window.IsActive = false);
        screen.Click(window);
        // The second half of a double click is swallowed, although the window is gone and the map
        // lies at this point now.
        screen.Click(window);
        Assert.Equal((false, 0), (window.IsActive, log.Count));
        screen.Rest();
        screen.Click(window);
        Assert.Equal(["map select", "map down", "map up", "map click"], Take());
    }

    [Fact]
    public void A_release_goes_to_what_was_pressed_and_is_a_click_only_there()
    {
        var left = screen.Root.Add(new Button { Size = new(100, 100), Position = new(-200, 0) });
        var right = screen.Root.Add(new Button { Size = new(100, 100) });
        left.OnClickAsObservable().Merge(right.OnClickAsObservable()).Subscribe(_ => log.Add("click"));
        screen.Touch(left, PointerPhase.Began);
        Assert.True(left.IsPressed);
        // Neither button clicks: left was pressed but not released there, and right was released
        // but not pressed.
        screen.Touch(right, PointerPhase.Ended);
        Assert.Equal((false, false, 0), (left.IsPressed, right.IsPressed, log.Count));

        // The end event of the first touch is missing, and the second touch is cancelled
        screen.Touch(left, PointerPhase.Began);
        // A new touch has to let go of the button that the unfinished one still holds.
        screen.Touch(right, PointerPhase.Began);
        Assert.Equal((false, true), (left.IsPressed, right.IsPressed));
        // Frees the button as a release does, but without a click.
        screen.Touch(right, PointerPhase.Canceled);
        Assert.Equal((false, 0), (right.IsPressed, log.Count));
    }

    [Fact]
    public void A_list_is_pulled_by_its_buttons_without_pressing_them()
    {
        var content = new Column();
        for (int i = 0; i < 9; i++) content.Add(new Button { Size = new(200, 100) }).OnClickAsObservable().Subscribe(_ => log.Add("click"));
        var pages = screen.Root.Add(NewEar("pages", 600));
        var list = pages.Add(new ScrollArea(content) { Size = new(200, 300) });
        var button = content.Children[1];
        screen.Touch(button, PointerPhase.Began);
        var start = button.Rect.center;
        screen.Touch(start + new Vector2(3, 60), PointerPhase.Moved);
        // The moves of 60 and 30 scroll by the full 90. Once the list is pulled the button is let
        // go, so the release is no click.
        screen.Touch(start + new Vector2(3, 90), PointerPhase.Moved);
        Assert.False(((Button)button).IsPressed);
        screen.Touch(start + new Vector2(3, 90), PointerPhase.Ended);
        Assert.Equal((90, 0), (list.Scroll.Y, log.Count(l => l == "click")));

        // A drag across the list's direction goes to the view around the list
        Take();
        screen.Touch(new Vector2(960, 540), PointerPhase.Began);
        // 60 units across against 3 along; pages gets them as 40 screen pixels, and the list stays
        // at 90.
        screen.Touch(new Vector2(1020, 543), PointerPhase.Moved);
        screen.Touch(new Vector2(1020, 543), PointerPhase.Ended);
        Assert.Equal(["pages begin", "pages drag 40", "pages end"], Take());
        Assert.Equal(90, list.Scroll.Y);

        // Turn takes screen pixels, so the point is converted first. The wheel acts at the next
        // step, by 72 units here: 90 + 72 = 162.
        screen.Input.Turn(screen.Root.ToScreen(new(960, 540)), -1);
        screen.Step();
        Assert.Equal(162, list.Scroll.Y);

        // The wheel also turns the list when the pointer is over a button beside it
        var arrow = pages.Add(new Button { Size = new(100, 100), Anchor = Anchor.Left });
        screen.Step();
        screen.Input.Turn(screen.Root.ToScreen(arrow.Rect.center), -1);
        screen.Step();
        Assert.Equal(234, list.Scroll.Y);

        // Reveal scrolls only as far as needed to show this part of the list
        foreach (var (part, scroll) in (ReadOnlySpan<(int, float)>)[(3, 234), (8, 600), (1, 102)])
        {
            // Button 3 covers 300 to 400 and is in view at 234. Button 8 ends at 900, so the list
            // goes to 900 - 300 = 600, and for button 1 it goes back to about that button's top.
            list.Reveal(content.Children[part]);
            screen.Step();
            Assert.Equal(scroll, list.Scroll.Y);
        }
    }

    [Fact]
    public void Ended_nodes_hear_nothing_more_and_leave_no_listener()
    {
        var window = screen.Root.Add(NewEar("window", 500));
        var button = window.Add(new Button { Size = new(100, 100) });
        var source = new Subject<int>();
        int heard = 0;
        // Ties the subscription to the button, so that disposing of the button ends it and heard
        // stays 0.
        source.Subscribe(_ => heard++).AddTo(button);
        button.OnClickAsObservable().Subscribe(_ => log.Add("click"));
        screen.Hover(new(960, 540));
        screen.Touch(button, PointerPhase.Began);
        button.Dispose();
        // After the end of the pressed button its parent is the selected node; further down, when
        // the window ends too, the root is.
        Assert.Equal(window, screen.Pointers.Selected);
        Take();
        source.OnNext(1);
        screen.Touch(new Vector2(960, 540), PointerPhase.Ended);
        button.Press();
        // Neither the release nor Press on the ended button may log anything; lines about hovering
        // are allowed, as the window now lies under the pointer.
        Assert.DoesNotContain(log, line => !line.Contains("hover"));
        Assert.Equal(0, heard);

        window.Dispose();
        Assert.Equal((screen.Root, 0), (screen.Pointers.Selected, screen.Root.Children.Count));
        window.Dispose();
    }

    [Fact]
    public void Only_what_can_be_pressed_now_answers_the_mouse()
    {
        var one = screen.Root.Add(new Button { Size = new(100, 100), Position = new(-200, 0) });
        var two = screen.Root.Add(new Button { Size = new(100, 100) });
        screen.Hover(new(760, 540));
        Assert.Equal((true, false), (one.IsHovered, two.IsHovered));
        screen.Touch(one, PointerPhase.Began);
        // While one button is held, another does not light up under the pointer; it does once the
        // touch has ended.
        screen.Hover(new(960, 540));
        Assert.Equal((false, false), (one.IsHovered, two.IsHovered));
        screen.Touch(two, PointerPhase.Ended);
        Assert.Equal((false, true), (one.IsHovered, two.IsHovered));
    }

    [Fact]
    public void Code_presses_only_what_a_player_could()
    {
        var group = screen.Root.Add(new UiNode());
        var button = group.Add(new Button());
        button.OnClickAsObservable().Subscribe(_ => log.Add("click"));
        button.Press();
        group.Interactable = false;
        button.Press();
        group.Interactable = true;
        group.IsActive = false;
        button.Press();
        // Interactable and IsActive of the parent both block the button, so just the first press
        // is logged.
        Assert.Single(log);
    }

    [Theory]
    [InlineData(false, "a on,a off,b on")]
    [InlineData(true, "a on,a off,b on,b off")]
    public void In_a_group_the_old_goes_off_before_the_new_comes_on(bool allowsNone, string expected)
    {
        var group = new ToggleGroup { AllowsNone = allowsNone };
        foreach (string name in (string[])["a", "b"])
        {
            var toggle = screen.Root.Add(new Toggle { Group = group, Name = name });
            toggle.OnValueChangedAsObservable().Subscribe(isOn => log.Add($"{name} {(isOn ? "on" : "off")}"));
        }
        // The third press meets a toggle that is already on: with AllowsNone it goes off and
        // Current becomes null, otherwise it stays on and nothing is told.
        foreach (string name in (string[])["a", "b", "b"]) screen.Root.Find<Toggle>(name)!.Press();
        Assert.Equal(expected, string.Join(',', log));
        Assert.Equal(allowsNone ? null : "b", group.Current?.Name);
    }

    [Theory]
    [InlineData(false, false, "on,off,on")]
    [InlineData(true, false, "on,off,on")]
    [InlineData(false, true, "off,on,off")]
    [InlineData(true, true, "off,on,off,on")]
    public void A_double_click_leaves_a_switch_as_one_click_does_and_chooses_in_a_group(bool isInGroup, bool isOn, string expected)
    {
        var toggle = screen.Root.Add(new Toggle { Size = new(60, 60), Group = isInGroup ? new() { AllowsNone = true } : null });
        // Set before the subscription, so the starting value is not logged.
        toggle.SetIsOn(isOn);
        toggle.OnValueChangedAsObservable().Subscribe(value => log.Add(value ? "on" : "off"));
        screen.Click(toggle);
        screen.Rest();
        screen.Click(toggle);
        screen.Rest();
        // These two form a double click. Without a group the toggle changes just once. In a group
        // it ends up on: from off the second click changes nothing, from on the first turns it off
        // and the second on again.
        screen.Click(toggle);
        screen.Click(toggle);
        Assert.Equal(expected, string.Join(',', log));
    }

    [Fact]
    public void Quick_clicks_on_two_switches_side_by_side_count_for_both()
    {
        var row = screen.Root.Add(new Row { Children = [new Toggle { Size = new(60, 60) }, new Toggle { Size = new(60, 60) }] });
        screen.Step();
        // The points lie 6 units apart on either side of the seam, so two quick clicks there hit
        // different toggles and must not be taken for a double click.
        foreach (float x in (float[])[-3, 3])
            foreach (var phase in (ReadOnlySpan<PointerPhase>)[PointerPhase.Began, PointerPhase.Ended])
                screen.Touch(new Vector2(960 + x, 540), phase);
        Assert.All(row.Children, toggle => Assert.True(((Toggle)toggle).IsOn));
    }

    [Fact]
    public void A_scroll_bar_stands_beside_what_is_too_long_and_moves_it()
    {
        var content = new Column { Stretches = true, Children = [new UiNode { Size = new(10, 150) }] };
        var area = screen.Root.Add(new ScrollArea(content, Screen.Skin) { Size = new(300, 300) });
        screen.Step();
        var bar = area.Children.OfType<ScrollBar>().Single();
        // A height of 150 fits into 300, so the bar is hidden and the content has the full width.
        Assert.Equal((false, 300), (bar.IsVisible, content.Rect.width));

        content.Add(new UiNode { Size = new(10, 450) });
        screen.Step();
        Assert.Equal((true, 300 - ScrollBar.Width - 9), (bar.IsVisible, content.Rect.width));
        var top = new Vector2(bar.Rect.center.X, bar.Rect.yMax - 20);
        screen.Touch(top, PointerPhase.Began);
        screen.Touch(top - new Vector2(0, 75), PointerPhase.Moved);
        // With 600 of content in 300 of room, a handle of half the bar leaves 150 to travel, and
        // 75 is half of that.
        Assert.Equal(0.5f, area.Progress.Y, 0.02f);
        // Far past the end and beside the bar: the bar keeps hold of the pointer and stops at 1,
        // where the scroll is 600 - 300 = 300.
        screen.Touch(top - new Vector2(400, 900), PointerPhase.Moved);
        screen.Touch(top - new Vector2(400, 900), PointerPhase.Ended);
        Assert.Equal((1, 300), (area.Progress.Y, area.Scroll.Y));
    }

    [Fact]
    public void A_slider_follows_the_finger_and_stays_within_its_ends()
    {
        var skin = Screen.Skin;
        var slider = screen.Root.Add(new Slider(skin["bar"], skin["bar-fill"], skin["knob"]) { Size = new(300, 30) });
        var values = new List<float>();
        slider.OnValueChangedAsObservable().Subscribe(values.Add);
        screen.Touch(new Vector2(960 - 75, 540), PointerPhase.Began);
        // The slider runs from 810 to 1110, so 885 gave 0.25 and 1035 gives 0.75, although the
        // pointer has left it upwards. 1900 is held at 1, and the release adds no value.
        screen.Touch(new Vector2(960 + 75, 700), PointerPhase.Moved);
        screen.Touch(new Vector2(1900, 540), PointerPhase.Moved);
        screen.Touch(new Vector2(1900, 540), PointerPhase.Ended);
        Assert.Equal([0.25f, 0.75f, 1f], values.Select(v => MathF.Round(v, 3)));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(0.4f)]
    [InlineData(1)]
    public void The_knob_of_a_slider_can_be_held_anywhere_and_only_moves_when_it_is_pulled(float value)
    {
        var slider = screen.Root.Add(new Regulator(Screen.Skin) { Size = new(300, 30), Value = value });
        screen.Step();
        var knob = slider.Children.Single().Rect;
        // Left edge, centre and a point just inside the right edge.
        foreach (float x in (float[])[knob.x, knob.center.X, knob.xMax - 1])
        {
            var point = new Vector2(x, knob.center.Y);
            screen.Touch(point, PointerPhase.Began);
            Assert.Equal(value, slider.Value);
            // Pulls away from the nearer end, so the value is not cut off there: 60 of 300 is 0.2.
            float way = value < 0.5f ? 60 : -60;
            screen.Touch(point + new Vector2(way, 0), PointerPhase.Moved);
            Assert.Equal(value + way / 300, slider.Value, 0.001f);
            screen.Touch(point, PointerPhase.Ended);
            Assert.Equal(value, slider.Value, 0.001f);
            // Clears the rounding error of the two moves before the next exact comparison.
            slider.Value = value;
            screen.Rest();
        }
    }
}
