/*
 * Checks where layout puts nodes: the tests build small trees under a Screen's root, run a layout
 * or a step and compare the resulting rectangles. Positions count from the lower left corner. Art
 * turns a rectangle from layout units into art pixels, at 3 units each, so a screen of 1280 by 720
 * is 640 by 360 of them. A changed node is laid out again before its Rect is read.
 */
using Loom.Ui;
using R3;

namespace Loom.Tests.Ui;

public sealed class LayoutTests
{
    static (float, float, float, float) Art(UiNode node) =>
        (node.Rect.x / UiNode.Art, node.Rect.y / UiNode.Art, node.Rect.width / UiNode.Art, node.Rect.height / UiNode.Art);

    [Theory]
    [InlineData(1280, 720, 2, 640, 360)]
    [InlineData(1920, 1080, 3, 640, 360)]
    [InlineData(2560, 1440, 4, 640, 360)]
    [InlineData(1366, 768, 2, 683, 384)]
    [InlineData(961, 541, 2, 481, 271)]
    public void Art_pixels_are_whole_steps_of_the_screen(int width, int height, int step, int artWidth, int artHeight)
    {
        var screen = new Screen(width, height);
        // An odd size in an even room would be centred on half a pixel, as (640 - 11) / 2 = 314.5,
        // so this needs rounding to a whole one.
        var half = screen.Root.Add(new Picture { Size = UiNode.Px(11, 11) });
        screen.Root.Layout(screen.Size);
        Assert.Equal((step, (0f, 0f, artWidth, artHeight)), (screen.Root.Step, Art(screen.Root)));
        Assert.Equal(0, (half.Rect.x + half.Rect.y) % UiNode.Art);
    }

    [Fact]
    public void Anchors_hold_a_node_at_points_along_edges_and_on_all_sides()
    {
        var root = new Screen().Root;
        (UiNode Node, (float, float, float, float) Expected)[] cases =
        [
            (new() { Size = UiNode.Px(20, 10) }, (310, 175, 20, 10)),
            (new() { Anchor = Anchor.TopRight, Position = UiNode.Px(-7, -6), Size = UiNode.Px(27, 27) }, (606, 327, 27, 27)),
            (new() { Anchor = Anchor.AlongBottom, Position = UiNode.Px(0, 4), Size = UiNode.Px(-16, 73) }, (8, 4, 624, 73)),
            (new() { Anchor = Anchor.AlongBottom, Size = UiNode.Px(-16, 73), MaxSize = UiNode.Px(400, 73) }, (120, 0, 400, 73)),
            (new() { Margin = UiNode.Px(5), IsActive = false }, (5, 5, 630, 350)),
        ];
        // Along a stretched side the size is added to the parent's: 640 - 16 = 624, centred at 8.
        // A MaxSize of 400 is centred at (640 - 400) / 2 = 120. The inactive node gets its
        // rectangle too.
        foreach (var (node, _) in cases) root.Add(node);
        root.Layout(new(1280, 720));
        foreach (var (node, expected) in cases) Assert.Equal(expected, Art(node));
    }

    [Fact]
    public void Rows_and_columns_are_as_large_as_what_shows_in_them()
    {
        var root = new Screen().Root;
        UiNode box(float width, float height) => new() { Size = UiNode.Px(width, height) };
        var hidden = box(10, 10);
        var rest = new UiNode { Grow = 1, Size = UiNode.Px(0, 2) };
        var column = root.Add(new Column
        {
            Anchor = Anchor.TopLeft, Padding = UiNode.Px(3), Spacing = UiNode.Px(2),
            Children =
            [
                box(40, 10),
                hidden,
                new Row { Spacing = UiNode.Px(1), Children = [box(5, 8), box(5, 4)] },
                new Row { Size = UiNode.Px(40, 0), Children = [box(5, 5), rest, box(5, 5)] },
            ],
        });
        root.Layout(new(1280, 720));
        // Heights of 10 + 10 + 8 + 5, three gaps of 2 and twice the padding of 3 make 45; the
        // widest child, 40, makes 46 with the padding.
        Assert.Equal((0f, 360 - 45f, 46f, 45f), Art(column));
        // The growing node takes what the two boxes leave of its row, 40 - 5 - 5 = 30, and starts
        // at 3 + 5 = 8.
        Assert.Equal((8f, 30f), (Art(rest).Item1, Art(rest).Item3));
        // The row of 5 + 1 + 5 = 11 is centred in 40, and 3 + 14.5 is rounded to 18.
        Assert.Equal((18f, 10f), (Art(column.Children[2].Children[0]).Item1, Art(hidden).Item3));

        hidden.IsActive = false;
        root.Layout(new(1280, 720));
        // The hidden box takes its height and one gap with it, 45 - 12 = 33, but keeps its own
        // last size.
        Assert.Equal((33f, 10f, 10f), (Art(column).Item4, Art(hidden).Item3, Art(hidden).Item4));
    }

