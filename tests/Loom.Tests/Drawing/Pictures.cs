using System.Text;
using Loom.Drawing;

namespace Loom.Tests.Drawing;

/// <summary>
/// Pictures as text, one letter per pixel: "." is transparent, R, G, B and W are full colours, "s" and "S" are black with an alpha of 20
/// and 40 percent, and anything else is "?".
/// </summary>
static class Pictures
{
    static readonly Dictionary<char, Color> colors = new()
    {
        ['.'] = Color.clear, ['R'] = new(1, 0, 0), ['G'] = new(0, 1, 0), ['B'] = new(0, 0, 1), ['W'] = Color.white,
        ['s'] = Color.FromBytes(0, 0, 0, 51), ['S'] = Color.FromBytes(0, 0, 0, 102),
    };

    public static Sprite Sprite(string rows, Vector2 pivot = default, Border border = default)
    {
        string[] lines = rows.Split('/');
        var texture = new Texture("test", lines[0].Length, lines.Length);
        for (int i = 0; i < texture.Width * texture.Height; i++)
        {
            var color = colors[lines[i / texture.Width][i % texture.Width]];
            for (int part = 0; part < 4; part++)
                texture.Pixels[i * 4 + part] =
                    (byte)MathF.Round((part switch { 0 => color.r, 1 => color.g, 2 => color.b, _ => color.a }) * 255);
        }
        return new Sprite(rows, texture, new(0, 0, texture.Width, texture.Height), pivot, border);
    }

    /// <summary>The rows of a picture from top to bottom, separated by slashes.</summary>
    public static string Text(this PixelCanvas canvas)
    {
        var text = new StringBuilder();
        for (int y = canvas.Size.y - 1; y >= 0; y--)
        {
            for (int x = 0; x < canvas.Size.x; x++)
                text.Append(colors.FirstOrDefault(pair => IsNear(pair.Value, canvas[x, y]), new('?', default)).Key);
            if (y > 0) text.Append('/');
        }
        return text.ToString();
    }

    static bool IsNear(Color a, Color b) =>
        Math.Abs(a.a - b.a) < 0.01f && (a.a == 0 || Vector3.Distance(new(a.r, a.g, a.b), new(b.r, b.g, b.b)) < 0.01f);
}
