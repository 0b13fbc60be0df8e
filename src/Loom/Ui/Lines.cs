namespace Loom.Ui;

/// <summary>A line through several points, drawn in art pixels. Points are units, counted from the node's lower left.</summary>
public class Lines : UiNode
{
    const int Shades = 16;

    public List<Vector2> Points { get; } = [];
    public Color Color { get; set; } = Skin.Ink;

    /// <summary>The colour at the last point, for a gradient; null for one colour.</summary>
    public Color? EndColor { get; set; }

    /// <summary>In art pixels.</summary>
    public int Width { get; set; } = 1;

    /// <summary>The length of the dashes and of the gaps between them, in art pixels; 0 draws a whole line.</summary>
    public int Dash { get; set; }

    protected override void Draw(UiPainter painter)
    {
        int drawn = 0, whole = 0;
        for (int i = 1; i < Points.Count; i++) whole += Length(ToArt(Points[i]) - ToArt(Points[i - 1]));
        for (int i = 1; i < Points.Count; i++) Draw(painter, ToArt(Points[i - 1]), ToArt(Points[i]), whole, ref drawn);
    }

    static int Length(Vector2Int way) => Math.Max(Math.Abs(way.x), Math.Abs(way.y));

    static Vector2Int ToArt(Vector2 units) => new((int)MathF.Floor(units.X / Art + 0.5f), (int)MathF.Floor(units.Y / Art + 0.5f));

    void Draw(UiPainter painter, Vector2Int from, Vector2Int to, int whole, ref int drawn)
    {
        var way = to - from;
        int length = Length(way), start = 0;
        int part(int side, int i) => (int)MathF.Round((float)side * i / length);
        Vector2Int at(int i) => length == 0 ? from : from + new Vector2Int(part(way.x, i), part(way.y, i));
        // Goes along the line point by point (the DDA algorithm). Points in one row or column are drawn as one box
        for (int i = 0; i <= length; i++)
        {
            Vector2Int first = at(start), here = at(i);
            bool isStraight = i < length && (at(i + 1).x == first.x || at(i + 1).y == first.y);
            int shade = ShadeAt(drawn + i, whole);
            if (isStraight && DashAt(drawn + i + 1) == DashAt(drawn + i) && ShadeAt(drawn + i + 1, whole) == shade) continue;
            if (DashAt(drawn + i) % 2 == 0)
                Box(painter, first, here, painter.Fade(EndColor is { } end ? Color.Lerp(Color, end, (float)shade / Shades) : Color));
            start = i + 1;
        }
        drawn += length;
    }

    int ShadeAt(int way, int whole) => EndColor is null || whole == 0 ? 0 : way * Shades / whole;

    // The number of the dash or gap at this length of the line. Even ones are dashes
    int DashAt(int way) => Dash > 0 ? way / Dash : 0;

    void Box(UiPainter painter, Vector2Int a, Vector2Int b, Color color)
    {
        var low = new Vector2(Math.Min(a.x, b.x) - Width / 2, Math.Min(a.y, b.y) - Width / 2);
        var size = new Vector2(Math.Abs(a.x - b.x) + Width, Math.Abs(a.y - b.y) + Width);
        painter.Canvas.Fill(painter.ToScreen(new(Rect.position + low * Art, size * Art)), color);
    }
}
