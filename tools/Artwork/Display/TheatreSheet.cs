/*
 * Paints the sprites of the travelling theatre by formula and gathers them in one atlas, which
 * Draw writes. Collect calls one painter for each piece and borrows world sprites for the
 * spectators and the trees of the night meadow. Poster puts cloth, players, curtain and booth
 * together as one small picture. The booth, curtain and cloths share the measures of the opening,
 * so these constants must change together.
 */
namespace Artwork.Display;

/// <summary>The little travelling theatre: its booth, its curtain, and the painted cloths that hang behind the players.</summary>
static class TheatreSheet
{
    const int Width = 224, Height = 132;                            // the booth
    /// <summary>
    /// The opening is centred, 20 + 184 + 20 = 224, and the stage begins right below it at row 26 +
    /// 82 = 108.
    /// </summary>
    const int Left = 20, Top = 26, Wide = 184, High = 82;           // its opening
    const int Floor = 22;                                           // how much of a cloth is the ground that the players stand on

    /// <summary>
    /// These are seeds from the table of cloths, by which Cloth picks its special cases. A new seed
    /// in the table needs the same change here.
    /// </summary>
    const int Night = 2, Forest = 3, Snow = 4;

    /// <summary>
    /// The column of each summit and its height above the horizon, used for the snow cloth.
    /// </summary>
    static readonly (int X, int High)[] peaks = [(22, 34), (58, 24), (96, 44), (134, 28), (166, 38)];

    // Sky from above, hills from far to near, and the ground
    static readonly (string Name, string Sky, string Hills, char Ground, int Seed)[] cloths =
    [
        ("meadow", "3445", "no", 'G', 1), ("night", "0011", "lm", 'F', 2), ("forest", "455q", "ml", 'F', 3), ("snow", "3445", "T", '5', 4),
        ("desert", "45zz", "xy", 's', 5), ("sea", "4455", "", 'S', 6),
    ];

    // The spectators, seen from behind where they have such a sprite
    static readonly string[] guests =
        ["human/0/walk-up/0", "human/3/walk-up/0", "sheep/walk-side/0", "human/5/walk-up/0", "human/8/walk-up/0", "pig/walk-side/0"];

    // Plants around the booth: sprite, middle, foot line
    static readonly (string Name, int X, int Y)[] trees =
    [
        ("tree/2", 14, 110), ("tree/5", 32, 116), ("christmas-tree/1", 304, 112), ("tree/4", 284, 118), ("bush/1", 312, 126),
        ("bush/0", 24, 130),
    ];

    public static void Draw() => Collect().Write();

    public static Atlas Collect()
    {
        var atlas = new Atlas("theatre", 512);
        atlas.AddFlat("booth", Booth());
        atlas.AddFlat("curtain", Curtain());
        // The number after a picture is a column to hold it by: 3 is the middle of a lamp 7 wide,
        // as 112 is of the waves 224 wide.
        atlas.Add("lamp", Lamp("kRR"), 3);
        atlas.Add("lamp-lit", Lamp("FYC"), 3);
        atlas.Add("speech", Speech(), 8);
        atlas.Add("waves", Waves('2', '3', 0), Wide / 2 + 20);
        // The shift of 7 moves the crests against those of the other waves, which repeat after 20
        // columns.
        atlas.Add("waves-front", Waves('3', '4', 7), Wide / 2 + 20);
        atlas.Add("giant-fish", GiantFish(), 32);
        atlas.Add("fish", Grid.Load("signs.txt")["item-fish"].Draw().Outlined().Mirrored(), 7);
        atlas.Add("drop", Drop(), 4);
        for (int i = 0; i < 3; i++) atlas.Add($"shower/{i}", Shower(i));
        atlas.Add("sun", Disc(10, 'F', 'Y', 'C'), 10, 10);
        atlas.Add("moon", Disc(8, 'y', 'z', 'W'), 8, 8);
        var world = WorldSheet.Collect().Sprites.ToDictionary(s => s.Name, s => s.Canvas);
        atlas.AddFlat("night", Meadow(world));
        for (int i = 0; i < guests.Length; i++) atlas.Add($"guest/{i}", AtNight(world[guests[i]].Trimmed(), isLit: true));
        foreach (var (name, sky, hills, ground, seed) in cloths) atlas.AddFlat("cloth/" + name, Cloth(sky, hills, ground, seed));
        return atlas;
    }

