/*
 * Paints the logo in layers from back to front: the island, the things behind the letters, the
 * letters with their shadow, the wake of the boat, and the things in front. Island computes the
 * land from a distance and noise, Letters builds the cliffs from a block drawing, and Populate
 * places sprites by their foot lines. Island and Populate also serve the icon, and Populate the
 * theatre's poster, so a change to them shows there too.
 */
namespace Artwork.Display;

/// <summary>The name of the game as cliffs on an island, with trees, houses and units.</summary>
static class Logo
{
    /// <summary>
    /// Foot is the picture row of the letters' lowest line, and it also decides which things stand
    /// behind them.
    /// </summary>
    const int Width = 256, Height = 118, Block = 3, Foot = 77;

    // What stands on the island: sprite, middle, foot line
    static readonly (string Sprite, int X, int Y)[] things =
    [
        ("tree/10", 42, 58), ("tree/1", 64, 53), ("tree/14", 86, 52), ("tree/4", 101, 54), ("crag/0", 140, 53), ("crag-snow/3", 159, 55),
        ("tree/6", 181, 54), ("tree/3", 200, 58), ("palm/1", 214, 65),
        ("bush/1", 34, 84), ("sheep/walk-side/0", 52, 90), ("sheep/walk-side/1", 68, 96), ("human/1/walk-down/0", 92, 90),
        ("human/0/walk-side/1", 110, 97), ("bush/0", 136, 92),
        ("pig/walk-side/0", 162, 94), ("chicken/walk-side/0", 180, 89), ("cactus/0", 203, 93), ("palm/0", 223, 81),
        ("fishing-boat/walk-side/0", 34, 113),
    ];

    /// <summary>
    /// The world's sprites are collected once, when Populate first needs them. Two sprites of the
    /// same name would make ToDictionary throw.
    /// </summary>
    static readonly Lazy<Dictionary<string, AtlasSprite>> world = new(() =>
    {
        var atlas = WorldSheet.Collect();
        Crags.AddTo(atlas);
        return atlas.Sprites.ToDictionary(s => s.Name);
    });

    public static Canvas Draw()
    {
        var picture = Island(Width, Height, new(Width / 2.0, 69), new(107, 40.0));
        // Called twice with opposite conditions, so that each thing is painted once, either before
        // the letters or after them.
        void stand(Func<int, bool> row) => Populate(picture, things.Where(t => row(t.Y)));
        stand(y => y < Foot);
        var letters = Letters();
        int left = (Width - letters.Width) / 2;
        // The shadow falls on the four rows under the letters, 78 to 81, one pixel to the right
        // and fainter in the lower two. It follows the letters' last row but one.
        for (int i = 1; i <= 4; i++)
            for (int x = 0; x < letters.Width; x++)
                if (!letters.IsClear(x, letters.Height - 2)) picture.Blend(left + x + 1, Foot + i, 'K', i < 3 ? 0.36 : 0.18);
        picture.Stamp(letters, left, Foot - letters.Height + 1);
        // A boat leaves its wake on the dark sea
        for (int i = 0; i < 26; i++)
            foreach (int side in new[] { -1, 1 })
                if (i % 5 != 3) picture[24 - i, 109 + side * (1 + i / 5)] = i < 8 ? 'W' : i < 16 ? '4' : '2';
        stand(y => y >= Foot);
        return picture;
    }

    /// <summary>Puts sprites of the world on a picture, each with its shadow: name, middle, foot line.</summary>
    public static void Populate(Canvas picture, IEnumerable<(string Sprite, int X, int Y)> things)
    {
        // Things with a lower foot line are painted later and cover those behind them; equal ones
        // keep the order of the list.
        foreach (var (name, x, y) in things.OrderBy(t => t.Y))
        {
            var sprite = world.Value[name];
            // A third of the painted width, within 3 and 8: a sprite 12 wide gives 4, one 30 wide
            // gives 8.
            var shadow = Canvas.Shadow(Math.Clamp(sprite.Canvas.Trimmed().Width / 3, 3, 8));
            picture.Shine(shadow, x - shadow.Width / 2 + 1, y - shadow.Height / 2 - 1);
            // The pivot column comes to x, and with a PivotY of 0 the lowest row of the sprite
            // lies on y - 1.
            picture.Stamp(sprite.Canvas, x - sprite.PivotX, y - sprite.Canvas.Height + sprite.PivotY);
        }
    }

