/*
 * Checks basic value types and helpers: tile vectors and rectangles, pools, one-time notices,
 * number texts, weighted drawing, sorting and ages. The tests share no state of their own, but the
 * list pool is reached through a static instance, so its test can meet lists that were used
 * elsewhere.
 */
namespace Tilewake.Tests.Foundation;

public class FoundationTests
{
    [Fact]
    public void Tiles_wrap_at_16_bits_and_round_by_the_rule_asked_for()
    {
        // Each part keeps its low 16 bits: 40000 - 65536 = -25536.
        Assert.Equal(new Vector2Short(-25536, 25536), new Vector2Short(40000, -40000));
        // RoundToInt takes halves to the even number, so 2.5 becomes 2, while ToVector2Short takes
        // them away from zero, so it becomes 3.
        Assert.Equal(new Vector2Short(2, -2), Vector2Short.RoundToInt(new(2.5f, -2.5f)));
        Assert.Equal(new Vector2Short(3, -3), new Vector2(2.5f, -2.5f).ToVector2Short());
        Assert.Equal(new Vector2Short(-1, 0), Vector2Short.FloorToInt(new(-0.5f, 0.5f)));
    }

    [Fact]
    public void A_rectangle_of_tiles_ends_with_its_last_tile()
    {
        var rect = new RectPoints(2, 3, 4, 5);
        // The maximum is the last tile inside: 2 + 4 - 1 = 5 and 3 + 5 - 1 = 7.
        Assert.Equal((5, 7, 20), (rect.xMax, rect.yMax, rect.Points));
        // Tiles are numbered row by row. With a width of 4, index 19 is column 3 of row 4, which
        // is (5, 7).
        Assert.Equal([new(2, 3), new(5, 3), new(2, 4), new(5, 7)], new[] { rect[0], rect[3], rect[4], rect[19] });
        Assert.True(new RectPoints(0, 0, 3, 3).Overlaps(new(2, 2, 3, 3)));
        Assert.False(new RectPoints(0, 0, 3, 3).Overlaps(new(3, 0, 3, 3)));
        // Rectangles that share nothing give a size of zero here, not a negative one.
        Assert.Equal(new RectPoints(5, 5, 0, 0), RectPoints.IntersectUnsafe(new(0, 0, 2, 2), new(5, 5, 2, 2)));
        Assert.Equal(new Vector2Short(0, 3), RectPoints.Clamp(new(0, 0, 4, 4), new(-3, 9)));
    }

    [Fact]
    public void A_list_given_back_twice_has_one_user()
    {
        var first = ListPool<string>.Instance.Obtain();
        first.List.Add("x");
        first.Dispose();
        // The second Dispose must not put the list in the pool again, or a and b would get the
        // same one.
        first.Dispose();
        using var a = ListPool<string>.Instance.Obtain();
        using var b = ListPool<string>.Instance.Obtain();
        Assert.NotSame(a.List, b.List);
        Assert.Empty(a.List);
    }

    [Fact]
    public void A_pooled_object_given_back_twice_has_one_user()
    {
        var pool = new SimpleMemoryPool<object>(1);
        pool.Initialize();
        var item = pool.Spawn();
        pool.Despawn(item);
        pool.Despawn(item);
        // The item comes back once. The next Spawn finds the pool without it and must hand out
        // another.
        Assert.Same(item, pool.Spawn());
        Assert.NotSame(item, pool.Spawn());
    }

    [Fact]
    public void What_is_complete_tells_everyone_once_even_when_one_fails()
    {
        var completable = new Completable();
        string heard = "";
        // This listener adds another while Invoke is running. It is still heard in the same round,
        // but after "b", and the exception in between does not leave Invoke.
        completable.Subscribe(() => completable.Subscribe(() => heard += "c"));
        completable.Subscribe(() => throw new InvalidOperationException());
        completable.Subscribe(() => heard += "b");
        completable.Invoke();
        completable.Invoke();
        Assert.Equal("bc", heard);
    }

    /// <summary>
    /// Halves round away from zero, so 1,500 gives 2K and -2,500 gives -3K. The suffix is chosen
    /// before rounding, which is why 999,999 reads 1000K.
    /// </summary>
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
    /// The weights are running totals, and the first one above the drawn number is taken. Two equal
    /// totals in a row mean that the second item has no share.
    /// </summary>
    [Theory]
    [InlineData(0, 1)]
    [InlineData(4, 1)]
    [InlineData(5, 3)]
    [InlineData(8, 3)]
    public void What_has_no_weight_is_never_drawn(int drawn, int index) =>
        Assert.Equal(index, new Fixed(drawn).GetWeightedRandomIndex(new Weight[] { new(0), new(5), new(5), new(9) }));

    readonly record struct Weight(int MaxWeight) : ICacheWeighted;

    sealed class Fixed(int value) : IRandomProvider
    {
        public float Value => value;
        public int Range(int min, int max) => value;
        public int Range(int max) => value;
        public short Range(short max) => (short)value;
        public float Range(float min, float max) => value;
        public float Range(float max) => value;
        public Vector2 GetVector2() => default;
    }

    [Fact]
    public void Sorting_and_removing_work_in_place()
    {
        var random = new Random(7);
        var list = Enumerable.Range(0, 200).Select(_ => random.Next(50)).ToList();
        // Sorted by the library as a yardstick, then reversed for the descending sort.
        var expected = list.Order().ToList();
        list.MinHeapSort();
        Assert.Equal(expected, list);
        list.MaxHeapSort();
        expected.Reverse();
        Assert.Equal(expected, list);

        List<int> numbers = [1, 2, 3, 4, 5];
        Assert.Equal(2, numbers.RemoveWithSwap(n => n % 2 == 0));
        Assert.Equal([1, 5, 3], numbers);
    }

    [Fact]
    public void An_age_is_split_rounding_down()
    {
        // A year has 360 days and a month 30, so 400 days are 360 + 30 + 10.
        Assert.Equal("1:y, 1:m, 10:d", new AgeDate(400, 0, 0).ToString());
        var before = new AgeDate(-1, 0, 0);
        // Only the years go below zero: -360 + 11 * 30 + 29 = -1.
        Assert.Equal((-1, 11, 29), (before.Years, before.Month, before.Days));
        // Parts may lie outside their usual range and are added up in days: 15 + 13 * 30 - 360 =
        // 45.
        Assert.Equal(new AgeDate(45, 0, 0), new AgeDate(15, 13, -1));
        Assert.Equal(int.MaxValue / 360, new AgeDate(int.MaxValue, 0, 0).Years);
    }
}
