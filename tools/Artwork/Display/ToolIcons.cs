/*
 * Draws a 24-pixel square icon for each tool and hands it to the atlas as "tool/" plus the tool's
 * name. AddTo gathers sprites and ground textures, walks the four tables, then builds the
 * remaining tools one by one. Slice makes a block of ground, which Pit, Cracked and Struck alter,
 * while Centred, Standing and Sought place a ready picture in the square. Later stamps cover
 * earlier ones, so the order of drawing matters.
 */
namespace Artwork.Display;

/// <summary>
/// A picture for each tool: the creature or plant itself, an object, or a slice of the ground that it makes.
/// </summary>
static class ToolIcons
{
    /// <summary>
    /// Rows and columns written as plain numbers further down are laid out for 24, so another size
    /// needs new numbers there too.
    /// </summary>
    const int Size = 24;

    // Tools that create something, and the sprite that shows it
    static readonly (string Tool, string Sprite)[] living =
    [
        ("pig", "pig/walk-side/0"), ("chicken", "chicken/walk-side/0"), ("sheep", "sheep/walk-side/0"), ("wolf", "wolf/walk-side/0"),
        ("bear", "bear/walk-side/0"),
        ("human", "human/0/walk-down/0"), ("zombie", "zombie/0/walk-down/0"), ("ancient-cockroach", "ancient-cockroach/1/walk-side/0"),
        ("acid-slime", "acid-slime/1/walk-side/0"),
        ("tree", "tree/2"), ("bush", "bush/1"), ("palm", "palm/0"), ("cactus", "cactus/0"), ("christmas-tree", "christmas-tree/2"),
    ];

    /// <summary>
    /// Each name is both the tool and the key of its grid; a name without a grid throws in AddTo.
    /// </summary>
    static readonly string[] objects =
    [
        "healing", "madness", "zombie-virus", "blessing", "cursing", "accelerating", "decelerating", "zombie-house", "finger", "sickle",
        "axe", "demolition",
        "plant-seeds", "volcano", "freezing", "heat", "fire", "plague", "death", "meteorite", "grenade",
    ];

    // Tool, name of the ground, the two colours of the front, and what stands on the ground
    static readonly (string Tool, string Ground, string Front, string? Thing)[] grounds =
    [
        ("sand", "sand", "xd", "starfish"), ("ground-plain", "soil", "cb", null), ("ground-forest", "forest-soil", "ba", "stump"),
        ("hill", "hill", "sr", null), ("rock", "rock", "SR", "crag-mini"),
    ];

    // Tools for the bed of the sea dig a pit without water
    static readonly (string Tool, string Ground, int Depth)[] pits =
        [("deep-ocean", "dry-deep-ocean", 5), ("ocean", "dry-ocean", 3), ("shallow-water", "dry-shallow-water", 2)];

    const string Meadow = "meadow";

    public static void AddTo(Atlas atlas, Dictionary<string, Grid> grids)
    {
        var world = WorldSheet.Collect().Sprites.ToDictionary(s => s.Name, s => s.Canvas);
        var ground = GroundSheets.DrawNear();
        void add(string tool, Canvas picture) => atlas.AddFlat("tool/" + tool, picture);

        foreach (var (tool, sprite) in living) add(tool, Standing(world[sprite]));
        foreach (string tool in objects) add(tool, Centred(grids[tool].Draw().Outlined()));
        foreach (var (tool, name, front, thing) in grounds)
            add(tool, Slice(ground, name, front, thing is null ? null : grids[thing].Draw()));
        foreach (var (tool, name, depth) in pits) add(tool, Pit(ground, name, depth));
        // With low: 6 the block starts at row 10 instead of 4, which leaves room above it; its
        // front stays where it was.
        add("up", Slice(ground, Meadow, "cb", null, low: 6).Stamp(grids["up"], 6, 0));
        var down = grids["up"].Draw("CQqQpEoX").UpsideDown();
        add("down", Slice(ground, Meadow, "cb", null, low: 6).Stamp(down, 6, 1));
        add("bucket", new Canvas(Size, Size).Stamp(grids["bucket"], 0, 1).Stamp(down, 13, 1));
        add("rain", Centred(grids["rain"].Draw()));
        add("acid-rain", Centred(grids["rain"].Draw("3B2A4CvpVnWq")));
        add("lava-rain", Centred(grids["rain"].Draw("3F2E4YvSVRWT")));
        add("lightning", Centred(grids["lightning-bolt"].Draw().Outlined()));
        add("mega-bomb", Centred(grids["bomb"].Draw()));
        add("napalm-bomb", Centred(grids["bomb"].Draw("SFTYRE")));
        add("select-human", Sought(world["human/0/walk-down/0"], grids));
        add("select-settlement", Sought(grids["village"].Draw().Outlined(), grids));
        add("earthquake", Cracked(Slice(ground, Meadow, "cb", null)));
        add("laser-ray", Struck(Slice(ground, "sand", "xd", null, low: 6)));
    }

    static Canvas Standing(Canvas creature)
    {
        // Centring first cuts the creature to the square, so the trimmed width and height are at
        // most 24 and measure what is really seen.
        var icon = Centred(creature).Trimmed();
        int left = (Size - icon.Width) / 2, top = Math.Max(0, (Size - icon.Height) / 2), foot = top + icon.Height;
        var shadow = new Canvas(Size, Size);
        // Three shadow rows end one row below the foot, the middle one wider. An icon 14 wide and
        // 16 high has left 5 and foot 20: row 19 covers columns 5 to 19, rows 18 and 20 columns 7
        // to 17. An icon 24 high gets no shadow.
        for (int y = 0; y < 3 && foot < Size; y++)
            shadow.Fill(left + (y == 1 ? 0 : 2), foot - 2 + y, icon.Width - (y == 1 ? 0 : 4) + 1, 1, 'x');
        return shadow.Stamp(icon, left, top);
    }

