namespace Artwork.World;

/// <summary>Draws what comes and goes: blasts, smoke, clouds, lightning.</summary>
public static class Effects
{
    /// <summary>
    /// A ball of fire that billows, cools from its rims, and is gone where it has cooled. Many of them are an explosion.
    /// </summary>
    /// <param name="heat">From hot to cool.</param>
    public static Canvas Fireball(int radius, int frame, int frames, int seed, string heat = "WWzYFED")
    {
        // The flash is larger than the fire, so that no ground is seen between the balls
        double flash = frame switch { 0 => 1.5, 1 => 1.3, 2 => 1.1, _ => 1 };
        return Ball(radius, frame, frame / (double)(frames - 1), flash, seed, heat, cooling: .3, boiling: 0);
    }

    /// <summary>
    /// A ball for explosions that join a fire. It never flashes: it begins as bright as that fire, yellow in its middle and red at its
    /// rims, and burns for half its life before it cools.
    /// </summary>
    public static Canvas Flames(int radius, int frame, int frames, int seed, string heat)
    {
        double age = double.Lerp(.21, 1, Math.Pow(frame / (frames - 1.0), 4));
        return Ball(radius, frame, age, 1.1, seed, heat, cooling: .6, boiling: .3);
    }

    /// <param name="cooling">How much cooler each lump is at its rim than in its middle.</param>
    /// <param name="boiling">How much hotter and cooler spots differ that rise through it.</param>
    static Canvas Ball(int radius, int frame, double age, double swollen, int seed, string heat, double cooling, double boiling)
    {
        double grown = radius * (.74 + .26 * Math.Sqrt(age)) * swollen;
        // A large ball breaks into large clumps
        double clump = Math.Max(1, radius / 11.0);
        int size = radius * 3, middle = size / 2;
        var lumps = Enumerable.Range(0, 9).Select(i =>
        {
            double angle = i * Math.Tau / 8 + Chance.At(i, 1, seed) * .7, away = i == 8 ? 0 : grown * (.5 + age * .16);
            double thin = age < .7 ? 1 : 1 - (age - .7) * (1 + Chance.At(i, 3, seed));
            return (X: Math.Cos(angle) * away, Y: Math.Sin(angle) * away * .9,
                Radius: Math.Max(.1, grown * (i == 8 ? .62 : .36 + Chance.At(i, 2, seed) * .2) * thin),
                Warm: (Chance.At(i, 4, seed) - .5) * .3);
        }).OrderBy(lump => lump.Y).Reverse().ToArray();
        return new Canvas(size, size).Paint((x, y, _) =>
        {
            double dx = x + .5 - middle, dy = y + .5 - middle;
            double rough = (Chance.Smooth(x / 2.5 / clump, y / 2.5 / clump, seed + frame) - .5) * .3;
            foreach (var lump in lumps)
            {
                double lx = (dx - lump.X) / lump.Radius, ly = (dy - lump.Y) / lump.Radius, off = lx * lx + ly * ly;
                if (off + rough > 1) continue;
                // Hottest in the middle of each lump and low down, where the fire still feeds it
                double warmth = 1.22 - age * 1.75 - off * cooling + dy / grown * .12 + lump.Warm + rough * .3;
                warmth += (Chance.Smooth(x / 3.2 / clump + 40, y / 2.6 / clump + frame * .35, seed) - .5) * boiling;
                // In the end the ball tears into shreds: a whole lump that has shrunk would be a red disc
                if (age > .35) warmth += (Chance.Smooth(x / 3.8 / clump + 20, y / 2.6 / clump + age * 4, seed) - .6) * (age - .35) * 3.2;
                return warmth > 0 || age < .3 ? heat[Math.Clamp((int)((1 - warmth) * heat.Length), 0, heat.Length - 1)] : Pixel.Clear;
            }
            return Pixel.Clear;
        });
    }

