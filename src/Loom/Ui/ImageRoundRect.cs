using Loom.Drawing;

namespace Loom.Ui;

/// <summary>A picture with round corners, which stay round however it is stretched. A sprite with rims has corners of its own.</summary>
public sealed class ImageRoundRect(Sprite? sprite = null) : Picture(sprite)
{
    /// <summary>In art pixels.</summary>
    public int Radius { get; init; } = 4;

    protected override void Draw(UiPainter painter)
    {
        if (Sprite is not { } sprite || sprite.Border != default || Filled < 1)
        {
            base.Draw(painter);
            return;
        }
        int rows = (int)MathF.Round(Rect.height / Art);
        DrawRows(painter, sprite, Radius, rows - Radius, 0);
        for (int i = 0; i < Radius; i++)
        {
            float half = Radius - i - 0.5f;
            int inset = Radius - (int)MathF.Round(MathF.Sqrt(Radius * Radius - half * half));
            DrawRows(painter, sprite, i, i + 1, inset);
            DrawRows(painter, sprite, rows - i - 1, rows - i, inset);
        }
    }

    // Rows count from the lower edge. At both sides of them, "inset" art pixels are left out
    void DrawRows(UiPainter painter, Sprite sprite, int from, int to, int inset)
    {
        if (to <= from) return;
        var place = Rect.FromBounds(Rect.x + inset * Art, Rect.y + from * Art, Rect.xMax - inset * Art, Rect.y + to * Art);
        var area = sprite.Area;
        var scale = new Vector2(area.width, area.height) / Rect.size;
        var source = new Rect(area.x + (place.x - Rect.x) * scale.X, area.y + (Rect.yMax - place.yMax) * scale.Y,
            place.width * scale.X, place.height * scale.Y);
        painter.Canvas.Draw(sprite.Texture, source, painter.ToScreen(place), painter.Fade(Color));
    }
}
