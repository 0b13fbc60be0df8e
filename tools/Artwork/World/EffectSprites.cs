/*
 * Fills the atlas with the pictures of effects, each under a name with its frame number behind a
 * slash. AddTo loads the hand-drawn grids once; its local functions then turn a name, a frame
 * count and a drawing rule into numbered entries. Rules either compute a picture, as those in
 * Effects do, or look up a grid by name, and FishPlace does both. Frame numbers follow from the
 * order of drawing, so reordering frames or names changes what a key shows.
 */
namespace Artwork.World;

/// <summary>Fire, blasts, weather, particles and signs.</summary>
public static class EffectSprites
{
    /// <summary>
    /// Each smoke name takes twice SmokeFrames: rim 3, for example, belongs to body 19.
    /// </summary>
    const int FlameFrames = 6, SmokeFrames = 16;

    static readonly string[] single =
    [
        "drop-water", "drop-acid", "drop-lava", "splash-water", "splash-acid", "splash-lava", "lava-ball", "grenade", "napalm-bomb",
        "mega-bomb",
    ];

    static readonly string[] signs = ["heal", "curse", "death", "bless", "fast", "slow", "mad", "plague", "hit"];

    public static void AddTo(Atlas atlas)
    {
        var grids = Grid.Load("particles.txt");
        void frames(string name, int count, Func<int, Canvas> draw)
        {
            for (int i = 0; i < count; i++) atlas.AddCentred($"{name}/{i}", draw(i));
        }
        // The position of a name becomes its frame number, so "ember" is stored as spark/3. A name
        // that is missing from the grids throws.
        void things(string name, params string[] names) => frames(name, names.Length, i => grids[names[i]].Draw());

        // Smoke has first the frames of its rim, then those of its body. Dust is older from the start, so it breaks up at once
        void smoke(string name, int from, int to, string shades = "TSR", double born = 0) => frames(name, SmokeFrames * 2, i =>
        {
            // The game shows the first frames only for a moment, in which the smoke swells into view
            double age = Math.Pow(i % SmokeFrames / (double)SmokeFrames, 1 / .7), swollen = 1 - .75 * Math.Exp(-age / .035);
            // For smoke-great the radius is 4 in frame 0, about 9.7 in frame 1 and 21.5 in frame
            // 8, when the swelling is long over.
            double radius = double.Lerp(from, to, Math.Sqrt(age)) * swollen;
            // Rim and body share a seed and so have the same lumps; otherwise they would not fit
            // together. Holes appear after age .42, which a born of .45 has already passed.
            return Effects.Smoke(radius, double.Lerp(born, 1, age), seed: from, isRim: i < SmokeFrames, shades);
        });

        for (int i = 0; i < 10; i++) atlas.Add($"shadow/{i}", Canvas.Shadow(i + 3));
        for (int i = 0; i < FlameFrames; i++)
        {
            atlas.Add($"fire-small/{i}", Effects.Flame(7, 9, i, FlameFrames, 1), pivotY: 1);
            atlas.Add($"fire/{i}", Effects.Flame(10, 16, i, FlameFrames, 2), pivotY: 1);
            atlas.Add($"fire-tall/{i}", Effects.Flame(13, 26, i, FlameFrames, 3), pivotY: 1);
        }

        // The count stands twice and must agree: Fireball divides by frames - 1, so only then does
        // the last frame reach age 1.
        frames("explosion-grenade", 9, i => Effects.Fireball(15, i, 9, 3));
        frames("explosion-bomb", 10, i => Effects.Fireball(21, i, 10, 5));
        frames("explosion-great", 10, i => Effects.Fireball(34, i, 10, 4));
        frames("explosion-napalm", 9, i => Effects.Fireball(18, i, 9, 7, "WzYYFFED"));
        frames("explosion-meteorite", 10, i => Effects.Fireball(20, i, 10, 9, "WzYFFED"));
        // The age rises with the fourth power: frame 5 of 12 is still at .24, having begun at .21.
        frames("flames", 12, i => Effects.Flames(20, i, 12, 5, "zYYFFXXXXD"));
        frames("flames-dark", 12, i => Effects.Flames(20, i, 12, 6, "YYFFXXXXDD"));
        frames("flames-great", 12, i => Effects.Flames(34, i, 12, 4, "zYFFFXXXXD"));
        smoke("smoke-great", 16, 25);
        smoke("smoke-large", 5, 16);
        // Lit folds need a radius above 8, which this smoke and the smaller ones below never
        // exceed.
        smoke("smoke", 3, 8);
        smoke("wisp", 1, 4);
        smoke("hearth-smoke", 1, 5, "WvV");
        smoke("dust-cloud", 2, 8, "zyx", born: .45);
        // Puffs break up from the start: whole, they would look like stones on the grass
        void puff(string name, int count, double from, double growth, string shades) =>
            frames(name, count, i => Effects.Puff(from + i * growth, .46 + i * .46 / count, seed: count, shades));
        puff("steam", 7, 3.5, .9, "WvV");
        puff("dust", 6, 3, 1, "zyx");
        puff("thud", 7, 2.5, .65, "zyx");
        puff("snow-thud", 7, 2.5, .65, "WvV");
        puff("plague-cloud", 6, 3, .8, "CBA");
        frames("heat", 4, Effects.Shimmer);
        frames("sweep", 4, i => Person.Sweep(i, 0));
        frames("sweep-up", 4, i => Person.Sweep(i, 90));
        frames("sweep-down", 4, i => Person.Sweep(i, -90));
        frames("cloud", 6, i => Effects.Cloud(9 + i * 3, i + 11));
        frames("meteorite", 3, Effects.Meteorite);
        // The ray's width repeats every 40 rows. As 240 is six times that, rays set end to end
        // join without a step.
        frames("laser-ray", 4, i => Effects.Ray(240, i));
        frames("laser-tip", 4, Effects.RayTip);
        frames("laser-light", 2, Effects.RayLight);
        frames("laser-glow", 3, Effects.Glow);
        for (int i = 0; i < 4; i++)
        {
            atlas.Add($"lightning/{i}", Effects.Lightning(150, i + 1));
            // The same seed gives the same path as the thick bolt, only without branches.
            atlas.Add($"lightning-thin/{i}", Effects.Lightning(150, i + 1, isThin: true));
        }
        frames("strike", 3, Effects.Glow);

        things("snowflake", "flake0", "flake1", "flake2");
        things("seed", "seed0", "seed1");
        things("spray", "spray0", "spray1");
        things("leaf", "leaf0", "leaf1", "leaf2");
        things("spark", "spark0", "spark1", "spark2", "ember");
        things("acid-bubble", "acid-bubble0", "acid-bubble1", "acid-bubble2", "acid-bubble3");
        things("clod", "clod0", "clod1", "clod2");
        things("ripple", "ripple0", "ripple1");
        things("ripple-wide", "ripple-wide0", "ripple-wide1");
        // The arrow flies to the right, from steep up to steep down
        frames("arrow", 5, i => i < 2 ? grids[$"arrow{2 - i}"].Draw().UpsideDown() : grids[$"arrow{i - 2}"].Draw());
        frames("fish-place/0", 4, i => FishPlace(grids, i));
        foreach (string thing in single) things(thing, thing);
        foreach (string sign in signs) things("sign-" + sign, sign);
    }