    /// <summary>A tongue of fire with a round foot that sways and licks, white in its belly. Its frames are a loop.</summary>
    public static Canvas Flame(int width, int height, int frame, int frames, int seed)
    {
        const double cool = 2.5;                    // pixels from the ground up to its full heat
        double foot = Math.Min(3.5, height * .22);  // and up to its full width
        double turn = Math.Tau * frame / frames, middle = width / 2.0 + 1;
        // The main tongue and a lower one beside it take turns in growing
        (double X, double Wide, double High, double Phase)[] tongues =
        [
            (0, width * .36, height * (.86 + .14 * Math.Sin(turn + seed)), turn),
            (width * (seed % 2 == 0 ? .24 : -.24), width * .26, height * (.56 + .2 * Math.Sin(turn + seed + 2.6)), turn + 2),
        ];
        return new Canvas(width + 2, height + 2).Paint((x, y, _) =>
        {
            double best = 0, up = height + 1 - y - .5;
            foreach (var tongue in tongues)
            {
                double rise = up / tongue.High;
                if (rise is < 0 or > 1) continue;
                // Waves run upwards and get wider; the belly sits low
                double sway = Math.Sin(tongue.Phase - rise * 4.2) * rise * width * .17;
                double belly = tongue.Wide * Math.Pow(1 - rise, .72) * (.62 + 1.25 * Math.Sqrt(rise) * (1 - rise))
                    * Math.Sqrt(Math.Min(1, up / foot));
                double off = Math.Abs(x + .5 - middle - tongue.X * (1 - rise * .6) - sway) / Math.Max(.5, belly + .35);
                if (off < 1) best = Math.Max(best, 1.18 - off * .78 - rise * .62 - Math.Max(0, cool - up) * .13);
            }
            return best <= 0 ? Pixel.Clear : best > .92 ? 'W' : best > .8 ? 'z' : best > .5 ? 'Y' : best > .25 ? 'F' : 'E';
        });
    }

    /// <summary>
    /// One half of a puff of smoke: its rim or its body. The game draws the rims of many puffs and then all their bodies, so that they melt
    /// into one mass with one lit side. Smoke never gets thin, but breaks up from its rim.
    /// </summary>
    /// <param name="age">From 0 to 1, when nothing is left.</param>
    /// <param name="shades">In the light, the body, in the shade.</param>
    public static Canvas Smoke(double radius, double age, int seed, bool isRim, string shades)
    {
        const double whole = .42;   // the part of its life before holes appear
        const double leastForFolds = 8, leastForTwo = 12;
        double eaten = Math.Max(0, (age - whole) / (1 - whole)), hole = 2.6 + radius * .16;
        var lumps = Enumerable.Range(0, 7).Select(i =>
        {
            double angle = i * Math.Tau / 6 + Chance.At(i, 1, seed) * .6, away = i == 6 ? 0 : radius * .58;
            return (X: Math.Cos(angle) * away, Y: Math.Sin(angle) * away * .85,
                Radius: radius * (i == 6 ? .7 : .34 + Chance.At(i, 2, seed) * .2));
        }).ToArray();
        double inside(double x, double y) =>
            lumps.Max(lump => 1 - Math.Sqrt((x - lump.X) * (x - lump.X) + (y - lump.Y) * (y - lump.Y)) / lump.Radius);
        bool isSmoke(double x, double y)
        {
            double depth = inside(x, y);
            return depth > 0 && depth + Chance.Smooth(x / hole + 50, y / hole * 1.3 + 50, 7) * .8 >= eaten * 1.7;
        }
        // The upper left edge of a lump within the puff
        bool isCrescent(double x, double y, double right, double down, double size)
        {
            double dx = x / radius - right, dy = y / radius - down, wide = Math.Max(.08, .9 / radius);
            return dx * dx + dy * dy < size * size && Math.Pow(dx - wide, 2) + Math.Pow(dy - wide * 1.4, 2) > size * size;
        }
        int middle = (int)(radius * 1.4) + 2;
        return new Canvas(middle * 2, middle * 2).Paint((i, j, _) =>
        {
            double x = i + .5 - middle, y = j + .5 - middle;
            double aside = radius * .13, up = radius * .2;
            if (isRim) return isSmoke(x + aside, y + up) ? shades[0] : isSmoke(x - aside, y - up) ? shades[2] : Pixel.Clear;
            return !isSmoke(x, y) ? Pixel.Clear : radius > leastForFolds && isCrescent(x, y, .2, .2, .62)
                || radius > leastForTwo && isCrescent(x, y, -.25, .45, .36) ? shades[0] : shades[1];
        });
    }