    /// <summary>The booth during a play, half as large.</summary>
    public static Canvas Poster()
    {
        // How many columns of each half of the curtain stay visible at the sides.
        const int open = 22;
        var poster = new Canvas(Width, Height);
        var curtain = Curtain();
        // Painted from back to front: cloth and sun, players, curtain, and last the booth, whose
        // clear opening lets the rest show.
        poster.Stamp(Cloth("3445", "no", 'G', 1), Left, Top).Stamp(Disc(10, 'F', 'Y', 'C'), 142, 36);
        Logo.Populate(poster,
            [("tree/2", 60, 94), ("sheep/walk-side/1", 112, 101), ("wolf/walk-side/1", 86, 100), ("human-hut/0/0", 154, 96)]);
        // The left side shows the last 22 columns of the curtain and the right side the first 22,
        // which starts there at column 182.
        poster.Stamp(curtain.Cut(Wide / 2 - open, 0, open, High), Left, Top).Stamp(curtain.Cut(0, 0, open, High), Left + Wide - open, Top);
        // The outline is added after halving, so that it keeps its full strength; that is why the
        // bare booth is used. The cut drops the six dark rows beneath the planks.
        return poster.Stamp(BareBooth(), 0, 0).Cut(0, 0, Width, Height - 6).Halved('K').Outlined().Trimmed();
    }

    /// <summary>Darkens a picture for the night; its upper edges may be lit by the stage.</summary>
    static Canvas AtNight(Canvas picture, bool isLit = false) => new Canvas(picture.Width, picture.Height).Paint((x, y, _) =>
        picture.IsClear(x, y) ? Pixel.Clear
        : isLit && picture.IsClear(x, y - 1) ? Pixel.Mix(picture[x, y + 1], 'F', 0.55)
        : Pixel.Mix(picture[x, y], 'K', 0.62));

    // The meadow around the booth, which continues on both sides
    static Canvas Meadow(Dictionary<string, Canvas> world)
    {
        const int wide = 320, high = 144, horizon = 100;
        // The grass repeats after 64 pixels and the picture is 5 x 64 = 320 wide, so its pattern
        // goes on across the edge.
        var grass = AtNight(GroundTextures.Draw('F'));
        var night = new Canvas(wide, high).Paint((x, y, _) =>
        {
            // The last argument is the picture's width in steps of the noise, 320 / 32 = 10 and
            // 320 / 20 = 16. Change the two together with the width, or the hills no longer meet
            // at the edges.
            double far = Chance.Smooth(x / 32.0, 1, 3, 10), near = Chance.Smooth(x / 20.0, 2, 4, 16);
            // The tests run from front to back: grass, near hills, far hills, and the sky for what
            // is left.
            if (y > horizon) return grass[x % 64, y % 64];
            if (y > horizon - 3 - 14 * near) return Pixel.Mix('l', 'K', 0.45);
            if (y > horizon - 6 - 28 * far) return Pixel.Mix('0', 'K', 0.35);
            // Rounding down to twentieths turns the change of colour into bands: without noise,
            // row 50 gives 13 / 20 = 0.65.
            return Pixel.Mix('K', '0', Math.Floor(0.27 * y + 0.6 * Chance.Smooth(x / 10.0, y / 3.0, 9, 32)) / 20);
        });
        // The stars keep to the upper 64 rows. With a noise of 1 the far hills begin just below,
        // at 100 - 6 - 28 = 66.
        for (int i = 0; i < 90; i++)
            night[(int)(Chance.At(i, 3) * wide), (int)(Chance.At(i, 4) * 64)] = i % 7 == 0 ? 'W' : i % 2 == 0 ? 'V' : '3';
        foreach (var (name, x, y) in trees)
        {
            var tree = AtNight(world[name]);
            // Stamped three times, a picture's width apart, so that a tree cut off at one edge
            // comes in again at the other.
            foreach (int turn in new[] { -wide, 0, wide }) night.Stamp(tree, x - tree.Width / 2 + turn, y - tree.Height);
        }
        return night;
    }

    /// <summary>
    /// The cut from (1, 1) takes the margin of the outline off again, so that Left and Top still
    /// fit the sprite.
    /// </summary>
    static Canvas Booth() => BareBooth().Outlined().Cut(1, 1, Width, Height);

