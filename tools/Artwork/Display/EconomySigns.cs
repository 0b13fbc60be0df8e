/*
 * Adds the reel symbols, the technology pictures, the turning coin, the energy bubble and the
 * store packs to the atlas. AddTo goes through the tables and takes its parts from the grids, from
 * the sprites of the world and from icons already in the atlas. Sky paints the background of a
 * technology, on which either Scene sets things of the world or AddTo lays a tool icon. The order
 * of stamping matters throughout, because later parts cover earlier ones.
 */
namespace Artwork.Display;

/// <summary>Draws the symbols of the reels, and the pictures of technologies and of the store.</summary>
static class EconomySigns
{
    /// <summary>
    /// The size of a technology picture in pixels. Meadow is the height of the ground or sea at its
    /// lower edge, rows 25 to 33.
    /// </summary>
    const int Width = 40, Height = 34, Meadow = 9;

    static readonly (string Name, string Grid)[] reels =
    [
        ("CoinsSmall", "reel-coin"), ("CoinsMedium", "reel-stacks"), ("CoinsBig", "reel-chest"), ("Extra1", "reel-clover"),
        ("Extra2", "reel-gem"), ("Jackpot", "reel-crown"),
    ];

    // Technology, the sprites of the world that stand for it, and how far they are moved down
    static readonly (string Technology, string[] Things, int Down)[] scenes =
    [
        ("Shelter", ["human-hut/0/0"], 2), ("Storage", ["human-warehouse/0/0"], 0), ("Rafts", ["shipyard/0/0"], 4),
        ("Palisade", [.. Enumerable.Repeat("wooden-wall/10", 6)], 0), ("Elders", ["human-main-hut/1/0"], 1),
        ("Sawmill", ["human-sawmill/0/0"], 0),
        ("Clubs", ["human-warrior/0/walk-down/0", "human-warrior/0/walk-down/1", "human-warrior/0/walk-down/2"], 0),
        ("BigHuts", ["human-hut/1/0"], 3),
        ("Bows", ["human-archer/0/walk-down/0", "human-archer/0/walk-down/1", "human-archer/0/walk-down/2"], 0),
        ("Quarry", ["human-quarry/0/0"], 0), ("Granary", ["human-warehouse/1/0"], 0), ("LongSaw", ["human-sawmill/1/0"], 0),
        ("StoneHouses", ["human-hut/2/0"], 0), ("StoneCutting", ["human-quarry/1/0"], 0), ("Mining", ["human-mine/0/0"], 0),
        ("StarGazing", ["human-laboratory/0/0"], 0), ("Pulleys", ["human-mine/1/0"], 0), ("Drill", ["human-barrack/1/0"], 0),
        ("Longbows", ["human-archer-tower/0/0"], 0),
        ("Armour", ["human-heavy-warrior/0/walk-down/0", "human-heavy-warrior/0/walk-down/1", "human-heavy-warrior/0/walk-down/2"], 0),
        ("StoneTowers", ["human-archer-tower/1/0"], 2), ("Alchemy", ["human-laboratory/1/0"], 2),
        ("Steel", ["human-warrior/2/walk-down/0", "human-heavy-warrior/2/walk-down/1", "human-archer/2/walk-down/2"], 0),
        ("TownHall", ["human-main-hut/2/0"], 4), ("Fishing", ["fishing-boat/walk-side/0"], 0),
    ];

    // Technologies that bring a tool show it
    static readonly (string Technology, string Tool)[] tools =
    [
        ("Drums", "accelerating"), ("Spirits", "blessing"), ("Mushrooms", "madness"), ("FireMountain", "volcano"), ("Totem", "cursing"),
        ("Vinegar", "acid-rain"), ("Idleness", "decelerating"), ("Necromancy", "zombie-virus"), ("LavaSong", "lava-rain"),
        ("Powder", "mega-bomb"), ("Lenses", "laser-ray"), ("OldBurrow", "ancient-cockroach"),
    ];

