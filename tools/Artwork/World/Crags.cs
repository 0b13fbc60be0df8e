namespace Artwork.World;

/// <summary>Breaks crags out of the rock: one to three peaks of flat faces, lit from the left.</summary>
public static class Crags
{
    /// <param name="peaks">Each with its middle, its top and its foot's half width; later ones stand in front.</param>
    public static Canvas Draw(int width, int height, int seed, bool isSnowy, params (double X, double Top, double Reach)[] peaks)
    {
        var crag = new Canvas(width, height);
        for (int i = 0; i < peaks.Length; i++) Peak(crag, peaks[i].X, peaks[i].Top, peaks[i].Reach, seed + i * 37, isSnowy);
        var plain = crag.Copy();
        return crag.Paint((x, y, color) => color.A == 0 && !(plain.IsClear(x - 1, y) && plain.IsClear(x + 1, y) && plain.IsClear(x, y - 1) && plain.IsClear(x, y + 1)) ? 'R' : color);
    }

    static void Peak(Canvas crag, double apex, double top, double reach, int seed, bool isSnowy)
    {
        int foot = crag.Height - 2;
        double ridge = apex + .5, high = foot - top;
        var faces = Enumerable.Range(0, 9).Select(i => (X: apex + (Chance.At(i, 1, seed) - .5) * reach * 2, Y: top + Chance.At(i, 2, seed) * high, Tone: Chance.At(i, 3, seed))).ToArray();
        for (int y = (int)top; y <= foot; y++)
        {
            double down = (y - top) / high, bulge = Math.Pow(down, .85);
            double left = apex - .8 - bulge * (reach - .8) + (Chance.At(y / 3, 4, seed) - .5) * 2 * Math.Min(1, down * 4);
            double right = apex + .8 + bulge * (reach - .8) + (Chance.At(y / 3, 5, seed) - .5) * 2 * Math.Min(1, down * 4);
            ridge = Math.Min(Math.Max(ridge + (Chance.At(y / 2, 6, seed) - .42) * 1.8, left + 1.5), Math.Max(apex, right - 1.5));
            for (int x = Math.Max(1, (int)Math.Round(left)); x <= Math.Min(crag.Width - 2, (int)Math.Round(right)); x++)
            {
                bool isLit = x < ridge;
                // The face nearest to a pixel, measured along the slope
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
}
