using Sort = Loom.Drawing.GroundSort;

namespace Artwork.Ground;

/// <summary>A kind of ground. Shaders use its index in the list.</summary>
/// <param name="Letter">The letter of its texture.</param>
/// <param name="Far">Its colour in the far view.</param>
/// <param name="Level">How high it lies, from 0 for the deep sea to 7 for rock: higher ground has a bank and throws shadows.</param>
/// <param name="Lift">The same for the far view, from 0 for the sea to 6 for rock.</param>
/// <param name="Land">The land that it belongs to. Where two lands meet, their border keeps its shape whatever grows or burns on them, and
/// winds, but not on <see cref="Made"/> land.</param>
/// <param name="Bed">
/// How high it lies as a bed of the sea, from 0 to <see cref="Shore"/>: the higher all around, the lighter the sea.
/// </param>
public sealed record GroundKind(string Name, char Letter, char Far, int Level, int Lift, Sort Sort, string Land, int Bed = GroundKind.Shore)
{
    /// <summary>The land of what people have made, such as roads.</summary>
    public const string Made = "made";

    /// <summary>The level of rock: mountains stand on it.</summary>
    public const int Rock = 7;

    public const int Shore = 12;
}

/// <summary>The seamless texture of every kind of ground: mostly its plain colour, some patches and small marks.</summary>
public static class GroundTextures
{
    public const int Size = 64;

    /// <summary>
    /// The rows of assets/tables/terrain.json refer to these by index, so new ones must be added at the end. There can be 32 at most.
    /// </summary>
    public static readonly GroundKind[] Kinds =
    [
        new("deep-ocean", 'D', '1', 0, 0, Sort.Sea, "sea", 0),
        new("ocean", 'O', '2', 1, 0, Sort.Sea, "sea", 5),
        new("shallow-water", 'S', '4', 2, 0, Sort.Sea, "sea", 9),
        new("acid", 'A', 'B', 4, 1, Sort.Acid, "acid"),
        new("red-lava", 'x', 'E', 4, 4, Sort.Lava, "lava"),
        new("orange-lava", 'y', 'F', 4, 4, Sort.Lava, "lava"),
        new("yellow-lava", 'z', 'Y', 4, 4, Sort.Lava, "lava"),
        new("ice", 'I', '5', 2, 0, Sort.Ice, "ice"),
        new("sand", 's', 'y', 3, 1, Sort.Soil, "sand"),
        new("snow-on-sand", '4', 'W', 3, 1, Sort.Snow, "snow"),
        new("snow-on-soil", '5', 'W', 4, 2, Sort.Snow, "snow"),
        new("snow-on-hill", '6', 'W', 6, 4, Sort.Snow, "snow-hill"),
        new("snow-on-rock", '7', 'W', 7, 6, Sort.Snow, "rock"),
        new("meadow", 'G', 'o', 4, 2, Sort.Grass, "plain"),
        new("forest-floor", 'F', 'n', 5, 3, Sort.Grass, "wood"),
        new("soil", 'g', 'd', 4, 2, Sort.Soil, "plain"),
        new("forest-soil", 'f', 'b', 5, 3, Sort.Soil, "wood"),
        new("hill", 'h', 's', 6, 4, Sort.Soil, "hill"),
        new("rock", 'r', 'S', 7, 6, Sort.Soil, "rock"),
        new("road", 'R', 't', 4, 2, Sort.Soil, GroundKind.Made),
        new("garden-bed", 'b', 'd', 4, 2, Sort.Soil, GroundKind.Made),
        new("dry-deep-ocean", '1', 'k', 0, 0, Sort.DrySea, "dry-sea", 0),
        new("dry-ocean", '2', 'r', 1, 0, Sort.DrySea, "dry-sea", 5),
        new("dry-shallow-water", '3', 'x', 2, 0, Sort.DrySea, "dry-sea", 9),
    ];

    static readonly Dictionary<string, Grid> motifs = Grid.Load("motifs.txt");

