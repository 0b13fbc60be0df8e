/*
 * Grows pictures of trees, bushes, pines and palms from a size, a seed and strings of colour
 * characters. Each kind paints from back to front on one canvas, as later pixels cover earlier
 * ones, and gets its outline last, once the whole shape is known. LeafTree and Bush share Leaves
 * for the crown and Hang for fruit; Trunk serves the leaf trees, pines and logs. Decorated and Log
 * instead start from a finished tree.
 */
namespace Artwork.World;

/// <summary>Grows crowns out of clumps of leaves, and pines out of tiers.</summary>
public static class Plants
{
    /// <param name="shades">Leaves from dark to light.</param>
    /// <param name="rim">The outline of the crown.</param>
    /// <param name="bark">Lit side, middle, shade.</param>
    /// <param name="fruit">Hangs here and there in the crown.</param>
    public static Canvas LeafTree(int width, int height, double crownHeight, string shades, int seed, char rim = 'l', string bark = "cba",
        char fruit = '.')
    {
        var tree = new Canvas(width, height);
        // For a tree of 26 by 29 with a crown of 20.6, rx is 11.5, ry 10.3 and the centre (13,
        // 11.5). The margins leave room for the rim inside the canvas.
        double rx = width / 2.0 - 1.5, ry = crownHeight / 2, cx = width / 2.0, cy = ry + 1.2;
        // Comes first so that the leaves cover its upper part. It ends at height - 2, as the last
        // row is for the outline.
        Trunk(tree, (int)(cx + .5) - 2, (int)(cy + .5), height - 2, 4, bark);

        var clumps = new List<(double X, double Y, double Radius)> { (cx, cy, Math.Min(rx, ry) * .8) };
        for (int i = 0; i < 10; i++)
        {
            double angle = i / 10.0 * 6.283 + Chance.At(i, 1, seed);
            clumps.Add((cx + Math.Cos(angle) * rx * .62, cy + Math.Sin(angle) * ry * .62,
                Math.Min(rx, ry) * (.36 + Chance.At(i, 2, seed) * .14)));
        }
        // Sorting by Y puts lower clumps in front of higher ones. The four fixed clumps are
        // appended after the sort, so they stay in front of all others.
        clumps = [.. clumps.OrderBy(c => c.Y), (cx + rx * .18, cy - ry * .32, rx * .4), (cx - rx * .34, cy - ry * .12, rx * .4),
            (cx + rx * .38, cy + ry * .16, rx * .36), (cx - rx * .08, cy + ry * .34, rx * .38)];
        Leaves(tree, clumps, shades, seed);
        Hang(tree, shades, fruit, seed, (int)(cy + ry));
        // Below the crown the outline has the colour of wood: in the example of 26 by 29, from row
        // 23 on.
        return Rimmed(tree, y => y > cy + ry + 1 ? 'a' : rim);
    }

    public static Canvas Bush(int width, int height, string shades, int seed, char fruit = '.', char rim = 'l')
    {
        // One row less than asked for, because Outlined makes the picture larger.
        var bush = new Canvas(width, height - 1);
        // A round body with two rows of tufts before it
        var clumps = new List<(double X, double Y, double Radius)>
        {
            (width * .5, height * .5, height * .42), (width * .28, height * .62, height * .33), (width * .72, height * .62, height * .33),
        };
        (double, double)[] tufts =
            [(.4, .36), (.63, .4), (.24, .5), (.8, .54), (.14, .7), (.5, .6), (.86, .72), (.32, .76), (.66, .76)];
        foreach (var (x, y) in tufts)
        {
            // The count serves as the number of the tuft, 3 to 11, since the body has put in three
            // clumps. Another body clump would change the chances of every tuft.
            double radius = height * (.2 + Chance.At(clumps.Count, 4, seed) * .07);
            clumps.Add((width * x + Chance.At(clumps.Count, 3, seed) - .5, height * y, radius));
        }
        Leaves(bush, clumps, shades, seed);
        Hang(bush, shades, fruit, seed, height - 2);
        return bush.Outlined(rim);
    }