    [Theory]
    [InlineData(2, 0, 7, 4, 2, "0,1 0,0 1,1 1,0 2,1 2,0 3,1")]
    [InlineData(0, 3, 5, 3, 2, "0,1 1,1 2,1 0,0 1,0")]
    [InlineData(0, 0, 5, 4, 2, "0,1 1,1 2,1 3,1 0,0")]
    public void Grids_fill_columns_or_rows(int rows, int columns, int count, int width, int height, string expected)
    {
        var root = new Screen().Root;
        // The width of 45 matters when neither rows nor columns are given: four cells with gaps
        // need 43, five would need 54.
        var holder = root.Add(new UiNode { Anchor = Anchor.BottomLeft, Size = UiNode.Px(45, 100) });
        var grid = holder.Add(new Grid
        {
            Anchor = Anchor.BottomLeft, Cell = UiNode.Px(10, 10), Spacing = UiNode.Px(1, 1), Rows = rows, Columns = columns,
        });
        for (int i = 0; i < count; i++) grid.Add(new UiNode());
        root.Layout(new(1280, 720));
        Assert.Equal((0f, 0f, width * 11 - 1f, height * 11 - 1f), Art(grid));
        // A cell and its gap take 11, so the division gives column and row, counted from the lower
        // left. With a number of rows the nodes fill column by column from the top, otherwise row
        // by row.
        Assert.Equal(expected, string.Join(' ', grid.Children.Select(c => $"{Art(c).Item1 / 11},{Art(c).Item2 / 11}")));
    }

    [Fact]
    public void Less_content_never_leaves_a_scroll_area_empty()
    {
        var screen = new Screen();
        var content = new Column();
        for (int i = 0; i < 10; i++) content.Add(new UiNode { Size = UiNode.Px(50, 20) });
        var area = screen.Root.Add(new ScrollArea(content) { Size = UiNode.Px(50, 60) });
        screen.Step();
        area.Progress = Vector2.One;
        screen.Step();
        // Ten nodes of 20 are 200 high and the area shows 60, so the end lies at 140.
        Assert.Equal((area.Rect.y, UiNode.Px(140)), (content.Rect.y, area.Scroll.Y));
        // The list shrinks with each Dispose, so index 0 is another node each time. Four stay, 80
        // high, and the scroll has to fall back to 80 - 60 = 20.
        for (int i = 0; i < 6; i++) content.Children[0].Dispose();
        screen.Step();
        Assert.Equal((area.Rect.y, UiNode.Px(20)), (content.Rect.y, area.Scroll.Y));
    }

    [Fact]
    public void A_listener_hears_each_new_size_once_and_may_change_what_it_likes()
    {
        var screen = new Screen();
        var heard = new List<float>();
        var panel = screen.Root.Add(new UiNode { Anchor = Anchor.AlongTop });
        // The listener adds to the tree while a step is going on; that must neither fail nor make
        // the same size heard again.
        panel.OnRectTransformChangeRectAsObservable().Subscribe(rect =>
        {
            heard.Add(rect.width);
            screen.Root.Add(new Picture { Name = "made", Size = rect.size / 2 });
        });
        for (int i = 0; i < 3; i++) screen.Step();
        // At two screen pixels per art pixel, 1000 is 500 art pixels or 1500 units.
        screen.Root.Layout(new(1000, 720));
        Assert.Equal([1920f, 1500f], heard);
        Assert.Equal([960f, 750f], screen.Root.Children.Where(c => c.Name == "made").Select(c => c.Rect.width));
    }

    [Fact]
    public void Following_a_point_works_in_any_parent()
    {
        var screen = new Screen();
        var parent = screen.Root.Add(new UiNode { Anchor = Anchor.TopRight, Position = UiNode.Px(-20, -30), Size = UiNode.Px(50, 40) });
        var finger = parent.Add(new UiNode { Anchor = Anchor.AlongLeft with { Pivot = Vector2.Zero }, Size = UiNode.Px(8, 0) });
        screen.Step();
        finger.PlaceAt(UiNode.Px(300, 120));
        screen.Step();
        Assert.Equal(UiNode.Px(300, 120), finger.PivotPoint);
    }

