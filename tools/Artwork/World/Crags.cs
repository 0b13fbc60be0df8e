namespace Artwork.World;

/// <summary>Breaks crags out of the rock: one to three peaks of flat faces, lit from the left.</summary>
public static class Crags
{
    /// <summary>Adds the crags of the logo and the tutorial's pictures. In the world itself shaders paint the mountains.</summary>
    public static void AddTo(Atlas atlas)
    {
        atlas.AddStanding("crag/0", Draw(26, 27, 4, isSnowy: false, (18, 9, 7), (11, 1, 10)));
        atlas.AddStanding("crag/2", Draw(18, 15, 4, isSnowy: false, (12, 5, 4), (7, 1, 6)));
        atlas.AddStanding("crag-snow/3", Draw(27, 25, 9, isSnowy: true, (8, 8, 7), (20, 10, 6), (14, 1, 9)));
    }

    /// <param name="peaks">Each with its middle, its top and its foot's half width; later ones stand in front.</param>
    public static Canvas Draw(int width, int height, int seed, bool isSnowy, params (double X, double Top, double Reach)[] peaks)
    {
        var crag = new Canvas(width, height);
        for (int i = 0; i < peaks.Length; i++) Peak(crag, peaks[i].X, peaks[i].Top, peaks[i].Reach, seed + i * 37, isSnowy);
        var plain = crag.Copy();
        return crag.Paint((x, y, color) => plain.IsRim(x, y) ? 'R' : color);
    }

    static void Peak(Canvas crag, double apex, double top, double reach, int seed, bool isSnowy)
    {
        int foot = crag.Height - 2;
        double ridge = apex + .5, high = foot - top;
        var faces = Enumerable.Range(0, 9).Select(i => (
            X: apex + (Chance.At(i, 1, seed) - .5) * reach * 2,
            Y: top + Chance.At(i, 2, seed) * high,
            Tone: Chance.At(i, 3, seed))).ToArray();
        for (int y = (int)top; y <= foot; y++)
        {
            double down = (y - top) / high, bulge = Math.Pow(down, .85);
            double left = apex - .8 - bulge * (reach - .8) + (Chance.At(y / 3, 4, seed) - .5) * 2 * Math.Min(1, down * 4);
            double right = apex + .8 + bulge * (reach - .8) + (Chance.At(y / 3, 5, seed) - .5) * 2 * Math.Min(1, down * 4);
            ridge = Math.Min(Math.Max(ridge + (Chance.At(y / 2, 6, seed) - .42) * 1.8, left + 1.5), Math.Max(apex, right - 1.5));
            for (int x = Math.Max(1, (int)Math.Round(left)); x <= Math.Min(crag.Width - 2, (int)Math.Round(right)); x++)
            {
                bool isLit = x < ridge;
                // The face nearest to a pixel, measured along the slope (Voronoi cells)
                var face = faces.MinBy(f => Math.Pow(x - f.X + (y - f.Y) * (isLit ? .5 : -.5), 2) * 1.6 + Math.Pow(y - f.Y, 2) * .5);
                double tone = (isLit ? .83 - down * .2 : .28 - down * .05) + (face.Tone - .5) * .36;
                if (isLit && x <= left + 1) tone += .2;
                if (!isLit && x >= right - 1) tone -= .25;
                if (isLit && x > ridge - 1) tone += .15;
                char color = "RRSSTTUUW"[Math.Clamp((int)(tone * 8), 0, 8)];
                if (isSnowy)
                {
                    double hem = top + high * .5 + Chance.At(x / 2, 7, seed) * high * .22 - (isLit ? 0 : high * .06);
                    if (y < hem) color = isLit ? 'W' : x >= right - 1 ? 'V' : 'v';
                    else if (y < hem + 1) color = isLit ? 'V' : 'T';
                }
                crag[x, y] = color;
            }
        }
    }

    /// <summary>How far the scorched earth around a volcano reaches, in pixels.</summary>
    public const int Ash = 11;