    /// <param name="snow">How much of each tier lies under snow, 0 to 1.</param>
    public static Canvas Pine(int width, int height, int seed, double snow = 0, int tiers = 4, string shades = "lmmnno")
    {
        var pine = new Canvas(width, height);
        double center = width / 2.0;
        Trunk(pine, (int)(center - 2), height - 6, height - 2, 3, "cba");
        int top = 1, bottom = height - 5;
        // From the lowest tier to the top, so that each tier's hem hangs over the one below.
        for (int tier = tiers - 1; tier >= 0; tier--)
        {
            // The factor .94 and the extra row make tiers overlap. For a height of 30 and 4 tiers,
            // tier 0 covers rows 1 to 8 and tier 1 rows 7 to 14.
            int from = top + (int)(tier * (bottom - top) / (double)tiers * .94 + .5),
                to = top + (int)((tier + 1) * (bottom - top) / (double)tiers + .5) + 1;
            double wide = 3 + (center - 4) * (tier + 1) / tiers, narrow = tier > 0 ? 1 + wide * .2 : .6;
            for (int y = Math.Max(top, from); y <= to; y++)
            {
                double down = (y - from) / (double)(to - from), reach = narrow + (wide - narrow) * down;
                for (int x = 0; x < width; x++)
                {
                    double dx = x + .5 - center;
                    // Only the last row of a tier is ragged; x >> 1 drops pixels there in pairs.
                    if (Math.Abs(dx) > reach || y == to && Chance.At(x >> 1, tier, seed) > .55) continue;      // ragged hem
                    // Lighter to the left and towards the top of a tier. On the middle line at the
                    // top it is .7 before the chance, which picks shades[4] of six; the clamp
                    // below catches values past either end.
                    double light = .7 - dx / reach * .4 - down * .42 + (Chance.At(x, y >> 1, seed + 3) - .5) * .25;
                    // Snow lies on the tips of the branches and on the top
                    double hem = 1.05 - snow + (Chance.At(x / 2, tier, seed + 5) - .5) * .5;
                    // With snow at .4 the hem lies around .65, so about the lower third of a tier
                    // is white, except low down on the right. The test for snow > 0 is needed
                    // because chance can push the hem below 1 even without snow.
                    bool isSnow = snow > 0 && (tier == 0 && y < top + 4 || down > hem && (dx < reach * .5 || down < .8));
                    pine[x, y] = isSnow ? dx > reach * .4 || y == to ? 'V' : dx > 0 ? 'v' : 'W'
                        : shades[Math.Clamp((int)Math.Floor(light * shades.Length), 0, shades.Length - 1)];
                }
            }
        }
        return Rimmed(pine, y => y > bottom + 1 ? 'a' : 'l');
    }

    /// <summary>Hangs a star, baubles and lights on a tree.</summary>
    public static Canvas Decorated(Canvas tree)
    {
        // Three more rows above make room for the star, so y below counts in the higher picture.
        var decorated = new Canvas(tree.Width, tree.Height + 3).Stamp(tree, 0, 3);
        for (int y = 10; y < tree.Height - 3; y++)
            for (int x = 2; x < tree.Width - 2; x++)
            {
                // Needs tree two pixels to the left, right and below, so nothing hangs over the
                // edge.
                if (decorated.IsClear(x - 2, y) || decorated.IsClear(x + 2, y) || decorated.IsClear(x, y + 2)) continue;
                int kind = (x / 4 + y) % 4;
                // Baubles in one column are 6 rows apart, and the columns are 4 apart. At x = 8, y
                // = 14 the sum is 36 and the kind 0: an E with Q as its upper left pixel.
                if ((y * 2 + x) % 12 == 0 && x % 4 == 0) decorated.Fill(x, y, 2, 2, "E2YM"[kind])[x, y] = "Q5WN"[kind];
            }
        // A column, not a row: the middle of the star.
        int top = tree.Width / 2;
        return decorated.Fill(top - 2, 2, 4, 2, 'Y').Fill(top - 1, 0, 2, 5, 'Y').Fill(top - 1, 1, 1, 2, 'W');
    }

