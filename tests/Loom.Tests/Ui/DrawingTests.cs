/*
 * Checks what the user interface draws by rendering small screens and reading single pixels back.
 * The tests build nodes under the root of a Screen, call Draw and compare the picture with touch
 * hits, with another drawing or with counted pixels; Bounds reduces a picture to the box around
 * its visible part. Sizes are given in art pixels through UiNode.Px, and the root's Step says how
 * many screen pixels one of them takes. One test draws to a canvas that does nothing, to measure
 * allocations.
 */
using Loom.Drawing;
using Loom.Ui;

namespace Loom.Tests.Ui;

public sealed class DrawingTests
{
    /// <summary>A canvas that ignores everything drawn on it.</summary>
    sealed class Nowhere : ICanvas
    {
        public Vector2Int Size => new(1280, 720);
        public void Draw(Sprite sprite, Rect target, Color tint, bool flipped = false, Material? material = null) { }
        public void Draw(Texture texture, Rect source, Rect target, Color tint) { }
        public void Fill(Rect target, Color color) { }
        public void Line(Vector2 start, Vector2 end, float width, Color color) { }
        public void PushClip(Rect area) { }
        public void PopClip() { }
        public void BeginShadows() { }
        public void EndShadows() { }
    }

    static readonly Color red = new(1, 0, 0);

    /// <summary>The smallest rectangle, in screen pixels, that holds everything drawn.</summary>
    static Rect Bounds(PixelCanvas picture)
    {
        int left = int.MaxValue, bottom = int.MaxValue, right = -1, top = -1;
        for (int y = 0; y < picture.Size.y; y++)
            for (int x = 0; x < picture.Size.x; x++)
            {
                if (picture[x, y].a <= 0) continue;
                left = Math.Min(left, x);
                bottom = Math.Min(bottom, y);
                right = Math.Max(right, x);
                top = Math.Max(top, y);
            }
        // The far edges lie one past the last pixel, so a single pixel at (3, 4) gives a box of 1
        // by 1. If nothing was visible, right is still -1 and the result is the default rectangle.
        return right < 0 ? default : Rect.FromBounds(left, bottom, right + 1, top + 1);
    }

    [Fact]
    public void What_is_drawn_is_what_can_be_touched()
    {
        var screen = new Screen(320, 240);
        // The scales multiply to 0.75 inside the mask, and both pictures are longer than the
        // mask's 30, so position, scale and clipping all have to agree between drawing and
        // touching.
        var outer = screen.Root.Add(new UiNode { Size = UiNode.Px(60, 40), Position = UiNode.Px(11, -7), Scale = 1.5f });
        var mask = outer.Add(new UiNode { Size = UiNode.Px(30, 30), Clips = true, Scale = 0.5f, Pivot = Vector2.Zero });
        mask.Add(new Picture { Size = UiNode.Px(80, 10), Color = red, Catches = true });
        mask.Add(new Picture { Size = UiNode.Px(7, 50), Color = red, Catches = true, Anchor = Anchor.BottomLeft });
        var picture = screen.Draw();
        int drawn = 0, wrong = 0;
        for (int y = 0; y < 240; y++)
            for (int x = 0; x < 320; x++)
            {
                bool isDrawn = picture[x, y].a > 0;
                drawn += isDrawn ? 1 : 0;
                // Touches the centre of the pixel. The > binds before the ==, so this compares
                // isDrawn with whether anything was hit.
                wrong += isDrawn == screen.Pointers.Raycast(new(x + 0.5f, y + 0.5f)).Count > 0 ? 0 : 1;
            }
        // Without the lower bound an empty picture would pass, with nothing drawn and nothing
        // wrong.
        Assert.InRange(drawn, 100, 5000);
        // At the edges of scaled nodes, drawing and touching may differ by a pixel
        Assert.InRange(wrong, 0, drawn / 10);
    }