    /// <summary>
    /// The roof comes last because it covers the tops of the posts, which begin at row 12. The
    /// opening itself stays unpainted, except where the hem hangs into it.
    /// </summary>
    static Canvas BareBooth()
    {
        const int stage = Top + High;
        var booth = new Canvas(Width, Height);
        // The planks under the stage, and the dark beneath
        for (int x = 6; x < Width - 6; x++)
            for (int y = stage + 4; y < Height - 6; y++)
                booth[x, y] = (x - 6) % 19 == 18 ? 'a' : (x - 6) % 19 == 0 ? 'c' : Chance.Smooth(x / 2.0, y / 9.0, 5) > 0.66 ? 'a' : 'b';
        // The edge of the stage takes rows 108 to 111, with a light line on top and a dark one
        // below; the planks start under it.
        booth.Fill(2, stage, Width - 4, 4, 'c').Fill(2, stage, Width - 4, 1, 'x').Fill(2, stage + 3, Width - 4, 1, 'a');
        booth.Fill(6, Height - 6, Width - 12, 6, 'K');
        // The posts stand right beside the opening, in columns 8 to 19 and 204 to 215.
        Post(booth, Left - Grain.Length);
        Post(booth, Left + Wide);
        Roof(booth);
        return booth;
    }

    /// <summary>
    /// One colour for each column of a post. Both are read with the same index, so they must be
    /// equally long.
    /// </summary>
    const string Grain = "abcddxddccba", Gold = "DFFYCYYYFFDD";

    // Turned wood with golden bands
    static void Post(Canvas booth, int left)
    {
        const int foot = Top + High;
        // Golden bands lie on rows 45 to 48 and 89 to 92. Elsewhere a dark ring comes every 10
        // rows and climbs one row every three columns: row 20 in columns 0 to 2, row 19 in 3 to 5.
        for (int y = 12; y < foot; y++)
            for (int x = 0; x < Grain.Length; x++)
                booth[left + x, y] = y is > 44 and < 49 or > 88 and < 93 ? Gold[x] : (y + x / 3) % 10 == 0 ? 'b' : Grain[x];
        booth.Fill(left - 2, foot - 5, Grain.Length + 4, 5, 'c').Fill(left - 2, foot - 5, Grain.Length + 4, 1, 'x')
            .Fill(left - 2, foot - 1, Grain.Length + 4, 1, 'a');
    }

    // A striped awning with a scalloped hem and a golden rim
    static void Roof(Canvas booth)
    {
        // The width of 224 holds exactly 16 stripes, so none is cut at the edge.
        const int stripe = 14;
        for (int x = 0; x < Width; x++)
        {
            int within = x % stripe;
            // Half a circle over each stripe, with its middle between columns 6 and 7. It lets the
            // hem hang from row 25 at the seams down to row 29.
            double round = Math.Sqrt(Math.Max(0, 1 - Math.Pow((within - 6.5) / 7, 2)));
            // The upper edge is an arch: row 4 in the middle of the roof, row 9 at its left end.
            int end = Top - 4 + (int)Math.Round(7 * round), begin = 4 + (int)(5 * Math.Pow(x * 2.0 / Width - 1, 2));
            var (light, shade, dark) = x / stripe % 2 == 0 ? ('E', 'X', 'D') : ('z', 'y', 'x');
            // The first match wins, so the golden rim at the hem goes before the dark line on row
            // 21 and the shaded seams.
            for (int y = begin; y <= end; y++)
                booth[x, y] = y == end ? 'F' : y == end - 1 ? 'Y' : y == Top - 5 ? dark
                    : y < begin + 2 || within is 0 or stripe - 1 ? shade : light;
        }
    }

    // Velvet in folds with a golden hem
    static Canvas Curtain()
    {
        const int hem = 5;
        return new Canvas(Wide / 2, High).Paint((x, y, _) =>
        {
            // A fold repeats every 13 columns. The inner sine moves it sideways by up to about 1.4
            // columns on the way down, so the folds sway a little.
            double fold = Math.Sin(x * Math.Tau / 13 + Math.Sin(y / 37.0) * 0.7);
            if (y >= High - hem) return y == High - hem ? 'D' : y % 2 == 0 && x % 2 == 0 ? 'F' : fold > 0 ? 'Y' : 'F';
            return fold > 0.72 ? Pixel.Mix('E', 'L', 0.5) : fold > 0.05 ? 'E' : fold > -0.6 ? Pixel.Mix('E', 'D', 0.5) : 'D';
        });
    }