    // Three fish swim in a ring; now and then one jumps
    static Canvas FishPlace(Dictionary<string, Grid> grids, int frame)
    {
        var place = new Canvas(36, 24).Paint((x, y, _) =>
        {
            double distance = Math.Pow((x + .5 - 18) / 17, 2) + Math.Pow((y + .5 - 14) / 9, 2);
            // One block in four is left out, and the gaps move on with each frame, back to the
            // start after four.
            return distance is > .84 and <= 1 && (x / 3 + y / 2 + frame) % 4 != 0 ? '5' : Pixel.Clear;
        });
        for (int i = 0; i < 3; i++)
        {
            // A frame turns the ring by 30 degrees. After four, each fish is where the next one
            // began, so the loop closes.
            double angle = (i + frame / 4.0) * Math.Tau / 3;
            // A negative sine is the upper half of the ring, where the fish swim to the right.
            place.Stamp(grids["fish-shadow"], 14 + (int)(Math.Cos(angle) * 9), 11 + (int)(Math.Sin(angle) * 5),
                flipped: Math.Sin(angle) < 0);
        }
        // The jump goes from right to left: a splash at the right as the fish leaves, then one at
        // the left in frame 2.
        if (frame == 1) place.Stamp(grids["fish-jump0"], 14, 3).Stamp(grids["splash-water"], 21, 10);
        if (frame == 2) place.Stamp(grids["fish-jump1"], 10, 4).Stamp(grids["splash-water"], 7, 10);
        return place;
    }
}
