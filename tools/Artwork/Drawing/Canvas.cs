using StbImageWriteSharp;

namespace Artwork.Drawing;

/// <summary>A picture made of pixels; row 0 is at the top. Pixels outside are transparent, and painting there does nothing.</summary>
public sealed class Canvas(int width, int height)
{
    readonly Pixel[] pixels = new Pixel[width * height];

    public int Width => width;
    public int Height => height;

    public Pixel this[int x, int y]
    {
        get => x < 0 || y < 0 || x >= width || y >= height ? Pixel.Clear : pixels[x + y * width];
        set
        {
            if (x >= 0 && y >= 0 && x < width && y < height) pixels[x + y * width] = value;
        }
    }

    public bool IsClear(int x, int y) => this[x, y].A == 0;

    /// <summary>Whether the pixel is transparent but next to a painted one.</summary>
    public bool IsRim(int x, int y) =>
        IsClear(x, y) && !(IsClear(x - 1, y) && IsClear(x + 1, y) && IsClear(x, y - 1) && IsClear(x, y + 1));

    public Canvas Fill(int x, int y, int w, int h, Pixel color)
    {
        for (int j = 0; j < h; j++)
            for (int i = 0; i < w; i++) this[x + i, y + j] = color;
        return this;
    }

    /// <summary>Computes every pixel anew from its position and its present colour.</summary>
    public Canvas Paint(Func<int, int, Pixel, Pixel> color)
    {
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++) this[x, y] = color(x, y, this[x, y]);
        return this;
    }

    /// <summary>Mixes a colour into the pixel, for shadows, smoke and glow.</summary>
    public void Blend(int x, int y, Pixel color, double part)
    {
        var under = this[x, y];
        this[x, y] = under.A == 0 ? color with { A = (byte)Math.Floor(255 * part + 0.5) } : Pixel.Mix(under, color, part);
    }

    /// <summary>Draws another picture over this one; its transparent pixels change nothing.</summary>
    public Canvas Stamp(Canvas other, int x, int y, bool flipped = false)
    {
        for (int j = 0; j < other.Height; j++)
            for (int i = 0; i < other.Width; i++)
                if (other[flipped ? other.Width - 1 - i : i, j] is { A: > 0 } color) this[x + i, y + j] = color;
        return this;
    }

    /// <summary>Draws a picture with half-transparent pixels over this one (alpha blending).</summary>
    public Canvas Shine(Canvas other, int x, int y)
    {
        for (int j = 0; j < other.Height; j++)
            for (int i = 0; i < other.Width; i++)
                if (other[i, j] is { A: > 0 } color) Blend(x + i, y + j, color, color.A / 255.0);
        return this;
    }

    public Canvas Stamp(Grid grid, int x, int y, string recolour = "", bool flipped = false) => Stamp(grid.Draw(recolour), x, y, flipped);

    /// <summary>A copy with an outline of one colour around everything painted, so it is a pixel larger on each side.</summary>
    public Canvas Outlined(char ink = 'K')
    {
        var larger = new Canvas(width + 2, height + 2).Stamp(this, 1, 1);
        return new Canvas(width + 2, height + 2).Paint((x, y, _) => larger.IsRim(x, y) ? ink : larger[x, y]);
    }

    /// <summary>A copy without the empty rows and columns at its edges.</summary>
    public Canvas Trimmed() => Trimmed(out _, out _);

    public Canvas Trimmed(out int left, out int top)
    {
        int right = 0, bottom = 0;
        (left, top) = (width, height);
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++)
            {
                if (IsClear(x, y)) continue;
                left = Math.Min(left, x);
                top = Math.Min(top, y);
                right = Math.Max(right, x + 1);
                bottom = Math.Max(bottom, y + 1);
            }
        return right == 0 ? new(1, 1) : Cut(left, top, right - left, bottom - top);
    }

    public Canvas Cut(int x, int y, int w, int h) => new Canvas(w, h).Paint((i, j, _) => this[x + i, y + j]);
    public Canvas Copy() => Cut(0, 0, width, height);
    public Canvas Mirrored() => new Canvas(width, height).Paint((x, y, _) => this[width - 1 - x, y]);
    public Canvas UpsideDown() => new Canvas(width, height).Paint((x, y, _) => this[x, height - 1 - y]);

    /// <summary>A copy turned by 90 degrees to the left, as if lying on its back.</summary>
    public Canvas Turned() => new Canvas(height, width).Paint((x, y, _) => this[width - 1 - y, x]);

    /// <summary>
    /// A copy turned to the left round its middle. Each pixel takes the most frequent colour of nine points in it (supersampling), so
    /// outlines stay whole.
    /// </summary>
    public Canvas Turned(double degrees)
    {
        var (sin, cos) = Math.SinCos(degrees * Math.PI / 180);
        // An odd size, so that the middle is a pixel
        int size = (int)Math.Sqrt(width * width + height * height) / 2 * 2 + 3;
        var points = new Pixel[9];
        return new Canvas(size, size).Paint((x, y, _) =>
        {
            for (int i = 0; i < points.Length; i++)
            {
                double dx = x + (i % 3 + .5) / 3 - size / 2.0, dy = y + (i / 3 + .5) / 3 - size / 2.0;
                points[i] = this[(int)Math.Floor(width / 2.0 + dx * cos - dy * sin), (int)Math.Floor(height / 2.0 + dx * sin + dy * cos)];
            }
            return points.GroupBy(p => p).MaxBy(g => g.Count())!.Key;
        });
    }

    public Canvas Scaled(int n) => new Canvas(width * n, height * n).Paint((x, y, _) => this[x / n, y / n]);

    public Canvas Halved(char outline) => Shrunk(2, outline);

    /// <summary>
    /// A smaller copy. Of each square of pixels the most frequent colour stays, and outlines give way to the colours inside.
    /// </summary>
    /// <param name="times">How many times smaller.</param>
    public Canvas Shrunk(double times, char outline)
    {
        int side = (int)Math.Ceiling(times), area = side * side;
        var small = new Canvas((int)Math.Ceiling(width / times), (int)Math.Ceiling(height / times));
        return small.Paint((x, y, _) =>
        {
            int left = (int)(x * times), top = (int)(y * times);
            var seen = Enumerable.Range(0, area).Select(i => this[left + i % side, top + i / side]).Where(p => p.A > 0).ToList();
            if (seen.Count < area / 2) return Pixel.Clear;
            return seen.GroupBy(p => p).MaxBy(g => g.Count() - (g.Key == Palette.Of(outline) ? 0.375 * area : 0))!.Key;
        });
    }

    public Canvas ShrunkByMean(double times, char outline) => ShrunkByMean(times, times, outline);

    /// <summary>
    /// A smaller copy of something with many small parts, such as a house. Of the colours in each square, the one nearest to their mean
    /// stays, in which outlines count little.
    /// </summary>
    /// <param name="across">How many times narrower.</param>
    /// <param name="down">How many times lower.</param>
    public Canvas ShrunkByMean(double across, double down, char outline)
    {
        const int side = 6;
        var small = new Canvas((int)Math.Ceiling(width / across), (int)Math.Ceiling(height / down));
        return small.Paint((x, y, _) =>
        {
            Pixel at(int point) => this[(int)((x + (point % side + .5) / side) * across), (int)((y + (point / side + .5) / side) * down)];
            var seen = Enumerable.Range(0, side * side).Select(at).Where(p => p.A > 0).ToList();
            if (seen.Count < side * side / 2) return Pixel.Clear;
            double weight(Pixel p) => p == Palette.Of(outline) ? 0.2 : 1;
            double mean(Func<Pixel, double> part) => seen.Sum(p => part(p) * weight(p)) / seen.Sum(weight);
            var (red, green, blue, solid) = (mean(p => p.R), mean(p => p.G), mean(p => p.B), mean(p => p.A));
            return seen.MinBy(p => Math.Pow(p.R - red, 2) + Math.Pow(p.G - green, 2) + Math.Pow(p.B - blue, 2) + Math.Pow(p.A - solid, 2));
        });
    }

    /// <summary>
    /// A smaller copy of something with thin lines: columns and rows are left out, about as many everywhere, and rather those that look
    /// like the ones beside them. No colours are mixed, so outlines stay thin and whole.
    /// </summary>
    /// <param name="bright">Colours that are to stay as long as possible, such as that of lit windows.</param>
    /// <param name="like">A picture of the same size: the same lines are left out as there.</param>
    public Canvas WithoutLines(int newWidth, int newHeight, string bright = "", Canvas? like = null)
    {
        like ??= this;
        int[] columns = like.ChooseColumns(newWidth, bright), rows = like.Turned().ChooseColumns(newHeight, bright);
        return new Canvas(newWidth, newHeight).Paint((x, y, _) => this[columns[x], rows[y]]);
    }

    int[] ChooseColumns(int count, string bright)
    {
        // A lit pixel counts as much as one of an outline. More evenness would cost more details, less of it would bend roofs
        const double lit = 60000, evenness = 0.3;
        double times = (double)width / count;
        Pixel[] colors = [.. bright.Select(Palette.Of)];
        // What is no longer seen if a column between these two is left out
        double lost(int x, int left, int right) => Enumerable.Range(0, height).Sum(y => colors.Contains(this[x, y]) ? lit
            : Math.Min(this[x, y].DifferenceTo(this[left, y]), this[x, y].DifferenceTo(this[right, y])));
        double uneven = evenness * Enumerable.Range(0, width).Average(x => lost(x, x + 1, x + 1));
        // Dynamic programming from one edge to the other: the best choice for each column that can be the next to stay
        (double Lost, int[] Columns)[] choices = [(0, [-1])];
        for (int i = 0; i < count; i++)
        {
            double place = (i + 0.5) * times - 0.5;
            int first = Math.Max(i, (int)(place - times)), last = Math.Min(width - count + i, (int)(place + times) + 1);
            choices = [.. Enumerable.Range(first, last - first + 1).Select(x => best(x, uneven * (x - place) * (x - place)))];
        }
        return best(width, 0).Columns[1..^1];

        (double Lost, int[] Columns) best(int next, double away)
        {
            double all((double Lost, int[] Columns) choice)
            {
                int before = choice.Columns[^1];
                return choice.Lost + Enumerable.Range(before + 1, next - before - 1).Sum(x => lost(x, before, next));
            }
            var choice = choices.Where(choice => choice.Columns[^1] < next).MinBy(all);
            return (all(choice) + away, [.. choice.Columns, next]);
        }
    }

    /// <summary>A copy with some colours exchanged: "2X3E" paints X where 2 was, E where 3 was.</summary>
    public Canvas Recoloured(string pairs) => new Canvas(width, height).Paint((x, y, _) =>
    {
        for (int i = 0; i < pairs.Length; i += 2)
            if (this[x, y] == Palette.Of(pairs[i])) return pairs[i + 1];
        return this[x, y];
    });

    /// <summary>Adds the shadow that something throws on the ground in front of it.</summary>
    /// <param name="reach">How far, in pixels.</param>
    /// <param name="top">The first row that lies on the ground.</param>
    public Canvas CastShadow(int reach, int top = 0)
    {
        var solid = Copy();
        return Paint((x, y, color) => color.A > 0 || y < top || !Enumerable.Range(1, reach).Any(i => !solid.IsClear(x - i / 2, y - i))
            ? color : Palette.Of('K') with { A = 82 });
    }

    /// <summary>The flat shadow of something that stands: an ellipse, softer at its rim.</summary>
    public static Canvas Shadow(int radius)
    {
        double high = Math.Max(2, radius * 0.42);
        var shadow = new Canvas(radius * 2 + 3, (int)high * 2 + 3);
        return shadow.Paint((x, y, _) =>
        {
            double distance = Math.Pow((x - shadow.Width / 2) / (double)radius, 2) + Math.Pow((y - shadow.Height / 2) / high, 2);
            return distance >= 1.1 ? Pixel.Clear : Palette.Of('K') with { A = (byte)(distance < 0.75 ? 87 : 51) };
        });
    }

    public void Save(string file)
    {
        byte[] bytes = [.. pixels.SelectMany(p => new[] { p.R, p.G, p.B, p.A })];
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        using var stream = File.Create(file);
        new ImageWriter().WritePng(bytes, width, height, ColorComponents.RedGreenBlueAlpha, stream);
    }
}