    /// <summary>
    /// The atlas must already hold the sprites whose names begin with "tool/", or the lookup for
    /// the tools table throws.
    /// </summary>
    public static void AddTo(Atlas atlas, Dictionary<string, Grid> grids)
    {
        // The sheet of the world is collected only to read its sprites by name; nothing is written
        // here.
        var world = WorldSheet.Collect().Sprites.ToDictionary(s => s.Name, s => s.Canvas);
        var icons = atlas.Sprites.ToDictionary(s => s.Name, s => s.Canvas);
        foreach (var (name, grid) in reels) atlas.AddFlat("reel/" + name, grids[grid].Draw().Outlined());
        foreach (var (name, things, down) in scenes)
            atlas.AddFlat("technology/" + name,
                Scene([.. things.Select(t => world[t].Trimmed())], down, isSea: name is "Fishing" or "Rafts"));
        // Centres an icon of 24 by 24 pixels: it starts at (8, 5).
        foreach (var (name, tool) in tools)
            atlas.AddFlat("technology/" + name,
                Sky(isSea: false, 'y', 'z').Stamp(icons["tool/" + tool], (Width - 24) / 2, (Height - 24) / 2));
        foreach (string sign in (string[])["slots", "technology"]) atlas.AddFlat(sign, grids["sign-" + sign].Draw().Outlined());

        atlas.AddFlat("coin-small", grids["coin-small"].Draw());

        // A coin that turns
        var coin = grids["coin"].Draw();
        // The last frame is as wide as the second, so the coin widens again before the cycle
        // starts over at full width.
        foreach (var (frame, width) in new[] { (0, 13), (1, 9), (2, 5), (3, 9) })
            atlas.AddFlat($"coin-turning/{frame}", Narrowed(coin, width));

        Canvas bolt = grids["lightning-bolt"].Draw().Outlined().Trimmed(), gold = grids["reel-coin"].Draw().Outlined(),
            stacks = grids["reel-stacks"].Draw().Outlined(), chest = grids["reel-chest"].Draw().Outlined();
        atlas.AddFlat("energy", bolt);
        atlas.AddFlat("bubble", Bubble(bolt));
        atlas.AddFlat("bubble-tail", grids["bubble-tail-ui"].Draw());
        // X is the middle of a thing and Y its height above the lower edge. Things listed later
        // cover earlier ones, so those in front come last. Trimming removes the unused rest of the
        // canvas.
        Canvas pack(params (Canvas Thing, int X, int Y)[] things)
        {
            var picture = new Canvas(52, 36);
            foreach (var (thing, x, y) in things) picture.Stamp(thing, x - thing.Width / 2, 36 - thing.Height - y);
            return picture.Trimmed();
        }
        atlas.AddFlat("store/CoinsPack1", pack((gold, 26, 0)));
        atlas.AddFlat("store/CoinsPack2", pack((gold, 19, 4), (gold, 32, 0)));
        atlas.AddFlat("store/CoinsPack3", pack((stacks, 26, 0)));
        atlas.AddFlat("store/CoinsPack4", pack((stacks, 16, 4), (stacks, 34, 0)));
        atlas.AddFlat("store/CoinsPack5", pack((chest, 26, 0)));
        atlas.AddFlat("store/CoinsPack6", pack((stacks, 13, 7), (stacks, 39, 7), (chest, 26, 0)));
        // The bolts stand in a row centred on 26, and every second one is 5 pixels higher. Three
        // bolts stand 12 pixels apart, at 14, 26 and 38. From four on the distance is 8, so that
        // six still fit the canvas, from 6 to 46.
        for (int i = 1; i <= 6; i++)
            atlas.AddFlat($"store/EnergyPack{i}",
                pack([.. Enumerable.Range(0, i).Select(n => (bolt, 26 + (2 * n - i + 1) * (i < 4 ? 6 : 4), n % 2 * 5))]));
    }

