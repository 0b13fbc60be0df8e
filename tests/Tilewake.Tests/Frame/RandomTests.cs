/*
 * Checks that random numbers spread evenly from the very first draw, keep to their bounds and give
 * seeds over the whole int range; the starting seeds are fixed, so a failure can be repeated.
 */
namespace Tilewake.Tests.Frame;

public class RandomTests
{
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(uint.MaxValue)]
    public void Every_seed_fills_the_whole_range_from_the_start(uint seed)
    {
        var random = new LoomRandomProvider(seed);
        int[] drawn = new int[8];
        for (int i = 0; i < 8000; i++) drawn[random.Range(8)]++;
        // 8000 draws over 8 numbers make 1000 each on average, with 15 percent allowed either way.
        Assert.All(drawn, count => Assert.InRange(count, 850, 1150));

        // The first numbers of neighbouring seeds are independent, too
        Assert.InRange(Enumerable.Range(0, 1000).Average(i => new LoomRandomProvider(seed + (uint)i).Value), 0.45, 0.55);
        Assert.InRange(Enumerable.Range(0, 1000).Average(i => RandomGenerator.FromIndex(seed, (uint)i).NextDouble()), 0.45, 0.55);
    }

    [Fact]
    public void Ranges_keep_their_borders()
    {
        var random = new LoomRandomProvider(5);
        // The upper bound is excluded, so 2 never appears.
        Assert.Equal([-1, 0, 1], Enumerable.Range(0, 100).Select(_ => random.Range(-1, 2)).Distinct().Order());
        // An empty range gives its lower bound instead of failing.
        Assert.Equal(4, random.Range(4, 4));
        Assert.All(Enumerable.Range(0, 1000), _ => Assert.InRange(random.Range(2f, 3f), 2, 3));
        Assert.All(Enumerable.Range(0, 1000), _ => Assert.InRange(random.GetVector2().Length(), 0, 1.0001f));

        var seeds = new LoomSeedProvider(random);
        int[] drawn = [.. Enumerable.Range(0, 100).Select(_ => seeds.Seed)];
        Assert.Equal(100, drawn.Distinct().Count());
        // Seeds must reach both the lowest and the highest quarter of int, negative numbers
        // included.
        Assert.Contains(drawn, seed => seed < int.MinValue / 2);
        Assert.Contains(drawn, seed => seed > int.MaxValue / 2);
    }
}