    /// <param name="lean">Pixels that the crown stands beside its foot.</param>
    public static Canvas Palm(int width, int height, int lean, int seed, bool hasNuts = false)
    {
        var palm = new Canvas(width, height);
        double cx = width / 2.0 + lean * .45, cy = height * .3, foot = cx - lean;
        for (int y = (int)cy; y < height - 1; y++)
        {
            double down = (y - cy) / (height - 2 - cy);
            // The curve runs from the crown at down = 0 to the foot at 1, and is 65% of the way
            // across at .5, so the trunk bends most near the top. Subtracting 1.5 centres its
            // three pixels.
            int x = (int)Math.Round(cx + (foot - cx) * down * (1.6 - .6 * down) - 1.5);
            string row = y % 2 == 0 ? "xdb" : "dcb";
            for (int i = 0; i < 3; i++) palm[x + i, y] = row[i];
            // Only the lowest row gets a wider foot.
            if (y != height - 2) continue;
            palm[x - 1, y] = 'c';
            palm[x + 3, y] = 'b';
        }
        double reach = width * .46;
        // Back fronds first, dark; then the front ones
        foreach (var (angle, length, shades) in new (double, double, string)[]
        {
            (-2.25, .95, "onm"), (-.9, .95, "onm"), (3.5, 1.05, "qpn"), (-.35, 1.05, "pon"),
            (2.8, .9, "qpo"), (.35, .9, "pon"), (2.1, .45, "pon"), (1.0, .45, "onm"),
        })
            for (double t = 0; t <= 1; t += .5 / reach)
            {
                // The chance doesn't depend on t, so a frond turns as a whole. Y grows downwards
                // and droop grows with the square of t: the frond at -.35, unturned, rises first,
                // is level with its start again at t = .41 and then hangs lower.
                double turn = angle + (Chance.At((int)(angle * 10), 1, seed) - .5) * .35, droop = .62 * t * t;
                int x = (int)Math.Floor(cx + Math.Cos(turn) * reach * length * t),
                    y = (int)Math.Floor(cy + (Math.Sin(turn) * .75 * t + droop) * reach * length);
                palm[x, y] = shades[0];
                if (t < .93) palm[x, y + 1] = shades[1];
                // Every second column gets a third pixel, which makes a fringe between the base
                // and the tip.
                if (t is > .25 and < .9 && (x & 1) == 0) palm[x, y + 2] = shades[2];
            }
        if (hasNuts)
            foreach (int i in new[] { -2, 1 }) palm.Fill((int)cx + i, (int)cy + 2, 2, 2, 'b')[(int)cx + i, (int)cy + 2] = 'd';
        // Nuts are painted in b and d, so they get the wooden outline like the trunk.
        return Rimmed(palm, _ => 'l', "bcdx");
    }

    /// <summary>The whole trunk of a leaf tree or pine, of which one sees only the foot as long as it has leaves.</summary>
    public static Canvas Log(Canvas tree)
    {
        var log = new Canvas(tree.Width, tree.Height);
        int x = tree.Width / 2 - 2;
        // Looks one row above the widened foot for the middle colour of birch bark. A dark mark
        // covers at most one of the two middle pixels, so a U is left even in a marked row.
        bool isBirch = Enumerable.Range(x, 4).Any(i => tree[i, tree.Height - 3] == 'U');
        Trunk(log, x, tree.Height / 4, tree.Height - 2, 4, isBirch ? "WUT" : "cba");
        return Rimmed(log, _ => 'a');
    }