    /// <summary>A cone with a round foot that runs out into scree and scorched earth, a lake of lava in its crater.</summary>
    /// <param name="isTurned">Whether it faces the other way. The light comes from the west in either case.</param>
    public static Canvas Volcano(bool isTurned)
    {
        const int width = 84, height = 66, middle = width / 2, rim = 12, crater = 11, foot = height - 5, round = 11, wide = 37;
        var canvas = new Canvas(width, height);
        double turn(double x) => isTurned ? width - x : x;
        var faces = Enumerable.Range(0, 40).Select(i => (
            X: turn(Chance.At(i, 1, 5) * width), Y: rim + Chance.At(i, 2, 5) * (foot - rim), Tone: Chance.At(i, 3, 5))).ToArray();
        // The base of the mountain is round: towards its sides it lies farther back
        double ground(double x) =>
            foot - round * (1 - Math.Sqrt(Math.Max(0, 1 - Math.Pow((x - middle) / wide, 2))))
            + (Chance.At((int)turn(x) / 4, 8, 5) - .5) * 2;
        for (int y = rim - 4; y <= foot; y++)
        {
            double down = Math.Max(0, (y - rim) / (double)(foot - rim));
            double reach = crater + 2 + Math.Pow(down, 1.35) * (wide + 2 - crater) + (Chance.At(y / 3, 4, 5) - .5) * 3 * down;
            if (y < rim) reach = crater + 2 - Math.Pow((rim - y) / 4.0, 2) * 4;
            for (int x = (int)(middle - reach); x <= (int)(middle + reach); x++)
            {
                if (y > ground(x)) continue;
                var face = faces.MinBy(f => Math.Pow(x - f.X + (y - f.Y) * (x < middle ? .6 : -.6), 2) * 2 + Math.Pow(y - f.Y, 2) * .4);
                double tone = .56 - (x - middle) / reach * .34 + (face.Tone - .5) * .46 - down * .1 + (x < middle - reach + 2 ? .2 : 0);
                canvas[x, y] = "KRRrSSsTU"[Math.Clamp((int)(tone * 8), 0, 8)];
            }
        }
        // The lake in the crater, and streams that run down from its rim
        for (int y = rim - 3; y <= rim + 4; y++)
            for (int x = middle - crater; x <= middle + crater; x++)
            {
                double distance = Math.Pow((x - middle) / (double)crater, 2) + Math.Pow((y - rim - .5) / 4, 2);
                if (distance > 1) continue;
                canvas[x, y] = distance > .75 ? y < rim ? 'D' : 'E' : distance > .4 ? 'F' : Chance.At(x / 2, y, 5) > .75 ? 'C' : 'Y';
            }
        foreach (var (from, length, drift) in new[] { (-5, 26, -.34), (3, 40, .1), (8, 17, .5) })
            for (int i = 0; i < length; i++)
            {
                int broad = i < length * .6 ? 3 : 2, x = middle + from + (int)(i * drift + Math.Sin(i * .45 + from) * 1.6);
                if (isTurned) x = width + 1 - x - broad;
                canvas.Fill(x - 1, rim + 3 + i, 1, 1, 'D').Fill(x + broad, rim + 3 + i, 1, 1, 'D');
                for (int j = 0; j < broad; j++) canvas[x + j, rim + 3 + i] = i > length * .8 ? 'E' : j == 1 ? 'Y' : 'F';
            }
        // There is no outline where the mountain meets the ground
        var outlined = canvas.Outlined('K');
        outlined = outlined.Copy().Paint((x, y, color) =>
            canvas.IsClear(x - 1, y - 1) && !canvas.IsClear(x - 1, y - 2) && y > foot - round - 2 ? Pixel.Clear : color);
        return Scorched(Scree(outlined, middle + 1, wide, x => ground(x - 1) + 1).Trimmed());
    }

    // Adds scorched earth around the mountain: black at its foot, ragged and thin farther away
    static Canvas Scorched(Canvas mountain)
    {
        int width = mountain.Width + 2 * Ash, height = mountain.Height + Ash;
        return new Canvas(width, height).Paint((x, y, _) =>
        {
            double across = (x + .5 - width / 2.0) / (width / 2.0), down = (y + .5 - height + 23) / 22;
            double away = across * across + down * down + (Chance.Smooth(x / 6.0, y / 4.0, 31) - .5) * .5;
            // The mountain's shadow falls on the scorched earth
            var stone = x < Ash || x >= width - Ash || y >= mountain.Height ? Pixel.Clear : mountain[x - Ash, y];
            if (stone.A == 255) return stone;
            if (stone.A > 0) return Pixel.Mix('K', 'd', .3) with { A = 235 };
            return away > .74 ? Pixel.Clear : Pixel.Mix('K', 'd', .45) with { A = (byte)(away > .6 ? 110 : 215) };
        });
    }

    // Stones that have rolled down: large ones lie at the foot, small ones farther away. All of it throws a shadow to the south-east
    static Canvas Scree(Canvas mountain, int middle, int reach, Func<double, double> ground)
    {
        for (int i = 0; i < 34; i++)
        {
            int away = i / 12, wide = 5 - away - i % 2, high = Math.Max(2, 3 - away);
            int x = middle + (int)((Chance.At(i, 1, 21) * 2 - 1) * (reach - 1)) - wide / 2, y = (int)ground(x + wide / 2) - 2 + away * 2;
            mountain.Fill(x, y, wide, high, 'S').Fill(x + 1, y + high, wide - 2, 1, 'R').Fill(x + wide - 1, y, 1, high, 'R')
                .Fill(x, y, wide - 1, 1, Chance.At(i, 3, 21) > .5 ? 'T' : 's');
        }
        var solid = mountain.Copy();
        return mountain.Paint((x, y, color) => color.A > 0 || y < ground(middle + reach) - 4
            || solid.IsClear(x - 1, y - 1) && solid.IsClear(x - 1, y - 2) && solid.IsClear(x - 2, y - 3)
            ? color : Palette.Of('K') with { A = 87 });
    }
}
