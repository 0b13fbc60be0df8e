/*
 * Checks conversions between text and values: shortened numbers, colours and tile types named in
 * table cells.
 */
namespace Tilewake.Tests.Foundation;

public class TextTests
{
    [Theory]
    [InlineData(0, "0")]
    [InlineData(999, "999")]
    [InlineData(1_499, "1K")]
    [InlineData(1_500, "2K")]
    [InlineData(-2_500, "-3K")]
    [InlineData(999_999, "1000K")]
    [InlineData(int.MaxValue, "2G")]
    public void Large_numbers_are_shortened(int number, string text) => Assert.Equal(text, number.ToStringWithSuffix());

    /// <summary>
    /// Text without the leading # or no text at all gives opaque black, not an exception.
    /// </summary>
    [Theory]
    [InlineData("#FF000080", "#FF000080")]
    [InlineData("#00ff00", "#00FF00FF")]
    [InlineData("FF0000", "#000000FF")]
    [InlineData(null, "#000000FF")]
    public void Colours_are_read_from_text(string? text, string colour) => Assert.Equal(colour, text.ToColor().ToRgbaHex());

    /// <summary>
    /// 0.5 * 255 is 127.5, which becomes 127, or 7F.
    /// </summary>
    [Fact]
    public void Half_a_colour_is_rounded_down() => Assert.Equal("#FF7F00", new Color(1, 0.5f, 0).ToRgbHex());

    [Fact]
    public void Cells_of_a_table_name_tiles()
    {
        // "All" adds each type that is not there yet, so Sand stays first and occurs once.
        var tiles = TileDeserializer.Deserialize(["Sand", "All", "Sand"]);
        Assert.Equal((Enum.GetValues<ETileType>().Length, ETileType.Sand), (tiles.Length, tiles[0]));
        Assert.Equal(tiles.Distinct(), tiles);
        Assert.Throws<ArgumentException>(() => "Sandy".ToEnum<ETileType>());
    }
}