    /// <summary>A whole puff, its body over its rim, for dust and steam: they don't melt into one mass.</summary>
    public static Canvas Puff(double radius, double age, int seed, string shades) =>
        Smoke(radius, age, seed, isRim: true, shades).Stamp(Smoke(radius, age, seed, isRim: false, shades), 0, 0);

    public static Canvas Cloud(int radius, int seed)
    {
        var lumps = Enumerable.Range(0, 7).Select(i => (
            X: (i - 3) * radius * .62 + (Chance.At(i, 1, seed) - .5) * radius * .5,
            Y: -Chance.At(i, 2, seed) * radius * .45 * (1 - Math.Abs(i - 3) / 4.0),
            Radius: radius * (.75 - Math.Abs(i - 3) * .13 + Chance.At(i, 3, seed) * .16))).ToArray();
        int half = (int)(radius * 3.2), top = (int)(radius * 1.5);
        bool isCloud(int x, int y) =>
            y < radius * .42 && lumps.Any(l => Math.Sqrt(Math.Pow(x - l.X, 2) + Math.Pow((y - l.Y) * 1.25, 2)) < l.Radius);
        return new Canvas(half * 2, top + radius).Paint((i, j, _) =>
        {
            int x = i - half, y = j - top;
            if (!isCloud(x, y)) return Pixel.Clear;
            // Each lump has a soft shade where it leans on the next
            var lump = lumps.Last(l => Math.Sqrt(Math.Pow(x - l.X, 2) + Math.Pow((y - l.Y) * 1.25, 2)) < l.Radius);
            double light = -((x - lump.X) * .55 + (y - lump.Y) * .85) / lump.Radius;
            return !isCloud(x, y + 3) ? 'V' : !isCloud(x + 2, y + 6) || light < -.42 ? 'v' : 'W';
        }).Trimmed();
    }

    /// <summary>A bolt that begins and ends in its middle column, so that others can stand on it.</summary>
    /// <param name="isThin">Without branches and with a darker rim: many of them hardly change the light.</param>
    public static Canvas Lightning(int height, int seed, bool isThin = false)
    {
        var bolt = new Canvas(41, height);
        double x = 20;
        for (int y = height - 1, step = 0; y >= 0; y--, step++)
        {
            // The bolt turns every few pixels, but always comes back to the column of its foot
            double turn = (Chance.At(step / 5, 1, seed) - .5) * 3 - (x - 20) * Math.Max(.06, 2.0 / (y + 1));
            x = Math.Clamp(x + turn, 4, 36);
            for (int i = 0; i <= Math.Abs(turn) + 1; i++) bolt[(int)(x - Math.Sign(turn) * i), y] = 'W';
            if (isThin || step % 23 != 16 || step > height - 20) continue;
            double branch = x, way = Chance.At(step, 2, seed) > .5 ? 1.1 : -1.1;
            for (int i = 0; i < 13; i++)
            {
                branch += way * (Chance.At(i / 3, step, seed) + .2);
                bolt[(int)branch, y + i] = 'C';
                bolt[(int)(branch + way), y + i] = 'Y';
            }
        }
        return bolt.Outlined(isThin ? 'F' : 'Y').Cut(1, 1, bolt.Width, height);
    }

    /// <summary>A straight ray, white in its middle, with a red rim. It gets wide and narrow by turns and repeats every few rows.</summary>
    public static Canvas Ray(int height, int frame) => new Canvas(15, height).Paint((x, y, _) =>
    {
        double wide = 3 + (frame % 2) + .8 * Math.Sin((y - frame * 7) * Math.Tau / 40), side = Math.Abs(x - 7);
        return side < wide - 1.4 ? 'W' : side < wide - .6 ? 'z' : side < wide + .6 ? 'F' : side < wide + 1.6 ? 'E'
            : side < wide + 3 ? Palette.Of('E') with { A = 70 } : Pixel.Clear;
    });

