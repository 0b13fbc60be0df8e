/*
 * Puts tiny letter sprites into a SpriteField, draws it on a PixelCanvas and compares the text of
 * the picture. xUnit makes a new instance for each test, so loop and field start afresh. The field
 * reads the loop's clock, so a test lets game time pass by calling loop.Step. Look draws at 16
 * pixels a tile, where 1/16 of a tile is one pixel; tests of other scales draw on a canvas of
 * their own.
 */
using Loom.Drawing;
using Loom.Frames;

namespace Loom.Tests.Drawing;

public class SpriteFieldTests
{
    readonly FrameLoop loop = new();
    readonly SpriteField field;
    readonly Sprite red = Pictures.Sprite("R"), green = Pictures.Sprite("G");

    public SpriteFieldTests() => field = new(loop.Clock, [Pictures.Sprite("sss/sSs/sss", new(1, 0))]);

    // A picture of nine pixels square; the foot of a sprite at (0, 0) is the pixel in its middle
    string Look(float blend = 1, int width = 9)
    {
        var canvas = new PixelCanvas(width, 9);
        field.Draw(canvas, new(0, -0.25f), 16, blend);
        return canvas.Text();
    }

    /// <summary>
    /// The column of the first R in a picture nine pixels wide, or -1 if there is none.
    /// </summary>
    static int Column(string look) => look.Replace("/", "").IndexOf('R') % 9;

    [Fact]
    public void Southern_things_stand_in_front_and_higher_layers_above_all()
    {
        // The two things share one pixel: green has it as the southern one, until red gets the
        // higher layer.
        int north = field.Add(new(0, 1 / 16f), Pictures.Sprite("R/R"), Shadow.None);
        field.Add(default, Pictures.Sprite("G/G"), Shadow.None);
        Assert.Contains("....R..../....G..../....G....", Look());
        field[north].Layer = 1;
        Assert.Contains("....R..../....R..../....G....", Look());
    }

    [Fact]
    public void Sprites_glide_when_they_walk_and_not_when_they_jump()
    {
        int id = field.Add(default, red, Shadow.None);
        loop.Step();
        // Two moves within one step make a single glide from where the thing stood before: from
        // column 4 to column 8, with 6 halfway.
        field.Move(id, new(1 / 16f, 0));
        field.Move(id, new(4 / 16f, 0));
        Assert.Equal([4, 6, 8], new[] { 0, 0.5f, 1 }.Select(blend => Column(Look(blend))));
        loop.Step();
        Assert.Equal(8, Column(Look(0)));
        field.Move(id, new(2, 0));
        loop.Step();
        // Two tiles are a jump. If this were a glide, a blend of 0 would still show the thing at x
        // = 2, outside the picture.
        field.Move(id, default);
        Assert.Equal(4, Column(Look(0)));
    }

    [Fact]
    public void Overlapping_shadows_do_not_add_up()
    {
        var nothing = Pictures.Sprite(".");
        field.Add(default, nothing);
        field.Add(new(1 / 16f, 0), nothing);
        // The darker shadow wins where two overlap. Blending would give 36 percent for 20 on 20
        // and 52 for 20 on 40, which Text shows as "?".
        Assert.Contains("....ssss./....sSSs./....ssss.", Look());
    }

    [Fact]
    public void What_is_taken_away_or_far_off_is_not_drawn()
    {
        int id = field.Add(default, red, Shadow.None);
        field.Add(new(1024, 0), green, Shadow.None);
        // What AddOnce adds lasts for one drawing: the second look lacks it, and Count leaves it
        // out.
        field.AddOnce(new(1 / 16f, 0), green);
        Assert.Contains("....RG...", Look());
        Assert.Contains("....R....", Look());
        field.Remove(id);
        Assert.DoesNotContain('R', Look());
        Assert.Equal(1, field.Count);
    }

    [Fact]
    public void Moving_pictures_follow_game_time()
    {
        int id = field.Add(default, shadow: Shadow.None);
        field[id] = field[id] with { Frames = [red, green], FrameTime = 0.1f };
        Assert.Contains("R", Look());
        // Four steps have to end within the second frame, from 0.1 to 0.2 seconds, and seven after
        // 0.2, when the first frame is back. Steps of 1/30 second give 0.13 and 0.23.
        for (int i = 0; i < 4; i++) loop.Step();
        Assert.Contains("G", Look());
        for (int i = 0; i < 3; i++) loop.Step();
        Assert.Contains("R", Look());
    }

    [Fact]
    public void From_far_away_only_stamps_are_seen()
    {
        field.Add(default, red, far: Pictures.Sprite("B"));
        field.Add(new(1, 0), green);
        field.Add(new(2, 0), green, far: Pictures.Sprite("W"));
        var canvas = new PixelCanvas(9, 3);
        field.Draw(canvas, default, 2, 1);
        // At 2 pixels a tile the things fall on columns 4, 6 and 8. Column 6 stays empty, as the
        // green thing has no stamp.
        Assert.Equal("....B...W", canvas.Text().Split('/')[0]);
    }