    /// <summary>
    /// Squeezes the 13 columns of the coin around column 6 and leaves the rest clear. For width 5,
    /// the columns 4 to 8 show columns 0, 3, 6, 9 and 12 of the coin. The width must be at least 2,
    /// because its half is a divisor.
    /// </summary>
    static Canvas Narrowed(Canvas picture, int width) =>
        new Canvas(13, 13).Paint((x, y, _) => Math.Abs(x - 6) <= width / 2
            ? picture[Math.Clamp((int)Math.Round(6 + (x - 6) * 6.0 / (width / 2)), 0, 12), y] : default);

    // Round and clear, with the bolt inside and a tail that points at its owner
    static Canvas Bubble(Canvas bolt)
    {
        // Lies between pixels 15 and 16, so that the circle is even on all sides.
        const double middle = 15.5;
        var bubble = new Canvas(32, 32).Paint((x, y, _) =>
        {
            // The distance chooses the ring, and dx + dy the light, which falls from the upper
            // left. Pixel (6, 6) is 13.4 from the middle, so it is on the rim, and its sum of -19
            // makes it 'W'; the opposite pixel (25, 25) has 19 and becomes '3'.
            double dx = x - middle, dy = y - middle, far = Math.Sqrt(dx * dx + dy * dy);
            if (far > 15.6) return default;
            return far > 14.5 ? 'K' : far > 12.6 ? dx + dy < -8 ? 'W' : dx + dy > 9 ? '3' : '4' : dx + dy < -11 ? 'W' : '5';
        });
        // The two glints are filled in after the bolt, so they lie over it. The tail is a sprite
        // of its own, "bubble-tail".
        return bubble.Stamp(bolt, (32 - bolt.Width) / 2, (32 - bolt.Height) / 2).Fill(7, 8, 2, 3, 'W').Fill(9, 6, 2, 2, 'W');
    }

    /// <summary>
    /// The remainders make patterns without random numbers, so each run paints the same picture.
    /// The border between high and low wavers between rows 9 and 11. At sea, stripes of 3 in 11
    /// pixels shift by 3 with each row. On land, every third pixel of the top row and a few
    /// scattered ones are 'p'.
    /// </summary>
    static Canvas Sky(bool isSea, char high, char low) => new Canvas(Width, Height).Paint((x, y, _) =>
        y < Height - Meadow ? y < 9 + (x * 5 + y) % 3 ? high : low
        : isSea ? (x + y * 3) % 11 < 3 ? '4' : '3'
        : y == Height - Meadow && x % 3 == 0 || (x * 7 + y * 5) % 23 == 0 ? 'p' : 'o');

    /// <summary>A small picture of a place. If the things are too large for it, they are halved.</summary>
    static Canvas Scene(Canvas[] things, int down, bool isSea)
    {
        var row = new Canvas(100, 80);
        // Neighbours stand at most 13 pixels apart; narrower things, such as pieces of wall, stand
        // edge to edge.
        int step = Math.Min(13, things[0].Width);
        for (int i = 0; i < things.Length; i++)
        {
            // The middle one of three people stands in front
            int back = things.Length == 3 && i != 1 ? 3 : 0;
            // Spreads the things evenly around the middle of the canvas: three of them are moved
            // by -step, 0 and +step.
            int left = (row.Width - things[i].Width + (2 * i - things.Length + 1) * step) / 2;
            row.Stamp(things[i], left, row.Height - things[i].Height - back);
        }
        row = row.Trimmed();
        // The row keeps its size up to 46 pixels in width and 40 in height. Halving comes before
        // the new outline, so the outline is not halved with it.
        if (row.Width > Width + 6 || row.Height > Width) row = row.Halved('a').Outlined().Trimmed();
        // The things stand on row 30, four pixels above the lower edge; a down of 4 brings them
        // right to the edge.
        return Sky(isSea, '4', '5').Stamp(row, (Width - row.Width) / 2, Height - 4 - row.Height + down);
    }
}
