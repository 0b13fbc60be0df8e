namespace Artwork.World;

/// <summary>Builds houses out of logs, planks, stones and roofs. All parts are lit from the upper left.</summary>
public sealed class Carpenter(int width, int height)
{
    static readonly Dictionary<string, Grid> parts = Grid.Load("carpentry.txt");
    static readonly Dictionary<Pixel, char> darker =
        "db cb ba zx yx xd YF ts sr Us TS SR".Split(' ').ToDictionary(p => Palette.Of(p[0]), p => p[1]);

    public Canvas Canvas { get; private set; } = new(width, height);

    /// <summary>The rock that the building stands in, as large as the finished picture.</summary>
    public Canvas? Bedrock { get; private set; }

    /// <summary>What is left of this rock when the building has caved in, just as large.</summary>
    public Canvas? CavedRock { get; private set; }

    /// <summary>
    /// The same building facing the other way, but lit from the upper left, too. Only one in rock has it: the game mirrors all others.
    /// </summary>
    public Carpenter? Turned { get; private set; }

    /// <summary>Where smoke leaves the house, if it has a hearth.</summary>
    public (int X, int Y)? Hearth { get; private set; }

    public Carpenter Box(int x, int y, int w, int h, Func<int, int, char> color)
    {
        Turned?.Box(width - x - w, y, w, h, color);
        for (int j = 0; j < h; j++)
            for (int i = 0; i < w; i++) Canvas[x + i, y + j] = color(i, j);
        return this;
    }

    public Carpenter Box(int x, int y, int w, int h, char color) => Box(x, y, w, h, (_, _) => color);

    /// <summary>A part drawn by hand: windows, doors, barrels and the like.</summary>
    public Carpenter Add(int x, int y, string part)
    {
        var picture = parts[part].Draw();
        Turned?.Canvas.Stamp(picture, width - x - picture.Width, y);
        Canvas.Stamp(picture, x, y);
        return this;
    }

    /// <summary>Some pixels, row by row; "." is clear.</summary>
    public Carpenter Put(int x, int y, params string[] rows)
    {
        Turned?.Put(width - x - rows.Max(row => row.Length), y, rows);
        for (int j = 0; j < rows.Length; j++)
            for (int i = 0; i < rows[j].Length; i++)
                if (rows[j][i] != '.') Canvas[x + i, y + j] = rows[j][i];
        return this;
    }

    /// <summary>Lying logs, light on top, with corner posts.</summary>
    public Carpenter Logs(int x, int y, int w, int h)
    {
        Box(x, y, w, h, (i, j) => "dccb"[j % 4] == 'd' && Chance.At(i >> 2, j, 3) > .75 ? 'c' : "dccb"[j % 4]);
        return Box(x, y, 3, h, (i, _) => "dca"[i]).Box(x + w - 3, y, 3, h, (i, _) => "dca"[i]);
    }

    /// <summary>Standing planks.</summary>
    /// <param name="shades">From light to dark; the last is the gap.</param>
    public Carpenter Planks(int x, int y, int w, int h, string shades = "dccb", int plank = 4) =>
        Box(x, y, w, h, (i, j) =>
            i % plank == plank - 1 ? shades[3] : Chance.At(i / plank, j >> 2, 5) > .7 ? shades[2] : i % plank > 0 ? shades[1] : shades[0]);

    /// <summary>A wall of cut stones.</summary>
    public Carpenter Stones(int x, int y, int w, int h, string shades = "RSTU") => Box(x, y, w, h, (i, j) =>
    {
        int row = j / 4, at = (i + row % 2 * 3) % 7;
        if (j % 4 == 3 || at == 6) return shades[0];
        double tone = Chance.At((i + row % 2 * 3) / 7, row, 11);
        return j % 4 == 0 && at < 4 ? shades[3] : tone > .72 ? shades[1] : shades[2];
    });

    /// <summary>Clay between timbers.</summary>
    public Carpenter Clay(int x, int y, int w, int h, params int[] posts)
    {
        Box(x, y, w, h, (i, j) => Chance.At(i >> 1, j >> 1, 2) > .82 || i > w * .75 ? 'y' : 'z')
            .Box(x, y + h - 2, w, 2, (_, j) => j > 0 ? 'b' : 'c');
        foreach (int post in posts) Box(x + post, y, 2, h, (i, _) => i > 0 ? 'b' : 'c');
        return this;
    }

    /// <param name="slope">How much narrower the roof is a row further up, on each side.</param>
    /// <param name="shades">Four from dark to light.</param>
    public Carpenter Roof(int x, int y, int w, int h, double slope, string shades, RoofKind kind = RoofKind.Tiles)
    {
        Turned?.Roof(width - x - w, y, w, h, slope, shades, kind);
        for (int j = 0; j < h; j++)
        {
            int inset = (int)Math.Floor((h - 1 - j) * slope + .5), row = j / 4, line = j % 4;
            for (int i = inset; i < w - inset; i++)
            {
                int shifted = i + row % 2 * 3, at = shifted % 6, far = i > w * .72 ? 1 : 0;
                char color = kind switch
                {
                    RoofKind.Tiles => line == 3 || at == 5 ? shades[0] : line == 0 && at < 3 && far == 0 ? shades[3]
                        : Chance.At(shifted / 6, row, 8) > .68 ? shades[1] : shades[at > 2 ? 2 - far : 2],
                    RoofKind.Straw => Straw(i, j, far, shades),
                    _ => line == 3 ? shades[0] : Chance.At(i / 5, row, 9) > .6 ? shades[1] : line == 0 ? shades[3] : shades[2 - far],
                };
                Canvas[x + i, y + j] = j < 2 ? shades[3] : j == h - 1 ? shades[0] : color;
            }
        }
        return this;
    }