    /// <summary>
    /// Needs three colours: rim, body and gleam. Each Fill covers part of the one before, so their
    /// order matters; with "kRR" the gleam merges into the body.
    /// </summary>
    static Canvas Lamp(string colors) => new Canvas(7, 8).Fill(1, 6, 5, 2, 'c').Fill(2, 1, 3, 5, colors[0]).Fill(1, 2, 5, 3, colors[0])
        .Fill(2, 2, 3, 3, colors[1]).Fill(2, 2, 2, 2, colors[2]);

    static Canvas Speech()
    {
        // Two overlapping blocks leave out the four corner pixels, which rounds the bubble.
        var bubble = new Canvas(18, 19).Fill(1, 0, 16, 14, 'W').Fill(0, 1, 18, 12, 'W').Fill(2, 13, 14, 1, 'v');
        // The tail narrows from 3 to 2 to 1 pixels and keeps its left edge on column 7, so its tip
        // points down there.
        return bubble.Fill(7, 14, 3, 1, 'W').Fill(7, 15, 2, 1, 'W').Fill(7, 16, 1, 1, 'W').Outlined();
    }

    // Wooden waves on a slat
    static Canvas Waves(char shade, char light, int shift) => new Canvas(Wide + 40, 22).Paint((x, y, _) =>
    {
        int within = (x + shift) % 20;
        // The edge moves between row 2, at the crest where within is 17, and row 10, in the trough
        // where it is 7.
        int top = 2 + (int)Math.Round(4 + 4 * Math.Cos((within - 7) * Math.Tau / 20));
        return y < top ? Pixel.Clear : y == top ? 'W' : y == top + 1 ? '5' : y < top + 5 ? light : shade;
    });

    // It swims to the right, with its mouth open
    static Canvas GiantFish() => new Canvas(62, 36).Paint((x, y, _) =>
    {
        // The body is an ellipse around (35, 18), reaching 25 sideways and 15 up and down. jaw is
        // the slope seen from the corner of the mouth at (40, 21); column 40 itself divides by
        // zero, which is harmless for a double and is not used, as the mouth starts after column
        // 41.
        double dx = (x - 35) / 25.0, dy = (y - 18) / 15.0, jaw = Math.Abs(y - 21) / (x - 40.0);
        // The tail widens to the left, and its last columns have a notch in the middle.
        bool isTail = x < 14 && Math.Abs(y - 17) < 3 + (14 - x) * 0.95 && (x > 4 || Math.Abs(y - 17) > 5 - x);
        bool isFin = x is > 24 and < 40 && y < 6 && y > 5 - (x - 24) / 3;
        // Tail and fin count only outside the ellipse, so the body covers their roots. The eye is
        // tested next and the mouth after it, before the scales.
        if (dx * dx + dy * dy > 1) return isTail ? (y + x) % 5 == 0 ? '1' : '2' : isFin ? '2' : Pixel.Clear;
        if (Math.Pow(x - 46, 2) + Math.Pow(y - 12, 2) < 12) return x > 46 && y > 11 ? 'K' : 'W';
        // Teeth fill the outer part of the open mouth, with a gap at every third column.
        if (x > 41 && jaw < 0.42) return jaw > 0.2 && x % 3 != 0 && x > 45 ? 'W' : 'D';
        return dy > 0.42 ? 'v' : (x * 3 + y * 5) % 31 == 0 ? '2' : dy < -0.45 ? '2' : dy < 0.05 ? '3' : '4';
    }).Outlined();

    /// <summary>
    /// Half the width grows by 0.5 a row down to row 4, then shrinks by 1: row 0 is one pixel wide,
    /// row 5 all seven, row 8 one again.
    /// </summary>
    static Canvas Drop() => new Canvas(7, 9).Paint((x, y, _) =>
        Math.Abs(x - 3) > (y < 5 ? y / 2.0 : 8.5 - y) ? Pixel.Clear : x == 2 && y is > 3 and < 7 ? 'W' : x < 4 ? '4' : '3').Outlined();

    static Canvas Shower(int step) => new Canvas(54, 48).Paint((x, y, _) =>
    {
        // The streaks repeat every 18 rows and fall 6 with each step, so after the three pictures
        // the first one follows on smoothly. Adding 18 keeps the remainder from being negative.
        int row = (y + (int)(18 * Chance.At(x, 0)) - step * 6 + 18) % 18;
        return x % 5 == 2 && row < 5 ? row > 2 ? 'W' : '4' : Pixel.Clear;
    });

