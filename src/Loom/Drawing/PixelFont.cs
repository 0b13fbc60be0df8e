using System.Text.Json;

namespace Loom.Drawing;

/// <summary>A bitmap font: letters of whole art pixels. Positions are those of the baseline.</summary>
public sealed class PixelFont
{
    internal sealed record Glyph(char @char, int x, int y, int width, int height, int offsetX, int offsetY, int advance);

    internal sealed record FontSheet(int lineHeight, int baseline, Glyph[] glyphs);

    readonly Texture texture;
    readonly Dictionary<char, Glyph> glyphs;
    readonly Glyph unknown;

    internal PixelFont(Texture texture, FontSheet sheet)
    {
        this.texture = texture;
        LineHeight = sheet.lineHeight;
        Baseline = sheet.baseline;
        glyphs = sheet.glyphs.ToDictionary(g => g.@char);
        unknown = glyphs['?'];
    }

    /// <summary>From one baseline to the next, in art pixels.</summary>
    public int LineHeight { get; }

    /// <summary>How far the baseline lies above the lower end of a line.</summary>
    public int Baseline { get; }

    public static PixelFont Load(string file) => new(Texture.Load(Path.ChangeExtension(file, ".png")),
        JsonSerializer.Deserialize(File.ReadAllBytes(file), DrawingJson.Default.FontSheet)
        ?? throw new InvalidDataException($"[PixelFont] {file} is empty"));

    public bool Has(char letter) => glyphs.ContainsKey(letter);

    /// <summary>The width of one line in art pixels.</summary>
    public int Measure(ReadOnlySpan<char> text) => Math.Max(0, Advance(text) - 1);

    // The width with the gap behind the last letter, which Measure leaves out
    int Advance(ReadOnlySpan<char> text)
    {
        int width = 0;
        foreach (char letter in text) width += Find(letter).advance;
        return width;
    }

    /// <summary>Splits a text into lines that fit a width; a word that is too long for a line is split itself.</summary>
    public void Wrap(string text, int width, List<Range> lines)
    {
        lines.Clear();
        int start = 0, space = -1, reached = 0;
        for (int i = 0; i < text.Length; i++)
        {
            if (text[i] == '\n')
            {
                lines.Add(start..i);
                start = i + 1;
                space = -1;
                reached = 0;
                continue;
            }
            if (text[i] == ' ') space = i;
            reached += Find(text[i]).advance;
            if (reached - 1 <= width || i == start) continue;
            int end = space > start ? space : i;
            lines.Add(start..end);
            start = space > start ? space + 1 : i;
            space = -1;
            reached = Advance(text.AsSpan(start, i + 1 - start));
        }
        lines.Add(start..text.Length);
    }

    /// <param name="scale">Screen pixels per art pixel.</param>
    public void Draw(ICanvas canvas, ReadOnlySpan<char> text, Vector2 baseline, float scale, Color color)
    {
        float x = baseline.X;
        foreach (char letter in text)
        {
            var glyph = Find(letter);
            var corner = new Vector2(x + glyph.offsetX * scale, baseline.Y + glyph.offsetY * scale);
            if (letter != ' ')
                canvas.Draw(texture, new(glyph.x, glyph.y, glyph.width, glyph.height),
                    new(corner.X, corner.Y, glyph.width * scale, glyph.height * scale), color);
            x += glyph.advance * scale;
        }
    }

    Glyph Find(char letter) => glyphs.GetValueOrDefault(letter, unknown);
}
