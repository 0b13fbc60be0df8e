namespace Artwork.Display;

/// <summary>Draws panels, buttons and signs, and an icon for each tool.</summary>
public static class DisplaySheet
{
    const int IconSize = 24;

    static readonly string[] patches = ["panel", "slot", "slot-on", "tab", "tab-on", "tip", "button", "button-pressed", "button-good", "field", "bar", "bar-fill"];

    static readonly string[] signs =
    [
        "coin", "menu", "bolt", "tab-land", "tab-life", "tab-nature", "tab-boom", "tab-info", "up", "brush", "bomb", "glass", "knob", "lock", "close", "check", "prohibited",
        "arrow-left", "disk", "folder", "globe", "gear", "speaker", "warning", "house",
    ];

    // Tools that show an object or a sign: the grid, and how it is recoloured
    static readonly (string Tool, string Grid, string Recolour)[] objects =
    [
        ("pig", "pig", ""), ("chicken", "chicken", ""), ("sheep", "sheep", ""), ("wolf", "wolf", ""), ("bear", "bear", ""), ("human", "down0", ""), ("zombie", "zombie", ""),
        ("ancient-cockroach", "cockroach", ""), ("acid-slime", "slime", ""), ("zombie-house", "tomb", ""), ("healing", "heal", ""), ("madness", "madness", ""),
        ("zombie-virus", "virus", ""), ("blessing", "bless", ""), ("cursing", "curse", ""), ("accelerating", "fast", ""), ("decelerating", "slow", ""),
        ("finger", "finger", ""), ("bucket", "bucket", ""), ("sickle", "sickle", ""), ("axe", "axe", ""), ("demolition", "hammer", ""), ("plant-seeds", "seeds", ""),
        ("rain", "rain", ""), ("acid-rain", "rain", "3B2A4CvpVnWq"), ("lava-rain", "rain", "3F2E4YvSVRWT"), ("volcano", "volcano", ""), ("freezing", "snow", ""), ("heat", "sun", ""),
        ("fire", "fire0", ""), ("lightning", "lightning", ""), ("bush", "bushBerry", ""), ("cactus", "cactus", ""), ("christmas-tree", "pineSnow", ""),
        ("tree", "oak3", ""), ("palm", "palm", ""), ("plague", "plague", ""), ("napalm-bomb", "bomb", "SXTLRDWY"), ("death", "scythe", ""), ("earthquake", "quake", ""),
        ("meteorite", "meteor", ""), ("laser-ray", "laser", ""), ("grenade", "grenade", ""), ("mega-bomb", "bomb", ""),
    ];

    // Tools that show a slice of ground: its kind in the ground textures, the two colours of its front, and what stands on it
    static readonly (string Tool, int Kind, string Front, string? Thing)[] grounds =
    [
        ("deep-ocean", 0, "10", null), ("ocean", 1, "21", null), ("shallow-water", 2, "43", null), ("sand", 8, "xd", "star"), ("ground-plain", 15, "cb", null),
        ("ground-forest", 16, "ba", null), ("hill", 17, "sr", null), ("rock", 18, "SR", "crag-mini"),
    ];

    public static void Draw()
    {
        var grids = Grid.Load("ui.txt", "widgets.txt", "icons.txt", "trees.txt", "plants.txt", "animals.txt", "people.txt", "effects.txt", "motifs.txt");
        var atlas = new Atlas("ui", 512);
        foreach (string name in patches) atlas.AddPatch(name, grids[name].Draw());
        foreach (string name in signs) atlas.Add(name, grids[name].Draw(), 0);
        atlas.Add("arrow-right", new Canvas(grids["arrow-left"].Width, grids["arrow-left"].Height).Stamp(grids["arrow-left"].Draw(), 0, 0, flipped: true), 0);

        var ground = GroundSheets.DrawNear();
        void icon(string tool, Canvas picture) => atlas.Add("tool/" + tool, picture, 0);
        foreach (var (tool, grid, recolour) in objects) icon(tool, Centred(grids[grid].Draw(recolour)));
        foreach (var (tool, kind, front, thing) in grounds) icon(tool, Slice(ground, kind, front, thing is null ? null : grids[thing].Draw()));
        icon("up", Slice(ground, 13, "cb", null, low: 6).Stamp(grids["up"].Draw(), 6, 0));
        icon("down", Slice(ground, 13, "cb", null, low: 6).Stamp(grids["up"].Draw("CQqQpEoX").UpsideDown(), 6, 1));
        icon("select-human", Centred(grids["down0"].Draw()).Stamp(grids["lens"].Draw(), 14, 14));
        icon("select-settlement", Centred(grids["house"].Draw()).Stamp(grids["lens"].Draw(), 14, 14));
        atlas.Add("logo", Logo.Draw(), 0);
        atlas.Write();
    }

    static Canvas Centred(Canvas thing)
    {
        // Taller things lose their foot, not their crown
        var icon = new Canvas(IconSize, IconSize);
        return icon.Stamp(thing, (IconSize - thing.Width) / 2, Math.Max(0, (IconSize - thing.Height) / 2));
    }

    // A rounded block of earth: its top side in the ground's own texture, its front 5 pixels high
    static Canvas Slice(Canvas textures, int kind, string front, Canvas? thing, int low = 0)
    {
        int top = 4 + low, edge = 16, bottom = 21, slots = textures.Width / 64;
        int left(int y) => 1 + (y - top) switch { 0 => 3, 1 => 1, _ => 0 } + Math.Max(0, y - bottom + 2);
        var icon = new Canvas(IconSize, IconSize);
        for (int y = top; y <= bottom; y++)
            for (int x = left(y); x < IconSize - left(y); x++)
            {
                var color = textures[kind % slots * 64 + x + 21, kind / slots * 64 + y + 9] with { A = 255 };
                if (kind < 3) color = Palette.Of(y % 4 == 1 && (x + y) % 7 < 3 ? "235"[kind] : "124"[kind]);
                if (y > edge) color = Palette.Of(front[y > edge + 2 ? 1 : 0]);
                if (y == edge + 1 && kind == 13 && x % 4 != 1) color = Palette.Of('n');
                if (y == edge && kind != 13) color = Pixel.Mix(color, Palette.Of('W'), 0.45);
                if (y == top + 1) color = Pixel.Mix(color, Palette.Of('W'), 0.35);
                bool rim = x == left(y) || x == IconSize - 1 - left(y) || y == top || y == bottom;
                icon[x, y] = rim ? Palette.Of('K') : color;
            }
        if (thing is not null) icon.Stamp(thing, 12 - thing.Width / 2, 14 - thing.Height);
        return icon;
    }
}
