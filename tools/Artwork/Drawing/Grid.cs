namespace Artwork.Drawing;

/// <summary>
/// A sprite as text, one palette letter a pixel, "." is clear. In a file "@name" starts a sprite; a line that starts with "#" is a comment.
/// "@name &lt; other" has the rows of another sprite, but for its lowest ones, which follow.
/// </summary>
public sealed class Grid(string[] rows)
{
    readonly string[] rows = rows;

    public int Width => rows.Max(r => r.Length);
    public int Height => rows.Length;

    public static Dictionary<string, Grid> Load(params string[] files)
    {
        var grids = new Dictionary<string, Grid>();
        foreach (string file in files)
        {
            string? name = null;
            var rows = new List<string>();
            void flush()
            {
                if (name?.Split(" < ") is [var own, var other]) grids.Add(own, new Grid([.. grids[other].rows[..^rows.Count], .. rows]));
                else if (name is not null) grids.Add(name, new Grid([.. rows]));
                rows.Clear();
            }
            foreach (string line in Files.Lines(file))
            {
                if (line.StartsWith('@'))
                {
                    flush();
                    name = line[1..].Trim();
                }
                else if (name is not null && line.Trim().Length > 0 && line[0] != '#') rows.Add(line.TrimEnd());
            }
            flush();
        }
        return grids;
    }

    /// <param name="recolour">Pairs of letters: "2X3E" paints X where the grid says 2, E where it says 3.</param>
    public Canvas Draw(string recolour = "")
    {
        var canvas = new Canvas(Width, Height);
        for (int y = 0; y < rows.Length; y++)
            for (int x = 0; x < rows[y].Length; x++)
            {
                char letter = rows[y][x];
                for (int i = 0; i < recolour.Length; i += 2)
                    if (recolour[i] == rows[y][x]) letter = recolour[i + 1];
                canvas[x, y] = Palette.Of(letter);
            }
        return canvas;
    }
}
