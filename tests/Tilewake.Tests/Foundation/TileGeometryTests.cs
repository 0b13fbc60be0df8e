/*
 * Pins down the geometry of tiles: 16-bit vectors and how points round to them, rectangles,
 * directions and ellipses. Two conventions meet here: RectPoints counts its maximum as the last
 * tile inside, while RectInt has it just outside. Several tests use lopsided sizes or mirrored
 * signs, so that swapped axes or a wrong rounding rule show up.
 */
namespace Tilewake.Tests.Foundation;

public class TileGeometryTests
{
    [Fact]
    public void Tiles_wrap_at_16_bits_but_whole_number_vectors_do_not()
    {
        Assert.Equal(new Vector2Short(-25536, 25536), new Vector2Short(40000, -40000));
        // One step past 32767 wraps to -32768, while the same step on a Vector2Int goes on to
        // 32768.
        Assert.Equal(new Vector2Short(-32768, 0), new Vector2Short(32767, 0) + Vector2Short.right);
        Assert.Equal(new Vector2Int(32768, 0), new Vector2Int(32767, 0) + Vector2Short.right);
    }

    [Theory]
    [InlineData(2.5, 2, 3, 2, 3)]
    [InlineData(-2.5, -2, -3, -3, -2)]
    [InlineData(0.5, 0, 1, 0, 1)]
    [InlineData(-0.5, 0, -1, -1, 0)]
    [InlineData(3.4, 3, 3, 3, 4)]
    public void Points_become_tiles_by_the_rule_asked_for(float value, int toEven, int awayFromZero, int floor, int ceiling)
    {
        // The y part is the negative of x, so one point tests both signs. This also swaps the
        // rules: the floor of -2.5 is minus the ceiling of 2.5.
        var point = new Vector2(value, -value);
        Assert.Equal(toEven, point.RoundVector2Short().x);
        Assert.Equal(toEven, new Vector3(value, 0, 9).ToVector2Short().x);
        Assert.Equal(new Vector2Short(awayFromZero, -awayFromZero), point.ToVector2Short());
        Assert.Equal(new Vector2Short(floor, -ceiling), point.FloorToVector2Short());
        Assert.Equal(new Vector2Short(ceiling, -floor), Vector2Short.CeilToInt(point));
    }

    [Fact]
    public void A_rectangle_of_tiles_ends_with_its_last_tile()
    {
        var rect = new RectPoints(2, 3, 4, 5);
        Assert.Equal((5, 7, 20), (rect.xMax, rect.yMax, rect.Points));
        // The centre is measured over the full size, 2 + 4 / 2 and 3 + 5 / 2, not between the
        // first and last tile.
        Assert.Equal(new Vector2(4, 5.5f), rect.center);
        Assert.Equal([new(2, 3), new(5, 3), new(2, 4), new(5, 7)], new[] { rect[0], rect[3], rect[4], rect[19] });
        // The border is added on both sides: x goes from 2 to 1 and the width from 4 to 6, y from
        // 3 to 1 and the height from 5 to 9.
        Assert.Equal(new RectPoints(1, 1, 6, 9), RectPoints.ExpandBorders(rect, new(1, 2)));
        Assert.Equal(new Vector2Short(2, 7), RectPoints.Clamp(rect, new(-3, 9)));
        Assert.Equal(new Vector2(2, 7), RectPoints.IntersectionPoint(rect, new(-3, 9)));
    }

    [Fact]
    public void The_last_tiles_of_the_largest_map_are_found()
    {
        var rect = new RectPoints(0, 0, 32767, 32767);
        Assert.Equal(new Vector2Short(32766, 32766), rect[rect.Points - 1]);
        // One full row of 32767 tiles earlier is the same column, one row down.
        Assert.Equal(new Vector2Short(32766, 32765), rect[rect.Points - 1 - 32767]);
    }

    /// <summary>
    /// The second case only touches: tiles 0 to 2 end beside tile 3, so the width is 0 while the
    /// height stays 3. In the last case only column 0 is shared, in rows 1 and 2.
    /// </summary>
    [Theory]
    [InlineData(2, 2, true, 2, 2, 1, 1)]
    [InlineData(3, 0, false, 3, 0, 0, 3)]
    [InlineData(5, 5, false, 5, 5, 0, 0)]
    [InlineData(-2, 1, true, 0, 1, 1, 2)]
    public void Rectangles_overlap_where_they_share_a_tile(int x, int y, bool overlaps, int atX, int atY, int width, int height)
    {
        RectPoints first = new(0, 0, 3, 3), second = new(x, y, 3, 3);
        Assert.Equal(overlaps, first.Overlaps(second));
        Assert.Equal(new RectPoints(atX, atY, width, height), RectPoints.IntersectUnsafe(first, second));

        // The same tiles as a RectInt, whose maximum lies just outside
        RectInt firstInt = new(0, 0, 3, 3), secondInt = new(x, y, 3, 3);
        Assert.Equal(overlaps, firstInt.Overlaps(secondInt));
        Assert.Equal(new RectInt(atX, atY, width, height), firstInt.IntersectUnsafe(secondInt));
    }

    [Fact]
    public void A_tile_lies_inside_itself_but_not_strictly()
    {
        var one = RectPoints.One;
        Assert.True(one.Contains(Vector2Short.zero) && one.IsInside(one));
        Assert.False(one.Contains(Vector2Short.right) || one.IsInsideStrict(one));
        // Strictly inside needs room on all sides: this one spans -1 to 1 around the tile at 0.
        Assert.True(one.IsInsideStrict(new(-1, -1, 3, 3)));
        Assert.False(new RectInt(0, 0, 2, 2).Contains(new Vector2Short(2, 0)));
    }

    /// <summary>
    /// The diagonal (-1, 1) counts as left, so x decides there.
    /// </summary>
    [Theory]
    [InlineData(1, 0, ERotation.Right)]
    [InlineData(0, 1, ERotation.Up)]
    [InlineData(-1, 1, ERotation.Left)]
    [InlineData(0, -1, ERotation.Down)]
    public void Directions_turn_counter_clockwise(int x, int y, ERotation rotation)
    {
        var direction = new Vector2Short(x, y);
        Assert.Equal(rotation, RotationUtil.GetRotationByNormalized(direction));
        Assert.True(VectorExtensions.IsLeft(direction, direction.Left()));
        Assert.False(VectorExtensions.IsLeft(direction, direction.Right()));
    }

    /// <summary>
    /// The second point lies within the rectangle and is returned as it is, not moved to an edge.
    /// </summary>
    [Theory]
    [InlineData(10, 1, 4, 1)]
    [InlineData(2, 1, 2, 1)]
    [InlineData(2, -7, 2, 0)]
    public void The_border_point_lies_towards_the_tile(int x, int y, float atX, float atY) =>
        Assert.Equal(new Vector2(atX, atY), new Rect(0, 0, 4, 2).GetClosestPointOnRectBorder(new(x, y)));

    [Fact]
    public void An_ellipse_holds_its_border()
    {
        // Width 4 and height 2 make half axes of 2 and 1 around the centre (0, 0), so (2, 0) lies
        // right on the border.
        var ellipse = new Ellipse(0, 0, 4, 2);
        Assert.True(ellipse.Contains(2, 0) && ellipse.Contains(0, 1));
        Assert.False(ellipse.Contains(2, 0.1f));
        // Equal sides of 2 make a circle of radius 1, whose circumference is known exactly.
        Assert.Equal(MathF.Tau, new Ellipse(5, 5, 2, 2).Circumference(), 1e-5f);
    }
}