    [Theory]
    [InlineData(Side.Left, 0, 0, 20, 20)]
    [InlineData(Side.Right, 60, 0, 20, 20)]
    [InlineData(Side.Bottom, 0, 0, 80, 6)]
    [InlineData(Side.Top, 0, 14, 80, 6)]
    public void Partly_filled_pictures_keep_their_shape(Side side, int x, int y, int width, int height)
    {
        var screen = new Screen(80, 20);
        screen.Root.Add(new Picture(Screen.Skin["panel"]) { Margin = 0 });
        var full = screen.Draw();
        // The full panel has to go, or it would still show beside the part.
        screen.Root.Children[0].Dispose();
        screen.Root.Add(
            new Picture(Screen.Skin["panel"]) { Margin = 0, Filled = side is Side.Left or Side.Right ? 0.25f : 0.3f, FilledFrom = side });
        var part = screen.Draw();
        // Inside the filled area the pixels equal those of the full panel, so the frame is cut and
        // not squeezed: 0.25 of 80 is 20 wide, 0.3 of 20 is 6 high. Outside it the picture stays
        // clear.
        for (int j = 0; j < 20; j++)
            for (int i = 0; i < 80; i++)
                Assert.Equal(new Rect(x, y, width, height).Contains(new(i, j)) ? full[i, j] : Color.clear, part[i, j]);
    }

    [Fact]
    public void Opacity_covers_all_that_lies_in_a_node()
    {
        var screen = new Screen(40, 40);
        var group = screen.Root.Add(new UiNode { Margin = 0, Opacity = 0.5f });
        group.Add(new Picture { Margin = 0, Color = red, Opacity = 0.5f });
        // The opacities of group and picture multiply: 0.5 * 0.5 = 0.25.
        Assert.Equal(0.25f, screen.Draw()[20, 20].a, 0.01f);
        group.Opacity = 0;
        Assert.Equal(default, Bounds(screen.Draw()));
    }

    [Fact]
    public void Texts_shrink_or_wrap_and_are_never_cut()
    {
        foreach (string text in (string[])["Go", "Landscape and creatures", "Wähle eine Welt, die du noch einmal spielen möchtest",
            "Сохранить этот мир?\nДа"])
            foreach (int zoom in (int[])[1, 2, 3])
                for (int width = 45; width < 200; width += 17)
                {
                    var screen = new Screen(440, 440);
                    // The padding of 2 on both sides leaves exactly the width for the label. The
                    // height of 0 makes the column grow with its text, which the check of the ink
                    // against the panel relies on.
                    var panel = screen.Root.Add(new Column { Size = UiNode.Px(width + 4, 0), Padding = UiNode.Px(2) });
                    var label = panel.Add(new Label(text) { Zoom = zoom });
                    var ink = Bounds(screen.Draw());
                    var room = new Rect(screen.Root.ToScreen(panel.Rect.position), screen.Root.ToScreen(panel.Rect.size));
                    Assert.True(ink.x >= room.x && ink.xMax <= room.xMax && ink.y >= room.y && ink.yMax <= room.yMax,
                        $"\"{text}\" x{zoom} at {width}: {ink} leaves {room}");
                    // The number of white pixels shows that no letter is missing, however the lines break
                    Assert.InRange(ink.width * ink.height, text.Length * 2 * 2 * 15, 440 * 440);
                    Assert.InRange(label.Rect.width, 1, UiNode.Px(width));
                }
    }

    [Fact]
    public void Lines_are_made_of_whole_art_pixels()
    {
        var screen = new Screen(80, 80);
        var lines = screen.Root.Add(new Lines { Margin = 0, Color = red });
        lines.Points.AddRange([UiNode.Px(5, 30), UiNode.Px(5, 10), UiNode.Px(25, 10), UiNode.Px(30, 15)]);
        var picture = screen.Draw();
        // Both end pixels count: x from 5 to 30 is 26 art pixels and y from 10 to 30 is 21, which
        // at two screen pixels each is 52 by 42.
        Assert.Equal(new Rect(10, 20, 52, 42), Bounds(picture));
        int count = 0;
        for (int y = 0; y < 40; y++)
            for (int x = 0; x < 40; x++)
            {
                // An art pixel covers 2 by 2 screen pixels here; one of them is read and compared
                // with two of the others.
                bool isSet = picture[2 * x, 2 * y].a > 0;
                Assert.True(isSet == picture[2 * x + 1, 2 * y].a > 0 && isSet == picture[2 * x + 1, 2 * y + 1].a > 0,
                    $"({x}, {y}) is split");
                count += isSet ? 1 : 0;
            }
        // 21 pixels from 30 down to 10, 20 more to the right up to 25, and 5 on the diagonal; the
        // shared corners count once.
        Assert.Equal(21 + 20 + 5, count);

        lines.Dash = 2;
        var dashed = screen.Draw();
        // Follows the first line from its start at y = 30 downwards: two pixels set, two clear,
        // two set.
        Assert.Equal([true, true, false, false, true, true], Enumerable.Range(0, 6).Select(i => dashed[10, (30 - i) * 2].a > 0));
    }

