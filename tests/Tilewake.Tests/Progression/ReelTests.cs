/*
 * Checks how reels are filled and what a spin on them wins, with models small enough to work out
 * by hand. Spin builds the winnings model and the reels, joins them in a game, turns it once and
 * hands it back, and the tests then ask that game for its winnings. The strip, the weighted reel
 * and the map are tested on their own. The reels share one random provider, so an assertion must
 * hold whatever numbers come.
 */
using static Tilewake.Progression.EWinningDataComparisonResult;

namespace Tilewake.Tests.Progression;

public sealed class ReelTests
{
    const int A = 0, B = 1, W = 2, S = 3, X = 4;

    static readonly LoomRandomProvider random = new(1);

    /// <summary>
    /// Spins reels that show one symbol each. A counts anywhere on the line, B only side by side, W replaces all but B, S needs no line,
    /// and X wins nothing.
    /// </summary>
    static RcGame Spin(params int[] shown)
    {
        var model = new WinningsModel(shown.Length, 3, numLines: 2, numSymbols: 5, numScatters: 1);
        model.SetupLine(0, 1, 1, 1);
        model.Lines[1].Active = false;
        // The last arguments are the coefficients for one, two and three hits. A pays 0, 2 or 10,
        // so A B A with the multiplier 5 wins 5 * 2 = 10.
        model.SetupSymbol(A, 0, ESymbolFlag.AtEnd, ESymbolFlag.None, 0, 2, 10);
        model.SetupSymbol(B, 0, ESymbolFlag.AnyPlace, ESymbolFlag.Wild, 0, 3, 20);
        model.SetupSymbol(W, 0, ESymbolFlag.Wild, ESymbolFlag.None);
        model.SetupSymbol(S, 0, ESymbolFlag.Scatter, ESymbolFlag.None, 0, 1, 4);
        model.SetupSymbol(X, 0, ESymbolFlag.IgnoreWinning, ESymbolFlag.None, 0, 0, 100);
        var generator = new ReelsCombinationGenerator(shown.Length, 3);
        // A strip with a single symbol shows it in all three rows wherever it stops, which makes
        // the result certain.
        foreach (var (i, symbol) in shown.Index()) generator.SetReelModel(i, new ReelStripModel(3, [symbol], random), blocked: false);
        var game = new RcGame(model, generator);
        game.Multiply(5);
        game.Spin();
        return game;
    }

    /// <param name="winners">The reels that belong to the winning.</param>
    [Theory]
    [InlineData(A, B, A, 2, "02")]
    [InlineData(B, A, B, 0, "")]
    [InlineData(B, B, A, 3, "01")]
    [InlineData(A, A, A, 10, "012")]
    [InlineData(W, A, A, 10, "012")]
    [InlineData(A, A, W, 10, "012")]
    [InlineData(W, W, W, 0, "")]
    [InlineData(W, B, B, 3, "12")]
    [InlineData(S, A, S, 1, "02")]
    [InlineData(X, X, X, 0, "012")]
    public void The_middle_row_pays(int first, int second, int third, int coefficient, string winners)
    {
        var game = Spin(first, second, third);
        Assert.Equal(5 * coefficient, game.Winnings.TotalWinning);
        Assert.Equal(winners, string.Concat(Enumerable.Range(0, 3).Where(game.ReelBelongsToAnyWinning)));
        Assert.Equal((winners.Length, winners.Length > 1 ? winners[1] - '0' : -1),
            (game.GetWinningReelsCount(), game.GetWinningItemReelIndex(1)));
    }

    /// <summary>
    /// Equivalent needs the same symbol and count, not the same reels. A pair of B pays 3 and a
    /// pair of A only 2, yet they are Different because the symbols differ.
    /// </summary>
    [Theory]
    [InlineData(new[] { A, A, B }, new[] { B, A, A }, Equivalent)]
    [InlineData(new[] { A, A, A }, new[] { B, A, A }, Greater)]
    [InlineData(new[] { A, A, B }, new[] { A, A, A }, Lesser)]
    [InlineData(new[] { A, A, B }, new[] { B, B, A }, Different)]
    [InlineData(new[] { A, A, B }, new[] { A, B, X }, Greater)]
    [InlineData(new[] { A, B, X }, new[] { A, A, B }, Lesser)]
    public void Two_spins_can_be_compared(int[] own, int[] other, EWinningDataComparisonResult result) =>
        Assert.Equal(result, Spin(own).CompareWith(Spin(other).Winnings));

