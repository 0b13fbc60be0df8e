using Loom.Drawing;

namespace Loom.Ui;

public enum Align { Left, Center, Right }

/// <summary>
/// A text. It is as wide as it needs, up to its own width or the room there is. A longer one gets a smaller Zoom, and if it has the
/// smallest already, it breaks into lines. It is never cut.
/// </summary>
public class Label : UiNode
{
    const int Endless = 1 << 20;

    readonly List<Range> lines = [];

    // In art pixels: the widths of the longest paragraph, word and line at zoom 1, and the width to which the text was fitted last
    int paragraph, word, widest, fitted = -1;
    int zoom = 1;

    public Label(string text = "") => Text = text;

    public string Text
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            fitted = -1;
            Invalidate();
            TextChanged?.Invoke();
        }
    } = "";

    public event Action? TextChanged;

    public Color Color { get; set; } = Skin.Ink;
    public Color? Outline { get; init; }

    /// <summary>One art pixel below the text.</summary>
    public Color? Shadow { get; set; }
    public Align Align { get; init; }

    /// <summary>How many art pixels wide and high a pixel of the font is drawn.</summary>
    public int Zoom { get; init; } = 1;

    public override Vector2 Measure(float room = float.PositiveInfinity)
    {
        if (Root is not { } root) return Size;
        var own = OwnSize;
        Fit(own.X > 0 ? own.X : room);
        return new(own.X > 0 ? own.X : widest * zoom * Art, Math.Max(own.Y, lines.Count * root.Font.LineHeight * zoom * Art));
    }

    void Fit(float room)
    {
        var font = Root!.Font;
        if (fitted < 0)
        {
            paragraph = word = 0;
            foreach (var part in Text.AsSpan().Split('\n')) paragraph = Math.Max(paragraph, font.Measure(Text.AsSpan(part)));
            foreach (var part in Text.AsSpan().SplitAny(' ', '\n')) word = Math.Max(word, font.Measure(Text.AsSpan(part)));
        }
        // A width beyond the longest paragraph changes nothing
        int width = Math.Min(paragraph * Zoom, (int)Math.Min(room / Art, Endless));
        if (width == fitted) return;
        fitted = width;
        for (zoom = Zoom; zoom > 1 && paragraph * zoom > width; zoom--) { }
        // A word is split only if the label has a width of its own that is narrower
        bool mayCut = OwnSize.X > 0;
        int most = paragraph * zoom <= width ? Endless : mayCut ? width / zoom : Math.Max(word, width / zoom);
        font.Wrap(Text, most, lines);
        if (Align == Align.Center && most < Endless) Balance(font, most);
        widest = 0;
        foreach (var line in lines) widest = Math.Max(widest, font.Measure(Text.AsSpan(line)));
    }

    /// <summary>
    /// Makes all lines about as long, so that no word stands alone in the last one. A binary search finds the least width that needs no
    /// more lines.
    /// </summary>
    void Balance(PixelFont font, int most)
    {
        int count = lines.Count;
        for (int tooNarrow = Math.Max(word, most / 2) - 1; most - tooNarrow > 1;)
        {
            int middle = (most + tooNarrow) / 2;
            font.Wrap(Text, middle, lines);
            if (lines.Count > count) tooNarrow = middle;
            else most = middle;
        }
        font.Wrap(Text, most, lines);
    }

    protected override void Draw(UiPainter painter)
    {
        if (Text.Length == 0) return;
        Fit(Rect.width);
        var font = painter.Font;
        var target = painter.ToScreen(Rect);
        float scale = painter.Step * zoom;
        float height = font.LineHeight * scale, top = target.y + Snap((target.height + lines.Count * height) / 2, painter.Step);
        for (int i = 0; i < lines.Count; i++)
        {
            var line = Text.AsSpan(lines[i]);
            float free = target.width - font.Measure(line) * scale;
            float x = Align == Align.Left ? 0 : Align == Align.Right ? free : Snap(free / 2, painter.Step);
            var baseline = new Vector2(target.x + x, MathF.Round(top - (i + 1) * height + font.Baseline * scale));
            if (Outline is { } outline)
                foreach (var side in (ReadOnlySpan<Vector2>)[Vector2.UnitX, -Vector2.UnitX, Vector2.UnitY, -Vector2.UnitY])
                    font.Draw(painter.Canvas, line, baseline + side * scale, scale, painter.Fade(outline));
            if (Shadow is { } shadow) font.Draw(painter.Canvas, line, baseline - new Vector2(0, painter.Step), scale, painter.Fade(shadow));
            font.Draw(painter.Canvas, line, baseline, scale, painter.Fade(Color));
        }
    }

    static float Snap(float value, float step) => MathF.Floor(value / step + 0.5f) * step;
}
