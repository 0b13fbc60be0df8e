namespace Artwork.World;

/// <summary>Draws what comes and goes: blasts, smoke, clouds, lightning.</summary>
public static class Effects
{
    /// <summary>One frame of a blast: a flash, a ball of fire, at last a ring of smoke.</summary>
    /// <param name="heat">From hot to cool.</param>
    public static Canvas Blast(int radius, int frame, int frames, int seed, string heat = "WCYFED", string smoke = "TSRk")
    {
        double t = frame / (double)(frames - 1), reach = radius * (.45 + .55 * Math.Sqrt(t)),
            hole = t > .5 ? radius * (t - .5) * 1.45 : -radius;
        int size = radius * 2 + 4, middle = size / 2;
        return new Canvas(size, size).Paint((x, y, _) =>
        {
            double dx = x + .5 - middle, dy = (y + .5 - middle) * 1.15, angle = Math.Atan2(dy, dx);
            double billow = Chance.Smooth(x / 4.0 + frame * .3, y / 4.0 + frame * .5, seed),
                distance = Math.Sqrt(dx * dx + dy * dy) + (billow - .5) * radius * .55 + Math.Sin(angle * 7 + seed) * radius * .05;
            if (distance > reach || distance < hole) return Pixel.Clear;
            double warmth = 1.12 - t * 1.25 - distance / reach * .38 + (billow - .5) * .35;
            if (warmth > .08) return heat[Math.Clamp((int)((1 - warmth) * heat.Length), 0, heat.Length - 1)];
            double light = -(dx * .5 + dy * .8) / reach + (billow - .5) * .6;
            return smoke[Math.Clamp((int)((.5 - light * .5) * smoke.Length), 0, smoke.Length - 1)];
        });
    }

    /// <summary>A puff, lit from the upper left; with its age it grows and gets holes.</summary>
    /// <param name="shades">From light to dark.</param>
    public static Canvas Puff(double radius, double age, int seed, string shades)
    {
        int size = (int)(radius * 2) + 4, middle = size / 2;
        return new Canvas(size, size).Paint((x, y, _) =>
        {
            double dx = x + .5 - middle, dy = y + .5 - middle, lump = Chance.Smooth(x / 3.0, y / 3.0, seed);
            bool isHole = Chance.Smooth(x / 2.0, y / 2.0, seed + 1) < age * .62 - .22;
            if (isHole || Math.Sqrt(dx * dx + dy * dy) + (lump - .5) * radius * .42 > radius) return Pixel.Clear;
            double light = -(dx * .5 + dy * .8) / radius + (lump - .5) * .4;
            char shade = shades[Math.Clamp((int)((.5 - light * .62) * shades.Length), 0, shades.Length - 1)];
            return Palette.Of(shade) with { A = (byte)(240 - age * 150) };
        });
    }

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

    /// <summary>A bolt from the sky to the middle of the lowest row.</summary>
    public static Canvas Lightning(int height, int seed)
    {
        var bolt = new Canvas(41, height);
        double x = 20;
        for (int y = height - 1, step = 0; y >= 0; y--, step++)
        {
            // It turns every few pixels, but always finds back above its foot
            double turn = (Chance.At(step / 5, 1, seed) - .5) * 3 - (x - 20) * .06;
            x = Math.Clamp(x + turn, 4, 36);
            for (int i = 0; i <= Math.Abs(turn) + 1; i++) bolt[(int)(x - Math.Sign(turn) * i), y] = 'W';
            if (step % 23 != 16 || step > height - 20) continue;
            double branch = x, way = Chance.At(step, 2, seed) > .5 ? 1.1 : -1.1;
            for (int i = 0; i < 13; i++)
            {
                branch += way * (Chance.At(i / 3, step, seed) + .2);
                bolt[(int)branch, y + i] = 'C';
                bolt[(int)(branch + way), y + i] = 'Y';
            }
        }
        return bolt.Outlined('Y');
    }