    [Fact]
    public void A_spin_tells_which_winning_is_the_best_and_what_belongs_to_it()
    {
        var game = Spin(A, A, S, S);
        // Winning 0 is the pair of S with coefficient 1, winning 1 the pair of A with 2. Three S
        // do not occur, hence -1.
        Assert.Equal((1, 0, -1), (game.GetHighestWinning(), game.FindWinning(S, 2), game.FindWinning(S, 3)));
        Assert.True(game.CompareWinning(0, 1) < 0);
        // On a line the middle item of a reel belongs to the winning; without a line it is the first item with the symbol
        Assert.Equal([1, 1, 0, 0], Enumerable.Range(0, 4)
            .Select(reel => Enumerable.Range(0, 3).Single(item => game.ReelItemBelongsToAnyWinning(reel, item))));
    }

    [Fact]
    public void A_strip_stops_anywhere_and_keeps_its_order()
    {
        var reel = new ReelStripModel(3, [A, B, W], random);
        reel.GenerateReelZero();
        Assert.Equal([A, B, W], reel.Items);
        var seen = new HashSet<int>();
        for (int i = 0; i < 50; i++)
        {
            reel.GenerateReel();
            seen.Add(reel.Items[0]);
            // The symbols 0, 1 and 2 lie in this order on the strip, which goes round: a stop at W
            // shows 2, 0, 1.
            Assert.Equal([reel.Items[0], (reel.Items[0] + 1) % 3, (reel.Items[0] + 2) % 3], reel.Items);
        }
        Assert.Equal(3, seen.Count);
    }

    [Fact]
    public void A_reel_with_weights_shows_no_symbol_more_often_than_it_may()
    {
        var reel = new ReelRandomModel(3, 2, random);
        reel.SetupSymbol(0, A, hitProbability: 1000, maxHits: 1);
        // The limits 1 and 2 just fill the three items, so A comes once however heavy it is. Only
        // the places are random, hence the sorting.
        reel.SetupSymbol(1, B, hitProbability: 1, maxHits: 2);
        for (int i = 0; i < 50; i++)
        {
            reel.GenerateReel();
            Assert.Equal([A, B, B], reel.Items.Order());
        }
        int place = Array.IndexOf(reel.Items, B);
        Assert.False(reel.ReplaceReelSymbol(place, 0));
        Assert.True(reel.ReplaceReelSymbol(place, 0, forceReplace: true));
        Assert.Equal([A, A, B], reel.Items.Order());

        // Limits of 1 and 1 fill two of three items, and the reel must throw rather than exceed
        // one.
        reel.SetupSymbol(1, B, hitProbability: 1, maxHits: 1);
        Assert.Throws<InvalidOperationException>(reel.GenerateReel);
    }

    [Fact]
    public void A_part_of_one_map_can_be_taken_over_into_another()
    {
        var map = new ReelMap(3, 2);
        var other = new ReelMap(3, 2);
        other.WriteItems([1, 2, 3, 4, 5, 6]);
        // The reels of the other map are (1, 2), (3, 4) and (5, 6), so this takes only the 4 and
        // the 6.
        map.SetItems(other, startReel: 1, startItem: 1, numReels: 2, numItems: 1);
        int[] items = new int[6];
        // Given an array, SetItems copies out of the map, while WriteItems fills it.
        map.SetItems(items);
        Assert.Equal([0, 0, 0, 4, 0, 6], items);
        Assert.False(map.ReelEquals(other, 2));
        map.SetReelItems(other, 2);
        Assert.True(map.ReelEquals(other, 2));
        Assert.Equal((1, 3, -1), (map.FindFirstSymbol(1, 4), map.CountItems(0), map.FindFirstSymbol(0, 4)));
        Assert.True(other.Clone().ReelsEquals(other) && !map.ReelsEquals(other));
    }
}
