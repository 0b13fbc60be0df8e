namespace Loom.Drawing;

public static class NinePatch
{
    /// <summary>Draws a sprite with its rims at their own size and its middle stretched to fill the target.</summary>
    /// <param name="scale">Screen pixels an art pixel.</param>
    public static void DrawPatch(this ICanvas canvas, Sprite sprite, Rect target, float scale, Color tint)
    {
        var (area, border) = (sprite.Area, sprite.Border);
        Span<float> sourceX = [area.x, area.x + border.left, area.xMax - border.right, area.xMax];
        Span<float> sourceY = [area.y, area.y + border.top, area.yMax - border.bottom, area.yMax];
        Span<float> x = [target.x, target.x + border.left * scale, target.xMax - border.right * scale, target.xMax];
        Span<float> y = [target.yMax, target.yMax - border.top * scale, target.y + border.bottom * scale, target.y];
        for (int j = 0; j < 3; j++)
            for (int i = 0; i < 3; i++)
            {
                if (x[i + 1] <= x[i] || y[j] <= y[j + 1] || sourceX[i + 1] <= sourceX[i] || sourceY[j + 1] <= sourceY[j]) continue;
                canvas.Draw(sprite.Texture, Rect.FromBounds(sourceX[i], sourceY[j], sourceX[i + 1], sourceY[j + 1]), Rect.FromBounds(x[i], y[j + 1], x[i + 1], y[j]), tint);
            }
    }
}
