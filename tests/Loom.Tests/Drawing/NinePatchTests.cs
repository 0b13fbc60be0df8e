/*
 * Draws small letter sprites with borders on a PixelCanvas and compares the text of the picture
 * with the expected one.
 */
using Loom.Drawing;

namespace Loom.Tests.Drawing;

public class NinePatchTests
{
    [Theory]
    [InlineData("RGB", 1, 1, 6, "RGGGGB")]
    [InlineData("RGWB", 1, 1, 7, "RGWGWGB")]        // the middle is repeated and cut off at the right border
    [InlineData("RRGBB", 2, 2, 3, "RBB")]           // no room for both borders
    [InlineData("RGB", 1, 1, 1, "B")]
    [InlineData("GW", 0, 0, 5, "GWGWG")]
    public void Corners_stay_and_the_middle_is_repeated(string sprite, int left, int right, int width, string expected)
    {
        var canvas = new PixelCanvas(width, 1);
        // With "RRGBB" on 3 pixels the right border keeps both its columns, and the left one gets
        // the single pixel that remains.
        canvas.DrawPatch(Pictures.Sprite(sprite, border: new(left, 0, right, 0)), new(0, 0, width, 1), 1, Color.white);
        Assert.Equal(expected, canvas.Text());
    }

    [Fact]
    public void Art_pixels_grow_whole_and_rows_keep_their_sides()
    {
        var canvas = new PixelCanvas(6, 8);
        // At scale 2 the top and bottom borders take 4 of the 8 rows, so the middle row RGR is
        // drawn twice.
        canvas.DrawPatch(Pictures.Sprite("RRR/RGR/BBB", border: new(1, 1, 1, 1)), new(0, 0, 6, 8), 2, Color.white);
        Assert.Equal("RRRRRR/RRRRRR/RRGGRR/RRGGRR/RRGGRR/RRGGRR/BBBBBB/BBBBBB", canvas.Text());
    }
}