    /// <summary>A straight ray, the same again every few rows, so that it can be as long as it needs.</summary>
    public static Canvas Ray(int height, int frame) => new Canvas(11, height).Paint((x, y, _) =>
    {
        int side = Math.Abs(x - 5), pulse = Chance.Wrap(y - frame * 4, 12);
        return side switch
        {
            0 or 1 => 'W',
            2 => pulse < 6 ? 'W' : 'Q',
            3 => 'E',
            4 => pulse is > 2 and < 8 ? 'E' : 'D',
            _ => pulse == 5 ? 'E' : Pixel.Clear,
        };
    });

    /// <summary>Hot air that wavers.</summary>
    public static Canvas Shimmer(int frame) => new Canvas(5, 12).Paint((x, y, _) =>
        x == 2 + (int)Math.Round(Math.Sin((y + frame * 2) * .8) * 1.4) ? Palette.Of("CYYFFE"[y / 2]) with { A = 190 } : Pixel.Clear);

    /// <summary>Where the ray burns the ground.</summary>
    public static Canvas Glow(int frame) => new Canvas(36, 20).Paint((x, y, _) =>
    {
        double dx = (x + .5 - 18) / 17, dy = (y + .5 - 11) / 8,
            distance = Math.Sqrt(dx * dx + dy * dy) + (Chance.Smooth(x / 3.0, y / 2.0 + frame * 3, 7) - .5) * .5;
        return distance < .3 ? 'W' : distance < .48 ? 'C' : distance < .64 ? 'Y' : distance < .8 ? 'F' : distance < .93 ? 'E' : Pixel.Clear;
    });

    /// <summary>A rock that falls from the upper right, flames behind it.</summary>
    public static Canvas Meteorite(int frame)
    {
        const int size = 44, middle = 14;
        return new Canvas(size, size).Paint((x, y, _) =>
        {
            double dx = x + .5 - middle, dy = y + .5 - (size - middle), along = (dx - dy) * .7071, across = (dx + dy) * .7071;
            double distance = Math.Sqrt(dx * dx + dy * dy) + (Chance.Smooth(x / 3.0, y / 3.0, 3) - .5) * 3;
            if (distance < 9)
            {
                double light = -(dx * .5 + dy * .8) / 9 + (Chance.At(x / 3, y / 3, 4) - .5) * .5;
                return distance > 7.8 ? 'K' : along < -3 ? light > .1 ? 'F' : 'E' : light > .35 ? 'T' : light > -.1 ? 'S' : 'R';
            }
            double wide = 10 * (1 - along / 38), flicker = Chance.Smooth(across / 2.5 + 9, along / 5 - frame * 1.4, 5);
            double heat = 1 - Math.Abs(across) / Math.Max(.1, wide) * .7 - along / 46 + (flicker - .5) * .8 + .12;
            if (along < -11 || Math.Abs(across) > wide + 1 || heat < .18) return Pixel.Clear;
            return heat > .86 ? 'C' : heat > .62 ? 'Y' : heat > .4 ? 'F' : 'E';
        });
    }

    /// <summary>Burnt ground: a dark ragged spot.</summary>
    public static Canvas Scorch(int radius, int seed) => new Canvas(radius * 2 + 6, radius + 6).Paint((x, y, _) =>
    {
        double dx = (x + .5 - radius - 3) / radius, dy = (y + .5 - radius / 2.0 - 3) / (radius * .5);
        double distance = Math.Sqrt(dx * dx + dy * dy) + (Chance.Smooth(x / 3.0, y / 2.0, seed) - .5) * .6;
        if (distance > 1) return Pixel.Clear;
        char color = Chance.At(x >> 1, y, seed) > .84 ? 'D' : distance > .7 ? 'a' : Chance.At(x >> 1, y, seed + 1) > .8 ? 'k' : 'K';
        return Palette.Of(color) with { A = (byte)(distance > .7 ? 150 : 215) };
    });
}
