using Loom.Drawing;

namespace Loom.Tests.Drawing;

public class PixelFontTests
{
    // Every letter is 3 wide with a gap of 1, "i" is 1 wide; "j" hangs 1 pixel below the line
    static readonly PixelFont font = new(Pictures.Sprite("RRRGB/WWWGB").Texture, new(lineHeight: 3, baseline: 1,
    [
        new(' ', 0, 0, 3, 2, 0, 0, 4), new('?', 0, 0, 3, 2, 0, 0, 4), new('a', 0, 0, 3, 2, 0, 0, 4),
        new('i', 3, 0, 1, 2, 0, 0, 2), new('j', 4, 0, 1, 2, 0, -1, 2),
    ]));

    [Theory]
    [InlineData("aaa aaa", 11, "aaa|aaa")]
    [InlineData("aaa aaa", 27, "aaa aaa")]
    [InlineData("aaa aaa", 26, "aaa|aaa")]
    [InlineData("aa aa aa", 19, "aa aa|aa")]
    [InlineData("aaaaa", 7, "aa|aa|a")]                 // a word that is too long is broken
    [InlineData("aaa aaa aaa", 11, "aaa|aaa|aaa")]      // a line that is full to its last pixel
    [InlineData("a\n\naa", 100, "a||aa")]
    [InlineData("", 10, "")]
    public void Texts_break_between_words(string text, int width, string expected)
    {
        var lines = new List<Range>();
        font.Wrap(text, width, lines);
        Assert.Equal(expected, string.Join('|', lines.Select(line => text[line])));
        Assert.All(lines, line => Assert.True(font.Measure(text.AsSpan(line)) <= width));
    }

    [Fact]
    public void Letters_stand_on_the_line_in_their_colour()
    {
        var canvas = new PixelCanvas(8, 3);
        font.Draw(canvas, "aij", new(0, 1), 1, Color.white);
        Assert.Equal("RRR.G.../WWW.G.B./......B.", canvas.Text());
    }
}
