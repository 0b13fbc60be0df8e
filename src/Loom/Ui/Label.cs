namespace Loom.Ui;

public enum Align { Left, Center, Right }

/// <summary>A text. Without a width of its own it is as wide as its text; with one it breaks into lines, and is never cut.</summary>
public sealed class Label : UiNode
{
    readonly List<Range> lines = [];
    int wrappedAt = -1;

    public Label(string text = "") => Text = text;

    public string Text
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            wrappedAt = -1;
            Invalidate();
            TextChanged?.Invoke();
        }
    } = "";

    public event Action? TextChanged;

    public Color Color { get; set; } = Skin.Ink;
    public Color? Shadow { get; init; }
    public Align Align { get; init; }

    /// <summary>Art pixels of the font in one.</summary>
    public int Zoom { get; init; } = 1;

    float LineHeight => Root!.Font.LineHeight * Art * Zoom;

    public override Vector2 Measure()
    {
        if (Root is not { } root) return Size;
        if (Size.X > 0)
        {
            Wrap(Size.X);
            return new(Size.X, Math.Max(Size.Y, lines.Count * LineHeight));
        }
        if (AnchorMin != AnchorMax) return Size;
        Wrap(float.MaxValue);
        int width = 0;
        foreach (var line in lines) width = Math.Max(width, root.Font.Measure(Text.AsSpan(line)));
        return new(width * Art * Zoom, Math.Max(Size.Y, lines.Count * LineHeight));
    }

    void Wrap(float width)
    {
        int art = (int)Math.Min(width / (Art * Zoom), 100_000);
        if (art == wrappedAt) return;
        wrappedAt = art;
        Root!.Font.Wrap(Text, art, lines);
    }

    protected override void Draw(UiPainter painter)
    {
        if (Text.Length == 0) return;
        Wrap(Math.Max(Rect.width, 1));
        var (font, target, scale) = (painter.Font, painter.ToScreen(Rect), painter.Step * Zoom);
        float top = target.center.Y + lines.Count * font.LineHeight * scale / 2;
        for (int i = 0; i < lines.Count; i++)
        {
            var line = Text.AsSpan(lines[i]);
            float free = target.width - font.Measure(line) * scale;
            float x = target.x + (Align == Align.Left ? 0 : Align == Align.Right ? free : free / 2);
            var baseline = new Vector2(Snap(x - target.x, scale) + target.x, MathF.Round(top - (i + 1) * font.LineHeight * scale + font.Baseline * scale));
            if (Shadow is { } shadow) font.Draw(painter.Canvas, line, baseline - new Vector2(0, scale), scale, painter.Fade(shadow));
            font.Draw(painter.Canvas, line, baseline, scale, painter.Fade(Color));
        }
    }

    static float Snap(float value, float step) => MathF.Round(value / step) * step;
}