    /// <summary>
    /// The odd size gives the disc a true middle pixel at (radius, radius), where Collect sets the
    /// pivot of sun and moon.
    /// </summary>
    static Canvas Disc(int radius, char rim, char body, char gleam) => new Canvas(2 * radius + 1, 2 * radius + 1).Paint((x, y, _) =>
    {
        double dx = x - radius, dy = y - radius, far = Math.Sqrt(dx * dx + dy * dy);
        if (far > radius + 0.3) return Pixel.Clear;
        return far > radius - 1.6 ? rim : Math.Sqrt(Math.Pow(dx + 3, 2) + Math.Pow(dy + 3, 2)) < radius * 0.45 ? gleam : body;
    });

    static Canvas Cloth(string sky, string hills, char ground, int seed)
    {
        var texture = GroundTextures.Draw(ground);
        int horizon = High - Floor;
        var cloth = new Canvas(Wide, High).Paint((x, y, _) =>
        {
            // Bands of paint with a brush's ragged edge
            double band = y / (double)horizon * (sky.Length - 1) + 0.5 + 0.5 * (Chance.Smooth(x / 11.0, y / 3.0, seed) - 0.5);
            // Halfway to the horizon, "3445" gives 0.5 * 3 + 0.5 = 2, give or take a quarter for
            // the brush. Rows below the horizon run past the last colour, so the index is clamped.
            return sky[Math.Clamp((int)band, 0, sky.Length - 1)];
        });
        if (seed == Night)
            for (int i = 0; i < 46; i++)
                cloth[(int)(Chance.At(i, 1) * Wide), (int)(Chance.At(i, 2) * (horizon - 20))] = i % 3 == 0 ? 'W' : 'V';
        for (int x = 0; x < Wide; x++)
        {
            // Each column belongs to the peak that is highest there, falling 0.9 a column: at
            // column 32 the first has 34 - 9 = 25, the second 24 - 23.4 = 0.6, before the jags are
            // added.
            if (seed == Snow)
            {
                // Peaks with a lit and a shaded side
                var (top, peak) = peaks.Select(p => (p.High - Math.Abs(x - p.X) * 0.9 + 3 * Chance.At(x / 3, p.X), p)).MaxBy(p => p.Item1);
                // At least four rows of mountain remain between the peaks. Snow ends about 15 rows
                // above the horizon, with a ragged line.
                for (int y = horizon - Math.Max(4, (int)top); y < horizon; y++)
                    cloth[x, y] = y < horizon - 15 + 4 * Chance.At(x / 2, 8) ? x < peak.X ? 'W' : 'V' : x < peak.X ? 'T' : 'S';
                continue;
            }
            // Farther hills are higher and painted first, so nearer ones cover their feet. With
            // two hills and a noise of 0.5 the tops lie at 60 - 4 - 17 = 39 and 60 - 4 - 8 = 48.
            // An empty string gives no hills.
            for (int i = 0; i < hills.Length; i++)
            {
                int top = horizon - 4 - (int)((hills.Length - i) * 10 * (0.35 + Chance.Smooth(x / 42.0 + i * 7, 0, seed + i)));
                // A wood has round tops
                if (seed == Forest) top -= 14 + (int)(5 * Math.Abs(Math.Sin((x + i * 9) * Math.PI / (15 + 4 * i))));
                for (int y = top; y < horizon; y++) cloth[x, y] = y == top ? Pixel.Mix(hills[i], 'W', 0.25) : hills[i];
            }
        }
        // The sea starts 12 rows above the horizon of the other cloths, at row 48, and fills
        // everything below.
        if (ground == 'S')
            for (int y = horizon - 12; y < High; y++)
                for (int x = 0; x < Wide; x++)
                    cloth[x, y] = y == horizon - 12 ? '5' : (x + y * 13) % 29 < 6 && y % 4 == 0 ? '4' : y < horizon - 2 ? '3' : '2';
        else
            for (int y = horizon; y < High; y++)
                for (int x = 0; x < Wide; x++)
                    cloth[x, y] = y == horizon ? Pixel.Mix(texture[x % 64, y % 64], 'K', 0.3) : texture[x % 64, y % 64];
        // The night is darkened last, so that hills and ground are included. Only rows from 30
        // down change, and white pixels keep their light.
        return seed != Night ? cloth : cloth.Paint((x, y, color) => y >= horizon - 30 && color != 'W' ? Pixel.Mix(color, 'K', 0.4) : color);
    }
}