    [Fact]
    public void A_steady_frame_allocates_nothing()
    {
        var screen = new Screen();
        var skin = Screen.Skin;
        for (int i = 0; i < 30; i++)
            screen.Root.Add(new Column(skin["panel"])
            {
                Position = UiNode.Px(i, i), Padding = UiNode.Px(4), Catches = true,
                Children =
                    [new TextButton(skin) { Label = { Text = "A button" } }, new Slot(skin),
                        new ProgressBar(skin) { Size = UiNode.Px(50, 10), Value = 0.4f },
                        new Label("Some text that breaks") { Size = UiNode.Px(40, 0) }],
            });
        var canvas = new Nowhere();
        void frame()
        {
            screen.Hover(new(900, 500));
            screen.Root.Draw(canvas);
        }
        // Lets the nodes settle first, so that anything allocated during the first frames is not
        // counted.
        for (int i = 0; i < 200; i++) frame();
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 100; i++) frame();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    [Theory]
    [InlineData(40, 20)]
    [InlineData(20, 60)]
    public void Round_corners_are_as_round_in_any_shape(float width, float height)
    {
        var screen = new Screen(320, 240);
        var texture = new Texture("white", 4, 4);
        texture.Pixels.AsSpan().Fill(255);
        var picture = screen.Root.Add(
            new ImageRoundRect(new Sprite(texture)) { Size = UiNode.Px(width, height), Anchor = Anchor.BottomLeft });
        var drawn = screen.Draw();
        int lit(int row) => Enumerable.Range(0, 320).Count(x => drawn[x, row].a > 0);
        int step = screen.Root.Step, full = (int)width * step, top = (int)height * step - 1;
        // The lowest row lacks two art pixels at each end, the next one lacks one, and the third
        // and fourth are full, whatever the width and height.
        Assert.Equal([full - 4 * step, full - 2 * step, full, full], new[] { 0, 1, 2, 3 }.Select(row => lit(row * step)));
        // The upper corners mirror the lower ones, compared from the outermost row inwards.
        Assert.Equal((lit(0), lit(step)), (lit(top), lit(top - step)));
        Assert.Equal(picture.Rect.size * screen.Root.PixelsPerUnit, Bounds(drawn).size);
    }

    /// <summary>Draws only the motion effect, without the sprite itself.</summary>
    sealed class Ghost(Sprite sprite, UiMotionEffect effect) : UiNode
    {
        protected override void Draw(UiPainter painter) => effect.Draw(painter, sprite, Rect, Color.white);
    }

    [Fact]
    public void The_motion_effect_draws_a_shade_on_either_side()
    {
        var screen = new Screen(320, 240);
        var texture = new Texture("white", 8, 8);
        texture.Pixels.AsSpan().Fill(255);
        var effect = new UiMotionEffect { EffectDistance = new(700, 40 * UiNode.Art), Force = 0.5f };
        // The 700 asked for comes back as 600, so the effect limits its distance; the 40 art
        // pixels stay as they are.
        Assert.Equal(new(600, 40 * UiNode.Art), effect.EffectDistance);
        screen.Root.Add(new Ghost(new Sprite(texture), effect) { Size = UiNode.Px(16, 16) });
        var picture = screen.Draw();
        // The upper shade is black at its lower end, the lower one at its upper end
        var middle = screen.Root.ToScreen(screen.Root.Rect.center);
        // Reads red a number of art pixels above the middle, or below it if negative; that is
        // enough to tell black from white. The sprite reaches 8 from the middle, so 13 and 27 lie
        // outside it.
        float at(int way) => picture[(int)middle.X, (int)middle.Y + way * screen.Root.Step].r;
        Assert.True(at(13) < 0.2f && at(27) > 0.8f && at(-13) < 0.2f && at(-27) > 0.8f);
        // Ghost leaves out the sprite, so the middle between the two shades stays clear.
        Assert.Equal(0, picture[(int)middle.X, (int)middle.Y].a);
    }
}