    static Canvas Centred(Canvas thing)
    {
        // If the thing is too tall, its foot is cut off, not its top
        thing = thing.Trimmed();
        // Too wide a thing gets a negative column and loses both sides: at 30 wide it starts at
        // -3.
        return new Canvas(Size, Size).Stamp(thing, (Size - thing.Width) / 2, Math.Max(0, (Size - thing.Height) / 2));
    }

    static Canvas Sought(Canvas thing, Dictionary<string, Grid> grids)
    {
        thing = thing.Trimmed();
        // The lens goes on last and covers the lower right; from 11 on, 13 pixels remain for it,
        // outline included.
        return new Canvas(Size, Size).Stamp(thing, 1, 2).Stamp(grids["lens"].Draw().Outlined(), 11, 11);
    }

    // The block breaks in two, and one half sinks
    static Canvas Cracked(Canvas slice)
    {
        // A zigzag that repeats after six rows: columns 11, 12, 13, 13, 12, 11.
        int crack(int y) => 11 + (y / 3 % 2 == 0 ? y % 3 : 2 - y % 3);
        return new Canvas(Size, Size).Paint((x, y, _) =>
        {
            // The crack is three pixels wide above row 12 and two from there on. The right half is
            // read two rows higher, so it appears two rows lower, and a block ending at row 21
            // then ends at row 23, the last one.
            int middle = crack(y), from = middle - (y < 12 ? 1 : 0), to = middle + 1;
            var half = x <= middle ? slice[x, y] : slice[x, y - 2];
            return half.A == 0 ? half : x >= from && x <= to ? 'K' : x == from - 1 || x == to + 1 ? 'a' : half;
        });
    }

    static Canvas Struck(Canvas slice)
    {
        const string beam = "EQWWQE";
        for (int y = 0; y < 16; y++)
            for (int x = 0; x < beam.Length; x++) slice[9 + x, y] = beam[x];
        // Rows 13 and 14 spare the beam's columns 9 to 14, while rows 15 and 16 run across its
        // end. In row 13, half 7 spans columns 5 to 18, with 'C' from 8 to 15 except where the
        // beam stays.
        foreach (var (y, half, color) in new[] { (13, 7, 'F'), (14, 8, 'Y'), (15, 8, 'Y'), (16, 7, 'F') })
            for (int x = 12 - half; x < 12 + half; x++)
                if (x is < 9 or > 14 || y > 14) slice[x, y] = Math.Abs(x - 11.5) < half - 3 ? 'C' : color;
        return slice;
    }

    static Pixel ColorOf(Canvas textures, string ground, int x, int y)
    {
        // Textures lie in squares of 64 in the order of Kinds: with 4 slots, kind 5 starts at (64,
        // 64). x and y must stay below 64, or they reach into a neighbour.
        int kind = Array.FindIndex(GroundTextures.Kinds, k => k.Name == ground), slots = textures.Width / 64;
        return textures[kind % slots * 64 + x, kind / slots * 64 + y] with { A = 255 };
    }

    // A hole in the meadow: the deeper it is, the more of its back wall is seen
    static Canvas Pit(Canvas textures, string ground, int depth)
    {
        const int top = 6, bottom = 15;
        var icon = Slice(textures, Meadow, "cb", null);
        for (int y = top; y <= bottom; y++)
        {
            // Insets of 5 and 4 at both ends round the corners. With depth 5, rows 7 to 10 are
            // wall, row 11 its lower edge, and the floor starts at row 12.
            int left = 3 + Math.Max(0, top + 2 - y) + Math.Max(0, y - bottom + 2), wall = top + depth - y;
            for (int x = left; x < Size - left; x++)
            {
                bool rim = x == left || x == Size - 1 - left;
                icon[x, y] = y == top || rim ? 'a' : wall > 0 ? 'b' : wall == 0 ? 'a' : ColorOf(textures, ground, x, y);
            }
        }
        return icon;
    }

    // A rounded block of earth: its top side in the ground's own texture, its front 5 pixels high
    static Canvas Slice(Canvas textures, string ground, string front, Canvas? thing, int low = 0)
    {
        int top = 4 + low, edge = 16, bottom = 21;
        // Rounds the corners: the inset is 4, 2, then 1 from the top, and 2 and 3 in the last two
        // rows.
        int left(int y) => 1 + (y - top) switch { 0 => 3, 1 => 1, _ => 0 } + Math.Max(0, y - bottom + 2);
        var (east, south) = ground == "hill" ? (6, 27) : (21, 9);           // where hills have stones
        var icon = new Canvas(Size, Size);
        for (int y = top; y <= bottom; y++)
            for (int x = left(y); x < Size - left(y); x++)
            {
                var color = ColorOf(textures, ground, x + east, y + south);
                if (y > edge) color = front[y > edge + 2 ? 1 : 0];
                // On the meadow, 'n' hangs over the front in three of four columns; other grounds
                // get a blended edge one row higher instead.
                if (y == edge + 1 && ground == Meadow && x % 4 != 1) color = 'n';
                if (y == edge && ground != Meadow) color = Pixel.Mix(color, 'W', 0.45);
                // Row top itself becomes rim, so the blend goes one row below.
                if (y == top + 1) color = Pixel.Mix(color, 'W', 0.35);
                bool rim = x == left(y) || x == Size - 1 - left(y) || y == top || y == bottom;
                icon[x, y] = rim ? 'K' : color;
            }
        // Stamped after the rim, so the thing may rise above the block; its lowest row is 13, on
        // the top side.
        if (thing is not null) icon.Stamp(thing, 12 - thing.Width / 2, 14 - thing.Height);
        return icon;
    }
}