    [Fact]
    public void Between_near_and_far_each_thing_has_pictures_for_some_turns_of_the_wheel()
    {
        Sprite[] sizes = [.. "RGRGRGR".Select(color => Pictures.Sprite(color.ToString()))];
        field.Add(default, red, far: Pictures.Sprite("B"), sizes: sizes);
        field.Add(new(1, 0), red, far: Pictures.Sprite("B"), sizes: [green, red]);
        // Without a stamp for the far view, as a ruin
        field.Add(new(-1, 0), red, sizes: sizes);
        string look(int turn)
        {
            var canvas = new PixelCanvas(32, 9);
            field.Draw(canvas, default, 16 / MathF.Pow(1.18f, turn), 1);
            return canvas.Text().Replace(".", "").Replace("/", "");
        }
        // Letters go from west to east: ruin, middle thing, eastern thing. Turn n shows sizes[n -
        // 1], and the stamp once the sizes run out: from turn 3 in the east, at turn 8 in the
        // middle, where the ruin vanishes. No shadow may show up as an "s".
        Assert.Equal(["RRG", "GGR", "RRB", "GGB", "RRB", "GGB", "RRB", "BB"], Enumerable.Range(1, 8).Select(look));
    }

    [Theory]
    [InlineData(16), InlineData(12)]
    public void People_stand_in_front_of_a_field(int pixelsPerTile)
    {
        var wheat = Pictures.Sprite("GGG/GGG/GGG");
        int field = this.field.Add(default, wheat, Shadow.None, far: wheat, sizes: [wheat]);
        // The person stands one pixel north, so without this depth the wheat would cover it.
        this.field[field].Depth = 2;
        this.field.Add(new(0, 1f / pixelsPerTile), red, Shadow.None, far: red, sizes: [red]);
        var canvas = new PixelCanvas(9, 9);
        this.field.Draw(canvas, default, pixelsPerTile, 1);
        Assert.Contains("R", canvas.Text());
    }

    [Theory]
    [InlineData(16), InlineData(32), InlineData(12), InlineData(8)]
    public void What_is_at_a_point_is_what_is_seen_there(int pixelsPerTile)
    {
        int back = field.Add(new(0, 1 / 16f), Pictures.Sprite("GGGG/.GGG/..G."), Shadow.None, far: Pictures.Sprite("GG/.G"));
        field[back].IsFlipped = true;
        var boots = Pictures.Sprite("R.R/R.R/RRR");
        int front = field.Add(default, boots, Shadow.None, far: red, sizes: [boots]);
        field[front].Sunk = 1;
        field[front].IsSwimming = true;
        PixelCanvas picture = new(16, 16), found = new(16, 16);
        field.Draw(picture, default, pixelsPerTile, 1);
        for (int i = 0; i < 256; i++)
        {
            var pixel = new Vector2(i % 16, i / 16);
            // The middle of the canvas is at 8 and that of a pixel half a pixel past its number,
            // hence 7.5.
            int id = field.At((pixel - new Vector2(7.5f)) / pixelsPerTile, pixelsPerTile);
            found.Fill(new(pixel.X, pixel.Y, 1, 1), id == front ? new(1, 0, 0) : id == back ? new(0, 1, 0) : Color.clear);
        }
        Assert.Equal(picture.Text(), found.Text());
        // Two empty pictures would be equal as well.
        Assert.Contains('G', picture.Text());
    }

    [Fact]
    public void Many_things_may_stand_on_one_spot()
    {
        for (int i = 0; i < 1000; i++) field.Add(default, red, Shadow.None);
        // Added last and one row lower, so it is seen only if the field still draws it after a
        // thousand others.
        field.Add(new(0, -1 / 16f), green, Shadow.None);
        Assert.Contains("....R..../....G....", Look());
    }

    [Fact]
    public void Mirrored_sprites_stay_on_their_foot()
    {
        int id = field.Add(default, Pictures.Sprite("RGB", pivot: new(1, 0)), Shadow.None);
        Assert.Contains("...RGB...", Look());
        // The pivot is on the G, which therefore keeps column 4 while R and B change sides.
        field[id].IsFlipped = true;
        Assert.Contains("...BGR...", Look());
    }

    [Fact]
    public void What_sinks_is_cut_at_its_foot_and_what_leans_stands_in_steps()
    {
        int id = field.Add(default, Pictures.Sprite("R/G/B"), Shadow.None);
        // The foot stays, the middle row moves by 1 pixel and the top row by the full 2.
        field[id].Lean = 2;
        Assert.Contains("......R../.....G.../....B....", Look());
        field[id].Lean = 0;
        field[id].Sunk = 2;
        Assert.Contains("........./....R....", Look());
        // As much as the sprite is high, so nothing is left to draw.
        field[id].Sunk = 3;
        Assert.DoesNotContain('R', Look());
    }
}