    /// <param name="kind">The letter of one of the <see cref="Kinds"/>. For kinds of sea only the wave marks are drawn, on a transparent
    /// ground.</param>
    public static Canvas Draw(char kind) => kind switch
    {
        'D' => Marks(new(Size, Size), 15, ("dwave1", 8), ("dwave2", 8)),
        'O' => Marks(new(Size, Size), 16, ("wave1", 9), ("wave2", 8), ("wave3", 8)),
        'S' => Marks(new(Size, Size), 17, ("swave1", 10), ("swave2", 9), ("swave3", 10), ("glint", 3)),
        'G' => Marks(Patches('o', 'n', 'p', 3), 1, ("tuft1", 7), ("tuft2", 6), ("tuft3", 9), ("tuft4", 6), ("clover", 5)),
        'F' => Marks(Patches('n', 'm', 'o', 8), 2, ("ftuft1", 8), ("ftuft2", 8), ("ftuft3", 7), ("fern", 4)),
        'g' => Marks(Patches('d', 'c', 'x', 11), 3, ("pebble1", 3), ("pebble2", 6), ("crack1", 5), ("crack2", 6)),
        'f' => Marks(Patches('b', 'a', 'c', 14), 4, ("fpebble", 3), ("twig", 6), ("leafd", 9), ("crack2", 5)),
        's' => Marks(Patches('y', 'x', 'z', 17), 5, ("sand1", 8), ("sand2", 7), ("sand3", 8)),
        'h' => Marks(Outcrops(21, [Mix('s', 'r', .55), Mix('s', 'r', .3), 's', 's', Mix('s', 't', .6), 't'], 's', 1), 6, ("tuft3", 3)),
        'r' => Outcrops(25, [Mix('R', 'S', .35), Mix('R', 'S', .7), 'S', 'S', 'S', Mix('S', 'T', .35), Mix('S', 'T', .7)], 'S', 1.15),
        'b' => Furrows(),
        'R' => Stones(12, 35, ['c', Mix('s', 'd', .4), 't', 't', Mix('t', 'z', .6)], .9, .8, .6),
        '1' => Stones(6, 41, ['K', Mix('k', 'K', .3), 'k', 'k', Mix('k', 'S', .35)], .7, .5),
        '2' => Stones(6, 43, [Mix('r', 'K', .45), Mix('r', 'k', .3), 'r', 'r', Mix('r', 's', .35)], .6, .5),
        '3' => Stones(5, 47, [Mix('x', 'r', .7), Mix('x', 's', .6), Mix('x', 's', .4), Mix('x', 's', .4), Mix('x', 's', .1)], .6, .5),
        'I' => Marks(Patches('5', 'V', 'W', 51, .4, .62, .4), 10, ("shine", 6), ("shine2", 8), ("icecrack", 6)),
        'A' => Marks(Patches('B', 'A', 'C', 53, .35, .66, .35), 11, ("bubble1", 4), ("bubble2", 5), ("bubble3", 5), ("acidw", 6)),
        'x' => Stones(6, 61, ['F', 'D', 'D', Mix('D', 'E', .45), Mix('D', 'E', .7)], 1.5, .9),
        'y' => Stones(5, 63, ['Y', Mix('E', 'F', .2), Mix('E', 'F', .5), 'F', 'F'], 1.6, .9),
        'z' => Stones(5, 65, ['C', Mix('F', 'Y', .4), 'Y', 'Y', 'Y'], 1.5, .9),
        '4' => Marks(Snow('y', 71), 12, ("snow1", 4), ("sand2", 5), ("snow2", 3)),
        '5' => Marks(Snow('V', 73), 13, ("snow1", 5), ("tuft3", 4), ("twig", 3), ("snow2", 4)),
        '6' => Outcrops(21, ['V', Mix('s', 'V', .45), 'v', 'W', 'W', 'W', 'W', 'W'], 'W', 1),
        '7' => Outcrops(25, ['V', 'V', 'v', 'W', 'W', 'W', 'W', 'W', 'W'], 'W', 1.15),
        _ => throw new ArgumentOutOfRangeException(nameof(kind), kind, "No such ground"),
    };

    static Canvas Paint(Func<int, int, Pixel> color) => new Canvas(Size, Size).Paint((x, y, _) => color(x, y));
    static Pixel Mix(char a, char b, double t) => Pixel.Mix(a, b, t);

    // Soft patches: part of the way to a neighbour shade, with ragged rims
    static Canvas Patches(char plain, char dark, char light, int seed, double low = .36, double high = .64, double part = .3)
        => Paint((x, y) =>
    {
        double n = Chance.Smooth(x / 8.0, y / 8.0, seed, 8) * .75 + Chance.Smooth(x / 4.0, y / 4.0, seed + 5, 16) * .25;
        return n < low ? Mix(plain, dark, part) : n > high ? Mix(plain, light, part) : plain;
    });

    // White with faint dents; the shader adds wide hollows. On sand some of the ground shines through
    static Canvas Snow(char hollow, int seed) => Paint((x, y) =>
    {
        double n = Chance.Smooth(x / 8.0, y / 8.0, seed, 8) * .7 + Chance.Smooth(x / 4.0, y / 4.0, seed + 5, 16) * .3;
        return n < .13 ? Mix('v', hollow, .35) : n < .24 ? Mix('W', 'v', .6) : 'W';
    });

