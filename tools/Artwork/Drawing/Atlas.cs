using System.Text;

namespace Artwork.Drawing;

/// <summary>Collects sprites and writes them as one picture and a list of where each one lies.</summary>
public sealed class Atlas(string name, int width)
{
    sealed record Entry(string Name, Canvas Canvas, int PivotX, int PivotY, (int L, int B, int R, int T) Border);

    readonly List<Entry> entries = [];

    /// <summary>The pivot counts from the lower left; without one it is the middle of the foot line.</summary>
    public void Add(string name, Canvas canvas, int? pivotX = null, int pivotY = 0) =>
        entries.Add(new(name, canvas, pivotX ?? canvas.Width / 2, pivotY, default));

    /// <summary>A nine-patch of which only the middle row and column repeat.</summary>
    public void AddPatch(string name, Canvas canvas)
    {
        int x = canvas.Width / 2, y = canvas.Height / 2;
        entries.Add(new(name, canvas, 0, 0, (x, canvas.Height - y - 1, canvas.Width - x - 1, y)));
    }

    public void Write()
    {
        var places = new Dictionary<Entry, (int X, int Y)>();
        int x = 1, y = 1, row = 0;
        foreach (var entry in entries.OrderByDescending(e => e.Canvas.Height).ThenBy(e => e.Name, StringComparer.Ordinal))
        {
            if (x + entry.Canvas.Width + 1 > width) (x, y, row) = (1, y + row + 1, 0);
            places.Add(entry, (x, y));
            x += entry.Canvas.Width + 1;
            row = Math.Max(row, entry.Canvas.Height);
        }
        var sheet = new Canvas(width, y + row + 1);
        foreach (var (entry, place) in places) sheet.Stamp(entry.Canvas, place.X, place.Y);
        sheet.Save(Files.Assets("sprites", name + ".png"));

        var text = new StringBuilder("{\"sprites\":[\n");
        text.AppendJoin(",\n", entries.OrderBy(e => e.Name, StringComparer.Ordinal).Select(e =>
        {
            var (left, top) = places[e];
            string border = e.Border == default ? "" : $",\"border\":[{e.Border.L},{e.Border.B},{e.Border.R},{e.Border.T}]";
            return $"{{\"name\":\"{e.Name}\",\"x\":{left},\"y\":{top},\"width\":{e.Canvas.Width},\"height\":{e.Canvas.Height}"
                + $",\"pivotX\":{e.PivotX},\"pivotY\":{e.PivotY}{border}}}";
        }));
        File.WriteAllText(Files.Assets("sprites", name + ".json"), text.Append("\n]}\n").ToString());
    }
}
