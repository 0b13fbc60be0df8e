using Tilewake.World;

namespace Tilewake.Living;

/// <summary>
/// Says where trees grow by themselves: densely on the ground of woods, but for clearings, and one here and there on all other ground. This
/// follows from the place and its ground alone. So a wood never grows over its clearings, and comes back as it was after it was felled.
/// </summary>
public sealed class Woods(IWoodsDatabase database, ITileLayersDatabase layers, IMap map)
{
    // In tiles: how far the edge of a clearing bends, how far from it the wood is as dense as anywhere, and how far a wood with clearings
    // reaches at least
    const float Bend = 3, EdgeWidth = 4;
    const int Large = 11;

    readonly WoodsVo woods = database.Woods;

    /// <param name="isYoung">Whether this is for a new world, in which some of the trees are still missing.</param>
    public bool HasPlace(Vector2Short tile, bool isYoung = false)
    {
        float order = Order(tile) / (isYoung ? woods.Young : 1);
        return order < woods.Open || order < woods.Dense && IsWood(tile) && order < Share(tile);
    }

    bool IsWood(Vector2Short tile) => map.RectPoints.Contains(tile) && layers.WoodLayers.Has(map.TileTypes.Get(tile));

    // The threshold of a tile, from 0 to 1 (ordered dithering): where a tenth of all tiles is to have a tree, the tiles below 0.1 have one.
    // In each square of four tiles each threshold comes from another quarter of this range, so a wood has no holes. The two lowest lie
    // diagonally, so it has no rows
    static float Order(Vector2Short tile)
    {
        int row = tile.y >> 1;
        // Every other row of squares lies one tile further west
        int x = tile.x + (row & 1), column = x >> 1;
        int corner = (x & 1) + 2 * (tile.y & 1);
        int turned = corner ^ (int)(4 * PlaceNoise.Chance(column, row, 50));
        int quarter = turned switch { 0 => 0, 3 => 1, _ => turned + 1 };
        return (quarter + PlaceNoise.Chance(column, row, 51)) / 4;
    }

    // The share of tiles that have a tree on the ground of woods
    float Share(Vector2Short tile)
    {
        var bent = tile + Bend * new Vector2(2 * PlaceNoise.Smooth(tile.x / 5f, tile.y / 5f, 52) - 1,
            2 * PlaceNoise.Smooth(tile.x / 5f, tile.y / 5f, 53) - 1);
        var (column, row, point) = PlaceNoise.Nearest(bent / woods.Clearings, 54);
        var middle = point * woods.Clearings;
        float reach = woods.LeastClearing + (woods.MostClearing - woods.LeastClearing) * PlaceNoise.Chance(column, row, 55);
        float away = Vector2.Distance(bent, middle) - reach;
        if (away < 0) return IsInLargeWood(middle.RoundVector2Short()) ? woods.Open : woods.Edge;
        return woods.Edge + (woods.Dense - woods.Edge) * Math.Min(1, away / EdgeWidth);
    }

    // Only large woods have clearings: one could cover all of a small wood that a player has laid out
    bool IsInLargeWood(Vector2Short middle)
    {
        int sides = 0;
        foreach (var way in (ReadOnlySpan<Vector2Short>)[new(Large, 0), new(-Large, 0), new(0, Large), new(0, -Large)])
            if (IsWood(middle + way)) sides++;
        return sides >= 2;
    }
}
