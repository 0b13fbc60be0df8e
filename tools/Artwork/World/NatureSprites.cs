/*
 * Fills an atlas with plants and boulders, some drawn by hand in grids and the others grown by
 * code. AddTo runs AddPlants, which adds the upright variants first and then derives further
 * sprites from them: swaying and snowy ones here, falling and cut ones through Falling. The
 * derived steps look up their sources by name among the sprites that the atlas already holds, so
 * the order of the calls decides which plants get which versions.
 */
using static Artwork.World.Plants;

namespace Artwork.World;

/// <summary>Plants and boulders. Variants may only be added, because saved worlds store their numbers.</summary>
public static class NatureSprites
{
    // Leaves from dark to light
    const string Oak = "mmnnoopq", Dark = "llmmmnno", Birch = "noooppqq", Autumn = "XXLLFFYY", Blossom = "PPPQQQWW";

    public static void AddTo(Atlas atlas)
    {
        AddPlants(atlas, Grid.Load("plants.txt"));
        AddBoulders(atlas, "boulder", isSnowy: false, "SsTsUtWz");
        // The recolouring for snow leaves out the pair Wz, so whatever is painted in W stays as it
        // is.
        AddBoulders(atlas, "boulder-snow", isSnowy: true, "SsTsUt");
    }

    static void AddPlants(Atlas atlas, Dictionary<string, Grid> grids)
    {
        void add(string name, params Canvas[] variants)
        {
            // The number in the name is the place in the argument list: Pine(20, 30, 1), the fifth
            // tree, becomes tree/4. A new variant has to go to the end, or the numbers after it
            // shift.
            for (int i = 0; i < variants.Length; i++) atlas.AddStanding($"{name}/{i}", variants[i]);
        }
        // The slash keeps "tree" from finding "tree-…" names. Snowy sprites do count as calm once
        // they exist. The result is an array, so callers can add to the atlas while they walk
        // through it.
        AtlasSprite[] calm(string name) => [.. atlas.Sprites.Where(s => s.Name.StartsWith(name + "/") && !s.Name.EndsWith("/sway"))];
        void addSnowy(string name)
        {
            foreach (var green in calm(name))
                atlas.Add(green.Name + "/snow", UnderSnow(green.Canvas), green.PivotX, green.PivotY);
        }
        void addSwaying(string name, params Canvas[] variants)
        {
            add(name, variants);
            // Relies on add having just appended these variants at the end of the atlas. The
            // swaying picture is a pixel wider on its right side only, so the pivot still marks
            // the same foot.
            foreach (var calm in atlas.Sprites.TakeLast(variants.Length).ToArray())
                atlas.Add(calm.Name + "/sway", InWind(calm.Canvas), calm.PivotX, calm.PivotY);
        }

        addSwaying("tree",
            LeafTree(26, 29, 20.6, Oak, 4), LeafTree(24, 27, 18.6, Oak, 9), LeafTree(20, 24, 16, Oak, 15), LeafTree(24, 28, 19.2, Dark, 22),
            Pine(20, 30, 1), Pine(18, 26, 7, tiers: 3), LeafTree(22, 26, 17.8, Autumn, 31, 'D'), LeafTree(22, 26, 17.8, Blossom, 35, 'D'),
            Pine(22, 33, 1, tiers: 5), LeafTree(22, 30, 20, Dark, 302), LeafTree(26, 29, 20.6, Oak, 105), Pine(18, 26, 3, tiers: 3),
            LeafTree(22, 25, 17, Oak, 107), LeafTree(24, 28, 19, Dark, 308), LeafTree(20, 31, 21, Oak, 203), Pine(20, 30, 5),
            LeafTree(18, 31, 21, Birch, 302, bark: "WUT"), LeafTree(24, 25, 17, "mnnooopp", 308, fruit: 'E'),
            LeafTree(18, 29, 19, Birch, 306, bark: "WUT"), Pine(22, 33, 4, tiers: 5));
        addSwaying("christmas-tree",
            Pine(18, 27, 3, snow: .4), Pine(20, 31, 5, snow: .55), Pine(18, 26, 1, snow: .5, tiers: 3),
            Decorated(Pine(20, 30, 2, snow: .35)));
        addSwaying("palm", grids["palm"].Draw(), Palm(28, 27, 4, 0, hasNuts: true), Palm(26, 22, -2, 1), Palm(30, 31, 5, 3, hasNuts: true));
        add("cactus", grids["cactus"].Draw(), grids["cactus-pear"].Draw(), grids["cactus-ball"].Draw(), grids["cactus-young"].Draw());
        // The character after the seed is the fruit here, but the rim in LeafTree, as the two
        // order their optional parameters differently.
        add("bush",
            Bush(15, 12, "mnnoopq", 61), Bush(15, 12, "mmnnoop", 64, 'E'), Bush(15, 12, "mnnoopq", 69, 'Q'), Bush(19, 13, "mmnnoop", 3),
            Bush(13, 13, "llmmnno", 2, 'N'));
        // Has to come before the loop below, which thereby hands the snowy plants to Falling too.
        // Christmas trees are left out, since Pine has already painted snow on them.
        foreach (string name in new[] { "tree", "palm", "cactus", "bush" }) addSnowy(name);
        foreach (string name in new[] { "tree", "christmas-tree", "palm", "cactus", "bush" })
            foreach (var plant in calm(name)) Falling.AddPlant(atlas, plant);
        add("straw", grids["straw"].Draw(), grids["straw-thick"].Draw());
        add("burnt-tree", grids["burnt-young"].Draw(), grids["burnt-oak"].Draw(), grids["burnt-pine"].Draw());

        // Two rows of plants fill a garden bed. Older saves know only the first two variants, sprouts and ripe ears
        Canvas field(string grid, string recolour = "") => new Canvas(16, 15)
            .Stamp(grids[grid], 0, 8 - grids[grid].Height, recolour)
            .Stamp(grids[grid], 0, 15 - grids[grid].Height, recolour, flipped: true);
        add("wheat", field("wheat-sprouts"), field("wheat"), field("wheat-young"), field("wheat", "zqypxo"));
        foreach (var wheat in calm("wheat")) Falling.AddCut(atlas, wheat, row: 7);
        foreach (var straw in calm("straw")) Falling.AddCut(atlas, straw, row: 8);
    }