    sealed class Measured : UiNode
    {
        /// <summary>
        /// Shows whether layout has worked through this part of the tree again.
        /// </summary>
        public int Count { get; private set; }

        public override Vector2 Measure(float room)
        {
            Count++;
            return Size;
        }
    }

    [Fact]
    public void A_moved_node_takes_its_children_along_and_nothing_else()
    {
        var root = new Screen().Root;
        var neighbour = root.Add(new UiNode { Anchor = Anchor.Fill }).Add(new Measured { Size = new(30, 30) });
        var sky = root.Add(new UiNode { Anchor = Anchor.Fill });
        var bubble = sky.Add(new UiNode { Anchor = Anchor.BottomLeft, Size = new(30, 30) });
        var light = bubble.Add(new UiNode { Anchor = Anchor.BottomLeft, Size = new(3, 3) });
        root.Layout(new(1280, 720));
        int count = neighbour.Count;
        light.Position = new(6, 9);
        bubble.Position = new(300, 150);
        root.Layout(new(1280, 720));
        Assert.Equal((new Vector2(300, 150), new Vector2(306, 159)), (bubble.Rect.position, light.Rect.position));
        // The moves happened under sky, so the branch beside it must not be measured a second
        // time.
        Assert.Equal(count, neighbour.Count);
    }

    [Theory]
    [InlineData(true, true, 20, 20)]
    [InlineData(false, true, 20, 0)]
    [InlineData(true, false, 0, 20)]
    public void Cells_share_the_room_around_them(bool horizontal, bool vertical, float x, float y)
    {
        var screen = new Screen();
        var grid = new Grid { Cell = new(81, 81), Columns = 4 };
        var told = new List<Vector2>();
        var layout = screen.Root.Add(
            new AdaptiveGridSpacingLayout(grid)
            {
                Size = new(405, 201), ColumnCount = 4, RowsCount = 2, Horizontal = horizontal, Vertical = vertical
            });
        layout.OnSpacingChange.Subscribe(told.Add);
        for (int i = 0; i < 3; i++) screen.Step();
        // Four cells of 81 leave 405 - 324 = 81, and a quarter of it is 20.25; two rows leave 201
        // - 162 = 39, and half of it is 19.5. Vertical switches on the x spacing and Horizontal
        // the y spacing. The single entry after three steps means that an unchanged spacing is not
        // told again.
        Assert.Equal([new Vector2(x + (vertical ? 0.25f : 0), y - (horizontal ? 0.5f : 0))], told);
        Assert.Equal(told[0], grid.Spacing);
    }

    [Theory]
    [InlineData(EAspectMode.None, 99, 30)]
    [InlineData(EAspectMode.WidthControlsHeight, 60, 120)]
    [InlineData(EAspectMode.HeightControlsWidth, 36, 18)]
    public void A_frame_keeps_its_shape(EAspectMode mode, float width, float height)
    {
        var screen = new Screen();
        var frame = screen.Root.Add(new VolumeRatioFitter { AspectMode = mode, SizeCoeff = 1.2f, AspectRatio = 2 });
        frame.Add(new UiNode { Size = new(99, 30) });
        screen.Step();
        // The child's width times 1.2 is 118.8 and half of that 59.4, which in whole art pixels of
        // 3 units gives 120 and 60. Its height times 1.2 is 36, half of it 18. With None the frame
        // is as large as the child.
        Assert.Equal((width, height), (frame.Rect.width, frame.Rect.height));
    }

    [Fact]
    public void A_follower_lies_where_its_target_goes()
    {
        var screen = new Screen();
        var target = screen.Root.Add(new UiNode { Size = UiNode.Px(30, 20) });
        // The follower's parent has another anchor and size, so equal rectangles show that the
        // target places it and not the parent.
        var follower = screen.Root.Add(new UiNode { Anchor = Anchor.TopLeft, Size = UiNode.Px(90, 90) })
            .Add(new RectRepeaterBehaviour { TargetRect = target });
        screen.Step();
        target.Position = UiNode.Px(50, -40);
        target.Size = UiNode.Px(60, 50);
        screen.Step();
        Assert.Equal(target.Rect, follower.Rect);
    }
}