    static char Straw(int i, int j, int far, string shades)
    {
        double n = Chance.At(i, j / 5, 6);
        return j % 6 == 5 ? n > .45 ? shades[0] : shades[1] : n > .72 ? shades[3] : n < .2 ? shades[1] : shades[n < .5 ? 2 - far : 2];
    }

    /// <summary>The beam on top of a roof.</summary>
    public Carpenter Ridge(int x, int y, int w, string shades = "dc") => Box(x, y, w, 2, (_, j) => shades[j]);

    public Carpenter Post(int x, int y, int h, string shades) => Box(x, y, 2, h, (i, _) => shades[i]);

    /// <summary>A gable towards us, with planks in it.</summary>
    /// <param name="roof">From dark to light.</param>
    public Carpenter Gable(int middle, int top, int rows, string roof = "DXLF", string wood = "cdx")
    {
        Turned?.Gable(width - 1 - middle, top, rows, roof, wood);
        for (int j = 0; j < rows; j++)
            for (int i = -j; i <= j; i++)
            {
                int edge = j - Math.Abs(i);
                char tile = edge < 1 ? roof[0] : roof[(edge == 1 ? 2 : 1) + (i < 0 ? 1 : 0)];
                char plank = (i + 40) % 4 == 3 ? wood[0] : wood[i < 0 ? 2 : 1];
                Canvas[middle + i, top + j] = edge < 4 ? tile : plank;
            }
        return this;
    }

    /// <summary>Darkens some rows, for the shadow under the eaves.</summary>
    public Carpenter Under(int x, int y, int w, int rows = 2)
    {
        Turned?.Under(width - x - w, y, w, rows);
        for (int j = 0; j < rows; j++)
            for (int i = 0; i < w; i++)
                if (darker.TryGetValue(Canvas[x + i, y + j], out char shade)) Canvas[x + i, y + j] = shade;
        return this;
    }

    public Carpenter Chimney(int x, int y, int h)
    {
        Hearth = (x + 3, y);
        Turned?.Hearth = (width - x - 3, y);
        return Box(x, y, 6, h, (i, j) => j == 0 ? 'U' : j == 1 ? 'R' : j % 3 == 0 ? 'S' : i < 2 ? 'U' : i > 4 ? 'S' : 'T');
    }

    /// <summary>A dark opening between timbers, wide enough for a man: 17 pixels.</summary>
    public Carpenter WayIn(int x, int y, int h) => Box(x, y, 17, h, (i, j) =>
            j < 3 ? "xdcb"[j + (i % 6 == 5 ? 1 : 0)] : i < 3 ? "xdb"[i] : "dcb"[Math.Max(0, i - 14)])
        .Box(x + 3, y + 3, 11, h - 3, (i, j) => j + i / 3 > 8 ? 'k' : 'K');

    /// <summary>A flag in the settlement's colour. The wind always blows from the west.</summary>
    public Carpenter Flag(int x, int y, int pole = 10)
    {
        Turned?.Canvas.Stamp(parts["flag"], width - x, y);
        Canvas.Stamp(parts["flag"], x + 1, y);
        return Box(x, y, 1, pole, 'a');
    }

    /// <summary>Ends of felled trees, stacked.</summary>
    public Carpenter LogPile(int x, int y, int rows)
    {
        for (int row = 0; row < rows; row++)
            for (int i = 0; i < rows - row; i++) Add(x + i * 5 + row * 5 / 2, y + (rows - 1 - row) * 4, "log-end");
        return this;
    }

    /// <summary>Rock behind all other parts, so it must be added first. It has no outline, as mountains have none.</summary>
    public Carpenter Rock(params Outcrop.Summit[] summits)
    {
        Turned = new(width, height);
        Turned.SetRock([.. summits.Select(summit => summit with { X = width + 2 - summit.X, Form = 1 - summit.Form })]);
        SetRock(summits);
        return this;
    }

    void SetRock(Outcrop.Summit[] summits)
    {
        Canvas draw(IEnumerable<Outcrop.Summit> shown) => Outcrop.Draw(Canvas.Width + 2, Canvas.Height + 2, [.. shown]);
        Bedrock = draw(summits);
        CavedRock = draw(summits.Select((summit, i) =>
        {
            double lost = summit.High * (.4 + .25 * Chance.At(i, (int)summit.X, 5));
            return summit with { High = summit.High - lost, Y = summit.Y + lost / 3 };
        }));
    }

    /// <summary>Houses get a coloured outline; the dark ink is only used for creatures.</summary>
    public Canvas Finish(char outline = 'a')
    {
        var built = Canvas.Outlined(outline);
        return Canvas = Bedrock is null ? built : Bedrock.Copy().Stamp(built, 0, 0);
    }
}

public enum RoofKind
{
    Tiles, Straw, Planks,
}