    // A gust pushes the upper half of the crown a pixel aside
    static Canvas InWind(Canvas tree) =>
        new Canvas(tree.Width + 1, tree.Height).Paint((x, y, _) => tree[y < tree.Height * .42 ? x - 1 : x, y]);

    // Snow lies on the lit upper side of every clump of leaves
    static Canvas UnderSnow(Canvas plant)
    {
        const string leaves = "lmnopqXLFYPQW";
        int light(Pixel p) => p.R * 3 + p.G * 5 + p.B;
        bool isLeaf(int x, int y) => leaves.Any(l => plant[x, y] == l);
        var tones = Enumerable.Range(0, plant.Width * plant.Height).Where(i => isLeaf(i % plant.Width, i / plant.Width))
            .Select(i => light(plant[i % plant.Width, i / plant.Width])).Order().ToArray();
        // Thresholds come from the plant's own leaves, so dark and light kinds both get snow: of
        // 200 leaf pixels, tones[100] and tones[140] count. A plant without any leaf colour would
        // fail here.
        int snow = tones[(int)(tones.Length * .5)], bright = tones[(int)(tones.Length * .7)];
        return new Canvas(plant.Width, plant.Height).Paint((x, y, _) =>
        {
            var color = plant[x, y];
            // Wood, and leaves with nothing right above or below them, keep their colour, so the
            // upper and lower outline stays visible round the snow.
            if (!isLeaf(x, y) || plant.IsClear(x, y - 1) || plant.IsClear(x, y + 1)) return color;
            bool isTop = plant.IsClear(x, y - 2) || plant.IsClear(x, y - 3);
            // Both comparisons are strict: leaves that share the tone of a threshold don't pass
            // it, so a plant with few tones may get less snow than the shares suggest.
            return light(color) > bright || isTop ? 'W' : light(color) > snow ? 'v' : color;
        });
    }

    // Boulders of the hills
    static void AddBoulders(Atlas atlas, string name, bool isSnowy, string stone)
    {
        // Both sets use the same sizes and numbers, so boulder/1 and boulder-snow/1 differ only in
        // snow and colours.
        atlas.AddStanding(name + "/0", Crags.Draw(17, 14, 3, isSnowy, (5, 4, 4), (9, 1, 5)).Recoloured(stone));
        atlas.AddStanding(name + "/1", Crags.Draw(12, 10, 8, isSnowy, (6, 1, 5)).Recoloured(stone));
        atlas.AddStanding(name + "/2", Crags.Draw(20, 12, 5, isSnowy, (5, 4, 4), (13, 1, 6)).Recoloured(stone));
    }
}