    // Groups of stones that stand out of calm ground: where all stones touch, wide rock looks like paving. They lean, so that they lie in
    // no rows, and have no edge towards the light
    static Canvas Outcrops(int seed, Pixel[] shades, char plain, double bump) => Paint((x, y) =>
    {
        const int cells = 6;
        var (own, next) = Nearest(x, y, cells, seed, jitter: 1, skew: .5);
        if (Chance.Smooth(own.Column / 2.0, own.Row / 2.0, seed + 3, cells / 2) * .6 + own.Chance * .4 > .5) return plain;
        bool isEdge = next.Distance - own.Distance < 1.1 && own.X * .55 + own.Y > 0;
        return isEdge ? shades[0] : Shade(own, cells, shades, bump);
    });

    /// <summary>Stones with a lit upper left side and a dark lower right side.</summary>
    /// <param name="cells">Stones in a row.</param>
    /// <param name="shades">The gap between them, then from dark to light.</param>
    static Canvas Stones(int cells, int seed, Pixel[] shades, double gap, double bump, double jitter = .8) => Paint((x, y) =>
    {
        var (own, next) = Nearest(x, y, cells, seed, jitter);
        return next.Distance - own.Distance < gap ? shades[0] : Shade(own, cells, shades, bump);
    });

    static Pixel Shade(Cell cell, int cells, Pixel[] shades, double bump)
    {
        double light = (-cell.X * .55 - cell.Y) / ((double)Size / cells) * bump + (cell.Chance - .5) * .35;
        int steps = shades.Length - 1;
        return shades[1 + Math.Clamp((int)Math.Floor((light * .9 + .5) * steps), 0, steps - 1)];
    }

    // X and Y lead from the middle of the cell to the pixel
    readonly record struct Cell(double Distance, double X, double Y, int Column, int Row, double Chance);

    // The two cells whose middles are nearest to a pixel (Voronoi cells). The middles lie on a grid and are moved by chance
    static (Cell Own, Cell Next) Nearest(int x, int y, int cells, int seed, double jitter, double skew = 0)
    {
        double size = (double)Size / cells;
        Cell own = new(9e9, 0, 0, 0, 0, 0), next = own;
        int column = (int)(x / size), row = (int)(y / size);
        for (int j = row - 2; j <= row + 2; j++)
            for (int i = column - 2; i <= column + 2; i++)
            {
                int a = Chance.Wrap(i, cells), b = Chance.Wrap(j, cells);
                double dx = x + .5 - (i + .5 + (Chance.At(a, b, seed) - .5) * jitter) * size,
                    dy = y + .5 - (j + .5 + (Chance.At(a, b, seed + 1) - .5) * jitter) * size;
                double distance = Math.Sqrt((dx + dy * skew) * (dx + dy * skew) + dy * dy * 1.25 * 1.25);
                var cell = new Cell(distance, dx, dy, a, b, Chance.At(a, b, seed + 2));
                if (distance < own.Distance) (own, next) = (cell, own);
                else if (distance < next.Distance) next = cell;
            }
        return (own, next);
    }

    // Soft ridges of loose earth, lit from above, with clods on them
    static Canvas Furrows() => Paint((x, y) =>
    {
        double crumbs = Chance.At(x >> 1, y, 31);
        return Chance.Wrap(y + (Chance.Smooth(x / 4.0, y / 8, 30, 16) > .58 ? 1 : 0), 8) switch
        {
            0 => Mix('b', 'c', crumbs > .7 ? .6 : .15),
            1 => Mix('c', 'b', .35),
            2 or 3 => crumbs > .84 ? 'x' : crumbs > .25 ? 'd' : 'c',
            4 => crumbs > .6 ? 'd' : 'c',
            7 => Mix('c', 'b', .6),
            _ => crumbs > .9 ? 'd' : 'c',
        };
    });

    // Strews marks over a texture, never two close together (Poisson disc sampling)
    static Canvas Marks(Canvas texture, int seed, params (string Motif, int Count)[] marks)
    {
        var used = new List<(int X, int Y)>();
        foreach (var (motif, count) in marks)
            for (int i = 0, tries = 0; i < count && tries < 400; tries++)
            {
                int x = (int)(Chance.At(tries, i, seed + motif.Length * 7 + motif[0]) * Size),
                    y = (int)(Chance.At(i, tries, seed + 91 + motif[^1]) * Size);
                if (used.Any(u => Distance(u.X - x, 1.3 * Around(u.Y - y)) < 7)) continue;
                used.Add((x, y));
                i++;
                var mark = motifs[motif].Draw();
                for (int row = 0; row < mark.Height; row++)
                    for (int column = 0; column < mark.Width; column++)
                        if (!mark.IsClear(column, row)) texture[(x + column) % Size, (y + row) % Size] = mark[column, row];
            }
        return texture;
    }

    static double Distance(int x, double y) => Math.Sqrt(Around(x) * Around(x) + y * y);
    static int Around(int way) => Math.Min(Chance.Wrap(way, Size), Chance.Wrap(-way, Size));
}