    /// <summary>The lower end of the ray while it has not reached the ground: it narrows to a point, in a glow.</summary>
    public static Canvas RayTip(int frame) => new Canvas(15, 22).Paint((x, y, _) =>
    {
        double side = Math.Abs(x - 7), wide = (4.4 + frame % 2) * Math.Sqrt(Math.Max(0, 1 - y / 16.0)), glow = wide + 2.2 - y * .03;
        return side < wide - 2.8 ? 'W' : side < wide - 2 ? 'z' : side < wide - .8 ? 'F' : side < wide ? 'E'
            : side < glow && y < 20 ? Palette.Of('E') with { A = 70 } : Pixel.Clear;
    });

    /// <summary>The light that the ray throws on the land around, in flat rings.</summary>
    public static Canvas RayLight(int frame) => new Canvas(124, 88).Paint((x, y, _) =>
    {
        double dx = (x + .5 - 62) / (56 + frame * 2), dy = (y + .5 - 44) / (38 + frame * 1.5),
            distance = Math.Sqrt(dx * dx + dy * dy) + (Chance.Smooth(x / 5.0, y / 4.0, 9) - .5) * .14;
        return distance < .36 ? Palette.Of('Y') with { A = 110 } : distance < .66 ? Palette.Of('F') with { A = 74 }
            : distance < 1 ? Palette.Of('F') with { A = 38 } : Pixel.Clear;
    });

    /// <summary>Hot air that wavers.</summary>
    public static Canvas Shimmer(int frame) => new Canvas(5, 12).Paint((x, y, _) =>
        x == 2 + (int)Math.Round(Math.Sin((y + frame * 2) * .8) * 1.4) ? Palette.Of("CYYFFE"[y / 2]) with { A = 190 } : Pixel.Clear);

    /// <summary>The glow where a ray or a lightning meets the ground.</summary>
    public static Canvas Glow(int frame) => new Canvas(36, 20).Paint((x, y, _) =>
    {
        double dx = (x + .5 - 18) / 17, dy = (y + .5 - 11) / 8,
            distance = Math.Sqrt(dx * dx + dy * dy) + (Chance.Smooth(x / 3.0, y / 2.0 + frame * 3, 7) - .5) * .5;
        return distance < .34 ? 'W' : distance < .5 ? 'z' : distance < .66 ? 'Y' : distance < .8 ? 'F' : distance < .93 ? 'E' : Pixel.Clear;
    });

    /// <summary>A rock that falls steeply from the upper right, flames behind it.</summary>
    public static Canvas Meteorite(int frame)
    {
        const int size = 44, middle = 14;
        return new Canvas(size, size).Paint((x, y, _) =>
        {
            double dx = x + .5 - middle, dy = y + .5 - (size - middle), along = dx * .49 - dy * .87, across = dx * .87 + dy * .49;
            double distance = Math.Sqrt(dx * dx + dy * dy) + (Chance.Smooth(x / 3.0, y / 3.0, 3) - .5) * 3;
            if (distance < 9)
            {
                double light = -(dx * .5 + dy * .8) / 9 + (Chance.At(x / 3, y / 3, 4) - .5) * .5;
                return distance > 7.8 ? 'K' : along < -3 ? light > .1 ? 'F' : 'E' : light > .35 ? 'T' : light > -.1 ? 'S' : 'R';
            }
            double wide = 10 * (1 - along / 38), flicker = Chance.Smooth(across / 2.5 + 9, along / 5 - frame * 1.4, 5);
            double heat = 1 - Math.Abs(across) / Math.Max(.1, wide) * .7 - along / 46 + (flicker - .5) * .8 + .12;
            if (along < 0 && distance > 12.5 || Math.Abs(across) > wide + 1 || heat < .18) return Pixel.Clear;
            return heat > .86 ? 'C' : heat > .62 ? 'Y' : heat > .4 ? 'F' : 'E';
        });
    }
}