    /// <summary>The land gets lower from the middle outwards, with a ragged coast: grass, sand, foam, shallows, deep water.</summary>
    public static Canvas Island(int width, int height, (double X, double Y) middle, (double X, double Y) radius)
    {
        var grass = GroundTextures.Draw('G');
        var sand = GroundTextures.Draw('s');
        // Falls from 1.16 in the middle by 1 for each radius. Without the noise the grass ends at
        // 0.8 radii and the last water at 1.09, so the island reaches a little beyond its radius.
        double land(double x, double y) => 1.16 - Math.Sqrt(Math.Pow((x - middle.X) / radius.X, 2) + Math.Pow((y - middle.Y) / radius.Y, 2))
            + 0.16 * (Chance.Smooth(x / 13, y / 9, 3) - 0.5) + 0.08 * (Chance.Smooth(x / 4, y / 4, 4) - 0.5);
        return new Canvas(width, height).Paint((x, y, _) => land(x, y) switch
        {
            > 0.36 => grass[x % 64, y % 64],
            > 0.34 => 'n',
            > 0.25 => sand[x % 64, y % 64],
            > 0.235 => 'x',
            > 0.215 => 'W',
            > 0.185 => '5',
            > 0.15 => '4',
            > 0.11 => '3',
            > 0.07 => '2',
            _ => Pixel.Clear,
        });
    }

    static Canvas Letters()
    {
        // A remark starts with a single "#", so a row of blocks that starts with a solid one must
        // start with two.
        string[] blocks = [.. Files.Lines("logo.txt").Where(l => l.Length > 0 && l[0] != '#' || l.StartsWith("##"))];
        bool solid(int x, int y) => y >= 0 && y < blocks.Length && x >= 0 && x < blocks[y].Length && blocks[y][x] == '#';
        // Each character becomes 3 x 3 pixels inside a margin of one. The first row sets the width
        // and must be as long as the longest.
        var shape = new Canvas(blocks[0].Length * Block + 2, blocks.Length * Block + 2).Paint((px, py, _) =>
        {
            // Floor puts the margin at pixel 0 into block -1, where a plain integer division would
            // give block 0.
            int x = (int)Math.Floor((px - 1) / (double)Block), y = (int)Math.Floor((py - 1) / (double)Block);
            int dx = Math.Sign((px - 1 + Block) % Block - 1), dy = Math.Sign((py - 1 + Block) % Block - 1);
            // Only the four corner pixels of a block depend on its neighbours; dx and dy tell
            // which corner it is.
            if (dx == 0 || dy == 0) return solid(x, y) ? 'd' : Pixel.Clear;
            // Outer corners lose a pixel, inner ones gain one
            bool side = solid(x + dx, y), end = solid(x, y + dy);
            return (solid(x, y) ? side || end || solid(x + dx, y + dy) : side && end) ? 'd' : Pixel.Clear;
        });
        // Grass grows wherever the sky is above, the earth below it is layered and lit from the left
        var letters = new Canvas(shape.Width, shape.Height).Paint((x, y, _) =>
        {
            if (shape.IsClear(x, y)) return Pixel.Clear;
            // Counts the painted pixels straight above, up to 9. The top margin is always clear,
            // so the count ends inside the picture.
            int depth = 0;
            while (depth < 9 && !shape.IsClear(x, y - depth - 1)) depth++;
            int blade = 3 + (int)(Chance.At(x, 0, 5) * 2.4);
            // With a blade of 3 the rows from the top are q, p, n, then b as the shadow under the
            // grass; longer blades put o before the n.
            if (depth < blade) return depth == 0 ? 'q' : depth == 1 ? 'p' : depth == blade - 1 ? 'n' : 'o';
            if (depth == blade) return 'b';
            if (shape.IsClear(x - 1, y)) return 'x';
            if (shape.IsClear(x + 1, y) || shape.IsClear(x, y + 1)) return 'b';
            if (Chance.At(x / 2, y, 6) > 0.93) return 'x';
            return Chance.Smooth(x / 5.0, y / 2.5, 7) > 0.62 ? 'c' : 'd';
        });
        return letters.Outlined().Outlined();
    }
}