    static void Trunk(Canvas tree, int x, int top, int bottom, int width, string bark)
    {
        for (int y = top; y <= bottom; y++)
            for (int i = 0; i < width; i++) tree[x + i, y] = i == 0 ? bark[0] : i == width - 1 ? bark[2] : bark[1];
        // A W as the lit side stands for birch. Steps of 3 switch between odd and even rows, so
        // the marks alternate between two columns.
        if (bark[0] == 'W')
            for (int y = top; y <= bottom; y += 3) tree.Fill(x + (y & 1), y, 2, 1, 'k');             // birches have dark marks
        tree[x - 1, bottom] = bark[1];
        tree[x + width, bottom] = bark[2];
    }

    // Later clumps lie in front. The whole crown is light above and dark below, and every clump has a dark seam under it
    static void Leaves(Canvas canvas, List<(double X, double Y, double Radius)> clumps, string shades, int seed)
    {
        double top = clumps.Min(c => c.Y - c.Radius), bottom = clumps.Max(c => c.Y + c.Radius);
        foreach (var (cx, cy, radius) in clumps)
            for (int y = 0; y < canvas.Height; y++)
                for (int x = 0; x < canvas.Width; x++)
                {
                    // Distance is squared and 1 at the edge of the clump, so no root is needed.
                    double dx = (x + .5 - cx) / radius, dy = (y + .5 - cy) / radius, distance = dx * dx + dy * dy;
                    if (distance > 1) continue;
                    double height = 1 - (y - top) / (bottom - top);
                    // Light comes from the upper left. In the centre of a clump half way up the
                    // crown it is about -.01 before the chance, which gives shade 3 of 8; halfway
                    // to the upper left edge on both axes it gives shade 6.
                    double light = -(dx * .5 + dy * .8) * .72 + (height - .52) * .62 + (Chance.At(x >> 1, y, seed) - .5) * .3;
                    // The seam starts at about .84 of the radius, as distance is squared, and is
                    // some two shades of 8 darker.
                    if (distance > .7 && dy > 0) light -= .3;
                    canvas[x, y] = shades[Math.Clamp((int)Math.Floor((light * .8 + .5) * shades.Length), 0, shades.Length - 1)];
                }
    }

    static void Hang(Canvas canvas, string leaves, char fruit, int seed, int bottom)
    {
        if (fruit == '.') return;
        // Stops at a third of the width, 8 fruits for 26 pixels, or after 80 tries, so a small or
        // crowded crown just gets fewer.
        for (int i = 0, hung = 0; i < 80 && hung < canvas.Width / 3; i++)
        {
            int x = 2 + (int)(Chance.At(i, 1, seed) * (canvas.Width - 4)), y = 2 + (int)(Chance.At(i, 2, seed) * (bottom - 4));
            // Only a leaf colour can take a fruit, never bark or an empty pixel, and no fruit may
            // touch another. This has to run before the outline, whose colour can also be among
            // the leaves.
            bool isFree = leaves.Any(l => canvas[x, y] == l);
            for (int j = 0; j < 9; j++) isFree &= canvas[x + j % 3 - 1, y + j / 3 - 1] != fruit;
            if (!isFree) continue;
            canvas[x, y] = fruit;
            hung++;
        }
    }

    // Like Outlined, but the picture doesn't get larger, and wood has a colour of outline of its own
    static Canvas Rimmed(Canvas canvas, Func<int, char> ink, string wood = "")
    {
        // Neighbours are read from a copy; otherwise fresh rim pixels would count as plant and the
        // rim would spread.
        var plain = canvas.Copy();
        return canvas.Paint((x, y, color) =>
        {
            if (color.A > 0) return color;
            // The first neighbour that isn't clear decides the colour, the one below before the
            // others. Diagonal ones don't count, so corners stay open.
            foreach (var (dx, dy) in (ReadOnlySpan<(int, int)>)[(0, 1), (0, -1), (1, 0), (-1, 0)])
                if (!plain.IsClear(x + dx, y + dy)) return wood.Any(w => plain[x + dx, y + dy] == w) ? 'a' : ink(y);
            return color;
        });
    }
}
