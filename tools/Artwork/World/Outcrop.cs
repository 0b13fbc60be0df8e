namespace Artwork.World;

/// <summary>
/// Rock that a building stands in, painted as the shaders paint the mountains (mountains.glsl): the same faces, ribs and colours.
/// </summary>
public static class Outcrop
{
    /// <param name="X">The middle, in pixels from the left.</param>
    /// <param name="Y">The middle of its base, in pixels from the top. It reaches a third of its height farther down.</param>
    /// <param name="Form">From 0 to 1: how its faces lie.</param>
    public readonly record struct Summit(double X, double Y, double High, double Form);

    /// <param name="Light">From 0 to 7.</param>
    /// <param name="Place">How far down the seen point lies; where it jumps, one summit ends in front of another.</param>
    readonly record struct Seen(int Light, double Place);

    static readonly Pixel[] shades = ['R', Pixel.Mix('R', 'S', .4), Pixel.Mix('R', 'S', .7), 'S', Pixel.Mix('S', 'T', .5), 'T', 'U', 'U'];

    public static Canvas Draw(int width, int height, params Summit[] summits)
    {
        Seen? at(int x, int y) => Look(x, y, summits);
        var rock = new Canvas(width, height).Paint((x, y, _) =>
        {
            if (at(x, y) is not { } seen) return Pixel.Clear;
            bool ends(int way) => at(x + way, y) is not { } beside || seen.Place - beside.Place > 10;
            // A dark line where a shaded side ends before what lies farther away
            return ends(1) && seen.Light < 4 && !ends(-1) ? 'R' : shades[seen.Light];
        });
        return Scree(rock);
    }

    /// <summary>How far the shadow of the rock reaches, in pixels.</summary>
    public const int ShadowReach = 3;

    /// <summary>A copy with the shadow that it throws to the south-east. It is larger on both sides and below.</summary>
    public static Canvas Shaded(Canvas rock) =>
        new Canvas(rock.Width + 2 * ShadowReach, rock.Height + ShadowReach).Stamp(rock, ShadowReach, 0)
            .CastShadow(ShadowReach, rock.Height * 6 / 10);

    // Adds stones that have rolled down to the foot of the rock
    static Canvas Scree(Canvas rock)
    {
        int footOf(int x) => Enumerable.Range(0, rock.Height).LastOrDefault(y => !rock.IsClear(x, y));
        int[] foot = [.. Enumerable.Range(0, rock.Width).Select(footOf)];
        for (int x = 2; x < rock.Width - 4; x += 3)
        {
            double chance(int what) => Chance.At(x, what, 23);
            if (foot[x] == 0 || chance(1) < .3) continue;
            int wide = 2 + (int)(chance(2) * 3), high = wide > 3 ? 3 : 2, y = foot[x] - 1 + (int)(chance(3) * 4) - high / 2;
            rock.Fill(x, y, wide, high, 'S').Fill(x, y, wide - 1, 1, chance(4) > .5 ? 'U' : 'T')
                .Fill(x, y + high - 1, wide, 1, 'R');
        }
        return rock;
    }

    static Seen? Look(double x, double y, Summit[] summits)
    {
        x += (Noise(x, y) - .5) * 4.5;
        y += (Noise(x, y, 1) - .5) * 3;
        double front = -3, light = 0;
        Summit? own = null;
        foreach (var summit in summits)
        {
            double east = x - summit.X, south = y - summit.Y, high = summit.High, form = summit.Form;
            // The height of the point that is seen on each of the four faces
            double[] faces =
            [
                high + east / (.75 + .2 * form), (high + .5 * east - 3 * south) / 4,
                (high - (.5 + .6 * form) * east - (3.4 - .6 * form) * south) / (4.4 - .6 * form), high - east / (.95 - .2 * form),
            ];
            double seen = faces.Min();
            if (seen <= front || seen < -south) continue;
            front = seen;
            own = summit;
            light = new[] { .8, .7, .34, .22 }[Array.IndexOf(faces, seen)];
        }
        if (own is not { } rock) return null;
        // Ribs run down from the summit; the foot is ragged
        double down = y - rock.Y + rock.High, part = down / rock.High;
        double fan = (x - rock.X) / (down + 12) * .16 + rock.Form * 2.6, line = rock.Form * 4.2 + part * .012;
        double rib = Noise(fan * 256, line * 256) - Noise((fan + .018) * 256, line * 256);
        if (front < (3 + rib * 16) * Math.Min(rock.High / 60, 1)) return null;
        light += rib > .13 * part - .02 ? .2 : rib < .09 * Math.Min(part, 1) - .15 ? -.22 : 0;
        return new((int)(Math.Clamp(light, 0, .999) * 8), y + front);
    }

    static double Noise(double x, double y, int way = 0) => GroundSheets.Bend((int)Math.Floor(x), (int)Math.Floor(y), way);
}
