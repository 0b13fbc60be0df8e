using System.Text;

namespace Artwork;

/// <summary>Collects sprites and writes them as one picture and a list of where each one lies.</summary>
public sealed class Atlas(string name, int width)
{
    sealed record Entry(string Name, Picture Picture, int PivotX, int PivotY, (int L, int B, int R, int T) Border);

    readonly List<Entry> entries = [];

    /// <summary>The pivot counts from the lower left; without one it is the middle of the foot line.</summary>
    public void Add(string name, Picture picture, int? pivotX = null, int pivotY = 0) =>
        entries.Add(new(name, picture, pivotX ?? picture.Width / 2, pivotY, default));

    /// <summary>A nine-patch of which only the middle row and column repeat.</summary>
    public void AddPatch(string name, Picture picture)
    {
        int x = picture.Width / 2, y = picture.Height / 2;
        entries.Add(new(name, picture, 0, 0, (x, picture.Height - y - 1, picture.Width - x - 1, y)));
    }

    public void Write()
    {
        var places = new Dictionary<Entry, (int X, int Y)>();
        int x = 1, y = 1, row = 0;
        foreach (var entry in entries.OrderByDescending(e => e.Picture.Height).ThenBy(e => e.Name, StringComparer.Ordinal))
        {
            if (x + entry.Picture.Width + 1 > width) (x, y, row) = (1, y + row + 1, 0);
            places.Add(entry, (x, y));
            x += entry.Picture.Width + 1;
            row = Math.Max(row, entry.Picture.Height);
        }
        var sheet = new Picture(width, y + row + 1);
        foreach (var (entry, place) in places) sheet.Stamp(entry.Picture, place.X, place.Y);
        sheet.Save(Files.Assets("sprites", name + ".png"));

        var text = new StringBuilder("{\"sprites\":[\n");
        text.AppendJoin(",\n", entries.OrderBy(e => e.Name, StringComparer.Ordinal).Select(e =>
        {
            var (left, top) = places[e];
            string border = e.Border == default ? "" : $",\"border\":[{e.Border.L},{e.Border.B},{e.Border.R},{e.Border.T}]";
            return $"{{\"name\":\"{e.Name}\",\"x\":{left},\"y\":{top},\"width\":{e.Picture.Width},\"height\":{e.Picture.Height}"
                + $",\"pivotX\":{e.PivotX},\"pivotY\":{e.PivotY}{border}}}";
        }));
        File.WriteAllText(Files.Assets("sprites", name + ".json"), text.Append("\n]}\n").ToString());
    }
}
