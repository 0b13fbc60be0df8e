using System.Text;

namespace Artwork.Drawing;

/// <param name="PivotX">The foot point, counted from the lower left.</param>
/// <param name="Border">Only for nine-patches.</param>
public sealed record AtlasSprite(string Name, Canvas Canvas, int PivotX, int PivotY, (int L, int B, int R, int T) Border = default);

/// <summary>Collects sprites and writes them as one picture and a list of where each one lies.</summary>
public sealed class Atlas(string name, int width)
{
    readonly List<AtlasSprite> sprites = [];

    public IReadOnlyList<AtlasSprite> Sprites => sprites;

    /// <summary>The pivot counts from the lower left; without one it is the middle of the foot line.</summary>
    public void Add(string name, Canvas canvas, int? pivotX = null, int pivotY = 0) =>
        sprites.Add(new(name, canvas, pivotX ?? canvas.Width / 2, pivotY));

    /// <summary>A picture of the interface, which has no foot.</summary>
    public void AddFlat(string name, Canvas canvas) => Add(name, canvas, 0);

    /// <summary>Something that stands on the middle of its lowest row.</summary>
    public void AddStanding(string name, Canvas canvas)
    {
        canvas = canvas.Trimmed();
        int left = 0, right = canvas.Width;
        while (canvas.IsClear(left, canvas.Height - 1)) left++;
        while (canvas.IsClear(right - 1, canvas.Height - 1)) right--;
        Add(name, canvas, (left + right) / 2, 1);
    }

    /// <summary>Adds one of several pictures whose foot stands on the same column, whatever else they show.</summary>
    /// <param name="foot">The row below the foot; without one, nothing reaches farther down.</param>
    public void AddStep(string name, Canvas canvas, int column, int? foot = null)
    {
        var trimmed = canvas.Trimmed(out int left, out int top);
        int bottom = top + trimmed.Height;
        Add(name, trimmed, column - left, 1 + bottom - (foot ?? bottom));
    }

    /// <summary>Adds one of several pictures that have the same middle.</summary>
    public void AddCentred(string name, Canvas canvas)
    {
        var trimmed = canvas.Trimmed(out int left, out int top);
        Add(name, trimmed, canvas.Width / 2 - left, top + trimmed.Height - canvas.Height / 2);
    }

    /// <summary>A nine-patch of which only the middle row and column repeat.</summary>
    public void AddPatch(string name, Canvas canvas)
    {
        int x = canvas.Width / 2, y = canvas.Height / 2;
        sprites.Add(new(name, canvas, 0, 0, (x, canvas.Height - y - 1, canvas.Width - x - 1, y)));
    }

    public void Write()
    {
        var places = Pack(out int height);
        var sheet = new Canvas(width, height);
        foreach (var (sprite, place) in places) sheet.Stamp(sprite.Canvas, place.X, place.Y);
        sheet.Save(Files.Assets("sprites", name + ".png"));

        var text = new StringBuilder("{\"sprites\":[\n");
        text.AppendJoin(",\n", sprites.OrderBy(e => e.Name, StringComparer.Ordinal).Select(e =>
        {
            var (left, top) = places[e];
            string border = e.Border == default ? "" : $",\"border\":[{e.Border.L},{e.Border.B},{e.Border.R},{e.Border.T}]";
            return $"{{\"name\":\"{e.Name}\",\"x\":{left},\"y\":{top},\"width\":{e.Canvas.Width},\"height\":{e.Canvas.Height}"
                + $",\"pivotX\":{e.PivotX},\"pivotY\":{e.PivotY}{border}}}";
        }));
        File.WriteAllText(Files.Assets("sprites", name + ".json"), text.Append("\n]}\n").ToString());
    }

    // Skyline packing: places tall sprites first, each as high up as it fits, with a transparent pixel around it
    Dictionary<AtlasSprite, (int X, int Y)> Pack(out int height)
    {
        var places = new Dictionary<AtlasSprite, (int X, int Y)>();
        int[] used = new int[width];
        foreach (var sprite in sprites.OrderBy(s => (-s.Canvas.Height, -s.Canvas.Width)).ThenBy(s => s.Name, StringComparer.Ordinal))
        {
            int wide = sprite.Canvas.Width + 1, best = 0, top = int.MaxValue;
            for (int x = 0; x + wide < width; x++)
            {
                int y = Highest(used.AsSpan(x, wide));
                if (y >= top) continue;
                best = x;
                top = y;
            }
            places.Add(sprite, (best + 1, top + 1));
            used.AsSpan(best, wide).Fill(top + sprite.Canvas.Height + 1);
        }
        height = used.Max() + 1;
        return places;
    }

    static int Highest(ReadOnlySpan<int> columns)
    {
        int highest = 0;
        foreach (int column in columns) highest = Math.Max(highest, column);
        return highest;
    }
}
